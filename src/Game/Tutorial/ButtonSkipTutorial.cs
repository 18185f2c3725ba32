using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tutorial;

/// <summary>Leaves out the first lessons, after a question.</summary>
public sealed class ButtonSkipTutorial : Component
{
    public const string Prompt = "DialogSkipTutorial";

    protected override void OnCreated() => Get<PushButton>()!.Clicked += Ask;

    private void Ask()
    {
        if (!PopupManager.Instance.enqueue(Prompt, Prompt, "", UIManager.eUILayer.E_TUTORIAL_UI).Exists(out var popup)) return;
        popup.Get<PopupDialogConfirm>()!.setCallbacks(Skip, null);
    }

    /// <summary>The game begins anew with what the server then knows.</summary>
    private static void Skip()
    {
        new Actions.TutorialActionLockUIElementsAll().Execute();
        ManagerGameFlow.getThis().addActionTutorialSkip(static () =>
        {
            TutorialManager.Instance.OnSkipTutorial();
            TutorialManager.Instance.AreTutorialDungeonsEnabled = false;
            PersistenceManager.Instance.ShowOOS = false;
            GameSessionManager.SharedInstance.LogOutFromServer(false, false);
            PersistenceManager.Instance.ShowTutorialSkippedAll = true;
        });
    }
}
