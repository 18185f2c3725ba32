using System.Text;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Finds the font that has a letter: the one wanted, else one of the theme's other fonts, those of the player's language first.</summary>
public sealed class FontSet
{
    /// <summary>Every font has the letters before it.</summary>
    private const int FirstRare = 0x100;

    private readonly Dictionary<(string, bool), FontFile?> fonts = [];
    private FontFile[]? others;
    private string language = "en";

    public static FontSet Current => World.Current.Service<FontSet>();

    /// <summary>
    /// The theme's fonts for "ja", "ko", "zh_cn" and "zh_tw" draw shared signs in their own ways; for other languages it makes no difference.
    /// </summary>
    public string Language
    {
        get => language;
        set
        {
            if (language == value) return;
            language = value;
            others = null;
            Version++;
        }
    }

    /// <summary>Moves when texts have to be set again.</summary>
    public int Version { get; private set; }

    public FontFile? Find(string name, bool bold)
    {
        if (fonts.TryGetValue((name, bold), out var known)) return known;
        var all = Theme.Current.Fonts;
        var entry = all.Find(font => font.Name == name);
        var path = entry is null ? "" : bold && entry.BoldPath.Length > 0 ? entry.BoldPath : entry.Path;
        var found = World.Current.Assets.Load<FontFile>(path);
        if (found == null)
        {
            World.Current.Log.Error($"The font {name} is missing.");
            found = all.Select(other => World.Current.Assets.Load<FontFile>(other.Path)).FirstOrDefault(other => other.Exists());
        }
        return fonts[(name, bold)] = found;
    }

    /// <summary>Players may only type what can be read afterwards.</summary>
    public bool RefusesUnknown { get; set; } = true;

    /// <summary>Whether a player may type the sign. One that no font has, like an emoji, would be a gap.</summary>
    public bool Takes(Rune sign) => !RefusesUnknown || sign.Value < FirstRare || Theme.Current.Fonts is not [var first, ..]
        || Find(first.Name, bold: false) is not { } font || Owner(font, sign.Value).Glyph != 0;

    /// <summary>The first font that has the letter, and its glyph; a box of the wanted font if none has it.</summary>
    public (FontFile Font, ushort Glyph) Owner(FontFile wanted, int letter)
    {
        var glyph = wanted.Glyph(letter);
        if (glyph != 0 || letter < FirstRare) return (wanted, glyph);
        others ??= Theme.Current.Fonts.Where(font => font.Language.Length > 0)
            .OrderByDescending(font => font.Language == language)
            .Select(font => World.Current.Assets.Load<FontFile>(font.Path)).OfType<FontFile>().ToArray();
        foreach (var font in others)
            if (font.Glyph(letter) is not 0 and var found) return (font, found);
        return (wanted, 0);
    }
}
