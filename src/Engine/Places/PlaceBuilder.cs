using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>A thing of a place with surfaces of its own, around the point where it stands.</summary>
/// <param name="Name">Of its object, with those above it: "Anchor/Thing".</param>
/// <param name="Size">Of the box in which it is touched.</param>
public sealed record Standing(string Name, Vector3 At, Vector3 Size, Surface Solid, Surface Thin);

/// <summary>Turns the recipe of a place into its surfaces, lamps, water and air; one builder for each place.</summary>
/// <param name="fineSize">Of the picture of the ground in the middle, in pixels.</param>
/// <param name="shelf">Where that picture waits for the next start.</param>
public sealed class PlaceBuilder(PropBook book, int fineSize = PlaceBuilder.FineSize, WorkShelf? shelf = null)
{
    public const int FineSize = 2048;
    private const float Usual = 3;                  // as large as most houses
    private const int Siblings = 4;                 // different copies of a scattered prop

    private readonly Dictionary<(string, string, int), Prop> siblings = [];
    private readonly List<(Vector2 At, float Radius, float Height)> taken = [];
    private Place result = new();
    private Paints paints = new();
    private Ground? ground;
    private bool fought;

    public Surface Solid { get; } = new();
    public Surface Thin { get; } = new();
    /// <summary>What stands as objects of its own, so that it can be touched and changed.</summary>
    public List<Standing> Apart { get; } = [];
    public Surface? Water { get; private set; }
    /// <summary>Colours, foam, ripples and own light of the water.</summary>
    public SurfaceMaterial? WaterLook { get; private set; }
    /// <summary>Small motion in the air, in the words of effects.</summary>
    public List<RecipeLine> Ambient { get; } = [];
    public Paints Paints => paints;

    /// <summary>Only the light, the points of view, and where something stands that has a name.</summary>
    public Place ReadAir(List<RecipeLine> lines)
    {
        result = new Place { Title = TitleOf(lines) };
        foreach (var line in lines)
        {
            if (line.Kind is not ("water" or "ridge" or "place" or "scatter" or "emit")) Read(line, 0);
            if (line.Kind != "place" || line.Word("as", "") is not { Length: > 0 } name) continue;
            var at = line.Numbers("at", 0, 0);
            Apart.Add(new Standing(name, at.Length > 2 ? new Vector3(at[0], at[1], at[2]) : new Vector3(at[0], 0, at[1]),
                new Vector3(Usual), new Surface(), new Surface()));
        }
        return result;
    }

    private static string TitleOf(List<RecipeLine> lines) => string.Join(' ', lines.Find(line => line.Kind == "place_name")?.Names ?? []);

    public Place Build(List<RecipeLine> lines)
    {
        // Paints may name each other, so they are read on top of the common ones.
        paints = book.Paints.Copy();
        foreach (var line in lines.Where(line => line.Kind == "paint")) paints.Read(line);
        result = new Place { Title = TitleOf(lines) };
        if (lines.Find(line => line.Kind == "ground") is { } land) ground = new Ground(land, lines.Find(line => line.Kind == "stage"), paints);
        fought = lines.Exists(line => line.Kind == "wave");
        var seed = 1;
        foreach (var line in lines)
            try { Read(line, seed += 77); }
            catch (FormatException error) when (error is not RecipeException) { throw line.Error(error.Message); }
        if (ground is not null)
        {
            Land(ground);
            result.FineGround = Picture.WithLevels(fineSize, FineColours(ground));
            if (fought) result.LampLight = new LampMap(ground, [.. Lamps], taken).Paint();
        }
        Bake(Solid, Vector3.Zero);
        Bake(Thin, Vector3.Zero);
        foreach (var thing in Apart)
        {
            Bake(thing.Solid, thing.At);
            Bake(thing.Thin, thing.At);
        }
        return result;
    }

    private byte[] FineColours(Ground ground)
    {
        var source = $"ground {fineSize} {ground}";
        if (shelf?.Find(source) is { } kept) return kept;
        var pixels = ground.PaintFine(fineSize);
        shelf?.Keep(source, pixels);
        return pixels;
    }

