using Stonewake.Engine.Recipes;

namespace Stonewake.Game.ActionsEditor;

/// <summary>The files behind what is edited.</summary>
public sealed partial class AEEditorManager
{
    public enum ESaveState { E_SAVED, E_WAITING, E_FAILED }

    private const double TIMER_SAVE_ACTIONS_DATA = 1;

    private readonly HashSet<string> shownPaths = [];
    /// <summary>What could not be saved waits here, by its path, until somebody comes back to it.</summary>
    private readonly Dictionary<string, (ActionsFile File, ActionsData Data, string Problem)> unsaved = [];
    /// <summary>What the saved changes of each file have made of it, and those that were taken back.</summary>
    private readonly Dictionary<string, (Stack<(string? Before, string? After)> Done, Stack<(string? Before, string? After)> Undone)> changes = [];
    private Dictionary<string, int>? modelsOfFolder;
    private string path = "";
    private ActionsFile? file;
    private double saveAt = double.MaxValue;
    private bool m_bPreviewIsOld;

    public ESaveState SaveState { get; private set; }

    /// <summary>Why it could not be saved or read.</summary>
    public string Problem { get; private set; } = "";

    /// <summary>The file below the folder of all models; empty while there is none.</summary>
    public string FileName => file is null
        ? ""
        : Path.ChangeExtension(Path.GetRelativePath(World.Current.Assets.Folder.Root + "Scene", file.File), null).Replace('\\', '/').Replace("Creatures/", "");

    public bool IsForAllElements => file is { IsForAllElements: true };

    /// <summary>Who else plays what this file says.</summary>
    public string SharedBy
    {
        get
        {
            if (m_CurrentlyEditingModelInfo is not { HasElements: true } model) return "";
            modelsOfFolder ??= EditedModel.All(EditedModel.EKind.E_CREATURE)
                .Concat(EditedModel.All(EditedModel.EKind.E_BOSS)).CountBy(static other => other.Folder).ToDictionary();
            var models = modelsOfFolder.GetValueOrDefault(model.Folder);
            return $"{models} model{(models == 1 ? "" : "s")}{(IsForAllElements ? $", {AELists.Elements.Count()} elements" : "")}";
        }
    }

    /// <summary>A file with a fault is shown, and never written.</summary>
    public bool IsReadOnly { get; private set; }

    private AssetFolder Folder => World.Current.Assets.Folder;

    /// <summary>Makes the actions of a type current: those of an element or of a figure and its house, or with an empty type those that all have.</summary>
    public void PrepareDataForEdition(string type)
    {
        SaveDataPhysical();
        if (m_CurrentlyEditingModelInfo is not { } model) return;
        path = model.ActionsPath(type);
        var data = ActionsDataLoader.Find(path);
        if (data == null) data = new ActionsData();
        if (unsaved.TryGetValue(path, out var open))
            (file, data, IsReadOnly, Problem, SaveState) = (open.File, open.Data, false, open.Problem, ESaveState.E_FAILED);
        else
        {
            (file, IsReadOnly, Problem, SaveState) = (new ActionsFile(Folder, path, AELists.ForAll), false, "", ESaveState.E_SAVED);
            // What the model plays is what is edited, as the file says it now.
            try { Follow(data, file.Read()); }
            catch (RecipeException error) { (IsReadOnly, Problem, SaveState) = (true, error.Message, ESaveState.E_FAILED); }
        }
        m_CurrentlyEditingActionsData = data;
        if (m_CurrentEventsController == null) return;
        // An avatar of a house plays everything by its house's file.
        if (type == "" || model.Kind == EditedModel.EKind.E_AVATAR) m_CurrentEventsController.SetActionsDataRelated(data);
        if (model.Kind == EditedModel.EKind.E_AVATAR) m_CurrentEventsController.SetMagicHouseActionsDataRelated(data, "");
        else if (type != "") m_CurrentEventsController.SetElementActionsDataRelated(data, "");
        if (m_CurrenEventsControllerOverlay != null) BindOverlay();
    }

    /// <summary>Something was changed: it is seen in the next frame, and saved when no other change follows for a moment.</summary>
    public void SaveActionsData(bool bForced)
    {
        m_bPreviewIsOld = true;
        if (IsReadOnly) return;
        SaveState = ESaveState.E_WAITING;
        saveAt = World.Current.Clock.RealTime + TIMER_SAVE_ACTIONS_DATA;
        if (bForced) SaveDataPhysical();
    }

