using Stonewake.Game.ActionsEditor.Widgets;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>Chooses the place behind the models.</summary>
public sealed class AESelectSceneUI : Component
{
    public const string SCENE_NAME_DEFAULT_LOAD = "Hushwood_01";

    [Part("ScenesScrollView")] private AEComboPicker m_SelectSceneList = null!;

    private SceneRequest? loading;
    private string wanted = "";

    public string LastGameSceneName { get; private set; } = "";
    public bool IsLoaded => loading is null or { IsDone: true };

    /// <summary>Nothing for one that is there already or that nobody knows.</summary>
    public void LoadScene(string sceneName)
    {
        if (!AELists.Scenes.Contains(sceneName)) return;
        // Whatever is chosen while another one loads comes after it.
        wanted = sceneName;
        if (sceneName == LastGameSceneName || !IsLoaded) return;
        var scenes = World.Current.Scenes;
        if (LastGameSceneName != "") scenes.Close(LastGameSceneName);
        LastGameSceneName = sceneName;
        loading = scenes.AddAsync(sceneName);
        AEUIController.Instance.Run(TakePlaces());
    }

    protected override void OnCreated()
    {
        foreach (var scene in AELists.Scenes) m_SelectSceneList.AddItem(scene);
        m_SelectSceneList.OnItemSelected += OnSceneSelected;
    }

    private void OnSceneSelected(int index)
    {
        var chosen = m_SelectSceneList.GetItemAtIdx(index)!.m_strItemName;
        if (AEEditorManager.SharedInstance.m_AESettings is { m_SaveData: true } settings) settings.m_AutoSceneName = chosen;
        LoadScene(chosen);
    }

    protected override void OnEnabled() => m_SelectSceneList.SetSelected(LastGameSceneName);

    [Engine.Ui.Tap("BackButton")] private void GoBack() => AEUIController.Instance.GoToPanel(AEUIController.ePANEL.MAIN_MENU);

    private IEnumerator<Wait?> TakePlaces()
    {
        while (!IsLoaded) yield return null;
        if (wanted != LastGameSceneName)
        {
            LoadScene(wanted);
            yield break;
        }
        AEEditorManager.SharedInstance.Stage.TakePlaces();
        AEEditorManager.SharedInstance.Stage.FlyIn(LastGameSceneName);
        AEEditorManager.SharedInstance.StartAgain();
    }
}
