using System.Diagnostics;
using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Actions;

/// <summary>What developers do to their own game. Only a server that was started for them knows these actions.
/// The client asks for the whole state afterwards.</summary>
internal static class Cheats
{
    public const string Prefix = "cheat/";

    private const int HighestStep = 100_000;
    private static readonly TimeSpan LongestSkip = TimeSpan.FromDays(366);

    /// <summary>Any prize formula. One with a fault gives nothing, and the reply says what is wrong.</summary>
    [GameAction("cheat/give")]
    public static JsonObject? Give(ServerPlayer player, JsonObject arguments)
    {
        var (prize, problems) = (arguments.Text("prize"), new List<string>());
        foreach (var good in PrizeFormulaParser.Parse(prize, problems.Add).OfType<SimpleReward>())
            if (good.Amount < 1) problems.Add($"\"{prize}\": amounts begin with 1");
            else if (good.Good == "creature" && player.Content.Creature(good.Sku) is null || good.Good == "rune" && player.Content.Rune(good.Sku) is null)
                problems.Add($"Nobody knows the {good.Good} {good.Sku}");
            else if (good.Good is "xpGuild" or "battleCommand" && player.Halls.Own is null) problems.Add($"Without a guild nobody can use {good.Good}");
        if (problems.Count > 0) return new() { ["problem"] = problems[0] };
        Claims.Roll(player, prize);
        // Otherwise levels rise when a battle ends.
        var (profile, levels) = (player.State("profile"), player.Content.Table<TAvatarProgressionNode>());
        for (var level = profile.Int("level", 1); level < levels.Count && profile.Number("xp") > levels[level].XPNeeded; level++)
        {
            profile["level"] = level + 1;
            if (level + 1 == levels.Count) profile["xp"] = levels[level].XPNeeded;
            Claims.Roll(player, levels[level].Rewards);
        }
        return null;
    }

    [GameAction("cheat/creature")]
    public static JsonObject? Wake(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Creature(arguments.Text("sku")) is { } creature) player.AddCreature(creature.Sku, 0);
        return null;
    }

    /// <summary>Everything before a level of the campaign is won.</summary>
    [GameAction("cheat/levels")]
    public static JsonObject? OpenLevels(ServerPlayer player, JsonObject arguments)
    {
        var levels = player.Content.Table<CampaignLevel>();
        if (levels[arguments.Text("level")] is not { } wanted) return null;
        foreach (var level in levels.TakeWhile(level => level != wanted)) player.Once("pve", "dungeonsDifficultyLevels", level.EasyLevel);
        return null;
    }

    [GameAction("cheat/stair")]
    public static JsonObject? ClimbTo(ServerPlayer player, JsonObject arguments)
    {
        var level = Math.Clamp(arguments.Int("level"), 1, HighestStep);
        player.State("pve")["currentTowerOfEternityLevel"] = level;
        return new() { ["level"] = level };
    }

    [GameAction("cheat/time")]
    public static JsonObject? SkipTime(ServerPlayer player, JsonObject arguments)
    {
        player.SkipTime(TimeSpan.FromSeconds(Math.Clamp(arguments.Int("seconds"), 0, LongestSkip.TotalSeconds)));
        return null;
    }

    [GameAction("cheat/reset")]
    public static JsonObject? BeginAgain(ServerPlayer player, JsonObject arguments)
    {
        player.BeginAgain();
        return null;
    }

    /// <summary>
    /// The whole state of any player, read from the file, and how many seconds that took. Nothing for an unknown one. Nobody's state changes.
    /// </summary>
    [GameAction("cheat/universe")]
    public static JsonObject LoadPlayer(ServerPlayer player, JsonObject arguments)
    {
        var start = Stopwatch.GetTimestamp();
        if (player.Another(arguments.Long("uid")) is not { } wanted) return [];
        var whole = WholeState.Universe(wanted, []);
        return new() { ["disk"] = Stopwatch.GetElapsedTime(start).TotalSeconds, ["universe"] = whole };
    }

    /// <summary>Seconds that were skipped when this server ran before.</summary>
    public static long SkippedBefore(Database database) =>
        database.Value("SELECT max(json ->> 'skipped') FROM document WHERE kind = 'state' AND id = 'clock'") as long? ?? 0;
}
