namespace Stonewake.Game.Core;

/// <summary>The way from the start of the program to the main scene, half a second long.</summary>
public sealed class ManagerInitGameFlow : Component
{
    public enum eGameState { E_STARTING, E_CHANGE_RESOLUTION, E_ANDROID_PERMISSIONS, E_INIT, E_IDLE }

    public static ManagerInitGameFlow getThis() => GameContext.Manager<ManagerInitGameFlow>("InitGameFlowManager");

    public eGameState State { get; private set; }

    protected override void OnFirstFrame() => Run(Start());

    private IEnumerator<Wait?> Start()
    {
        yield return Wait.Seconds(0.1);
        State = eGameState.E_CHANGE_RESOLUTION;
        ScreenResolutionManager.SharedInstance.Initialise(new ScreenResolutionManager.ScreenResolutionConfig());
        ScreenResolutionManager.SharedInstance.ChangeResolutionToInchExpected();
        yield return Wait.Seconds(0.4);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(TranslationsManager.convertISO(DeviceUtilsManager.SharedInstance.GetDeviceLanguage()), persist: false);
        State = eGameState.E_INIT;
        World.Current.Scenes.Open("Main");
        State = eGameState.E_IDLE;
    }
}
