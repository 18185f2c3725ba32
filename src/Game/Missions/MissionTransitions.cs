/*
 * Decides where the player may go from the mission, event and task screens, and whether two
 * shortcuts lead anywhere. Each handler is tied by From to the state that is left, and answers the
 * target in mTo with a screen, a popup, a step back, or Reject for a target it does not list. The
 * Shortcut methods give a Destination instead, or null when the parameter leads nowhere. What the
 * next screen needs travels in a parameter string.
 */
using System.Globalization;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Missions;

/// <summary>Tasks of the day and of the season, events, and what they give.</summary>
internal static class MissionTransitions
{
    /// <summary>
    /// MissionDetail gets mParam1 and Here joined by a comma, both here and in EventDetail, so a
    /// change of that form concerns both.
    /// </summary>
    [From(E_MISSIONS)]
    private static Outcome Missions(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_LOTTERY => ToPopupOver(to, "CityBuilding", "Lottery"),
        E_MAP => ToScreen(to, "Map"),
        E_SD_MAP => ToScreen(to, "MapSD"),
        E_ARENA => ToScreen(to, "PVPMain"),
        E_MISSION_DETAIL => ToPopup(to, "MissionDetail", $"{to.mParam1},{Here}"),
        E_AVATAR_LEVEL_UP => ToPopup(to, "AvatarLevelUp", to.mParam1),
        _ => Reject,
    };

    /// <summary>
    /// Missions and EventDetail both open this popup, so more than one target is a valid way back.
    /// </summary>
    [From(E_MISSION_DETAIL)]
    private static Outcome MissionDetail(TTransition to) => to.mTo is E_MISSIONS or E_EVENTS_DETAIL or E_QUESTS_DETAIL ? Back(to) : Reject;

    [From(E_EVENTS)]
    private static Outcome Events(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_EVENTS_DETAIL => ToPopup(to, "EventDetail", to.mParam1),
        _ => Reject,
    };

    [From(E_EVENTS_DETAIL)]
    private static Outcome EventDetail(TTransition to) => to.mTo switch
    {
        E_EVENTS => Back(to),
        E_AVATAR_LEVEL_UP => ToPopup(to, "AvatarLevelUp", to.mParam1),
        E_GATCHA_ITEM_REWARD => ToPopup(to, "GatchaReward", $"{to.mParam1};{Here}"),
        E_EVENTS_DETAIL_LOOT => ToPopup(to, "EventLoot", to.mParam1),
        E_MISSION_DETAIL => ToPopup(to, "MissionDetail", $"{to.mParam1},{Here}"),
        _ => Reject,
    };

    [From(E_EVENTS_DETAIL_LOOT)]
    private static Outcome EventLoot(TTransition to) => to.mTo is E_EVENTS_DETAIL ? Back(to) : Reject;

    [From(E_BUBBLES_TASKS)]
    private static Outcome Bubbles(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_BUBBLE_INFO => ToPopup(to, "BubbleTaskInfo"),
        E_BUBBLE_TASK_REWARD => ToPopup(to, "BubbleTaskRewardLoot", $"{to.mParam1};{to.mParam2};{to.mParam3}"),
        E_AVATAR_LEVEL_UP => ToPopup(to, "AvatarLevelUp", to.mParam1),
        _ => Reject,
    };

    /// <summary>
    /// A wish for the town is answered with E_BUBBLES_TASKS, so the state entered is not the one in
    /// mTo.
    /// </summary>
    [From(E_BUBBLE_INFO)]
    private static Outcome BubbleInfo(TTransition to) => to.mTo switch
    {
        // Read in the town, it leads on to the tasks.
        E_CITY_BUILDING => ToScreen(E_BUBBLES_TASKS, "BubbleTask", "", "CityBuilding"),
        E_BUBBLES_TASKS => Back(to),
        _ => Reject,
    };

    [From(E_BUBBLE_TASK_REWARD)]
    private static Outcome BubbleReward(TTransition to) => to.mTo is E_BUBBLES_TASKS ? Back(to) : Reject;

    /// <param name="parameter">A tab on which something stands, or the code of an event that can be seen.</param>
    [Shortcut("events", "TID_SHORTCUT_EVENTS")]
    private static Destination? ToEvents(string parameter)
    {
        var events = ManagerLiveEvents.getThis();
        var tab = Array.FindIndex(ScreenEvents.Tabs, tab => tab.Name == parameter);
        // A tab's name counts only if its list holds something. Only a parameter that names no tab
        // is read as a code: "12" is parsed as a number and must not be silent, and other text
        // fails.
        var isThere = parameter.Length == 0 || (tab >= 0
            ? UIScrollListFilterTypeEvents.Of(ScreenEvents.Tabs[tab].Type).Any()
            : long.TryParse(parameter, CultureInfo.InvariantCulture, out var code) && !events.isSilent(code));
        // Until the events are loaded, even an empty parameter gives null.
        return events.Loaded && isThere ? new(E_EVENTS, "Events", parameter) : null;
    }

    /// <param name="parameter">A page, or the region whose tasks are meant.</param>
    [Shortcut("missions", "TID_SHORTCUT_MISSIONS")]
    private static Destination? ToMissions(string parameter) =>
        parameter is "" or "achievements" || LevelManager.Instance.getInGameRegion(parameter) is { CanBePlayed: true }
            ? new(E_MISSIONS, "Missions", parameter)
            : null;
}
