using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.City;

/// <summary>The creatures at the bottom: one row of them, or as many as there is room for when the panel is pulled up.</summary>
public sealed partial class ScreenQuests
{
    public enum eScrollListState { E_DOWN, E_UP }

    private const float Low = 300, High = 846, UnitsPerSecond = 2400;

    /// <summary>Seconds. A longer press means something else.</summary>
    private const double TapTime = 0.1;

    [Part("Panel")] private RectNode panel = null!;
    [Part("UpDownButton")] private PushButton mGOUpDownButton = null!;
    [Part("PanelArrow")] private SceneObject arrow = null!;

    private eScrollListState mScrollListState;
    private bool mBottomPanelMoving;

    [Tap("UpDownButton")]
    private void upDown()
    {
        if (mScrollListState == eScrollListState.E_UP) __down();
        else __up();
    }

    private void __up() => MovePanel(eScrollListState.E_DOWN);
    private void __down() => MovePanel(eScrollListState.E_UP);

    private void MovePanel(eScrollListState from)
    {
        if (mScrollListState != from) return;
        mBottomPanelMoving = true;
        mGOUpDownButton.Interactable = false;
    }

    private void StepPanel()
    {
        if (mBottomPanelMoving) Slide();
        else if (InputState.Current.HeldFor <= TapTime && UIUtils.getUntouchedUIGO().Exists(out var touched))
        {
            if (isChildOfBox(touched)) __up();
            else if (isChildOfThis(touched) && !UIUtils.is1stChildOf2nd(touched, mGOBottomContainer)) __down();
        }
    }

    private void Slide()
    {
        var (size, goal) = (panel.Rect.Size, mScrollListState == eScrollListState.E_DOWN ? High : Low);
        var way = UnitsPerSecond * (float)World.Current.Clock.RealDelta;
        panel.SetSize(size with { Y = Math.Clamp(goal, size.Y - way, size.Y + way) });
        if (panel.Rect.Size.Y != goal) return;
        mBottomPanelMoving = false;
        mScrollListState = 1 - mScrollListState;
        mGOUpDownButton.Interactable = true;
        var isUp = mScrollListState == eScrollListState.E_UP;
        arrow.Node.LocalScale = new Vector3(isUp ? -1 : 1, 1, 1);
        UIUtils.setGOVisible(anchors, !isUp);
    }

    /// <summary>It lies on the panel, but not in the list.</summary>
    private bool isChildOfBox(SceneObject thing) => UIUtils.is1stChildOf2nd(thing, mGOBottomContainer)
        && mScrollList?.Box.Exists(out var box) == true && !UIUtils.is1stChildOf2nd(thing, box.Owner);

    private bool isChildOfThis(SceneObject thing) => UIUtils.is1stChildOf2nd(thing, Owner);
}
