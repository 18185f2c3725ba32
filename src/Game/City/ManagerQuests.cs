namespace Stonewake.Game.City;

/// <summary>Runs the errands that the town sends creatures on.</summary>
public sealed class ManagerQuests : Component
{
    public static ManagerQuests getThis() => GameContext.Manager<ManagerQuests>("QuestsManager");
}
