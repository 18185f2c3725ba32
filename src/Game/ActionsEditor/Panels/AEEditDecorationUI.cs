using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Widgets;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>One thing that a model carries: its template, how it behaves, where it hangs, and the numbers of its behaviour.</summary>
public sealed class AEEditDecorationUI : Component
{
    private const int NUM_PARAMS = 8;
    private const string IDENTIFIER_PARAM = "Param ";

    /// <summary>New ones hang in the middle of the model. Zero would lie below the ground.</summary>
    private const string New = """{"Pivot Position":"0.0,0.5,0.0"}""";

    private static readonly string[] Behaviours =
    [
        nameof(DecorationBehaviourFaceToCamera), nameof(DecorationBehaviourOrbit), nameof(DecorationBehaviourStatic)
    ];

    [Part("ModelName")] private SceneObject m_ModelName = null!;
    [Part("BoneAttachedToggle")] private CheckToggle m_BoneAttachedToggle = null!;
    [Part("DecorationVisualsScrollView")] private AEComboPicker m_DecorationVisualsList = null!;
    [Part("DecorationBehavioursScrollView")] private AEComboPicker m_DecorationBehavioursList = null!;
    [Part("SaveButton")] private PushButton m_SaveButton = null!;
    [Part("Params")] private SceneObject parameters = null!;

    private AEDecorationsController.AEDecoration? m_kCurrentEditingDecoration;
    private string visuals = "", path = "", behaviour = "", bone = "", json = New;

    /// <summary>Which one is edited; -1 for a new one.</summary>
    public int Index { get; set; }

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private static List<DecorationData> Decorations => Manager.m_CurrentlyEditingActionsData!.m_kCharacterDecorations;
    private List<AESliderWithLabelAndIFLogic> Sliders => parameters.GetAllBelow<AESliderWithLabelAndIFLogic>();

    protected override void OnCreated()
    {
        m_DecorationVisualsList.Fill(AELists.Decorations);
        foreach (var name in Behaviours) m_DecorationBehavioursList.AddItem(name.Replace(Constants.Identifiers.DECORATION_BEHAVIOUR, ""), name);
        m_DecorationVisualsList.OnItemSelected += index =>
        {
            if (m_DecorationVisualsList.GetItemAtIdx(index) is not { } item) return;
            (visuals, path) = (item.m_strItemName, item.m_strItemData);
            BeginAnew();
        };
        m_DecorationBehavioursList.OnItemSelected += index =>
        {
            behaviour = m_DecorationBehavioursList.GetItemAtIdx(index)!.m_strItemData;
            BeginAnew();
        };
        m_BoneAttachedToggle.Changed += Attach;
        foreach (var slider in Sliders)
            slider.OnValueChanged += value =>
            {
                if (m_kCurrentEditingDecoration?.m_pDecorationBehaviour is not { } shown) return;
                shown.GetJSONData[slider.GetLabelValue] = value.ToString(CultureInfo.InvariantCulture);
                shown.ConfigureInternals();
            };
    }

    protected override void OnEnabled()
    {
        if (Manager.m_CurrentlyEditingActionsData == null) return;
        UIUtils.setText(m_ModelName.FindChild("Label"), AEEditModelDecorationsUI.TitleOf());
        var edited = Decorations.ElementAtOrDefault(Index);
        (visuals, path, behaviour, bone) = edited is null
            ? ("", "", "", "")
            : (edited.m_strDecorationVisualsName, edited.m_strDecorationPath, edited.m_strDecorationBehaviour, edited.m_strDecorationBoneAttached);
        m_DecorationVisualsList.SetSelected(m_DecorationVisualsList.Find(visuals));
        m_DecorationBehavioursList.SetSelected(behaviour);
        m_BoneAttachedToggle.SetSilently(bone != "");
        if (bone != "") ShowBones(true);
        Remake(edited?.m_strDecorationJSONData ?? New);
    }

    [Tap("BackButton"), Tap("CancelButton")]
    private void GoBack()
    {
        AEModelSkeleton.HideAll();
        AE3DAxis.Instance.Hide();
        AEUIController.Instance.GoToPanel(AEUIController.ePANEL.EDIT_MODEL_DECORATIONS);
    }

    [Tap("SaveButton")]
    private void Save()
    {
        if (!m_SaveButton.Interactable) return;
        var edited = new DecorationData(visuals, behaviour, path, bone,
            m_kCurrentEditingDecoration?.m_pDecorationBehaviour?.GetJSONData.ToJsonString() ?? json);
        if (Index < 0) Decorations.Add(edited);
        else Decorations[Index] = edited;
        Manager.SaveActionsData(false);
        GoBack();
    }

    private void Attach(bool on)
    {
        bone = on && AEModelSkeleton.Instance.Exists(out var skeleton) ? skeleton.GetRootNodeName : "";
        ShowBones(on);
        Remake(CurrentJson);
    }

    private void ShowBones(bool on)
    {
        if (!AEModelSkeleton.Instance.Exists(out var skeleton)) return;
        skeleton.SetVisible(on, null);
        skeleton.Picked = name =>
        {
            bone = name;
            Remake(CurrentJson);
        };
    }

    /// <summary>Another template or behaviour begins with its usual numbers; only the place stays.</summary>
    private void BeginAnew()
    {
        var position = (JsonReading.Parse(CurrentJson) as JsonObject).Text(Keys.PIVOT_POSITION);
        Remake(new JsonObject { [Keys.PIVOT_POSITION] = position }.ToJsonString());
    }

    private string CurrentJson => m_kCurrentEditingDecoration?.m_pDecorationBehaviour?.GetJSONData.ToJsonString() ?? json;

    /// <summary>Shows it anew on the model, with its numbers on the sliders.</summary>
    private void Remake(string data)
    {
        json = data;
        var controller = AEEditModelDecorationsUI.Shown;
        controller.RemoveAllDecorations();
        m_SaveButton.Interactable = visuals != "" && behaviour != "" && !Manager.IsReadOnly;
        m_kCurrentEditingDecoration = visuals == "" || behaviour == "" ? null : controller.AddDecoration(path + visuals, behaviour, data, bone);
        var shown = m_kCurrentEditingDecoration?.m_pDecorationBehaviour;
        var wanted = shown?.GetJSONParams.Take(NUM_PARAMS).ToList() ?? [];
        for (var i = 0; i < NUM_PARAMS; i++)
        {
            var slider = Sliders[i];
            slider.Owner.SetActive(i < wanted.Count);
            if (i >= wanted.Count || wanted[i].Value.AsText().Split(',') is not [var min, var max, var first, var whole]) continue;
            var label = wanted[i].Key.Replace(IDENTIFIER_PARAM, "");
            slider.SetLabel(label);
            slider.SetSliderConfig(Number(min), Number(max),
                shown!.GetJSONData.ContainsKey(label) ? Number(shown.GetJSONData.Text(label)) : Number(first), whole == Values.TRUE);
        }
        if (shown is null) AE3DAxis.Instance.Hide();
        else
            AE3DAxis.Instance.Set3DAxisActive(bone == "" ? AE3DAxis.EPlacement.E_AROUND_MODEL : AE3DAxis.EPlacement.E_ON_BONE,
                ParameterReading.ToVector(shown.GetJSONData.Text(Keys.PIVOT_POSITION)), null, bone, (position, _) =>
            {
                shown.GetJSONData[Keys.PIVOT_POSITION] = position;
                shown.ConfigureInternals();
            });
    }

    private static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
