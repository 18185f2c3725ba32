using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The way from the panel of a level to the battle there.</summary>
internal static class LevelEntrance
{
    /// <summary>Whoever may not go there learns why. Then come the price, the room for runes, and the choice of a team.</summary>
    public static void Enter(DungeonContent content, TLevel level, TDifficultyLevel difficulty)
    {
        var flow = ManagerGameFlow.getThis();
        var hindrance = !content.checkRestrictionsAvatar(level.Sku) ? "avatar" : !content.checkRestrictionsCreatures(level.Sku) ? "creatures" : "";
        if (hindrance.Length > 0)
        {
            flow.changeState(E_MAP_REQUIREMENTS_NEEDED, null, "regionSku:" + level.Region, "mode:" + hindrance);
            return;
        }
        RewardsParser.getRewards(difficulty.Price).checkWithPopupWhenNotEnough(difficulty.Sku, null, () =>
        {
            if (LimitationsManager.Instance.isFreeUnderLimit(0)) flow.changeState(E_TEAM_SELECTION, null, level.Sku, difficulty.Sku, bool.TrueString, difficulty.UseEnemyAvatar.ToString());
            else flow.changeState(content is LevelManager ? E_BATTLE_CONFIRMATION : E_BATTLE_SD_CONFIRMATION, null, difficulty.Sku, level.Sku, level.Region);
        }, null);
    }
}
