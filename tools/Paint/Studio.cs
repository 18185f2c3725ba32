using System.Globalization;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Models;
using Stonewake.Engine.Places;
using Stonewake.Game.City.Buildings;

namespace Stonewake.Paint;

/// <summary>Puts models and effects before a camera in a real window.</summary>
internal sealed class Studio : IDisposable
{
    /// <summary>Reads the window after the scene was drawn.</summary>
    private sealed class Snapshot(GraphicsDevice device) : IDrawPass
    {
        public Picture? Picture { get; private set; }
        public void Draw() => Picture = device.Backend!.Read(null);

        public void Dispose() { }
    }

    private static readonly string[] Fighters =
    [
        "Quadruped/EmberBadger2", "Blob/DewBlob2", "Plant/GardenSprite2", "Flyer/GustFinch2", "Golem/KettleGolem1", "Biped/KiteFolk2",
        "Quadruped/CloudSheep2", "Flyer/PoetRook2", "Golem/GateGolem1", "Serpent/BrookNewt2", "Quadruped/FenOtter2", "Blob/SootBlob2",
    ];

    private const double FrameLength = 1 / 30.0;

    private readonly ManualClock clock = new();
    private readonly DesktopHost host;
    private readonly Snapshot snapshot;
    private ViewCamera camera;

    public Studio()
    {
        var log = new EngineLog();
        log.Written += (_, message, _) => Messages.Add(message);
        host = new DesktopHost("Paint", AssetFolder.Find(), new PreferenceStore(null, log), log, clock);
        host.World.Window.TargetFrameRate = 1000;
        host.Add(snapshot = new Snapshot(host.World.Service<GraphicsDevice>()));
        camera = new SceneObject("camera").Add<ViewCamera>();
        if (LaunchSettings.Current.PictureQuality is not null) DrawFinely();
    }

    /// <summary>What was logged.</summary>
    public List<string> Messages { get; } = [];
    public World World => host.World;

    public void Dispose() => host.Dispose();

    /// <summary>With all that the game has, unless somebody wants to see another quality.</summary>
    private static void DrawFinely()
    {
        LaunchSettings.Current.PictureQuality ??= 4;
        _ = QualitySettingsManager.SharedInstance;
    }

