using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Four shades of one colour, from its lit top edge to its outline.</summary>
public sealed record Ramp(string Name, Colour Light, Colour Base, Colour Dark, Colour Deep);

/// <summary>How a text is drawn. Top and bottom colour make a gradient; outline and drop are in units at the look's own size.</summary>
public sealed record TextLook(string Name, string Font, float Size, Colour Top, Colour Bottom)
{
    public static readonly TextLook Plain = new("", "Body", 22, Colour.White, Colour.White);

    public float Outline { get; init; }
    public Colour LineColour { get; init; } = Colour.Black;
    public float Drop { get; init; }
    public float Spacing { get; init; }
}

/// <summary>The colours and text looks that templates, pictures and code name.</summary>
public sealed class Theme : Asset
{
    private readonly Dictionary<string, Ramp> ramps = [];
    private readonly Dictionary<string, TextLook> looks = [];

    public static Theme Current => World.Current.Assets.Load<Theme>("UI/Theme") ?? throw new InvalidOperationException("There is no UI/Theme.");

    public IReadOnlyDictionary<string, Ramp> Ramps => ramps;
    public IReadOnlyDictionary<string, TextLook> Looks => looks;

    public TextLook Look(string name) => looks.GetValueOrDefault(name, TextLook.Plain);

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", "gold", "gold.dark" or any of them with an alpha: "night.deep/0.5".</summary>
    public bool TryColour(string text, out Colour colour) => Colour.TryParse(text, out colour);
}
