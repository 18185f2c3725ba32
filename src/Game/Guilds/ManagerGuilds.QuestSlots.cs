using System.Globalization;
using Stonewake.Engine.Time;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;
using static Stonewake.Game.Guilds.Quests.PopupGuildQuestDetail.GuildState;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's places for quests, how the quests in them are, and until when.</summary>
public sealed partial class ManagerGuilds
{
    private const int SlotCount = 5;

    /// <summary>Seconds after which the service knows, too, that a time has run out.</summary>
    private const double StatusPause = 2;

    private readonly string[] mSlots = new string[SlotCount];

    /// <summary>The quests by the keys of their missions.</summary>
    private readonly Dictionary<int, string> mHashes = [];

    /// <summary>Until when each is paid for, done, shown and rewarded.</summary>
    private readonly Dictionary<string, DateTime> mPurchaseTimes = [], mStartedTimes = [], mFinishedTimes = [], mExpiredTimes = [];

    private int mAutoUpdateSlotsTimer = -1;
    private Routine? mCallToStatusRoutine;

    /// <summary>Ids of quests; nothing in a free place.</summary>
    public IReadOnlyList<string> Slots => mSlots;
    public IReadOnlyDictionary<int, string> Hashes => mHashes;

    public int getRemainingQuestInstanceContributeTime(string id) => Left(mPurchaseTimes, id);
    public int getRemainingQuestInstanceCompleteTime(string id) => Left(mStartedTimes, id);
    public int getRemainingQuestInstanceFinishedTime(string id) => Left(mFinishedTimes, id);
    public int getRemainingQuestInstanceExpiredTime(string id) => Left(mExpiredTimes, id);

    /// <summary>The guild's level at which a place for a quest opens.</summary>
    public static int getUnlockSlotLevel(int slot) => ProgressionNodes.FirstOrDefault(node => node.Slots >= slot)?.Level ?? int.MaxValue;

    public bool hasFreeSlots() => mSlots.Count(static id => id is { Length: > 0 }) < ProgressionNodes.getGuildSlots(getUserGuildLevel());

    /// <summary>Of each kind there is one at a time.</summary>
    public bool hasFreeSlots(eQuestType type) => !QuestInstances.Any(instance => instance.IsOpen && instance.Quest!.Type == type);

    public GuildQuestInstance? GetInstanceByQuestId(int code) => QuestInstances.FirstOrDefault(instance => instance.m_iParentQuest == code);

    /// <summary>The one that has a place now.</summary>
    public GuildQuestInstance? getOpenInstance(int code) => QuestInstances.FirstOrDefault(instance => instance.IsOpen && instance.m_iParentQuest == code);

    public PopupGuildQuestDetail.GuildState GetQuestsPopupState(string id) => Service.GetGuildQuestInstanceByID(id)?.m_eState switch
    {
        E_QUEST_PENDING => E_PURCHASING,
        E_QUEST_STARTED => E_ACTIVE,
        E_QUEST_COMPLETED => E_COMPLETED,
        E_QUEST_EXPIRED => E_EXPIRED,
        _ => E_NOT_ACTIVE,
    };

    /// <summary>The guild has chosen one that the player has not looked at.</summary>
    public bool newQuests() => mSlots.Any(static id => id is { Length: > 0 } && PersistenceManager.Instance.GuildQuests?.Contains(id) != true);

    public void generateSeenQuests() => PersistenceManager.Instance.GuildQuests = [.. mSlots.Where(static id => id is { Length: > 0 })];

    public static void seenQuest(string id)
    {
        var seen = PersistenceManager.Instance.GuildQuests ?? [];
        if (!seen.Contains(id)) PersistenceManager.Instance.GuildQuests = [.. seen, id];
    }

    public void removeQuestInstanceFromInstanceId(string id, GuildsManager.QuestInstanceState state)
    {
        if (Service.GetGuildQuestInstanceByID(id) is not { } instance) return;
        instance.m_eState = state;
        freeSlot(id);
    }