    private string[] Names(string folder, string ending)
    {
        var root = host.World.Assets.Folder.Root + folder + "/";
        return Directory.GetFiles(root, "*" + ending,
            SearchOption.AllDirectories).Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null)).Order().ToArray();
    }

    private SceneObject Create(string path) => Load<ObjectTemplate>(path).Create();

    /// <summary>Otherwise what is wrong with its recipe is told.</summary>
    private T Load<T>(string path) where T : Asset =>
        host.World.Assets.Load<T>(path) ?? throw new FormatException(string.Join('\n', Messages.Append($"There is no {path} that could be painted.")));

    private static void Pose(SceneObject model, string clip, float share)
    {
        if (model.GetBelow<ClipPlayer>() is not { } player) return;
        player.Stop();
        if (player[clip] is not { } state) return;
        (state.Enabled, state.Weight, state.Time) = (true, 1, state.Length * share);
        player.Sample();
        player.Stop();
    }

    /// <summary>Nothing but a dark colour lies behind what is shown.</summary>
    public void HideScene() => (camera.Clear, camera.Background) = (ClearMode.Colour, new Colour(0.16f, 0.11f, 0.27f));

    /// <summary>No picture of the interface is still being painted.</summary>
    public bool IsFinished => host.Ui.IsComplete;

    /// <summary>One frame with everything that lies over the scene.</summary>
    public Picture ShootAll()
    {
        Picture? picture = null;
        camera.Run(Read());
        RunFrame();
        return picture!;

        IEnumerator<Wait?> Read()
        {
            yield return Wait.EndOfFrame;
            picture = host.World.Service<GraphicsDevice>().Backend!.Read(null);
        }
    }

    private Picture Shoot(int frames = 1)
    {
        for (var i = 0; i < frames; i++) RunFrame();
        host.ReportRefusals();
        return snapshot.Picture!;
    }

    private void RunFrame()
    {
        clock.Advance(FrameLength);
        host.World.Loop.RunFrame();
    }

    /// <summary>A model alone, as large as it fits.</summary>
    private Picture Portrait(SceneObject model, float yaw, float frame = 0)
    {
        model.Node.LocalAngles = new Vector3(0, yaw, 0);
        var box = model.FindChild("Model")!.Get<BoxShape>()!.WorldBounds;
        var tall = frame > 0 ? frame : MathF.Max(box.Size.Y, box.Size.X) / 0.8f;
        var middle = frame > 0 ? new Vector3(0, frame * 0.45f, 0) : box.Centre with { X = 0, Z = 0 };
        camera.FieldOfView = 24;
        (camera.Clear, camera.Background) = (ClearMode.Colour, new Colour(0.80f, 0.86f, 0.82f));
        var distance = tall / (2 * MathF.Tan(12 * MathF.PI / 180)) + box.Size.Z / 4;
        camera.Node.Position = middle + new Vector3(0, MathF.Sin(0.17f), -MathF.Cos(0.17f)) * distance;
        camera.Node.LookAt(middle);
        return Cut(Shoot());
    }

    /// <summary>Many little pictures need no more.</summary>
    private void DrawSmall() => host.World.Service<RenderQuality>().MostPixels = 640 * 360;

    /// <summary>The square in the middle.</summary>
    private static Picture Cut(Picture whole)
    {
        int side = whole.Height, from = (whole.Width - side) / 2;
        var pixels = new byte[side * side * 4];
        for (var row = 0; row < side; row++) whole.Pixels.AsSpan((row * whole.Width + from) * 4, side * 4).CopyTo(pixels.AsSpan(row * side * 4));
        return new Picture(side, side, pixels);
    }

    public Sheet Creatures(string[] names)
    {
        if (names.Length == 0) names = Names("Scene/Creatures", ModelRecipe.FileEnding).Select(name => "Creatures/" + name).ToArray();
        var sheet = new Sheet(Math.Min(names.Length, names.Length > 8 ? 10 : 4), names.Length > 8 ? 180 : 400, names.Length > 8 ? 180 : 400);
        foreach (var name in names)
        {
            var model = Create("Scene/" + name);
            Pose(model, "idle", 0.25f);
            sheet.Add(Portrait(model, 148), Path.GetFileName(name));
            model.DestroyNow();
        }
        return sheet;
    }

    public Sheet Clips(string name)
    {
        float[] moments = [.12f, .28f, .46f, .64f, .84f];
        DrawSmall();
        var model = Create("Scene/" + name);
        var frame = model.FindChild("Model")!.Get<BoxShape>()!.Size.Y * 1.7f;
        var sheet = new Sheet(moments.Length * 2, 190, 190);
        foreach (var clip in model.GetBelow<ClipPlayer>()!.Clips)
            foreach (var moment in moments)
            {
                Pose(model, clip.Name, moment);
                sheet.Add(Portrait(model, 142, frame), moment == moments[0] ? clip.Name : "");
            }
        return sheet;
    }

    /// <summary>Where a fighter stands in these pictures: two rows on each side.</summary>
    private static Vector3 Mark(int index, bool ally)
    {
        Vector2[] marks = [new(-2.2f, -1.2f), new(-4.0f, -1.2f), new(-5.8f, -1.2f), new(-1.6f, 2.6f), new(-3.9f, 2.6f), new(-6.2f, 2.6f)];
        return new Vector3(marks[index].X * (ally ? 1 : -1), 0, marks[index].Y);
    }

    private List<SceneObject> Teams()
    {
        var models = new List<SceneObject>();
        for (var i = 0; i < Fighters.Length; i++)
        {
            var ally = i < 6;
            var model = Create("Scene/Creatures/" + Fighters[i]);
            model.Node.Position = Mark(i % 6, ally);
            model.Node.LocalAngles = new Vector3(0, ally ? 110 : 250, 0);
            model.Node.LocalScale = new Vector3(1.12f);
            model.GetBelow<ClipPlayer>()!.Play("idle");
            models.Add(model);
        }
        return models;
    }

    private SceneObject Stage(string place)
    {
        var view = PlaceView.Show(Load<Place>("Scene/Places/" + place));
        (camera.FieldOfView, camera.Clear) = (25, ClearMode.Sky);
        // Nobody fights on a map.
        Aim(view.Place.Waves is [var first, ..] ? first : new WavePoint(new Vector3(0, 4, -17.5f), new Vector3(0, 2, 0), 0));
        return view.Owner;
    }

    private void Aim(WavePoint wave)
    {
        camera.Node.Position = wave.Camera;
        camera.Node.LookAt(wave.Look);
    }

    /// <param name="closed">Anchors of houses that nobody may enter yet.</param>
    public Picture Place(string name, float fieldOfView, string[] closed)
    {
        DrawFinely();
        host.World.Window.IsFullScreen = true;
        var stage = Stage(name);
        foreach (var anchor in closed)
            foreach (var house in stage.FindBelow(anchor)!.Node.Children) IScreenCityBuilding.ShowClosed(house.Owner);
        // A view for this alone stands behind those of the battle.
        if (stage.GetBelow<PlaceView>()!.Place.Waves is [.., { Turn: 0 } own]) Aim(own);
        camera.FieldOfView = fieldOfView;
        return Shoot(5);
    }

    /// <summary>A place with models in front of it, each written as Creatures/Blob/DewBlob1@x,y,z,turn,size,clip,share.</summary>
    /// <param name="only">What is near, on nothing, or all that lies behind it.</param>
    public Picture Title(string place, float fieldOfView, string only, string[] models)
    {
        const string near = "Near", layer = "Models";
        DrawFinely();
        host.World.Window.IsFullScreen = true;
        var stage = Stage(place);
        camera.FieldOfView = fieldOfView;
        foreach (var thing in stage.Node.Children.Where(static thing => thing.Owner.Name == near)) UIUtils.setLayer(thing.Owner, layer);
        foreach (var words in models.Select(static model => model.Split('@', ',')))
        {
            var model = Create("Scene/" + words[0]);
            var numbers = Array.ConvertAll(words[1..6], static word => float.Parse(word, CultureInfo.InvariantCulture));
            model.Node.Position = new Vector3(numbers[0], numbers[1], numbers[2]);
            model.Node.LocalAngles = new Vector3(0, numbers[3], 0);
            model.Node.LocalScale = new Vector3(numbers[4]);
            Pose(model, words[6], float.Parse(words[7], CultureInfo.InvariantCulture));
            UIUtils.setLayer(model, layer);
        }
        if (only == "far") camera.LayerMask &= ~Layers.Mask(layer);
        if (only != "near") return Shoot(5);
        // On black and on white it shows how much of what lies behind can be seen.
        host.World.Service<RenderQuality>().Bloom = false;
        (camera.Clear, camera.Background, camera.LayerMask) = (ClearMode.Colour, new Colour(0, 0, 0), Layers.Mask(layer));
        var dark = Shoot(5).Pixels.ToArray();
        camera.Background = new Colour(1, 1, 1);
        var bright = Shoot(1);
        // The corners of a picture are darker.
        camera.LayerMask = Layers.Mask("EditorAxis");
        var empty = Shoot(1);
        for (var i = 0; i < dark.Length; i += 4)
        {
            var seen = Enumerable.Range(i, 3).Max(part => Math.Max(0, bright.Pixels[part] - dark[part]) * 255 / Math.Max((int)empty.Pixels[part], 1));
            var alpha = 255 - Math.Min(seen, 255);
            for (var part = 0; part < 3; part++) dark[i + part] = (byte)(alpha == 0 ? 0 : Math.Min(255, dark[i + part] * 255 / alpha));
            dark[i + 3] = (byte)alpha;
        }
        return new Picture(bright.Width, bright.Height, dark);
    }

    /// <summary>Two friends in a place: the picture of an event.</summary>
    public Picture Poster(string place, string left, string right)
    {
        DrawFinely();
        host.World.Window.IsFullScreen = true;
        var stage = Stage(place);
        camera.Node.Position = new Vector3(0, 1.7f, -11);
        camera.Node.LookAt(new Vector3(0, 0.75f, 0));
        var friends = new[] { (left, -1.15f, 165), (right, 1.15f, 208) }.Select(friend =>
        {
            var model = Create("Scene/Creatures/" + friend.Item1);
            model.Node.Position = new Vector3(friend.Item2, 0, 0);
            model.Node.LocalAngles = new Vector3(0, friend.Item3, 0);
            model.GetBelow<ClipPlayer>()!.Play("idle");
            return model;
        }).ToArray();
        var picture = Cut(Shoot(12));
        Array.ForEach(friends, static friend => friend.DestroyNow());
        stage.DestroyNow();
        return picture;
    }

    public Sheet Arenas(string[] names)
    {
        if (names.Length == 0) names = Names("Scene/Places", ".place");
        var sheet = new Sheet(names.Length == 1 ? 1 : 2, names.Length == 1 ? 1280 : 800, names.Length == 1 ? 720 : 450);
        foreach (var name in names)
        {
            var stage = Stage(name);
            var teams = name is "Campaign" or "Thistlehithe" ? [] : Teams();
            sheet.Add(Shoot(3), name);
            teams.ForEach(model => model.DestroyNow());
            stage.DestroyNow();
        }
        return sheet;
    }

    /// <summary>A battle as the game sets it up: scene, marks and camera from their templates.</summary>
    public Sheet Battle(string scene, string allies, string enemies, string[] names)
    {
        DrawFinely();
        var cameras = host.World.Assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindBelow("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        host.World.Scenes.Keep(cameras);
        host.World.Scenes.Open(scene);
        camera.Owner.DestroyNow();
        camera = cameras.GetBelow<ViewCamera>()!;
        var arena = ObjectSearch.Find("Arena")!;
        var next = 0;
        foreach (var (marks, point) in new[] { (allies, "Allies"), (enemies, "Enemies") })
        {
            var anchors = Create("Scene/Anchors/" + marks);
            var place = arena.FindChild("Configuration/Wave1/" + point)!.Node;
            anchors.Node.SetParent(arena.Node);
            anchors.Node.Place(place.LocalPosition, place.LocalRotation, place.LocalScale);
            foreach (var mark in anchors.Node.Children)
            {
                var model = Create(mark.Owner.Name == "avatar" ? "Scene/People/tansy"
                    : next < names.Length ? "Scene/Creatures/" + names[next]
                    : "Scene/Creatures/" + Fighters[next % Fighters.Length]);
                next++;
                model.Node.LocalAngles = new Vector3(0, 180, 0);
                model.Node.SetParent(mark, keepWorld: false);
                model.GetBelow<ClipPlayer>()!.Play("idle");
            }
        }
        var eye = arena.FindChild("Configuration/Wave1/Camera")!.Node;
        (camera.FieldOfView, camera.Node.Position, camera.Node.Rotation) = (25, eye.LocalPosition, eye.LocalRotation);
        var sheet = new Sheet(1, 1280, 720);
        sheet.Add(Shoot(40), "");
        return sheet;
    }

    public Sheet Effects(string[] names)
    {
        if (names.Length == 0) names = Names("Scene/Effects", ".effect");
        DrawSmall();
        Stage("PracticeYard");
        camera.FieldOfView = 10;
        camera.Node.LookAt(new Vector3(0, 1.1f, 0));
        var target = Create("Scene/Creatures/" + Fighters[0]);
        target.Node.LocalAngles = new Vector3(0, 250, 0);
        var sheet = new Sheet(9, 200, 200);
        sheet.Add(Cut(Shoot()), "none");
        foreach (var name in names)
        {
            var effect = Create("Scene/Effects/" + name);
            var timing = effect.Get<Engine.Effects.EffectTiming>()!;
            var start = host.World.Clock.GameTime;
            foreach (var share in new[] { 0.15f, 0.44f, 0.75f })
            {
                var moment = timing.Hit + (timing.Length - timing.Hit) * share;
                // Nobody looks at what lies between.
                host.IsBlind = true;
                while (host.World.Clock.GameTime < start + moment) RunFrame();
                host.IsBlind = false;
                sheet.Add(Cut(Shoot()), share < 0.2f ? name : "");
            }
            effect.DestroyNow();
        }
        return sheet;
    }
}
