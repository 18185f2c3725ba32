using System.Globalization;
using Stonewake.Engine.Time;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Guilds.Quests.GuildQuestInstance.QuestInstanceState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's quests. The server counts what everybody does; the game asks and shows.</summary>
public sealed partial class ManagerGuilds
{
    private OrderedDictionary<int, GuildQuest> mShopGuildGameDatas = [];
    private JsonObject mShopQuestTimesCompleted = [];

    /// <summary>About these the server has been asked.</summary>
    private readonly HashSet<(string Id, GuildQuestInstance.QuestInstanceState State)> mRunOut = [];
    private Routine? mCallToStatusRoutine;

    /// <summary>All quests that there are.</summary>
    public IEnumerable<GuildQuest> ShopGuildGameDatas => mShopGuildGameDatas.Values;

    /// <summary>Those of the player's guild.</summary>
    public List<GuildQuestInstance> QuestInstances { get; private set; } = [];

    /// <summary>What was collected and has not been shown yet.</summary>
    public TRewardPack? PendingRewards { get; set; }

    public GuildQuest? GetGuildQuestByID(int code) => mShopGuildGameDatas.GetValueOrDefault(code);
    public GuildQuestInstance? GetGuildQuestInstanceByID(string id) => QuestInstances.Find(quest => quest.Id == id);
    public GuildQuestInstance? getOpenInstance(GuildQuest quest) => QuestInstances.Find(open => open.IsOpen && open.Quest.Code == quest.Code);
    public int getShopQuestFinishedByShopQuestId(int code) => mShopQuestTimesCompleted.Int(code.ToString(CultureInfo.InvariantCulture));

    /// <summary>The guild has chosen one that the player has not looked at.</summary>
    public bool newQuests() => QuestInstances.Exists(static quest => quest.IsOpen && PersistenceManager.Instance.GuildQuests?.Contains(quest.Id) != true);

    public void generateSeenQuests() =>
        PersistenceManager.Instance.GuildQuests = [.. QuestInstances.Where(static quest => quest.IsOpen).Select(static quest => quest.Id)];

    public static void seenQuest(string id)
    {
        var seen = PersistenceManager.Instance.GuildQuests ?? [];
        if (!seen.Contains(id)) PersistenceManager.Instance.GuildQuests = [.. seen, id];
    }

    /// <summary>The guild's level at which a place for a quest opens.</summary>
    public static int getUnlockSlotLevel(int slot) => GuildLevelTable.FirstOrDefault(node => node.Slots >= slot)?.Level ?? int.MaxValue;

    /// <summary>The text id of why the guild cannot choose a quest now; empty if it can.</summary>
    public string CanPurchase(GuildQuest quest)
    {
        if (getUserGuildLevel() < quest.GuildLevel || Guild?.m_iMemberCount < quest.MinMembers) return "TID_GUILDS_QUESTS_REQUIREMENTS_NOT_MET";
        var open = QuestInstances.FindAll(static instance => instance.IsOpen);
        if (getUnlockSlotLevel(open.Count + 1) > getUserGuildLevel()) return "TID_GUILDS_QUESTS_NO_SLOTS";
        return open.Exists(instance => instance.Quest.Type == quest.Type) ? "TID_GUILDS_QUESTS_SAME_TYPE_OPEN" : "";
    }

    public void questPurchase(GuildQuest quest, Action callbackForOK, Action<eError> callbackForKO) =>
        Pay(quest.Purchase, eWhere.Guilds, quest, E_QUEST_PURCHASE, E_GUILD_QUEST_PURCHASE, "quest/purchase", new() { ["questDefinitionId"] = quest.Code },
            Recorded(TrackingStatesManager.Quest_Action.Activate, quest, callbackForOK), callbackForKO);

