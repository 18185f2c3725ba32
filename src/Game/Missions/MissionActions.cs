using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Missions;

public static class MissionActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionAchievementGrant(string sku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionAchievementGrant(sku, callbackWhenDone));

        public void addActionDailyGrant(string sku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionDailyGrant(sku, callbackWhenDone));

        public void addActionEventMissionGrant(string eventId, string missionId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionEventMissionGrant(eventId, missionId, callbackWhenDone));

        public void addActionDailyReload(Action? callbackWhenDone)
        {
            // Who has fallen until now has fallen on the day that is over.
            flow.TellFallen();
            flow.__postAction(new ManagerGameFlowActionGameActionDailyReload(callbackWhenDone));
        }

        public void addActionBubblesTaskClaim(string chapterSku, string taskSku, Action? callbackWhenDone, Action? checkAvatarLevel)
        {
            // Whoever claims it beside a battle may have done it there.
            flow.TellFallen();
            flow.__postAction(new ManagerGameFlowActionGameActionBubblesTaskClaim(chapterSku, taskSku, callbackWhenDone, checkAvatarLevel));
        }

        /// <summary>Otherwise the server hears only at the end of a battle who has fallen.</summary>
        private void TellFallen()
        {
            if (Battle.Scenes.Scene.Current is { Mode: DungeonMode } battle) flow.TellFallen(battle.DeadEnemies);
        }

        /// <param name="killed">All of them, the first one first.</param>
        internal void TellFallen(IReadOnlyList<string> killed) => flow.__postAction(new ManagerGameFlowActionGameActionBattleKilled(killed));

        public void addActionBubblesGaugeClaim(string chapterSku, string gaugeSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionBubblesGaugeClaim(chapterSku, gaugeSku, callbackWhenDone));
        public void addActionBubblesStatus() => flow.__postAction(new ManagerGameFlowActionGameActionBubblesStatus());
    }
}

/// <summary>A claim whose rewards the one who asks for it grants.</summary>
public sealed class ManagerGameFlowActionGameActionAchievementGrant(string sku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("achievement/grant", E_ACHIEVEMENT_GRANT, "grant achievement", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["sku"] = sku };
}

public sealed class ManagerGameFlowActionGameActionDailyGrant(string sku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("daily/grant", E_DAILY_GRANT, "grant daily", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["sku"] = sku };
}

public sealed class ManagerGameFlowActionGameActionEventMissionGrant(string eventId, string missionId, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("event/mission/grant", E_ACHIEVEMENT_GRANT, "grant event mission", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["missionId"] = JsonValue.Create(missionId).AsInt(), ["eventId"] = eventId };
}

public sealed class ManagerGameFlowActionGameActionDailyReload(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("daily/reload", E_DAILY_RELOAD, "reload daily", callbackWhenDone);

public sealed class ManagerGameFlowActionGameActionBubblesStatus() : ManagerGameFlowActionGameAction("bubbles/status", E_BUBBLES_STATUS, "bubbles/status")
{
    protected override void __process(JsonObject? response) => MissionsManager.Instance.loadPersistenceBubbles(response);
}

/// <summary>The task counts as claimed at once; its goods come with the reply.</summary>
/// <param name="callbackWhenCollect">Hears when they have come.</param>
public sealed class ManagerGameFlowActionGameActionBubblesTaskClaim(string chapterSku, string taskSku, Action? callbackWhenDone, Action? callbackWhenCollect)
    : ManagerGameFlowActionGameAction("bubbles/task/claim", E_BUBBLES_TASK_CLAIM, "bubbles/task/claim", callbackWhenDone)
{
    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        MissionsManager.Instance.TrackCurrentTask(TrackingStatesManager.eBubbleAction.Reward);
        MissionsManager.Instance.setBubbleTaskClaimed(taskSku, true);
    }

    protected override JsonObject getData() => new() { ["task"] = taskSku };

    protected override void __process(JsonObject? response)
    {
        Collect(ActionName, MissionsManager.Instance.getBubbleTask(chapterSku, taskSku)?.RewardsToCollect);
        callbackWhenCollect?.Invoke();
    }

    internal static void Collect(string action, TRewardPack? rewards)
    {
        if (rewards is null) return;
        rewards.trackRewards(InboxTray.Letter.eSource.ach, TrackingStatesManager.eWhere.Bubble, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.Bubble, InboxTray.Letter.eSource.ach, false);
        rewards.noteOutcome(action, InboxTray.Letter.eSource.ach);
    }
}

public sealed class ManagerGameFlowActionGameActionBubblesGaugeClaim(string chapterSku, string gaugeSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("bubbles/gauge/claim", E_BUBBLES_GAUGE_CLAIM, "bubbles/gauge/claim", callbackWhenDone)
{
    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        MissionsManager.Instance.TrackCurrentTask(TrackingStatesManager.eBubbleAction.Reward, gaugeSku);
        MissionsManager.Instance.setBubbleGaugeClaimed(gaugeSku);
    }

    protected override JsonObject getData() => new() { ["gauge"] = gaugeSku };
    protected override void __process(JsonObject? response) =>
        ManagerGameFlowActionGameActionBubblesTaskClaim.Collect(ActionName, MissionsManager.Instance.getBubbleGauge(chapterSku, gaugeSku)?.RewardsToCollect);
}
