namespace Stonewake.Game.Tracking;

/// <summary>The catalogue of tracked events. Nothing leaves the device before a tracking session has started.</summary>
public sealed partial class TrackingStatesManager
{
    public static TrackingStatesManager Instance => SingletonManager.Get<TrackingStatesManager>();

    public void TrackStwkEcoEarn(eCurrency currency, eWhere where, int amountBefore, int amountAfter) { }
    public void TrackStwkEcoEarnInbox(eCurrency currency, eWhere where, int amountBefore, int amountAfter) { }
    public void TrackStwkEcoSpent(eCurrency currency, eWhere where, string sku, int amountBefore, int amountAfter) { }
}
