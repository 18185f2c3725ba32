using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Navigation;

/// <summary>Tells below a counter when the next point comes. A tap on the counter opens it, and another one closes it, or the last point.</summary>
public sealed class RefillTooltip : Component
{
    [Part("MiniTooltipEnergy")] private SceneObject panel = null!;
    [Part("Time")] private Countdown time = null!;
    private bool shows;

    protected override void OnFrame()
    {
        if (!Owner.GetAbove<ICurrency>().Exists(out var counter)) return;
        // What the level in view is paid with may be nothing that comes back.
        var rate = CurrenciesManager.Instance.RateOf(counter.Currency);
        var isFull = rate is null || PlayerProfile.Instance.getCurrency(counter.Currency) >= rate.Max;
        if (shows && isFull) Turn(rate);
        else if (UIUtils.getTouchedUIGO().Exists(out var touched) && IsMeant(touched, counter.Owner)
            && (shows || !isFull)) Turn(rate);
    }

    private void Turn(RateCurrency? rate)
    {
        shows = !shows;
        if (shows && rate is not null) time.follow(() => rate.SecondsLeft);
        UIUtils.uiTrigger(shows ? "EnergyAppear" : "EnergyDisappear", panel);
    }

    /// <summary>The button on the counter leads to the shop.</summary>
    private static bool IsMeant(SceneObject touched, SceneObject counter) =>
        UIUtils.is1stChildOf2nd(touched, counter) && touched.GetAbove<PushButton>() == null;
}
