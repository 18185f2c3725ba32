using Stonewake.Game.Battle;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;
using static Stonewake.Game.Tracking.TrackingStatesManager.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>Map, region, team: the way to a battle, and the questions that it raises.</summary>
internal static class CampaignTransitions
{
    [From(E_MAP)]
    private static Outcome World(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Home(to),
        E_MAP_DETAIL => ToDungeon(to, "MapDetail", to.mParam1),
        E_SD_MAP => ToScreen(to, "MapSD"),
        _ => Reject,
    };

    [From(E_MAP_DETAIL)]
    private static Outcome Region(TTransition to) => to.mTo switch
    {
        E_MAP => ToScreen(to, "Map"),
        E_TEAM_SELECTION => ToTeam(to, "MapDetail"),
        E_CITY_BUILDING => Home(to),
        E_PLAY_INSTANT_TICKETS => ToPopup(to, "Tickets", to.mParam1),
        E_MAP_NO_SIM_ALLOWED => ToRuneLimit(to, "E_NO_SIM_ALLOWED", to.mParam1, to.mParam2, to.mParam3),
        E_MAP_REQUIREMENTS_NEEDED => ToPopup(to, "DungeonLimitations", $"{to.mParam1};{to.mParam2};prevState:{Here}"),
        E_BATTLE_CONFIRMATION => ToRuneLimit(to, "E_PRE_BATTLE", to.mParam1, to.mParam2, to.mParam3),
        E_BATTLE_ENEMIES_WAVE_INFO => ToEnemies(to),
        _ => Reject,
    };

    [From(E_MAP_REQUIREMENTS_NEEDED)]
    private static Outcome Requirements(TTransition to) => to.mTo is E_MAP_DETAIL or E_SD_MAP_DETAIL ? Back(to) : Reject;

    [From(E_MAP_NO_SIM_ALLOWED)]
    private static Outcome NoRoomForShortcut(TTransition to) => to.mTo switch
    {
        E_MAP_DETAIL => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_INSTANT_TICKETS", to.mParam1, to.mParam2, to.mParam3),
        _ => Reject,
    };

    [From(E_PLAY_INSTANT_TICKETS)]
    private static Outcome Shortcut(TTransition to) => to.mTo switch
    {
        E_MAP_DETAIL => Back(to),
        E_PLAY_INSTANT_TICKETS_REWARDS => ToPopup(to, "TicketsReward", to.mParam1),
        _ => Reject,
    };

    [From(E_PLAY_INSTANT_TICKETS_REWARDS)]
    private static Outcome ShortcutRewards(TTransition to) => to.mTo switch
    {
        E_MAP_DETAIL => Back(to),
        E_SIM_ITEM_REWARD_RUNE_EXCEEDED => ToRuneLimit(to, "E_ADVISE_SIM"),
        _ => Reject,
    };

    [From(E_SIM_ITEM_REWARD_RUNE_EXCEEDED)]
    private static Outcome ShortcutRunes(TTransition to) => to.mTo is E_PLAY_INSTANT_TICKETS_REWARDS ? Back(to) : Reject;

    [From(E_BATTLE_CONFIRMATION)]
    private static Outcome NoRoomForLoot(TTransition to) => to.mTo switch
    {
        E_MAP_DETAIL => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL =>
            ToRuneSale(to, to.mParam4 is "E_VICTORY" or "E_FAILURE_NAV" ? to.mParam4 : "E_MAP", to.mParam1, to.mParam2, to.mParam3),
        E_VICTORY => ToPopup(to, "VictoryNavNew"),
        E_FAILURE_NAV => Back(to),
        E_PLAYING => BattleRoads.Again(to),
        _ => Reject,
    };

    [From(E_TEAM_SELECTION)]
    private static Outcome Team(TTransition to) => to.mTo switch
    {
        // Back to the level for which the team was.
        E_MAP_DETAIL => ToScreen(to, "MapDetail", $"{to.mParam1},{to.mParam2},noOpenTickets"),
        E_SD_MAP_DETAIL => ToScreen(to, to.mParam2, $"{to.mParam1},{to.mParam3}"),
        E_PLAYING => BattleRoads.Begin(to),
        E_CITY_BUILDING => Home(to),
        E_BATTLE_ENEMIES_WAVE_INFO => ToEnemies(to),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        E_GUILDS_MAIN => ToScreen(to, "Guilds", to.mParam1),
        E_GUILD_RAID_INFO_BATTLE_MODES => ToPopup(to, "GuildRaidInfoBattleModes", Here),
        E_HEROIC_AFFECTATIONS => ToPopup(to, "HeroicAffectations", $"{to.mParam1};{to.mParam2};{Here}"),
        _ => Reject,
    };

    [From(E_GUILD_RAID_INFO_BATTLE_MODES)]
    private static Outcome RaidModes(TTransition to) => to.mTo is E_TEAM_SELECTION ? Back(to) : Reject;

    /// <summary>Over the choice of a team, or over a battle.</summary>
    [From(E_HEROIC_AFFECTATIONS)]
    private static Outcome Auras(TTransition to) => to.mTo is E_TEAM_SELECTION or E_PLAYING ? Back(to) : Reject;

    [From(E_BATTLE_ENEMIES_WAVE_INFO)]
    private static Outcome Enemies(TTransition to) => to.mTo switch
    {
        E_MAP_DETAIL or E_SD_MAP_DETAIL or E_TEAM_SELECTION or E_PLAYING => Back(to),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    private static Outcome Home(TTransition to) => Timed(Map, Town, () => ToTown(to));

    private static Outcome ToEnemies(TTransition to) => ToPopup(to, "BattleEnemies", $"{Here},{to.mParam1},{to.mParam2},{to.mParam3}");

    /// <param name="parameter">Regions, levels or difficulty levels of any kind, "," between them: the first that is open.</param>
    [Shortcut("battle", "TID_SHORTCUT_BATTLE")]
    private static Destination? ToBattle(string parameter) => ToBattle(parameter, orRegion: true);

    /// <summary>The same, but a level that is not open does not lead to its region.</summary>
    [Shortcut("battleRestricted", "TID_SHORTCUT_BATTLE")]
    private static Destination? ToOpenBattle(string parameter) => ToBattle(parameter, orRegion: false);

    private static Destination? ToBattle(string parameter, bool orRegion)
    {
        if (parameter == "") return new(E_MAP, "Map");
        if (DungeonTransitions.ToPlace(parameter) is { } named) return named;
        return parameter.Split(',')
            .Select(sku => ToLevel(sku, orRegion) ?? DungeonTransitions.ToLevel(sku, orRegion))
            .FirstOrDefault(static place => place is not null);
    }

    private static Destination? ToLevel(string sku, bool orRegion)
    {
        var campaign = LevelManager.Instance;
        var level = campaign.getLevel(sku) ?? campaign.getLevelWithDifficultyLevel(sku);
        if ((level is null ? campaign.getInGameRegion(sku) : campaign.getRegionWithLevel(level.Sku))
            is not { Enabled: true, CanBePlayed: true } region) return null;
        // The hardest that is open, unless one is named.
        if (level?.DifficultyLevels.LastOrDefault(difficulty => (sku == level.Sku || sku == difficulty)
            && campaign.levelIsEnabled(level, campaign.DifficultyOf(difficulty))) is { } open)
            return new(E_MAP_DETAIL, "MapDetail", $"{region.Sku},{open},noOpenTickets");
        return level is null || orRegion ? new(E_MAP_DETAIL, "MapDetail", region.Sku) : null;
    }
}
