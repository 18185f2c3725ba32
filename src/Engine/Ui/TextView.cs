using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

public enum TextAlign { Left, Centre, Right }
public enum TextLevel { Top, Middle, Bottom }

/// <summary>A picture that shines through the letters, stretched over each line or over the whole text.</summary>
public sealed record TextFill(Texture Picture, Colour Tint, bool OverWholeText = false, bool FlipX = false, bool FlipY = false, TextFill? Above = null);

/// <summary>Shows a text. Tags inside it change a part: b, i, size=30, color=gold or color=#FFC440.
/// Measuring works on inert templates too, so a list knows its heights before it has items.</summary>
public class TextView : Graphic, IContent
{
    private string text = "";
    private TextLook look = TextLook.Plain;
    private float size, smallest = 12, readable = 24, lineSpacing = 1;
    private bool wraps, isBold, isItalic, readsTags = true;
    private TextAlign align = TextAlign.Centre;
    private TextLevel level = TextLevel.Middle;
    private Vector2 pad;
    private Colour? lineColour;
    private float? drop;
    private TextFill? fill;

    private List<Letter>? letters;
    private TextLayout? layout;
    private Vector2 layoutBox;
    private int fontVersion;

    [TemplateField] public string Text { get => text; set => Set(ref text, value ?? ""); }

    /// <summary>Font, size, colours and outline, as the theme names them. The colour of the view replaces the look's own unless it is white.</summary>
    [TemplateField] public TextLook Look { get => look; set => Set(ref look, value); }

    /// <summary>Height of the letters; 0 takes the one of the look.</summary>
    [TemplateField] public float Size { get => size; set => Set(ref size, value); }

    /// <summary>A text that is too large for its element shrinks to this size at most; 0 lets it run over.</summary>
    [TemplateField] public float Smallest { get => smallest; set => Set(ref smallest, value); }

    /// <summary>Rather than becoming smaller than this, the letters become narrower, as far as that helps.</summary>
    [TemplateField] public float Readable { get => readable; set => Set(ref readable, value); }

    [TemplateField] public float LineSpacing { get => lineSpacing; set => Set(ref lineSpacing, value); }
    [TemplateField] public bool Wraps { get => wraps; set => Set(ref wraps, value); }
    [TemplateField] public bool IsBold { get => isBold; set => Set(ref isBold, value); }
    [TemplateField] public bool IsItalic { get => isItalic; set => Set(ref isItalic, value); }
    /// <summary>Off for what players have typed: it is shown as it stands.</summary>
    [TemplateField] public bool ReadsTags { get => readsTags; set => Set(ref readsTags, value); }
    [TemplateField] public TextAlign Align { get => align; set => Set(ref align, value); }
    [TemplateField] public TextLevel Level { get => level; set => Set(ref level, value); }

    /// <summary>Room left free at the sides, and above and below.</summary>
    [TemplateField] public Vector2 Pad { get => pad; set => Set(ref pad, value); }

    /// <summary>Colour of outline and drop; none takes the look's.</summary>
    [TemplateField] public Colour? LineColour { get => lineColour; set => Set(ref lineColour, value); }

    /// <summary>How far the shadow lies below the letters; none takes the look's.</summary>
    [TemplateField] public float? Drop { get => drop; set => Set(ref drop, value); }

    /// <summary>Takes the place of the letters' colours.</summary>
    public TextFill? Fill { get => fill; set => Set(ref fill, value); }

    /// <summary>The size that counts: its own or the look's.</summary>
    public float LetterSize => size > 0 ? size : look.Size;

    /// <summary>Width of the whole text without line breaks of its own making.</summary>
    public float PreferredWidth => text.Length == 0 ? 0 : MathF.Ceiling(TextLayout.Break(Letters, float.MaxValue).Max(line => line.Width)) + 2 * pad.X;

    /// <summary>Height of the text in an element of this width.</summary>
    public float PreferredHeight(float width) => HeightOf(Letters, width);

    /// <summary>The whole text can be read: it is not cut, and does not run out of its element.</summary>
    public bool Fits => text.Length == 0 || Layout.Excess <= 1.05f;

    public float WidthOf(string other) => Read(other).Sum(letter => letter.Advance);

    /// <summary>Where these characters of the text are shown, line by line, in the element's own coordinates.</summary>
    public IEnumerable<Rect> AreaOf(int start, int count)
    {
        return Layout.AreaOf(start, count, LetterSize).Select(FromBox);
    }

    /// <summary>The place before this character, in the element's own coordinates and without width.</summary>
    public Rect CaretAt(int index) => FromBox(Layout.CaretAt(index, LetterSize));

    /// <summary>The character before which a point lies.</summary>
    public int IndexAt(Vector2 point)
    {
        var own = RectNode.Rect;
        return Layout.IndexAt(new Vector2(point.X - own.X - pad.X, own.Y + own.Height - pad.Y - point.Y), LetterSize, text.Length);
    }

    internal List<Letter> Letters
    {
        get
        {
            if (letters is not null && fontVersion == FontSet.Current.Version) return letters;
            fontVersion = FontSet.Current.Version;
            layout = null;
            return letters = Read(text);
        }
    }

    /// <summary>The letters in the box inside the padding.</summary>
    internal TextLayout Layout
    {
        get
        {
            var set = Letters;
            var box = RectNode.Rect.Size - 2 * pad;
            if (layout is not null && layoutBox == box) return layout;
            layoutBox = box;
            return layout = TextLayout.Place(set, box, wraps, LetterSize, smallest, readable, lineSpacing, align, level);
        }
    }

    /// <summary>From a place below the upper left corner of the box to the element's coordinates.</summary>
    private Rect FromBox(Rect area)
    {
        var own = RectNode.Rect;
        return new Rect(own.X + pad.X + area.X, own.Y + own.Height - pad.Y - area.Y - area.Height, area.Width, area.Height);
    }

    private List<Letter> Read(string words) => TextRun.Read(words, look, LetterSize, isBold, isItalic, readsTags);

    private float HeightOf(List<Letter> set, float width)
    {
        if (set.Count == 0) return 0;
        var lines = wraps ? TextLayout.Break(TextLayout.WithWholeWords(set), width - 2 * pad.X) : TextLayout.Break(set, float.MaxValue);
        return MathF.Ceiling(TextLayout.Height(lines.Count, LetterSize, lineSpacing)) + 2 * pad.Y;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        letters = null;
        layout = null;
        Changed();
        RectNode.ContentChanged();
    }
}
