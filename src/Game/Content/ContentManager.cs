namespace Stonewake.Game.Content;

/// <summary>Has every manager register its content, before anything is parsed.</summary>
public static class ContentManager
{
    /// <summary>The order decides who answers first where a look-up goes over all categories.</summary>
    public static void InitDefinitions()
    {
        CreatureManager.Instance.addContentCategories();
        SpellManager.Instance.addContentCategories();
        RandomSpellsManager.Instance.addContentCategories();
        LevelManager.Instance.addContentCategories();
        ColorPathManager.Instance.addContentCategories();
        BattleEventsManager.Instance.addContentCategories();
        SpecialDungeonManager.Instance.addContentCategories();
        TowerOfEternityManager.Instance.addContentCategories();
        RaidsManager.Instance.addContentCategories();
        MagicHouseManager.Instance.addContentCategories();
        CreatureConfigurationsManager.Instance.addContentCategories();
        InGameIconsManager.Instance.addContentCategories();
        CreatureCounterArrowsManager.Instance.addContentCategories();
        SpeedMultiplierManager.Instance.addContentCategories();
        RuneManager.Instance.addContentCategories();
        AnimatedObjectCollectionManager.Instance.addContentCategories();
        ShopManager.Instance.addContentCategories();
        RankManager.Instance.addContentCategories();
        CityBuildingManager.Instance.addContentCategories();
        CurrenciesManager.Instance.addContentCategories();
        EvolveItemsManager.Instance.addContentCategories();
        GlobalVariablesManager.Instance.addContentCategories();
        PricesManager.Instance.addContentCategories();
        GatchaManager.Instance.addContentCategories();
        PotionsManager.Instance.addContentCategories();
        GuildPotionsManager.Instance.addContentCategories();
        PatternRewardManager.Instance.addContentCategories();
        AIManager.Instance.addContentCategories();
        StatsManager.Instance.addContentCategories();
        MissionsManager.Instance.addContentCategories();
        BattleManager.Instance.addContentCategories();
        LimitationsManager.Instance.addContentCategories();
        CountriesManager.Instance.addContentCategories();
        ColorManager.Instance.addContentCategories();
        HeroicStarsManager.Instance.addContentCategories();
        SkinsManager.Instance.addContentCategories();
        BattlePassManager.Instance.addContentCategories();
        GameNotificationsContentManager.Instance.addContentCategories();
    }
}
