using System.Buffers.Binary;

namespace Stonewake.Engine.Graphics;

/// <summary>Reads pictures by what their files hold, whatever their names say: PNG, or JPEG for those that are seen through nowhere.</summary>
/// <param name="unpack">The pixels of a JPEG, or of a PNG that others have written in a rare way. None where nothing is drawn: then only the size
/// of a JPEG is known.</param>
public sealed class PictureFile(Func<byte[], byte[]>? unpack = null)
{
    /// <summary>The last one is for a path that has its ending already, or needs none.</summary>
    public static readonly string[] Endings = [".png", ".jpg", ".jpeg", ""];

    public Picture Read(byte[] file)
    {
        var isJpeg = file.AsSpan().StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8, 0xFF]);
        if (!isJpeg && (unpack is null || !PngFile.IsRare(file))) return PngFile.Read(file);
        var (width, height) = isJpeg ? SizeOfJpeg(file) : PngFile.SizeOf(file);
        return new Picture(width, height, unpack?.Invoke(file) ?? []) { IsOpaque = isJpeg };
    }

    /// <summary>It stands in the first block that begins a frame, behind any number of others.</summary>
    private static (int Width, int Height) SizeOfJpeg(ReadOnlySpan<byte> file)
    {
        for (var at = 2; at + 9 <= file.Length && file[at] == 0xFF;)
        {
            var kind = file[at + 1];
            if (kind == 0xFF)
            {
                at++;
                continue;
            }
            // Tables have numbers between those of frames.
            if (kind is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
            {
                int height = BinaryPrimitives.ReadUInt16BigEndian(file[(at + 5)..]), width = BinaryPrimitives.ReadUInt16BigEndian(file[(at + 7)..]);
                return width is < 1 or > PngFile.Largest || height is < 1 or > PngFile.Largest
                    ? throw new InvalidDataException($"a picture cannot be {width} x {height}") : (width, height);
            }
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]);
        }
        throw new InvalidDataException("the picture is damaged");
    }
}
