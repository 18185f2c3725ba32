using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>The town, from which nearly every way begins.</summary>
public sealed class ScreenCityBuilding : IScreen
{
    public const string NAME = "CityBuilding";

    private static readonly (string Button, ManagerGameFlow.eGameState State)[] Ways =
    [
        ("BattleButton", E_MAP), ("AvatarButton", E_AVATAR), ("InboxButton", E_INBOX), ("SettingsButton", E_CITY_BUILDING_SETTINGS), ("MissionsButton", E_MISSIONS),
        ("BubblesTasksButton", E_BUBBLES_TASKS), ("ButtonDailyReward", E_DAILY_REWARDS), ("EventsButton", E_EVENTS), ("BattlePassButton", E_BATTLE_PASS),
        ("LotteryButton", E_LOTTERY), ("TeamManagementButton", E_CHARACTER_MANAGEMENT), ("SkinsManagementButton", E_SKINS_MANAGEMENT),
        ("InventoryButton", E_INVENTORY), ("GuildsButton", E_GUILDS_MAIN), ("ChatPanel", E_NEW_CHAT),
    ];

    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_EXIT_GAME;

    public override void configure(string parameters)
    {
        foreach (var (name, state) in Ways)
            if (Owner.FindBelow(name).Exists(out var way) && way.Get<PushButton>().Exists(out var button)) button.Clicked += () => ManagerGameFlow.getThis().changeState(state);
        if (Owner.FindBelow("ShopButton").Exists(out var shop) && shop.Get<PushButton>().Exists(out var open)) open.Clicked += static () => ManagerGameFlow.getThis().openShop("ShopButton", "");
    }
}
