using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>Against the beast of a whole guild.</summary>
public class RaidMode(string levelSku, string difficultyLevelSku) : BattleMode(levelSku, difficultyLevelSku)
{
    private Action? told;
    private bool hasAnswered;

    private static RaidsManager Raids => RaidsManager.Instance;

    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_RAID;
    public override DungeonContent Content => RaidsManager.Instance;
    public override int AuraLocation => SceneAurasManager.LOCATION_RAIDS;
    public override bool RemembersAutoMode => false;
    public override (int Boss, int Others) ShownSpells => (5, 0);
    public override TrackingStatesManager.eBattleType TrackedAs => TrackingStatesManager.eBattleType.E_RAIDS;
    public override TPlace? Home => new(E_GUILDS_MAIN, "E_RAIDS");

    /// <summary>What was done to the beast counts in a defeat as well. The server hears of it once, whoever asks first.</summary>
    public override void End(BattleReport report, Action? done)
    {
        if (IsRehearsal || hasAnswered || Scene.Current is not { } battle)
        {
            done?.Invoke();
            return;
        }
        told = done;
        if (Told is not null) return;
        Told = report.IsVictory;
        var flow = ManagerGameFlow.getThis();
        flow.addActionRaidBattleSync(endBattle: true, sendNow: true, null, null);
        if (report.IsVictory && Raids.getRaidInstanceByRaidId(battle.RaidId) is { } raid) raid.FinishedAt = TimeUtils.Now;
        flow.addActionRaidBattleEnd(report.IsVictory, () =>
        {
            // What the server has accepted, which may be less than what was done.
            (Rewards, hasAnswered) = (Raids.getRewardForDifficultyLevelSkuAndDamage(DifficultyLevelSku, Raids.DeltaDamageInCurrentWave), true);
            if (Rewards is not null) RaidsManager.Collect(Rewards, "raid/battle/end");
            told?.Invoke();
        });
    }

    public override void Tell(Scene battle, bool isVictory) =>
        End(BattleReport.OfLost(battle, battle.SelectedAllies) with { IsVictory = isVictory }, null);

    /// <summary>What the damage has brought, wherever the player is when the server has answered. None below the first step.</summary>
    public TRewardPack? Rewards { get; private set; }

    public override Scene.TEnd AfterDefeat(Scene battle, bool isError) => new(false, E_FAILURE, isError.ToString());

    public override TPlace Result(Scene battle, bool isVictory, string parameter) =>
        isVictory ? new(E_VICTORY, "VictoryRaid", "success:true") : new(E_FAILURE, "DefeatRaid", "success:false;error:" + parameter);
}

/// <summary>The beast remembers nothing of it.</summary>
public sealed class RaidRehearsalMode(string levelSku, string difficultyLevelSku) : RaidMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_RAID_TEST;
    public override bool IsRehearsal => true;
}
