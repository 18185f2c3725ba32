using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Actions;

/// <summary>How a battle against the game begins and ends, wherever it is.</summary>
internal static class Battles
{
    /// <summary>What the avatar gets of the experience of one creature.</summary>
    private const double AvatarShare = 0.3;

    private const int MostPickups = 2;

    /// <summary>The price that comes back if the program ends, what the player had before it, and the price that is still to be counted.</summary>
    private const string Paid = "paid", Had = "had", Uncounted = "uncounted";

    /// <summary>The level in which the last battle was won.</summary>
    public const string Victory = "victory";

    /// <summary>How many of the fallen are counted.</summary>
    private const string Killed = "killed";

    private static readonly string[] Reported = ["duration", "time", "durationChecksum", "battleChecksum", "raidChecksum", "battleStats"];

    /// <param name="tellsDefeat">Where only victories are told, nobody knows which battle ended with the program.</param>
    public static void Begin(ServerPlayer player, JsonObject arguments, Fight? dungeon, string difficultyLevel, bool tellsDefeat = true)
    {
        var battle = player.State("battle");
        Count(player, battle);
        battle["level"] = difficultyLevel;
        // What lies there may reach the player when the next battle has begun.
        battle["pickups"] = Math.Min(battle.Int("pickups") + 1, MostPickups);
        battle.Remove(Killed);
        var isRetry = arguments.Flag("retry");
        var price = isRetry ? "hc:" + Text(player.Content.Table<Prices>().FirstOrDefault()?.HcLevelRetry ?? 0) : dungeon?.Price ?? "";
        battle[Had] = new JsonObject(ServerContent.Goods(price).Select(good => KeyValuePair.Create<string, JsonNode?>(good.Good, player.Purse.Count(good.Good))));
        player.Purse.Pay(price);
        battle[Paid] = tellsDefeat ? price : "";
        battle[Uncounted] = isRetry ? "" : price;
        if (!tellsDefeat) Count(player, battle);
    }

    /// <summary>The running battle counts as fought and paid for.</summary>
    public static void CountPrice(ServerPlayer player) => Count(player, player.State("battle"));

