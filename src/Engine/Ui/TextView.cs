using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

public enum TextAlign { Left, Centre, Right }
public enum TextLevel { Top, Middle, Bottom }

/// <summary>Shows a text. Tags inside it change a part: b, i, size=30, color=gold or color=#FFC440.</summary>
public class TextView : Graphic
{
    private string text = "";
    private TextLook look = TextLook.Plain;
    private float size, smallest = 12, lineSpacing = 1;
    private bool wraps, isBold, isItalic;
    private TextAlign align = TextAlign.Centre;
    private TextLevel level = TextLevel.Middle;
    private Vector2 pad;
    private Colour? lineColour;
    private float? drop;

    [TemplateField] public string Text { get => text; set => Set(ref text, value ?? ""); }

    /// <summary>Font, size, colours and outline, as the theme names them. The colour of the view replaces the look's own unless it is white.</summary>
    [TemplateField] public TextLook Look { get => look; set => Set(ref look, value); }

    /// <summary>Height of the letters; 0 takes the one of the look.</summary>
    [TemplateField] public float Size { get => size > 0 ? size : look.Size; set => Set(ref size, value); }

    /// <summary>A text that is too large for its element shrinks to this size at most; 0 lets it run over.</summary>
    [TemplateField] public float Smallest { get => smallest; set => Set(ref smallest, value); }

    [TemplateField] public float LineSpacing { get => lineSpacing; set => Set(ref lineSpacing, value); }
    [TemplateField] public bool Wraps { get => wraps; set => Set(ref wraps, value); }
    [TemplateField] public bool IsBold { get => isBold; set => Set(ref isBold, value); }
    [TemplateField] public bool IsItalic { get => isItalic; set => Set(ref isItalic, value); }
    [TemplateField] public TextAlign Align { get => align; set => Set(ref align, value); }
    [TemplateField] public TextLevel Level { get => level; set => Set(ref level, value); }

    /// <summary>Room left free at the sides, and above and below.</summary>
    [TemplateField] public Vector2 Pad { get => pad; set => Set(ref pad, value); }

    /// <summary>Colour of outline and drop; none takes the look's.</summary>
    [TemplateField] public Colour? LineColour { get => lineColour; set => Set(ref lineColour, value); }

    /// <summary>How far the shadow lies below the letters; none takes the look's.</summary>
    [TemplateField] public float? Drop { get => drop; set => Set(ref drop, value); }

    /// <summary>Takes a look of the theme by its name.</summary>
    public void SetLook(string name) => Look = Theme.Current.Look(name);

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }
}
