using Stonewake.Engine.Animation;
using Stonewake.Game.ActionsEditor.Timeline;
using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.ActionsEditor;

/// <summary>What is edited: the model on the stage, its actions, and what is chosen of them. Every change is seen at once and saved soon.</summary>
public sealed partial class AEEditorManager : Component
{
    public enum EEditorPlayState { E_EDITOR_PLAYSTATE_PLAYING, E_EDITOR_PLAYSTATE_PAUSED }

    /// <summary>Between two rounds of a preview, in milliseconds.</summary>
    private const double Rest = 700;

    public static AEEditorManager SharedInstance => GameContext.SharedInstance.AddMainComponent<AEEditorManager>();

    public EEditorPlayState EDITOR_PLAY_STATE { get; private set; }

    public EditedModel? m_CurrentlyEditingModelInfo { get; private set; }
    public SceneObject? m_CurrentlyEditingModel { get; private set; }

    /// <summary>"fire"; only creatures have one.</summary>
    public string m_CurrentlyEditingModelElement { get; private set; } = "";
    public ActionsData? m_CurrentlyEditingActionsData { get; private set; }

    /// <summary>Those of the data; empty without any.</summary>
    public List<CharacterAction> Actions => m_CurrentlyEditingActionsData == null ? [] : m_CurrentlyEditingActionsData.m_kCharacterActions;
    public List<DecorationData> Decorations => m_CurrentlyEditingActionsData == null ? [] : m_CurrentlyEditingActionsData.m_kCharacterDecorations;
    public CharacterAction? m_CurrentlyEditingAction { get; private set; }
    public AEEventsController? m_CurrentEventsController { get; private set; }

    /// <summary>Plays actions as the game asks for them.</summary>
    public AEEventsController? m_CurrenEventsControllerOverlay { get; private set; }
    public AETimeLineTrackEvent? m_CurrentlyEditingTimeLineEvent { get; set; }

    public List<CharacterAction> m_ActionsClipboard { get; } = [];
    public List<DecorationData> m_DecorationsClipboard { get; } = [];
    public List<ActionEvent> m_TrackLineClipboard { get; } = [];

    /// <summary>Factor for the speed of what plays.</summary>
    public float PreviewSpeed { get; set; } = 1;

    public AEStage Stage { get; } = new();

    /// <summary>With what the editor begins.</summary>
    public AEEditorSettings? m_AESettings { get; } = AEEditorSettings.GetAEEditorSettings();

    private AnimatorManager? animator;

    /// <summary>Where on its way the shown action is, 0 to 1. Setting it moves the model there.</summary>
    public float ActionShare
    {
        get => Shown is { } entry ? (float)Math.Clamp(entry.ShareAt(m_CurrentEventsController!.m_fCurrentActionsTime), 0, 1) : 0;
        set
        {
            if (Shown is { } entry) m_CurrentEventsController!.LookAt(entry.ClockAt(Math.Clamp(value, 0, 1)));
        }
    }

    private AETimeLineAction? Shown =>
        m_CurrentEventsController == null || m_CurrentlyEditingAction is null ? null : m_CurrentEventsController.GetAction(m_CurrentlyEditingAction);

    public void ChangeEditingModel(EditedModel? model, string element)
    {
        SaveDataPhysical();
        if (m_CurrentlyEditingModel.Exists()) m_CurrentlyEditingModel.Destroy();
        (m_CurrentlyEditingModel, m_CurrentEventsController, m_CurrenEventsControllerOverlay,
            m_CurrentlyEditingAction, m_CurrentlyEditingActionsData, animator) = (null, null, null, null, null, null);
        (m_CurrentlyEditingModelInfo, m_CurrentlyEditingModelElement) = (model, element);
        if (model is null) return;
        animator = model.Create(element);
        var root = animator?.ModelRoot;
        if (root == null) return;
        m_CurrentlyEditingModel = root;
        m_CurrentEventsController = root.Get<AEEventsController>();
        m_CurrenEventsControllerOverlay = root.Add<AEEventsController>();
        m_CurrenEventsControllerOverlay.Type = EEventsControllerType.EC_EDITOR;
        m_CurrenEventsControllerOverlay.ComponentEnabled = false;
        root.Add<AEModelSkeleton>();
        Stage.StandAsActor(root);
        BindActions();
        Idle();
    }

    /// <summary>Plays an action of the list again and again; none lets the model stand.</summary>
    public void Select(CharacterAction? action)
    {
        m_CurrentlyEditingAction = action;
        m_CurrentlyEditingTimeLineEvent = null;
        EDITOR_PLAY_STATE = EEditorPlayState.E_EDITOR_PLAYSTATE_PLAYING;
        EndHeldEffects();
        if (action is null) Idle();
        else StartAgain();
    }

    public void Play()
    {
        EDITOR_PLAY_STATE = EEditorPlayState.E_EDITOR_PLAYSTATE_PLAYING;
        if (m_CurrentEventsController == null || m_CurrentlyEditingAction is null) return;
        if (Shown is null) Show();
        else m_CurrentEventsController.HeldTime = null;
    }

