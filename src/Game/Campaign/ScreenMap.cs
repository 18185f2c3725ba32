using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The islands of the campaign.</summary>
public sealed class ScreenMap : IScreen
{
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    public override void configure(string parameters)
    {
        foreach (var (number, region) in LevelManager.Instance.Regions.Where(static region => region.InGame).Index())
            if (Owner.FindBelow(FormattableString.Invariant($"Anchor{number + 1}")).Exists(out var island) && island.GetBelow<PushButton>().Exists(out var button))
                button.Clicked += () => ManagerGameFlow.getThis().changeState(E_MAP_DETAIL, close, region.Sku);
    }
}
