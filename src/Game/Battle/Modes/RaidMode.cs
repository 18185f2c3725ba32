using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>Against the beast of a whole guild.</summary>
public class RaidMode(string levelSku, string difficultyLevelSku) : BattleMode(levelSku, difficultyLevelSku)
{
    private Action? paid;
    private bool isPaid;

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
        var damage = RaidsManager.Instance.TotalDamageDealt;
        if (IsRehearsal || isPaid || Scene.Current is not { } battle)
        {
            done?.Invoke();
            return;
        }
        paid = done;
        if (Told is not null) return;
        Told = report.IsVictory;
        ManagerGameFlow.getThis().addActionRaidBattleEnd(battle.RaidId, report.IsVictory,
            report.IsVictory ? Math.Max(damage, LeftAtStart(battle)) : damage, (counted, rewards) =>
        {
            (Paid, isPaid) = ((counted, rewards), true);
            paid?.Invoke();
        });
    }

    public override void Tell(Scene battle, bool isVictory) =>
        End(BattleReport.OfLost(battle, battle.SelectedAllies) with { IsVictory = isVictory }, null);

    /// <summary>Whoever puts it to bed has done all that was to do: single hits are counted without their fractions.</summary>
    private static long LeftAtStart(Scene battle) =>
        RaidsManager.Instance.Instances.GetValueOrDefault(battle.RaidId) is { } raid ? raid.TotalDamage - raid.DamageDone : 0;

    /// <summary>The damage that has counted, and what it has brought; none if the raid was over.</summary>
    public (long Damage, TRewardPack? Rewards) Paid { get; private set; }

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
