using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Stonewake.Server.Players;

/// <summary>What the townsfolk say in one language, and the names that they know.</summary>
internal sealed partial class TownSpeech
{
    private readonly Dictionary<string, string> texts = [];

    public TownSpeech(string assetFolder, string language, JsonNode lines)
    {
        Lines = lines;
        foreach (var name in new[] { language, "english" }.Select(name => Path.Combine(assetFolder, "Languages", name + ".txt")).Where(File.Exists))
            foreach (var line in File.ReadLines(name))
                if (line.Split('=', 2) is [var tid, var text]) texts.TryAdd(tid, text);
        Names = texts.Where(static text => NamedThing().IsMatch(text.Key))
            .DistinctBy(static text => ChatAnswers.Sought(text.Value))
            .ToDictionary(static text => ChatAnswers.Sought(text.Value), static text => text.Key);
    }

    public JsonNode Lines { get; }

    /// <summary>Creatures, levels and sets of glyphs by the words of their names, with the ids of those texts.</summary>
    public Dictionary<string, string> Names { get; }

    public string Text(string tid) => texts.GetValueOrDefault(tid, "");

    [GeneratedRegex(@"^TID_(CREATURE_\d+|LEVEL_\d+|GLYPH_SET_\d+)$")]
    private static partial Regex NamedThing();
}
