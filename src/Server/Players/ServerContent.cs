using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Prizes;

namespace Stonewake.Server.Players;

/// <summary>The content tables, and the templates that say how a new game begins and what the server tells its clients.</summary>
internal sealed class ServerContent
{
    private readonly DefinitionTables tables;
    private readonly string newAccount;
    private readonly string config;

    public ServerContent(string assetFolder, Action<string> log)
    {
        tables = DefinitionTables.ReadFolder(Path.Combine(assetFolder, "Content"), log);
        newAccount = File.ReadAllText(Path.Combine(assetFolder, "Server", "newAccount.json"));
        config = File.ReadAllText(Path.Combine(assetFolder, "Server", "config.json"));
    }

    public JsonObject NewAccount => (JsonObject)JsonNode.Parse(newAccount)!;
    public JsonObject Config => (JsonObject)JsonNode.Parse(config)!;

    /// <summary>The rows of a table without the ending "Definitions", in their order; none if nobody has written it yet.</summary>
    public IEnumerable<DefinitionNode> Rows(string table) => tables.GetDefinitions(table + "Definitions")?.Values ?? Enumerable.Empty<DefinitionNode>();

    public DefinitionNode? Row(string table, string sku) => tables.GetDefinition(table + "Definitions", sku);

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

    /// <summary>A creature of any of the tables.</summary>
    public DefinitionNode? Creature(string sku) => Enumerable.Range(0, 4).Select(part => Row("creatures", sku, part)).FirstOrDefault(row => row is not null);

    public DefinitionNode? Rune(string sku) => Enumerable.Range(0, 8).Select(part => Row("rune", sku, part)).FirstOrDefault(row => row is not null);

    public IEnumerable<DefinitionNode> Runes => Enumerable.Range(0, 8).SelectMany(part => tables.GetDefinitions(Part("rune", part))?.Values ?? Enumerable.Empty<DefinitionNode>());

    /// <summary>The plain goods of a price or of a sure reward.</summary>
    public static IEnumerable<GoodTerm> Goods(string formula) => PrizeFormula.Parse(formula).OfType<GoodTerm>();

    private DefinitionNode? Row(string table, string sku, int part) => tables.GetDefinition(Part(table, part), sku);

    private static string Part(string table, int part) => $"{table}Definitions{(part == 0 ? "" : part)}";
}
