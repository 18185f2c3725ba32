using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The way from the panel of a level to the battle there.</summary>
internal static class LevelEntrance
{
    /// <summary>Whoever may not go there learns why. Then come the price, the room for runes, and the choice of a team.</summary>
    public static void Enter(DungeonContent content, TLevel level, TDifficultyLevel difficulty)
    {
        if (!IsStillOpen(difficulty.Sku)) return;
        var flow = ManagerGameFlow.getThis();
        var hindrance = !content.checkRestrictionsAvatar(level.Sku) ? "avatar" : !content.checkRestrictionsCreatures(level.Sku) ? "creatures" : "";
        if (hindrance.Length > 0)
        {
            flow.changeState(E_MAP_REQUIREMENTS_NEEDED, null, "regionSku:" + level.Region, "mode:" + hindrance);
            return;
        }
        RewardsParser.getRewards(difficulty.Price).checkWithPopupWhenNotEnough(difficulty.Sku, null, () =>
        {
            if (LimitationsManager.Instance.isFreeUnderLimit(0)) flow.changeState(E_TEAM_SELECTION, FadeBlocker.FADE_BASIC, null, level.Sku, difficulty.Sku, bool.TrueString, difficulty.UseEnemyAvatar.ToString());
            else flow.changeState(content is LevelManager ? E_BATTLE_CONFIRMATION : E_BATTLE_SD_CONFIRMATION, null, difficulty.Sku, level.Sku, level.Region);
        }, null);
    }

    /// <summary>The result of the battle says whether a region is awake for the first time.</summary>
    public static void RememberWhetherWon(string difficultyLevelSku) =>
        PersistenceManager.Instance.CurrentRegionComplete = LevelManager.Instance.DifficultyOf(difficultyLevelSku) != TLevel.eDifficultyLevel.E_EASY
            || LevelManager.Instance.getPlayed(difficultyLevelSku);

    /// <summary>Places close, and some begin anew, while the player stands before them. Then he is told, and nothing is paid.</summary>
    public static bool IsStillOpen(string difficultyLevelSku)
    {
        if (!Exists(difficultyLevelSku))
        {
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_PLACE_MISSING, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            return false;
        }
        var dungeons = SpecialDungeonManager.Instance;
        if (dungeons.getLevelWithDifficultyLevel(difficultyLevelSku) is not { } level) return true;
        dungeons.update();
        var isOpen = dungeons.getUnlockedRegionWithLevel(level.Sku) is not null;
        if (isOpen && dungeons.levelIsEnabled(level)) return true;
        PopupDialogSystemMessage.OpenDialogSystemMessage(
            isOpen ? PopupDialogSystemMessage.eType.E_SPECIAL_DUNGEON_RENEWED : PopupDialogSystemMessage.eType.E_SPECIAL_DUNGEON_EXPIRED,
            UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        return false;
    }

    /// <summary>A table may name a place that this game doesn't have, or let nobody in.</summary>
    private static bool Exists(string difficultyLevelSku)
    {
        if (DungeonContent.Of(difficultyLevelSku) is not { } content) return true;
        var file = content.getLevelWithDifficultyLevel(difficultyLevelSku)?.File ?? "";
        var missing = content.getDifficultyLevel(difficultyLevelSku) is { Allies: < 1 } ? "room for a team"
            : file.Length > 0 && World.Current.Assets.Folder.FileOf("Scene/" + file, ".xml") is null ? "place " + file
            : "";
        if (missing.Length == 0) return true;
        World.Current.Log.Error($"{difficultyLevelSku} can't be played: there is no {missing}.");
        return false;
    }

    /// <summary>Pays for a battle and begins it. Whatever way leads there ends here.</summary>
    /// <param name="team">Ids.</param>
    /// <param name="again">The player comes from a battle in the same place.</param>
    /// <param name="leave">Closes where he comes from.</param>
    public static void Fight(string levelSku, string difficultyLevelSku, IEnumerable<string> team,
        bool allyAvatar, bool enemyAvatar, bool again, Action leave, Action? paid = null)
    {
        if (!IsStillOpen(difficultyLevelSku) || DungeonContent.Of(difficultyLevelSku) is not { } content) return;
        var where = content is LevelManager ? TrackingStatesManager.eWhere.Dungeon : TrackingStatesManager.eWhere.Special;
        RewardsParser.getRewards(content.getDifficultyLevel(difficultyLevelSku)!.Price).spendWithPopupWhenNotEnough(where, difficultyLevelSku, () =>
        {
            paid?.Invoke();
            ManagerGameFlow.getThis().playLevel(leave, levelSku, difficultyLevelSku, string.Join(',', team), allyAvatar, enemyAvatar, again);
        }, null, null);
    }
}
