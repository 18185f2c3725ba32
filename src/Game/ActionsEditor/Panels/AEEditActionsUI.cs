using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Widgets;
using static Stonewake.Game.ActionsEditor.Panels.AEUIController.ePANEL;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>All actions of a model. Those that it takes over from other files are quiet: only its own can be moved, sorted, renamed and deleted.</summary>
public sealed class AEEditActionsUI : Component
{
    private static readonly string[] EXCLUDED_FROM_SORT = ["ACTION_RECEIVE_FROST", "ACTION_RECEIVE_STONE", "ACTION_RECEIVE_INVISIBLE", "ACTION_RECEIVE_HIT"];
    private static readonly string[] INCLUDED_IN_SORT =
    [
        "ACTION_USE_BUFFER_SHIELD", "ACTION_USE_DIVINE_SHIELD", "ACTION_CAST_DEATH", "ACTION_CAST_AURA", "ACTION_DEATH", "ACTION_REVIVE", "ACTION_SUMMON"
    ];

    [Part("Header")] private SceneObject header = null!;
    [Part("ModelName")] private SceneObject modelName = null!;
    [Part("GameActionsPlayerToggle")] private CheckToggle m_GameActionsPlayerToggle = null!;
    [Part("GameSpeedSlider")] private AESliderWithLabelAndIFLogic m_GameSpeedSlider = null!;
    [Part("CopyActionsButton")] private PushButton m_CopyActionsButton = null!;
    [Part("PasteActionsButton")] private PushButton m_PasteActionsButton = null!;
    [Part("AlphabeticSortButton")] private PushButton m_AlphabeticSortButton = null!;
    [Part("SelectAllToggle")] private CheckToggle m_SelectAllToggle = null!;
    [Part("NewActionButton")] private PushButton m_NewActionButton = null!;
    [Part("NewActionNameInputField")] private TextField m_NewActionInputField = null!;
    [Part("RenameActionButton")] private PushButton m_RenameActionButton = null!;
    [Part("RenameActionNameInputField")] private TextField m_RenameActionInputField = null!;
    [Part("EditActionButton")] private PushButton m_EditActionButton = null!;
    [Part("DuplicateActionButton")] private PushButton m_DuplicateActionButton = null!;
    [Part("DeleteActionButton")] private PushButton m_DeleteActionButton = null!;
    [Part("ActionsScrollView")] private AEComboPicker m_ActionsList = null!;
    [Part("GameActionsDropdown")] private Dropdown m_GameActionsDropdown = null!;

    private string[] known = [], gameActions = [];
    private bool m_CanSort;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private static List<CharacterAction> Actions => Manager.Actions;
    private static CharacterAction? Current => Manager.m_CurrentlyEditingAction;

    /// <param name="bDefaultActions">Those that do not belong to an element.</param>
    public void Initialize(bool bDefaultActions)
    {
        m_CanSort = true;
        UIUtils.setText(header.FindChild("Label"), bDefaultActions ? "Edit Default Actions" : "Edit Element Actions");
        var model = Manager.m_CurrentlyEditingModelInfo;
        var special = model is { Kind: EditedModel.EKind.E_AVATAR } ? model.Element.Replace('_', ' ')
            : bDefaultActions ? ""
            : Manager.m_CurrentlyEditingModelElement;
        UIUtils.setText(modelName.FindChild("Label"), special == "" ? model?.Name ?? "" : $"{model?.Name}, {special}");
        m_GameActionsPlayerToggle.IsOn = false;
        m_SelectAllToggle.SetSilently(false);
        m_ActionsList.ClearPreselectedItems();
        // Whoever comes back from an action finds it again. The file may have been read anew since.
        Fill(Actions.Find(static action => action.m_strActionName == Current?.m_strActionName));
    }

