using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>All of the player's teams for the arena.</summary>
public sealed class ScreenPVPManageTeam : IScreen
{
    private UIScrollList mScrollList = null!;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_PVP_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_ARENA, close);

    public override Action? HomeCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
    {
        ScreenManager.Instance.close("PVPMain");
        close();
    });

    public override void configure(string parameters)
    {
        __setTitleTID("TID_ARENA_SCREEN_TITLE");
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true,
            center: false, canPick: false, UIScrollListFilterClass.idPVPManagementTeams());
    }

    public void refreshTeams() => mScrollList.refillCurrent();
}

/// <summary>A team with its name and its creatures.</summary>
public sealed class PVPTeam : IScrollBoxItem
{
    [Part("Icon")] private ImageView mIconTeam = null!;
    [Part("Number")] private TextView mNumberTeamText = null!;
    [Part("Name")] private TextView mNameTeam = null!;
    [Part("Creatures")] private SceneObject mListHoles = null!;
    [Part("Empty")] private SceneObject empty = null!;
    [Part("GlowStartDefense")] private SceneObject mGlowStartDefense = null!;
    [Part("ButtonTest")] private SceneObject mButtonTest = null!;

    private int mNumberTeam;

    private bool IsDefence => mNumberTeam == PVPManager.DefenceTeam;

    public void configure(int slot)
    {
        mNumberTeam = slot;
        RefreshData();
    }

    public override void translate() => RefreshData();

    public override void RefreshData()
    {
        var team = PVPManager.Instance.getTeam(mNumberTeam);
        mIconTeam.Owner.SetActive(IsDefence);
        UIUtils.setText(mNumberTeamText, ArenaTexts.Number(mNumberTeam + 1));
        UIUtils.setText(mNameTeam, PVPManager.getNameTeamData(mNumberTeam));
        ArenaCards.Show(mListHoles, team);
        empty.SetActive(team.Count == 0);
        mGlowStartDefense.SetActive(IsDefence && team.Count == 0);
        UIUtils.setAlpha(mButtonTest, CanTest(team) ? 1 : 0.4f);
    }

    private static bool CanTest(List<string> team) => team.Count > 0 && PVPManager.Instance.getTeam(PVPManager.DefenceTeam).Count > 0;

    [Tap("ButtonTest")]
    private void __onTest()
    {
        var team = PVPManager.Instance.getTeam(mNumberTeam);
        if (!CanTest(team))
        {
            UIUtils.showFeedbackText(team.Count > 0 ? "TID_DEFENSE_EMPTY_WARNING" : "TID_PVP_ARENA_TEAM_EMPTY_STATE");
            return;
        }
        TrackingStatesManager.Instance.TrackPVPDefense(TrackingStatesManager.PvP_Action.Test, false);
        ArenaWays.ToSelection(ScreenCharacterSelectionPVP.eType.E_TEST, $"{mNumberTeam}");
    }

    [Tap("ButtonModify"), Tap("Empty")]
    private void __onClickModifyTeam() => ManagerGameFlow.getThis().changeState(E_ARENA_SET_DEFENSE, null, $"{mNumberTeam}");
}
