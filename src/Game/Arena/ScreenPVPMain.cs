using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>The arena: contests, leagues, visitors and its shop.</summary>
public sealed class ScreenPVPMain : IScreen
{
    private const string Info = "pvp";

    [Part("ButtonGroupAnchor")] private SceneObject mButtonGroupAnchor = null!;
    [Part("TabMain")] private ScreenPVPMainTab main = null!;
    [Part("TabLeagues")] private ScreenPVPMainLeaguesTab leagues = null!;
    [Part("TabHistoric")] private ScreenPVPMainBattleLogTab historic = null!;
    [Part("TabShop")] private ScreenPVPMainShop shop = null!;

    private ButtonGroup mButtonGroup = null!;
    private int shown = -1;
    private TPVPLeaderboard? table;
    private bool mMustShowInfo;

    public override string NavBar => "ScreenNavigationBar";

    public override INavBar.eItem[] RightNavBarComponents =>
    [
        INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_REPUTATION_POINTS, INavBar.eItem.E_CURRENCY_PVP_ENERGY
    ];

    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __close;

    /// <param name="parameters">"toShop" opens the shop.</param>
    public override void configure(string parameters)
    {
        __setTitleTID("TID_ARENA_SCREEN_TITLE");
        mButtonGroup = new ButtonGroup(__tabSelected, mButtonGroupAnchor, "", autoClickFirst: false);
        if (PVPManager.Instance.BattleLog is null) ManagerGameFlow.getThis().addActionPVPHistoric(null);
        main.configure();
        mMustShowInfo = PersistenceManager.Instance.InfoButtons?.Contains(Info) != true;
        PersistenceManager.Instance.UnlockedArena = true;
        mButtonGroup.setCheckCanPressFunction(static tab => WhyClosed(tab) is not { } reason || Tell(reason));
        mButtonGroup.forceClick(parameters == "toShop" ? 3 : 0);
    }

    public override void translate()
    {
        main.refresh();
        shop.translate();
    }

    public override void update()
    {
        leagues.update();
        historic.update();
        // Who gives a contest up may be here before the server has answered.
        if (table != PVPManager.Instance.CurrentLeaderboard) refreshInfo();
        var flow = ManagerGameFlow.getThis();
        // What it asked while it opened nobody has answered.
        if (!PVPManager.Instance.IsEnabled && flow.CanChangeState && flow.CurrentState == E_ARENA && !PopupManager.Instance.PopupsOpen) PVPManager.TellClosed();
        foreach (var (tab, button) in mButtonGroup.Buttons.Index()) UIUtils.setAlpha(button, WhyClosed(tab) is null ? 1 : 0.5f);
        if (PVPManager.Instance.PendingRewards.Count > 0)
        {
            // News come first, and nobody needs the rules who has played a season.
            mMustShowInfo = false;
            if (!PopupManager.Instance.IAmInStartingWith("PVPEndSeason")) flow.surprise(E_ARENA_GET_REWARD);
        }
        else if (mMustShowInfo && flow.CanChangeState && flow.CurrentState == E_ARENA)
        {
            mMustShowInfo = false;
            PersistenceManager.Instance.addInfoButton(Info);
            flow.surprise(E_ARENA_LEAGUES_INFO, "E_ARENA");
        }
    }

    /// <summary>From there the player went to take his revenge.</summary>
    public void openLog()
    {
        var place = PVPManager.Instance.PlaceInLog;
        mButtonGroup.forceClick(2);
        historic.GoTo(place);
    }

    public override void shopClosed() => main.refresh();

    /// <summary>The player comes back from a place that lay above this one.</summary>
    public void refreshInfo()
    {
        table = PVPManager.Instance.CurrentLeaderboard;
        // With the season its table has gone.
        if (shown == 1 && WhyClosed(shown) is not null) mButtonGroup.forceClick(0);
        else main.refresh();
    }

    private void __tabSelected(int tab, bool forced)
    {
        // A press on the lit tab would throw its list back to the start.
        if (tab == shown && !forced) return;
        shown = tab;
        foreach (var (i, page) in new Component[] { main, leagues, historic, shop }.Index()) UIUtils.setGOVisible(page.Owner, i == tab);
        if (tab == 0) main.refresh();
        if (tab == 1) leagues.configure();
        if (tab == 2) historic.configure();
        if (tab == 3) shop.configure();
    }

    /// <summary>Null for a page that there is something on.</summary>
    private static string? WhyClosed(int tab) => tab switch
    {
        1 when PVPManager.Instance.CurrentLeaderboard is null => "TID_PVP_NO_SEAT",
        2 when PVPManager.Instance.BattleLog is not { Count: > 0 } => "TID_PVP_NO_VISITORS",
        _ => null,
    };

    private static bool Tell(string reason)
    {
        UIUtils.showFeedbackText(reason);
        return false;
    }

    private void __close() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
}
