using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Goods whose content the client rolls and the request does not carry. The action opens a claim and the client's note
/// "local/outcome" closes it with what was granted. A claim that is still open at the next login is rolled here, so a crash loses nothing.</summary>
internal static class Claims
{
    private const string Kind = "claim";

    /// <param name="formula">What the claim gives if no note comes.</param>
    public static void Open(ServerPlayer player, string action, string formula)
    {
        if (formula.Length == 0) return;
        if (player.Content.Config.Flag("localOutcomeNotes"))
        {
            var id = 1 + player.Documents.All(Kind).Select(claim => long.Parse(claim.Key, CultureInfo.InvariantCulture)).DefaultIfEmpty().Max();
            player.Documents.Put(Kind, id.ToString("D9", CultureInfo.InvariantCulture), new() { ["for"] = action, ["formula"] = formula });
        }
        else Roll(player, formula);
    }

    [GameAction("local/outcome")]
    public static JsonObject? Note(ServerPlayer player, JsonObject arguments)
    {
        var action = arguments.Text("for");
        var claim = player.Documents.All(Kind).FirstOrDefault(claim => claim.Value.Text("for") == action);
        if (claim.Key is null) player.Log($"A note for {action} has no claim and gives nothing.");
        else
        {
            player.Documents.Remove(Kind, claim.Key);
            player.Grant(arguments.Items("rewards"));
        }
        return null;
    }

    public static void SettleAll(ServerPlayer player)
    {
        foreach (var (id, claim) in player.Documents.All(Kind))
        {
            player.Documents.Remove(Kind, id);
            Roll(player, claim.Text("formula"));
        }
    }

    /// <summary>Rolls a formula on the server's own dice and grants what comes out.</summary>
    public static void Roll(ServerPlayer player, string formula)
    {
        foreach (var prize in new PrizeEvaluation(new ServerDice(player.Content), PrizePurpose.Default).Evaluate(formula, player.Log))
        {
            if (prize.Days > 0) Letters.Add(player, "dshp", prize.Good, prize.Amount);
            else if (prize.Refill) player.Purse.Set(prize.Good, player.Regeneration.Cap(prize.Good));
            else player.Grant([new JsonObject { ["type"] = prize.Good, ["sku"] = prize.Sku, ["quantity"] = prize.Amount }]);
        }
    }
}

/// <summary>The goods behind the patterns of content, for rolls that the client does not repeat.</summary>
internal sealed class ServerDice(ServerContent content) : IPrizeContent
{
    public int Draw(int bound) => bound < 1 ? 0 : Random.Shared.Next(bound);
    public int DrawRune(int bound) => Draw(bound);
    public string LookOf(string rune) => content.Rune(rune) is { } row ? $"{row.Get("shape")}/{row.Get("type")}/{row.Get("rarity")}" : rune;
    public IReadOnlyList<string> CreaturesOf(string pattern) => content.Row("patternRewardCreatures", pattern)?.Get("creatures").Split(',') ?? [];

    public EvolutionItemPattern? EvolutionItemsOf(string pattern) => content.Row("patternRewardEvolutionItems", pattern) is { } row
        ? new(row.GetAsInt("small"), row.GetAsInt("big"), row.Get("smallEvolutionItemSku").Split(','), row.Get("bigEvolutionItemSku").Split(','))
        : null;

    public IReadOnlyList<string> RunesOf(string pattern)
    {
        if (content.Row("patternRewardRunes", pattern) is not { } row) return [];
        var wanted = new[] { "type", "rarity", "shape", "stars" }.Select(column => (Column: column, Values: row.Get(column).Split(','))).ToArray();
        return [.. content.Runes.Where(rune => wanted.All(want => want.Values.Contains(rune.Get(want.Column)))).Select(rune => rune.sku).Order(StringComparer.Ordinal)];
    }
}
