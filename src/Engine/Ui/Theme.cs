using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Four shades of one colour, from its lit top edge to its outline.</summary>
public sealed record Ramp(string Name, Colour Light, Colour Base, Colour Dark, Colour Deep)
{
    public Colour? Shade(string name) => name switch { "light" => Light, "base" => Base, "dark" => Dark, "deep" => Deep, _ => null };
}

/// <summary>How a text is drawn. Top and bottom colour make a gradient; outline and drop are in units at the look's own size.</summary>
public sealed record TextLook(string Name, string Font, float Size, Colour Top, Colour Bottom)
{
    public static readonly TextLook Plain = new("", "Body", 22, Colour.White, Colour.White);

    public float Outline { get; init; }
    public Colour LineColour { get; init; } = Colour.Black;
    /// <summary>Where the outline begins, if it runs from one colour to another.</summary>
    public Colour? LineTop { get; init; }

    /// <summary>A second line between the letters and their outline.</summary>
    public float InnerLine { get; init; }
    public Colour InnerColour { get; init; } = Colour.Black;

    /// <summary>How far the shadow lies below the letters, and how far to the right. Without colours of its own it has the outline's.</summary>
    public float Drop { get; init; }
    public float DropSide { get; init; }
    public Colour? DropColour { get; init; }
    public Colour? DropTop { get; init; }
    public float Spacing { get; init; }
}

/// <summary>A font by the name that looks use. Fonts with a language fill in letters that the others lack.</summary>
public sealed record ThemeFont(string Name, string Path, string BoldPath, string Language);

/// <summary>The colours, fonts and text looks that templates, pictures and code name.</summary>
public sealed class Theme : Asset
{
    public const string Path = "UI/Theme";

    private readonly Dictionary<string, Ramp> ramps = [];
    private readonly Dictionary<string, TextLook> looks = [];

    public Theme(XElement root)
    {
        foreach (var e in root.Elements("Ramp"))
            ramps[Text(e, "name")] = new Ramp(Text(e, "name"), Own(e, "light"), Own(e, "base"), Own(e, "dark"), Own(e, "deep"));
        Fonts = root.Elements("Font").Select(e => new ThemeFont(Text(e, "name"), Text(e, "path"), Text(e, "bold", ""), Text(e, "language", ""))).ToList();
        foreach (var e in root.Elements("Text"))
        {
            var top = Own(e, "color");
            looks[Text(e, "name")] = new TextLook(Text(e, "name"), Text(e, "font"), Number(e, "size"), top, e.Attribute("to") is null ? top : Own(e, "to"))
            {
                Outline = Number(e, "outline"), LineColour = e.Attribute("line") is null ? Colour.Black : Own(e, "line"),
                Drop = Number(e, "drop"), Spacing = Number(e, "spacing"),
            };
        }
    }

    public static Theme Current => World.Current.Assets.Load<Theme>(Path) ?? throw new InvalidOperationException($"{Path} cannot be read.");

    public IReadOnlyDictionary<string, Ramp> Ramps => ramps;
    public IReadOnlyDictionary<string, TextLook> Looks => looks;
    public List<ThemeFont> Fonts { get; }

    /// <summary>The plain look for an unknown name.</summary>
    public TextLook Look(string name) => looks.GetValueOrDefault(name, TextLook.Plain);

    /// <summary>White for an unknown name.</summary>
    public Colour ColourOf(string text) => TryColour(text, out var colour) ? colour : Graphics.Colour.White;

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", "gold", "gold.dark" or any of them with an alpha: "night.deep/0.5".</summary>
    public bool TryColour(string text, out Colour colour)
    {
        var slash = text.IndexOf('/');
        var alpha = 1f;
        colour = Graphics.Colour.White;
        if (slash >= 0 && !float.TryParse(text.AsSpan(slash + 1), CultureInfo.InvariantCulture, out alpha)) return false;
        var name = slash < 0 ? text : text[..slash];
        if (name.StartsWith('#'))
        {
            if (!Graphics.Colour.TryParse(name, out colour)) return false;
        }
        else
        {
            var dot = name.IndexOf('.');
            if (!ramps.TryGetValue(dot < 0 ? name : name[..dot], out var ramp) || ramp.Shade(dot < 0 ? "base" : name[(dot + 1)..]) is not { } shade)
                return false;
            colour = shade;
        }
        colour = colour.WithAlpha(colour.A * alpha);
        return true;
    }

    private Colour Own(XElement e, string name) =>
        TryColour(Text(e, name), out var colour) ? colour : throw Fault(e, $"{Text(e, name)} is no colour");

    private static float Number(XElement e, string name) =>
        float.TryParse(Text(e, name, "0"), CultureInfo.InvariantCulture, out var number) ? number : throw Fault(e, $"{name} is no number");

    private static string Text(XElement e, string name, string? otherwise = null) =>
        e.Attribute(name)?.Value ?? otherwise ?? throw Fault(e, $"{name} is missing");

    private static InvalidDataException Fault(XElement e, string problem) => new($"line {((IXmlLineInfo)e).LineNumber}: {problem}");
}

public sealed class ThemeLoader : IAssetLoader
{
    public Type AssetType => typeof(Theme);

    public Asset? Load(AssetStore store, string path) =>
        store.Folder.FileOf(path, ".xml") is { } file ? new Theme(XDocument.Load(file, LoadOptions.SetLineInfo).Root!) : null;
}