    private void Read(RecipeLine line, int seed)
    {
        var air = result.Air;
        switch (line.Kind)
        {
            case "place_name" or "paint" or "ground" or "stage": break;
            case "sky":
                result.Air = air with { SkyTop = Paint.Rgb(line.Names[0]), SkyMiddle = Paint.Rgb(line.Names[1]), SkyLow = Paint.Rgb(line.Names[2]) };
                break;
            case "disc":
                var at = line.Numbers("at", 0, 0.2f);
                result.Air = air with
                {
                    Disc = new Vector4(at[0], at[1], line.Number("size", 0.03f), line.Number("glow", 0.5f)),
                    DiscColour = Paint.Rgb(line.Word("colour", "#FFFFFF"))
                };
                break;
            case "clouds":
                result.Air = air with
                {
                    Clouds = line.Number("amount", 0.5f),
                    CloudColour = Paint.Rgb(line.Word("colour", "#FFFFFF")),
                    CloudShade = Paint.Rgb(line.Word("shade", "#B0A8D0"))
                };
                break;
            case "stars": result.Air = air with { Stars = line.Number("amount", 1), Aurora = line.Number("glow", 0) }; break;
            case "sun":
                result.Air = air with
                {
                    Sun = Vector3.Normalize(line.Vector("from", new Vector3(-1, 2, -1))),
                    SunColour = Paint.Rgb(line.Word("colour", "#FFF0D0")) * line.Number("power", 1),
                    Shade = Paint.Rgb(line.Word("shade", "#8878B0")),
                    Rim = Paint.Rgb(line.Word("rim", "#FFE8D0")),
                };
                break;
            case "fog": result.Air = air with { Fog = line.Vector("range", air.Fog) }; break;
            case "mist": result.Air = air with { Mist = new Vector3(line.Number("level", 0), line.Number("height", 1), line.Number("amount", 0.5f)) }; break;
            case "lamps": result.Air = air with { Lamps = line.Number("power", 1) }; break;
            case "bloom": result.Air = air with { Bloom = line.Number("amount", 0.5f) }; break;
            case "wave" or "view":
                var turn = line.Number("turn", 0);
                var around = Matrix4x4.CreateRotationY(turn * MathF.PI / 180);
                result.Waves.Add(new WavePoint(Vector3.Transform(line.Vector("at", new Vector3(0, 4, -17.5f)), around),
                    Vector3.Transform(line.Vector("look", new Vector3(0, 2, 0)), around), turn));
                break;
            case "intro":
                result.Intro = new IntroMove(line.Vector("from", new Vector3(-7, 7, -24)),
                    line.Vector("look", new Vector3(0, 2.5f, 6)), line.Number("for", 2.4f));
                break;
            case "water": Flood(line); break;
            case "ridge": Ridge(line, seed); break;
            case "place": Place(line, seed); break;
            case "scatter": Scatter(line, seed); break;
            case "emit": Ambient.Add(line); break;
            default: throw line.Error("unknown line");
        }
    }

    private Prop Prop(RecipeLine line, int sibling)
    {
        var key = (line.Name, string.Join(' ', line.Words("swap")), sibling);
        if (!siblings.TryGetValue(key, out var prop)) siblings[key] = prop = book.Build(line.Name, paints.Swap(line.Words("swap")), sibling * 31 + 7);
        return prop;
    }

    private void Place(RecipeLine line, int seed)
    {
        var at = line.Numbers("at", 0, 0);
        // Two numbers stand on the ground, three are a point in the air.
        var position = at.Length > 2 ? new Vector3(at[0], at[1], at[2]) : new Vector3(at[0], Height(at[0], at[1]), at[1]);
        var turn = line.Vector("turn", Vector3.Zero);
        if (line.Words("turn").Length == 1) turn = new(0, turn.X, 0);
        var prop = Prop(line, seed % 13);
        if (fought && at.Length == 2 && MathF.Abs(at[0]) < 7.4f && at[1] < 3.9f && prop.Height * line.Number("size", 1) > 0.5f)
            throw line.Error("this stands where fighters stand");
        Stand(prop, position, turn, line.Number("size", 1), line.Number("sink", 0), at.Length < 3, 1, line.Word("as", ""));
    }