    public void freeSlot(string id)
    {
        if (Array.IndexOf(mSlots, id) is >= 0 and var slot) mSlots[slot] = "";
    }

    /// <summary>The player has chosen a quest.</summary>
    public void createGuildInstance(int slot, string id, int code)
    {
        var instance = new GuildQuestInstance();
        instance.ProcessQuestInstanceDetails(new JsonObject
        {
            ["questId"] = id, ["status"] = "PENDING",
            ["gameData"] = new JsonObject
            {
                ["slot"] = slot, ["purchasedAt"] = (long)(TimeUtils.NowServerDouble * 1000),
                ["purchasedBy"] = long.TryParse(OwnId, CultureInfo.InvariantCulture, out var uid) ? uid : 0,
            },
            ["progress"] = NoProgress(),
        }, code);
        Service.Quests_AddInstance(instance);
        __processGuildQuestInstance(instance, addGoals: true);
        TrackingStatesManager.Instance.TrackQuestAction(TrackingStatesManager.Quest_Action.Activate, instance);
    }

    /// <summary>An objective of a quest has gone on because of the player.</summary>
    public void onMissionProgressIncrement(string missionSku)
    {
        if (InstanceOf(missionSku) is not { } instance) return;
        for (var slot = 1; slot <= SlotCount; slot++)
            if (mSlots[slot - 1] == instance.m_strUniqueID)
            {
                mVersioningMissions[slot] = mVersioningMissions.GetValueOrDefault(slot) + 1;
                TFeedbackChatItem.SendRuestProgressChanged(instance.m_strUniqueID);
            }
    }

    /// <summary>A step was reached. With the last one the quest is done.</summary>
    public void onMissionCompleted(string missionSku)
    {
        if (InstanceOf(missionSku) is not { m_eState: E_QUEST_STARTED, Quest: not null } instance
            || MissionsManager.Instance.getAllInstanceQuests(instance.Key)
                .Any(static step => MissionsManager.Instance.getStatus(step.Sku) == MissionStatus.eStatus.E_IN_PROGRESS)) return;
        incVersioning(eVersionType.E_QUESTS);
        TFeedbackChatItem.SendGuildQuestEnded(instance.m_strUniqueID);
        TFeedbackChatItem.SendQuestUpdatedOnCompleted(instance.m_strUniqueID);
        End(instance, E_QUEST_COMPLETED);
        TrackingStatesManager.Instance.TrackQuestAction(TrackingStatesManager.Quest_Action.Complete, instance);
        addShopQuestFinished(instance.m_iParentQuest);
    }

    /// <summary>Whatever shows quests shows them as they are now.</summary>
    public static void handleQuestChangeState(IReadOnlyCollection<string> ids)
    {
        if (PopupManager.Instance.get<PopupGuildQuestDetail>("GuildQuestDetail").Exists(out var detail)) detail.questsChange(ids);
        else if (PopupManager.Instance.get<PopupGuildQuestShop>("GuildQuestShop").Exists(out var shop)) shop.questsChange(ids);
        InHall(static hall => hall.refreshQuests());
        GameNotificationsManager.Instance.forceExecute();
    }

    private GuildQuestInstance? InstanceOf(string missionSku) =>
        missionSku.Split('#') is [var key, _, _] && int.TryParse(key, CultureInfo.InvariantCulture, out var hash) && mHashes.TryGetValue(hash, out var id)
            ? Service.GetGuildQuestInstanceByID(id)
            : null;

    /// <summary>The collection is complete.</summary>
    private void Begin(GuildQuestInstance instance)
    {
        instance.m_eState = E_QUEST_STARTED;
        if (mStartedTimes.ContainsKey(instance.m_strUniqueID)) return;
        instance.m_iStartedAt = (long)(TimeUtils.NowServerDouble * 1000);
        mStartedTimes[instance.m_strUniqueID] = TimeUtils.NowServer.AddSeconds(instance.Quest!.SecondsToComplete);
        incVersioning(eVersionType.E_QUESTS);
    }

