using System.Diagnostics;

namespace Stonewake.Benchmarks;

/// <summary>One figure, and what we promise of it.</summary>
/// <param name="Measure">None if this machine lacks a screen for it.</param>
/// <param name="Promised">For what the promise holds, where it isn't the same everywhere.</param>
public sealed record Figure(string Name, string Unit, Func<double>? Measure, double? AtMost = null, double? AtLeast = null, string Promised = "promised")
{
    /// <summary>The measured value beside the promised one, so that falling short is seen.</summary>
    public override string ToString()
    {
        if (Measure is null) return $"{Name}: left out, there is no screen";
        var value = Measure();
        var promise = AtMost is { } most ? $" ({Promised}: at most {most})" : AtLeast is { } least ? $" ({Promised}: at least {least})" : "";
        return FormattableString.Invariant($"{Name}: {value:0.###} {Unit}{promise}{(value > AtMost || value < AtLeast ? " MISSED" : "")}");
    }

    /// <summary>Milliseconds of one call: the middle one of eleven rounds, after a warm-up.</summary>
    public static double Milliseconds(int calls, Action action)
    {
        for (var end = Stopwatch.GetTimestamp() + Stopwatch.Frequency / 2; Stopwatch.GetTimestamp() < end;) action();
        var rounds = new double[11];
        for (var round = 0; round < rounds.Length; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < calls; i++) action();
            rounds[round] = Stopwatch.GetElapsedTime(start).TotalMilliseconds / calls;
        }
        Array.Sort(rounds);
        return rounds[rounds.Length / 2];
    }
}
