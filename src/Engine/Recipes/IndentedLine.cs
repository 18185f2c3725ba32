namespace Stonewake.Engine.Recipes;

/// <summary>A line of words in a text in which indented lines belong to the line above and "# " begins a comment.</summary>
public sealed record IndentedLine(string Text, bool IsIndented, string Place)
{
    public string[] Words => Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public static IEnumerable<IndentedLine> ReadAll(string text, string file)
    {
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = (" " + line).Split(" # ")[0].Trim();
            if (words.Length > 0) yield return new(words, char.IsWhiteSpace(line[0]), $"{file}, line {number}");
        }
    }

    /// <summary>Reads something out of the line; a mistake is told with its place.</summary>
    public void Read(Action<string[]> read)
    {
        try
        {
            read(Words);
        }
        catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException or KeyNotFoundException)
        {
            throw new RecipeException($"{Place}: {error.Message}");
        }
    }

    /// <summary>Hands "word value word value ..." on in pairs.</summary>
    public static void Pairs(ReadOnlySpan<string> words, Action<string, string> set)
    {
        if (words.Length % 2 == 1) throw new FormatException($"'{words[^1]}' has no value");
        for (var i = 0; i < words.Length; i += 2) set(words[i], words[i + 1]);
    }
}
