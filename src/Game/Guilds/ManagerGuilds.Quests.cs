using System.Globalization;
using Stonewake.Engine.Time;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Guilds;

/// <summary>What the guild undertakes: quests are chosen, paid for together and called off. The server has the last word.</summary>
public sealed partial class ManagerGuilds
{
    private JsonObject mShopQuestTimesCompleted = [];

    /// <summary>They are over, and the game knows how they ended.</summary>
    private readonly HashSet<string> mSettled = [];

    /// <summary>All quests that guilds can choose.</summary>
    public IEnumerable<GuildQuest> ShopGuildGameDatas => Service.GetGuildAllQuests().Values.Where(CanBeChosen);

    /// <summary>Nothing that it needs is missing, and its prices are of goods that there are.</summary>
    internal static bool CanBeChosen(GuildQuest quest) =>
        quest.IsWhole && quest.Prices.All(static price => TSingleReward.createReward(price.Currency, price.Amount) is not null);

    /// <summary>Those of the player's guild.</summary>
    public IReadOnlyCollection<GuildQuestInstance> QuestInstances => [.. Service.GetGuildAllQuestInstances().Values.Where(static instance => instance.Quest is not null)];

    public int getShopQuestFinishedByShopQuestId(int code) => mShopQuestTimesCompleted.Int(code.ToString(CultureInfo.InvariantCulture));
    public void setShopQuestFinished(JsonObject finished) => mShopQuestTimesCompleted = (JsonObject)finished.DeepClone();

    public void addShopQuestFinished(int code) =>
        mShopQuestTimesCompleted[code.ToString(CultureInfo.InvariantCulture)] = getShopQuestFinishedByShopQuestId(code) + 1;

    /// <summary>The text id of why the guild cannot choose a quest now; empty if it can.</summary>
    public string CanPurchase(GuildQuest quest) =>
        getUserGuildLevel() < quest.GuildLevel || Guild?.m_iMemberCount < quest.MinMembers ? "TID_GUILDS_QUESTS_REQUIREMENTS_NOT_MET"
            : !hasFreeSlots() ? "TID_GUILDS_QUESTS_NO_SLOTS"
            : !hasFreeSlots(quest.Type) ? "TID_GUILDS_QUESTS_SAME_TYPE_OPEN"
            : "";

    /// <summary>False for one that guilds cannot choose.</summary>
    public bool questPurchase(int code, Action callbackForOK, Action<eError> callbackForKO)
    {
        if (Service.GetGuildQuestByID(code) is not { } quest || !CanBeChosen(quest)) return false;
        Pay(quest.PurchasePrice, eWhere.Guilds, code, (currency, amount) => __addActionType(E_QUEST_PURCHASE, done =>
            Flow.addActionGuildQuestPurchase(code, (reply, error) =>
            {
                if (error is null)
                {
                    createGuildInstance(reply.Int("slot"), reply.Text("questId"), code);
                    TFeedbackChatItem.SendQuestUpdatedOnPurchase(reply.Text("questId"));
                }
                else ManagerGameFlow.giveBack(currency, amount);
                done(error);
            }), callbackForOK, callbackForKO));
        return true;
    }

    /// <summary>Puts something into the collection. What is no longer wanted comes back at once.</summary>
    public bool questContribute(string questId, TSingleReward contribution, Action callbackForOK, Action<eError> callbackForKO)
    {
        if (Service.GetGuildQuestInstanceByID(questId) is not { Quest: not null } instance) return false;
        Pay(new(contribution.CurrencyName, contribution.Amount), eWhere.Quest_Participate, instance.m_iParentQuest, (currency, amount) =>
            __addActionType(E_QUEST_CONTRIBUTE, done => Flow.addActionGuildQuestContribute(questId, contribution, (reply, error) =>
            {
                var (status, taken) = (reply.Text("currentStatus"), reply.Int("contribution"));
                if (status is not ("PENDING" or "STARTED" or "CANCELLED")) error ??= eError.E_SERVICE_UNAVAILABLE;
                if (error is not null || status == "CANCELLED") taken = 0;
                if (amount > taken) ManagerGameFlow.giveBack(currency, amount - taken);
                if (error is null && Service.GetGuildQuestInstanceByID(questId) is { } now) Contributed(now, status, taken);
                done(error ?? (status == "CANCELLED" ? eError.E_410_GONE : null));
            }), callbackForOK, callbackForKO));
        return true;

        void Contributed(GuildQuestInstance now, string status, int taken)
        {
            if (status == "CANCELLED")
            {
                questContributors(questId);
                return;
            }
            if (taken > 0)
            {
                var given = contribution.Cloned;
                given.Amount = taken;
                addContributor(questId, given);
            }
            if (status != "STARTED")
            {
                TFeedbackChatItem.SendQuestUpdatedContributed(questId);
                return;
            }
            // Somebody else may have been quicker. Then the service tells when it began.
            if (now.m_eState != E_QUEST_PENDING || taken == 0)
            {
                addAction(__questStateAndProgress);
                return;
            }
            Begin(now);
            TFeedbackChatItem.SendGuildQuestStarted();
            TFeedbackChatItem.SendQuestUpdatedOnStarted(questId);
            TrackingStatesManager.Instance.TrackQuestAction(Quest_Action.Participate_Complete, now);
        }
    }

