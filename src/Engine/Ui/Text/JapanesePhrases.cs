using System.Text.Json;

namespace Stonewake.Engine.Ui;

/// <summary>
/// Finds where phrases end in Japanese, which has no spaces. Each letter around a place says how likely a phrase ends there;
/// how much each one counts comes from the model of BudouX.
/// </summary>
internal static class JapanesePhrases
{
    /// <summary>Where the letters that are weighed together begin, seen from the place, and how many they are.</summary>
    private static readonly (string Name, int From, int Count)[] Groups =
    [
        ("UW1", -3, 1), ("UW2", -2, 1), ("UW3", -1, 1), ("UW4", 0, 1), ("UW5", 1, 1), ("UW6", 2, 1),
        ("BW1", -2, 2), ("BW2", -1, 2), ("BW3", 0, 2),
        ("TW1", -3, 3), ("TW2", -2, 3), ("TW3", -1, 3), ("TW4", 0, 3),
    ];

    private static readonly Lazy<Dictionary<string, int>[]> Weights = new(Read);
    private static readonly Lazy<int> Average = new(static () => Weights.Value.Sum(static group => group.Values.Sum()));

    public static void Mark(List<Letter> letters)
    {
        if (!letters.Exists(static letter => letter.Sign is > 0x3040 and < 0x3100)) return;
        var text = letters.ConvertAll(static letter => (char)letter.Sign).ToArray().AsSpan();
        // The model cuts single letters off words that it doesn't know.
        for (int i = 0, start = 0; i < text.Length; i++)
        {
            var ends = i + 1 == text.Length || !char.IsLetterOrDigit(text[i]) || i > start && !IsAlone(text[(i + 1)..]) && EndsBefore(text, i + 1);
            letters[i] = letters[i] with { EndsPhrase = ends };
            if (ends) start = i + 1;
        }
    }

    private static bool IsAlone(ReadOnlySpan<char> rest) => rest.Length == 1 || !char.IsLetterOrDigit(rest[1]);

    private static bool EndsBefore(ReadOnlySpan<char> text, int place)
    {
        var score = 0;
        for (var i = 0; i < Groups.Length; i++)
        {
            var (_, from, count) = Groups[i];
            var start = place + from;
            if (start >= 0 && start + count <= text.Length
                && Weights.Value[i].GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text.Slice(start, count), out var weight)) score += weight;
        }
        return score * 2 > Average.Value;
    }

    private static Dictionary<string, int>[] Read()
    {
        using var file = typeof(JapanesePhrases).Assembly.GetManifestResourceStream("JapanesePhrases.json")!;
        var groups = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, int>>>(file)!;
        return Array.ConvertAll(Groups, group => groups[group.Name]);
    }
}
