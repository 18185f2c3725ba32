using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Dungeons;

public static class StairActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionTheLastOneStart(string difficultyLevelSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonTheLastOneStart(difficultyLevelSku, callbackWhenDone));

        public void addActionDungeonTheLastOneEnd(string difficultyLevelSku, TRewardPack rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone)
        {
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonTheLastOneEnd(difficultyLevelSku, rewards, creatures, callbackWhenDone));
            TowerOfEternityManager.Instance.incLevel();
        }

        public void addActionTheLastOneStatus(Action<JsonObject?> callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonTheLastOneStatus(callbackWhenDone));

        public void addActionTheLastOneLeaderboard(Action<JsonObject?> callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonTheLastOneLeaderboard(callbackWhenDone));
    }
}

/// <summary>The player begins his step of the Endless Stair.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonTheLastOneStart(string difficultyLevelSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("dungeon/thelastone/start", E_DUNGEON_THE_LAST_ONE_START, "dungeon the last one start", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        BattleFunnelManager.Instance.startBattle(false);
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.BattlesPlayed);
        MissionsManager.Instance.fightPVE(difficultyLevelSku);
    }

    protected override JsonObject getData() => new() { ["level"] = TowerOfEternityManager.Instance.Current };
}

/// <summary>He has won it. The request does not say what that has brought.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonTheLastOneEnd : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    private readonly string mDifficultyLevelSku;
    private readonly IReadOnlyList<string> mCreatures;

    public ManagerGameFlowActionGameActionDungeonTheLastOneEnd(string difficultyLevelSku,
        TRewardPack rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone)
        : base("dungeon/thelastone/end", E_DUNGEON_THE_LAST_ONE_END, "dungeon the last one end",
            TrackingStatesManager.eWhere.Eternity_tower, callbackWhenDone) =>
        (mDifficultyLevelSku, mCreatures, mRewards) = (difficultyLevelSku, creatures, new TRewardPack(rewards));

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        __calculateCurrentStats();
        LevelManager.Instance.setPlayed(mDifficultyLevelSku, true);
        MissionsManager.Instance.winPVE(mDifficultyLevelSku, mCreatures.Count);
        MissionsManager.Instance.setTOELevel(TowerOfEternityManager.Instance.Current + 1);
    }

    protected override JsonObject getData()
    {
        var funnel = BattleFunnelManager.Instance;
        funnel.endBattle();
        return __addRewards(new()
        {
            ["duration"] = funnel.Time, ["time"] = ScreenManager.getBattleTimerInMillis(), ["ticket"] = funnel.BattleTicket, ["creatures"] = Texts(mCreatures)
        });
    }

    protected override void __process(JsonObject? response) => mRewards!.noteOutcome(ActionName, InboxTray.Letter.eSource.btl);
}

/// <summary>The steps around the player's own.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonTheLastOneStatus(Action<JsonObject?> callbackWhenDone)
    : ManagerGameFlowActionGameAction("dungeon/thelastone/status", E_DUNGEON_THE_LAST_ONE_STATUS, "dungeon the last one status")
{
    public override bool SendNow => true;
    public override bool Block => true;
    protected override void __process(JsonObject? response) => callbackWhenDone(response);
}

/// <summary>Who has climbed highest.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonTheLastOneLeaderboard(Action<JsonObject?> callbackWhenDone)
    : ManagerGameFlowActionGameAction("dungeon/thelastone/leaderboard", E_DUNGEON_THE_LAST_ONE_LEADERBOARD, "dungeon the last one leaderboard")
{
    protected override void __process(JsonObject? response) => callbackWhenDone(response);
}
