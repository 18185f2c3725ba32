/*
 * Each frame the button first checks whether it is still needed and destroys its owner if not;
 * otherwise it shows either the warning icon or the loading icon, and can be pressed only while no
 * sign-in runs. A click hands over to the session, and the outcome is seen by polling in later
 * frames, not through a callback.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Net;

/// <summary>Lets a new player who has a game elsewhere sign in and find it. It goes when he is signed in, or no longer new.</summary>
public sealed class ButtonConnect : Component
{
    [Part("ButtonConnect")] private PushButton mConnectButton = null!;
    [Part("Icon")] private SceneObject mConnectButtonWarningIcon = null!;
    [Part("IconLoading")] private SceneObject mConnectButtonWarningIconLoading = null!;

    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    private static bool IsNeedless =>
        SocialPlatformManager.SharedInstance.Find(ServerManager.SharedInstance.GetSocialPlatform()) is null || Session.CheckIfSocialPlatformAuthenticated() || TutorialManager.Instance.IsFullyLoaded() && TutorialManager.Instance.IsMainTutorialComplete();

    protected override void OnCreated() => mConnectButton.Clicked += Connect;

    protected override void OnFrame()
    {
        if (IsNeedless)
        {
            Owner.Destroy();
            return;
        }
        var signsIn = SocialPlatformManager.SharedInstance is { CurrentPlatformId: not null, IsGameCenterLoginProcessFinished: false };
        UIUtils.setUsable(mConnectButton, !signsIn);
        mConnectButtonWarningIcon.SetActive(!signsIn);
        mConnectButtonWarningIconLoading.SetActive(signsIn);
    }

    private static void Connect()
    {
        // Clears the remembered refusal and the declined identity before the new attempt, as the
        // player now asks for it himself.
        Session.ResetSocialPlatformCancelState();
        Session.LogInToSocialPlatform(atStart: false);
    }
}
