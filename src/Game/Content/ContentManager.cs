using Stonewake.Game.Battle.Scenes.Events;
using Stonewake.Game.Guilds;
using Stonewake.Game.Modes;
using Stonewake.Game.Tutorial;

namespace Stonewake.Game.Content;

/// <summary>Has every manager register its content, before anything is parsed.</summary>
public static class ContentManager
{
    /// <summary>The order decides who answers first where a look-up goes over all categories.</summary>
    public static void InitDefinitions()
    {
        CreatureManager.Instance.addContentCategories();
        AvatarManager.Instance.addContentCategories();
        SpellManager.Instance.addContentCategories();
        RandomSpellsManager.Instance.addContentCategories();
        LevelManager.Instance.addContentCategories();
        ColorPathManager.Instance.addContentCategories();
        SpecialDungeonManager.Instance.addContentCategories();
        RaidsManager.Instance.addContentCategories();
        TowerOfEternityManager.Instance.addContentCategories();
        MagicHouseManager.Instance.addContentCategories();
        CreatureConfigurationsManager.Instance.addContentCategories();
        InGameIconsManager.Instance.addContentCategories();
        CreatureCounterArrowsManager.Instance.addContentCategories();
        SpeedMultiplierManager.Instance.addContentCategories();
        RuneManager.Instance.addContentCategories();
        ShopManager.Instance.addContentCategories();
        LotteryRewardsManager.Instance.addContentCategories();
        DailyRewardsManager.Instance.addContentCategories();
        RankManager.Instance.addContentCategories();
        MissionsManager.Instance.addContentCategories();
        CurrenciesManager.Instance.addContentCategories();
        EvolveItemsManager.Instance.addContentCategories();
        GlobalVariablesManager.Instance.addContentCategories();
        LimitationsManager.Instance.addContentCategories();
        PricesManager.Instance.addContentCategories();
        GatchaManager.Instance.addContentCategories();
        PotionsManager.Instance.addContentCategories();
        GuildPotionsManager.Instance.addContentCategories();
        PatternRewardManager.Instance.addContentCategories();
        AIManager.Instance.addContentCategories();
        BattleEventsManager.Instance.addContentCategories();
        StatsManager.Instance.addContentCategories();
        BattleManager.Instance.addContentCategories();
        CountriesManager.Instance.addContentCategories();
        HeroicStarsManager.Instance.addContentCategories();
        SkinsManager.Instance.addContentCategories();
        WikiManager.Instance.addContentCategories();
        ExclusiveStonesManager.Instance.addContentCategories();
        BattlePassManager.Instance.addContentCategories();
        ColorManager.Instance.addContentCategories();
        TutorialManager.Instance.addContentCategories();
        LandExpeditionsManager.Instance.addContentCategories();
        AnimatedObjectCollectionManager.Instance.addContentCategories();
    }
}