    private void Scatter(RecipeLine line, int seed)
    {
        var random = new Random(seed);
        float Between(Vector2 range) => range.X + (range.Y - range.X) * random.NextSingle();
        Vector2 ring = line.Range("ring", 8, 20), arc = line.Range("arc", -180, 180), size = line.Range("size", 0.8f, 1.2f);
        var lift = line.Range("lift", 0, 0);
        var height = line.Range("level", -99, 99);
        var count = line.Count("count", 10);
        for (int done = 0, tries = 0; done < count && tries < count * 12; tries++)
        {
            var far = MathF.Sqrt(ring.X * ring.X + (ring.Y * ring.Y - ring.X * ring.X) * random.NextSingle());
            var angle = Between(arc) * MathF.PI / 180;
            float x = MathF.Sin(angle) * far, z = MathF.Cos(angle) * far, scale = Between(size);
            var prop = Prop(line, random.Next(Siblings));
            var land = Height(x, z);
            if (land < height.X || land > height.Y) continue;
            // Nothing tall may stand between the camera and the fighters.
            if (z < 1 && MathF.Abs(x) < 7.4f - z * 0.12f && prop.Height * scale > 0.55f && !line.Has("lift")) continue;
            var wide = MathF.Max(prop.Radius, 0.15f) * scale * line.Number("spread", 1);
            if (prop.Solid.Vertices.Count > 0 && taken.Any(t => (t.At - new Vector2(x, z)).Length() < t.Radius + wide)) continue;
            Stand(prop, new(x, land + Between(lift), z), new(0, random.NextSingle() * 360, 0), scale,
                line.Number("sink", 0.02f), !line.Has("lift"), 0.93f + 0.14f * random.NextSingle());
            done++;
        }
    }

    private void Stand(Prop prop, Vector3 at, Vector3 turn, float size, float sink, bool rooted, float brightness, string name = "")
    {
        var turned = Matrix4x4.CreateScale(size) * Matrix4x4.CreateFromYawPitchRoll(turn.Y * MathF.PI / 180, turn.X * MathF.PI / 180, turn.Z * MathF.PI / 180);
        var foot = at - new Vector3(0, sink * size, 0);
        var place = turned * Matrix4x4.CreateTranslation(foot);
        Vector3? soil = rooted && ground != null ? ground.Soil(at.X, at.Z) : null;
        var (solid, thin, where) = (Solid, Thin, place);
        if (name.Length > 0)
        {
            var thing = new Standing(name, foot, new Vector3(prop.Radius * 1.6f, prop.Height, prop.Radius * 1.6f) * size, new Surface(), new Surface());
            Apart.Add(thing);
            (solid, thin, where) = (thing.Solid, thing.Thin, turned);
        }
        solid.Append(prop.Solid, where, soil, brightness);
        thin.Append(prop.Thin, where, soil, brightness);
        foreach (var lamp in prop.Lamps)
            result.Lamps.Add(lamp with { At = Vector3.Transform(lamp.At, place), Radius = lamp.Radius * size, Halo = lamp.Halo * size });
        if (!rooted || prop.Solid.Vertices.Count == 0 || prop.Height < 0.3f && prop.Radius < 0.25f) return;
        taken.Add((new(at.X, at.Z), prop.Radius * size, prop.Height * size));
        ground?.Shade(new(at.X, at.Z), MathF.Max(prop.Radius, 0.1f) * size);
    }

    private float Height(float x, float z) => ground?.Height(x, z) ?? 0;

