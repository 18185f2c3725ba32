using static Stonewake.Game.Missions.Events.LiveEventsManager.LiveEventState;
using static Stonewake.Game.Missions.IMission.eMissionType;

namespace Stonewake.Game.Missions;

/// <summary>The errands of events. They come and go with them.</summary>
public sealed partial class MissionsManager
{
    private readonly OrderedDictionary<long, TMissionHandler> mLiveEventsMissions = [];

    /// <summary>Those whose banner waits.</summary>
    private readonly List<string> mToShowLiveEvents = [];

    public void addEventGoals(LiveEvent liveEvent)
    {
        var tabs = liveEvent.Goals.Select(goal => IMission.Of(E_EVENT, $"{liveEvent.Code}#{goal.Value.Text("tab")}#{goal.Key}", goal.Value))
            .OfType<IMission>()
            .GroupBy(static mission => mission.Parts[1])
            .Select(static tab => tab.ToArray())
            .ToArray();
        foreach (var tab in tabs)
        {
            // Steps of one thing stand behind each other, unless there is nothing else.
            var kinds = tab.GroupBy(static mission => mission.Goal.Kind()).ToArray();
            if (kinds.Length == 1) continue;
            foreach (var kind in kinds)
                foreach (var mission in kind) mission.Group = kind.First().Sku;
        }
        var missions = new TMissionHandler(tabs.SelectMany(static tab => tab).OrderBy(static mission => mission.Count.Total));
        mLiveEventsMissions[liveEvent.Code] = missions;
        missions.loadPersistence(new JsonObject
        {
            ["progress"] = liveEvent.Progress.At("progress")?.DeepClone(), ["completed"] = SkusOf("completed"), ["ready"] = SkusOf("ready"),
        });
        missions.setAllGranted(true);

        JsonArray SkusOf(string list)
        {
            var ids = (liveEvent.Progress.Items(list) ?? []).Select(static id => id.AsText()).ToHashSet();
            return [.. missions.All.Where(mission => ids.Contains(mission.Parts[2])).Select(static mission => (JsonNode)mission.Sku)];
        }
    }

    public void removeEvents() => mLiveEventsMissions.Clear();

    /// <summary>The event to which the errand belongs is not gone yet.</summary>
    public bool isPaying(IMission mission) => PayingEvents.Any(entry => entry.Value.All.Contains(mission));

    /// <summary>What the player does still counts for it.</summary>
    public bool isRunning(IMission mission) => RunningEvents.Any(missions => missions.All.Contains(mission));

    /// <summary>One of each group.</summary>
    /// <param name="tabId">Empty for all.</param>
    public List<IMission> getLiveEvents(MissionStatus.eStatus status, long eventCode, string tabId) =>
        mLiveEventsMissions.TryGetValue(eventCode, out var missions)
            ? [.. Shown(missions.Missions.Values, status).Where(mission => tabId.Length == 0 || mission.Parts[1] == tabId)]
            : [];

    /// <summary>A new event is open for this player. He is told once, and not before lessons let him know what events are.</summary>
    public void showInGameNotificationWhenLiveEventArrives(long liveEventID)
    {
        var code = liveEventID.ToString(System.Globalization.CultureInfo.InvariantCulture);
        if (!PersistenceManager.Instance.TriggeredLiveEvents!.Contains(code)) mToShowLiveEvents.Add(code);
    }

    /// <summary>He has seen it.</summary>
    private void saveTriggeredEventToPersistance()
    {
        PersistenceManager.Instance.TriggeredLiveEvents = [.. PersistenceManager.Instance.TriggeredLiveEvents!.Union(mToShowLiveEvents)];
        mToShowLiveEvents.Clear();
    }

    private IEnumerable<TMissionHandler> RunningEvents => In(E_ACTIVE).Select(static entry => entry.Value);

    /// <summary>For some days after its end a prize can still be collected.</summary>
    private IEnumerable<KeyValuePair<long, TMissionHandler>> PayingEvents => In(E_ACTIVE, E_EXPIRED);

    /// <summary>Those of the day that has just begun. When they begin and end is told in whole seconds, on a way that takes time: here both come later.</summary>
    private IEnumerable<TMissionHandler> EventsOfNewDay =>
        mLiveEventsMissions.Where(static entry => ManagerLiveEvents.getThis() is var events
            && events.getState(entry.Key) == (events.getTime(entry.Key) < 30 ? E_TEASING : E_ACTIVE)).Select(static entry => entry.Value);

    private IEnumerable<KeyValuePair<long, TMissionHandler>> In(params LiveEventsManager.LiveEventState[] states) =>
        mLiveEventsMissions.Where(entry => states.Contains(ManagerLiveEvents.getThis().getState(entry.Key)));
}
