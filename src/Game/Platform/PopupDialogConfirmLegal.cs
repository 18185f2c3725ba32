using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The terms, before the first game.</summary>
public sealed class PopupDialogConfirmLegal : IPopup
{
    private readonly double mStart = TimeUtils.NowDouble;
    private bool mIsCovered;

    [Part("ParentMoreInfo")] private SceneObject mGOMoreInfoParent = null!;

    public override Action? BackCallback => null;
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_PERFORM_AN_ACTION;

    public override void configure(string parameters) => mGOMoreInfoParent.SetActive(GDPRManager.SharedInstance.IsConsentRequired);
    public override void forceClose() { }

    /// <summary>It lies below the picture of the title, which needs no veil. What opens over it does.</summary>
    public override void update() => PopupManager.Instance.veilVisible(mIsCovered);
    public override void canvasEnabled(bool enabled) => mIsCovered = !enabled;

    protected override void Remove()
    {
        PopupManager.Instance.veilVisible(true);
        base.Remove();
    }

    [Tap("ButtonOk")]
    private void __yes()
    {
        if (!ManagerGameFlow.getThis().changeState(E_SPLASH, close)) return;
        PersistenceManager.Instance.AcceptedLegal = true;
        var (record, consents, seconds) = (TrackingStatesManager.Instance, GDPRManager.SharedInstance, (int)(TimeUtils.NowDouble - mStart));
        record.TrackStwkLoading();
        record.TrackCustomGameLegalpopup(seconds);
        if (consents.IsConsentRequired)
        {
            record.TrackConsentPopupDisplay(TrackingStatesManager.eConsentPopupDisplayFrom.Homepage);
            record.TrackConsentPopup(consents.GetCachedUserTrackingConsentGiven() == 1, consents.GetCachedUserMarketingConsentGiven() == 1, seconds);
        }
        record.TrackCustomPlayerInfo(forceSend: true);
    }

    [Tap("ButtonMoreInfo")]
    private void __moreInfoPressed() => ManagerGameFlow.getThis().changeState(E_LEGAL_TERMS_MORE_INFO);

    [Tap("ButtonToS")]
    private void __openToS() => DeviceUtilsManager.SharedInstance.OpenExternalURL(GlobalConstants.TERMS_OF_USE_URL);

    [Tap("ButtonPP")]
    private void __openPP() => DeviceUtilsManager.SharedInstance.OpenExternalURL(GlobalConstants.PRIVACY_POLICY_URL);

    [Tap("ButtonEULA")]
    private void __openEULA() => DeviceUtilsManager.SharedInstance.OpenExternalURL(GlobalConstants.EULA_URL);
}
