using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Counts its label up or down to a value.</summary>
public sealed class NumericUpdater : Component
{
    /// <summary>At once, whatever the frame rate.</summary>
    private const double AtOnce = 3600;

    private double mIncrement = 1, mTime = AtOnce;
    private string mWritten = "";
    private bool mDirty = true;
    private string mPre = "", mPost = "";
    private UIUtils.eNumberFormatType mFormatNumber;
    private bool mUseDecimals = true;

    public bool Enabled { get; set; } = true;

    /// <summary>What is shown now.</summary>
    public double Current { get; private set; }
    /// <summary>What it counts to.</summary>
    public double Final { get; private set; }
    public bool Updating => Current != Final;

    public string Pre { set => Change(ref mPre, value); }
    public string Post { set => Change(ref mPost, value); }

    /// <summary>Shows an amount without counting.</summary>
    public void configure(double amount, float time, UIUtils.eNumberFormatType format, bool useDecimals, string pre, string post)
    {
        setTime(time);
        configure(amount, format, useDecimals, pre, post);
    }

    public void configure(double amount, UIUtils.eNumberFormatType format, bool useDecimals, string pre, string post)
    {
        Current = Final = amount;
        setNumberFormat(format, useDecimals);
        (Pre, Post) = (pre, post);
    }

    public void setNumberFormat(UIUtils.eNumberFormatType format, bool useDecimals) => (mFormatNumber, mUseDecimals, mDirty) = (format, useDecimals, true);

    /// <summary>How often a second the next counts could run: 1 takes a second, 2 half of it.</summary>
    public void setTime(float seconds) => mTime = seconds;

    public void setValue(double value)
    {
        if (value == Final) return;
        Final = value;
        mIncrement = Math.Abs(Current - value) * mTime;
    }

    protected override void OnEnabled()
    {
        TranslationsManager.Instance.Changed += WriteAgain;
        WriteAgain();
    }

    protected override void OnDisabled() => TranslationsManager.Instance.Changed -= WriteAgain;

    /// <summary>Each language sets its thousands apart in its own way.</summary>
    private void WriteAgain() => mDirty = true;

    protected override void OnFrame()
    {
        if (!Enabled) return;
        if (Updating)
        {
            var step = mIncrement * World.Current.Clock.RealDelta;
            Current = Math.Abs(Current - Final) > step ? Current + Math.CopySign(step, Final - Current) : Final;
            mDirty = true;
        }
        if (!mDirty) return;
        mDirty = false;
        var text = mPre + UIUtils.formatNumber(Math.Round(Current), mFormatNumber, mUseDecimals, 2) + mPost;
        if (text == mWritten) return;
        mWritten = text;
        UIUtils.setText(Get<TextView>(), text);
    }

    private void Change(ref string field, string value)
    {
        mDirty |= field != value;
        field = value;
    }
}
