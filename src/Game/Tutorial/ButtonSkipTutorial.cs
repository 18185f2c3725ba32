using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tutorial;

/// <summary>Leaves out the first lessons, after a question.</summary>
public sealed class ButtonSkipTutorial : Component
{
    public const string Prompt = "DialogSkipTutorial";

    /// <summary>In units.</summary>
    private const float FromTitle = 40, FromTop = 33;

    /// <summary>Its own place would be on the plate of the wave.</summary>
    private static readonly Vector2 InBattle = new(144, -122);

    private Vector2 usual;

    protected override void OnCreated()
    {
        Get<PushButton>()!.Clicked += Ask;
        usual = RectNode.AnchoredPosition;
        // Its first picture comes before its first frame.
        OnLateFrame();
    }

    /// <summary>Panels begin right below the title of a place, so the button stands behind it.</summary>
    protected override void OnLateFrame()
    {
        var place = UIManager.Instance.getTopScreenGOPerLayer(UIManager.eUILayer.E_NORMAL_UI);
        var bar = place.Exists() ? place.Get<IScreen>()!.GONavBar : null;
        RectNode.AnchoredPosition = bar.Exists() && bar.Get<INavBar>()!.EndOfTitle is { } end ? new Vector2(end + FromTitle, -FromTop)
            : ScreenUI.Open.Exists() ? InBattle : usual;
    }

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
