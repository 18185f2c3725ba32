using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Stonewake.Game.Tests.Content;

/// <summary>Every table loads, and what its rows name exists.</summary>
[Trait("Checks", "Content")]
public sealed partial class ContentCheck
{
    /// <summary>Columns whose values are skus, or lists of them, and the tables that these must be in. A star stands for any ending.</summary>
    private static readonly (string Tables, string Columns, string Targets)[] References =
    [
        ("creaturesDefinitions* bossCreatures*", "spell0 spell1 spell2 spell3", "creatureSpells* creaturePassiveSpells*"),
        ("creaturesDefinitions* bossCreatures*", "creatureType", "creaturesType*"),
        ("creaturesDefinitions* bossCreatures* avatarBasicSpell*", "magicHouseSku magicHouse", "magicHouses*"),
        ("creaturesDefinitions*", "evolvesTo evolveFrom", "creaturesDefinitions*"),
        ("creaturesDefinitions*", "evolvePattern", "evolveItemsPatterns*"),
        ("creaturesDefinitions*", "heroicStat", "creaturesAuraStats*"),
        ("creaturesDefinitions*", "aura", "creatureAuras*"),
        ("creatureAuras*", "spellup", "creatureAuraIngredientUpgrades*"),
        ("creatureSpells* creaturePassiveSpells*", "spellUpgradeSku", "creatureSpellIngredientUpgrades*"),
        ("creatureSpells* creaturePassiveSpells*", "cost", "creatureSpellCosts*"),
        ("creatureSpells* creaturePassiveSpells*", "consequence", "creatureSpellConsequences*"),
        ("levels*", "region", "regions*"),
        ("levels*", "easyLevel mediumLevel hardLevel", "difficultyLevels*"),
        ("defaultPlayerProfile*", "scRate hcRate energyRate slotUpgradeSku", "softCurrencyRate* hardCurrencyRate* energyCurrencyRate* slotsUpgrades*"),
        ("pvpEnergyDefinitions", "pvpEnergyRate", "pvpEnergyCurrencyRate*"),
        ("runeDefinitions* runeUpgrade*", "rarity", "runeRarities*"),
        ("runeUpgrade*", "levelUpSuccess", "runeLevelUpSuccess*"),
        ("exclusiveDrop*", "stone", "exclusiveStone*"),
        ("specialOffers*", "shopItem", "shopItems*"),
    ];

    /// <summary>The tables have them, but nothing here needs them.</summary>
    private static readonly string[] Unused =
    [
        "soft", "buddyPoint", "energyRate", "hcRate", "scRate", "firstReward", "secondReward", "thirdReward", "nameAchievements", "iconScreen", "iconShop", "upgradeStats",
        "glowImage", "engravedScale", "engravedXOffset", "engravedYOffset", "priceBigGatchaPart", "priceMediumGatchaPart", "priceAirGatchaPart", "priceFireGatchaPart",
        "priceWaterGatchaPart", "priceEarthGatchaPart", "priceDarkLightGatchaPart", "priceMinorDarkLightGatchaPart", "section", "xml",
    ];

    private static readonly string Folder = Path.Combine(AssetFolder.Find().Root, "Content");
    private readonly List<string> faults = [];
    private readonly DefinitionTables tables;

    public ContentCheck() => tables = DefinitionTables.ReadFolder(Folder, faults.Add);

