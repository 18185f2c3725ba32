namespace Stonewake.Game.City;

/// <summary>Runs the errands that the town sends creatures on.</summary>
public sealed class ManagerQuests : Component
{
    public static ManagerQuests getThis() => GameContext.Manager<ManagerQuests>("QuestsManager");

    /// <summary>The ids of the creatures that are away.</summary>
    public HashSet<string> CreaturesOnMission { get; } = [];

    public bool isOnMission(string id) => CreaturesOnMission.Contains(id);
}
