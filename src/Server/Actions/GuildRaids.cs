using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The great beasts that a guild fights. What is refused costs nothing.</summary>
internal static class GuildRaids
{
    [GameAction("raid/status")]
    public static JsonObject Status(ServerPlayer player, JsonObject arguments) => player.Halls.Own is { } own ? own.Raid.Describe() : GuildQuests.Refuse(405);

    [GameAction("raid/kickoff")]
    public static JsonObject Begin(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || player.Content.Table<RaidRegion>()[arguments.Text("raidSku")] is not { } region) return GuildQuests.Refuse(405);
        if (!own.IsLedBy(player.Uid)) return GuildQuests.Refuse(401);
        if (!own.Raid.IsOver) return GuildQuests.Refuse(409);
        if (own.Raid.IsResting) return GuildQuests.Refuse(429);
        var (orders, goods) = HallRaid.PriceOf(region);
        if (own.Json.Long("orders") < orders || Array.Exists(goods, good => player.Purse.Count(good.Good, good.Sku) < good.Amount))
            return GuildQuests.Refuse(412);
        own.AddOrders(-orders);
        foreach (var good in goods) player.Purse.Take(good.Good, good.Amount, good.Sku);
        own.Raid.Begin(region, player.UtcNow, arguments.Long("totalBossHP"));
        return new() { ["raidId"] = own.Raid.Id };
    }

    /// <summary>The leader board, and who fights now.</summary>
    [GameAction("raid/battle/progress")]
    public static JsonObject Progress(ServerPlayer player, JsonObject arguments) => Find(player, arguments)?.DescribeProgress() ?? [];

    [GameAction("raid/battle/start")]
    public static JsonObject BeginBattle(ServerPlayer player, JsonObject arguments)
    {
        if (Find(player, arguments) is not { IsOver: false } raid) return GuildQuests.Refuse(410);
        string[] team = [.. (arguments.Items("attackingCreatures") ?? []).Select(static id => id.AsText())];
        if (team.Any(id => Outings.IsOut(player, id))) return GuildQuests.Refuse(417);
        return raid.BeginBattle(team) is var error and > 0 ? GuildQuests.Refuse(error) : [];
    }

    [GameAction("raid/battle/sync")]
    public static JsonObject Report(ServerPlayer player, JsonObject arguments)
    {
        if (Find(player, arguments) is not { } raid
            || !raid.Hit(arguments.Long("damageDealt"), arguments.Long("effectiveDamageDealt"))) return GuildQuests.Refuse(410);
        raid.Remember(arguments.Int("bossWave", -1), arguments.Items("bossCooldowns"));
        Battles.Report(player, arguments);
        return raid.DescribeDamage();
    }

    [GameAction("raid/battle/escape")]
    public static JsonObject Escape(ServerPlayer player, JsonObject arguments)
    {
        if (Find(player, arguments) is not { IsFought: true } raid) return GuildQuests.Refuse(405);
        if (arguments.Flag("success"))
            raid.Escape(arguments.Text("creatureEscaped"), arguments.Number("hp"), arguments.Number("speedBar"), arguments.Items("cooldowns"));
        return [];
    }

    /// <summary>What was reported in time is paid.</summary>
    [GameAction("raid/battle/end")]
    public static JsonObject EndBattle(ServerPlayer player, JsonObject arguments)
    {
        // The prize of a battle that another raid or a new start has cut off came by letter.
        if (player.Halls.Own?.Raid is not { HasBattle: true } raid) return GuildQuests.Refuse(410);
        Claims.Open(player, "raid/battle/end", raid.EndBattle(), "rds");
        return [];
    }

    /// <summary>What waits for the player; with "collect" he takes it.</summary>
    [GameAction("raid/reward/gather")]
    public static JsonObject Gather(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own?.Raid is not { Id.Length: > 0 } raid) return GuildQuests.Refuse(405);
        if (!arguments.Flag("collect")) return raid.Offer();
        if (raid.ClaimPlace() is not { Length: > 0 } prize) return GuildQuests.Refuse(405);
        Claims.Open(player, "raid/reward/gather", prize, "rds");
        return [];
    }

    /// <summary>Here they come by letter.</summary>
    [GameAction("raid/reward/attempt")]
    public static JsonObject? ClaimForgotten(ServerPlayer player, JsonObject arguments) => null;

    private static HallRaid? Find(ServerPlayer player, JsonObject arguments) =>
        player.Halls.Own?.Raid is { Id.Length: > 0 } raid && raid.Id == arguments.Text("raidId") ? raid : null;
}
