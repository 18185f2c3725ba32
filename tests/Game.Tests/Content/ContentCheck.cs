using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Shops;

namespace Stonewake.Game.Tests.Content;

/// <summary>Every table loads, and what its rows name exists.</summary>
[Trait("Checks", "Content")]
public sealed partial class ContentCheck
{
    /// <summary>The tables have them, but nothing here needs them.</summary>
    private static readonly (string Tables, string Columns)[] Unused =
    [
        ("*", "sku"),
        ("exclusiveStone*", "trackingName trackingPartName"),
        ("gatchaCreatureDefinitions",
            "priceMediumGatchaPart priceBigGatchaPart priceFireGatchaPart priceWaterGatchaPart priceAirGatchaPart priceEarthGatchaPart priceDarkLightGatchaPart priceMinorDarkLightGatchaPart"),
        ("helpGroups*", "xml"),
        ("regions* specialDungeonRegions* raidsDungeonRegions*", "prefabButton next firstReward secondReward thirdReward"),
    ];

    private static readonly string Folder = Path.Combine(AssetFolder.Find().Root, "Content");

    internal static readonly Type[] Records = [.. new[] { typeof(TableAttribute), typeof(ContentManager) }.SelectMany(static type => type.Assembly.GetTypes())
        .Where(static type => type.IsDefined(typeof(TableAttribute), inherit: false))];

    private readonly List<string> faults = [];
    private readonly DefinitionTables tables;

