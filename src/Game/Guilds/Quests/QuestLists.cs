using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

public static class QuestLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>What the guild could undertake of one kind. What is under way comes first, then what the guild is ready for.</summary>
        public static UIScrollListFilterClass idGuildQuestShop(eQuestType type)
        {
            var guilds = ManagerGuilds.getThis();
            return Rows<PopupGuildQuestShopItem, GuildQuest>("UI/Popups/PopupGuildQuestShop Items/Item",
                guilds.ShopGuildGameDatas.Where(quest => quest.Type == type && quest.Available(TimeUtils.NowServer))
                    .OrderBy(quest => guilds.getOpenInstance(quest.Code) is null).ThenBy(static quest => quest.Sort)
                    .ThenBy(static quest => quest.GuildLevel).ThenBy(static quest => quest.MinMembers), static (card, quest) => card.configure(quest));
        }

        /// <summary>What the guild has ended.</summary>
        public static UIScrollListFilterClass idGuildQuestsExpired(IEnumerable<GuildQuestInstance> quests) =>
            Rows<ItemQuest, GuildQuestInstance>("UI/Screens/ScreenGuilds Items/ItemQuest", quests, static (row, quest) => row.configure(quest));

        /// <summary>Who has put something in, the most first.</summary>
        public static UIScrollListFilterClass idGuildQuestContributors(IEnumerable<ManagerGuilds.TQuestContribution> given) =>
            Rows<ParticipationItem, (int Index, ManagerGuilds.TQuestContribution Item)>("UI/Popups/PopupGuildQuestDetail Items/ParticipationItem",
                given.OrderByDescending(static giver => giver.Contribution.Amount).Index(),
                static (row, giver) => row.configure(giver.Index + 1, giver.Item.UserID, giver.Item.Contribution.Amount, giver.Item.Contribution));

        /// <summary>Who has helped, below what his place pays. Before it has begun, the places alone.</summary>
        /// <param name="bracket">How much of the quest is done.</param>
        public static UIScrollListFilterClass idGuildQuestParticipationProgress(GuildQuest quest, TPercentageComplete bracket, (string UserId, long Score)[]? users)
        {
            var content = DefinitionsManager.SharedInstance;
            return new(new UIScrollListFilterTypeGuildQuestParticipationProgress(content.QuestTiers, users, content.getTier,
                tier => quest.PrizeOf(bracket.Sku, tier.Sku), bracket.Amount));
        }

        /// <summary>What all places get, for each part of a quest that is done.</summary>
        public static UIScrollListFilterClass idGuildQuestPercentages(GuildQuest quest) =>
            Rows<QuestLeaderboardRewardItem, TPercentageComplete>("UI/Popups/PopupGuildQuestLeaderboardInfoRewards Items/QuestLeaderboardRewardItem",
                DefinitionsManager.SharedInstance.Table<TPercentageComplete>().Reverse(),
                (column, bracket) => column.configure(quest, bracket, DefinitionsManager.SharedInstance.QuestTiers));
    }

    private static UIScrollListFilterClass Rows<TRow, T>(string template, IEnumerable<T> things, Action<TRow, T> configure) where TRow : IScrollBoxItem =>
        new(new UIScrollListFilterTypeGuildRows<TRow, T>(template, things, configure));
}
