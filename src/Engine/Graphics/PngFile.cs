/*
 * Turns pictures into PNG files and back, with four bytes a pixel in memory. Writing makes one
 * form only: unfiltered rows with alpha, packed into a single data chunk. Reading checks the head,
 * gathers the chunks, unpacks the rows, undoes their filters in Unfilter and widens them to four
 * bytes in Spread; damaged or unsupported files end in exceptions.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Stonewake.Engine.Graphics;

/// <summary>Reads and writes pictures as PNG files with eight bits for each part of a colour.</summary>
public static class PngFile
{
    /// <summary>In pixels to each side.</summary>
    internal const int Largest = 16384;

    private static ReadOnlySpan<byte> Signature => [0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10];

    public static byte[] Write(Picture picture)
    {
        using var file = new MemoryStream();
        file.Write(Signature);
        // Width and height take eight bytes, then come 8 bits a part and kind 6, colour with
        // alpha. The last three bytes stay 0, which also means no interlacing.
        var head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, picture.Width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), picture.Height);
        (head[8], head[9]) = (8, 6);
        WriteChunk(file, "IHDR", head);

        using var packed = new MemoryStream();
        // The stream must be closed before its result is taken, because closing writes the rest of
        // the packed data.
        using (var zip = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true))
        {
            var row = picture.Width * 4;
            for (var y = 0; y < picture.Height; y++)
            {
                // Each row begins with its filter number; 0 means the bytes stand as they are.
                zip.WriteByte(0);
                zip.Write(picture.Pixels, y * row, row);
            }
        }
        WriteChunk(file, "IDAT", packed.ToArray());
        WriteChunk(file, "IEND", []);
        return file.ToArray();
    }

    /// <summary>Written in a way that this game never uses: interlaced, or with more or fewer bits.</summary>
    internal static bool IsRare(ReadOnlySpan<byte> file) => file.Length >= 33 && file.StartsWith(Signature) && (file[24] != 8 || file[28] != 0);

    internal static (int Width, int Height) SizeOf(ReadOnlySpan<byte> file)
    {
        // The size follows 8 bytes of signature and 8 of chunk length and name. Callers must make
        // sure that at least 24 bytes are there.
        int width = BinaryPrimitives.ReadInt32BigEndian(file[16..]), height = BinaryPrimitives.ReadInt32BigEndian(file[20..]);
        return width is < 1 or > Largest || height is < 1 or > Largest ? throw new InvalidDataException($"a picture cannot be {width} x {height}") : (width, height);
    }

    public static Picture Read(ReadOnlySpan<byte> file)
    {
        // 33 bytes are the signature and the whole head chunk, 8 + 25, so the reads from the head
        // below stay inside the file.
        if (file.Length < 33 || !file[..8].SequenceEqual(Signature)) throw new InvalidDataException("the file is no PNG picture");
        var head = file.Slice(16, 13);
        var ((width, height), kind) = (SizeOf(file), head[9]);
        // Bytes for each pixel: one for grey or a palette index, three for colour, two for grey
        // with alpha, four for colour with alpha. 0 marks an unknown kind.
        var parts = kind switch { 0 or 3 => 1, 2 => 3, 4 => 2, 6 => 4, _ => 0 };
        if (head[8] != 8 || parts == 0 || head[12] != 0) throw new InvalidDataException("pictures need eight bits a colour and no interlacing");

        ReadOnlySpan<byte> palette = default, opacity = default;
        using var packed = new MemoryStream();
        // A chunk is length, name, data and checksum, so 12 bytes surround the data.
        for (var at = 8; at + 12 <= file.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file[at..]);
            // Subtracting on the right avoids the overflow that adding a huge length to the
            // position could cause.
            if (length < 0 || length > file.Length - at - 12) throw new InvalidDataException("the picture is cut off");
            var data = file.Slice(at + 8, length);
            var name = file.Slice(at + 4, 4);
            // Picture data may be split over several chunks; joined in file order, they form one
            // packed stream.
            if (name.SequenceEqual("PLTE"u8)) palette = data;
            else if (name.SequenceEqual("tRNS"u8) && kind == 3) opacity = data;
            else if (name.SequenceEqual("IDAT"u8)) packed.Write(data);
            at += length + 12;
        }
        packed.Position = 0;
        // One extra byte a row holds its filter number. Even the largest picture needs 16384 *
        // 65537 bytes, which still fits an int.
        var rows = new byte[height * (width * parts + 1)];
        // Throws if the data ends before the last row is full.
        using (var zip = new ZLibStream(packed, CompressionMode.Decompress)) zip.ReadExactly(rows);
        return new Picture(width, height, Spread(Unfilter(rows, width * parts, parts, height), parts, kind, palette, opacity))
        {
            // Judged by the form alone: a picture with an alpha part counts as not opaque even if
            // all its pixels are solid.
            IsOpaque = kind is 0 or 2 || kind == 3 && opacity.IsEmpty
        };
    }

    /// <summary>Each row is written as differences to its neighbours in one of five ways.</summary>
    private static byte[] Unfilter(byte[] rows, int length, int step, int height)
    {
        var pixels = new byte[length * height];
        for (var y = 0; y < height; y++)
        {
            var way = rows[y * (length + 1)];
            var row = y * length;
            for (var x = 0; x < length; x++)
            {
                // Neighbours are read from bytes already restored, so rows must go from top to
                // bottom and bytes from left to right. Left means the same part of the pixel
                // before, one step back; beyond the edge counts as 0.
                int left = x < step ? 0 : pixels[row + x - step], up = y == 0 ? 0 : pixels[row + x - length],
                    corner = x < step || y == 0 ? 0 : pixels[row + x - length - step];
                var guess = way switch
                {
                    0 => 0,
                    1 => left,
                    2 => up,
                    3 => (left + up) / 2,
                    4 => Nearest(left, up, corner),
                    _ => throw new InvalidDataException("the picture is damaged")
                };
                // The sum wraps at 256, as the format demands: 200 + 100 gives 44.
                pixels[row + x] = (byte)(rows[y * (length + 1) + 1 + x] + guess);
            }
        }
        return pixels;

        static int Nearest(int left, int up, int corner)
        {
            // Takes the neighbour closest to left + up - corner. With 10, 20 and 12 the guess is
            // 18, so up wins; on a tie the order is left, up, corner, and changing it would spoil
            // pictures.
            int guess = left + up - corner, a = Math.Abs(guess - left), b = Math.Abs(guess - up), c = Math.Abs(guess - corner);
            return a <= b && a <= c ? left : b <= c ? up : corner;
        }
    }

    private static byte[] Spread(byte[] source, int parts, int kind, ReadOnlySpan<byte> palette, ReadOnlySpan<byte> opacity)
    {
        // Four parts are already the wanted form, so the same array is returned, not a copy.
        if (parts == 4) return source;
        var pixels = new byte[source.Length / parts * 4];
        for (int from = 0, to = 0; from < source.Length; from += parts, to += 4)
        {
            var first = source[from];
            if (kind == 3)
            {
                // Two colours take 6 bytes, so index 2 would need 9 and is refused.
                if (first * 3 + 3 > palette.Length) throw new InvalidDataException("the picture names a colour that it lacks");
                palette.Slice(first * 3, 3).CopyTo(pixels.AsSpan(to));
                // The opacity list may be shorter than the palette; colours beyond its end are
                // solid.
                pixels[to + 3] = first < opacity.Length ? opacity[first] : (byte)255;
                continue;
            }
            pixels[to] = first;
            // Grey is repeated in all three parts.
            pixels[to + 1] = kind == 2 ? source[from + 1] : first;
            pixels[to + 2] = kind == 2 ? source[from + 2] : first;
            pixels[to + 3] = kind == 4 ? source[from + 1] : (byte)255;
        }
        return pixels;
    }

    private static void WriteChunk(Stream file, string name, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        // The length counts the data alone, while the checksum covers name and data; hence the two
        // are joined in one body.
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        var body = new byte[data.Length + 4];
        for (var i = 0; i < 4; i++) body[i] = (byte)name[i];
        data.CopyTo(body.AsSpan(4));
        file.Write(body);
        BinaryPrimitives.WriteUInt32BigEndian(number, Checksum(body));
        file.Write(number);
    }

    private static uint Checksum(ReadOnlySpan<byte> data)
    {
        // The usual CRC-32 of PNG: it starts with all bits set, takes in a byte at a time through
        // the table, and is inverted at the end.
        var sum = uint.MaxValue;
        foreach (var value in data) sum = Remainders[(byte)(sum ^ value)] ^ (sum >> 8);
        return ~sum;
    }

    /// <summary>
    /// For each byte value, what eight single-bit steps leave over, lowest bit first. Worked out
    /// once, it saves Checksum those steps for each byte.
    /// </summary>
    private static readonly uint[] Remainders = Enumerable.Range(0, 256).Select(value =>
    {
        var rest = (uint)value;
        for (var bit = 0; bit < 8; bit++) rest = (rest & 1) != 0 ? 0xEDB88320 ^ (rest >> 1) : rest >> 1;
        return rest;
    }).ToArray();
}
