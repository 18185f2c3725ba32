using Stonewake.Engine.Ui;
using static Stonewake.Game.ActionsEditor.EditedModel.EKind;
using static Stonewake.Game.ActionsEditor.Panels.AEUIController.ePANEL;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>Where a session begins: a model, its element, and what of it to edit.</summary>
public sealed class AEMainMenuUI : Component
{
    private static readonly (string Tab, EditedModel.EKind Kind)[] Kinds =
    [
        ("Creatures", E_CREATURE), ("Bosses", E_BOSS), ("Avatar", E_AVATAR), ("Things", E_THING)
    ];

    [Part("Kinds")] private SceneObject kinds = null!;
    [Part("Elements")] private SceneObject elements = null!;
    [Part("Search")] private TextField search = null!;
    [Part("Content")] private SceneObject cells = null!;
    [Part("ElementActions")] private PushButton elementActions = null!;
    [Part("DefaultActions")] private PushButton defaultActions = null!;
    [Part("Decorations")] private PushButton decorations = null!;
    [Part("Model")] private PushButton model = null!;

    private readonly List<(EditedModel Model, AEModelCell Cell)> shown = [];
    private EditedModel.EKind kind;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;

    /// <summary>That of the settings, or any.</summary>
    private static EditedModel First
    {
        get
        {
            var settings = Manager.m_AESettings;
            var all = EditedModel.All(Array.Find(Kinds, one => one.Tab == settings?.m_AutoModelSeparator).Kind);
            return all.Find(model => model.Name == settings?.m_AutoModelName) ?? all[0];
        }
    }

    public IPending LoadFirst() => World.Current.Assets.LoadAsync<ObjectTemplate>(First.ModelPath);

    /// <summary>So that nobody begins with an empty stage.</summary>
    public void ChooseFirst()
    {
        if (Manager.m_CurrentlyEditingModelInfo is not null) return;
        var first = First;
        Show(first.Kind);
        Choose(first, Manager.m_AESettings?.m_AutoModelScale ?? 1);
        if (Manager.m_AESettings is { m_AutoModelElement: { Length: > 0 } element }) ChooseElement(element);
    }

    protected override void OnCreated()
    {
        foreach (var (tab, which) in Kinds) Tab(kinds, tab, () => Show(which));
        foreach (var element in AELists.Elements) Tab(elements, char.ToUpperInvariant(element[0]) + element[1..], () => ChooseElement(element));
        search.Changed += _ => Fill();
        Fill();
    }

    [Tap("ElementActions")] private void EditElementActions() => AEUIController.Instance.GoToPanel(EDIT_ELEMENT_ACTIONS);
    [Tap("DefaultActions")] private void EditDefaultActions() => AEUIController.Instance.GoToPanel(EDIT_DEFAULT_ACTIONS);
    [Tap("Decorations")] private void EditDecorations() => AEUIController.Instance.GoToPanel(EDIT_MODEL_DECORATIONS);
    [Tap("Model")] private void EditModel() => AEUIController.Instance.GoToPanel(EDIT_MODEL);
    [Tap("SelectScene")] private void SelectScene() => AEUIController.Instance.GoToPanel(SELECT_SCENE);
    [Tap("Marketing")] private void ShowAlone() => AEUIController.Instance.GoToPanel(MARKETING_MODE);

    /// <summary>A tab stays on: another one turns it off.</summary>
    private static void Tab(SceneObject row, string name, Action choose)
    {
        if (row.FindChild(name).Exists(out var tab) && tab.Get<CheckToggle>().Exists(out var toggle))
            toggle.Changed += on =>
            {
                if (on) choose();
                else toggle.SetSilently(true);
            };
    }

    private static void TurnOn(SceneObject row, string name)
    {
        foreach (var tab in row.GetAllBelow<CheckToggle>()) tab.SetSilently(tab.Owner.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    }

    private void Show(EditedModel.EKind which)
    {
        kind = which;
        Fill();
        Refresh();
    }

    private void Fill()
    {
        cells.Node.DestroyChildren();
        shown.Clear();
        foreach (var one in EditedModel.All(kind))
        {
            if (!(one.Name + one.Element).Contains(search.Text.Trim(), StringComparison.OrdinalIgnoreCase)) continue;
            var cell = cells.Node.Make<AEModelCell>("ActionsEditorRes/Prefab/UI/EditorCell");
            cell.Show(one, () => Choose(one));
            shown.Add((one, cell));
        }
        Refresh();
    }

    private void Choose(EditedModel chosen, float scale = 1)
    {
        Manager.Stage.m_CurrentCreatureScale = scale;
        Manager.ChangeEditingModel(chosen, chosen.HasElements ? chosen.Element : "");
        Refresh();
    }

    private void ChooseElement(string element)
    {
        if (Manager.m_CurrentlyEditingModelInfo is { HasElements: true } current) Manager.ChangeEditingModel(current, element);
        Refresh();
    }

    private void Refresh()
    {
        var current = Manager.m_CurrentlyEditingModelInfo;
        TurnOn(kinds, Array.Find(Kinds, one => one.Kind == kind).Tab);
        TurnOn(elements, Manager.m_CurrentlyEditingModelElement);
        foreach (var (one, cell) in shown) cell.IsSelected = one == current;
        elementActions.Interactable = current is { HasElements: true };
        decorations.Interactable = current is not (null or { Kind: E_THING });
        defaultActions.Interactable = model.Interactable = current is not null;
    }
}

/// <summary>A model that can be chosen.</summary>
public sealed class AEModelCell : Component
{
    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Name")] private TextView label = null!;
    [Part("Selected")] private SceneObject selected = null!;

    public bool IsSelected { set => selected.SetActive(value); }

    public void Show(EditedModel model, Action choose)
    {
        var picture = model.Portrait;
        portrait.Owner.SetActive(picture != null);
        portrait.Texture = picture;
        UIUtils.setText(label, model.Kind switch
        {
            E_AVATAR => model.Element.Replace('_', ' '),
            E_THING => Path.GetFileName(model.Name),
            _ => picture == null ? model.Name : ""
        });
        if (model.HasElements && World.Current.Assets.Load<Sprite>($"UI/Art/Frames/Card@{model.Element}").Exists(out var frame))
            Get<ImageView>()!.Sprite = frame;
        Get<PushButton>()!.Clicked += choose;
    }
}