    protected override void OnCreated()
    {
        m_GameSpeedSlider.SetSliderConfig(0.1f, 5, 1, hasWholeValuesOnly: false);
        m_GameSpeedSlider.OnValueChanged += value =>
        {
            Manager.PreviewSpeed = value;
            Manager.RefreshPreview();
        };
        known = AELists.Lines("CharacterActions");
        m_GameActionsDropdown.Changed += Assign;
        m_GameActionsPlayerToggle.Changed += PlayAsGame;
        m_SelectAllToggle.Changed += all =>
        {
            if (all) m_ActionsList.SetAllPreSelected();
            else m_ActionsList.ClearPreselectedItems();
        };
        m_ActionsList.OnItemSelected += index => Select(Actions.ElementAtOrDefault(index));
        m_ActionsList.OnPreselectedItemsChanged += RefreshButtons;
        m_ActionsList.OnItemOrderChanged += Move;
        foreach (var field in (ReadOnlySpan<TextField>)[m_NewActionInputField, m_RenameActionInputField])
        {
            // Other signs would break the action's line in the file.
            field.Check = static (_, _, typed) => char.IsAsciiLetterOrDigit(typed) || typed is '_' or '*' ? char.ToUpperInvariant(typed) : '\0';
            field.Changed += _ => RefreshButtons();
        }
        m_NewActionInputField.Sent += _ => MakeNew();
        m_RenameActionInputField.Sent += _ => Rename();
    }

    private void Fill(CharacterAction? chosen)
    {
        var marked = m_ActionsList.GetPreselectedItems.Select(static item => item.m_strItemName).ToArray();
        m_ActionsList.Clear();
        foreach (var action in Actions) m_ActionsList.AddItem(action.m_strActionName, isFixed: action.IsInherited);
        m_ActionsList.SetPreselected(marked);
        m_ActionsList.SetSelected(chosen is null ? -1 : Actions.IndexOf(chosen));
        // Creatures can ask for whatever has a name in their file.
        gameActions = [.. known.Union(Actions.SelectMany(static action => new[] { action.m_strAssignedGameAction, OwnName(action.m_strActionName) }))];
        m_GameActionsDropdown.Options = [.. gameActions];
        Select(chosen);
    }

    private void Select(CharacterAction? action)
    {
        Manager.Select(action);
        m_RenameActionInputField.Text = action?.m_strActionName ?? "";
        m_GameActionsDropdown.SetSilently(action is null ? 0 : Array.IndexOf(gameActions, action.m_strAssignedGameAction));
        UIUtils.setText(m_GameActionsDropdown.Owner.FindBelow("Text"), action?.m_strAssignedGameAction ?? "");
        if (action is not null && m_GameActionsPlayerToggle.IsOn) Manager.PlayAsGame(action);
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        var canWrite = !Manager.IsReadOnly;
        var isOwn = Current is { IsInherited: false } && canWrite;
        m_EditActionButton.Interactable = Current is not null;
        m_DuplicateActionButton.Interactable = Current is not null && canWrite;
        m_DeleteActionButton.Interactable = isOwn;
        m_GameActionsDropdown.Owner.Get<PushButton>()!.Interactable = Current is not null && canWrite;
        m_RenameActionButton.Interactable = isOwn && IsFree(m_RenameActionInputField.Text);
        m_NewActionButton.Interactable = canWrite && IsFree(m_NewActionInputField.Text);
        m_CopyActionsButton.Interactable = m_ActionsList.GetPreselectedItems.Count > 0;
        m_PasteActionsButton.Interactable = canWrite && Manager.m_ActionsClipboard.Count > 0;
        m_AlphabeticSortButton.Interactable = canWrite && m_CanSort;
    }

    private static bool IsFree(string name) => name != "" && !Actions.Exists(action => action.m_strActionName == name);

    /// <summary>What an action plays for by itself. One with stars is a copy.</summary>
    private static string OwnName(string name) => name.TrimEnd('*');

    private static string FreeName(string name)
    {
        while (!IsFree(name)) name += "*";
        return name;
    }

    private void Changed(CharacterAction? chosen)
    {
        m_CanSort = true;
        Manager.SaveActionsData(false);
        Fill(chosen);
    }

    private void Assign(int index)
    {
        if (Current is not { } action) return;
        action.m_strAssignedGameAction = gameActions[index];
        Manager.MakeOwn(action);
        Changed(action);
    }

    private void PlayAsGame(bool on)
    {
        Manager.SetGamePlayer(on);
        if (Current is not { } action) return;
        if (on) Manager.PlayAsGame(action);
        else Manager.Select(action);
    }

    [Tap("NewActionButton")]
    private void MakeNew()
    {
        var name = m_NewActionInputField.Text;
        if (!m_NewActionButton.Interactable || !IsFree(name)) return;
        var action = Manager.m_CurrentlyEditingActionsData!.AddAction(name);
        // Anything else would change how all models of this kind play another action.
        action.m_strAssignedGameAction = OwnName(name);
        m_NewActionInputField.Text = "";
        Changed(action);
    }