    /// <summary>A battle counts as fought and paid for when its price can't come back any more.</summary>
    private static void Count(ServerPlayer player, JsonObject battle)
    {
        if (!battle.Remove(Uncounted, out var price) || player.Counting.Place(battle.Text("level")) is not { } place) return;
        foreach (var good in ServerContent.Goods(price.AsText()))
            player.Counting.Add(MissionCounters.incByDungeon_PVE_SpendCurrencyDungeon(place, good.Good, (int)good.Amount));
        player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("fight", place));
    }

    /// <summary>All who have fallen in the running battle, the first one first. Each counts once.</summary>
    [GameAction("local/battle/killed")]
    public static JsonObject? CountKilled(ServerPlayer player, JsonObject arguments)
    {
        var battle = player.State("battle");
        if (arguments.Items("killed") is not { } killed || player.Counting.Place(battle.Text("level")) is not { } place) return null;
        player.Counting.Killed([.. killed.Skip(battle.Int(Killed)).Select(static enemy => enemy?.DeepClone())], place);
        battle[Killed] = killed.Count;
        return null;
    }

    /// <summary>Whoever comes back from a battle that ended with the program has its price again.</summary>
    public static void Settle(ServerPlayer player)
    {
        var battle = player.State("battle");
        foreach (var good in ServerContent.Goods(battle.Text(Paid)))
        {
            // What has come back with time meanwhile would not have come without the price.
            var (held, cap) = (player.Purse.Count(good.Good, good.Sku), player.Regeneration.Cap(good.Good));
            var room = cap > 0 ? Math.Max(cap, battle.Members(Had).Number(good.Good)) - held : good.Amount;
            player.Purse.Add(good.Good, Math.Clamp(room, 0, good.Amount), good.Sku);
        }
        battle.Remove(Paid);
        battle.Remove(Uncounted);
    }

    /// <summary>The team has fallen, but the player may still try again.</summary>
    [GameAction("local/battle/fallen")]
    public static JsonObject? Fall(ServerPlayer player, JsonObject arguments)
    {
        var battle = player.State("battle");
        Count(player, battle);
        battle.Remove(Paid);
        return null;
    }

    /// <summary>A battle brings something only once, and only if it has begun.</summary>
    /// <param name="won">Where the player's state lists what is won.</param>
    /// <returns>True if it was won.</returns>
    public static bool End(ServerPlayer player, JsonObject arguments, Fight? dungeon, string difficultyLevel, string won)
    {
        var running = player.State("battle");
        var counts = running.Text("level") == difficultyLevel && difficultyLevel.Length > 0;
        if (!counts && arguments.Items("rewards") is { Count: > 0 }) throw new NotCoveredException($"No battle has begun in {difficultyLevel}.");
        Count(player, running);
        if (counts) CountKilled(player, arguments);
        running.Remove("level");
        running.Remove(Paid);
        var success = counts && arguments.Flag("success");
        running[Victory] = success ? difficultyLevel : "";
        var place = player.Counting.Place(difficultyLevel);
        Report(player, arguments);
        if (counts && arguments.Items("rewards") is { } rewards)
        {
            player.Grant(rewards, place);
            GiveXP(player, arguments.Items("creatures") ?? [],
                rewards.Where(static reward => reward.Text("type") == "xp").Sum(static reward => (long)Math.Max(0, reward.Int("quantity"))));
            player.Grant([AvatarXP(player, dungeon?.Rewards ?? "", success ? PrizePurpose.Victory : PrizePurpose.Wave, arguments.Int("wave"))], place);
        }
        if (success && dungeon is not null) Won(player, dungeon.Sku, won);
        Count(player, place, success, arguments.Items("creatures")?.Count ?? 0);
        return success;
    }

    /// <summary>Keeps what the game says of its last battle.</summary>
    public static void Report(ServerPlayer player, JsonObject arguments)
    {
        var report = player.State("lastBattle");
        foreach (var key in Reported) report[key] = arguments[key]?.DeepClone();
    }

    /// <summary>Each battle has one thing to pick up, and it is always the same.</summary>
    [GameAction("local/pickup")]
    public static JsonObject? PickUp(ServerPlayer player, JsonObject arguments)
    {
        var battle = player.State("battle");
        if (battle.Int("pickups") > 0 && arguments.Text("type") == Pickup.Good && arguments.Int("quantity") == Pickup.Amount)
        {
            battle["pickups"] = battle.Int("pickups") - 1;
            player.Purse.Add(Pickup.Good, Pickup.Amount);
        }
        return player.Purse.Balances();
    }

    /// <summary>Shared among the creatures; the avatar gets something beside.</summary>
    public static void GiveXP(ServerPlayer player, JsonArray creatures, long xp)
    {
        if (creatures.Count == 0) return;
        var share = xp / creatures.Count;
        foreach (var id in creatures)
            if (player.Creature(id.AsText()) is { } creature) Altar.AddXP(player, creature, share);
        player.AddAvatarXP((long)(share * AvatarShare));
    }

    public static JsonObject AvatarXP(ServerPlayer player, string formula, PrizePurpose purpose, int wave, int times = 1)
    {
        var prizes = new PrizeEvaluation(new ServerDice(player.Content), purpose, wave).Evaluate(formula);
        return new() { ["type"] = "xpAvatar", ["quantity"] = times * prizes.Where(static prize => prize.Good == "xpAvatar").Sum(static prize => prize.Amount) };
    }

    public static void Count(ServerPlayer player, BattlePlace? battle, bool success, int creatures)
    {
        if (battle is not { } place) return;
        var pve = player.State("pve");
        var streaks = pve.EnsureMembers("currentWinStreak");
        if (!success)
        {
            streaks.Members(place.Type)?.Remove(place.Region);
            player.Halls.Count(MissionCounters.setPVERegionNode("winStreak", place, 0), restarts: true);
            return;
        }
        new Progress(place.Type, place.Region).AddTo(streaks);
        player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("win", place));
        player.Counting.Add(MissionCounters.setPVERegionNode("winStreak", place, Progress.getAmount(streaks, place.Type, place.Region)));
        player.Counting.Add(MissionCounters.incWinWithXCreaturesPVENode(place, creatures));
    }

    private static void Won(ServerPlayer player, string sku, string list)
    {
        var won = player.List("pve", list);
        if (!won.Any(level => level.AsText() == sku)) won.Add(sku);
    }
}
