using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Models;

public static class SkinWeights
{
    /// <summary>Keeps the four strongest bones and makes them sum to one.</summary>
    public static void Apply(Span<float> weights, ref SkinVertex vertex)
    {
        Span<int> bones = stackalloc int[4];
        Span<float> best = stackalloc float[4];
        for (int bone = 0; bone < weights.Length; bone++)
        {
            if (weights[bone] <= best[3]) continue;
            int place = 3;
            while (place > 0 && weights[bone] > best[place - 1])
            {
                best[place] = best[place - 1];
                bones[place] = bones[place - 1];
                place--;
            }
            best[place] = weights[bone];
            bones[place] = bone;
        }
        float sum = best[0] + best[1] + best[2] + best[3];
        if (sum <= 0f) { best[0] = sum = 1f; }
        vertex.Weights = new BoneWeights((byte)bones[0], (byte)bones[1], (byte)bones[2], (byte)bones[3], new Vector4(best[0], best[1], best[2], best[3]) / sum);
    }

    /// <summary>Spreads a part over a chain of bones by its place along the part.</summary>
    public static void Along(int[] chain, float along, ref SkinVertex vertex)
    {
        float place = along * chain.Length - .5f;
        int first = Math.Clamp((int)MathF.Floor(place), 0, chain.Length - 1), next = Math.Min(first + 1, chain.Length - 1);
        float mix = Math.Clamp(place - first, 0f, 1f);
        vertex.Weights = new BoneWeights((byte)chain[first], (byte)chain[next], 0, 0, new Vector4(1 - mix, mix, 0, 0));
    }
}
