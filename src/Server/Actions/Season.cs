using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Shops;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>The season's sash. A season is a month; what belongs to it is gone with the next one.</summary>
internal static class Season
{
    private const string Free = "freeRewards", Premium = "premiumRewards", Type = "type", None = "none", Earlier = "earlierSash", Waiting = "waitingSash";

    [PlayerRequest("/api/season/getUserData", Failure = 500)]
    public static Answer Data(ServerPlayer player, JsonObject arguments)
    {
        var (sash, month) = (Now(player), Month(player));
        var collected = Steps(player).Select(step => new JsonObject
        {
            ["sku"] = step.Sku, ["free"] = Has(sash, Free, step.Sku), ["premium"] = Has(sash, Premium, step.Sku)
        });
        return new JsonObject
        {
            ["season"] = Sku(month), ["seasonNumber"] = "TID_SEASON_" + Number(month), ["ttl"] = Calendar.Until(month.End, player),
            ["battlePass"] = sash.Text(Type, None), ["battleTokens"] = player.Purse.Count("battleToken"), ["collectedRewards"] = new JsonArray([.. collected]),
        };
    }

    /// <summary>Gives what the player has reached, once; the second row only to those who wear the sash.</summary>
    [GameAction("battlePass/collect")]
    public static JsonObject? CollectTiers(ServerPlayer player, JsonObject arguments)
    {
        var sash = Now(player);
        foreach (var claim in arguments.Items("claim") ?? [])
        {
            var (sku, isPremium) = (claim.Text("sku"), claim.Flag("premium"));
            if (Steps(player).FirstOrDefault(step => step.Sku == sku) is not { } step
                || step.BattleTokens > player.Purse.Count("battleToken") || isPremium && sash.Text(Type, None) == None) continue;
            if (player.Once("battlePass", isPremium ? Premium : Free, sku))
                Claims.Open(player, "battlePass/collect", isPremium ? step.PremiumRewards : step.FreeRewards, "bpass");
        }
        return null;
    }

    /// <param name="product">Of the store, a sash or not.</param>
    public static void Bought(ServerPlayer player, string product)
    {
        if (Sashes.TypeOf(product) is { } type) Now(player)[Type] = type;
    }

    private static IEnumerable<SeasonStep> Steps(ServerPlayer player) => Steps(player, Month(player));

    private static IEnumerable<SeasonStep> Steps(ServerPlayer player, Period month) =>
        player.Content.Table<SeasonStep>().Where(step => step.Enabled && step.IsIn(Sku(month)));

    private static string Sku(Period month) => "season_" + Number(month);
    private static string Number(Period month) => month.Begin.Month.ToString("00", CultureInfo.InvariantCulture);

    private static bool Has(JsonObject sash, string row, string sku) => sash.Items(row)?.Any(taken => taken.AsText() == sku) == true;

    /// <summary>A season that has begun stays if the clock is set back.</summary>
    private static Period Month(ServerPlayer player)
    {
        Now(player);
        return Calendar.LastSeen(Period.Length.Month, player, "season");
    }

    /// <summary>What the player has of this season, which may begin with that.</summary>
    public static JsonObject Now(ServerPlayer player)
    {
        var (periods, present) = (player.State("periods"), Period.MonthOf(player.UtcNow));
        Period? before = periods.Has("season") ? Calendar.LastSeen(Period.Length.Month, player, "season") : null;
        if (Calendar.IsFirstSeenIn(present, player, "season"))
        {
            // The clock was far behind for a while.
            if (periods.Int(Waiting) is > 0 and var waiting && waiting <= present.Number) before = present with { Number = waiting };
            periods.Remove(Waiting);
            if (before == present) return player.State("battlePass");
            if (before is { } month)
            {
                Settle(player, month);
                player.Documents.Put("state", Earlier, new()
                {
                    ["month"] = month.Number, ["stamps"] = player.Purse.Count("battleToken"), ["sash"] = player.State("battlePass").DeepClone()
                });
            }
            player.Documents.Put("state", "battlePass", []);
            player.Purse.Set("battleToken", 0);
        }
        else if (before is { } later && Calendar.LastSeen(Period.Length.Month, player, "season") is var now && now.Number < later.Number)
            GoBack(player, now, later);
        return player.State("battlePass");
    }

    /// <summary>The clock was far ahead for a while: what was reached has come by letter, and the rest goes on. Or it is far behind now: then the sash
    /// waits for its month.</summary>
    private static void GoBack(ServerPlayer player, Period month, Period later)
    {
        var earlier = player.State(Earlier);
        if (earlier.Int("month") != month.Number || earlier.Members("sash") is not { } sash)
        {
            if (!player.State("periods").Has(Waiting)) player.State("periods")[Waiting] = later.Number;
            return;
        }
        player.Documents.Put("state", "battlePass", (JsonObject)sash.DeepClone());
        player.Purse.Set("battleToken", earlier.Int("stamps"));
    }

    /// <summary>What was reached and not taken comes by letter, one for each good, creature and rune.</summary>
    private static void Settle(ServerPlayer player, Period month)
    {
        if (!player.HasFeature("battlePass")) return;
        var (sash, stamps, prizes) = (player.State("battlePass"), player.Purse.Count("battleToken"), new List<string>());
        foreach (var step in Steps(player, month).Where(step => step.BattleTokens <= stamps))
        {
            if (player.Once("battlePass", Free, step.Sku)) prizes.Add(step.FreeRewards);
            if (sash.Text(Type, None) != None && player.Once("battlePass", Premium, step.Sku)) prizes.Add(step.PremiumRewards);
        }
        Letters.AddAll(player, "evs", prizes);
    }
}
