using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>A material's colour: the lower, shaded side and the upper, lit side. Shapes run softly from one to the other.</summary>
public readonly record struct Paint(Vector3 Low, Vector3 High)
{
    public Vector3 At(float t) => Vector3.Lerp(Low, High, Math.Clamp(t, 0, 1));

    public static Vector3 Rgb(string text) =>
        Colour.TryParse(text, out var colour) ? new Vector3(colour.R, colour.G, colour.B) : throw new FormatException($"'{text}' is no colour");
}

/// <summary>Named paints. Props and effects name a paint, never a colour, so every place can recolour them.</summary>
public sealed class Paints
{
    private readonly Dictionary<string, Paint> byName;

    public Paints() => byName = new Dictionary<string, Paint>(StringComparer.Ordinal);

    private Paints(Paints other) => byName = new Dictionary<string, Paint>(other.byName, StringComparer.Ordinal);

    public Paint this[string name]
    {
        get
        {
            if (name[0] == '#') return new Paint(Paint.Rgb(name) * new Vector3(0.72f, 0.68f, 0.8f), Paint.Rgb(name));
            return byName.TryGetValue(name, out var paint) ? paint : throw new FormatException($"no paint is called '{name}'");
        }
    }

    /// <summary>Reads <c>paint grass #4E8F45 #8CCB5A</c>; with one colour the shaded side follows from it.</summary>
    public void Read(RecipeLine line) =>
        byName[line.Name] = line.Names.Length > 2 ? new Paint(Paint.Rgb(line.Names[1]), Paint.Rgb(line.Names[2])) : this[line.Names[1]];

    public Paints Copy() => new(this);

    /// <summary>Pairs of names: the first is painted with the second.</summary>
    public Paints Swap(string[] pairs)
    {
        if (pairs.Length == 0) return this;
        var copy = Copy();
        for (var i = 0; i + 1 < pairs.Length; i += 2) copy.byName[pairs[i]] = this[pairs[i + 1]];
        return copy;
    }
}
