/*
 * Puts questions to the player through popups whose buttons are tied to their handlers by Tap
 * attributes. The answer to whether the game is liked opens one of two follow-ups, which share
 * LastQuestion: it switches LikeGameEnabled off on both of its answers and launches the survey of
 * its type after a yes. The survey offer reports its three answers to tracking, and the login
 * reminder leads to the city, with or without a login.
 */
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Platform.SurveyManager.eType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Platform;

/// <summary>Whoever likes the game is asked to rate it, everybody else what is wrong with it.</summary>
public sealed class PopupDialogLikeGame : IPopup
{
    [Tap("ButtonYes")] private void __yes() => GoOn(E_LIKE_GAME_RATE_GAME);
    [Tap("ButtonNo")] private void __no() => GoOn(E_LIKE_GAME_FEEDBACK);

    private void GoOn(SurveyManager.eType next)
    {
        SurveyManager.openSurveyPopup(next);
        close();
    }
}

/// <summary>Wants an answer, so there is no other way out. After a yes or a never the player is left alone.</summary>
public abstract class LastQuestion(SurveyManager.eType type) : IPopup
{
    public override Action? BackCallback => null;
    /// <summary>
    /// Empty, so a close from outside has no effect here; the buttons get out because they call
    /// close() themselves.
    /// </summary>
    public override void forceClose() { }

    [Tap("ButtonContinue")]
    private void __yes()
    {
        PersistenceManager.Instance.LikeGameEnabled = false;
        SurveyManager.launchSurvey(type);
        // Runs after a yes, once the survey is launched; __noNever doesn't call it.
        Followed();
        close();
    }

    [Tap("ButtonCancel")]
    private void __noNever()
    {
        PersistenceManager.Instance.LikeGameEnabled = false;
        close();
    }

    protected virtual void Followed() { }
}

public sealed class PopupDialogGiveUsFeedback() : LastQuestion(E_LIKE_GAME_FEEDBACK);

public sealed class PopupReviewReminder() : LastQuestion(E_LIKE_GAME_RATE_GAME)
{
    public override void configure(string parameters) => TrackingStatesManager.Instance.TrackRateUsPopup(true);

    /// <summary>
    /// Leaves LikeGameEnabled as it is, unlike the two answers in LastQuestion.
    /// </summary>
    [Tap("ButtonLater")] private void __yesLater() => close();

    protected override void Followed() => TrackingStatesManager.Instance.TrackRateUsPopup(false);
}

/// <summary>Offers a page of questions.</summary>
public sealed class PopupDialogConfirmGoToSurvey : IPopup
{
    /// <summary>
    /// Being closed from outside counts as "later": it is tracked as such, and OBSurveyDisabled
    /// stays untouched.
    /// </summary>
    public override void forceClose() => __noLater();

    [Tap("ButtonContinue")]
    private void __yes()
    {
        SurveyManager.launchSurvey(E_OPEN_BETA);
        Answer(Survey_Action.Yes);
    }

    [Tap("ButtonLater")] private void __noLater() => Answer(Survey_Action.Later);

    [Tap("ButtonCancel")]
    private void __noNever()
    {
        PersistenceManager.Instance.OBSurveyDisabled = true;
        Answer(Survey_Action.No);
    }

    private void Answer(Survey_Action action)
    {
        TrackingStatesManager.Instance.TrackSurvey(action);
        // Not forceClose(), which leads back here through __noLater and would go round without
        // end.
        close();
    }
}

/// <summary>Reminds new players that their game could be kept elsewhere, too.</summary>
public sealed class PopupDialogLoginReminder : IPopup
{
    [Part("Body")] private TextView mGOBody = null!;

    /// <summary>Once in each run, and never right after the start.</summary>
    public static bool IsDue => !PersistenceManager.Instance.RemindConnectPopupShown && ManagerGameFlow.NeedsToShowPopupByGlobalPlayerTime()
        && SocialPlatformManager.SharedInstance is var platforms && platforms.IsSignInMissing()
        && platforms is not { CurrentPlatformId: not null, IsGameCenterLoginProcessFinished: false };

    public override void translate() =>
        UIUtils.setText(mGOBody, TranslationsManager.Instance.get("TID_LOGIN_NOT_CONNECTED", TranslationsManager.Instance.get("TID_GOOGLEPLAY")));

    public override void forceClose()
    {
        // __connect ends here as well, so both ways out of the reminder change the state before
        // the popup closes.
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING);
        close();
    }

    [Tap("ButtonConnect")]
    private void __connect()
    {
        // The cancel state is reset before the login is asked for. The popup then closes without
        // looking at a result.
        GameSessionManager.SharedInstance.ResetSocialPlatformCancelState();
        GameSessionManager.SharedInstance.LogInToSocialPlatform(atStart: false);
        forceClose();
    }
}
