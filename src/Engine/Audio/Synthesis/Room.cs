using System.Runtime.Intrinsics;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>
/// Eight delay lines that feed each other: a round hall of pale stone.
/// It works at half the rate, because stone swallows the highest tones anyway.
/// </summary>
public sealed class Room
{
    private const int Rows = 2048;
    private static readonly int[] Lengths = [541, 677, 829, 1009, 1213, 1439, 1693, 1987];
    private static readonly Vector256<float> Even = Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0);
    private static readonly Vector256<float> Odd = Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1);
    private static readonly Vector256<float> Signs = Vector256.Create(1f, 1, -1, -1, 1, 1, -1, -1);

    /// <summary>One row for each moment, one column for each line.</summary>
    private readonly float[] lines = new float[Rows * 8];

    /// <summary>Rough walls: they scatter a click before the hall answers, so that it does not rattle.</summary>
    private readonly Scatter[] leftWall = [new(53), new(89), new(139), new(211), new(331)], rightWall = [new(59), new(97), new(149), new(199), new(347)];

    /// <summary>Adds the answer of the room to what was sent into it. It forgets what it heard before.</summary>
    public void Run(ReadOnlySpan<float> sentLeft, ReadOnlySpan<float> sentRight, Span<float> left, Span<float> right, float seconds)
    {
        Array.Clear(lines);
        for (var n = 0; n < leftWall.Length; n++)
        {
            leftWall[n].Clear();
            rightWall[n].Clear();
        }
        var keep = Vector256<float>.Zero;
        for (var n = 0; n < 8; n++) keep = keep.WithElement(n, MathF.Exp(-6.9f * Lengths[n] * 2 / Wave.Rate / seconds));
        var dull = Vector256<float>.Zero;
        float lastLeft = 0, lastRight = 0;
        for (var i = 0; i + 1 < sentLeft.Length; i += 2)
        {
            var row = i / 2;
            dull += (Vector256.Create(Tap(row, 0), Tap(row, 1), Tap(row, 2), Tap(row, 3), Tap(row, 4), Tap(row, 5), Tap(row, 6), Tap(row, 7)) - dull) * 0.8f;
            var taps = dull * keep;
            var (fromLeft, fromRight) = (0.25f * (sentLeft[i] + sentLeft[i + 1]), 0.25f * (sentRight[i] + sentRight[i + 1]));
            for (var n = 0; n < leftWall.Length; n++)
            {
                fromLeft = leftWall[n].Next(fromLeft);
                fromRight = rightWall[n].Next(fromRight);
            }
            var sent = Even * fromLeft + Odd * fromRight;
            (taps - Vector256.Create(Vector256.Sum(taps) * 0.25f) + sent).CopyTo(lines, row % Rows * 8);

            var heard = taps * Signs;
            var (nowLeft, nowRight) = (Vector256.Sum(heard * Even), Vector256.Sum(heard * Odd));
            left[i] += (lastLeft + nowLeft) * 0.5f;
            right[i] += (lastRight + nowRight) * 0.5f;
            left[i + 1] += nowLeft;
            right[i + 1] += nowRight;
            (lastLeft, lastRight) = (nowLeft, nowRight);
        }
    }

    private float Tap(int row, int line) => lines[(row - Lengths[line] & Rows - 1) * 8 + line];

    /// <summary>Passes every pitch equally loud, but not at the same time.</summary>
    private sealed class Scatter(int length)
    {
        private const float Spread = 0.65f;

        private readonly float[] line = new float[length];
        private int place;

        public void Clear() => Array.Clear(line);

        public float Next(float x)
        {
            var old = line[place];
            var kept = x + Spread * old;
            line[place] = kept;
            if (++place == line.Length) place = 0;
            return old - Spread * kept;
        }
    }
}
