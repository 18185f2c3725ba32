using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.Quests.GuildQuestInstance.QuestInstanceState;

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
    private GuildQuest mQuest = null!;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        (mQuest, mInstance) = (quest, instance);
        var position = instance?.OwnPlace ?? 0;
        own.SetActive(position > 0 && instance is { State: STARTED });
        UIUtils.setText(place, position.ToString(CultureInfo.InvariantCulture));
        RewardsParser.getRewards(position > 0 ? instance!.PlaceReward : "", new RewardsParser.Option_All()).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        collect.SetActive(instance?.HasPlaceReward == true);
        UIUtils.setText(note,
            TranslationsManager.Instance.get(instance?.IsPlaceRewarded == true ? "TID_GUILDS_QUESTS_REWARD_COLLECTED"
                : position == 0 && instance?.IsOver == true ? "TID_GUILDS_QUESTS_LEADERBOARD_NO_PARTICIPATION"
                : ""));
        mScrollList?.clean();
        var content = DefinitionsManager.SharedInstance;
        var hasBegun = instance is { State: STARTED or COMPLETED or EXPIRED };
        var helpers = new UIScrollListFilterTypeHelpers(content.QuestTiers, hasBegun ? instance!.Ranking : null, content.QuestTierOf, PrizeOf);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Helpers", new UIScrollListFilterClass(helpers));

        string PrizeOf(IHelperTier tier)
        {
            var reached = hasBegun ? instance!.Percentage : 100;
            return quest.PrizeOf(content.QuestBracketOf(reached).Sku, tier.Sku);
        }
    }

    [Tap("ButtonRewards")]
    private void __viewRewardsPressed() =>
        ManagerGameFlow.getThis().changeState(E_QUESTS_ALL_REWARDS, null, mQuest.Code.ToString(CultureInfo.InvariantCulture));

    [Tap("ButtonCollect")]
    private void __collectPressed() => ManagerGuilds.getThis().questRankingCollect(mInstance!,
        static () => ManagerGameFlow.getThis().changeState(E_QUESTS_REWARD),
        static _ => QuestFailure.Tell(QuestFailure.General, PopupGuildQuestDetail.closeAndRefresh));
}
