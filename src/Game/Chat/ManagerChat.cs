namespace Stonewake.Game.Chat;

/// <summary>Keeps the connection to the chat and its rooms.</summary>
public sealed class ManagerChat : Component
{
    public static ManagerChat getThis() => GameContext.Manager<ManagerChat>("ChatManager");
}
