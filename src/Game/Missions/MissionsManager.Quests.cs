using System.Globalization;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Missions;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

/// <summary>
/// What guild quests ask for: once for each quest that there is, and once for each that the player's guild has chosen. Their skus have
/// three parts: the quest's code or the instance's key, the tab, and the goal with the number of its step, like "12#0#2_1".
/// </summary>
public sealed partial class MissionsManager
{
    private readonly OrderedDictionary<int, TMissionHandler> mQuestMissionsShop = [], mQuestMissionsInstance = [];

    /// <summary>Steps that the player has taken, and of which the server has still to be told.</summary>
    private readonly HashSet<string> mAwaitedSteps = [];

    public static string SkuOf(int key, QuestObjective goal, int step) => string.Create(CultureInfo.InvariantCulture, $"{key}#{goal.Tab}#{goal.Id}_{step}");

    public void addQuestGoalsShop(GuildQuest quest)
    {
        var missions = MissionsOf(quest, quest.Code);
        // Who looks at a quest with a single goal sees all steps of it.
        if (quest.Objectives.Count == 1)
            foreach (var step in missions) step.Group = step.Sku;
        mQuestMissionsShop[quest.Code] = new(missions);
    }

    /// <summary>The guild has this quest now, as the service describes it.</summary>
    public void addQuestGoalsInstances(GuildQuestInstance instance)
    {
        if (instance.Quest is not { } quest || !mQuestMissionsShop.ContainsKey(quest.Code)) return;
        var missions = mQuestMissionsInstance[instance.Key] = new(MissionsOf(quest, instance.Key));
        foreach (var mission in missions.All) resetStatus(mission.Sku);
        loadPersistenceForQuestsInstance(missions, instance);
    }

    /// <summary>The others have gone on with it, too.</summary>
    public void reloadProgressInstance(GuildQuestInstance instance)
    {
        if (mQuestMissionsInstance.TryGetValue(instance.Key, out var missions)) loadPersistenceForQuestsInstance(missions, instance);
        else addQuestGoalsInstances(instance);
    }

    public void removeQuestInstances()
    {
        mQuestMissionsInstance.Clear();
        mAwaitedSteps.Clear();
    }

    /// <summary>Nobody can take it again, also if the quests are read anew meanwhile.</summary>
    internal void AwaitQuestStep(string sku)
    {
        mAwaitedSteps.Add(sku);
        setStatus(E_COMPLETED, sku);
    }

    internal void EndAwaiting(string sku) => mAwaitedSteps.Remove(sku);

    /// <summary>One step of each goal of a quest.</summary>
    public List<IMission> getShopQuests(MissionStatus.eStatus status, int questCode) => Of(mQuestMissionsShop, status, questCode);

    /// <summary>The same for one that the guild has chosen.</summary>
    public List<IMission> getInstanceQuests(MissionStatus.eStatus status, int instanceKey) => Of(mQuestMissionsInstance, status, instanceKey);

    public IReadOnlyList<IMission> getAllInstanceQuests(int instanceKey) => mQuestMissionsInstance.GetValueOrDefault(instanceKey)?.All ?? [];

    /// <summary>There are new ones every day; what was told of old ones can be forgotten.</summary>
    public void ForgetShownQuests()
    {
        var running = mQuestMissionsInstance.Values.SelectMany(static missions => missions.All).Select(static mission => mission.Sku).ToHashSet();
        PersistenceManager.Instance.MissionsShown = string.Join(',', PersistenceManager.Instance.MissionsShown.Split(',')
            .Where(sku => sku.Split('#') is not [_, _, var goal] || !goal.Contains('_') || running.Contains(sku)));
    }

    /// <summary>Something has happened that may count for the quests under way.</summary>
    /// <param name="restarts">It has to be done anew.</param>
    /// <param name="fits">Asks more of a goal than that it waits for this.</param>
    private void CountForQuests(in Progress progress, bool restarts = false, Func<MissionGoal, bool>? fits = null)
    {
        foreach (var (key, missions) in mQuestMissionsInstance)
        {
            if (!ManagerGuilds.getThis().Hashes.TryGetValue(key, out var id)
                || GuildsManager.SharedInstance.GetGuildQuestInstanceByID(id) is not { m_eState: E_QUEST_STARTED, Quest: { } quest }) continue;
            foreach (var goal in quest.TakersOf(progress, wanted => missions.All.FirstOrDefault(mission => mission.Goal == wanted)?.Count).ToArray())
                if (fits?.Invoke(goal.Goal) == false) continue;
                else if (restarts) missions.zeroProgress(SkuOf(key, goal, goal.Steps.Count - 1));
                else missions.incProgress(SkuOf(key, goal, goal.Steps.Count - 1), progress.Step);
        }
    }

    private List<IMission> Of(OrderedDictionary<int, TMissionHandler> quests, MissionStatus.eStatus status, int key) =>
        quests.TryGetValue(key, out var missions) ? [.. Shown(missions.Missions.Values, status)] : [];

    private static IMission[] MissionsOf(GuildQuest quest, int key) =>
        [.. quest.Objectives.SelectMany(goal => goal.Steps.Select((_, step) => IMission.Of(key, goal, step))).OfType<IMission>()];

    private void loadPersistenceForQuestsInstance(TMissionHandler missions, GuildQuestInstance instance)
    {
        missions.Progress = (JsonObject?)instance.m_kProgress.Members("missionProgress")?.DeepClone() ?? [];
        var rewarded = instance.m_kProgress.Members("rewardedProgress");
        foreach (var mission in missions.All)
            if (rewarded.Long(mission.QuestGoal) >= mission.TotalAsInt || mAwaitedSteps.Contains(mission.Sku)) setStatus(E_COMPLETED, mission.Sku);
    }
}
