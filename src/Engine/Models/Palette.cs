using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Models;

/// <summary>The six colours of a piece. Shapes name a slot, never a colour, so a variant only swaps the palette.</summary>
public sealed class Palette
{
    private static readonly string[] SlotNames = ["main", "second", "third", "accent", "glow", "dark"];

    private readonly Colour[] colours =
        [new(.6f, .6f, .6f), new(.9f, .9f, .85f), new(.4f, .4f, .5f), new(.9f, .6f, .3f), new(1, .95f, .7f), new(.16f, .12f, .2f)];

    public Colour this[int slot] => colours[slot];

    public static int Slot(string name)
    {
        var slot = Array.IndexOf(SlotNames, name);
        return slot >= 0 ? slot : throw new FormatException($"there is no colour slot '{name}'");
    }

    /// <summary>Reads pairs such as <c>main #E8593B second #FFD9A0</c>.</summary>
    public void Read(IReadOnlyList<string> words)
    {
        for (var i = 0; i + 1 < words.Count; i += 2)
            colours[Slot(words[i])] = Colour.TryParse(words[i + 1], out var colour) ? colour : throw new FormatException($"'{words[i + 1]}' is no colour");
    }

    public Palette Copy()
    {
        var copy = new Palette();
        colours.CopyTo(copy.colours, 0);
        return copy;
    }
}
