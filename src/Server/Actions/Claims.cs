using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Goods whose content the client rolls and the request does not carry. The action opens a claim and the client's note
/// "local/outcome" closes it with what was granted. A claim that is still open at the next login is rolled here, so a crash loses nothing.</summary>
internal static class Claims
{
    private const string Kind = "claim";

    /// <summary>Where energy is not drunk at once but saved in the inbox.</summary>
    private static readonly HashSet<string> SavesEnergy = ["dmi", "ach", "evs", "shp", "qst", "wst"];

    /// <param name="formula">What the claim gives if no note comes.</param>
    /// <param name="source">Where the goods come from, as letters name it.</param>
    /// <param name="difficultyLevel">Where they were won.</param>
    public static void Open(ServerPlayer player, string action, string formula, string source = "", string difficultyLevel = "")
    {
        if (formula.Length == 0) return;
        if (player.Content.Config.Flag("localOutcomeNotes"))
        {
            var id = 1 + player.Documents.All(Kind).Select(claim => long.Parse(claim.Key, CultureInfo.InvariantCulture)).DefaultIfEmpty().Max();
            player.Documents.Put(Kind, id.ToString("D9", CultureInfo.InvariantCulture), new()
            {
                ["for"] = action, ["formula"] = formula, ["source"] = source, ["level"] = difficultyLevel
            });
        }
        else Roll(player, formula, source);
    }

    public static bool IsOpen(ServerPlayer player, string action) => player.Documents.All(Kind).Any(claim => claim.Value.Text("for") == action);

    [GameAction("local/outcome")]
    public static JsonObject? Note(ServerPlayer player, JsonObject arguments)
    {
        var action = arguments.Text("for");
        var claim = player.Documents.All(Kind).FirstOrDefault(claim => claim.Value.Text("for") == action);
        if (claim.Key is null)
            return arguments.Items("rewards") is { Count: > 0 } || arguments.Items("letters") is { Count: > 0 }
                ? throw new NotCoveredException($"A note for {action} has no claim.")
                : null;
        player.Documents.Remove(Kind, claim.Key);
        player.Grant(arguments.Items("rewards"), player.Counting.Place(claim.Value.Text("level")));
        foreach (var letter in arguments.Items("letters") ?? [])
            Post(player, claim.Value.Text("source"), letter.Text("type"), letter.Int("quantity"), letter.Int("days"));
        return null;
    }

    public static void SettleAll(ServerPlayer player)
    {
        foreach (var (id, claim) in player.Documents.All(Kind))
        {
            player.Documents.Remove(Kind, id);
            Roll(player, claim.Text("formula"), claim.Text("source"), place: player.Counting.Place(claim.Text("level")));
        }
    }

    /// <summary>Rolls a formula on the server's own dice and grants what comes out.</summary>
    /// <param name="byLetter">The game did not ask for it, and so cannot know of it otherwise.</param>
    /// <param name="place">Where it was won, for errands.</param>
    public static void Roll(ServerPlayer player, string formula, string source = "", bool byLetter = false, BattlePlace? place = null)
    {
        if (formula.Length == 0) return;
        foreach (var prize in new PrizeEvaluation(new ServerDice(player.Content), PrizePurpose.Default).Evaluate(formula, player.Log))
        {
            if (prize.Refill) player.Purse.Add(prize.Good, player.Regeneration.Cap(prize.Good));
            else if (prize.Days > 0 || byLetter && prize.Sku.Length == 0 || prize.Good is "energy" or "pvpEnergy" && SavesEnergy.Contains(source))
                Post(player, source, prize.Good, prize.Amount, prize.Days);
            else player.Grant([new JsonObject { ["type"] = prize.Good, ["sku"] = prize.Sku, ["quantity"] = prize.Amount }], place);
        }
    }

    private static void Post(ServerPlayer player, string source, string good, int amount, int days)
    {
        if (days == 0) Letters.Add(player, source, good, amount);
        for (var day = 0; day < days; day++) Letters.Add(player, "dshp", good, amount, day);
    }
}

/// <summary>The goods behind the patterns of content, for rolls that the client does not repeat.</summary>
internal sealed class ServerDice(ServerContent content) : IPrizeContent
{
    public int Draw(int bound) => bound < 1 ? 0 : Random.Shared.Next(bound);
    public int DrawRune(int bound) => Draw(bound);
    public string LookOf(string rune) => content.Rune(rune) is { } row ? $"{row.Shape}/{row.Type}/{row.Rarity}" : rune;
    public IReadOnlyList<string> CreaturesOf(string pattern) =>
        [.. (content.Table<CreaturePattern>()[pattern]?.Creatures ?? []).Where(sku => content.Creature(sku) is not null)];

    public EvolutionItemPattern? EvolutionItemsOf(string pattern) => content.Table<EvolutionPattern>()[pattern] is { } row
        ? new(row.Small, row.Big, row.SmallEvolutionItemSku, row.BigEvolutionItemSku)
        : null;

    public IReadOnlyList<string> RunesOf(string pattern)
    {
        if (content.Table<RunePattern>()[pattern] is not { } row) return [];
        return [.. content.Table<RuneRow>()
            .SelectMany(rune => Enumerable.Repeat(rune.Sku,
                RunePattern.Count(row.Type, row.Rarity, row.Shape, row.Stars, (rune.Type, rune.Rarity, rune.Shape, rune.Stars))))
            .Order(StringComparer.Ordinal)];
    }
}