    private void End(GuildQuestInstance instance, GuildsManager.QuestInstanceState state)
    {
        removeQuestInstanceFromInstanceId(instance.m_strUniqueID, state);
        mSettled.Remove(instance.m_strUniqueID);
        instance.m_iFinishedAt = (long)(TimeUtils.NowServerDouble * 1000);
        Show(instance.m_strUniqueID, TimeUtils.NowServer);
    }

    private void Show(string id, DateTime end)
    {
        mFinishedTimes[id] = end.AddSeconds(TimeVisibleAfterExpired);
        mExpiredTimes[id] = end.AddSeconds(TimeRewardableAfterExpired);
    }

    /// <summary>The player has another guild, or none.</summary>
    private void ForgetQuests()
    {
        Service.Quest_RemoveAll();
        MissionsManager.Instance.removeQuestInstances();
        ClearSlots();
        mHashes.Clear();
        mRankings.Clear();
        mContributions.Clear();
        mLeadContributors.Clear();
        mSettled.Clear();
        mShopQuestTimesCompleted = [];
    }

    private void ClearSlots()
    {
        Array.Fill(mSlots, "");
        mPurchaseTimes.Clear();
        mStartedTimes.Clear();
        mFinishedTimes.Clear();
        mExpiredTimes.Clear();
    }

    /// <summary>The service has told of all of them.</summary>
    private void setQuestInstances(List<GuildQuestInstance> told)
    {
        ClearSlots();
        mHashes.Clear();
        mRankings.Clear();
        Service.Quest_RemoveAll();
        foreach (var instance in told)
        {
            Service.Quests_AddInstance(instance);
            __processGuildQuestInstance(instance, addGoals: true);
            Settle(instance);
        }
        MissionsManager.Instance.checkMissions(false);
        MissionsManager.Instance.ForgetShownQuests();
    }

    /// <summary>The reply to "quest/state": which quests there are, and where.</summary>
    private void setQuestInstanceState(JsonObject reply)
    {
        ClearSlots();
        var before = Service.GetGuildAllQuestInstances().ToDictionary();
        Service.Quest_RemoveAll();
        if (reply.Items("quests") is { } quests && reply.Members("slots") is { } slots)
        {
            var places = slots.GroupBy(static slot => slot.Value.AsText()).ToDictionary(static place => place.Key, static place => place.First().Key);
            foreach (var quest in quests)
                __createGuildInstance(quest!, int.TryParse(places.GetValueOrDefault(quest.Text("questId")), CultureInfo.InvariantCulture, out var slot) ? slot : -1,
                    before.GetValueOrDefault(quest.Text("questId")));
        }
    }

    /// <param name="known">The same one as it was before.</param>
    private void __createGuildInstance(JsonNode quest, int slot, GuildQuestInstance? known)
    {
        if (!quest.Has("questDefinitionId")) return;
        var (id, chosen) = (quest.Text("questId"), new JsonObject());
        if (slot != -1) chosen["slot"] = slot;
        foreach (var key in (string[])["purchasedAt", "purchasedBy"])
            if (quest.Has(key)) chosen[key] = quest.Long(key);
        // How far it is comes with the next reply. Until then nobody has to see an empty list.
        var progress = (JsonObject?)known?.m_kProgress?.DeepClone() ?? NoProgress();
        progress["rankingRewarded"] = quest.Flag("rankingRewarded");
        var instance = new GuildQuestInstance();
        instance.ProcessQuestInstanceDetails(new JsonObject
        {
            ["questId"] = id, ["status"] = quest.Text("status"), ["startedAt"] = quest.Long("startedAt", -1), ["finishedAt"] = quest.Long("finishedAt", -1),
            ["gameData"] = chosen, ["progress"] = progress,
        }, quest.Int("questDefinitionId"));
        // What the player has put in comes back by letter.
        if (known?.m_eState == E_QUEST_PENDING && instance.m_eState is E_QUEST_CANCELLED or E_QUEST_EXPIRED
            && getContributionsByQuestIdAndUserId(id, OwnId) is not null) InboxManager.Instance.Timer.needCallInbox();
        Service.Quests_AddInstance(instance);
        __processGuildQuestInstance(instance, addGoals: false);
    }