    public void questContribute(GuildQuestInstance instance, int amount, Action callbackForOK, Action<eError> callbackForKO)
    {
        var currency = instance.Quest.Activation.Currency;
        Pay(new(currency, amount), eWhere.Quest_Participate, instance.Quest, E_QUEST_CONTRIBUTE, E_GUILD_QUEST_CONTRIBUTE,
            "quest/contribute", new() { ["questId"] = instance.Id, ["amount"] = amount, ["currency"] = currency },
            Recorded(TrackingStatesManager.Quest_Action.Participate_Complete, instance.Quest, callbackForOK), callbackForKO);
    }

    public void questCancel(GuildQuestInstance instance, Action callbackForOK, Action<eError> callbackForKO) =>
        Pay(instance.Quest.Cancel, eWhere.Quest_Cancel, instance.Quest, E_QUEST_CANCEL, E_GUILD_QUEST_CANCEL,
            "quest/cancel", new() { ["questId"] = instance.Id },
            Recorded(TrackingStatesManager.Quest_Action.Cancel, instance.Quest, callbackForOK), callbackForKO);

    /// <summary>Takes what a step pays.</summary>
    /// <param name="missionId">The number of the goal and of its step: "2_0".</param>
    public void questMissionGrant(GuildQuestInstance instance, string missionId, Action callbackForOK, Action<eError> callbackForKO) =>
        Collect(E_QUEST_MISSION_GRANT, E_GUILD_QUEST_MISSION_GRANT, "quest/mission/grant", new() { ["questId"] = instance.Id, ["missionId"] = missionId },
            Recorded(TrackingStatesManager.Quest_Action.Complete, instance.Quest, callbackForOK), callbackForKO);

    /// <summary>Takes what the player's place pays.</summary>
    public void questRankingCollect(GuildQuestInstance instance, Action callbackForOK, Action<eError> callbackForKO) =>
        Collect(E_QUEST_RANKING_COLLECT, E_GUILD_QUEST_RANKING_COLLECT, "quest/ranking/collect",
            new() { ["questId"] = instance.Id }, callbackForOK, callbackForKO);

    private static Action Recorded(TrackingStatesManager.Quest_Action action, GuildQuest quest, Action then) => () =>
    {
        TrackingStatesManager.Instance.TrackQuestAction(action, quest);
        then();
    };

    public void __questState() => __addActionType(E_QUEST_STATE, done => Flow.addActionGuildQuest("quest/state", E_GUILD_QUEST_STATE, [], (reply, error) =>
    {
        if (error is null)
        {
            mShopQuestTimesCompleted = reply.Members("finished") ?? [];
            setQuestInstances((reply.Items("quests") ?? []).Select(static quest => (quest.Int("questDefinitionId"), quest)));
        }
        done(error);
    }));

    private void __questsStatus() => __addActionType(E_QUEST_STATUSES, done => Service.Quests_Status(answer =>
    {
        if (answer is { IsGood: true, Reply: JsonObject quests })
            setQuestInstances(quests.SelectMany(static kind =>
                (kind.Value as JsonArray ?? []).Select(quest => (int.TryParse(kind.Key, CultureInfo.InvariantCulture, out var code) ? code : 0, quest))));
        done(answer.Error);
    }));

    /// <summary>The time for a quest has run out while the player is here. The server knows how it has ended.</summary>
    private void __checkSlots()
    {
        if (mCallToStatusRoutine is { IsDone: false }) return;
        if (QuestInstances.Count(quest => quest.IsOpen && quest.SecondsLeft < 0 && mRunOut.Add((quest.Id, quest.State))) > 0)
            mCallToStatusRoutine = Run(__questsStatusRoutine());
    }

    private IEnumerator<Wait?> __questsStatusRoutine()
    {
        yield return Wait.Seconds(2);
        __questsStatus();
    }

