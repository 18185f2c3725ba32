using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Effects;

public enum EmitterShape { Point, Ball, Ring, Box }

/// <summary>Throws particles from its node. They live in the world and play out when the node moves on.</summary>
public sealed class Emitter : SurfaceView, ILasting
{
    public struct Particle
    {
        public Vector3 At, Speed, Middle;
        public float Age, Life, Size, Angle, Spin, Shift;
    }

    private readonly List<Particle> particles = [];
    private float time, owed, lastDeath;
    private Vector3 before;
    private int thrown;
    private bool playing;

    [TemplateField] public ParticleKind Look { get; set; } = new();
    [TemplateField] public bool PlaysAtStart { get; set; } = true;
    /// <summary>Seconds until it begins, and how long it throws.</summary>
    [TemplateField] public float Delay { get; set; }
    [TemplateField] public float Duration { get; set; } = float.MaxValue;
    [TemplateField] public bool Loops { get; set; }
    /// <summary>Begins as if it had played for a while already.</summary>
    [TemplateField] public bool StartsFull { get; set; }

    [TemplateField] public EmitterShape Shape { get; set; }
    [TemplateField] public float Radius { get; set; }
    /// <summary>Start points are spread so far along the aim.</summary>
    [TemplateField] public float Length { get; set; }
    [TemplateField] public Vector3 Box { get; set; }

    /// <summary>Particles are lifted so that the ground at height 0 does not cut them off.</summary>
    [TemplateField] public bool StaysAboveGround { get; set; }

    /// <summary>What was thrown moves with the node, as on somebody who walks.</summary>
    [TemplateField] public bool Carries { get; set; }

    /// <summary>-1 turns what is seen of it left to right, or upside down, around its middle.</summary>
    [TemplateField] public Vector2 Mirror { get; set; } = Vector2.One;

    /// <summary>Its particles are seen in front of everything.</summary>
    [TemplateField] public bool IsOverlay { get; set; }

    /// <summary>Factors on the values of the kind; all 1 at first.</summary>
    [TemplateField] public Vector3 SizeFactor { get; set; } = Vector3.One;
    [TemplateField] public float SpeedFactor { get; set; } = 1;
    [TemplateField] public float LifetimeFactor { get; set; } = 1;
    [TemplateField] public float GravityFactor { get; set; } = 1;
    [TemplateField] public Vector3 NoiseFactor { get; set; } = Vector3.One;
    [TemplateField] public Vector3 VelocityFactor { get; set; } = Vector3.One;
    [TemplateField] public Vector3 ForceFactor { get; set; } = Vector3.One;
    [TemplateField] public float SimulationSpeed { get; set; } = 1;

    /// <summary>Still throwing, or about to.</summary>
    public bool IsPlaying => playing;

    /// <summary>Playing, or with particles that have not ended.</summary>
    public bool IsAlive => playing || time < lastDeath;

    public ReadOnlySpan<Particle> Particles => CollectionsMarshal.AsSpan(particles);

    public override Bounds WorldBounds => new(Node.Position, new Vector3(Radius * 2 + 1) + Box);

    public void Play()
    {
        if (playing) return;
        playing = true;
        lastDeath = MathF.Max(0, lastDeath - time);
        (time, owed) = (0, 0);
    }

    /// <summary>Throws nothing more; what flies plays out.</summary>
    public void Stop() => playing = false;

