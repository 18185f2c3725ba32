using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>What makes a horn of a blade, or a leaf.</summary>
/// <param name="Width">How wide it is from the base at 0 to the tip at 1.</param>
public sealed record BladeOutline(Func<float, float> Width)
{
    public static readonly BladeOutline Horn = new(static t => MathF.Pow(1f - t, .85f) + .002f) { IsPlain = true, Depth = 1f };

    /// <summary>Its rings are few, at these places, with plain faces between them.</summary>
    public float[]? Facets { get; private init; }
    /// <summary>A straight edge that needs few rings.</summary>
    public bool IsPlain { get; private init; }
    public bool HasRoundTip { get; private init; }
    /// <summary>How far the colour of the tip runs down its edges.</summary>
    public float Border { get; private init; }
    public bool Flickers { get; private init; }
    /// <summary>How thick it is beside its width; what is flat has a thickness of its own.</summary>
    public float Depth { get; private init; }
    public int Sides { get; private init; } = 8;
    public int BroadSides { get; private init; } = 8;

    public static BladeOutline? Named(string name) => name switch
    {
        "horn" => Horn,
        "stalk" => Stalk,
        "leaf" => Leaf,
        "feather" => Feather,
        "petal" => Petal,
        "flame" => Flame,
        "crystal" => Crystal,
        _ => null,
    };

    private static readonly BladeOutline
        Stalk = new(static t => 1f - .35f * t - (t > .97f ? .6f : 0f)) { IsPlain = true, Depth = 1f },
        Leaf = new(static t => .10f * (1f - t) + MathF.Pow(MathF.Max(MathF.Sin(MathF.PI * MathF.Pow(t, .72f)), 0f), .85f)),
        Feather = new(static t => Round(t, .3f, .55f, 5f)) { HasRoundTip = true },
        Petal = new(static t => Round(t, .22f, .7f, 7f)) { HasRoundTip = true, Border = .28f, Sides = 12, BroadSides = 24 },
        Flame = new(static t => (.65f + .35f * SoftMath.Step(0f, .25f, t)) * MathF.Pow(1f - t, .8f) + .002f) { Flickers = true, Depth = .6f },
        Crystal = new(static t => t < .05f ? .72f : t < .5f ? .92f : t < .7f ? 1f : t < .9f ? .98f : .02f) { Facets = [0f, .12f, .68f, .72f, 1f], Depth = 1f, Sides = 6, BroadSides = 6 };

    private static float Round(float t, float atBase, float widest, float tip) =>
        (atBase + (1f - atBase) * SoftMath.Step(0f, widest, t)) * MathF.Sqrt(MathF.Max(1f - MathF.Pow(t, tip), 0f)) + .002f;
}