    /// <summary>Only before it has begun.</summary>
    public bool questCancel(string questId, Action callbackForOK, Action<eError> callbackForKO)
    {
        if (Service.GetGuildQuestInstanceByID(questId) is not { m_eState: E_QUEST_PENDING, Quest: { } quest }) return false;
        Pay(quest.CancelPrice, eWhere.Quest_Cancel, quest.Code, (currency, amount) => __addActionType(E_QUEST_CANCEL, done =>
            Flow.addActionGuildQuestCancel(questId, (_, error) =>
            {
                if (error is null)
                {
                    // What the player has put in comes back by letter.
                    if (getContributionsByQuestIdAndUserId(questId, OwnId) is not null) InboxManager.Instance.Timer.needCallInbox();
                    removeQuestInstanceFromInstanceId(questId, E_QUEST_CANCELLED);
                    TFeedbackChatItem.SendQuestUpdatedCancelled(questId);
                    TrackingStatesManager.Instance.TrackQuestAction(Quest_Action.Cancel, questId);
                }
                else ManagerGameFlow.giveBack(currency, amount);
                done(error);
            }), callbackForOK, callbackForKO));
        return true;
    }

    /// <summary>The player has just come, or the time for a quest has run out: the service knows how all of them are.</summary>
    private void __questsStatus() => __addActionType(E_QUEST_STATUSES, Service.Quests_Status);

    /// <summary>Which quests there are; how far they are follows.</summary>
    public void __questStateAndProgress() => __addActionType(E_QUEST_STATE, done => Flow.addActionGuildQuestState((reply, error) =>
    {
        if (error is null) setQuestInstanceState(reply!);
        done(error);
    }));

    /// <summary>All that the list of quests leaves out, at one go. What is over stays as it is.</summary>
    private void __questStateAndProgressStep2(bool progress) => __addActionType(E_QUEST_PROGRESS, done =>
    {
        var (left, failure) = (1, default(eError?));
        foreach (var instance in QuestInstances)
        {
            if (progress && !mSettled.Contains(instance.m_strUniqueID)) __questProgress(instance.m_strUniqueID, Awaited());
            if (instance.m_eState == E_QUEST_PENDING) __questContributors(instance.m_strUniqueID, Awaited());
        }
        Flow.addActionGuildQuestFinished(mUserGuildId, (reply, error) =>
        {
            if (error is null) setShopQuestFinished(reply!);
            Answered(error);
        });

        Action<eError?> Awaited()
        {
            left++;
            return Answered;
        }

        void Answered(eError? error)
        {
            failure ??= error;
            if (--left > 0) return;
            handleQuestChangeState([]);
            done(failure);
        }
    });

    private void __questProgress(string questId, Action<eError?> done) => Flow.addActionGuildQuestProgress(questId, (reply, error) =>
    {
        if (error is null) setQuestInstanceProgress(questId, reply!);
        done(error);
    });

    private void __questContributors(string questId, Action<eError?> done) => Flow.addActionGuildQuestContributors(questId, (reply, error) =>
    {
        if (error is null) setContributorsForQuestID(questId, reply.Members("contributions") ?? []);
        done(error);
    });

    /// <summary>Asks who has put in how much.</summary>
    public void questContributors(string questId) => __addActionType(E_QUEST_CONTRIBUTIONS, done => __questContributors(questId, error =>
    {
        handleQuestChangeState([questId]);
        done(error);
    }));

    private void __getQuests() => __addActionType(E_NONE, Service.Quests_Deltas);

    /// <summary>Asks first: it is the whole guild's place. What the server does not take costs nothing.</summary>
    private static void Pay(QuestPrice price, eWhere where, int code, Action<Currency.eType, int> paid)
    {
        var currency = Currency.nameStrToEnum(price.Currency);
        new TRewardPack([TSingleReward.createReward(price.Currency, price.Amount)!])
            .spendWithConfirmationPopupAndPopupWhenNotEnough(where, $"Quest_{code}", () =>
            {
                ManagerGameFlow.spendMissions(currency, price.Amount);
                paid(currency, price.Amount);
            }, null, null, null);
    }
}
