using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Effects;

/// <summary>Turns particles, ribbons and beams into quads that face one camera.</summary>
public sealed class EffectPainter(SpriteQuads quads)
{
    private const int Pieces = 26;          // of a ribbon
    private static readonly int Band = SpriteSheet.Number("band");

    private Vector3 eye, forward, right, up;
    private float nearest;
    private bool isFlatView;

    public void Face(ViewCamera camera)
    {
        (eye, forward, right, up) = (camera.Node.Position, camera.Node.Forward, camera.Node.Right, camera.Node.Up);
        (nearest, isFlatView) = (camera.Near * 1.1f, camera.IsOrthographic);
    }

    public void Paint(SurfaceView view)
    {
        switch (view)
        {
            case Emitter emitter: Paint(emitter); break;
            case RibbonTrail trail: Paint(trail); break;
            case PathRibbon ribbon: Paint(ribbon); break;
            case LightBeam beam: Paint(beam); break;
        }
    }

    /// <summary>The halo of a lamp.</summary>
    public void PaintHalo(int sprite, Vector3 at, float size, Vector3 colour, float alpha) =>
        quads.Quad(sprite, at - forward * 0.3f, right * size, up * size, colour, alpha, 1);

    private void Paint(Emitter emitter)
    {
        var look = emitter.Look;
        var factor = emitter.SizeFactor;
        var isPlain = emitter.Mirror == Vector2.One && !emitter.IsOverlay;
        foreach (ref readonly var particle in emitter.Particles)
        {
            var t = particle.Age / particle.Life;
            var size = look.Size.At(t) * particle.Size / 2;
            var (sin, cos) = MathF.SinCos(particle.Angle);
            Vector3 across, along, at = particle.At;
            if (look.Flat)
            {
                across = new Vector3(cos, 0, sin) * size;
                along = new Vector3(-sin, 0, cos) * size;
                at.Y += 0.03f;
            }
            else if (look.Stretch > 0 && particle.Speed.LengthSquared() > 0.001f)
            {
                // Fast particles grow along their way.
                var seen = particle.Speed - forward * Vector3.Dot(particle.Speed, forward);
                along = Vector3.Normalize(seen + up * 0.0001f) * size * (1 + look.Stretch * seen.Length());
                across = Vector3.Normalize(Vector3.Cross(along, forward)) * size;
            }
            else
            {
                across = (right * cos + up * sin) * size;
                along = (up * cos - right * sin) * size;
            }
            if (!look.Flat)
            {
                at -= forward * look.Toward * factor.X;
                if (emitter.StaysAboveGround) at.Y = MathF.Max(at.Y, 0.72f * MathF.Abs(size));
            }
            across *= look.Width;
            if (!isPlain) Bend(emitter, ref at, ref across, ref along);
            quads.Quad(look.Sprite, at, across, along, look.Colour.At(t), look.Alpha.At(t), look.Light);
        }
    }

    /// <summary>Mirrors a particle, and brings it before everything without changing how large it looks.</summary>
    private void Bend(Emitter emitter, ref Vector3 at, ref Vector3 across, ref Vector3 along)
    {
        var middle = emitter.Node.Position;
        foreach (var (sign, axis) in (ReadOnlySpan<(float, Vector3)>)[(emitter.Mirror.X, right), (emitter.Mirror.Y, up)])
        {
            if (sign >= 0) continue;
            at -= axis * (2 * Vector3.Dot(at - middle, axis));
            across -= axis * (2 * Vector3.Dot(across, axis));
            along -= axis * (2 * Vector3.Dot(along, axis));
        }
        var distance = Vector3.Dot(at - eye, forward);
        if (!emitter.IsOverlay || distance <= nearest) return;
        if (isFlatView)
        {
            at -= forward * (distance - nearest);
            return;
        }
        var closer = nearest / distance;
        (at, across, along) = (eye + (at - eye) * closer, across * closer, along * closer);
    }

