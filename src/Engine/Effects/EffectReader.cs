using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Places;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Effects;

/// <summary>Makes the parts of an effect from their lines.</summary>
public sealed class EffectReader(AssetStore store, Paints paints)
{
    private const float Degree = MathF.PI / 180;

    /// <param name="start">The moment of the recipe at which the object begins.</param>
    public Emitter AddEmitter(SceneObject parent, RecipeLine line, float start = 0)
    {
        var emitter = Part<Emitter>(parent, line);
        emitter.Delay = MathF.Max(0, line.Number("from", 0) - start);
        emitter.Duration = line.Number("for", float.MaxValue);
        emitter.Radius = line.Number("ring", line.Number("ball", 0));
        emitter.Box = line.Vector("box", Vector3.Zero);
        emitter.Shape = line.Has("box") ? EmitterShape.Box : line.Has("ring") ? EmitterShape.Ring : line.Has("ball") ? EmitterShape.Ball : EmitterShape.Point;
        emitter.StaysAboveGround = true;
        emitter.Look = new ParticleKind
        {
            Sprite = SpriteSheet.Number(line.Name),
            Burst = line.Count("burst", line.Has("rate") ? 0 : 1),
            Rate = line.Number("rate", 0),
            Life = line.Range("life", 0.5f, 0.5f),
            Speed = line.Range("speed", 0, 0),
            Spin = line.Range("spin", 0, 0) * Degree,
            Turn = line.Number("turn", 0) * Degree,
            Aim = line.Has("aim") ? Vector3.Normalize(line.Vector("aim", Vector3.UnitY)) : null,
            Spread = line.Number("spread", 0.3f),
            Gravity = line.Number("gravity", 0),
            Drag = line.Number("drag", 0),
            Noise = line.Number("noise", 0),
            Swirl = line.Number("swirl", 0) * Degree,
            Velocity = line.Vector("drift", Vector3.Zero),
            Force = line.Vector("push", Vector3.Zero),
            Size = new LifeCurve(line.Numbers("size", 0.3f)),
            Alpha = new LifeCurve(line.Numbers("alpha", 1, 1, 0)),
            Colour = Colours(line),
            Light = line.Number("light", 1),
            Width = line.Number("width", 1),
            Stretch = line.Number("stretch", 0),
            Toward = line.Has("back") ? -0.9f : 0.9f,
            Flat = line.Has("flat"),
            Even = line.Has("even"),
        };
        return emitter;
    }

    public void AddRibbon(SceneObject parent, RecipeLine line, float start)
    {
        var ribbon = Part<PathRibbon>(parent, line);
        ribbon.Node.LocalAngles = line.Vector("turn", Vector3.Zero);
        ribbon.Delay = MathF.Max(0, line.Number("from", 0) - start);
        ribbon.Duration = line.Number("for", 0.5f);
        ribbon.IsBlow = line.Word("path", "") == "slash";
        (ribbon.Keep, ribbon.Width, ribbon.Count) = (line.Number("keep", 0.25f), line.Number("width", 0.2f), line.Count("count", 1));
        (ribbon.Radius, ribbon.Height, ribbon.Turns) = (line.Number("radius", 0.8f), line.Number("height", 1.8f), line.Number("turns", 1.5f));
        (ribbon.Light, ribbon.Colours) = (line.Number("light", 1), Colours(line));
    }

    public void AddTrail(SceneObject parent, RecipeLine line)
    {
        var trail = Part<RibbonTrail>(parent, line);
        (trail.Keep, trail.Width, trail.Light, trail.Colours) = (line.Number("keep", 0.25f),
            line.Number("width", 0.2f), line.Number("light", 1), Colours(line));
    }

    public void AddBeam(SceneObject parent, RecipeLine line, float start)
    {
        var beam = Part<LightBeam>(parent, line);
        beam.Node.LocalPosition = Vector3.Zero;
        beam.Sprite = SpriteSheet.Number(line.Names.Length > 0 ? line.Name : "band");
        (beam.Delay, beam.Duration) = (MathF.Max(0, line.Number("from", 0) - start), line.Number("for", 0.5f));
        (beam.Start, beam.End) = (line.Vector("at", new Vector3(0, 6, 0)), line.Vector("to", Vector3.Zero));
        (beam.Width, beam.Alpha) = (new LifeCurve(line.Numbers("width", 0.5f)), new LifeCurve(line.Numbers("alpha", 0, 1, 0)));
        (beam.Light, beam.Colours) = (line.Number("light", 1), Colours(line));
    }

