using System.Numerics;

namespace Stonewake.Engine.Effects;

/// <summary>What one kind of particle looks like and how it is thrown. Emitters share it and add their own factors.</summary>
public sealed record ParticleKind
{
    public int Sprite { get; init; }

    /// <summary>So many at once when the emitter begins, and so many a second while it lasts.</summary>
    public int Burst { get; init; }
    public float Rate { get; init; }

    public Vector2 Life { get; init; } = new(0.5f);
    public Vector2 Speed { get; init; }
    public Vector2 Spin { get; init; }
    public float Turn { get; init; }
    /// <summary>The way particles fly; without one they fly outwards.</summary>
    public Vector3? Aim { get; init; }
    public float Spread { get; init; } = 0.3f;

    public float Gravity { get; init; }
    public float Drag { get; init; }
    public float Noise { get; init; }
    /// <summary>Radians a second around the middle.</summary>
    public float Swirl { get; init; }
    /// <summary>A steady motion and a steady push.</summary>
    public Vector3 Velocity { get; init; }
    public Vector3 Force { get; init; }

    public LifeCurve Size { get; init; } = new(0.3f);
    public LifeCurve Alpha { get; init; } = new(1, 1, 0);
    public LifeColours Colour { get; init; } = new(Vector3.One);
    /// <summary>1 adds light to what lies behind, 0 covers it.</summary>
    public float Light { get; init; } = 1;
    public float Width { get; init; } = 1;
    /// <summary>Above 0, particles are drawn along their way.</summary>
    public float Stretch { get; init; }
    /// <summary>Lies on the ground.</summary>
    public bool Flat { get; init; }
    /// <summary>Upright and evenly spaced.</summary>
    public bool Even { get; init; }
    /// <summary>How far particles are drawn in front of where they are; below 0 behind it.</summary>
    public float Toward { get; init; } = 0.9f;
}
