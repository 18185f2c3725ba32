using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>Against the game itself, for prizes.</summary>
public abstract class DungeonMode(string levelSku, string difficultyLevelSku) : BattleMode(levelSku, difficultyLevelSku)
{
    protected DungeonContent.TRegion? Region => Content?.getRegionWithLevel(LevelSku);

    public override bool HasTimer => true;
    public override bool PaysAtOnce => true;

    public override void CountKill(string sku)
    {
        if (Region is not { } region) return;
        MissionsManager.Instance.killCreaturesPVE(sku, region.Sku);
        MissionsManager.Instance.killCreatureDungeon(sku, DifficultyLevelSku);
    }
}

/// <summary>The campaign.</summary>
public sealed class CampaignMode(string levelSku, string difficultyLevelSku) : DungeonMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_SHATTERED_ISLANDS;
    public override DungeonContent Content => LevelManager.Instance;
    public override int AuraLocation => SceneAurasManager.LOCATION_PVE;
    public override bool HasSecondTry => Region is { } region && region.Retry != false;
    public override bool LeavesGoods => true;
    public override bool BossGuardsTrunk => true;
    public override TPlace? Home => Region is { } region ? new(E_MAP_DETAIL, region.Sku) : null;

    public override void Begin(bool retry, Action? begun) =>
        ManagerGameFlow.getThis().addActionDungeonStart(DifficultyLevelSku, retry, LevelManager.HasValidTutorial(DifficultyLevelSku), begun);

    public override void End(BattleReport report, Action? done) =>
        ManagerGameFlow.getThis().addActionDungeonEnd(DifficultyLevelSku, report.Wave, report.IsVictory, report.Rewards, report.Team, done, report.Killed);
}

/// <summary>A dungeon beside the campaign.</summary>
public class SpecialDungeonMode(string levelSku, string difficultyLevelSku) : DungeonMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_SPECIAL_DUNGEONS;
    public override DungeonContent Content => SpecialDungeonManager.Instance;
    public override int AuraLocation => SceneAurasManager.LOCATION_SPECIAL_DUNGEONS;
    public override bool HasSecondTry => Region is { Retry: true };
    public override (int Boss, int Others) ShownSpells => (5, 4);

    /// <summary>Dungeons that are shown together have one page.</summary>
    public override TPlace? Home =>
        Region is { } region ? new(E_SD_MAP_DETAIL, region.Group.Length > 0 ? region.Group : region.Sku, region.PrefabDetail) : null;

    public override void Begin(bool retry, Action? begun) => ManagerGameFlow.getThis().addActionDungeonSpecialStart(DifficultyLevelSku, retry, begun);

    /// <summary>What a level has beside its prizes belongs to the same loot.</summary>
    public override void End(BattleReport report, Action? done) =>
        ManagerGameFlow.getThis().addActionDungeonSpecialEnd(DifficultyLevelSku, report.Wave, report.IsVictory, report.Rewards, report.Team, () =>
        {
            if (report is { IsVictory: true, Rewards: { } loot })
                foreach (var prize in RewardsManager.Instance.getRewardsList(DifficultyLevelSku).ToArray())
                {
                    var found = RewardsManager.Instance.collect(prize);
                    ManagerGameFlow.getThis().addActionDungeonSpecialRewards(DifficultyLevelSku, prize.Sku, found);
                    loot.join(found);
                }
            done?.Invoke();
        }, report.Killed);

    /// <summary>Some are fought in one go.</summary>
    public override Scene.TEnd AfterDefeat(Scene battle, bool isError)
    {
        var dungeons = SpecialDungeonManager.Instance;
        return dungeons.isToT(DifficultyLevelSku) || dungeons.isHeroic(DifficultyLevelSku)
            || dungeons.isExclusive(DifficultyLevelSku) || dungeons.isAmber(DifficultyLevelSku)
            ? new(false, E_FAILURE_NAV, battle.TeamText) : base.AfterDefeat(battle, isError);
    }
}

public sealed class TwinTowersMode(string levelSku, string difficultyLevelSku) : SpecialDungeonMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_TOWER_OF_TRIALS;
    public override int AuraLocation => SceneAurasManager.LOCATION_TOT;
    public override (int Boss, int Others) ShownSpells => (5, 0);
    public override bool CanHideHeader => false;
}

/// <summary>Goes up and up. The server hears of victories only, and of who has fallen.</summary>
public sealed class EndlessStairMode(string levelSku, string difficultyLevelSku) : SpecialDungeonMode(levelSku, difficultyLevelSku)
{
    private readonly int level = TowerOfEternityManager.Instance.getStep(levelSku);

    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_TOWER_OF_ETERNITY;
    public override int AuraLocation => SceneAurasManager.LOCATION_TOE;
    public override (int Boss, int Others) ShownSpells => (5, 0);
    public override bool HasTimer => false;
    public override bool CanHideHeader => false;
    public override bool IsEndless => true;

    /// <summary>A victory raises the next one.</summary>
    public override int LevelNumber => level;
    public override string Title => TranslationsManager.Instance.get("TID_STAIR_STEP_NUMBER", [LevelNumber.ToString(System.Globalization.CultureInfo.InvariantCulture)]);

    public override void Begin(bool retry, Action? begun) => ManagerGameFlow.getThis().addActionTheLastOneStart(DifficultyLevelSku, begun);

    public override void End(BattleReport report, Action? done)
    {
        ManagerGameFlow.getThis().TellFallen(report.Killed);
        if (report is { IsVictory: true, Rewards: { } loot })
            ManagerGameFlow.getThis().addActionDungeonTheLastOneEnd(DifficultyLevelSku, loot, report.Team, done);
        else done?.Invoke();
    }

    /// <summary>Every other floor looks different.</summary>
    public override (string File, string Camera) Stage(DungeonContent.TLevel place) =>
        LevelNumber % 2 == 1 ? ("TowerEternity_02", "Camera_02") : base.Stage(place);

    /// <summary>Nobody can outrun a whole team here.</summary>
    public override void Prepare(Creature enemy) => enemy.CapStatMultiplier(CreatureData.eStatType.speed, TowerOfEternityManager.Instance.MaxCreatureSpeed);
}
