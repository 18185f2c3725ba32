using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Campaign;

public static class CampaignActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionDungeonStart(string difficultyLevelSku, bool retry, bool isTutorial, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonStart(difficultyLevelSku, retry, isTutorial, callbackWhenDone));

        public void addActionDungeonEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards,
            IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonEnd(difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed));

        public void addActionDungeonEnd(string difficultyLevelSku, int wave, bool success,
            IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) =>
            flow.addActionDungeonEnd(difficultyLevelSku, wave, success, null, creatures, callbackWhenDone, killed);

        public void addActionDungeonInstant(string difficultyLevelSku, int ticketsUsed,
            ref TRewardPack rewards, IReadOnlyList<string>? creatures, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonInstant(difficultyLevelSku, ticketsUsed, ref rewards, creatures, callbackWhenDone));

        public void addActionDungeonUnlockTickets(string difficulty, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDungeonUnlockTickets(difficulty, callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionDungeonStart(string difficultyLevelSku, bool retry, bool isTutorial, Action? callbackWhenDone)
    : ManagerGameFlowActionGameActionBattleStart("dungeon/start", E_DUNGEON_START,
        "dungeon start", LevelManager.Instance, difficultyLevelSku, retry, callbackWhenDone)
{
    protected override JsonObject Place(string difficultyLevelSku) =>
        new() { ["dungeonDifficultyLevel"] = difficultyLevelSku, ["isTutorial"] = isTutorial, ["attackingCreatures"] = null };
}

/// <summary>In the campaign.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonEnd(string difficultyLevelSku, int wave, bool success,
    TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
    : ManagerGameFlowActionGameActionBattleEnd("dungeon/end", E_DUNGEON_END, "dungeon end", TrackingStatesManager.eWhere.Dungeon,
        "dungeonDifficultyLevel", difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed)
{
    /// <summary>Who has just come through a region on the hardest difficulty may like to say so.</summary>
    protected override void Unlock(string difficultyLevelSku)
    {
        var campaign = LevelManager.Instance;
        if (campaign.DifficultyOf(difficultyLevelSku) == DungeonContent.TLevel.eDifficultyLevel.E_HARD
            && campaign.getLevelWithDifficultyLevel(difficultyLevelSku) is { NextLevel: "" }
            && campaign.getRegionWithDifficultyLevel(difficultyLevelSku)
                ?.hasPlayedAllLevelsOnDifficulty(DungeonContent.TLevel.eDifficultyLevel.E_HARD) == false) PersistenceManager.Instance.LikeGameAvailable = true;
        campaign.unlock(difficultyLevelSku);
    }

    protected override void AddDetails(JsonObject data) => data["isTutorial"] = LevelManager.HasValidTutorial(data.Text("dungeonDifficultyLevel"));
}

/// <summary>A level cleared without a fight. The caller's pack becomes the one that was granted.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonInstant : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    private readonly string mDifficultyLevelSku;
    private readonly int mTicketsUsed;
    private readonly IReadOnlyList<string>? mCreatures;

    public ManagerGameFlowActionGameActionDungeonInstant(string difficultyLevelSku, int ticketsUsed,
        ref TRewardPack rewards, IReadOnlyList<string>? creatures, Action? callbackWhenDone)
        : base("dungeon/instant", E_DUNGEON_INSTANT, "dungeon instant", TrackingStatesManager.eWhere.Dungeon, callbackWhenDone)
    {
        (mDifficultyLevelSku, mTicketsUsed, mCreatures) = (difficultyLevelSku, ticketsUsed, creatures);
        mRewards = rewards.getCloned();
        mRewards.joinRewards();
        rewards = mRewards;
    }

    protected override bool IsPrecious => true;
    public override bool Block => true;

    private string Difficulty => LevelManager.Instance.getDifficultyStrForDifficultyLevelSku(mDifficultyLevelSku);

    protected override void __applyAction()
    {
        __calculateCurrentStats();
        LimitationsManager.Instance.addTickets(LevelManager.getDifficultyEnumForDifficultyLevelStr(Difficulty), mTicketsUsed);
        var missions = MissionsManager.Instance;
        missions.incSpendCurrencyDungeonPVE(mDifficultyLevelSku, "instantTicket", mTicketsUsed);
        foreach (var price in RewardsParser.getRewards(LevelManager.Instance.getDifficultyLevel(mDifficultyLevelSku)?.Price ?? "").Rewards)
            missions.incSpendCurrencyDungeonPVE(mDifficultyLevelSku, price.Type.ToString(), price.Amount * mTicketsUsed);
    }

    protected override JsonObject getData() => __addRewards(new()
    {
        ["dungeonDifficultyLevel"] = mDifficultyLevelSku,
        ["difficulty"] = Difficulty,
        ["tickets"] = mTicketsUsed,
        ["rewards"] = Nodes(),
        ["creatures"] = Texts(mCreatures ?? []),
        ["debug"] = RandomMD5.Instance.DebugRollsJSON,
    });
}

/// <summary>The player has paid for more instant clears of a difficulty: "easy", "medium" or "hard".</summary>
public sealed class ManagerGameFlowActionGameActionDungeonUnlockTickets(string difficulty, Action? callbackWhenDone)
    : ManagerGameFlowActionGameActionPlayableRegionHelper30("dungeon/unlocktickets", E_DUNGEON_UNLOCK_TICKETS,
        "dungeon unlock tickets", TrackingStatesManager.eWhere.Dungeon, callbackWhenDone)
{
    protected override void __applyAction() => __calculateCurrentStats();
    protected override JsonObject getData() => new() { ["difficulty"] = difficulty };
}
