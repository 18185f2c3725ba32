using System.Globalization;
using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>A drawing in a text file. It is painted at the size in which it is shown, with the colours of a ramp:
/// "Button@gold" is the file "Button" in the shades of "gold".</summary>
public sealed class VectorPicture : Texture
{
    public VectorPicture(string source, string ramp, bool isIcon)
    {
        (Source, Ramp) = (source, ramp);
        // Hundreds are loaded at the start. A reader of XML would take fifty times as long for these few words; the painter has one.
        var start = source.IndexOf("<svg", StringComparison.Ordinal);
        var end = source.IndexOf('>', Math.Max(start, 0));
        if (start < 0 || end < 0) throw new InvalidDataException("the file is no drawing");
        var root = source.AsSpan(start, end - start);
        var view = Value(root, "viewBox").ToString().Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (view.Length != 4) throw new InvalidDataException("the drawing has no viewBox");
        ViewSize = new Vector2(Number(view[2]), Number(view[3]));
        Slice = Number(Value(root, "slice"));
        Bleed = Number(Value(root, "bleed"));
        HasRim = isIcon && !Value(root, "flat").SequenceEqual("true");
    }

    /// <summary>Where the drawing can be loaded in other colours, without the name of a ramp.</summary>
    public string Path { get; init; } = "";
    /// <summary>Whether there is a drawing with "Down" after its name, for a held button.</summary>
    public bool HasHeldForm { get; init; }

    public string Source { get; }
    public string Ramp { get; }

    /// <summary>The drawing with its margin.</summary>
    public Vector2 ViewSize { get; }
    /// <summary>Margin outside the object, for shadow and glow.</summary>
    public float Bleed { get; }
    /// <summary>Border that is never stretched; 0 for a picture that is painted as large as it is shown.</summary>
    public float Slice { get; }
    /// <summary>Icons get their dark rim and drop when they are painted.</summary>
    public bool HasRim { get; }

    public override int Width => (int)(ViewSize.X - 2 * Bleed);
    public override int Height => (int)(ViewSize.Y - 2 * Bleed);

    private static float Number(ReadOnlySpan<char> text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static ReadOnlySpan<char> Value(ReadOnlySpan<char> root, string name)
    {
        var start = root.IndexOf($" {name}=\"", StringComparison.Ordinal);
        if (start < 0) return default;
        var value = root[(start + name.Length + 3)..];
        var end = value.IndexOf('"');
        return end < 0 ? default : value[..end];
    }
}

/// <summary>Loads drawings and pixel pictures. "Attack+Up" is the drawing "Attack" with
/// the small sign "Up" in its corner, "Stripes^Shield" the drawing "Stripes" where the
/// "Shield" of the same folder covers it.</summary>
public sealed class TextureLoader : IAssetLoader
{
    private const string Signs = "UI/Art/Signs/", Ending = ".svg";

    private PictureList? names;

    public Type AssetType => typeof(Texture);

    public Asset? Load(AssetStore store, string path)
    {
        names ??= new PictureList(store);
        path = names.Resolve(path);
        var at = path.LastIndexOf('@');
        var plain = at < 0 ? path : path[..at];
        if (Source(store.Folder, plain) is { } drawing)
            return new VectorPicture(drawing, at < 0 ? "night" : path[(at + 1)..], path.Contains("/Icons/"))
            {
                Path = plain, HasHeldForm = store.Folder.FileOf(plain + "Down", Ending) is not null,
            };
        if (store.Folder.FileOf(path, PictureFile.Endings) is not { } pixels) return null;
        var file = File.ReadAllBytes(pixels);
        var picture = store.PictureFile.Read(file);
        picture.IsOnlyShown = true;
        if (store.PacksPictures) picture.PutAside(() => store.PictureFile.Read(file).Pixels);
        return picture;
    }

    private static string? Source(AssetFolder folder, string path)
    {
        if (path.LastIndexOf('^') is > 0 and var cut)
        {
            if (Source(folder, path[..cut]) is not { } drawing || Source(folder, path[..(path.LastIndexOf('/') + 1)] + path[(cut + 1)..]) is not { } shape)
                return null;
            return $"""{drawing[..Begin(drawing)]}<clipPath id="shape">{Inner(shape)}</clipPath><g clip-path="url(#shape)">{Inner(drawing)}</g></svg>""";
        }
        var sign = path.LastIndexOf('+');
        if (sign < 0) return folder.FileOf(path, Ending) is { } file ? File.ReadAllText(file) : null;
        if (Source(folder, path[..sign]) is not { } under || folder.FileOf(Signs + path[(sign + 1)..], Ending) is not { } over) return null;
        return $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">{Inner(under)}<g transform="translate(33 33) scale(0.43)">{Inner(File.ReadAllText(over))}</g></svg>""";
    }

    private static string Inner(string drawing) => drawing[Begin(drawing)..drawing.LastIndexOf("</svg>", StringComparison.Ordinal)];
    private static int Begin(string drawing) => drawing.IndexOf('>', drawing.IndexOf("<svg", StringComparison.Ordinal)) + 1;
}

public sealed class SpriteLoader : IAssetLoader
{
    public Type AssetType => typeof(Sprite);

    public Asset? Load(AssetStore store, string path)
    {
        var texture = store.Load<Texture>(path);
        if (texture == null) return null;
        var border = texture is VectorPicture drawing ? drawing.Slice : 0;
        return new Sprite(texture, new Rect(0, 0, texture.Width, texture.Height)) { Border = new Vector4(border) };
    }
}