    private void Paint(LightBeam beam)
    {
        if (beam.Age < 0 || beam.Age >= beam.Duration) return;
        var t = beam.Age / beam.Duration;
        Vector3 from = beam.Node.ToWorldPoint(beam.Start), to = beam.Node.ToWorldPoint(beam.End), nearer = forward * -0.9f;
        var side = Vector3.Normalize(Vector3.Cross(to - from, forward)) * (beam.Width.At(t) * beam.Node.WorldScale.X / 2);
        var (colour, alpha) = (beam.Colours.At(t), beam.Alpha.At(t));
        if (beam.Sprite != Band)
        {
            quads.Quad(beam.Sprite, (from + to) / 2 + nearer, side, (from - to) / 2, colour, alpha, beam.Light);
            return;
        }
        // A ray comes out of the air and melts into the ground: neither end has an edge.
        Vector3 head = Vector3.Lerp(from, to, 0.35f), foot = Vector3.Lerp(from, to, 0.94f);
        quads.Strip(Band, from + nearer, side, head + nearer, side, (colour, 0), (colour, alpha * 0.7f), beam.Light);
        quads.Strip(Band, head + nearer, side, foot + nearer, side, (colour, alpha * 0.7f), (colour, alpha), beam.Light);
        quads.Strip(Band, foot + nearer, side, to + nearer, side * 0.9f, (colour, alpha), (colour, 0), beam.Light);
    }

    private void Paint(PathRibbon ribbon)
    {
        float start = MathF.Max(ribbon.Age - ribbon.Keep, 0), end = MathF.Min(ribbon.Age, ribbon.Duration);
        if (end <= start) return;
        var place = ribbon.Node.ToWorld;
        var scale = ribbon.Node.WorldScale.X;
        var fresh = Math.Clamp(1 - (ribbon.Age - ribbon.Duration) / ribbon.Keep, 0, 1);
        Vector3 At(float moment, int copy) => Vector3.Transform(ribbon.At(moment, copy), place);
        for (var copy = 0; copy < ribbon.Count; copy++)
        {
            Vector3 before = default, beforeSide = default;
            for (var i = 0; i <= Pieces; i++)
            {
                var t = i / (float)Pieces;
                var moment = start + (end - start) * t;
                var at = At(moment, copy) - forward * 0.7f * scale;
                var side = Vector3.Cross(At(moment + 0.004f, copy) - At(moment - 0.004f, copy), forward);
                side = side.LengthSquared() < 1e-9f
                    ? beforeSide
                    : Vector3.Normalize(side) * (ribbon.Width * scale * MathF.Pow(t, 0.7f) / 2 * MathF.Min(1, (1 - t) * 9 + 0.15f));
                var last = (i - 1f) / Pieces;
                if (i > 0)
                    quads.Strip(Band, before, beforeSide, at, side, (ribbon.Colours.At(1 - last), last * fresh),
                        (ribbon.Colours.At(1 - t), t * fresh), ribbon.Light);
                (before, beforeSide) = (at, side);
            }
        }
    }

    private void Paint(RibbonTrail trail)
    {
        var sections = trail.Sections;
        if (sections.Length < 2 || trail.Strength <= 0) return;
        var newest = sections[^1].Time;
        (Vector3 Middle, Vector3 Side, float Fresh)? before = null;
        for (var i = 0; i < sections.Length; i++)
        {
            var section = sections[i];
            var fresh = 1 - (float)(newest - section.Time) / trail.Keep;
            Vector3 middle = (section.From + section.To) / 2, side;
            if (trail.IsBetweenNodes)
            {
                side = (section.To - section.From) / 2;
                // Its nodes lie inside a limb, which would cover it.
                middle -= forward * side.Length();
            }
            else
            {
                var way = sections[Math.Min(i + 1, sections.Length - 1)].From - sections[Math.Max(i - 1, 0)].From;
                side = Vector3.Cross(way, forward);
                if (side.LengthSquared() < 1e-9f) continue;
                side = Vector3.Normalize(side) * (trail.Width * MathF.Pow(MathF.Max(fresh, 0), 0.7f) / 2);
            }
            if (before is { } last)
                quads.Strip(Band, last.Middle, last.Side, middle, side, (trail.Colours.At(1 - last.Fresh), last.Fresh * trail.Strength),
                    (trail.Colours.At(1 - fresh), fresh * trail.Strength), trail.Light);
            before = (middle, side, fresh);
        }
    }
}