    /// <summary>Modelled props that grow, fall or turn; the clip moves them.</summary>
    public void AddSolids(SceneObject parent, RecipeLine line, float start, FieldClip clip)
    {
        var book = store.Load<PropBook>(PropBook.Folder) ?? throw line.Error("there are no props");
        var built = book.Build(line.Name, book.Paints);
        var count = line.Count("count", 1);
        var size = line.Range("size", 1, 1);
        float ring = line.Number("ring", 0), lift = line.Number("lift", 0), grow = line.Number("grow", 0.12f), spin = line.Number("spin", 0);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.3f) * MathF.Tau / count);
            var thing = SceneObject.Inert($"{line.Name}{parent.Node.Children.Count}", parent: parent);
            PropLoader.AddViews(store, thing, built);
            thing.Node.LocalPosition = line.Vector("at", Vector3.Zero) + new Vector3(sin, 0, cos) * ring;
            if (ring > 0) thing.Node.LocalAngles = new Vector3(18, MathF.Atan2(sin, cos) / Degree, 0);
            float from = MathF.Max(0, line.Number("from", 0) - start) + (count > 1 ? 0.10f * Noise.Hash(i, 3) : 0),
                to = line.Number("from", 0) - start + line.Number("for", 1);
            var full = size.X + (size.Y - size.X) * Noise.Hash(i, 8);
            var scale = lift > 0
                ? Keys(clip, (0, 0), (from, 0), (from + 0.01f, full), (to - 0.12f, full), (to, 0))
                : Keys(clip, (0, 0), (from, 0), (from + grow * 0.7f, full * 1.08f), (from + grow, full), (to - 0.12f, full), (to, 0));
            foreach (var axis in "xyz") clip.Add($"{thing.Name}:Node.LocalScale.{axis}", scale);
            if (lift > 0)
                clip.Add($"{thing.Name}:Node.LocalPosition.y",
                    Keys(clip, (from, thing.Node.LocalPosition.Y + lift), (from + grow, thing.Node.LocalPosition.Y)));
            if (spin != 0) clip.Add($"{thing.Name}:Node.LocalAngles.z", Keys(clip, (from, 0), (to, -spin * (to - from))));
        }
    }

    /// <summary>A short light on what stands near.</summary>
    public void AddFlash(SceneObject parent, RecipeLine line, float start, FieldClip clip)
    {
        var light = SceneObject.Inert($"flash{parent.Node.Children.Count}", parent: parent).Add<LightSource>();
        light.Node.LocalPosition = Vector3.UnitY;
        (light.Light, light.Range, light.Intensity) = (LightKind.Point, 2, 0);
        var colour = paints[line.Word("colour", "#FFFFFF")].High;
        light.Colour = new Colour(colour.X, colour.Y, colour.Z);
        clip.Add($"{light.Owner.Name}:LightSource.Intensity", Falling(clip, line, start, 0.6f));
    }

    public void AddShake(SceneObject parent, RecipeLine line, float start, FieldClip clip)
    {
        var shake = SceneObject.Inert($"shake{parent.Node.Children.Count}", parent: parent).Add<ViewShake>();
        clip.Add($"{shake.Owner.Name}:ViewShake.Strength", Falling(clip, line, start, 0.3f));
    }

    private static Curve Falling(FieldClip clip, RecipeLine line, float start, float strength)
    {
        var from = MathF.Max(0, line.Number("from", 0) - start);
        return Keys(clip, (from - 0.001f, 0), (from, line.Number("strength", strength)), (from + line.Number("for", 0.25f), 0));
    }

    private static Curve Keys(FieldClip clip, params (float Seconds, float Value)[] keys) =>
        new(Array.ConvertAll(keys, key => new Vector2(key.Seconds / clip.Length, key.Value)));

    private static T Part<T>(SceneObject parent, RecipeLine line) where T : SurfaceView
    {
        var part = SceneObject.Inert(line.Names.Length > 0 ? line.Name : line.Kind, parent: parent).Add<T>();
        part.Node.LocalPosition = line.Vector("at", Vector3.Zero);
        return part;
    }

    private LifeColours Colours(RecipeLine line) =>
        new(line.Words("colour") is { Length: > 0 } words ? Array.ConvertAll(words, word => paints[word].High) : [Vector3.One]);
}
