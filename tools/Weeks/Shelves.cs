using Stonewake.Rules.Economy;
using Stonewake.Tests;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Weeks;

/// <summary>What other goods than money buy: things from the shelves of the Bandstand, the hall and the dreams, friends for Footprints, outfits, cocoa for the guild, and battles that are won without a fight.</summary>
internal sealed class Shelves(PlayedGame game, Diary diary)
{
    /// <summary>Badges are bought when somebody needs one.</summary>
    private static readonly Currency.eType[] Spent = [E_AMBER, E_REPUTATION_POINT, E_GUILD_COIN, E_CREATURE_PART_1_STAR, E_CREATURE_PART_2_STAR, E_CREATURE_PART_3_STAR, E_CREATURE_PART_4_STAR];

    private const string Books = "shop_basket_books";

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>New shapes wait for nothing but Songbooks, and there are some to be had. He saves for them.</summary>
    public static bool WantsBooks => ShopManager.Instance.get(Books) is { IsAvailable: true } && Team.All.Any(creature => (creature.RankBase > 1 || Team.Best().Contains(creature)) && Training.WaitsForBooks(creature));

    /// <summary>The dearest things first.</summary>
    public void Visit()
    {
        var guild = ManagerGuilds.getThis();
        if (WantsBooks) Buy(ShopManager.Instance.get(Books)!);
        foreach (var sku in DefinitionsManager.SharedInstance.Table<Rules.Shops.ShopItem>().Select(static row => row.Sku).ToArray())
            if (ShopManager.Instance.get(sku) is { ShowInShop: true } item && Spent.Contains(item.CurrencyType) && IsOfUse(item) && item.GuildLevel <= (guild.UserGuildId.Length > 0 ? guild.getUserGuildLevel() : 0)) Buy(item);
        foreach (var cocoa in GuildPotionsManager.Instance.Skus)
            if (guild.UserGuildId.Length > 0 && GuildPotionsManager.Instance.countObtainedPotions(cocoa) is > 0 and var cups)
            {
                Flow.addActionGuildPotionConsume(cocoa, cups);
                GuildPotionsManager.Instance.remove(cocoa, cups);
                game.Settle();
            }
        foreach (var creature in Team.All.DistinctBy(static creature => creature.Sku).ToArray())
            foreach (var outfit in SkinsManager.Instance.getSkinsPerCreatureSku(creature.Sku).Where(static outfit => !SkinsManager.Instance.ObtainedSkins.Contains(outfit)))
                if (SkinsManager.Instance.getSkin(outfit) is { Purchasable: true } skin && skin.Price.Contains("skinCell", StringComparison.Ordinal) && Purse.Pay(skin.Price))
                {
                    Flow.addActionSkinPurchase(outfit, null);
                    game.Settle();
                    diary.Note("an outfit");
                }
    }

    /// <summary>Nobody reads Dawn and Dusk Songbooks to a house without light and dark.</summary>
    private static bool IsOfUse(ShopManager.TItem item) =>
        !(item.Rewards.Contains("lightBook", StringComparison.Ordinal) && !Team.All.Any(static creature => creature is { Element: "light", IsSpider: false })
        || item.Rewards.Contains("darkBook", StringComparison.Ordinal) && !Team.All.Any(static creature => creature.Element == "dark"));

    /// <returns>False if there is none to be had.</returns>
    public bool Buy(ShopManager.TItem item)
    {
        if (!item.IsAvailable || !Purse.Buy(FormattableString.Invariant($"{GoodNames.Rows.First(row => row.Currency == item.CurrencyType.ToString()).Name}:{item.Price}"))) return false;
        if (item.ShopType == ShopManager.EShopType.E_GUILDS) Flow.addActionGuildShopPurchase(item.Sku);
        else Flow.addActionShopPurchase(item.Sku);
        game.Settle();
        return true;
    }

    /// <summary>Pep that is left in the evening, for the battle that pays best where everything is won.</summary>
    public void SkipBattles()
    {
        var story = LevelManager.Instance;
        if (story.DifficultyLevelsCompleted.Where(battle => story.difficultyLevelUnlocked(battle, story.DifficultyOf(battle)) && story.getDifficultyLevel(battle) is { RewardsInstant.Length: > 0 })
            .MaxBy(battle => ShopManager.getAmountFromStr(story.getDifficultyLevel(battle)!.RewardsInstant, TSingleReward.eRewardType.sc)) is not { } best) return;
        var known = story.getDifficultyLevel(best)!;
        var pep = ShopManager.getAmountFromStr(known.Price, TSingleReward.eRewardType.energy);
        double[] limits = [PlayerProfile.Instance.getCurrency(E_TICKETS), PlayerProfile.Instance.getCurrency(E_ENERGY) / pep, LimitationsManager.Instance.getTickets(story.DifficultyOf(best))];
        if ((int)limits.Min() is not (> 0 and var times) || !Purse.Pay($"energy:{pep * times};instantTicket:{times}")) return;
        var rewards = RewardsParser.getRewards(known.RewardsInstant, times);
        Flow.addActionDungeonInstant(best, times, ref rewards, null, null);
        game.Settle();
    }
}
