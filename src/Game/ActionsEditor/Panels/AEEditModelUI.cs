using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Widgets;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>How high a model stands, and how large its shadow is.</summary>
public sealed class AEEditModelUI : Component
{
    private const float MAX_CREATURE_HEIGHT = 4;

    [Part("ModelName")] private SceneObject m_ModelName = null!;
    [Part("DefaultHeight")] private AESliderWithLabelAndIFLogic m_DefaultHeightSlider = null!;
    [Part("GroundShadowScaleX")] private AESliderWithLabelAndIFLogic m_GroundShadowScaleX = null!;
    [Part("GroundShadowScaleZ")] private AESliderWithLabelAndIFLogic m_GroundShadowScaleZ = null!;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;

    public void Initialize()
    {
        var data = Manager.m_CurrentlyEditingActionsData;
        if (data == null) return;
        UIUtils.setText(m_ModelName.FindChild("Label"), Manager.m_CurrentlyEditingModelInfo?.Name ?? "");
        m_DefaultHeightSlider.SetSliderConfig(-MAX_CREATURE_HEIGHT, MAX_CREATURE_HEIGHT, data.m_fModelDefaultHeight, hasWholeValuesOnly: false);
        m_GroundShadowScaleX.SetSliderConfig(0.5f, 8, data.m_fModelShadowXScale, hasWholeValuesOnly: false);
        m_GroundShadowScaleZ.SetSliderConfig(0.5f, 8, data.m_fModelShadowZScale, hasWholeValuesOnly: false);
        foreach (var slider in (ReadOnlySpan<AESliderWithLabelAndIFLogic>)[m_DefaultHeightSlider, m_GroundShadowScaleX, m_GroundShadowScaleZ])
            slider.SetInteractable(!Manager.IsReadOnly);
    }

    protected override void OnCreated()
    {
        m_DefaultHeightSlider.OnValueChanged += value => Change(data => data.m_fModelDefaultHeight = value);
        m_GroundShadowScaleX.OnValueChanged += value => Change(data => data.m_fModelShadowXScale = value);
        m_GroundShadowScaleZ.OnValueChanged += value => Change(data => data.m_fModelShadowZScale = value);
    }

    [Tap("BackButton")] private void GoBack() => AEUIController.Instance.GoToPanel(AEUIController.ePANEL.MAIN_MENU);

    private static void Change(Action<ActionsData> change)
    {
        if (!Manager.m_CurrentlyEditingActionsData.Exists(out var data)) return;
        change(data);
        Manager.SaveActionsData(false);
        var shadow = Manager.m_CurrentEventsController == null ? null : Manager.m_CurrentEventsController.m_kGroundShadowModifier;
        if (shadow != null) shadow.SetMeshUpdateNeeded();
    }
}
