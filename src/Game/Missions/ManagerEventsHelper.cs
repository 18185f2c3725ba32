using System.Globalization;
using static Stonewake.Game.Economy.InboxTray.Letter.eSource;
using static Stonewake.Game.Missions.IMission.eMissionType;
using static Stonewake.Game.Tracking.TrackingStatesManager.eWhere;

namespace Stonewake.Game.Missions;

/// <summary>Pays missions.</summary>
public static class ManagerEventsHelper
{
    /// <param name="callbackWhenCollected">Runs at once: nobody waits for the server, but for quests as long as the guild is busy.</param>
    public static void collect(IMission mission, Action callbackWhenCollected)
    {
        var flow = ManagerGameFlow.getThis();
        if (MissionsManager.Instance.getStatus(mission.Sku) != MissionStatus.eStatus.E_CAN_BE_GRANTED) return;
        switch (mission.MissionType)
        {
            case E_ACHIEVEMENT:
                flow.addActionAchievementGrant(mission.Sku, () => Collected("achievement/grant", ach, Achievements));
                break;
            case E_MISSION:
                if (mission.Count.CountsOthers) PersistenceManager.Instance.LikeGameAvailable = true;
                flow.addActionDailyGrant(mission.Sku, () => Collected("daily/grant", dmi, Mission));
                break;
            // What an event that is gone still owes comes by letter.
            case E_EVENT when MissionsManager.Instance.isPaying(mission):
                flow.addActionEventMissionGrant(mission.Parts[0], mission.Parts[2], () => Collected("event/mission/grant", evs, Live_Event));
                break;
            case E_QUEST when int.TryParse(mission.Parts[0], CultureInfo.InvariantCulture, out var key)
                && ManagerGuilds.getThis().Hashes.TryGetValue(key, out var quest):
                // The guild may be busy. Nobody asks twice meanwhile.
                MissionsManager.Instance.AwaitQuestStep(mission.Sku);
                ManagerGuilds.getThis().questMissionGrant(quest, mission.QuestGoal, mission.TotalAsInt,
                    () => Collected("quest/mission/grant", qst, Quest_Reward));
                break;
        }

        void Collected(string action, InboxTray.Letter.eSource source, TrackingStatesManager.eWhere where)
        {
            var missions = MissionsManager.Instance;
            if (mission.Goal.Type == "completeAllDaily") missions.incDaily();
            missions.setStatus(MissionStatus.eStatus.E_COMPLETED, mission.Sku);
            missions.EndAwaiting(mission.Sku);
            mission.track();
            var rewards = mission.RewardsToCollect;
            rewards.trackRewards(source, where, null);
            rewards.collectRewards(where, source, false);
            rewards.noteOutcome(action, source);
            missions.checkMissions(true);
            GameNotificationsManager.Instance.forceExecute();
            callbackWhenCollected();
        }
    }
}
