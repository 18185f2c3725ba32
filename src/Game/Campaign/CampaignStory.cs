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

    /// <summary>For whoever asks for it: with its end once that has happened.</summary>
    public static void Retell(TLevel level)
    {
        var piece = Of(level.Region, level.Sku);
        if (LevelManager.Instance.getPlayed(level.DifficultyLevels[0])) ConversationManager.Instance.Play(piece, End(piece));
        else Play(piece);
    }

    /// <summary>A region is awake, and its last battle may have ended a story.</summary>
    public static void Close(TLevel level)
    {
        if (LaunchSettings.Current.GreetsPlayer && !TutorialManager.Instance.IsTeaching) ConversationManager.Instance.Play(End(Of(level.Region, level.Sku)));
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

    private static string End(string piece) => piece + "_end";
}
