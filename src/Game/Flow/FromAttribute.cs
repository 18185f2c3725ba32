namespace Stonewake.Game.Flow;

/// <summary>
/// Marks the method that leads out of a state: a static `Outcome Name(ManagerGameFlow.TTransition to)` in a class whose name ends
/// with "Transitions", in the folder of the feature that the state belongs to.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class FromAttribute(params ManagerGameFlow.eGameState[] states) : Attribute
{
    public ManagerGameFlow.eGameState[] States => states;
}
