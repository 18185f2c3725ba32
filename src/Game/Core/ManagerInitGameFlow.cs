namespace Stonewake.Game.Core;

/// <summary>The way from the start of the program to the main scene, half a second long.</summary>
public sealed class ManagerInitGameFlow : Component
{
    public enum eGameState { E_STARTING, E_CHANGE_RESOLUTION, E_ANDROID_PERMISSIONS, E_INIT, E_IDLE }

    /// <summary>Tells the interface and its models how fine and how wide the screen is.</summary>
    private sealed class ScreenResolutionListener : ScreenResolutionManager.ScreenResolutionListener
    {
        public override void onNativeResolutionChanged(Vector2 resolution) => ICanvas3D.NativeResolution = resolution;
        public override void onGameReferenceResolutionChanged(Vector2 resolution) => UIManager.REFERENCE_RESOLUTION = resolution;
    }

    /// <summary>Shows what has to be asked before anything else.</summary>
    private sealed class AndroidPermissionsListener : AndroidPermissionsManager.AndroidPermissionsListenerBase
    {
        public bool HasFinished { get; private set; }

        public override void onAndroidPermissionPopupNeeded(string message, AndroidPermissionsManager.AndroidPermissionsPopupButton first,
            AndroidPermissionsManager.AndroidPermissionsPopupButton second)
        {
            var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_ANDROID_PERMISSION,
                UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            if (!popup.Exists() || !popup.Get<PopupDialogSystemMessage>().Exists(out var question)) return;
            question.setButtonTextAndDelegate(PopupDialogSystemMessage.ePopupButton.E_BUTTON_POSITIVE, first.m_strText, first.m_pOnResponse);
            question.setButtonTextAndDelegate(PopupDialogSystemMessage.ePopupButton.E_BUTTON_NEGATIVE,
                second.m_strText, second.m_pOnResponse, forceOnClose: true);
            question.setText(message);
        }

        public override void onAndroidPermissionsFinished()
        {
            PopupManager.Instance.close("DialogSystemMessage");
            HasFinished = true;
        }
    }

    public static ManagerInitGameFlow getThis() => GameContext.Manager<ManagerInitGameFlow>("InitGameFlowManager");

    public eGameState State { get; private set; }

    protected override void OnFirstFrame() => Run(Start());

    private IEnumerator<Wait?> Start()
    {
        yield return Wait.Seconds(0.1);
        State = eGameState.E_CHANGE_RESOLUTION;
        ScreenResolutionManager.SharedInstance.Initialise(new ScreenResolutionManager.ScreenResolutionConfig());
        ScreenResolutionManager.SharedInstance.SetListener(new ScreenResolutionListener());
        ScreenResolutionManager.SharedInstance.ChangeResolutionToInchExpected();
        yield return Wait.Seconds(0.4);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(TranslationsManager.convertISO(DeviceUtilsManager.SharedInstance.GetDeviceLanguage()),
            persist: false);
        if (LaunchSettings.Current.Closed is { } closed)
        {
            KeptGameManager.TellClosed(closed);
            yield break;
        }
        var listener = new AndroidPermissionsListener();
        var permissions = new AndroidPermissionsManager(Questions(), listener);
        if (!permissions.CheckDangerousPermissions())
        {
            State = eGameState.E_ANDROID_PERMISSIONS;
            // Until the main scene sets it anew.
            World.Current.Window.TargetFrameRate = 10;
        }
        while (!listener.HasFinished)
        {
            permissions.Update();
            yield return null;
        }
        State = eGameState.E_INIT;
        World.Current.Scenes.Open("Main");
        State = eGameState.E_IDLE;
    }

    private static AndroidPermissionsManager.PopupConfig Questions()
    {
        var texts = TranslationsManager.Instance;
        return new([.. (ZephraSettings.Current?.m_kAndroidDangerousPermissions ?? [])
            .Select(name => new AndroidPermissionsManager.AndroidDangerousPermission(name, texts.get("TID_" + name.Replace('.', '_').ToUpperInvariant())))],
            texts.get("TID_POPUP_ANDROID_PERMISSION_SETTINGS_TEXT"),
            texts.get("TID_POPUP_ANDROID_PERMISSION_ALLOW"), texts.get("TID_POPUP_ANDROID_PERMISSION_DENY"),
            texts.get("TID_POPUP_PERMISSION_SETTINGS"), texts.get("TID_EXIT_GAME"));
    }
}
