using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>A bar that runs to its value.</summary>
public class SingleBar : Component
{
    public enum eState { E_BAR, E_VALUE }

    /// <summary>Seconds from empty to full.</summary>
    protected const float FullTime = 0.75f;

    protected readonly VisualFXManager mFXs = new();
    private readonly VisualFXManager mAppearFXs = new();

    [Part("Foreground")] protected ImageView? foreground = null;
    [Part("Value", Optional = true)] private TextView? value = null;
    [Part("ValueHolder", Optional = true)] private SceneObject? holder = null;
    [Part("Panel", Optional = true)] private SceneObject? panel = null;

    public eState State { get; private set; }
    public bool FinishToogle => !mAppearFXs.Updating;

    /// <param name="perOne">How full the bar is.</param>
    public virtual void setValue(float number, float perOne)
    {
        mFXs.clear();
        Fill(foreground, perOne);
        UIUtils.setText(value, number.ToString("0.######", CultureInfo.InvariantCulture));
    }

    public void resetValue() => setValue(0, 0);

    /// <summary>Changes between the bar and its number; each half takes so many seconds.</summary>
    public void toggle(float time)
    {
        var (goes, comes) = State == eState.E_BAR ? (panel, holder) : (holder, panel);
        mAppearFXs.clear();
        mAppearFXs.addAlpha(goes, time, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
        mAppearFXs.addAlpha(comes, time, time, IEaseFunction.eType.E_LINEAL, false, false, 1);
        State = State == eState.E_BAR ? eState.E_VALUE : eState.E_BAR;
    }

    protected void Fill(ImageView? bar, float perOne)
    {
        if (bar.Exists()) mFXs.addFillAmount(bar.Owner, perOne * FullTime, 0, IEaseFunction.eType.E_CIRC_OUT, false, false, perOne);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        mAppearFXs.update();
    }
}

/// <summary>A bar that also shows what would be added.</summary>
public sealed class SingleBarWithIncrement : SingleBar
{
    [Part("ForegroundInc")] private ImageView? increment = null;

    public override void setValue(float number, float perOne)
    {
        base.setValue(number, perOne);
        Fill(increment, perOne);
    }

    public void setIncrement(float perOne)
    {
        if (foreground.Exists()) Fill(increment, foreground.FillAmount + perOne);
    }
}
