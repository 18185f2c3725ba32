using System.Text.Json.Nodes;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;

namespace Stonewake.Server.Players;

/// <summary>The content tables, and the templates that say how a new game begins and what the server tells its clients.</summary>
internal sealed class ServerContent
{
    private readonly DefinitionTables tables;
    private readonly Action<string> log;
    private readonly string newAccount;
    private readonly string config;
    private readonly JsonNode? goods;

    public ServerContent(string assetFolder, Action<string> log)
    {
        this.log = log;
        tables = DefinitionTables.ReadFolder(Path.Combine(assetFolder, "Content"), log);
        newAccount = File.ReadAllText(Path.Combine(assetFolder, "Server", "newAccount.json"));
        config = File.ReadAllText(Path.Combine(assetFolder, "Server", "config.json"));
        goods = JsonNode.Parse(File.ReadAllText(Path.Combine(assetFolder, "Server", "goods.json")));
        People = JsonNode.Parse(File.ReadAllText(Path.Combine(assetFolder, "Server", "people.json")))!;
        Road = new Road(People.Items("road")!);
        Ranks = new RankTable([.. Rows("rankUpConstants"), .. Rows("xpNeeded")]);
        RuneStats = [.. Rows("runeSecondaryStat").Select(TRuneSecondaryStat.Read)];
    }

    public JsonObject NewAccount => (JsonObject)JsonNode.Parse(newAccount)!;
    public JsonObject Config => (JsonObject)JsonNode.Parse(config)!;

    /// <summary>What the magical shop may offer: "sku", "goods" and "price".</summary>
    public JsonArray Stall => goods.Items("stall") ?? [];

    /// <summary>The goods for a code; empty for a wrong one.</summary>
    public string Voucher(string code) => goods.Members("vouchers").Text(code);

    /// <summary>Names of townsfolk, and how they grow.</summary>
    public JsonNode People { get; }
    public Road Road { get; }
    public RankTable Ranks { get; }
    public IReadOnlyList<TRuneSecondaryStat> RuneStats { get; }

    /// <summary>The content table of a record.</summary>
    public Table<T> Table<T>() where T : class => tables.Table<T>();

    /// <summary>The rows of a table without the ending "Definitions", in their order.</summary>
    public IEnumerable<DefinitionNode> Rows(string table) => Find(table).Values;

    public DefinitionNode? Row(string table, string sku) => Find(table).GetValueOrDefault(sku);

    /// <summary>The first row with these values.</summary>
    public DefinitionNode? Row(string table, params ReadOnlySpan<(string Column, string Value)> values)
    {
        foreach (var row in Rows(table))
        {
            var fits = true;
            foreach (var (column, value) in values) fits &= row.Get(column) == value;
            if (fits) return row;
        }
        return null;
    }

    /// <summary>A row of a table whose name has no such ending.</summary>
    public DefinitionNode? Other(string table, string sku) => tables.GetDefinition(table, sku);

    /// <summary>A creature of any of the tables.</summary>
    public DefinitionNode? Creature(string sku) => Enumerable.Range(0, 4).Select(part => Row("creatures", sku, part)).FirstOrDefault(row => row is not null);

    public IEnumerable<DefinitionNode> Creatures => Enumerable.Range(0, 4).SelectMany(part => tables.GetDefinitions(Part("creatures", part))?.Values ?? Enumerable.Empty<DefinitionNode>());

    /// <summary>The order in which a creature's spells keep their levels: those that it casts, then those that work by themselves.</summary>
    public static List<string> SpellsOf(DefinitionNode creature)
    {
        var spells = new List<string>();
        for (var i = 0; creature.Has($"spell{i}"); i++) spells.Add(creature.Get($"spell{i}"));
        return [.. spells.OrderBy(static sku => sku.Contains("_passive_"))];
    }

    /// <summary>How often a spell can grow.</summary>
    public int SkillUpsOf(string spell)
    {
        var row = Row("creatureSpells", spell) ?? Other("creatureSpellsDefinitions2", spell) ?? Row("creaturePassiveSpells", spell);
        var steps = row is null ? null : Row("creatureSpellIngredientUpgrades", row.Get("spellUpgradeSku"));
        return steps is null ? 0 : Enumerable.Range(0, 100).TakeWhile(i => steps.Has($"skillUp{i}")).Count();
    }

    public DefinitionNode? Rune(string sku) => Enumerable.Range(0, 8).Select(part => Row("rune", sku, part)).FirstOrDefault(row => row is not null);

    public IEnumerable<DefinitionNode> Runes => Enumerable.Range(0, 8).SelectMany(part => tables.GetDefinitions(Part("rune", part))?.Values ?? Enumerable.Empty<DefinitionNode>());

    /// <summary>The stats that a new rune gets.</summary>
    /// <param name="draw">0 to below its bound.</param>
    public JsonObject RollStats(DefinitionNode rune, Func<int, int> draw) => new(TRuneSecondaryStat.RollAll(RuneStats, rune.GetAsInt("stars"), rune.Get("rarity"), draw)
        .GroupBy(static stat => stat.Stat, static stat => (JsonNode)stat.Value).Select(static group => KeyValuePair.Create<string, JsonNode?>(group.Key, new JsonArray([.. group]))));

    /// <summary>The plain goods of a price or of a sure reward.</summary>
    public static IEnumerable<GoodTerm> Goods(string formula) => PrizeFormula.Parse(formula).OfType<GoodTerm>();

    private OrderedDictionary<string, DefinitionNode> Find(string table)
    {
        if (tables.GetDefinitions(table + "Definitions") is { } found) return found;
        log($"There is no table {table}.");
        return [];
    }

    private DefinitionNode? Row(string table, string sku, int part) => tables.GetDefinition(Part(table, part), sku);

    private static string Part(string table, int part) => $"{table}Definitions{(part == 0 ? "" : part)}";
}
