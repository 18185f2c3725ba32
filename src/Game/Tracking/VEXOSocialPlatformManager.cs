namespace Stonewake.Game.Tracking;

/// <summary>The player-id service as a platform to which an account can be linked.</summary>
public sealed class VEXOSocialPlatformManager : Component, ISocialPlatform
{
    private const double Patience = 20, Step = 1;

    public enum EState { NotLoggedIn, LoggingIn, LoggedIn }

    public class Listener
    {
        public virtual void onLogInCompleted() { }
        public virtual void onLogInFailed() { }
    }

    private readonly List<Listener> m_listeners = [];
    private double loginTimeoutAt, nextLook;

    public EState State { get; private set; }
    public bool IsLoggedIn => State == EState.LoggedIn;
    public bool IsSigningIn => State == EState.LoggingIn;
    public string GetUserID => VEXOManager.SharedInstance.GetProfileID();
    public string UserName => "";

    private static double Now => World.Current.Clock.RealTime;

    public void AddListener(Listener listener) => m_listeners.Add(listener);

    /// <summary>The id comes with the service's session, which may still be on its way.</summary>
    public void LogIn()
    {
        loginTimeoutAt = Now + Patience;
        if (IsLoggedIn) Completed();
        else if (State == EState.NotLoggedIn) (State, nextLook) = (EState.LoggingIn, Now);
    }

    public void LogOut() => State = EState.NotLoggedIn;

    protected override void OnFrame()
    {
        if (State != EState.LoggingIn || Now < nextLook) return;
        nextLook = Now + Step;
        if (GetUserID.Length > 0) Completed();
        else if (Now >= loginTimeoutAt)
        {
            State = EState.NotLoggedIn;
            foreach (var listener in m_listeners.ToArray()) listener.onLogInFailed();
        }
    }

    private void Completed()
    {
        State = EState.LoggedIn;
        SocialPlatformManager.SharedInstance.OnGetPlatformToken(ZephraConstants.SOCIAL_PLATFORM_VEXO, new JsonObject { ["vexoId"] = GetUserID },
            SocialPlatformManager.SharedInstance.ForceMerge);
        foreach (var listener in m_listeners.ToArray()) listener.onLogInCompleted();
    }
}
