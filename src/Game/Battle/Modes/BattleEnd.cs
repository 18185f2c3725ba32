namespace Stonewake.Game.Battle.Modes;

/// <summary>A battle was won, lost or left.</summary>
/// <param name="rewards">None after a battle that was left or is fought again.</param>
/// <param name="creatures">Ids of the player's team.</param>
/// <param name="killed">Skus of the enemies.</param>
public abstract class ManagerGameFlowActionGameActionBattleEnd : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    private readonly string mLevelKey, mDifficultyLevelSku;
    private readonly int mCurrentWave;
    private readonly bool mSuccess;
    private readonly IReadOnlyList<string> mCreatures, mKilledCreatures;

    private protected ManagerGameFlowActionGameActionBattleEnd(string name,
        IManagerGameFlowAction.eActionType type, string words, TrackingStatesManager.eWhere where, string levelKey,
        string difficultyLevelSku, int wave, bool success, TRewardPack? rewards,
        IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
        : base(name, type, words, where, callbackWhenDone)
    {
        (mLevelKey, mDifficultyLevelSku, mCurrentWave, mSuccess, mCreatures, mKilledCreatures) = (levelKey,
            difficultyLevelSku, wave, success, creatures, killed);
        if (rewards is null) return;
        // Joined in the caller's pack too: it holds the same rewards, and would show twice what went into another one.
        rewards.joinRewards();
        rewards.separateRewards();
        mRewards = new TRewardPack(rewards);
    }

    protected override int OwnCreatures => mCreatures.Count;
    protected override bool IsPrecious => true;

    /// <summary>Opens what comes after the difficulty level.</summary>
    protected abstract void Unlock(string difficultyLevelSku);

    /// <summary>What only this kind of place tells.</summary>
    protected virtual void AddDetails(JsonObject data) { }

    protected override void __applyAction()
    {
        __calculateCurrentStats();
        if (mSuccess)
        {
            MissionsManager.Instance.winPVE(mDifficultyLevelSku, mCreatures.Count);
            Unlock(mDifficultyLevelSku);
            MissionsManager.Instance.checkMissions(true);
        }
        else MissionsManager.Instance.looseStreakPVE(mDifficultyLevelSku);
    }

    protected override JsonObject getData()
    {
        var data = new JsonObject { [mLevelKey] = mDifficultyLevelSku, ["success"] = mSuccess };
        if (mRewards is not null) data["rewards"] = Nodes();
        data["creatures"] = Texts(mCreatures);
        data["debug"] = RandomMD5.Instance.DebugRollsJSON;
        AddDetails(data);
        data["killed"] = Texts(mKilledCreatures);
        var funnel = BattleFunnelManager.Instance;
        funnel.endBattle();
        data["duration"] = funnel.Time;
        data["time"] = ScreenManager.getBattleTimerInMillis();
        data["durationChecksum"] = funnel.Encrypt;
        data["wave"] = mCurrentWave;
        data["battleChecksum"] = funnel.getBattleChecksum(mCreatures,
            mSuccess ? BattleFunnelManager.eBattleResult.WIN : BattleFunnelManager.eBattleResult.LOSE, isPVP: false);
        data["battleStats"] = funnel.getBattleStats();
        return __addRewards(data);
    }
}

/// <summary>The team has fallen where another try is offered: from now on the price of the battle doesn't come back with the next start.</summary>
public sealed class ManagerGameFlowActionGameActionBattleFallen()
    : ManagerGameFlowActionGameAction("local/battle/fallen", IManagerGameFlowAction.eActionType.E_NOOP, "lose a wave that can be tried again")
{
    protected override bool IsPrecious => true;
}

/// <summary>Who has fallen so far.</summary>
public sealed class ManagerGameFlowActionGameActionBattleKilled(IEnumerable<string> killed)
    : ManagerGameFlowActionGameAction("local/battle/killed", IManagerGameFlowAction.eActionType.E_NOOP, "count who has fallen")
{
    private readonly JsonArray killed = new([.. killed.Select(static sku => JsonValue.Create(sku))]);

    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["killed"] = killed };
}
