using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>Who helped, in which place, and what the places get.</summary>
public sealed class ParticipationQuestTab : Component
{
    [Part("SelfPosition")] private SceneObject own = null!;
    [Part("AmountSelfPosition")] private TextView place = null!;
    [Part("RewardsList")] private SceneObject rewards = null!;
    [Part("ButtonCollect")] private SceneObject collect = null!;
    [Part("TextCollected")] private TextView note = null!;

    private UIScrollList? mScrollList;

    /// <summary>What the list shows. Others go on all the time, and whoever reads it stays where he is until something in it changes.</summary>
    private string mListed = "";
    private GuildQuest mQuest = null!;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        (mQuest, mInstance) = (quest, instance);
        var guilds = ManagerGuilds.getThis();
        var (position, ranking) = instance is null ? (-1, null)
            : (guilds.getUserPositionOfUserByQuestId(instance.m_strUniqueID, ManagerGuilds.OwnId), guilds.getRanking(instance.m_strUniqueID));
        own.SetActive(position > 0 && instance is { m_eState: E_QUEST_STARTED });
        UIUtils.setText(place, position.ToString(CultureInfo.InvariantCulture));
        RewardsParser.getRewards(position > 0 ? guilds.getPrize(instance!) : "", new RewardsParser.Option_All()).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        collect.SetActive(instance is not null && guilds.hasRankingReward(instance));
        UIUtils.setText(note,
            TranslationsManager.Instance.get(ranking?.Rewarded == true ? "TID_GUILDS_QUESTS_REWARD_COLLECTED"
                : position < 1 && instance?.IsOver == true ? "TID_GUILDS_QUESTS_LEADERBOARD_NO_PARTICIPATION"
                : ""));
        var hasBegun = instance is { m_eState: E_QUEST_STARTED or E_QUEST_COMPLETED or E_QUEST_EXPIRED, m_iStartedAt: >= 0 };
        var bracket = DefinitionsManager.SharedInstance.getPercentageComplete(hasBegun ? guilds.getTotalProgressByQuestId(instance!) : 100);
        (string UserId, long Score)[]? users = hasBegun ? [.. (ranking?.Users ?? []).Select(static user => (user.UserId, (long)user.Score))] : null;
        var listed = $"{quest.Code} {bracket.Sku} {hasBegun} {string.Join(' ', users ?? [])}";
        if (listed == mListed) return;
        mListed = listed;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Helpers", UIScrollListFilterClass.idGuildQuestParticipationProgress(quest, bracket, users));
    }

    [Tap("ButtonRewards")]
    private void __viewRewardsPressed() =>
        ManagerGameFlow.getThis().changeState(E_QUESTS_ALL_REWARDS, null, mQuest.Code.ToString(CultureInfo.InvariantCulture));

    [Tap("ButtonCollect")]
    private void __collectPressed() => ManagerGuilds.getThis().questRankingCollect([mInstance!.m_strUniqueID],
        static () => ManagerGameFlow.getThis().changeState(E_QUESTS_REWARD),
        static error => QuestFailure.Tell(error, QuestFailure.General, PopupGuildQuestDetail.closeAndRefresh));
}
