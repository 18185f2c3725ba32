namespace Stonewake.Game.Net;

/// <summary>Leads from the splash screen into the session.</summary>
public sealed class ManagerLogin : Component
{
    public static ManagerLogin getThis() => GameContext.Manager<ManagerLogin>("ManagerLogin");

    /// <summary>Begins the login when the splash screen has been seen.</summary>
    public void init() { }
}
