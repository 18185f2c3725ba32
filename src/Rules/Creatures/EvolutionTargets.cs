using System.Globalization;

namespace Stonewake.Rules.Creatures;

/// <summary>What a creature may evolve into: one sku, or several with their chances in percent ("creature_0276,70;creature_0277,30").</summary>
public static class EvolutionTargets
{
    public static List<string> Skus(string text) => text == "" ? [] : text.Contains(';') ? [.. Entries(text).Select(static entry => entry.Sku)] : [text];

    /// <summary>The same text without those that the game doesn't know.</summary>
    public static string Known(string text, Func<string, bool> isKnown)
    {
        var known = Array.FindAll(text.Split(';'), entry => isKnown(entry.Split(',')[0]));
        return known is [var only] ? only.Split(',')[0] : string.Join(';', known);
    }

    /// <summary>Draws once if there is a choice.</summary>
    /// <param name="nextInt">The generator that the server shares, from 0 up to the bound.</param>
    public static string Draw(string text, Func<int, int> nextInt)
    {
        if (!text.Contains(';')) return text;
        var drawn = nextInt(100);
        var sum = 0;
        foreach (var (sku, weight) in Entries(text))
        {
            sum += weight;
            if (sum >= drawn) return sku;
        }
        return First(text);
    }

    public static string First(string text) => text.Contains(';') ? text.Split(';')[0].Split(',') is [var sku, _] ? sku : "" : text;

    private static IEnumerable<(string Sku, int Weight)> Entries(string text)
    {
        foreach (var entry in text.Split(';'))
            if (entry.Split(',') is [var sku, var weight] && int.TryParse(weight, CultureInfo.InvariantCulture, out var number)) yield return (sku, number);
    }
}
