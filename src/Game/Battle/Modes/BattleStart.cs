namespace Stonewake.Game.Battle.Modes;

/// <summary>The price is paid. The battle begins when the server has answered.</summary>
public abstract class ManagerGameFlowActionGameActionBattleStart : ManagerGameFlowActionGameAction
{
    private readonly DungeonContent mPlaces;
    private readonly string mDifficultyLevelSku;
    private readonly bool mRetry;
    private readonly double mHC = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD),
        mEnergy = PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY);

    private protected ManagerGameFlowActionGameActionBattleStart(string name, IManagerGameFlowAction.eActionType type,
        string words, DungeonContent places, string difficultyLevelSku, bool retry, Action? callbackWhenDone)
        : base(name, type, words, callbackWhenDone) => (mPlaces, mDifficultyLevelSku, mRetry) = (places, difficultyLevelSku, retry);

    public override bool SendNow => true;
    public override bool Block => true;

    /// <summary>How the server knows the place.</summary>
    protected abstract JsonObject Place(string difficultyLevelSku);

    protected override void __applyAction()
    {
        if (mPlaces.getRegionWithDifficultyLevel(mDifficultyLevelSku) is not null) MissionsManager.Instance.fightPVE(mDifficultyLevelSku);
        LevelManager.Instance.setLastPlayed(mDifficultyLevelSku);
        BattleFunnelManager.Instance.startBattle(mRetry);
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.BattlesPlayed);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "hc", mHC) && __agrees(response, "energy", mEnergy);

    protected override JsonObject getData()
    {
        var data = Place(mDifficultyLevelSku);
        data["retry"] = mRetry;
        data["energy"] = (int)mEnergy;
        return data;
    }
}
