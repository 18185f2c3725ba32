using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>Shows one panel of the editor at a time.</summary>
public sealed class AEUIController : Component
{
    public enum ePANEL
    {
        MAIN_MENU, MARKETING_MODE, SELECT_SCENE, EDIT_MODEL, EDIT_MODEL_DECORATIONS,
        EDIT_DECORATION, EDIT_DEFAULT_ACTIONS, EDIT_ELEMENT_ACTIONS, EDIT_ACTION
    }

    /// <summary>What the side panel and the timeline cover, in units.</summary>
    private const float SidePanel = 464, Timeline = 484;

    [Part("MainMenuPanel")] private AEMainMenuUI m_MainMenu = null!;
    [Part("MarketingPanel")] private SceneObject m_MarketingPanel = null!;
    [Part("SelectScenePanel")] private AESelectSceneUI m_SelectScenePanel = null!;
    [Part("EditModelPanel")] private AEEditModelUI m_EditModelPanel = null!;
    [Part("EditModelDecorationsPanel")] private AEEditModelDecorationsUI m_EditModelDecorationsPanel = null!;
    [Part("EditDecorationPanel")] private AEEditDecorationUI m_EditDecorationPanel = null!;
    [Part("EditModelActionsPanel")] private AEEditActionsUI m_EditModelActionsPanel = null!;
    [Part("EditActionPanel")] private AEEditActionUI m_EditActionPanel = null!;
    [Part("EditorBar")] private AEEditorBar bar = null!;
    [Part("Cinematic")] private SceneObject cinematic = null!;
    [Part("TargetMark")] private SceneObject targetMark = null!;

    public static AEUIController Instance =>
        ObjectSearch.FindAny<AEUIController>().Exists(out var editor) ? editor : throw new InvalidOperationException("The actions editor is not open.");

    public ePANEL CurrentPanel { get; private set; }

    /// <summary>Letter keys belong to who types.</summary>
    public static bool WasPressed(Key key) => !PointerRouter.Current.Focused.Exists() && InputState.Current.WasKeyPressed(key);

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;

    private SceneObject[] Panels =>
        [
            m_MainMenu.Owner, m_MarketingPanel, m_SelectScenePanel.Owner, m_EditModelPanel.Owner,
            m_EditModelDecorationsPanel.Owner, m_EditDecorationPanel.Owner, m_EditModelActionsPanel.Owner, m_EditActionPanel.Owner
        ];

    /// <summary>What was changed so far is saved first.</summary>
    public void GoToPanel(ePANEL panel)
    {
        var manager = Manager;
        manager.SaveDataPhysical();
        var cameFrom = CurrentPanel;
        CurrentPanel = panel;
        var model = manager.m_CurrentlyEditingModelInfo;
        var special = model is { HasElements: true } ? manager.m_CurrentlyEditingModelElement
            : model is { Kind: EditedModel.EKind.E_AVATAR } ? model.Element
            : "";
        manager.Stage.SetVisible(rivals: panel != ePANEL.MARKETING_MODE);
        switch (panel)
        {
            case ePANEL.MARKETING_MODE:
                SwitchPanel(m_MarketingPanel);
                break;
            case ePANEL.SELECT_SCENE:
                SwitchPanel(m_SelectScenePanel.Owner);
                break;
            case ePANEL.EDIT_MODEL:
                manager.PrepareDataForEdition(model is { Kind: EditedModel.EKind.E_AVATAR } ? special : "");
                SwitchPanel(m_EditModelPanel.Owner);
                m_EditModelPanel.Initialize();
                break;
            case ePANEL.EDIT_MODEL_DECORATIONS:
                // The decoration panel leaves its data open.
                if (cameFrom != ePANEL.EDIT_DECORATION) manager.PrepareDataForEdition(special);
                SwitchPanel(m_EditModelDecorationsPanel.Owner);
                m_EditModelDecorationsPanel.Initialize();
                break;
            case ePANEL.EDIT_DECORATION:
                SwitchPanel(m_EditDecorationPanel.Owner);
                break;
            case ePANEL.EDIT_DEFAULT_ACTIONS or ePANEL.EDIT_ELEMENT_ACTIONS:
                var isDefault = panel == ePANEL.EDIT_DEFAULT_ACTIONS;
                if (cameFrom != ePANEL.EDIT_ACTION)
                    manager.PrepareDataForEdition(isDefault && model is not { Kind: EditedModel.EKind.E_AVATAR } ? "" : special);
                SwitchPanel(m_EditModelActionsPanel.Owner);
                m_EditModelActionsPanel.Initialize(isDefault);
                break;
            case ePANEL.EDIT_ACTION:
                SwitchPanel(m_EditActionPanel.Owner);
                m_EditActionPanel.Initialize(cameFrom == ePANEL.EDIT_DEFAULT_ACTIONS);
                break;
            default:
                SwitchPanel(m_MainMenu.Owner);
                break;
        }
        bar.Owner.SetActive(panel is not (ePANEL.MAIN_MENU or ePANEL.MARKETING_MODE or ePANEL.SELECT_SCENE));
    }

    /// <param name="again">Does what was taken back last.</param>
    public void TakeBack(bool again = false)
    {
        var action = Manager.m_CurrentlyEditingAction?.m_strActionName;
        if (CurrentPanel == ePANEL.EDIT_DECORATION || !Manager.TakeBack(again)) return;
        var (now, share) = (Manager.Actions.Find(other => other.m_strActionName == action), Manager.ActionShare);
        Manager.Select(now);
        if (CurrentPanel != ePANEL.EDIT_ACTION) GoToPanel(CurrentPanel);
        else if (now is null) m_EditActionPanel.GoBack();
        else m_EditActionPanel.ShowAgain(share);
    }

