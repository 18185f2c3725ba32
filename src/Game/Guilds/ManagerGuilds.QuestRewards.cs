using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Missions.MissionStatus.eStatus;
using static Stonewake.Game.Tracking.TrackingStatesManager.eWhere;

namespace Stonewake.Game.Guilds;

/// <summary>Who has put in what for a quest, who has done how much, and what that pays.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>What a member has put into a collection.</summary>
    public sealed record TQuestContribution(TSingleReward Contribution, string UserID);

    /// <summary>Who has done how much for a quest.</summary>
    public sealed class TQuestRanking
    {
        public sealed class TUser(int score, string userId)
        {
            public int Score { get; set; } = score;
            public string UserId => userId;
        }

        private readonly List<TUser> mUsers = [];

        public TQuestRanking() { }

        /// <param name="node">A list of "uid" and "score".</param>
        public TQuestRanking(JsonNode? node)
        {
            foreach (var user in node as JsonArray ?? [])
                if (user.Has("uid") && user.Has("score")) mUsers.Add(new(user.Int("score"), user.Text("uid")));
        }

        /// <summary>The player has got what his place pays.</summary>
        public bool Rewarded { get; set; }

        /// <summary>Who did most comes first.</summary>
        public IReadOnlyList<TUser> Users
        {
            get
            {
                mUsers.Sort(static (one, other) => one.Score != other.Score ? other.Score.CompareTo(one.Score) : string.CompareOrdinal(one.UserId, other.UserId));
                return mUsers;
            }
        }

        /// <summary>From 1; -1 for somebody who did nothing.</summary>
        public int getPositionForUserId(string userId) => Users.Index().FirstOrDefault(user => user.Item.UserId == userId, (-2, null!)).Index + 1;

        public int getTotalUsers() => mUsers.Count;

        public void addScoreForUserId(string userId, int score)
        {
            if (mUsers.Find(user => user.UserId == userId) is { } known) known.Score += score;
            else mUsers.Add(new(score, userId));
        }

        public void resetScoreForUserId(string userId)
        {
            if (mUsers.Find(user => user.UserId == userId) is { } known) known.Score = 0;
        }
    }

    private readonly Dictionary<string, List<TQuestContribution>> mContributions = [];
    private readonly Dictionary<string, TQuestRanking> mRankings = [];
    private readonly Dictionary<string, string> mLeadContributors = [];
    private TRewardPack? mPendingRewardsPack;

    public IReadOnlyList<TQuestContribution> getContributionsByQuestId(string id) => mContributions.GetValueOrDefault(id) ?? [];

    public TQuestContribution? getContributionsByQuestIdAndUserId(string id, string userId) =>
        getContributionsByQuestId(id).FirstOrDefault(contribution => contribution.UserID == userId);

    public int getTotalContributions(string id) => getContributionsByQuestId(id).Sum(static contribution => contribution.Contribution.Amount);

    /// <summary>Who has chosen the quest; empty if nobody knows.</summary>
    public string getLeadContributionIdByQuestId(string id) => mLeadContributors.GetValueOrDefault(id, "");

    public TQuestRanking? getRanking(string id) => mRankings.GetValueOrDefault(id);
    public int getUserPositionOfUserByQuestId(string id, string userId) => getRanking(id)?.getPositionForUserId(userId) ?? -1;
    public int getTotalUsersByQuestId(string id) => getRanking(id)?.getTotalUsers() ?? 0;

    /// <summary>How much of a quest is done, in percent.</summary>
    public double getTotalProgressByQuestId(GuildQuestInstance instance) => instance.Quest is not { } quest ? 0
        : quest.Percentage(goal => MissionsManager.Instance.getAllInstanceQuests(instance.Key).LastOrDefault(step => step.QuestGoal == goal) is { } last
            ? MissionsManager.Instance.getCurrent(last.Sku)
            : null);

    /// <summary>What the player's place in a quest pays as it is now.</summary>
    public string getPrize(GuildQuestInstance instance) => instance.Quest is not { } quest ? "" : DefinitionsManager.SharedInstance.getRewards(quest,
        getTotalProgressByQuestId(instance), getUserPositionOfUserByQuestId(instance.m_strUniqueID, OwnId), getTotalUsersByQuestId(instance.m_strUniqueID));

    public static bool hasMissionsRewards(GuildQuestInstance instance) => MissionsManager.Instance.getInstanceQuests(E_CAN_BE_GRANTED, instance.Key).Count > 0;

    /// <summary>The player's place waits to be paid.</summary>
    public bool hasRankingReward(GuildQuestInstance instance) =>
        instance.IsOver && getRanking(instance.m_strUniqueID) is { Rewarded: false } && getPrize(instance).Length > 0;

    public bool hasExpiredRewards(GuildQuestInstance instance) => hasRankingReward(instance) || hasMissionsRewards(instance);

    public bool hasCurrentRewards() => Service.GetGuildQuestsInstanceWithIDs(mSlots.Where(static id => id is { Length: > 0 })).Exists(hasMissionsRewards);

    /// <summary>Until the time for it is over, too.</summary>
    public bool hasExpiredRewards() => QuestInstances.Any(instance => instance.IsOver && CanBePaid(instance) && hasExpiredRewards(instance));

    public TRewardPack? getPendingRewards() => mPendingRewardsPack;
    public void cleanPendingRewards() => mPendingRewardsPack = null;
    public void addPendingRewards(TRewardPack rewards) => (mPendingRewardsPack ??= new()).join(rewards.getCloned());

    /// <summary>The player has done something for a quest.</summary>
    public void addScoreForMission(string missionSku, int amount)
    {
        if (InstanceOf(missionSku) is { } instance) getRanking(instance.m_strUniqueID)?.addScoreForUserId(OwnId, amount);
    }

    public void zeroScoreForMission(string missionSku)
    {
        if (InstanceOf(missionSku) is { } instance) getRanking(instance.m_strUniqueID)?.resetScoreForUserId(OwnId);
    }

    /// <summary>Takes what the player's places pay in quests that are over. False if there is none among them.</summary>
    public bool questRankingCollect(IEnumerable<string> ids, Action? callbackForOK, Action<eError>? callbackForKO)
    {
        var over = Service.GetGuildQuestsInstanceWithIDs(ids).FindAll(static instance => instance is { IsOver: true, Quest: not null });
        // Until the end the others may have done more than the game knows.
        if (over.Exists(instance => !mSettled.Contains(instance.m_strUniqueID))) __questStateAndProgress();
        return over.Count > 0 && __addActionType(E_QUEST_RANKING_COLLECT,
            done => Flow.addActionGuildQuestRankingCollect(over.Select(static instance => instance.m_strUniqueID), (_, error) =>
            {
                if (error is null)
                {
                    var prizes = new TRewardPack();
                    foreach (var instance in over)
                    {
                        if (hasRankingReward(instance)) prizes.addReward(RewardsParser.getRewards(getPrize(instance)));
                        if (getRanking(instance.m_strUniqueID) is { } ranking) ranking.Rewarded = true;
                    }
                    Collect(prizes, "quest/ranking/collect");
                    addPendingRewards(prizes);
                }
                done(error);
            }), callbackForOK, callbackForKO);
    }

    /// <summary>Takes what a step pays.</summary>
    /// <param name="missionId">The goal.</param>
    /// <param name="amount">From when on the step is paid.</param>
    /// <param name="callbackWhenDone">Runs when the claim is on its way.</param>
    public bool questMissionGrant(string id, string missionId, int amount, Action callbackWhenDone) => __addActionType(E_QUEST_MISSION_GRANT,
        done => Flow.addActionQuestMissionGrant(id, missionId, amount, callbackWhenDone, (_, error) => done(error)));

    /// <summary>Takes all that is left of quests that are over. False if one of them is not.</summary>
    public bool questMissionGrantRemaining(IReadOnlyList<string> ids, Action callbackWhenDone)
    {
        var over = Service.GetGuildQuestsInstanceWithIDs(ids);
        return over.Count == ids.Count && over.TrueForAll(static instance => instance.IsOver) && __addActionType(E_QUEST_MISSION_GRANT_REMAINING,
            done => Flow.addActionQuestMissionGrantRemaining(ids, callbackWhenDone, (_, error) =>
            {
                if (error is null)
                {
                    var prizes = new TRewardPack();
                    foreach (var mission in over.SelectMany(static instance => MissionsManager.Instance.getAllInstanceQuests(instance.Key)))
                    {
                        if (MissionsManager.Instance.getStatus(mission.Sku) != E_CAN_BE_GRANTED) continue;
                        prizes.addReward(mission.RewardsToCollect);
                        MissionsManager.Instance.setStatus(E_COMPLETED, mission.Sku);
                    }
                    Collect(prizes, "quest/mission/grantremaining");
                    addPendingRewards(prizes);
                }
                done(error);
            }));
    }

    /// <summary>What the game does not know of, the server gives at the next login.</summary>
    private static void Collect(TRewardPack prizes, string action)
    {
        if (prizes.Count == 0) return;
        prizes.trackRewards(InboxTray.Letter.eSource.qst, Quest_Reward, null);
        prizes.collectRewards(Quest_Reward, InboxTray.Letter.eSource.qst, false);
        prizes.noteOutcome(action, InboxTray.Letter.eSource.qst);
    }

    /// <summary>What is left of quests that are no longer shown is taken when the player comes into the hall, which shows it.</summary>
    internal void CollectLeftovers()
    {
        string[] Hidden(Func<GuildQuestInstance, bool> pays) =>
        [
            .. QuestInstances.Where(instance => instance is { IsOver: true, m_iStartedAt: >= 0 } && CanBePaid(instance)
                    && getRemainingQuestInstanceFinishedTime(instance.m_strUniqueID) <= 0 && pays(instance))
                .Select(static instance => instance.m_strUniqueID)
        ];

        var (steps, places) = (Hidden(hasMissionsRewards), Hidden(hasRankingReward));
        if (steps.Length > 0) questMissionGrantRemaining(steps, static () => { });
        if (places.Length > 0) questRankingCollect(places, null, null);
    }

    private bool CanBePaid(GuildQuestInstance instance) => getRemainingQuestInstanceExpiredTime(instance.m_strUniqueID) > 0;

    private void setContributorsForQuestID(string id, JsonObject contributions)
    {
        mContributions[id] = [.. contributions
            .Where(static giver => giver.Value.Has("currency") && giver.Value.Has("amount"))
            .Select(static giver => (Uid: giver.Key, Contribution: TSingleReward.createReward(giver.Value.Text("currency"), giver.Value.Int("amount"))))
            .Where(static giver => giver.Contribution is not null)
            .Select(static giver => new TQuestContribution(giver.Contribution!, giver.Uid))];
    }

    /// <summary>The player has put something in.</summary>
    private void addContributor(string id, TSingleReward contribution)
    {
        if (!mContributions.TryGetValue(id, out var all)) mContributions[id] = all = [];
        if (all.Find(known => known.UserID == OwnId && known.Contribution.Type == contribution.Type) is { } own) own.Contribution.Amount += contribution.Amount;
        else all.Add(new(contribution.Cloned, OwnId));
    }

    private void SetRanking(GuildQuestInstance instance)
    {
        if (instance.m_kProgress is not { } progress) return;
        mRankings[instance.m_strUniqueID] = new(progress.At("ranking")) { Rewarded = progress.Flag("rankingRewarded") };
    }
}
