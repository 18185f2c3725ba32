/*
 * Gives repeatable noise by hashing whole grid points and blending between them. The flat form
 * blends four corners, the one in space blends two flat layers, and Rough adds up flat noise; no
 * state is kept, so equal input gives equal output.
 */
using System.Numerics;

namespace Stonewake.Engine.Graphics;

/// <summary>Smooth random values from 0 to 1 that are the same in every run.</summary>
public static class Noise
{
    public static float Hash(int x, int y = 0, int z = 0)
    {
        unchecked
        {
            // Overflow is wanted here: wrapping mixes the bits.
            var h = (uint)(x * 374761393 + y * 668265263 + z * 1274126177);
            h = (h ^ (h >> 13)) * 1274126177;
            // A float holds 24 bits exactly, so the result stays below 1.
            return ((h ^ (h >> 16)) & 0xFFFFFF) / (float)0x1000000;
        }
    }

    public static float At(float x, float y, int seed = 0)
    {
        // Floor also suits negative places: -0.25 lies 0.75 of the way from -1 to 0.
        int ix = (int)MathF.Floor(x), iy = (int)MathF.Floor(y);
        float fx = Ease(x - ix), fy = Ease(y - iy);
        var near = Hash(ix, iy, seed) + (Hash(ix + 1, iy, seed) - Hash(ix, iy, seed)) * fx;
        var far = Hash(ix, iy + 1, seed) + (Hash(ix + 1, iy + 1, seed) - Hash(ix, iy + 1, seed)) * fx;
        return near + (far - near) * fy;
    }

    public static float At(Vector3 p, int seed = 0)
    {
        var iz = (int)MathF.Floor(p.Z);
        var near = At(p.X, p.Y, seed + iz * 131);
        // The upper layer has the seed that the next cell uses for its lower one, so cells join
        // without a seam.
        return near + (At(p.X, p.Y, seed + iz * 131 + 131) - near) * Ease(p.Z - iz);
    }

    /// <summary>Several sizes of noise on top of each other.</summary>
    public static float Rough(float x, float y, int layers, int seed = 0)
    {
        // At least one layer is needed, or the end divides 0 by 0. Each further layer has half the
        // weight and, through the turn of x and y, details half as large.
        float sum = 0, weight = 0.5f, total = 0;
        for (var i = 0; i < layers; i++)
        {
            sum += At(x, y, seed + i * 17) * weight;
            total += weight;
            weight *= 0.5f;
            (x, y) = (x * 1.6f + y * 1.2f + 5, y * 1.6f - x * 1.2f + 9);
        }
        return sum / total;
    }

    /// <summary>0 below the first value, 1 above the second, smooth between them.</summary>
    public static float Step(float from, float to, float value) => Ease(Math.Clamp((value - from) / (to - from), 0, 1));

    /// <summary>
    /// Keeps 0 and 1 and is flat at both, which hides the grid lines; 0.25 becomes about 0.16.
    /// </summary>
    private static float Ease(float t) => t * t * (3 - 2 * t);
}
