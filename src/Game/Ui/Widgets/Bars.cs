/*
 * Draws bars whose fill runs to its value instead of jumping there. RunningBar owns the effects
 * and advances them once a frame; its subclasses clear them with Stop and start new ones with
 * Fill. SingleBar keeps a second set of effects for the swap between bar and number, so that a new
 * value does not cut the swap short. SingleBarWithIncrement runs two pictures through the one
 * inherited set. BarTypes only dresses the objects it is handed and keeps no state.
 */
using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>What kinds of bars look like.</summary>
public static class BarTypes
{
    public enum eType { E_INCREMENT, E_NONE }

    public static void setForegroundColor(SceneObject? target, eType type)
    {
        if (target.Exists() && target.Get<ImageView>().Exists(out var image))
            image.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + (type == eType.E_INCREMENT ? "leaf" : "cream"));
    }

    /// <summary>Neither kind has a name.</summary>
    public static void setStatName(SceneObject? target, eType type) => UIUtils.setText(target, "");

    /// <summary>
    /// Acts on E_NONE alone, by making the icon transparent. Passing E_INCREMENT afterwards does
    /// not bring it back.
    /// </summary>
    public static void setIconTexture(SceneObject? target, eType type)
    {
        if (type == eType.E_NONE) UIUtils.setAlpha(target, 0);
    }
}

/// <summary>Runs pictures to how full they are.</summary>
public abstract class RunningBar : Component
{
    /// <summary>Seconds from empty to full.</summary>
    private const float FullTime = 0.75f;

    private readonly VisualFXManager mFXs = new();

    [Part("Foreground")] protected ImageView mGOForeground = null!;

    protected bool Moves => mFXs.Updating;

    /// <summary>
    /// The time follows from the target, not from the distance: a run to 0.4 takes 0.3 seconds
    /// wherever the bar stands now.
    /// </summary>
    protected void Fill(ImageView bar, float perOne) =>
        mFXs.addFillAmount(bar.Owner, perOne * FullTime, 0, IEaseFunction.eType.E_CIRC_OUT, false, false, perOne);

    protected void Stop() => mFXs.clear();

    protected override void OnFrame() => mFXs.update();
}

/// <summary>A bar that can make room for its number.</summary>
public sealed class SingleBar : RunningBar
{
    public enum eState { E_BAR, E_VALUE }

    private readonly VisualFXManager mAppearFXs = new();

    [Part("Value")] private TextView mGOValue = null!;
    [Part("ValueHolder")] private SceneObject? mGOValueHolder = null;
    [Part("Panel")] private SceneObject? mGOPanel = null;

    public eState State { get; private set; }
    public bool FinishToogle => !mAppearFXs.Updating;

    public void setUp(BarTypes.eType type)
    {
        BarTypes.setForegroundColor(mGOForeground.Owner, type);
    }

    /// <param name="perOne">How full the bar is.</param>
    public void setValue(float value, float perOne)
    {
        Stop();
        Fill(mGOForeground, perOne);
        // The text shows the final number at once while the fill still runs. The invariant culture
        // keeps the decimal point the same in every language.
        UIUtils.setText(mGOValue, value.ToString("G7", CultureInfo.InvariantCulture));
    }

    public void resetValue() => setValue(0, 0);

    /// <summary>Changes between the bar and its number; each half takes so many seconds.</summary>
    public void toggle(float time)
    {
        var (goes, comes) = State == eState.E_BAR ? (mGOPanel, mGOValueHolder) : (mGOValueHolder, mGOPanel);
        mAppearFXs.clear();
        mAppearFXs.addAlpha(goes, time, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
        // The second fade waits for the first: with a time of 0.2 the new part appears between 0.2
        // and 0.4 seconds.
        mAppearFXs.addAlpha(comes, time, time, IEaseFunction.eType.E_LINEAL, false, false, 1);
        // Changes before the fades have run, so FinishToogle is what tells when the swap is over.
        State = State == eState.E_BAR ? eState.E_VALUE : eState.E_BAR;
    }

    protected override void OnFrame()
    {
        // Without the base call the fill would stand still.
        base.OnFrame();
        mAppearFXs.update();
    }
}

/// <summary>A bar that also shows what would be added.</summary>
public sealed class SingleBarWithIncrement : RunningBar
{
    [Part("ForegroundInc")] private ImageView mGOForegroundInc = null!;

    public void setUp() => Reward.tint(mGOForegroundInc.Owner, Colors.green);

    public void setValue(float perOne)
    {
        Stop();
        // Both pictures start level and get the same target and time, so no increment shown
        // earlier sticks out during the run.
        mGOForegroundInc.FillAmount = mGOForeground.FillAmount;
        Fill(mGOForeground, perOne);
        Fill(mGOForegroundInc, perOne);
    }

    public void setIncrement(float perOne)
    {
        if (!Moves) Stop();
        // The argument is the share to add, not the one to reach: 0.2 on a foreground at 0.5 runs
        // to 0.7.
        Fill(mGOForegroundInc, mGOForeground.FillAmount + perOne);
    }

    public void resetValue() => setValue(0);
}
