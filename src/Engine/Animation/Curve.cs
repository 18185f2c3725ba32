using System.Numerics;

namespace Stonewake.Engine.Animation;

/// <summary>A value over the time of a clip, 0 to 1: a wave, the path of a walking foot, or a smooth run through keys.</summary>
public sealed class Curve
{
    private const float OnGround = .58f;    // share of a step during which the foot stands

    private enum Shape { Keys, Wave, Stride, Lift }

    private readonly Shape shape;
    private readonly float amount, cycles = 1, phase;
    private readonly Vector2[] keys = [];
    private readonly float[] slopes = [];

    /// <summary>Pairs of time and value.</summary>
    public Curve(params Vector2[] keys)
    {
        this.keys = keys;
        slopes = new float[keys.Length];
        for (var i = 1; i + 1 < keys.Length; i++)
        {
            // Flat where the value turns back, flowing where it goes on: no overshoot and no stop on the way.
            float before = Slope(i - 1), after = Slope(i);
            slopes[i] = before * after <= 0 ? 0 : 2 * before * after / (before + after);
        }
    }

    private Curve(Shape shape, float amount, float cycles, float phase) =>
        (this.shape, this.amount, this.cycles, this.phase) = (shape, amount, cycles, phase);

    /// <summary>
    /// Reads "wave amount [cycles n] [phase p]", "keys t v t v ...", or "stride" and "lift" with the words of a wave:
    /// how far a foot goes back while it stands and forward through the air, and how high it is lifted meanwhile.
    /// </summary>
    public static Curve Read(ReadOnlySpan<string> words, Func<string, float> number, float extraPhase = 0)
    {
        if (words[0] == "keys")
        {
            var keys = new Vector2[(words.Length - 1) / 2];
            for (var i = 0; i < keys.Length; i++) keys[i] = new Vector2(number(words[1 + i * 2]), number(words[2 + i * 2]));
            return new Curve(keys);
        }
        var shape = words[0] switch
        {
            "wave" => Shape.Wave,
            "stride" => Shape.Stride,
            "lift" => Shape.Lift,
            _ => throw new FormatException($"unknown curve '{words[0]}'")
        };
        float cycles = 1, phase = extraPhase;
        for (var i = 2; i + 1 < words.Length; i++)
        {
            if (words[i] == "cycles") cycles = number(words[i + 1]);
            if (words[i] == "phase") phase += number(words[i + 1]);
        }
        return new Curve(shape, number(words[1]), cycles, phase);
    }

    public float At(float time)
    {
        if (shape == Shape.Keys) return AtKeys(time);
        var turn = cycles * time - phase;
        if (shape == Shape.Wave) return amount * MathF.Sin(MathF.Tau * turn);
        float place = turn - MathF.Floor(turn), inAir = (place - OnGround) / (1 - OnGround);
        if (shape == Shape.Lift) return inAir <= 0 ? 0 : amount * MathF.Sin(MathF.PI * inAir);
        return inAir <= 0 ? amount * (1 - 2 * place / OnGround) : -amount * MathF.Cos(MathF.PI * inAir);
    }

    private float AtKeys(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].X) return keys[0].Y;
        for (var i = 1; i < keys.Length; i++)
        {
            if (time > keys[i].X) continue;
            float span = MathF.Max(keys[i].X - keys[i - 1].X, 1e-5f), t = (time - keys[i - 1].X) / span, rest = 1 - t;
            return keys[i - 1].Y * (1 + 2 * t) * rest * rest + keys[i].Y * t * t * (3 - 2 * t)
                   + span * (slopes[i - 1] * t * rest * rest - slopes[i] * t * t * rest);
        }
        return keys[^1].Y;
    }

    private float Slope(int key) => (keys[key + 1].Y - keys[key].Y) / MathF.Max(keys[key + 1].X - keys[key].X, 1e-5f);
}
