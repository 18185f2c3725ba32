/*
 * Finds words in table columns that name nothing, and suggests the nearest known word. Misspelt
 * takes a value apart with Words, asks IsOne about each word and kind, and ranks the choices by
 * Distance. The sets in known are filled at the start for fixed vocabularies and on first use for
 * skus and columns, so later changes to the tables are not seen for a kind already asked for.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Stonewake.Engine;
using Stonewake.Game.Tests.Missions;

namespace Stonewake.Game.Tests.Content;

/// <summary>What the columns of the tables can name, by the kinds of <see cref="NamesAttribute"/>.</summary>
internal sealed partial class ContentWords(DefinitionTables tables)
{
    private readonly AssetStore assets = new HeadlessHost().World.Assets;

    private readonly Dictionary<object, HashSet<string>> known = new()
    {
        ["effect"] = [.. IngredientKinds.Keywords],
        ["target"] = [.. TargetRule.All.Select(static rule => rule.Keyword)],
        ["shortcut"] = [.. Transitions.Methods<ShortcutAttribute>().Select(static found => found.Mark.Word)],
        ["errand"] = [.. MissionTextTests.Types],
        ["card"] = [.. ShopManager.TItem.TypeNames],
        ["lesson action"] = [.. TutorialFactory.ActionNames],
        ["lesson condition"] = [.. TutorialFactory.ConditionNames],
        ["action"] = [.. Directory.EnumerateFiles(Path.Combine(AssetFolder.Find().Root, "Scene"), "*.actions", SearchOption.AllDirectories)
            .SelectMany(static file => Action().Matches(File.ReadAllText(file))).Select(static match => match.Value)],
    };

    /// <summary>The words that are none, and what may be meant instead.</summary>
    public IEnumerable<string> Misspelt(string value, NamesAttribute names) =>
        from word in Words(value, names.After)
        where word.Any(char.IsAsciiLetter) && !names.Kinds.Any(kind => IsOne(word, kind))
        let choices = names.Kinds.Where(known.ContainsKey).SelectMany(kind => known[kind]).ToArray()
        select choices.Length == 0 ? $"{word}, but there is no {string.Format((string)names.Kinds[0], word)}."
            : $"{word}, which does not exist. Is {choices.MinBy(other => Distance(word, other))} meant?";

    /// <summary>What follows a word and ":" says more about it.</summary>
    private static IEnumerable<string> Words(string value, string after) =>
        (after.Length == 0 ? value.Split(';').SelectMany(static entry => entry.Split(':')[0].Split(','))
            : value.Split(',', ';').Where(entry => entry.StartsWith(after + ":", StringComparison.Ordinal)).Select(entry => entry[(after.Length + 1)..]))
        .Select(static word => word.Trim());

    /// <summary>
    /// A kind is one of three things: a path with {0}, which is met by an .xml file or a texture; a
    /// record type, which is met by the skus of its tables; or a string, which is a fixed
    /// vocabulary or "table.column". Paths are not kept in known, so they offer no choices, and the
    /// message then needs a string as the first kind.
    /// </summary>
    private bool IsOne(string word, object kind)
    {
        if (kind is string path && path.Contains("{0}", StringComparison.Ordinal))
            return string.Format(path, word) is var file && (assets.Folder.FileOf(file, ".xml") is not null || assets.Load<Texture>(file) != null);
        if (!known.TryGetValue(kind, out var choices)) known[kind] = choices = [.. kind is Type record ? Skus(record) : Column((string)kind)];
        return choices.Contains(word);
    }

    /// <summary>
    /// Subtypes of the record count too, so a word may come from any table that one of them covers.
    /// </summary>
    private IEnumerable<string> Skus(Type record)
    {
        var files = ContentCheck.Records.Where(one => one.IsAssignableTo(record)).Select(static one => one.GetCustomAttribute<TableAttribute>()!).ToArray();
        return tables.GetDefinitionsMap().Where(table => files.Any(file => file.Covers(table.Key))).SelectMany(static table => table.Value.Keys);
    }

    /// <summary>
    /// A misspelt kind throws instead of passing as an empty set, which would blame each word in
    /// the column.
    /// </summary>
    private IEnumerable<string> Column(string kind) => kind.Split('.') is [var table, var column] && tables.GetDefinitions(table) is { } rows
        ? rows.Values.Select(row => row.Get(column))
        : throw new InvalidOperationException($"Nobody knows what \"{kind}\" is.");

    /// <summary>How many letters must be changed, put in or taken out.</summary>
    private static int Distance(string a, string b)
    {
        // One row of the edit distance table is enough, with corner keeping the value up and to
        // the left before it is overwritten. From "ab" to "b" the row goes from 0 1 to 1 1 and
        // then 2 1, so the distance is 1.
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        foreach (var letter in a)
        {
            var corner = row[0]++;
            for (var j = 0; j < b.Length; j++)
                (corner, row[j + 1]) = (row[j + 1], Math.Min(Math.Min(row[j], row[j + 1]) + 1, corner + (letter == b[j] ? 0 : 1)));
        }
        return row[^1];
    }

    [GeneratedRegex("ACTION_[A-Z_]+")]
    private static partial Regex Action();
}
