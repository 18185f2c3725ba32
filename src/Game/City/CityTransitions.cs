using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;
using static Stonewake.Game.Tracking.TrackingStatesManager.eGameState;

namespace Stonewake.Game.City;

/// <summary>Nearly every place is entered from the town. Large ones take its place, the others lie over it.</summary>
internal static class CityTransitions
{
    private const string Town = ScreenCityBuilding.NAME;

    [From(E_CITY_BUILDING)]
    private static Outcome Leave(TTransition to) => to.mTo switch
    {
        E_BUBBLES_TASKS => ToScreen(to, "BubbleTask", "", Town),
        E_BATTLE_PASS => ToScreen(to, "BattlePass", "", Town),
        E_AVATAR => ToScreen(to, "AvatarMain", "", Town),
        E_MAP => Timed(TrackingStatesManager.eGameState.Town, Map, () => ToScreen(to, "Map", "", Town)),
        E_CHARACTER_MANAGEMENT => ToScreen(to, "CharacterManagement", "", Town),
        E_GATCHA => ToScreen(to, "Gatcha", to.mParam1, Town),
        E_ARENA => ToScreen(to, "PVPMain", "", Town),
        E_GUILDS_MAIN => ToScreen(to, "Guilds", "", Town),
        E_MISSIONS => ToScreen(to, "Missions", "", Town),
        E_CHARACTER_COLLECTION => ToScreen(to, "CharacterCollection", "", Town),
        E_EVENTS => ToScreen(to, "Events", "", Town),
        E_SKINS_MANAGEMENT => ToScreen(to, "SkinManagement", "", Town),

        E_QUESTS => ToScreen(to, "Quests"),
        E_NEW_CHAT => ToScreen(to, "Chat", Here),
        E_TRADE_SYSTEM => ToScreen(to, "TradeSystem"),
        E_LAND_EXPEDITIONS => ToScreen(to, "LandExpeditions"),

        E_LOTTERY => ToPopup(to, "Lottery"),
        E_INVENTORY => ToPopup(to, "Inventory", Here),
        E_BUBBLE_INFO => ToPopup(to, "BubbleTaskInfo"),
        E_FRIENDS_MANAGEMENT => ToPopup(to, "FriendManagement"),
        E_RESOURCES_POPUP => ToPopup(to, "CurrencyBuilding", to.mParam1),
        E_CITY_BUILDING_SETTINGS => ToPopup(to, "SettingsCityBuilding"),
        E_INBOX => ToPopup(to, "Inbox"),
        E_CITY_BUILDING_INFO or E_BUILDING_INFO => ToPopup(E_CITY_BUILDING_INFO, "BuildingInfo", to.mParam1),
        E_TRIGGERED_OFFER => ToPopup(to, to.mParam1, to.mParam2 + "," + to.mParam3),
        E_COLLECT_REWARD => ToPopup(to, "RudovuDuzuvoRewards", to.mParam1),
        E_AFK_NO_SIM_ALLOWED => ToRuneLimit(to, "E_AFK_REWARDS"),
        E_DAILY_REWARDS => ToPopup(to, "DailyReward"),
        E_MAGICAL_SHOP => ToPopup(to, "MagicalShop"),
        E_CUSTOMIZER => ToPopup(to, "Customizer", to.mParam1),
        E_QUESTS_SHOP => ToPopup(to, "GuildQuestShop"),
        E_REMIND_CONNECT => ToPopup(to, "DialogLoginReminder"),
        E_LEGAL_TERMS => ToPopup(to, "DialogConfirmLegal"),
        E_ANNOUNCEMENT_EXCLUSIVE_STONE => ToPopup(to, "AnnouncementExclusiveStone", Here),
        E_ANNOUNCEMENT_COTM => ToPopup(to, "AnnouncementCOTM"),
        _ => Reject,
    };

    [From(E_REMIND_CONNECT, E_CITY_BUILDING_INFO, E_RESOURCES_POPUP, E_TRADE_SYSTEM)]
    private static Outcome Return(TTransition to) => to.mTo is E_CITY_BUILDING ? Back(to) : Reject;
}
