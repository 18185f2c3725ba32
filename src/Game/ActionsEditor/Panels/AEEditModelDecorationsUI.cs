using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Widgets;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>What a model carries because of its element or its house. The first entry stands for all of it.</summary>
public sealed class AEEditModelDecorationsUI : Component
{
    private const string SELECTED_ITEMS_ALL = "All";

    [Part("ModelName")] private SceneObject m_ModelName = null!;
    [Part("CopyDecorationsButton")] private PushButton m_CopyDecorationsButton = null!;
    [Part("PasteDecorationsButton")] private PushButton m_PasteDecorationsButton = null!;
    [Part("NewDecorationButton")] private PushButton newButton = null!;
    [Part("EditDecorationButton")] private PushButton m_EditDecorationButton = null!;
    [Part("DeleteDecorationButton")] private PushButton m_DeleteDecorationButton = null!;
    [Part("DecorationsScrollView")] private AEComboPicker m_DecorationsList = null!;

    /// <summary>0 is "All".</summary>
    private int m_CurrentlySelectedDecoration;

    /// <summary>What the model carries at the moment.</summary>
    internal static AEDecorationsController Shown => Manager.m_CurrentlyEditingModel!.GetOrAdd<AEDecorationsController>();
    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private static List<DecorationData> Decorations => Manager.Decorations;

    public void Initialize()
    {
        UIUtils.setText(m_ModelName.FindChild("Label"), TitleOf());
        // The list of another model may be shorter.
        m_CurrentlySelectedDecoration = 0;
        m_DecorationsList.Clear();
        m_DecorationsList.AddItem(SELECTED_ITEMS_ALL);
        foreach (var decoration in Decorations)
            m_DecorationsList.AddItem(
                $"{decoration.m_strDecorationVisualsName} + {decoration.m_strDecorationBehaviour.Replace(Constants.Identifiers.DECORATION_BEHAVIOUR, "")}");
        SetSelectedDecoration(0);
    }

    internal static string TitleOf() => Manager.m_CurrentlyEditingModelInfo is not { } model
        ? ""
        : $"{model.Name}, {(model.HasElements ? Manager.m_CurrentlyEditingModelElement : model.Element.Replace('_', ' '))}";

    protected override void OnCreated()
    {
        m_DecorationsList.OnItemSelected += SetSelectedDecoration;
        m_DecorationsList.OnPreselectedItemsChanged += Refresh;
    }

    [Tap("BackButton")]
    private void GoBack()
    {
        ShowAll();
        AEUIController.Instance.GoToPanel(AEUIController.ePANEL.MAIN_MENU);
    }

    [Tap("CopyDecorationsButton")]
    private void Copy()
    {
        Manager.m_DecorationsClipboard.Clear();
        Manager.m_DecorationsClipboard.AddRange(Marked);
        m_DecorationsList.ClearPreselectedItems();
    }

    [Tap("PasteDecorationsButton")]
    private void Paste()
    {
        Decorations.AddRange(Manager.m_DecorationsClipboard);
        Changed();
    }

    [Tap("NewDecorationButton")] private void MakeNew() => Open(-1);
    [Tap("EditDecorationButton")] private void Edit() => Open(m_CurrentlySelectedDecoration - 1);

    [Tap("DeleteDecorationButton")]
    private void Delete()
    {
        if (m_CurrentlySelectedDecoration < 1) return;
        Decorations.RemoveAt(m_CurrentlySelectedDecoration - 1);
        Changed();
    }

    private IEnumerable<DecorationData> Marked =>
        m_DecorationsList.GetPreselectedItems.Select(item => Enumerable.Range(1, Decorations.Count)
            .FirstOrDefault(i => m_DecorationsList.GetItemAtIdx(i) == item))
            .Where(static i => i > 0)
            .Select(static i => Decorations[i - 1]);

    private static void Changed()
    {
        Manager.SaveActionsData(false);
        ObjectSearch.FindAny<AEEditModelDecorationsUI>()!.Initialize();
    }

    private void Open(int index)
    {
        Shown.RemoveAllDecorations();
        ObjectSearch.FindAll<AEEditDecorationUI>(inactive: true)[0].Index = index;
        AEUIController.Instance.GoToPanel(AEUIController.ePANEL.EDIT_DECORATION);
    }

    private void SetSelectedDecoration(int index)
    {
        m_CurrentlySelectedDecoration = index;
        m_DecorationsList.SetSelected(index);
        m_DecorationsList.ClearPreselectedItems();
    }

    /// <summary>The model carries those that are marked, else the chosen one, else all.</summary>
    private void Refresh()
    {
        var canWrite = !Manager.IsReadOnly;
        var marked = Marked.ToList();
        m_EditDecorationButton.Interactable = m_DeleteDecorationButton.Interactable = canWrite && m_CurrentlySelectedDecoration > 0;
        m_CopyDecorationsButton.Interactable = marked.Count > 0;
        m_PasteDecorationsButton.Interactable = canWrite && Manager.m_DecorationsClipboard.Count > 0;
        newButton.Interactable = canWrite;
        if (marked.Count == 0 && m_CurrentlySelectedDecoration == 0) ShowAll();
        else
        {
            Shown.RemoveAllDecorations();
            foreach (var decoration in marked.Count > 0 ? marked : [Decorations[m_CurrentlySelectedDecoration - 1]])
                Shown.AddDecoration(decoration.m_strDecorationPath + decoration.m_strDecorationVisualsName,
                    decoration.m_strDecorationBehaviour, decoration.m_strDecorationJSONData, decoration.m_strDecorationBoneAttached);
        }
    }

    private static void ShowAll() => Shown.CreateDecorationsFromActionsData();
}
