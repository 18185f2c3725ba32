using Stonewake.Rules.Economy;
using Stonewake.Tests;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Weeks;

/// <summary>
/// What other goods than money buy: things from the shelves of the Bandstand, the hall and the dreams,
/// friends for Footprints, outfits, cocoa for the guild, and battles that are won without a fight.
/// </summary>
internal sealed class Shelves(PlayedGame game, Diary diary)
{
    /// <summary>Badges are bought when somebody needs one.</summary>
    private static readonly Currency.eType[] Spent =
    [
        E_AMBER, E_REPUTATION_POINT, E_GUILD_COIN, E_CREATURE_PART_1_STAR, E_CREATURE_PART_2_STAR, E_CREATURE_PART_3_STAR, E_CREATURE_PART_4_STAR
    ];

    private const string Books = "shop_basket_books";

    /// <summary>For the next badge, and for who helps with it.</summary>
    private const int SpareHum = 180;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>New shapes wait for nothing but Songbooks, and there are some to be had. He saves for them.</summary>
    public static bool WantsBooks => ShopManager.Instance.get(Books) is { IsAvailable: true }
        && Team.All.Any(creature => (creature.RankBase > 1 || Team.Best().Contains(creature)) && Training.WaitsForBooks(creature));

    /// <summary>The dearest things first.</summary>
    public void Visit()
    {
        var guild = ManagerGuilds.getThis();
        if (WantsBooks) Buy(ShopManager.Instance.get(Books)!);
        foreach (var item in DefinitionsManager.SharedInstance.Table<Rules.Shops.ShopItem>().Select(static row => ShopManager.Instance.get(row.Sku)).OfType<ShopManager.TItem>().OrderByDescending(Promise).ToArray())
            if (item.ShowInShop && Spent.Contains(item.CurrencyType) && IsOfUse(item)
                && item.GuildLevel <= (guild.UserGuildId.Length > 0 ? guild.getUserGuildLevel() : 0)) Buy(item);
        while (PlayerProfile.Instance.getCurrency(E_ESSENCE) > SpareHum && Buy(ShopManager.Instance.get("shop_dream_tea")!)) { }
        foreach (var cocoa in GuildPotionsManager.Instance.Skus)
            if (guild.UserGuildId.Length > 0 && GuildPotionsManager.Instance.countObtainedPotions(cocoa) is > 0 and var cups)
            {
                Flow.addActionGuildPotionConsume(cocoa, cups);
                GuildPotionsManager.Instance.remove(cocoa, cups);
                game.Settle();
            }
        foreach (var creature in Team.All.DistinctBy(static creature => creature.Sku).ToArray())
            foreach (var outfit in SkinsManager.Instance.getSkinsPerCreatureSku(creature.Sku)
                .Where(static outfit => !SkinsManager.Instance.ObtainedSkins.Contains(outfit)))
                if (SkinsManager.Instance.getSkin(outfit) is { Purchasable: true } skin
                    && skin.Price.Contains("skinCell", StringComparison.Ordinal) && Purse.Pay(skin.Price))
                {
                    Flow.addActionSkinPurchase(outfit, null);
                    game.Settle();
                    diary.Note("an outfit");
                }
    }

    /// <summary>Of several guests the one who would soon change his shape, because much of what it takes is there.</summary>
    private static double Promise(ShopManager.TItem item) => item.Creature is { EvolutionPattern.Length: > 0 } guest
        && EvolveItemsManager.Instance.getPattern(guest.EvolutionPattern) is { } price
        ? price.Items.Average(static part => Math.Min(1, EvolveItemsManager.Instance.countObtainedItem(part.Sku) / (double)part.Amount)) : 0;

    /// <summary>Dawn and Dusk Songbooks are for somebody who waits for them.</summary>
    private static bool IsOfUse(ShopManager.TItem item) =>
        !item.Rewards.Contains("lightBook", StringComparison.Ordinal) && !item.Rewards.Contains("darkBook", StringComparison.Ordinal)
        || Team.All.Any(creature => item.Rewards.Contains(creature.Element + "Book", StringComparison.Ordinal) && Training.WaitsForBooks(creature));

    /// <returns>False if there is none to be had.</returns>
    public bool Buy(ShopManager.TItem item)
    {
        if (!item.IsAvailable
            || !Purse.Buy(FormattableString.Invariant($"{GoodNames.Rows.First(row => row.Currency == item.CurrencyType.ToString()).Name}:{item.Price}")))
            return false;
        if (item.ShopType == ShopManager.EShopType.E_GUILDS) Flow.addActionGuildShopPurchase(item.Sku);
        else Flow.addActionShopPurchase(item.Sku);
        game.Settle();
        return true;
    }

    /// <summary>Pep that is left in the evening, for the battle that pays best where everything is won.</summary>
    public void SkipBattles()
    {
        var story = LevelManager.Instance;
        if (story.DifficultyLevelsCompleted.Where(battle => story.difficultyLevelUnlocked(battle, story.DifficultyOf(battle))
            && story.getDifficultyLevel(battle) is { RewardsInstant.Length: > 0 })
            .MaxBy(battle => ShopManager.getAmountFromStr(story.getDifficultyLevel(battle)!.RewardsInstant, TSingleReward.eRewardType.sc)) is not { } best)
            return;
        var known = story.getDifficultyLevel(best)!;
        var pep = ShopManager.getAmountFromStr(known.Price, TSingleReward.eRewardType.energy);
        double[] limits =
        [
            PlayerProfile.Instance.getCurrency(E_TICKETS), PlayerProfile.Instance.getCurrency(E_ENERGY) / pep,
            LimitationsManager.Instance.getTickets(story.DifficultyOf(best))
        ];
        if ((int)limits.Min() is not (> 0 and var times) || !Purse.Pay($"energy:{pep * times};instantTicket:{times}")) return;
        var rewards = RewardsParser.getRewards(known.RewardsInstant, times);
        Flow.addActionDungeonInstant(best, times, ref rewards, null, null);
        game.Settle();
    }
}
