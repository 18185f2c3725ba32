using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The terms, before the first game.</summary>
public sealed class PopupDialogConfirmLegal : IPopup
{
    [Part("ButtonOk")] private PushButton? accept = null;
    [Part("ButtonToS")] private PushButton? terms = null;
    [Part("ButtonPP")] private PushButton? privacy = null;
    [Part("ButtonEULA")] private PushButton? licence = null;
    [Part("ButtonMoreInfo")] private PushButton? choices = null;
    [Part("ParentMoreInfo")] private SceneObject? choicesPlace = null;

    public override Action? BackCallback => null;
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_PERFORM_AN_ACTION;

    public override void configure(string parameters)
    {
        if (accept.Exists()) accept.Clicked += __yes;
        if (choices.Exists()) choices.Clicked += static () => ManagerGameFlow.getThis().changeState(E_LEGAL_TERMS_MORE_INFO);
        if (choicesPlace.Exists()) choicesPlace.SetActive(GDPRManager.SharedInstance.IsConsentRequired);
        Opens(terms, GlobalConstants.TERMS_OF_USE_URL);
        Opens(privacy, GlobalConstants.PRIVACY_POLICY_URL);
        Opens(licence, GlobalConstants.EULA_URL);
    }

    public override void forceClose() { }

    private void __yes()
    {
        ManagerGameFlow.getThis().changeState(E_SPLASH, close);
        PersistenceManager.Instance.AcceptedLegal = true;
    }

    private static void Opens(PushButton? button, string page)
    {
        if (button.Exists()) button.Clicked += () => DeviceUtilsManager.SharedInstance.OpenExternalURL(page);
    }
}
