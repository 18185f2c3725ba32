namespace Stonewake.Game.Content;

/// <summary>Lines of the form TID_NAME=text. Lines that do not begin a text belong to the one above them.</summary>
public static class TranslationFile
{
    public static Dictionary<string, string> Read(string text)
    {
        var entries = new Dictionary<string, string>();
        string? id = null;
        using var lines = new StringReader(text);
        while (lines.ReadLine() is { } line)
        {
            var end = line.IndexOf('=');
            if (end >= 0 && line.StartsWith("TID_", StringComparison.Ordinal))
            {
                id = line[..end];
                entries.TryAdd(id, line[(end + 1)..]);
            }
            else if (id is not null) entries[id] += "\n" + line;
        }
        return entries;
    }
}
