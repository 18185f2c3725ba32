using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Dungeons beside the campaign.</summary>
internal static class Dungeons
{
    /// <summary>The client names the level here, not its difficulty. Nobody fights where it is closed, and who is heard too late learns it at once.</summary>
    [GameAction("dungeon/special/start")]
    public static JsonObject? SpecialStart(ServerPlayer player, JsonObject arguments)
    {
        Calendar.Begin(player);
        if (player.Content.Table<SpecialLevel>()[arguments.Text("dungeonLevel")] is { } level
            && RegionOf(player, level) is { InGame: true, Enabled: true } region && IsOpen(player, region, level, arguments.Flag("retry")))
            Battles.Begin(player, arguments, player.Content.Table<SpecialFight>()[level.DifficultyLevel], level.DifficultyLevel);
        else throw new NotCoveredException($"{arguments.Text("dungeonLevel")} is closed.");
        return null;
    }

    /// <summary>
    /// In a dungeon beside the campaign. If it has begun anew during the battle, the prize is the player's all the same, but the way there is not.
    /// </summary>
    [GameAction("dungeon/special/end")]
    public static JsonObject? SpecialEnd(ServerPlayer player, JsonObject arguments)
    {
        Calendar.Begin(player);
        var sku = arguments.Text("dungeonLevel");
        var success = Battles.End(player, arguments, player.Content.Table<SpecialFight>()[sku], sku, "specialDungeonsLevels");
        if (success) Boards.Note(player, sku, arguments.Int("time"));
        if (success && player.Counting.Place(sku) is { } place && LevelOf(player, sku) is { } level
            && RegionOf(player, level) is { } region && IsReached(player, region, level)) player.Counting.Completed(place);
        return null;
    }

    /// <summary>What a level has beside its prizes, as often as it has it in a month.</summary>
    [GameAction("dungeon/special/rewards")]
    public static JsonObject? SpecialRewards(ServerPlayer player, JsonObject arguments)
    {
        // Who was out of luck can try again.
        if (arguments.Items("rewards") is not { Count: > 0 } || player.Content.Table<TSpecialReward>()[arguments.Text("rewardsSku")] is not { } prize || player.Counting.Place(prize.DifficultyLevel) is not { } place)
            return null;
        var progress = player.State("monthlyMissions");
        var tree = progress.EnsureMembers("progress");
        // A month that has ended during the battle takes the way there, but not the prize.
        if (LevelOf(player, prize.DifficultyLevel) is not { } level
            || !IsWon(player, RegionOf(player, level)!, level) && player.State("battle").Text(Battles.Victory) != prize.DifficultyLevel
            || Progress.getAmount(tree, "obtainReward", "pve", place.Type, place.Region, prize.Sku) >= prize.TimeGiven) return null;
        new Progress("obtainReward", "pve", place.Type, place.Region, prize.Sku).AddTo(tree);
        player.Grant(arguments.Items("rewards"), place);
        // The level remembers who went there.
        foreach (var part in arguments.Items("rewards") ?? [])
            if (part.Text("type").StartsWith("creaturePart", StringComparison.Ordinal))
                new Progress(part.Int("quantity", 1), false, "obtainCreaturePart", "pve", place.Type, place.Region, prize.DifficultyLevel, part.Text("type"))
                    .AddTo(tree);
        return null;
    }

    /// <param name="isBegun">Who goes on where he has lost was there in time.</param>
    private static bool IsOpen(ServerPlayer player, SpecialRegion region, SpecialLevel level, bool isBegun) =>
        (isBegun || region.Hours.IsOpen(player.UtcNow)) && IsReached(player, region, level) && !(region.IsWonOnce && IsWon(player, region, level));

    /// <summary>After the level before it.</summary>
    private static bool IsReached(ServerPlayer player, SpecialRegion region, SpecialLevel level) =>
        player.Content.Table<SpecialLevel>()[level.Prev] is not { } before || IsWon(player, region, before);

    private static bool IsWon(ServerPlayer player, SpecialRegion region, SpecialLevel level)
    {
        if (region.Memory == "") return player.List("pve", "specialDungeonsLevels").Any(won => won.AsText() == level.DifficultyLevel);
        var won = player.State(region.Memory).At("progress").At("completeDungeon").At("pve").At("specialDungeon").At(region.Sku);
        return player.Content.Table<SpecialLevel>().Where(other => other.Region == region.Sku)
            .SkipWhile(other => other != level)
            .Any(passed => won.Has(passed.DifficultyLevel));
    }

    private static SpecialLevel? LevelOf(ServerPlayer player, string difficultyLevel) =>
        player.Content.Table<SpecialLevel>().FirstOrDefault(level => level.DifficultyLevel == difficultyLevel);

    private static SpecialRegion? RegionOf(ServerPlayer player, SpecialLevel level) => player.Content.Table<SpecialRegion>()[level.Region];
}