    public void Clear()
    {
        particles.Clear();
        lastDeath = 0;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysAtStart) Play();
        if (!StartsFull || Owner.World!.Service<GraphicsDevice>().Backend is null) return;
        const float step = 1 / 15f;
        for (var passed = 0f; passed < Look.Life.Y; passed += step) Step(step);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Stop();
        Clear();
    }

    protected internal override void OnAnimate() => Step(Owner.World!.Clock.GameDelta * SimulationSpeed);

    /// <summary>Moves everything on by so many seconds.</summary>
    public void Step(float seconds)
    {
        if (!IsAlive) return;
        if (Carries) Carry();
        if (playing) Throw(seconds);
        // Nobody sees single particles without a window; only their end counts.
        if (particles.Count > 0) Move(seconds);
        time += seconds;
        var end = Delay + (Look.Rate > 0 || Loops ? Duration : 0);
        if (!playing || time <= end) return;
        playing = Loops;
        if (!Loops) return;
        time -= end;
        lastDeath -= end;
    }

    private void Carry()
    {
        var way = Node.Position - before;
        before = Node.Position;
        if (way == Vector3.Zero) return;
        foreach (ref var particle in CollectionsMarshal.AsSpan(particles)) (particle.At, particle.Middle) = (particle.At + way, particle.Middle + way);
    }

    private void Throw(float seconds)
    {
        var count = time <= Delay && Delay < time + seconds ? Look.Burst : 0;
        if (Look.Rate > 0 && time >= Delay && time < Delay + Duration)
        {
            owed += Look.Rate * seconds;
            count += (int)owed;
            owed -= (int)owed;
        }
        if (count == 0) return;
        lastDeath = MathF.Max(lastDeath, time + seconds + Look.Life.Y * LifetimeFactor);
        if (Owner.World!.Service<GraphicsDevice>().Backend is null) return;
        // A generator of its own: what is seen must not change what the rules draw.
        var random = Owner.World.Service<UniformRandom>();
        var turn = Node.Rotation;
        var grown = (SizeFactor.X + SizeFactor.Y + SizeFactor.Z) / 3;
        for (var i = 0; i < count; i++)
        {
            var way = random.Direction();
            var from = Vector3.Zero;
            switch (Shape)
            {
                case EmitterShape.Ball: from = way * (Radius * MathF.Cbrt(random.Range(0f, 1f))); break;
                case EmitterShape.Box: from = new Vector3(random.Range(-.5f, .5f), random.Range(-.5f, .5f), random.Range(-.5f, .5f)) * Box; break;
                case EmitterShape.Ring:
                    // Even rings share the circle; one after the other they take places far from each other.
                    var angle = (!Look.Even ? random.Range(0f, 1f) : Look.Burst > 0 ? i / (float)count : thrown++ * 0.382f) * MathF.Tau;
                    way = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
                    from = way * Radius;
                    break;
            }
            if (Look.Aim is { } aim)
            {
                from += aim * (Length * random.Range(0f, 1f));
                way = Vector3.Normalize(aim + random.Direction() * Look.Spread);
            }
            particles.Add(new Particle
            {
                At = Node.Position + Vector3.Transform(from, turn), Middle = Node.Position,
                Speed = Vector3.Transform(way, turn) * (random.Range(Look.Speed.X, Look.Speed.Y) * SpeedFactor),
                Life = random.Range(Look.Life.X, Look.Life.Y) * LifetimeFactor,
                Size = (Look.Flat || count == 1 ? 1 : random.Range(0.75f, 1.25f)) * grown,
                Angle = Look.Even || Look.Burst == 1 && Look.Spin == Vector2.Zero ? Look.Turn : random.Range(0f, MathF.Tau),
                Spin = random.Range(Look.Spin.X, Look.Spin.Y), Shift = random.Range(0f, 50f),
            });
        }
    }

    private void Move(float seconds)
    {
        var kind = Look;
        var moving = kind.Velocity * VelocityFactor * seconds;
        var pushing = (kind.Force * ForceFactor - new Vector3(0, kind.Gravity * GravityFactor, 0)) * seconds;
        var slower = MathF.Max(0, 1 - kind.Drag * seconds);
        var swirl = kind.Swirl == 0 ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, kind.Swirl * seconds);
        var all = CollectionsMarshal.AsSpan(particles);
        var kept = 0;
        for (var i = 0; i < all.Length; i++)
        {
            var particle = all[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life) continue;
            particle.Speed = (particle.Speed + pushing) * slower;
            if (kind.Noise > 0)
            {
                var q = particle.At * 1.3f + new Vector3(particle.Shift, time * 0.7f, 0);
                var blown = new Vector3(Noise.At(q, 1), Noise.At(q, 2), Noise.At(q, 3)) - new Vector3(0.5f);
                particle.Speed += blown * NoiseFactor * (kind.Noise * 8 * seconds);
            }
            particle.At += particle.Speed * seconds + moving;
            if (kind.Swirl != 0) particle.At = particle.Middle + Vector3.Transform(particle.At - particle.Middle, swirl);
            particle.Angle += particle.Spin * seconds;
            all[kept++] = particle;
        }
        particles.RemoveRange(kept, all.Length - kept);
    }
}