    [Fact]
    public void Every_table_loads_and_every_sku_is_one_of_a_kind()
    {
        var owners = new Dictionary<string, DefinitionNode>();
        foreach (var row in Rows())
        {
            if (!Sku().IsMatch(row.sku) && !HasForeignSkus(row)) faults.Add($"{row}: a sku is made of small letters, digits and \"_\", and not of digits alone.");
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
        foreach (var (table, row, column, value) in Values())
        {
            // Names for the statistics are nobody's skus.
            if (column.StartsWith("tracking", StringComparison.Ordinal)) continue;
            foreach (Match word in Word().Matches(value))
                if (word.Value.StartsWith("TID_", StringComparison.Ordinal) ? !texts.ContainsKey(word.Value) : kinds.Contains(KindOf(word.Value)) && !skus.Contains(word.Value)) faults.Add($"{row}: {column} names {word.Value}, which does not exist.");
            foreach (var rule in References)
            {
                if (!rule.Columns.Split(' ').Contains(column) || !Matches(rule.Tables, table)) continue;
                foreach (Match word in Word().Matches(value))
                    if (!tables.GetDefinitionsMap().Any(target => Matches(rule.Targets, target.Key) && target.Value.ContainsKey(word.Value)))
                        faults.Add($"{row}: {column} names {word.Value}, which is not in {rule.Targets}.");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_table_with_a_record_has_what_the_record_needs_and_nothing_that_nobody_reads()
    {
        foreach (var record in typeof(TableAttribute).Assembly.GetTypes())
        {
            if (record.GetCustomAttribute<TableAttribute>() is not { } files) continue;
            typeof(DefinitionTables).GetMethod(nameof(DefinitionTables.Table))!.MakeGenericMethod(record).Invoke(tables, null);
            if (files.IsPartial) continue;
            var columns = TableColumn.Of(record);
            faults.AddRange(tables.GetDefinitionsMap().Keys.Where(files.Covers).SelectMany(Columns, (table, column) => (table, column))
                .Where(found => !columns.Any(column => column.Reads(found.column))).Select(found => $"{found.table}: nobody reads the column {found.column}."));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Many tables are read by the names of their columns. One that no code names is misspelt.</summary>
    [Fact]
    public void Every_column_has_a_reader()
    {
        var records = typeof(TableAttribute).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(TableAttribute)))
            .Select(static type => (Files: type.GetCustomAttribute<TableAttribute>()!, Columns: TableColumn.Of(type))).ToArray();
        var named = NamesInCode();
        foreach (var (table, rows) in tables.GetDefinitionsMap())
            foreach (var column in Columns(table))
            {
                if (Unused.Contains(column) || IsNamed(column) || records.Any(record => record.Files.Covers(table) && record.Columns.Any(one => one.Reads(column)))) continue;
                faults.Add($"{rows.Values.First(row => row.Has(column))}: nobody reads the column {column}.");
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // "spell0Params" is named by $"spell{index}Params", "ingredient0Target" by "ingredient", a number and "Target".
        bool IsNamed(string column)
        {
            var parts = Number().Split(column);
            return named.Contains(column) || named.Contains(string.Join('#', parts)) || parts.Length == 2 && parts.All(part => part == "" || named.Contains(part));
        }
    }

    private static HashSet<string> NamesInCode()
    {
        // The chances of the computer's players are read by the names of the properties.
        var names = typeof(AIProbabilitiesInstance).GetProperties().Select(static property => property.Name).ToHashSet();
        foreach (var part in new[] { "Game", "Rules", "Server" })
            foreach (var file in Directory.GetFiles(Path.Combine(Folder, "../../src", part), "*.cs", SearchOption.AllDirectories))
                foreach (Match text in Quoted().Matches(File.ReadAllText(file)))
                    names.Add(Placeholder().Replace(text.Groups[1].Value, "#"));
        return names;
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
                if (!texts.Any(text => text.StartsWith(id.Groups[1].Value, StringComparison.Ordinal))) faults.Add($"{Path.GetFileName(file)} names {id.Groups[1].Value}, which does not exist.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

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
        XDocument.Load(Path.Combine(Folder, table + ".xml")).Root!.Elements().SelectMany(static row => row.Attributes()).Select(static column => column.Name.LocalName).Distinct();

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

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();

    [GeneratedRegex("\"([A-Za-z][^\" \\n]*)\"")]
    private static partial Regex Quoted();

    [GeneratedRegex(@"\{[^{}]*\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex("^([a-z_]+_)[0-9]+$")]
    private static partial Regex Numbered();
}
