namespace Stonewake.Game.ActionsEditor;

/// <summary>Starts the actions editor in its scene. Nobody logs in, and nothing of a player is needed.</summary>
public sealed class EditorLoop : Component
{
    protected override void OnCreated()
    {
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var quality = QualitySettingsManager.SharedInstance;
        quality.ConfigureAntiAlias();
        quality.ConfigureFrameRate();
        quality.ConfigureQualitySettingsLevel();
        World.Current.Clock.TimeScale = 1;
        World.Current.Clock.FixedStep = 0.005f;
        if (ObjectSearch.Find("Editor Camera").Exists(out var camera)) camera.Tag = ViewCamera.MainTag;
        var editor = World.Current.Assets.Load<ObjectTemplate>("ActionsEditorRes/Prefab/UI/Editor");
        if (editor != null) UIManager.Instance.addElementToLayer(editor.Create(), UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
    }

    protected override void OnFrame() => GameAudioManager.SharedInstance.Update();
}
