using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Helps players who lose: a word about what to do, but not too often a day.</summary>
public static class DefeatAdvices
{
    private const int MostPerDay = 2, ManyDefeats = 3, FirstRegionOfExperts = 4;

    /// <summary>What each popup says.</summary>
    public const string Runes = "1", Tea = "2", Growth = "3", MoreStars = "4", MoreFriends = "5";

    /// <param name="moment">What says first how the battle has ended.</param>
    public static void Check(Component popup, Scene battle, ResultMoment moment)
    {
        if (IsExperienced()) return;
        if (Next(battle.DifficultyLevelSku, WhatHelps(battle.SelectedAllies, battle.CurrentSceneConfig?.NumAllies ?? 0)) is { } type)
            popup.Run(Open(type, moment));
    }

    /// <summary>What the player has and did not use, the best first.</summary>
    /// <param name="places">In the team.</param>
    public static string WhatHelps(IReadOnlyCollection<string> team, int places)
    {
        var owned = CreatureManager.Instance.Obtained;
        CreatureData[] fighters = [.. team.Select(owned.getById).OfType<CreatureData>()];
        CreatureData[] home = [.. owned.Keys.Where(id => !team.Contains(id) && !Whereabouts.IsAway(id)).Select(owned.getById).OfType<CreatureData>()];
        var potions = PotionsManager.Instance;
        return Array.Exists(home, own => Array.Exists(fighters, other => own.Rank > other.Rank && Strength(own) > Strength(other))) ? MoreStars
            : home.Length > 0 && fighters.Length < places ? MoreFriends
            : potions.Skus.Any(sku => potions.countObtained(sku) > 0) ? Tea
            : Array.Exists(fighters, HasPlaceForGlyph) ? Runes
            : Growth;
    }

    /// <summary>One that lies in the drawer would fit.</summary>
    public static bool HasPlaceForGlyph(CreatureData creature) =>
        creature.RuneHoles.Exists(static place => place.IsFree && RuneManager.Instance.Obtained.Values.Any(
            rune => rune.ShapeSku == place.RuneShapeSku && !RuneManager.Instance.isRuneEngraved(rune.ID)));

    /// <summary>Counts the defeat. Answers the advice that fits, or none when it was heard often enough today.</summary>
    public static string? Next(string difficultyLevelSku, string help)
    {
        var stored = PersistenceManager.Instance;
        var today = TimeUtils.Local(World.Current.Clock.UtcNow).DayOfYear;
        var data = stored.AdvicesData is { Length: > 0 } text && JsonNode.Parse(text) is JsonObject known && known.Int("day") == today
            ? known
            : new JsonObject { ["day"] = today };
        var defeats = Count(data, "levels", difficultyLevelSku);
        var type = defeats == ManyDefeats && help is (Runes or Tea) ? Growth : help;
        var shown = data.Members("advicesShown")?.Int(type) < MostPerDay || data.Members("advicesShown") is null;
        if (shown) Count(data, "advicesShown", type);
        stored.AdvicesData = data.ToJsonString();
        return shown ? type : null;
    }

    private static float Strength(CreatureData creature) =>
        creature.getStatAndIncrement(CreatureData.eStatType.hp) * creature.getStatAndIncrement(CreatureData.eStatType.attack);

    private static bool IsExperienced() =>
        LevelManager.Instance.InGameRegions.ElementAtOrDefault(FirstRegionOfExperts) is { CanBePlayed: true };

    private static int Count(JsonObject data, string group, string key)
    {
        if (data[group] is not JsonObject counts) data[group] = counts = [];
        var count = counts.Int(key) + 1;
        counts[key] = count;
        return count;
    }

    private static IEnumerator<Wait?> Open(string type, ResultMoment moment)
    {
        while (moment.Exists()) yield return null;
        yield return Wait.Seconds(0.1f);
        if (ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_FAILURE_ADVICE, null, type)) PointerRouter.Current.Surprised();
    }
}
