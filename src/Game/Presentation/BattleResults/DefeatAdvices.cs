using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Helps players who lose: a word about what to do, but not too often a day.</summary>
public static class DefeatAdvices
{
    private const int MostPerDay = 2, ManyDefeats = 3, FirstRegionOfExperts = 4;

    /// <summary>What each popup speaks of.</summary>
    private const string Runes = "1", Tea = "2", Stars = "3";

    /// <param name="moment">What says first how the battle has ended.</param>
    public static void Check(Component popup, string difficultyLevelSku, ResultMoment moment)
    {
        if (!IsExperienced() && Next(difficultyLevelSku) is { } type) popup.Run(Open(popup, type, moment));
    }

    /// <summary>Counts the defeat. Answers the advice that fits, or none when it was heard often enough today.</summary>
    public static string? Next(string difficultyLevelSku)
    {
        var stored = PersistenceManager.Instance;
        var today = TimeUtils.Local(World.Current.Clock.UtcNow).DayOfYear;
        var data = stored.AdvicesData is { Length: > 0 } text && JsonReading.Parse(text) is JsonObject known && known.Int("day") == today
            ? known
            : new JsonObject { ["day"] = today };
        var type = Count(data, "levels", difficultyLevelSku) == ManyDefeats ? Stars
            : PotionsManager.Instance.CountObtained == 0 ? Runes
            : CanGrow ? Tea : Stars;
        var shown = data.Members("advicesShown")?.Int(type) < MostPerDay || data.Members("advicesShown") is null;
        if (shown) Count(data, "advicesShown", type);
        stored.AdvicesData = data.ToJsonString();
        return shown ? type : null;
    }

    /// <summary>Whoever is grown needs a star before more tea.</summary>
    private static bool CanGrow => CreatureManager.Instance.Obtained.items().Any(static creature => !creature.IsMaxLevel);

    private static bool IsExperienced() =>
        LevelManager.Instance.InGameRegions.ElementAtOrDefault(FirstRegionOfExperts) is { CanBePlayed: true };

    private static int Count(JsonObject data, string group, string key)
    {
        var counts = data.EnsureMembers(group);
        var count = counts.Int(key) + 1;
        counts[key] = count;
        return count;
    }

    private static IEnumerator<Wait?> Open(Component popup, string type, ResultMoment moment)
    {
        // A new level comes first.
        do yield return Wait.Seconds(0.1f);
        while (moment.Exists() || !UIManager.Instance.isPopupOnTop(popup.Owner)
            || !ManagerGameFlow.getThis().surprise(ManagerGameFlow.eGameState.E_FAILURE_ADVICE, type));
    }
}