    /// <summary>An action that others have too becomes this file's own as soon as it is changed.</summary>
    public void MakeOwn(CharacterAction action)
    {
        if (!action.IsInherited || m_CurrentlyEditingActionsData == null) return;
        (action.IsInherited, action.Line) = (false, 0);
        action.m_kActionEvents.ForEach(static happening => happening.Line = 0);
        m_CurrentlyEditingActionsData.m_kCharacterActions.Remove(action);
        m_CurrentlyEditingActionsData.m_kCharacterActions.Add(action);
    }

    /// <summary>What waits to be saved is saved; what can't be stays open, and the next change tries again.</summary>
    public void SaveDataPhysical()
    {
        saveAt = double.MaxValue;
        if (SaveState == ESaveState.E_SAVED || IsReadOnly || file is null || m_CurrentlyEditingActionsData == null) return;
        try
        {
            var before = file.Text;
            if (file.Save(m_CurrentlyEditingActionsData))
            {
                Changes.Done.Push((before, file.Text));
                Changes.Undone.Clear();
                TellOthers();
            }
            (SaveState, Problem) = (ESaveState.E_SAVED, "");
            unsaved.Remove(path);
        }
        catch (Exception error) when (error is IOException or RecipeException or InvalidDataException)
        {
            (SaveState, Problem) = (ESaveState.E_FAILED, error.Message);
            unsaved[path] = (file, m_CurrentlyEditingActionsData, Problem);
            World.Current.Log.Error($"{FileName} is not saved: {error.Message}");
        }
    }

    /// <summary>Nobody else has changed the file since.</summary>
    public bool CanTakeBack(bool again = false) => file is not null && !IsReadOnly
        && (again ? Changes.Undone.TryPeek(out var next) && next.Before == file.Text : Changes.Done.TryPeek(out var last) && last.After == file.Text);

    /// <summary>The file is again as it was before its last change, or with the change that was taken back last.</summary>
    public bool TakeBack(bool again)
    {
        SaveDataPhysical();
        if (SaveState != ESaveState.E_SAVED || m_CurrentlyEditingActionsData == null || !CanTakeBack(again)) return false;
        var (from, to) = again ? (Changes.Undone, Changes.Done) : (Changes.Done, Changes.Undone);
        var change = from.Peek();
        try { file!.Restore(again ? change.After : change.Before); }
        catch (IOException error)
        {
            World.Current.Log.Error($"{FileName} stays as it is: {error.Message}");
            return false;
        }
        to.Push(from.Pop());
        Follow(m_CurrentlyEditingActionsData, file.Read());
        TellOthers();
        return true;
    }

    /// <summary>Where an own action has gone, one of the same name may come back from another file.</summary>
    public void ReadAgain()
    {
        SaveDataPhysical();
        if (SaveState == ESaveState.E_SAVED && file is not null && m_CurrentlyEditingActionsData != null) Follow(m_CurrentlyEditingActionsData, file.Read());
    }

    /// <summary>Other models may play what has just been saved.</summary>
    private void TellOthers()
    {
        foreach (var path in shownPaths)
        {
            var data = World.Current.Assets.IsLoaded<ActionsData>(path) ? ActionsDataLoader.Find(path) : null;
            if (data == null || data == m_CurrentlyEditingActionsData || !data.Files.Contains(file!.File)) continue;
            if (ActionsDataLoader.Read(Folder, path).Exists(out var fresh)) Follow(data, fresh);
        }
    }

    private static void Follow(ActionsData data, ActionsData fresh)
    {
        (data.m_fModelDefaultHeight, data.m_fModelShadowXScale, data.m_fModelShadowZScale) = (fresh.m_fModelDefaultHeight,
            fresh.m_fModelShadowXScale, fresh.m_fModelShadowZScale);
        data.m_kCharacterActions.Clear();
        data.m_kCharacterActions.AddRange(fresh.m_kCharacterActions);
        data.m_kCharacterDecorations.Clear();
        data.m_kCharacterDecorations.AddRange(fresh.m_kCharacterDecorations);
    }

    private (Stack<(string? Before, string? After)> Done, Stack<(string? Before, string? After)> Undone) Changes =>
        changes.TryGetValue(file!.File, out var known) ? known : changes[file.File] = (new(), new());

    private void BindActions()
    {
        var model = m_CurrentlyEditingModelInfo!;
        shownPaths.Add(model.ActionsPath(""));
        foreach (var element in AELists.Elements) shownPaths.Add(model.ActionsPath(element));
        BindOverlay();
    }

    private void BindOverlay()
    {
        m_CurrenEventsControllerOverlay!.SetActionsDataRelated(m_CurrentEventsController!.ActionsData);
        m_CurrenEventsControllerOverlay.SetElementActionsDataRelated(m_CurrentEventsController.ElementActionsData, m_CurrentlyEditingModelElement);
    }
}