    public ContentCheck()
    {
        tables = DefinitionTables.ReadFolder(Folder, faults.Add);
        // All else would only follow from it.
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Every_table_loads_and_every_sku_is_one_of_a_kind()
    {
        var owners = new Dictionary<string, DefinitionNode>();
        foreach (var row in Rows())
        {
            if (!Sku().IsMatch(row.sku) && !HasForeignSkus(row))
                faults.Add($"{row}: a sku is made of small letters, digits and \"_\", and not of digits alone.");
            if (!owners.TryAdd(row.sku, row)) faults.Add($"{row} exists already: {owners[row.sku]}.");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Equal(Directory.GetFiles(Folder, "*.xml").Length, tables.GetDefinitionsMap().Count);
    }

    [Fact]
    public void What_a_row_names_exists()
    {
        var skus = Rows().Select(row => row.sku).ToHashSet();
        var kinds = skus.Select(KindOf).Where(kind => kind.Length > 0).ToHashSet();
        var texts = TranslationFile.Read(File.ReadAllText(Path.Combine(Folder, "../Languages/english.txt")));
        var words = new ContentWords(tables);
        foreach (var (table, row, column, value) in Values())
        {
            // Names for the statistics are nobody's skus.
            if (column.StartsWith("tracking", StringComparison.Ordinal)) continue;
            var names = RecordsOf(table).Select(record => record.Names(column)).FirstOrDefault(static names => names is not null);
            if (names is not null) faults.AddRange(words.Misspelt(value, names).Select(fault => $"{row}: {column} names {fault}"));
            if (names is null or { After.Length: > 0 })
                foreach (Match word in Word().Matches(value))
                    if (word.Value.StartsWith("TID_", StringComparison.Ordinal)
                        ? !texts.ContainsKey(word.Value)
                        : kinds.Contains(KindOf(word.Value)) && !skus.Contains(word.Value))
                        faults.Add($"{row}: {column} names {word.Value}, which does not exist.");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Every_row_has_what_its_record_needs_and_nothing_that_nobody_reads()
    {
        foreach (var record in Records) typeof(DefinitionTables).GetMethod(nameof(DefinitionTables.Table))!.MakeGenericMethod(record).Invoke(tables, null);
        foreach (var (table, rows) in tables.GetDefinitionsMap())
        {
            var known = RecordsOf(table).ToArray();
            faults.AddRange(Columns(table)
                .Where(column => !Array.Exists(Unused, unused => Matches(unused.Tables, table) && unused.Columns.Split(' ').Contains(column))
                    && !Array.Exists(known, one => one.Reads(column)))
                .Select(column => $"{rows.Values.First(row => row.Has(column))}: nobody reads the column {column}."));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A battle passes over what it can't read.</summary>
    [Fact]
    public void Enemies_are_described_in_words_that_a_battle_reads()
    {
        foreach (var (_, row, _, value) in Values().Where(static one => one.Column == "enemies"))
            faults.AddRange(value.Split(';', ',').Where(static piece => !EnemyPiece().IsMatch(piece))
                .Select(piece => $"{row}: no battle reads \"{piece}\" in enemies."));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The server leaves out what it can't read.</summary>
    [Fact]
    public void Every_event_can_take_place_and_has_its_poster()
    {
        var root = AssetFolder.Find().Root;
        var calendar = JsonNode.Parse(File.ReadAllText(Path.Combine(root, "Server", "events.json")))!;
        _ = new Rules.Missions.EventCalendar(calendar, tables, faults.Add);
        var posters = Directory.GetFiles(Path.Combine(root, "UI", "Assets", "Events")).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        faults.AddRange(calendar.Items("weeks")!.Concat(calendar.Items("festivals")!).Append(calendar.At("welcome"))
            .Where(known => !posters.Contains(known.Text("picture")))
            .Select(static known => $"The event \"{known.Text("name")}\" has no picture \"{known.Text("picture")}\"."));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Whatever_the_shop_offers_can_be_given()
    {
        foreach (var row in Rows().Where(static row => row.Has("goodies")))
            if (row.As<ShopItem>() is { Enabled: true } item && !item.IsSold(tables)) faults.Add($"{row}: nobody sells goodies=\"{item.Goodies}\".");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_creature_has_a_picture_of_its_own_for_each_spell()
    {
        var spells = tables.Table<SpellRow>();
        foreach (var creature in tables.Table<CreatureRow>())
            foreach (var alike in creature.Spell.Select(sku => spells[sku]!).GroupBy(static spell => spell.Image).Where(static alike => alike.Count() > 1))
                faults.Add($"{creature.Sku}: {string.Join(" and ", alike.Select(static spell => spell.Sku))} have the same image.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Goods are called as in the store, and sounds of hits by the path of the model.</summary>
    private static bool HasForeignSkus(DefinitionNode row) =>
        row.Origin.StartsWith("shopItems", StringComparison.Ordinal) || row.Origin.StartsWith("creatureHitsSfxs", StringComparison.Ordinal);

    [Fact]
    public void The_texts_that_the_code_names_exist()
    {
        var texts = TranslationFile.Read(File.ReadAllText(Path.Combine(Folder, "../Languages/english.txt"))).Keys;
        foreach (var file in Directory.GetFiles(Path.Combine(Folder, "../../src/Game"), "*.cs", SearchOption.AllDirectories))
            foreach (Match id in TextId().Matches(File.ReadAllText(file)))
                // Some ids are put together from a beginning and a number or a word.
                if (!texts.Any(text => text.StartsWith(id.Groups[1].Value, StringComparison.Ordinal)))
                    faults.Add($"{Path.GetFileName(file)} names {id.Groups[1].Value}, which does not exist.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static IEnumerable<RecordReader> RecordsOf(string table) =>
        Records.Where(record => record.GetCustomAttribute<TableAttribute>()!.Covers(table)).Select(RecordReader.Of);

    private IEnumerable<DefinitionNode> Rows() => tables.GetDefinitionsMap().Values.SelectMany(table => table.Values);

    private IEnumerable<(string Table, DefinitionNode Row, string Column, string Value)> Values()
    {
        foreach (var (table, rows) in tables.GetDefinitionsMap())
        {
            var names = Columns(table).ToArray();
            foreach (var row in rows.Values)
                foreach (var name in names)
                    if (name != "sku" && row.Get(name) is { Length: > 0 } value) yield return (table, row, name, value);
        }
    }

    private static IEnumerable<string> Columns(string table) =>
        XDocument.Load(Path.Combine(Folder, table + ".xml")).Root!
            .Elements()
            .SelectMany(static row => row.Attributes())
            .Select(static column => column.Name.LocalName)
            .Distinct();

    private static bool Matches(string patterns, string table) =>
        patterns.Split(' ').Any(pattern => pattern.EndsWith('*') ? table.StartsWith(pattern[..^1], StringComparison.Ordinal) : pattern == table);

    /// <summary>"creature_" for creature_0001: whatever is called like that must be one.</summary>
    private static string KindOf(string sku) => Numbered().Match(sku) is { Success: true } match ? match.Groups[1].Value : "";

    [GeneratedRegex("^(?=.*[a-z])[a-z0-9_]+$")]
    private static partial Regex Sku();

    [GeneratedRegex("[A-Za-z0-9_.]*[A-Za-z][A-Za-z0-9_.]*")]
    private static partial Regex Word();

    [GeneratedRegex("\"(TID_(?![A-Z]+_MISSING)[A-Z0-9_]+)")]
    private static partial Regex TextId();

    [GeneratedRegex("^([a-z_]+_)[0-9]+$")]
    private static partial Regex Numbered();

    [GeneratedRegex("""
        ^((sku:|ally:)?\w+_\w+
        |(level|rank|scale|turnBarBoost|x(Hp|Attack|Defense|Speed|CriticalChance|CriticalDamage|Accuracy|Resistance|Lifesteal)):-?\d+(\.\d+)?
        |type:(miniBoss|boss)|immunity:\w+(&\w+)*|(damageVariance|resistance):\w+=-?\d+(\.\d+)?(&\w+=-?\d+(\.\d+)?)*)$
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex EnemyPiece();
}
