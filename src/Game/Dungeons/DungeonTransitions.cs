using Stonewake.Game.Battle;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Dungeons;

/// <summary>The dungeons beside the campaign, and the lists of the best.</summary>
internal static class DungeonTransitions
{
    private const string HeroicGroup = "GroupHeroicDungeon";

    [From(E_SD_MAP)]
    private static Outcome Map(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Home(to),
        E_SD_MAP_DETAIL => ToDungeon(to, to.mParam2, to.mParam1),
        E_MAP => ToScreen(to, "Map"),
        _ => Reject,
    };

    [From(E_SD_MAP_DETAIL)]
    private static Outcome Dungeon(TTransition to) => to.mTo switch
    {
        E_SD_MAP => ToScreen(to, "MapSD"),
        E_GATCHA => ToScreen(to, "Gatcha"),
        E_TEAM_SELECTION => ToTeam(to).Then(CloseDungeon),
        E_MAP_REQUIREMENTS_NEEDED => ToPopup(to, "DungeonLimitations", $"{to.mParam1};{to.mParam2};prevState:{Here}"),
        E_MAP => ToScreen(to, "Map"),
        E_CITY_BUILDING => Home(to),
        E_BATTLE_SD_CONFIRMATION => ToRuneLimit(to, "E_PRE_BATTLE_SD", to.mParam1, to.mParam2, to.mParam3),
        E_TWIN_TOWERS_INFO => ToPopup(to, "TwinTowersInfo", to.mParam1),
        E_BATTLE_ENEMIES_WAVE_INFO => ToPopup(to, to.mParam4, $"{Here},{to.mParam1},{to.mParam2},{to.mParam3}"),
        E_HEROIC_SHOP_PURCHASE => ToPopup(to, "HeroicShopPurchaseDetail", to.mParam1),
        E_LEADERBOARDS => ToScreen(to, "Leaderboards", $"{to.mParam1};{to.mParam2}"),
        E_LEADERBOARDTOE => ToScreen(to, "LeaderboardTOE"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_BATTLE_SD_CONFIRMATION)]
    private static Outcome FullShelves(TTransition to) => to.mTo switch
    {
        E_SD_MAP_DETAIL => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL =>
            ToRuneSale(to, to.mParam4 switch { "E_VICTORY" => "E_VICTORY_SD", "E_FAILURE_NAV" => to.mParam4, _ => "E_MAP_SD" }, to.mParam1, to.mParam2, to.mParam3),
        E_VICTORY => ToPopup(to, "VictoryNavNew"),
        E_FAILURE_NAV => Back(to),
        E_PLAYING => BattleRoads.Again(to),
        _ => Reject,
    };

    [From(E_TWIN_TOWERS_INFO)]
    private static Outcome TowersInfo(TTransition to) => to.mTo is E_SD_MAP_DETAIL ? Back(to) : Reject;

    [From(E_LEADERBOARDS, E_LEADERBOARDTOE)]
    private static Outcome Leaderboards(TTransition to) => to.mTo switch
    {
        E_SD_MAP_DETAIL => Back(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    private static Outcome Home(TTransition to) => Timed(TrackingStatesManager.eGameState.Map, TrackingStatesManager.eGameState.Town, () => ToTown(to));

    private static void CloseDungeon()
    {
        if (ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var open) && open.Get<IScreen>().Exists(out var screen)) screen.close();
    }

    /// <summary>The map of the dungeons, or the first open one of a kind.</summary>
    internal static Destination? ToPlace(string name) => name switch
    {
        "dragonmist" => AvatarManager.Instance.IsFeatureObtained("SpecialDungeons") ? new(E_SD_MAP, "MapSD") : null,
        "toTowerOfHouses" => First("MapSDDetailTowerOfHouses"),
        "toElementalTower" => First("MapSDDetailElementalTower"),
        "toTwinTowers" => First("MapSDDetailTwinTowers"),
        "toGlyphs" => First("MapSDDetailGlyphsDungeon"),
        "toEventSingle" => First("MapSDDetailEventSingleDungeon"),
        "toEvent" => First("MapSDDetailEventDungeon"),
        "toAmber" => First("MapSDDetailAmberDungeon"),
        "toTOE" => First("MapSDDetailInfiniteTower"),
        "toHeroic" => First(static region => region.Group == HeroicGroup),
        _ => null,
    };

    internal static Destination? ToLevel(string sku, bool orRegion)
    {
        var dungeons = SpecialDungeonManager.Instance;
        var level = dungeons.getLevel(sku) ?? dungeons.getLevelWithDifficultyLevel(sku);
        if (level is not null && !dungeons.getLevelIsPlayable(level))
        {
            if (!orRegion) return null;
            sku = level.Region;
            level = null;
        }
        return (level is null ? dungeons.getRegion(sku) : dungeons.getRegionWithLevel(level.Sku)) is { } region && IsOpen(region)
            ? ToRegion(region, level)
            : null;
    }

    internal static Destination? ToHeroicShop() => SpecialDungeonManager.Instance.Regions.FirstOrDefault(static region => region.Group == HeroicGroup
        && IsOpen(region)) is { } region
        ? new(E_SD_MAP_DETAIL, region.PrefabDetail, region.Group + ",toShop") : null;

    private static Destination? First(string detail) => First(region => region.PrefabDetail == detail);

    /// <summary>Where content has no such dungeons the campaign is meant.</summary>
    private static Destination? First(Func<TRegion, bool> fits)
    {
        var regions = SpecialDungeonManager.Instance.Regions.Where(region => region.InGame && fits(region)).ToArray();
        return regions.Length == 0
            ? new(E_MAP, "Map")
            : regions.Where(IsOpen).Select(static region => ToRegion(region, null)).FirstOrDefault(static place => place is not null);
    }

    private static bool IsOpen(TRegion region) => region is { InGame: true, Enabled: true, IsUnlocked: true }
        && AvatarManager.Instance.IsFeatureObtained("SpecialDungeons") && AvatarManager.Instance.IsFeatureObtained(region.Group);

    /// <summary>Each kind of dungeon is told in its own way what to show. Without a level it is the first one that is not won.</summary>
    private static Destination? ToRegion(TRegion region, TLevel? level)
    {
        level ??= SpecialDungeonManager.Instance.getLastUnlocked(region);
        string? parameters = region.PrefabDetail switch
        {
            "MapSDDetailTowerOfHouses" => region.Group,
            "MapSDDetailTwinTowers" => $"{region.Sku},{region.Group}",
            "MapSDDetailInfiniteTower" => "",
            "MapSDDetailElementalTower" or "MapSDDetailGlyphsDungeon" or "MapSDDetailEventSingleDungeon"
                or "MapSDDetailEventDungeon" or "MapSDDetailAmberDungeon" => $"{region.Sku},{level?.DifficultyLevels[0]}",
            _ => null,
        };
        return parameters is null ? null : new(E_SD_MAP_DETAIL, region.PrefabDetail, parameters);
    }
}
