using System.Collections.Frozen;
using System.Reflection;

namespace Stonewake.Game.Flow;

/// <summary>All ways out of all states, wherever they stand.</summary>
internal static class Transitions
{
    private static readonly FrozenDictionary<ManagerGameFlow.eGameState, Func<ManagerGameFlow.TTransition, Outcome>> Ways = typeof(Transitions).Assembly.GetTypes()
        .Where(static type => type.Name.EndsWith("Transitions", StringComparison.Ordinal))
        .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .SelectMany(static method => method.GetCustomAttribute<FromAttribute>()?.States.Select(state => (State: state, Method: method)) ?? [])
        .ToFrozenDictionary(static way => way.State, static way => way.Method.CreateDelegate<Func<ManagerGameFlow.TTransition, Outcome>>());

    /// <summary>What is asked for from a state without ways is rejected.</summary>
    public static Outcome Handle(ManagerGameFlow.eGameState from, ManagerGameFlow.TTransition to) => Ways.TryGetValue(from, out var way) ? way(to) : Outcome.Reject;
}
