using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Game.Campaign;

/// <summary>What the player has won of a level or a region of the campaign.</summary>
public static class CampaignProgress
{
    private static LevelManager Campaign => LevelManager.Instance;

    extension(TLevel level)
    {
        public string difficultyLevel(eDifficultyLevel difficulty) => level.DifficultyLevels.ElementAtOrDefault((int)difficulty) ?? "";

        /// <summary>A difficulty that the level does not have keeps nobody back.</summary>
        public bool difficultyPlayed(eDifficultyLevel difficulty) =>
            !Campaign.existsDifficultyLevel(level.difficultyLevel(difficulty)) || Campaign.getPlayed(level.difficultyLevel(difficulty));

        /// <summary>One for each difficulty that is won.</summary>
        public int CountStars => level.DifficultyLevels.Count(Campaign.getPlayed);
        public bool Played => level.CountStars > 0;
    }

    extension(TRegion region)
    {
        public bool PlayedLast => region.Levels.LastOrDefault()?.Played == true;
        public int CountStars => region.Levels.Sum(static level => level.CountStars);
        public bool hasPlayedAllLevelsOnDifficulty(eDifficultyLevel difficulty) => region.Levels.All(level => level.difficultyPlayed(difficulty));

        /// <summary>The first region always; the others when the one before is won on easy.</summary>
        public bool CanBePlayed => region == Campaign.InGameRegions.FirstOrDefault()
            || Campaign.getRegion(region.PrevSku)?.hasPlayedAllLevelsOnDifficulty(eDifficultyLevel.E_EASY) == true;

        /// <summary>The difficulty level to play next on a difficulty, the last one if all are won; empty while the difficulty is closed.</summary>
        public string getLastUnlocked(eDifficultyLevel difficulty)
        {
            if (difficulty != eDifficultyLevel.E_EASY && !region.hasPlayedAllLevelsOnDifficulty(difficulty - 1)) return "";
            return (region.Levels.FirstOrDefault(level => !level.difficultyPlayed(difficulty))
                ?? region.Levels.LastOrDefault(level => Campaign.existsDifficultyLevel(level.difficultyLevel(difficulty))))?.difficultyLevel(difficulty) ?? "";
        }
    }
}
