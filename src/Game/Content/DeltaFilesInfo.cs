using System.Globalization;

namespace Stonewake.Game.Content;

/// <summary>Changes of single lines of one content file. Line numbers count from 0 in the text as it was before.</summary>
public sealed class DeltaFilesInfo
{
    private sealed record DeltaLineModifier(bool IsInsert, int Line, string Content);

    private readonly List<DeltaLineModifier> m_kContentLineModifiers = [];

    /// <summary>"U|3|text" puts a text in the place of line 3, "I|3|text" before it. Other lines mean nothing.</summary>
    public DeltaFilesInfo(string edits)
    {
        foreach (var line in edits.Split('\n'))
            if (line.TrimEnd('\r').Split('|', 3) is ["U" or "I", var number, var content] && int.TryParse(number, CultureInfo.InvariantCulture, out var at))
                m_kContentLineModifiers.Add(new DeltaLineModifier(line[0] == 'I', at, content));
    }

    /// <summary>Null if an edit names a line that the text does not have: it was made for another text.</summary>
    public string? ProcessDeltaModifiers(string text)
    {
        var ended = text.EndsWith('\n');
        var lines = (ended ? text[..^1] : text).Split('\n');
        var made = new List<string>(lines.Length + m_kContentLineModifiers.Count);
        var next = 0;
        foreach (var edit in m_kContentLineModifiers)
        {
            // Inserting before the first line means adding at the end.
            var at = edit.IsInsert && (edit.Line < 1 || edit.Line > lines.Length) ? lines.Length : edit.Line;
            if (at < 0 || at > lines.Length) return null;
            while (next < at) made.Add(lines[next++]);
            if (!edit.IsInsert && next == at && next < lines.Length) next++;
            made.Add(edit.Content);
        }
        made.AddRange(lines.AsSpan(next));
        return string.Join('\n', made) + (ended ? "\n" : "");
    }
}