    public void Pause()
    {
        EDITOR_PLAY_STATE = EEditorPlayState.E_EDITOR_PLAYSTATE_PAUSED;
        if (m_CurrentEventsController == null) return;
        if (Shown is null) Show();
        m_CurrentEventsController.HeldTime = m_CurrentEventsController.m_fCurrentActionsTime;
    }

    /// <summary>Plays what the game would play for this action.</summary>
    public void PlayAsGame(CharacterAction action)
    {
        if (m_CurrenEventsControllerOverlay == null) return;
        m_CurrenEventsControllerOverlay.ForgetActions();
        Stage.StandAsActor(m_CurrentlyEditingModel!);
        ActionsManager.SharedInstance.PlayAction(m_CurrentlyEditingModel, Stage.Targets,
            action.m_strAssignedGameAction, critical: true, PreviewSpeed, 0, type: EEventsControllerType.EC_EDITOR);
    }

    public void SetGamePlayer(bool on)
    {
        if (m_CurrentEventsController == null || m_CurrenEventsControllerOverlay == null) return;
        m_CurrentEventsController.ForgetActions();
        m_CurrenEventsControllerOverlay.ForgetActions();
        (m_CurrentEventsController.ComponentEnabled, m_CurrenEventsControllerOverlay.ComponentEnabled) = (!on, on);
        Stage.StandAsActor(m_CurrentlyEditingModel!);
    }

    /// <summary>Shows what plays as it is now, also for new targets.</summary>
    public void RefreshPreview()
    {
        if (Shown is not null) m_CurrentEventsController!.UpdateAction(m_CurrentlyEditingAction!, Stage.Targets, PreviewSpeed);
    }

    /// <summary>Models have moved or another target is chosen.</summary>
    public void StartAgain()
    {
        if (m_CurrentlyEditingModel == null) return;
        var share = ActionShare;
        if (m_CurrentlyEditingAction is null) Idle();
        else Show();
        if (EDITOR_PLAY_STATE == EEditorPlayState.E_EDITOR_PLAYSTATE_PAUSED) ActionShare = share;
    }

    /// <summary>Lets effects that have ended while the clock stands begin anew.</summary>
    public void ShowAgain()
    {
        if (Shown is not null) m_CurrentEventsController!.LookAt(m_CurrentEventsController.m_fCurrentActionsTime, again: true);
    }

    /// <summary>Copies that share nothing with what they were made from.</summary>
    public static CharacterAction CloneObject(CharacterAction source)
    {
        var copy = new CharacterAction(source.m_strActionName)
        {
            m_strAssignedGameAction = source.m_strAssignedGameAction,
            m_iNeutralActionTimeMS = source.m_iNeutralActionTimeMS, m_fCameraUseProbability = source.m_fCameraUseProbability
        };
        source.m_kActionEvents.ForEach(happening => copy.AddTimeLineEvent(CloneObject(happening)));
        return copy;
    }

    public static ActionEvent CloneObject(ActionEvent source) => new()
    {
        m_strAEEffectName = source.m_strAEEffectName, m_iAEEffectTrackIndex = source.m_iAEEffectTrackIndex,
        m_fStartingTime = source.m_fStartingTime, m_fDurationTime = source.m_fDurationTime,
        m_strAEEffectJSONData = source.m_strAEEffectJSONData, m_bStretchEnabled = source.m_bStretchEnabled, m_bMuted = source.m_bMuted
    };

    protected override void OnFrame()
    {
        animator?.update();
        Stage.Update();
        if (m_bPreviewIsOld)
        {
            m_bPreviewIsOld = false;
            RefreshPreview();
        }
        if (Shown is { } entry && EDITOR_PLAY_STATE == EEditorPlayState.E_EDITOR_PLAYSTATE_PLAYING
            && m_CurrentEventsController!.m_fCurrentActionsTime > entry.End + Rest) Show();
        if (saveAt <= World.Current.Clock.RealTime) SaveDataPhysical();
    }

    protected override void OnQuit() => SaveDataPhysical();

    private void Show()
    {
        var standing = m_CurrentEventsController!.HeldTime is not null;
        m_CurrentEventsController.HeldTime = null;
        StopIdle();
        Stage.StandAsActor(m_CurrentlyEditingModel!);
        var entry = m_CurrentEventsController.ShowAction(m_CurrentlyEditingAction!, Stage.Targets, PreviewSpeed);
        if (standing) m_CurrentEventsController.HeldTime = entry.m_fStartingTime;
    }

    private void Idle()
    {
        if (m_CurrentEventsController == null || m_CurrentlyEditingModel == null) return;
        m_CurrentEventsController.HeldTime = null;
        m_CurrentEventsController.ForgetActions();
        EndHeldEffects();
        Stage.StandAsActor(m_CurrentlyEditingModel);
        foreach (var player in Players) player.Play("idle");
    }

    private void EndHeldEffects()
    {
        if (m_CurrentlyEditingModel.Exists() && m_CurrentlyEditingModel.Get<AEParticlesController>().Exists(out var particles)) particles.RemoveAllPermanentParticles();
    }

    private void StopIdle()
    {
        foreach (var player in Players) player.Stop();
    }

    private List<ClipPlayer> Players =>
        m_CurrentlyEditingModel == null || !m_CurrentlyEditingModel.FindChild("Model").Exists(out var body) ? [] : body.GetAllBelow<ClipPlayer>();
}
