using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's hall, and the popups that lie over it and lead back there.</summary>
internal static class GuildTransitions
{
    internal const string Hall = "Guilds";

    [From(E_GUILDS_MAIN)]
    private static Outcome Main(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_GUILDS_CREATION => ToPopup(to, "GuildCreation", to.mParam1),
        E_GUILD_SEARCH => ToPopup(to, "GuildSearch"),
        E_GUILD_MEMBER_DETAIL => ToPopup(to, "GuildMemberDetail", to.mParam1),
        E_GUILDS_HELP_SECTION => ToPopup(to, "GuildHelpSection", to.mParam1),
        E_GUILDS_REQUESTS => ToPopup(to, "GuildRequests"),
        E_GUILD_DETAIL => ToPopup(to, "GuildDetail", $"{to.mParam1},{Here}"),
        E_GATCHA_ITEM_REWARD => ToPopup(to, "GatchaReward", $"{to.mParam1};{Here}"),
        E_NEW_CHAT => ToScreen(to, "Chat", "E_GUILDS"),
        E_QUESTS_SHOP => ToPopup(to, "GuildQuestShop"),
        E_QUESTS_DETAIL => ToPopup(to, "GuildQuestDetail", $"{to.mParam1},{Here}"),
        E_QUESTS_REWARD => ToPopup(to, "GuildQuestLoot", Here),
        E_GUILDS_POTIONS => ToPopup(to, "GuildPotions"),
        E_GUILD_SHOP_PURCHASE => ToPopup(to, "GuildShopPurchaseDetail", to.mParam1),
        E_GUILD_LEVEL_UP => ToPopup(to, "GuildLevelUp", Here),
        E_TEAM_SELECTION => ToRaidTeam(to, Hall),
        E_GUILDS_RAID_DETAIL => ToPopup(to, "GuildRaidDetail", to.mParam1),
        E_GUILDS_RAID_REWARDED => ToPopup(to, "GuildRaidRewarded", $"{to.mParam1},{to.mParam2}"),
        E_DARK_CHEST_NO_SIM_ALLOWED => ToRuneLimit(to, "E_NO_DARK_CHEST_ALLOWED"),
        E_GUILD_RAID_LOOT => ToPopup(to, "GuildRaidLoot"),
        _ => Reject,
    };

    [From(E_GUILDS_CREATION)]
    private static Outcome Creation(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN => Back(to),
        E_GUILDS_CREATION_LEVEL => ToPopup(to, "GuildCreationSettingsLevel", to.mParam1),
        E_GUILDS_CREATION_LEAGUE => ToPopup(to, "GuildCreationSettingsLeague", to.mParam1),
        E_COUNTRY_SELECTION => ToPopup(to, "GuildCountrySelection", to.mParam1),
        _ => Reject,
    };

    [From(E_COUNTRY_SELECTION)]
    private static Outcome Country(TTransition to) =>
        to.mTo is E_GUILDS_CREATION ? Back(to).Then<PopupGuildCreation>("GuildCreation", popup => popup.setCountry(to.mParam1)) : Reject;

    [From(E_GUILDS_CREATION_LEVEL)]
    private static Outcome Level(TTransition to) =>
        to.mTo is E_GUILDS_CREATION
            ? Back(to).Then<PopupGuildCreation>("GuildCreation", popup => popup.setLevel(int.TryParse(to.mParam1, out var level) ? level : 1))
            : Reject;

    [From(E_GUILDS_CREATION_LEAGUE)]
    private static Outcome League(TTransition to) =>
        to.mTo is E_GUILDS_CREATION
            ? Back(to).Then<PopupGuildCreation>("GuildCreation",
                popup => popup.setLeague(int.TryParse(to.mParam1, out var group) ? group : ManagerGuilds.AnyLeague))
            : Reject;

    [From(E_GUILD_SEARCH)]
    private static Outcome Search(TTransition to) => to.mTo switch
    {
        E_GUILD_DETAIL => ToPopup(to, "GuildDetail", $"{to.mParam1},{Here}"),
        E_GUILDS_MAIN => Back(to),
        _ => Reject,
    };

    [From(E_GUILD_DETAIL)]
    private static Outcome Detail(TTransition to) => to.mTo switch
    {
        E_GUILD_SEARCH => Back(to),
        E_GUILDS_MAIN => Back(to, "GuildSearch"),
        _ => Reject,
    };

