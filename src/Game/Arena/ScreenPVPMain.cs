using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>The arena: contests, leagues, visitors and its shop.</summary>
public sealed class ScreenPVPMain : IScreen
{
    private const string Info = "pvp";

    [Part("ButtonGroupAnchor")] private SceneObject mButtonGroupAnchor = null!;
    [Part("TabMain")] private ScreenPVPMainTab main = null!;

    private ButtonGroup mButtonGroup = null!;
    private bool mMustShowInfo;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_REPUTATION_POINTS, INavBar.eItem.E_CURRENCY_PVP_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __close;

    /// <param name="parameters">"toShop" opens the shop.</param>
    public override void configure(string parameters)
    {
        __setTitleTID("TID_ARENA_SCREEN_TITLE");
        mButtonGroup = new ButtonGroup(__tabSelected, mButtonGroupAnchor, "", autoClickFirst: false);
        main.configure();
        mMustShowInfo = PersistenceManager.Instance.InfoButtons?.Contains(Info) != true;
        PersistenceManager.Instance.UnlockedArena = true;
        mButtonGroup.forceClick(0);
    }

    public override void translate() => main.refresh();

    /// <summary>The player comes back from a place that lay above this one.</summary>
    public void refreshInfo() => main.refresh();

    private void __tabSelected(int tab, bool forced)
    {
    }

    private void __close() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
}