    protected override void OnFirstFrame()
    {
        GoToPanel(ePANEL.MAIN_MENU);
        m_SelectScenePanel.LoadScene(Manager.m_AESettings is { m_AutoSceneName: { Length: > 0 } own } ? own : AESelectSceneUI.SCENE_NAME_DEFAULT_LOAD);
        Run(FillStage());
    }

    /// <summary>The window answers while the models are made.</summary>
    private IEnumerator<Wait?> FillStage()
    {
        var models = AEStage.Load().Append(m_MainMenu.LoadFirst()).ToArray();
        while (!m_SelectScenePanel.IsLoaded || !Array.TrueForAll(models, static model => model.IsDone)) yield return null;
        Manager.Stage.Create();
        m_MainMenu.ChooseFirst();
        // The camera was off until here: there was nothing to see.
        if (ObjectSearch.Find("Editor Camera").Exists(out var camera)) camera.Get<ViewCamera>()!.ComponentEnabled = true;
    }

    protected override void OnFrame()
    {
        var whole = RectNode.Rect.Size;
        var left = CurrentPanel == ePANEL.MARKETING_MODE ? 0 : SidePanel;
        var low = CurrentPanel == ePANEL.EDIT_ACTION && !m_EditActionPanel.m_MenuIsHidden ? Timeline : 0;
        Manager.Stage.FreeMiddle = new Vector2((left + whole.X) / 2 / whole.X, (low + whole.Y) / 2 / whole.Y);
        cinematic.SetActive(Manager.Stage.ShowsCinematic);
        if (WasPressed(Key.F5))
        {
            Manager.Stage.SelectNewRival();
            Manager.RefreshPreview();
        }
        if (WasPressed(Key.F8))
        {
            Manager.Stage.ChangePlayerAnchor();
            Manager.StartAgain();
        }
        if (WasPressed(Key.Back)) GoBack();
        if (!InputState.Current.IsKeyHeld(Key.Control)) return;
        if (WasPressed(Key.Z)) TakeBack();
        if (WasPressed(Key.Y)) TakeBack(again: true);
    }

    /// <summary>Over the rival at whom actions are aimed.</summary>
    protected override void OnLateFrame()
    {
        var camera = ViewCamera.Main;
        targetMark.SetActive(CurrentPanel is ePANEL.EDIT_ACTION or ePANEL.EDIT_ELEMENT_ACTIONS or ePANEL.EDIT_DEFAULT_ACTIONS
            && camera != null && Manager.Stage.Rival != null);
        if (!targetMark.ActiveSelf || !Manager.Stage.Rival!.GetBelow<BoxShape>().Exists(out var shape)) return;
        var box = shape.WorldBounds;
        var at = camera!.WorldToScreen(box.Centre with { Y = box.Max.Y + 0.35f });
        targetMark.Node.Position = new Vector3(at.X, at.Y, 0);
    }

    private void GoBack()
    {
        if (ObjectSearch.FindAny<DropdownList>().Exists(out var list))
        {
            list.Owner.Destroy();
            return;
        }
        if (CurrentPanel == ePANEL.MARKETING_MODE) LeaveMarketing();
        var open = Array.Find(Panels, static panel => panel.ActiveSelf);
        if (open != null && open.FindBelow("BackButton").Exists(out var back)) back.Get<PushButton>()!.Click();
    }

    [Tap("LeaveMarketing")] private void LeaveMarketing() => GoToPanel(ePANEL.MAIN_MENU);

    private void SwitchPanel(SceneObject shown)
    {
        foreach (var panel in Panels) panel.SetActive(panel == shown);
    }
}

/// <summary>Tells which file is edited, who else uses it, and whether it is on the disk.</summary>
public sealed class AEEditorBar : Component
{
    [Part("File")] private TextView file = null!;
    [Part("SharedBy")] private TextView sharedBy = null!;
    [Part("SavedIcon")] private SceneObject savedIcon = null!;
    [Part("SaveState")] private TextView state = null!;
    [Part("UndoButton")] private PushButton undo = null!;
    [Part("RedoButton")] private PushButton redo = null!;

    [Tap("UndoButton")] private void Undo() => AEUIController.Instance.TakeBack();
    [Tap("RedoButton")] private void Redo() => AEUIController.Instance.TakeBack(again: true);

    protected override void OnFrame()
    {
        var manager = AEEditorManager.SharedInstance;
        UIUtils.setText(file, manager.Problem != "" ? manager.Problem : manager.FileName);
        file.Colour = Theme.Current.ColourOf(manager.Problem != "" ? "ember.light" : "cream");
        UIUtils.setText(sharedBy, manager.Problem != "" ? "" : manager.SharedBy);
        var isOpen = AEUIController.Instance.CurrentPanel != AEUIController.ePANEL.EDIT_DECORATION;
        (undo.Interactable, redo.Interactable) = (isOpen && manager.CanTakeBack(), isOpen && manager.CanTakeBack(again: true));
        savedIcon.SetActive(manager.SaveState == AEEditorManager.ESaveState.E_SAVED);
        UIUtils.setText(state,
            manager.IsReadOnly
                ? "Only to look at"
                : manager.SaveState switch
                {
                    AEEditorManager.ESaveState.E_SAVED => "Saved",
                    AEEditorManager.ESaveState.E_WAITING => "Changed",
                    _ => "Not saved"
                });
    }
}
