using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Writes on its text how long something still takes, and says once when that is over. It goes on while another popup lies above.</summary>
public sealed class Countdown : Component
{
    public enum eStyle { SHORT, LONG, DOTS }

    private Func<double>? mSecondsLeft;
    private Action? mOver;
    private string mUntil = "";
    private long mWritten = -1;

    /// <summary>The name of a moment, for templates without code of their own.</summary>
    [TemplateField]
    public string Until
    {
        get => mUntil;
        set => mUntil = value.Length > 0 && Moments.Find(value) is null ? throw new ArgumentException(value) : value;
    }

    [TemplateField] public eStyle Style { get; set; }

    /// <summary>The sentence in which the time stands.</summary>
    [TemplateField] public string TID { get; set; } = "";

    /// <summary>Seen only while something is awaited.</summary>
    [TemplateField] public SceneObject? Panel { get; set; }

    /// <summary>For a sentence that has no id of its own.</summary>
    public Func<string, string>? Words { get; set; }

    public void start(double seconds, Action? over = null)
    {
        var end = TimeUtils.NowUTCDouble + seconds;
        follow(() => end - TimeUtils.NowUTCDouble, over);
    }

    /// <param name="secondsLeft">Asked in every frame; below 0 it is over. What nobody waits for may begin again.</param>
    public void follow(Func<double> secondsLeft, Action? over = null)
    {
        (mSecondsLeft, mOver, mWritten) = (secondsLeft, over, -1);
        Show(secondsLeft());
    }

    /// <summary>The text stays as it is.</summary>
    public void stop() => (mSecondsLeft, mOver) = (null, null);

    protected override void OnCreated()
    {
        if (mUntil.Length > 0) follow(Moments.Find(mUntil)!);
    }

    protected override void OnFrame()
    {
        if (mSecondsLeft is null) return;
        var exact = mSecondsLeft();
        Show(exact);
        if (exact >= 0 || mOver is not { } over) return;
        stop();
        over();
    }

    private void Show(double exact)
    {
        if (Panel.Exists()) UIUtils.setAlpha(Panel, exact < 0 ? 0 : 1);
        var left = (long)Math.Max(0, exact);
        if (left == mWritten) return;
        mWritten = left;
        var time = Style switch
        {
            eStyle.LONG => TimeUtils.getLongTimeNoMonth(left),
            eStyle.DOTS => TimeUtils.GetTime(left, TimeUtils.eUnitStyle.E_DOTS, TimeUtils.UNITS_GET_TIME),
            _ => TimeUtils.getShortTimeNoMonth(left),
        };
        UIUtils.setText(Get<TextView>(), Words?.Invoke(time.Trim()) ?? (TID.Length > 0 ? TranslationsManager.Instance.get(TID, time.Trim()) : time));
    }
}
