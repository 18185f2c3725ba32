using System.Text.Json.Nodes;
using Stonewake.Rules.City;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The buildings of the town.</summary>
internal static class City
{
    [GameAction("currency/sc")]
    public static JsonObject? CollectSoft(ServerPlayer player, JsonObject arguments) => Collect(player, "sc");

    [GameAction("currency/hc")]
    public static JsonObject? CollectHard(ServerPlayer player, JsonObject arguments) => Collect(player, "hc");

    /// <summary>Milliseconds until the building that makes it has no more room.</summary>
    public static long FullIn(ServerPlayer player, string good) =>
        SourceOf(player, good) is { CurrencyPerSecond: > 0 } source
            ? Math.Max(0, Since(player, good) + (long)(source.Max / source.CurrencyPerSecond * 1000) - player.Now)
            : 0;

    /// <summary>The game counts on a full building. Whoever comes too early gets what is there.</summary>
    private static JsonObject? Collect(ServerPlayer player, string good)
    {
        if (SourceOf(player, good) is { CurrencyPerSecond: > 0 } source)
            player.Purse.Add(good,
                FullIn(player, good) == 0 ? source.Max : Math.Floor((player.Now - Since(player, good)) / 1000.0 * source.CurrencyPerSecond));
        player.State("buildings")[good] = player.Now;
        return new() { [good] = player.Purse.Count(good) };
    }

    /// <summary>It begins with the first question.</summary>
    private static long Since(ServerPlayer player, string good)
    {
        var state = player.State("buildings");
        if (!state.Has(good) || state.Long(good) > player.Now) state[good] = player.Now;
        return state.Long(good);
    }

    private static Source? SourceOf(ServerPlayer player, string good) => player.Content.Table<TProfile>().FirstOrDefault() is not { } own ? null
        : good == "hc" ? player.Content.Table<StarCellar>()[own.HcRate] : player.Content.Table<ClinkMill>()[own.ScRate];
}

/// <summary>The team that the town has sent out. What it brings is paid once, when the time is over.</summary>
internal static class Outings
{
    [GameAction("local/quest/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        var team = arguments.Items("creatures")?.Select(static id => id.AsText()).Distinct().ToArray() ?? [];
        var outing = player.State("outing");
        if (Running(player) is null && player.Content.Table<TMission>()[arguments.Text("mission")] is { } mission && team.Length == TMission.TeamSize
            && team.All(id => player.Documents.Find("creature", id) is not null && !Whereabouts.IsAway(player, id)))
        {
            outing["mission"] = mission.Sku;
            outing["team"] = new JsonArray([.. team.Select(static id => JsonValue.Create(id))]);
            outing["home"] = player.Now + mission.Seconds * 1000L;
        }
        return Status(player);
    }

    [GameAction("local/quest/end")]
    public static JsonObject End(ServerPlayer player, JsonObject arguments)
    {
        var outing = player.State("outing");
        if (outing.Has("mission") && Left(player, outing) == 0)
        {
            foreach (var (good, amount) in player.Content.Table<TMission>()[outing.Text("mission")]?.Loot ?? [])
            {
                player.Purse.Add(good, amount);
                player.Counting.Obtained(good, "", amount);
            }
            outing.Clear();
        }
        return player.Purse.Balances();
    }

    public static bool IsOut(ServerPlayer player, string creature) =>
        Running(player) is { } outing && outing.Items("team")?.Any(id => id.AsText() == creature) == true && Left(player, outing) > 0;

    public static JsonObject? Status(ServerPlayer player)
    {
        if (Running(player) is not { } outing) return null;
        return new() { ["mission"] = outing.Text("mission"), ["team"] = outing.At("team")?.DeepClone(), ["remaining"] = Left(player, outing) };
    }

    /// <summary>None if newer content no longer knows where they went: then they are free.</summary>
    private static JsonObject? Running(ServerPlayer player) =>
        player.Content.Table<TMission>()[player.Documents.Find("state", "outing").Text("mission")] is null ? null : player.State("outing");

    private static long Left(ServerPlayer player, JsonObject outing) =>
        Calendar.Left(outing, "home", player, player.Content.Table<TMission>()[outing.Text("mission")]?.Seconds / 86400.0 ?? 1);
}

/// <summary>Goods that gather while nobody plays. They begin with the first question.</summary>
internal static class IdleRewards
{
    private const string Finds = "finds";

    [GameAction("afkrewards/status")]
    public static JsonObject? Status(ServerPlayer player, JsonObject arguments)
    {
        var state = player.State("idle");
        if (!state.Has("lastCollect") || state.Long("lastCollect") > player.Now) state["lastCollect"] = player.Now;
        return new() { ["rewards"] = new JsonObject { ["lastCollect"] = state.Long("lastCollect") } };
    }

    /// <summary>Grants what has gathered. The parts of a whole one stay for the next time.</summary>
    [GameAction("afkrewards/collect")]
    public static JsonObject Collect(ServerPlayer player, JsonObject arguments)
    {
        Status(player, arguments);
        var state = player.State("idle");
        var seconds = Math.Min(IdleIncome.MostSeconds, (player.Now - state.Long("lastCollect")) / 1000.0);
        state["lastCollect"] = player.Now;
        var level = player.Level;
        JsonArray goods = [], runes = [], creatures = [];

        foreach (var (good, perSecond) in IdleIncome.Of(player.Content.Table<IdleIncome>(), level)?.Rates ?? new Dictionary<string, double>())
            if (Whole(good, seconds * perSecond) is > 0 and var amount) Give(good, "", amount);
        for (var finds = Whole(Finds, seconds / IdleIncome.SecondsToFind); finds > 0; finds--)
            foreach (var prize in new PrizeEvaluation(new ServerDice(player.Content), PrizePurpose.Default)
                .Evaluate(IdleIncome.Of(player.Content.Table<IdleSurprise>(), level)?.CurrenciesProbability ?? "", player.Log))
                Give(prize.Good, prize.Sku, prize.Amount);
        return new() { ["deltaCurrencies"] = goods, ["newRunes"] = runes, ["newCreatures"] = creatures };

        int Whole(string good, double more)
        {
            var all = state.Number(good) + more;
            var whole = (int)(all + 1e-6);
            state[good] = Math.Max(0, all - whole);
            return whole;
        }

        void Give(string good, string sku, int amount)
        {
            if (good == "rune" && player.Content.Rune(sku) is not null)
            {
                player.Counting.Obtained(good, sku, 1);
                var id = player.AddRune(sku, 0, null, null);
                runes.Add(player.Rune(id)!.DeepClone());
            }
            else if (good == "creature")
            {
                player.Counting.Obtained(good, sku, 1);
                creatures.Add((JsonNode)new JsonObject { ["id"] = player.AddCreature(sku, 0), ["sku"] = sku });
            }
            else
            {
                player.Grant([new JsonObject { ["type"] = good, ["sku"] = sku, ["quantity"] = amount }]);
                goods.Add((JsonNode)new JsonObject { ["type"] = good, ["sku"] = sku, ["amount"] = amount });
            }
        }
    }
}
