using System.Globalization;
using System.Numerics;

namespace Stonewake.Engine.Recipes;

/// <summary>
/// One line of a recipe: a kind, the names it speaks of, then keywords with their values.
/// Example: <c>scatter Pine count 26 ring 11 24 size 1.2 2</c>
/// </summary>
public sealed class RecipeLine
{
    private readonly Dictionary<string, string[]> values = new(StringComparer.Ordinal);
    private readonly string source, place;

    /// <param name="place">File and line number, for messages.</param>
    public RecipeLine(string text, RecipeWords vocabulary, string place = "")
    {
        (source, this.place) = (text, place);
        var words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        Kind = words[0];
        if (vocabulary.IsPlain(Kind))
        {
            Names = words[1..];
            return;
        }
        var index = 1;
        Names = Take(vocabulary.IsNamed(Kind));
        while (index < words.Length)
        {
            var key = words[index++];
            values[key] = Take(!vocabulary.IsFlag(key));
        }

        string[] Take(bool first)
        {
            var from = index;
            if (first && index < words.Length) index++;
            while (index < words.Length && !vocabulary.IsKeyword(words[index])) index++;
            return words[from..index];
        }
    }

    public string Kind { get; }
    public string[] Names { get; }

    /// <summary>Its keywords in the order in which they stand.</summary>
    public IReadOnlyCollection<string> Keywords => values.Keys;

    /// <summary>Counted from 1; 0 for a line that comes from no text.</summary>
    public int LineNumber { get; private init; }
    public string Name => Names.Length > 0 ? Names[0] : throw Error("a name is missing");

    /// <summary>All lines of a text without empty ones and without what follows "//".</summary>
    public static List<RecipeLine> ReadAll(string text, RecipeWords vocabulary, string file)
    {
        var lines = new List<RecipeLine>();
        var number = 0;
        foreach (var raw in text.AsSpan().EnumerateLines())
        {
            number++;
            var comment = raw.IndexOf("//", StringComparison.Ordinal);
            var line = (comment < 0 ? raw : raw[..comment]).Trim();
            if (line.Length > 0) lines.Add(new RecipeLine(line.ToString(), vocabulary, $"{file}, line {number}") { LineNumber = number });
        }
        return lines;
    }

    public bool Has(string key) => values.ContainsKey(key);
    public string[] Words(string key) => values.GetValueOrDefault(key, []);
    public string Word(string key, string fallback) => Words(key) is [var first, ..] ? first : fallback;
    public float Number(string key, float fallback) => Words(key) is [var first, ..] ? Parse(first) : fallback;
    public int Count(string key, int fallback) => (int)Number(key, fallback);
    public float[] Numbers(string key, params float[] fallback) => Words(key) is { Length: > 0 } words ? Array.ConvertAll(words, Parse) : fallback;

    /// <summary>Three numbers; a single one stands for all three.</summary>
    public Vector3 Vector(string key, Vector3 fallback) => Numbers(key) switch
    {
        [var x, var y, var z, ..] => new Vector3(x, y, z),
        [var all, ..] => new Vector3(all),
        _ => fallback,
    };

    /// <summary>Three angles; a single one turns around the upright axis.</summary>
    public Vector3 Turn(string key) => Numbers(key) switch
    {
        [var x, var y, var z, ..] => new Vector3(x, y, z),
        [var y, ..] => new Vector3(0, y, 0),
        _ => Vector3.Zero,
    };

    /// <summary>Two numbers that limit a choice; a single one stands for both.</summary>
    public Vector2 Range(string key, float low, float high) => Numbers(key) switch
    {
        [var a, var b, ..] => new Vector2(a, b),
        [var a] => new Vector2(a, a),
        _ => new Vector2(low, high),
    };

    public float Parse(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : throw Error($"'{word}' is no number");

    /// <summary>As it was written.</summary>
    public override string ToString() => source;

    public RecipeException Error(string what) => new($"{place}: {what} in \"{source}\"");
}

/// <summary>A fault in a recipe, with its place.</summary>
public sealed class RecipeException(string message) : FormatException(message);