    [Tap("RenameActionButton")]
    private void Rename()
    {
        var name = m_RenameActionInputField.Text;
        if (!m_RenameActionButton.Interactable || Current is not { } action || !IsFree(name)) return;
        // Nobody else asks for a name that only this file knows, and for a copy's the first one still plays.
        var game = action.m_strAssignedGameAction;
        if (game == OwnName(action.m_strActionName)
            && (!known.Contains(game) || Actions.Exists(other => other != action && other.m_strAssignedGameAction == game)))
            action.m_strAssignedGameAction = OwnName(name);
        // Its mark stays, too.
        action.m_strActionName = m_ActionsList.GetItemAtIdx(Actions.IndexOf(action))!.m_strItemName = name;
        Changed(action);
        Manager.ReadAgain();
        Fill(Actions.Find(other => other.m_strActionName == name));
    }

    [Tap("DuplicateActionButton")]
    private void Duplicate()
    {
        if (Current is not { } source) return;
        var copy = AEEditorManager.CloneObject(source);
        copy.m_strActionName = FreeName(source.m_strActionName);
        // Below the copies that there are already; what is inherited stands first.
        var index = Actions.IndexOf(source) + copy.m_strActionName.Length - source.m_strActionName.Length;
        Actions.Insert(source.IsInherited ? Actions.Count : Math.Min(index, Actions.Count), copy);
        Changed(copy);
    }

    [Tap("DeleteActionButton")]
    private void Delete()
    {
        if (Current is not { IsInherited: false } action) return;
        // Saved first, so that taking this back takes nothing else back.
        Manager.SaveDataPhysical();
        Actions.Remove(action);
        Changed(null);
        Manager.ReadAgain();
        Fill(null);
    }

    [Tap("CopyActionsButton")]
    private void Copy()
    {
        Manager.m_ActionsClipboard.Clear();
        foreach (var item in m_ActionsList.GetPreselectedItems)
            Manager.m_ActionsClipboard.AddRange(Actions.Where(action => action.m_strActionName == item.m_strItemName));
        m_SelectAllToggle.SetSilently(false);
        m_ActionsList.ClearPreselectedItems();
    }

    [Tap("PasteActionsButton")]
    private void Paste()
    {
        CharacterAction? last = null;
        foreach (var source in Manager.m_ActionsClipboard)
        {
            last = AEEditorManager.CloneObject(source);
            last.m_strActionName = FreeName(source.m_strActionName);
            Actions.Add(last);
        }
        if (last is not null) Changed(last);
    }

    /// <summary>One place up or down among its own; beyond the end it comes out at the other one.</summary>
    private void Move(int index, bool up)
    {
        if (Actions.ElementAtOrDefault(index) is not { IsInherited: false } action || Manager.IsReadOnly) return;
        var first = Actions.FindIndex(static other => !other.IsInherited);
        var next = up ? index - 1 : index + 1;
        next = next < first ? Actions.Count - 1 : next == Actions.Count ? first : next;
        Actions.RemoveAt(index);
        Actions.Insert(next, action);
        Changed(action);
    }

    /// <summary>What happens to a fighter goes behind everything that he does, by its name.</summary>
    [Tap("AlphabeticSortButton")]
    private void Sort()
    {
        var own = Actions.FindAll(static action => !action.IsInherited);
        var sorted = own.FindAll(static action => action.m_strAssignedGameAction.StartsWith("ACTION_RECEIVE", StringComparison.Ordinal)
            ? !EXCLUDED_FROM_SORT.Contains(action.m_strAssignedGameAction) : INCLUDED_IN_SORT.Contains(action.m_strAssignedGameAction));
        Actions.RemoveAll(sorted.Contains);
        Actions.AddRange(sorted.Order());
        Changed(null);
        m_CanSort = false;
        RefreshButtons();
    }

    [Tap("EditActionButton")]
    private void Edit()
    {
        if (Current is null) return;
        m_GameActionsPlayerToggle.IsOn = false;
        AEUIController.Instance.GoToPanel(EDIT_ACTION);
    }

    [Tap("BackButton")]
    private void GoBack()
    {
        m_GameActionsPlayerToggle.IsOn = false;
        Manager.Select(null);
        AEUIController.Instance.GoToPanel(MAIN_MENU);
    }
}
