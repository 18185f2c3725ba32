using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>Against the team that another player has left.</summary>
public class ArenaMode() : BattleMode(PVPManager.LEVEL_SKU, PVPManager.DIFFICULTY_LEVEL_SKU)
{
    private TContestLoot? loot;
    private Action<TContestLoot>? paid;

    public override Scene.eGameMode Kind => Scene.eGameMode.PVP;
    public override int AuraLocation => SceneAurasManager.LOCATION_PVP;
    public override bool RemembersAutoMode => false;
    public override eHeader Header => eHeader.E_OPPONENT;
    public override TrackingStatesManager.eBattleType TrackedAs => TrackingStatesManager.eBattleType.E_PVP;
    public override TPlace? Home => new(E_ARENA, "");

    public override void CountKill(string sku) => MissionsManager.Instance.killCreaturesPVP(sku);

    /// <summary>Once, whoever asks first.</summary>
    public override void Tell(Scene battle, bool isVictory)
    {
        if (IsRehearsal || Told is not null) return;
        Told = isVictory;
        ManagerGameFlow.getThis().endContest(isVictory, battle, brought =>
        {
            loot = brought;
            paid?.Invoke(brought);
        });
    }

    /// <summary>Hears what the contest has brought as soon as the server has answered.</summary>
    public void WhenPaid(Action<TContestLoot> show)
    {
        paid = show;
        if (loot is { } brought) show(brought);
    }

    /// <summary>Who gives up has lost, and need not wait for what that brings.</summary>
    public override void Flee(Scene battle, Action left)
    {
        Tell(battle, isVictory: false);
        left();
    }

    public override Scene.TEnd AfterVictory(Scene battle) => new(true, E_VICTORY, "");
    public override Scene.TEnd AfterDefeat(Scene battle, bool isError) => new(false, E_FAILURE, "");

    public override TPlace Result(Scene battle, bool isVictory, string parameter) =>
        isVictory ? new(E_VICTORY, "VictoryLootPVP") : new(E_FAILURE, "DefeatLootPVP");
}

/// <summary>Against the player's own defence.</summary>
public sealed class DefenceTestMode : ArenaMode
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVP_TEST_DEFENSE;
    public override bool IsRehearsal => true;
    public override eHeader Header => eHeader.E_OWN_DEFENCE;

    public override void CountKill(string sku) { }
}
