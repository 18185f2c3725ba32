using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Stonewake.Rules.Chance;

/// <summary>Client and server draw the same numbers from the same seed: a chain of MD5 digests over eight bytes.</summary>
public struct Md5Sequence(long seed)
{
    /// <summary>The state. A sequence made from it goes on where this one stands.</summary>
    public long Seed { get; private set; } = seed;

    /// <summary>0 to below the bound, and 0 without a draw for a bound below 1. One draw in four thousand million is the
    /// negative remainder of -2^31: whoever needs an index takes its absolute value.</summary>
    public int Next(int bound)
    {
        if (bound < 1) return 0;
        Span<byte> state = stackalloc byte[8];
        Span<byte> digest = stackalloc byte[MD5.HashSizeInBytes];
        BinaryPrimitives.WriteInt64LittleEndian(state, Seed);
        MD5.HashData(state, digest);
        Seed = BinaryPrimitives.ReadInt64LittleEndian(digest);
        var drawn = (int)Seed;
        return (drawn < 0 ? unchecked(-drawn) : drawn) % bound;
    }
}