    private static JsonObject NoProgress() => new()
    {
        ["missionProgress"] = new JsonObject(), ["rewardedProgress"] = new JsonObject(), ["rankingRewarded"] = false, ["ranking"] = new JsonArray()
    };

    /// <summary>The reply to "quest/progress".</summary>
    private void setQuestInstanceProgress(string id, JsonObject progress)
    {
        if (Service.GetGuildQuestInstanceByID(id) is not { } instance) return;
        instance.m_kProgress = (JsonObject)progress.DeepClone();
        SetRanking(instance);
        Settle(instance);
        MissionsManager.Instance.reloadProgressInstance(instance);
        MissionsManager.Instance.checkMissions(false);
    }

    private void __processGuildQuestInstance(GuildQuestInstance instance, bool addGoals)
    {
        var (id, chosen) = (instance.m_strUniqueID, instance.m_kGameData);
        if (addGoals) MissionsManager.Instance.addQuestGoalsInstances(instance);
        if (chosen is not null && instance.m_eState != E_QUEST_CANCELLED)
        {
            if (chosen.Int("slot") is >= 1 and <= SlotCount and var slot) mSlots[slot - 1] = id;
            mHashes[instance.Key] = id;
        }
        SetRanking(instance);
        if (chosen.Has("purchasedBy")) mLeadContributors[id] = chosen.Text("purchasedBy");
        if (instance.Quest is not { } quest) return;
        if (chosen.Has("purchasedAt")) mPurchaseTimes[id] = Moment(chosen.Long("purchasedAt")).AddSeconds(quest.SecondsToActivate);
        if (instance.m_iStartedAt != -1) mStartedTimes[id] = Moment(instance.m_iStartedAt).AddSeconds(quest.SecondsToComplete);
        Show(id, instance.m_iFinishedAt != -1 ? Moment(instance.m_iFinishedAt) : Moment(instance.m_iStartedAt).AddSeconds(quest.SecondsToComplete));
    }

    /// <summary>Once a second: what has run out is over, and the service is asked what has become of it.</summary>
    private void __checkSlots()
    {
        if (TimeUtils.Now.Second == mAutoUpdateSlotsTimer) return;
        mAutoUpdateSlotsTimer = TimeUtils.Now.Second;
        var over = new List<string>();
        foreach (var instance in Service.GetGuildQuestsInstanceWithIDs(mSlots.Where(static id => id is { Length: > 0 })))
        {
            // Nobody here knows until when.
            if (instance.Quest is null) continue;
            if (instance.m_eState == E_QUEST_PENDING && getRemainingQuestInstanceContributeTime(instance.m_strUniqueID) < 0)
            {
                // What was put in comes back by letter.
                mContributions.Remove(instance.m_strUniqueID);
                InboxManager.Instance.Timer.needCallInbox();
            }
            else if (instance.m_eState != E_QUEST_STARTED || getRemainingQuestInstanceCompleteTime(instance.m_strUniqueID) >= 0) continue;
            End(instance, E_QUEST_EXPIRED);
            over.Add(instance.m_strUniqueID);
        }
        if (over.Count == 0) return;
        if (mCallToStatusRoutine is null or { IsDone: true }) mCallToStatusRoutine = Run(__questsStatusRoutine());
        handleQuestChangeState(over);
    }

    private IEnumerator<Wait?> __questsStatusRoutine()
    {
        yield return Wait.Seconds(StatusPause);
        __questsStatus();
    }

    private void Settle(GuildQuestInstance instance)
    {
        if (!instance.IsOpen) mSettled.Add(instance.m_strUniqueID);
    }

    private static DateTime Moment(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    /// <summary>Whole seconds; -1 where no time is known.</summary>
    private static int Left(Dictionary<string, DateTime> times, string id) =>
        times.TryGetValue(id, out var end) ? (int)(end - TimeUtils.NowServer).TotalSeconds : -1;
}
