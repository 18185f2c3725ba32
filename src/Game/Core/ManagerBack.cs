using Stonewake.Engine.Input;

namespace Stonewake.Game.Core;

/// <summary>Gives the back key its meaning: the way out of a screen, or of the game.</summary>
public sealed class ManagerBack : Component
{
    /// <summary>What is left to do after a screen's own answer to the key.</summary>
    public enum eBackSecondaryAction { E_NONE, E_EXIT_BATTLE, E_EXIT_GAME, E_PERFORM_AN_ACTION, E_NOT_EXECUTED }

    /// <summary>Seconds in which a second press still means what the first one has closed.</summary>
    private const double DoublePress = 0.25;

    private double pressedAt = double.MinValue;
    private bool wasHeard;

    public static ManagerBack getThis() => GameContext.Manager<ManagerBack>("ManagerBack");

    protected override void OnFrame()
    {
        var now = World.Current.Clock.RealTime;
        // What the key has opened may have held up the last frame, and a second press with it.
        if (wasHeard) (pressedAt, wasHeard) = (now, false);
        if (!InputState.Current.WasKeyPressed(Key.Back) || FadeBlocker.Instance.isFading || now - pressedAt < DoublePress) return;
        // A press that nothing has heard is no first one: whoever presses again wants to be heard.
        wasHeard = back();
    }

    /// <returns>False if nothing has heard the key.</returns>
    private static bool back()
    {
        // Nothing leads back from the start, only from what can be read on the way.
        if (ManagerGameFlow.getThis().CurrentState <= ManagerGameFlow.eGameState.E_LEGAL_TERMS_MORE_INFO
            && !PopupManager.Instance.exists("DialogConfirmLegalCheck") && !PopupManager.Instance.exists("HelpPage")) return false;
        if (PopupManager.Instance.get(ButtonSkipTutorial.Prompt).Exists(out var prompt))
        {
            prompt.Get<UIBase>()!.back();
            return true;
        }
        // A lesson has its own way on; whoever only listens to a story may leave.
        if (TutorialManager.Instance.IsAnyTutorialRunning()) return false;
        if (TutorialDialog.Open.Exists(out var dialog))
        {
            // What nobody has seen yet isn't left out.
            if (dialog.HasCome) dialog.OnSkip();
            return dialog.HasCome;
        }
        if (PopupManager.Instance.close("DialogExit")) return true;
        if (HLPXManager.SharedInstance.IsViewOpened && !PopupManager.Instance.exists("DialogSystemMessage"))
        {
            HLPXManager.SharedInstance.back();
            return true;
        }
        switch (UIManager.Instance.backAction())
        {
            case eBackSecondaryAction.E_NOT_EXECUTED:
                return UIManager.Instance.backWhenLoaded();
            case eBackSecondaryAction.E_PERFORM_AN_ACTION:
                ManagerGameFlow.getThis().SystemPopupToOpen = PopupDialogSystemMessage.eType.E_PERFORM_AN_ACTION;
                break;
            case eBackSecondaryAction.E_EXIT_GAME:
                PopupManager.Instance.open<PopupDialogExit>("E_EXIT_GAME", UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
                break;
        }
        return true;
    }
}
