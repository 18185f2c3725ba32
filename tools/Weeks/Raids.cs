using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>The beast of the guild. Who has fought it sleeps until the next day.</summary>
internal sealed class Raids(PlayedGame game, Diary diary)
{
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static RaidsManager Beasts => RaidsManager.Instance;

    /// <summary>One battle a visit, with the best who are awake.</summary>
    public void Visit()
    {
        if (Guilds.UserGuildId.Length == 0) return;
        Guilds.raidStatus();
        game.RunUntil(static () => Guilds.IsIdle);
        if (Beasts.PendingReward is not null) Flow.addActionRaidRewardGather(collect: true, null);
        game.Settle();
        if (!diary.HasTime || Beasts.Only is not { IsOver: false, AttemptsLeft: > 0 } raid) return;
        var region = Beasts.getRegion(raid.Region)!;
        var level = region.Levels.First();
        List<string> team = [.. Team.ForBattle(Beasts.getDifficultyLevel(level.DifficultyLevels[0])!.Allies,
            creature => !raid.hasFallen(creature.ID) && region.Filter?.isValid(creature) != false).Select(static creature => creature.ID)];
        if (team.Count > 0 && IsAllowed(raid, team)) Fight(raid, level, team);
    }

    /// <summary>The server turns away who has joined a moment ago.</summary>
    private bool IsAllowed(RaidInstance raid, List<string> team)
    {
        var isAllowed = false;
        Flow.addActionRaidBattleStart(raid.RaidId, team, () => isAllowed = true, static _ => { });
        game.Settle();
        return isAllowed;
    }

    private void Fight(RaidInstance raid, DungeonContent.TLevel level, List<string> team)
    {
        var prizes = Beasts.getLadder(level.DifficultyLevels[0]).ToArray();
        var (earned, lastAt) = (0, 0);
        Beasts.resetRaidBattleStats();
        using var battle = game.BeginBattle();
        battle.Scene.RaidSyncDue += battle.Scene.syncRaid;
        battle.Watcher = scene =>
        {
            for (; earned < prizes.Length && prizes[earned].MinDamage <= Beasts.TotalDamageDealt; earned++) lastAt = scene.TurnsTaken;
        };
        battle.Scene.loadLevelRaids(level.Sku, level.DifficultyLevels[0], raid.RaidId, team, safeMode: false, new SceneSimulationData(1));
        if (!battle.Run()) throw new InvalidOperationException("A raid has no end.");
        var (won, turns) = (battle.End!.Value.Victory, battle.Scene.TurnsTaken);
        battle.Scene.Mode.Tell(battle.Scene, won);
        game.Settle();
        diary.Raids.Note(TranslationsManager.Instance.get(level.Name), Beasts.TotalDamageDealt, $"{earned} of {prizes.Length}", (double)lastAt / turns);
        diary.Fought("raid", won, turns);
    }
}
