/*
 * Turns the bytes of a font file into two lookups: from a letter to its glyph number, and from a
 * glyph to its width. FontLoader finds the file and hands its bytes to the FontFile constructor,
 * which reads all the tables at once and keeps none of the bytes. Afterwards Glyph and Advance
 * only look into the filled arrays. Glyph 0 means that the letter is missing, which FontSet relies
 * on to try other fonts.
 */
using System.Buffers.Binary;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Ui;

/// <summary>Which letters a font has and how wide they are, read from the tables of its file. Widths are shares of the font size.</summary>
public sealed class FontFile : Asset
{
    private readonly ushort[] glyphs = new ushort[0x10000];
    private readonly Dictionary<int, ushort> rareGlyphs = [];
    private readonly float[] advances;

    public FontFile(string path, ReadOnlySpan<byte> data)
    {
        FilePath = path;
        var head = Table(data, "head");
        var units = (float)U16(head, 18);
        var metrics = Table(data, "hmtx");
        advances = new float[U16(Table(data, "maxp"), 4)];
        var known = U16(Table(data, "hhea"), 34);
        // The table has full entries of 4 bytes only for the first glyphs; the later ones share
        // the last width. With 3 entries, glyph 7 reads entry 2, at byte 8.
        for (var i = 0; i < advances.Length; i++) advances[i] = U16(metrics, Math.Min(i, known - 1) * 4) / units;
        ReadLetters(Table(data, "cmap"));
    }

    /// <summary>The file itself, for whoever paints the letters.</summary>
    public string FilePath { get; }

    /// <summary>0 for a letter that the font lacks.</summary>
    public ushort Glyph(int letter) => letter < glyphs.Length ? glyphs[letter] : rareGlyphs.GetValueOrDefault(letter);

    public float Advance(ushort glyph) => glyph < advances.Length ? advances[glyph] : 0;

    private static ReadOnlySpan<byte> Table(ReadOnlySpan<byte> data, string name)
    {
        int count = U16(data, 4);
        for (var i = 0; i < count; i++)
        {
            var entry = data.Slice(12 + i * 16, 16);
            if (entry[0] == name[0] && entry[1] == name[1] && entry[2] == name[2] && entry[3] == name[3])
                return data.Slice((int)U32(entry, 8), (int)U32(entry, 12));
        }
        throw new InvalidDataException($"the font has no table \"{name}\"");
    }

    private void ReadLetters(ReadOnlySpan<byte> map)
    {
        int count = U16(map, 2);
        for (var i = 0; i < count; i++)
        {
            var platform = U16(map, 4 + i * 8);
            // Only Unicode and Windows maps are read. Where several have the same letter, the
            // later one wins.
            if (platform is not (0 or 3)) continue;
            var part = map[(int)U32(map, 8 + i * 8)..];
            if (U16(part, 0) == 4) ReadSegments(part);
            else if (U16(part, 0) == 12) ReadGroups(part);
        }
    }

    private void ReadSegments(ReadOnlySpan<byte> part)
    {
        // Four arrays follow each other, with 2 unused bytes after the first. For 2 segments they
        // begin at 14, 20, 24 and 28.
        int count = U16(part, 6) / 2, starts = 16 + count * 2, shifts = starts + count * 2, offsets = shifts + count * 2;
        for (var i = 0; i < count; i++)
        {
            int start = U16(part, starts + i * 2), end = U16(part, 14 + i * 2), shift = U16(part, shifts + i * 2), offset = U16(part, offsets + i * 2);
            for (var letter = start; letter <= end && letter < 0xFFFF; letter++)
            {
                // An offset counts from its own place in the array, not from the start of the
                // table.
                var glyph = offset == 0 ? letter : U16(part, offsets + i * 2 + offset + (letter - start) * 2);
                // The sum wraps at 65536, so shifts can be negative: letter 65 with shift 65507
                // gives glyph 36. A 0 read from the table stays missing and isn't shifted.
                if (glyph != 0 || offset == 0) glyphs[letter] = (ushort)(glyph + shift);
            }
        }
    }

    private void ReadGroups(ReadOnlySpan<byte> part)
    {
        var count = (int)U32(part, 12);
        for (var i = 0; i < count; i++)
        {
            int start = (int)U32(part, 16 + i * 12), end = (int)U32(part, 20 + i * 12), glyph = (int)U32(part, 24 + i * 12);
            for (var letter = start; letter <= end; letter++, glyph++)
            {
                if (letter < glyphs.Length) glyphs[letter] = (ushort)glyph;
                else rareGlyphs[letter] = (ushort)glyph;
            }
        }
    }

    private static int U16(ReadOnlySpan<byte> data, int at) => BinaryPrimitives.ReadUInt16BigEndian(data[at..]);
    private static uint U32(ReadOnlySpan<byte> data, int at) => BinaryPrimitives.ReadUInt32BigEndian(data[at..]);
}

public sealed class FontLoader : IAssetLoader
{
    public Type AssetType => typeof(FontFile);

    public Asset? Load(AssetStore store, string path) =>
        store.Folder.FileOf(path, ".ttf", ".otf") is { } file ? new FontFile(file, File.ReadAllBytes(file)) : null;
}