    /// <summary>The land is a net of rings that grow coarser with the distance.</summary>
    private void Land(Ground ground)
    {
        const int columns = 132, rows = 62;
        var part = new Surface();
        part.Skin(columns, rows, true, false, (column, row) =>
        {
            var far = 75 * MathF.Pow(row / (float)rows, 2.1f);
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / columns);
            return new Vector3(sin * far, ground.Height(sin * far, cos * far), cos * far);
        }, (p, _) => new SurfaceVertex { Colour = ground.Soil(p.X, p.Z), Open = 1 });
        for (var i = 0; i < part.Vertices.Count; i++)
            if (part.Vertices[i].Normal.Y < 0) part.Vertices[i] = part.Vertices[i] with { Normal = -part.Vertices[i].Normal };
        // A sway of -1 marks the land: it takes its colour from the fine picture near the stage.
        for (var i = 0; i < part.Vertices.Count; i++) part.Vertices[i] = part.Vertices[i] with { Sway = -1 };
        Solid.Append(part, Matrix4x4.Identity);
    }

    private void Flood(RecipeLine line)
    {
        const int columns = 96, rows = 40;
        var level = line.Number("level", -0.3f);
        var sheet = new Surface();
        sheet.Skin(columns, rows, true, false, (column, row) =>
        {
            var far = (ground == null ? 0 : 3) + (ground == null ? 130 : 72) * MathF.Pow(row / (float)rows, 2);
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / columns);
            return new Vector3(sin * far, level, cos * far);
        }, (p, _) => new SurfaceVertex { Open = ground == null ? 9 : level - Height(p.X, p.Z) });        // depth below the surface
        var colour = paints[line.Name];
        (Water, WaterLook) = (sheet, new SurfaceMaterial());
        WaterLook.Set("_Low", new Vector4(colour.Low, 1));
        WaterLook.Set("_High", new Vector4(colour.High, 1));
        WaterLook.Set("_Foam", new Vector4(Paint.Rgb(line.Word("colour", "#FFFFFF")), 1));
        WaterLook.Set("_Kind", new Vector4(line.Number("ripple", 1), line.Number("glow", 0), 0, 0));
    }

    /// <summary>A far line of hills, peaks or treetops behind everything else.</summary>
    private void Ridge(RecipeLine line, int seed)
    {
        var far = line.Number("ring", 40);
        var height = line.Range("height", 3, 6);
        var arc = line.Range("arc", -62, 62);
        var style = line.Word("style", "hills");
        var size = line.Number("size", 1);
        var paint = paints[line.Name];
        const int columns = 150, rows = 7;
        float Profile(float x) => style switch
        {
            "peaks" => MathF.Pow(1 - MathF.Abs(Noise.At(x * 0.9f, 0, seed) * 2 - 1), 1.4f) * 0.75f
                + 0.25f * (1 - MathF.Abs(Noise.At(x * 3.1f, 5, seed) * 2 - 1)),
            "trees" => 0.45f * Noise.Rough(x * 0.5f, 0, 2, seed)
                + 0.55f * MathF.Pow(MathF.Abs(MathF.Sin(x * 3.2f + Noise.At(x * 1.3f, 3, seed) * 6)), 0.6f) * (0.5f + 0.5f * Noise.At(x * 2.1f, 8, seed)),
            "mesas" => Noise.Step(0.42f, 0.50f, Noise.At(x * 0.7f, 0, seed)) * (0.6f + 0.3f * Noise.Hash((int)(x * 0.7f), 2, seed))
                + 0.12f * Noise.At(x * 2, 0, seed),
            _ => Noise.Rough(x * 0.55f, 0, 2, seed),
        };
        var part = new Surface();
        part.Skin(columns, rows, false, style is "peaks" or "mesas", (column, row) =>
        {
            var t = row / (float)rows;
            var angle = (arc.X + (arc.Y - arc.X) * column / columns) * MathF.PI / 180;
            var top = height.X + (height.Y - height.X) * Profile(column * 0.16f / size);
            var rough = style is "peaks" or "mesas" ? (Noise.Hash(column, row, seed) - 0.5f) * (1 - t) * 3 : 0;
            var depth = far + (style == "hills" ? 9 * MathF.Sin(t * MathF.PI / 2) : 5 * t) + rough;
            var rise = style == "hills" ? MathF.Sin(t * MathF.PI / 2) : t;
            return new Vector3(MathF.Sin(angle) * depth, line.Number("level", -1) + (top + 1) * rise, MathF.Cos(angle) * depth);
        }, (p, normal) => new SurfaceVertex
        {
            Colour = Vector3.Lerp(paint.At(0.2f + 0.8f * p.Y / height.Y) * (0.95f + 0.1f * Noise.At(p * 0.8f)),
                line.Has("top") ? paints[line.Word("top", "snow")].High : paint.High,
                line.Has("top") ? Noise.Step(0.55f, 0.75f, p.Y / height.Y + 0.2f * Noise.At(p * 0.6f)) : 0),
            Open = 1,
        });
        for (var i = 0; i < part.Vertices.Count; i++)
        {
            var vertex = part.Vertices[i];
            if (Vector3.Dot(vertex.Normal, vertex.Position with { Y = 0 }) > 0) part.Vertices[i] = vertex with { Normal = -vertex.Normal };
        }
        Solid.Append(part, Matrix4x4.Identity);
    }

    /// <summary>As bright as the place wants them.</summary>
    private IEnumerable<Lamp> Lamps => result.Lamps.Select(lamp => lamp with { Colour = lamp.Colour * result.Air.Lamps });

    /// <summary>Stores the light of the lamps in every point that they reach.</summary>
    /// <param name="at">Where the surface's own middle stands.</param>
    private void Bake(Surface surface, Vector3 at)
    {
        if (result.Lamps.Count == 0) return;
        var lamps = Lamps.ToArray();
        var vertices = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(surface.Vertices);
        foreach (ref var vertex in vertices)
            foreach (var lamp in lamps) vertex.Lamp += lamp.Colour * lamp.Falling(lamp.At - at - vertex.Position, vertex.Normal);
    }
}