    [From(E_GUILD_SHOP_PURCHASE)]
    private static Outcome Purchase(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN => Back(to),
        E_NEW_RUNE => ToPopup(to, "NewRune", $"E_GUILDS_MAIN;{to.mParam1}"),
        E_GUILD_SHOP_PURCHASE_REWARD => ToPopup(to, "GuildShopSingleLoot", to.mParam1 + ";E_GUILDS_MAIN"),
        E_GUILD_SHOP_PURCHASE_LIMIT => ToRuneLimit(to, "E_GUILD_SHOP_LIMIT", to.mParam1, to.mParam2),
        _ => Reject,
    };

    [From(E_GUILD_SHOP_PURCHASE_LIMIT)]
    private static Outcome PurchaseFullShelves(TTransition to) => to.mTo switch
    {
        E_GUILD_SHOP_PURCHASE => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_GUILD_SHOP", to.mParam1),
        _ => Reject,
    };

    [From(E_GUILD_SHOP_PURCHASE_REWARD, E_GUILDS_HELP_SECTION, E_GUILDS_RAID_REWARDED)]
    private static Outcome Popups(TTransition to) => to.mTo is E_GUILDS_MAIN ? Back(to) : Reject;

    [From(E_GUILD_RAID_LOOT)]
    private static Outcome RaidLoot(TTransition to) => to.mTo is E_GUILDS_MAIN ? BackToRaids(to) : Reject;

    [From(E_GUILD_MEMBER_DETAIL)]
    private static Outcome Member(TTransition to) => to.mTo is E_GUILDS_MAIN or E_GUILDS_REQUESTS ? Back(to) : Reject;

    [From(E_GUILDS_REQUESTS)]
    private static Outcome Requests(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN => Back(to),
        E_GUILD_MEMBER_DETAIL => ToPopup(to, "GuildMemberDetail", to.mParam1),
        _ => Reject,
    };

    [From(E_GUILDS_POTIONS)]
    private static Outcome Potions(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN => Back(to),
        E_GUILD_LEVEL_UP => ToPopup(to, "GuildLevelUp", Here),
        _ => Reject,
    };

    [From(E_GUILD_LEVEL_UP)]
    private static Outcome LevelUp(TTransition to) => to.mTo is E_GUILDS_MAIN or E_GUILDS_POTIONS ? Back(to) : Reject;

    [From(E_DARK_CHEST_NO_SIM_ALLOWED)]
    private static Outcome ChestFullShelves(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN or E_CITY_BUILDING => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_GUILDS_MAIN"),
        _ => Reject,
    };

    [From(E_GUILDS_RAID_DETAIL)]
    private static Outcome Raid(TTransition to) => to.mTo switch
    {
        E_GUILDS_MAIN => BackToRaids(to),
        E_TEAM_SELECTION => ToRaidTeam(to, Hall, "GuildRaidDetail"),
        E_CHARACTER_DETAIL => ToPopup(to, "CharacterDetail", $"{to.mParam1};{to.mParam2};{Here};{to.mParam3}"),
        _ => Reject,
    };

    /// <summary>What has happened to a raid while a popup lay over the hall was told to that alone.</summary>
    private static Outcome BackToRaids(TTransition to) => Back(to).Then(ManagerGuilds.refreshRaids);

    private static Outcome ToRaidTeam(TTransition to, params string[] closing) => ToScreen(to, "CharacterSelection",
        $"levelSku:{to.mParam1};difficultyLevelSku:{to.mParam2};allyAvatar:{to.mParam4};enemyAvatar:{to.mParam5};isRaid:true;raidId:{to.mParam3}", closing);

    [Shortcut("guilds", "TID_SHORTCUT_GUILDS")]
    private static Destination? ToGuild(string parameter) => ToHall(parameter switch
    {
        "raid" => "toRaid",
        "quest" => "toQuest",
        _ => "",
    });

    /// <param name="page">Only members see one.</param>
    internal static Destination? ToHall(string page)
    {
        var guilds = ManagerGuilds.getThis();
        return AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.guilds)
            && guilds.ServiceIsAvailable && (page == "" || guilds.UniverseGuildId != "")
            ? new(E_GUILDS_MAIN, Hall, page) : null;
    }
}
