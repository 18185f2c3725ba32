using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Dungeons;

public static class DungeonActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionDungeonSpecialStart(string difficultyLevelSku, bool retry, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonSpecialStart(difficultyLevelSku, retry, callbackWhenDone));

        public void addActionDungeonSpecialEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards,
            IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonSpecialEnd(difficultyLevelSku,
                wave, success, rewards, creatures, callbackWhenDone, killed));

        public void addActionDungeonSpecialRewards(string difficultyLevelSku, string sku, TRewardPack rewards) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonSpecialRewards(difficultyLevelSku, sku, rewards));
    }
}

public sealed class ManagerGameFlowActionGameActionDungeonSpecialStart(string difficultyLevelSku, bool retry, Action? callbackWhenDone)
    : ManagerGameFlowActionGameActionBattleStart("dungeon/special/start", E_DUNGEON_SPECIAL_START,
        "special dungeon start", SpecialDungeonManager.Instance, difficultyLevelSku, retry, callbackWhenDone)
{
    protected override JsonObject Place(string difficultyLevelSku) =>
        new() { ["dungeonLevel"] = SpecialDungeonManager.Instance.getLevelWithDifficultyLevel(difficultyLevelSku)?.Sku };
}

/// <summary>In a dungeon beside the campaign.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonSpecialEnd(string difficultyLevelSku, int wave, bool success,
    TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
    : ManagerGameFlowActionGameActionBattleEnd("dungeon/special/end", E_DUNGEON_SPECIAL_END, "special dungeon end",
        Where(difficultyLevelSku), "dungeonLevel", difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed)
{
    /// <summary>A place that has begun anew during the battle stays at its beginning.</summary>
    protected override void Unlock(string difficultyLevelSku)
    {
        var dungeons = SpecialDungeonManager.Instance;
        if (dungeons.getLevelWithDifficultyLevel(difficultyLevelSku) is not { } level) return;
        if (dungeons.getLevelIsPlayable(level)) dungeons.unlock(difficultyLevelSku);
        if (dungeons.getRegionWithLevel(level.Sku) is { } region) LeaderboardsManager.Instance.updateMe(region, level, ScreenManager.getBattleTimerInMillis());
    }

    private static TrackingStatesManager.eWhere Where(string difficultyLevelSku) =>
        SpecialDungeonManager.Instance.isToT(difficultyLevelSku) ? TrackingStatesManager.eWhere.Dungeon_ToT
        : SpecialDungeonManager.Instance.isToE(difficultyLevelSku) ? TrackingStatesManager.eWhere.Eternity_tower : TrackingStatesManager.eWhere.Dungeon;
}

/// <summary>A level has given something beside its prizes.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonSpecialRewards : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    private readonly string mRewardSku;

    public ManagerGameFlowActionGameActionDungeonSpecialRewards(string difficultyLevelSku, string sku, TRewardPack rewards)
        : base("dungeon/special/rewards", E_DUNGEON_SPECIAL_REWARDS, "special dungeon reward",
            SpecialDungeonManager.Instance.isToT(difficultyLevelSku) ? TrackingStatesManager.eWhere.Dungeon_ToT : TrackingStatesManager.eWhere.Dungeon) =>
        (mRewardSku, mRewards) = (sku, new TRewardPack(rewards));

    protected override bool IsPrecious => true;
    protected override void __applyAction() => __calculateCurrentStats();
    protected override JsonObject getData() => new() { ["rewardsSku"] = mRewardSku, ["rewards"] = Nodes() };
}
