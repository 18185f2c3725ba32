using Stonewake.Rules.Guilds;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

/// <summary>What the guild's quests ask for. The server counts it, because everybody in the guild helps.</summary>
public sealed partial class MissionsManager
{
    /// <summary>Quests have no more than one.</summary>
    internal const string QuestTab = "0";

    private readonly OrderedDictionary<string, TMissionHandler> mQuestMissions = [];

    /// <summary>The guild's quests are now these.</summary>
    public void setQuests(IReadOnlyCollection<GuildQuestInstance> quests)
    {
        mQuestMissions.Clear();
        foreach (var quest in quests) addQuestGoals(quest.Id, quest.Quest, quest);
        if (quests.Count == 0) return;
        // There are new ones every day; what was told of old ones can be forgotten.
        PersistenceManager.Instance.MissionsShown = string.Join(',',
            PersistenceManager.Instance.MissionsShown.Split(',').Where(sku => sku.Split('#') is not [var id, QuestTab, _] || mQuestMissions.ContainsKey(id)));
    }

    /// <param name="instance">None for a quest that the guild has not chosen.</param>
    public void addQuestGoals(string id, GuildQuest quest, GuildQuestInstance? instance)
    {
        IMission?[] steps = [.. quest.Objectives.SelectMany((objective, number) => objective.Steps.Select((_, at) => IMission.Of(id, quest, number, at)))];
        // Who looks at a quest with a single goal sees all steps of it.
        if (instance is null && quest.Objectives.Count == 1)
            foreach (var step in steps.OfType<IMission>()) step.Group = step.Sku;
        var missions = mQuestMissions[id] = new(steps);
        foreach (var mission in missions.All)
        {
            var count = instance?.CountOf(mission.QuestStep.Objective) ?? 0;
            resetStatus(mission.Sku);
            setCurrent((int)Math.Min(count, mission.TotalAsInt), mission.Sku);
            if (count < mission.TotalAsInt) continue;
            setStatus(instance!.IsGranted(mission.QuestStep.Objective, mission.QuestStep.Step) ? E_COMPLETED : E_CAN_BE_GRANTED, mission.Sku);
            if (getStatus(mission.Sku) == E_CAN_BE_GRANTED) showInGameNotificationWhenCompleted(mission);
        }
    }

    /// <summary>One step of each goal.</summary>
    public List<IMission> getQuests(MissionStatus.eStatus status, string id) =>
        mQuestMissions.TryGetValue(id, out var missions) ? [.. Shown(missions.Missions.Values, status)] : [];
}
