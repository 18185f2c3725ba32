using System.Collections.Frozen;
using System.Reflection;

namespace Stonewake.Game.Flow;

/// <summary>All ways out of all states, wherever they stand.</summary>
internal static class Transitions
{
    private static readonly FrozenDictionary<ManagerGameFlow.eGameState, Func<ManagerGameFlow.TTransition, Outcome>> Ways = Methods<FromAttribute>()
        .SelectMany(static found => found.Mark.States.Select(state => (State: state, found.Method)))
        .ToFrozenDictionary(static way => way.State, static way => way.Method.CreateDelegate<Func<ManagerGameFlow.TTransition, Outcome>>());

    /// <summary>What features say of their places.</summary>
    internal static IEnumerable<(T Mark, MethodInfo Method)> Methods<T>() where T : Attribute => typeof(Transitions).Assembly.GetTypes()
        .Where(static type => type.Name.EndsWith("Transitions", StringComparison.Ordinal))
        .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Where(static method => method.IsDefined(typeof(T))).Select(static method => (method.GetCustomAttribute<T>()!, method));

    /// <summary>What is asked for from a state without ways is rejected.</summary>
    public static Outcome Handle(ManagerGameFlow.eGameState from, ManagerGameFlow.TTransition to) =>
        Ways.TryGetValue(from, out var way) ? way(to) : Outcome.Reject;
}
