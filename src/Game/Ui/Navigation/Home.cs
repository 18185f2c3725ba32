using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Navigation;

/// <summary>Leads back to the town. What stands around it is asked first whether it has a way of its own.</summary>
public sealed class Home : Component
{
    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += __goHome;
    }

    private void __goHome()
    {
        if (!TutorialManager.Instance.HomeOf(Owner).GetAbove<UIBase>().Exists(out var around)) Leave();
        else around.whenLoaded(() =>
        {
            if (!around.home()) Leave();
        });
    }

    private static void Leave() => ManagerGameFlow.getThis()
        .changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING, FadeBlocker.FADE_BASIC, static () => ScreenManager.Instance.leaveOnly(ScreenCityBuilding.NAME));
}

/// <summary>Opens the shop.</summary>
public sealed class ShopButton : Component
{
    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += () => ManagerGameFlow.getThis().openShop(Owner.Name, "");
    }
}
