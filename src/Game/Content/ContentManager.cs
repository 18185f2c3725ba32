using Stonewake.Game.Guilds;
using Stonewake.Game.Modes;

namespace Stonewake.Game.Content;

/// <summary>Has every manager register its content, before anything is parsed.</summary>
public static class ContentManager
{
    /// <summary>The order decides who answers first where a look-up goes over all categories.</summary>
    public static void InitDefinitions()
    {
        ColorPathManager.Instance.addContentCategories();
        InGameIconsManager.Instance.addContentCategories();
        SpeedMultiplierManager.Instance.addContentCategories();
        GlobalVariablesManager.Instance.addContentCategories();
        PricesManager.Instance.addContentCategories();
        BattleManager.Instance.addContentCategories();
        AIManager.Instance.addContentCategories();
        LevelManager.Instance.addContentCategories();
        SpecialDungeonManager.Instance.addContentCategories();
        RaidsManager.Instance.addContentCategories();
    }
}
