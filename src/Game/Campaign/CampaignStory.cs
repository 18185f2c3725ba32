using static Stonewake.Game.Battle.Modes.DungeonContent;

namespace Stonewake.Game.Campaign;

/// <summary>The story plays by itself: each piece once, on the way to a battle that is still to be won.</summary>
internal static class CampaignStory
{
    /// <summary>The conversation about a level; few have one.</summary>
    public static string Of(string regionSku, string levelSku) => $"opt_lore_{regionSku}_{levelSku}";

    public static void Play(string piece)
    {
        PersistenceManager.Instance.addToldStory(piece);
        ConversationManager.Instance.Play(piece);
    }

    /// <summary>Whoever has come past a piece without hearing it hears it now.</summary>
    public static void GoOn(string levelSku, string difficultyLevelSku)
    {
        var campaign = LevelManager.Instance;
        if (!LaunchSettings.Current.GreetsPlayer || TutorialManager.Instance.IsTeaching
            || campaign.getLevel(levelSku) is not { } level || campaign.getRegion(level.Region) is not { } region
            || campaign.DifficultyOf(difficultyLevelSku) != TLevel.eDifficultyLevel.E_EASY || campaign.getPlayed(difficultyLevelSku)) return;
        var pieces = region.Levels.TakeWhile(other => other.PrevLevel != levelSku).Select(static other => Of(other.Region, other.Sku));
        if (pieces.LastOrDefault(ConversationManager.Instance.Exists) is { } piece && PersistenceManager.Instance.ToldStories?.Contains(piece) != true)
            Play(piece);
    }
}