    private void setQuestInstances(IEnumerable<(int Code, JsonNode? Json)> quests)
    {
        var before = QuestInstances;
        QuestInstances = [.. quests.Where(quest => GetGuildQuestByID(quest.Code) is not null)
            .Select(quest => new GuildQuestInstance(quest.Json!, GetGuildQuestByID(quest.Code)!))];
        MissionsManager.Instance.setQuests(QuestInstances);
        // What the player has put in comes back by letter.
        if (before.Exists(quest => quest is { State: PENDING, OwnContribution: > 0 } && GetGuildQuestInstanceByID(quest.Id) is { State: CANCELLED or EXPIRED }))
            InboxManager.Instance.Timer.needCallInbox();
        handleQuestChangeState();
    }

    /// <summary>Whatever shows quests shows them as they are now.</summary>
    private static void handleQuestChangeState()
    {
        if (PopupManager.Instance.get("GuildQuestDetail").Exists(out var detail)) detail.Get<PopupGuildQuestDetail>()!.questsChange();
        if (PopupManager.Instance.get("GuildQuestShop").Exists(out var shop)) shop.Get<PopupGuildQuestShop>()!.refresh();
        InHall(static hall => hall.refreshQuests());
        GameNotificationsManager.Instance.forceExecute();
    }

    private void __getQuests() => __addActionType(E_QUEST_STATUSES, done =>
    {
        var (known, timestamp) = QuestArchive.Read();
        mShopGuildGameDatas = new(known.Select(static quest => KeyValuePair.Create(quest.Code, quest)));
        Service.Quests_Deltas(mShopGuildGameDatas.Keys, timestamp, answer =>
        {
            if (answer.IsGood) UpdateQuests(answer.Reply);
            done(answer.Error);
        });
    });

    private void UpdateQuests(JsonNode? deltas)
    {
        var (fresh, gone) = ((deltas.Items("add") ?? []).Concat(deltas.Items("update") ?? []).ToArray(), deltas.Items("remove") ?? []);
        foreach (var quest in fresh.Select(static quest => new GuildQuest(quest!))) mShopGuildGameDatas[quest.Code] = quest;
        foreach (var code in gone) mShopGuildGameDatas.Remove(code.AsInt());
        if (fresh.Length + gone.Count > 0) QuestArchive.Write(mShopGuildGameDatas.Values, deltas.Long("timestamp"));
    }

    /// <summary>Asks first: it is the whole guild's place. What the server does not take costs nothing.</summary>
    private void Pay(QuestPrice price, eWhere where, GuildQuest quest, eActionType type, IManagerGameFlowAction.eActionType action,
        string name, JsonObject arguments, Action callbackForOK, Action<eError> callbackForKO)
    {
        var currency = Currency.nameStrToEnum(price.Currency);
        var pack = new TRewardPack([TSingleReward.createReward(price.Currency, price.Amount)!]);
        pack.spendWithConfirmationPopupAndPopupWhenNotEnough(where, $"Quest_{quest.Code}", () =>
        {
            ManagerGameFlow.countSpent(currency, price.Amount);
            __addActionType(type, done => Flow.addActionGuildQuest(name, action, arguments, (reply, error) =>
            {
                var back = error is not null ? price.Amount : price.Amount - reply.Int("contribution", price.Amount);
                if (back > 0) ManagerGameFlow.giveBack(currency, back);
                done(error);
            }), callbackForOK, callbackForKO);
        }, null, null, null);
    }

    private void Collect(eActionType type, IManagerGameFlowAction.eActionType action,
        string name, JsonObject arguments, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(type, done => Flow.addActionGuildQuest(name, action, arguments, (reply, error) =>
        {
            if (error is null)
            {
                var rewards = RewardsParser.getRewards(reply.Text("rewards"));
                rewards.trackRewards(InboxTray.Letter.eSource.qst, TrackingStatesManager.eWhere.Quest_Reward, null);
                rewards.collectRewards(TrackingStatesManager.eWhere.Quest_Reward, InboxTray.Letter.eSource.qst, false);
                rewards.noteOutcome(name, InboxTray.Letter.eSource.qst);
                PendingRewards = rewards;
            }
            done(error);
        }), callbackForOK, callbackForKO);
}
