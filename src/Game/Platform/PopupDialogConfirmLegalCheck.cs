using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>What the game may record. Its parameter is the state to go back to.</summary>
public sealed class PopupDialogConfirmLegalCheck : IPopup
{
    private const string Saved = "DialogConfirmLegalCheckChange";

    private readonly double mPopupOpened = TimeUtils.NowDouble;

    [Part("ButtonCheck01")] private CheckToggle mButtonCheck01 = null!;
    [Part("ButtonCheck02")] private CheckToggle mButtonCheck02 = null!;

    private ManagerGameFlow.eGameState mPrevState = E_LEGAL_TERMS;

    private static GDPRManager Consents => GDPRManager.SharedInstance;

    public override Action? BackCallback => __back;

    public override void configure(string parameters)
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var state)) mPrevState = state;
        mButtonCheck01.SetSilently(Consents.GetCachedUserTrackingConsentGiven() == 1);
        mButtonCheck02.SetSilently(Consents.GetCachedUserMarketingConsentGiven() == 1);
    }

    public override void forceClose() { }

    [Tap("ButtonCancel")]
    private void __back() => ManagerGameFlow.getThis().changeState(mPrevState, close);

    [Tap("ButtonOk")]
    private void __yes()
    {
        var (tracking, marketing) = (mButtonCheck01.IsOn, mButtonCheck02.IsOn);
        var changed = tracking != (Consents.GetCachedUserTrackingConsentGiven() == 1) || marketing != (Consents.GetCachedUserMarketingConsentGiven() == 1);
        Consents.SetUserConsentGiven(tracking, marketing);
        // The terms tell it themselves when they are accepted.
        if (changed && mPrevState != E_LEGAL_TERMS)
        {
            TrackingStatesManager.Instance.TrackConsentPopup(tracking, marketing, (int)(TimeUtils.NowDouble - mPopupOpened));
            TrackingStatesManager.Instance.TrackCustomPlayerInfo(forceSend: false);
        }
        PopupManager.Instance.enqueue(Saved, Saved, "", UIManager.eUILayer.E_NORMAL_UI);
        __back();
    }
}
