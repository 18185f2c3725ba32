using System.Diagnostics;

namespace Stonewake.Benchmarks;

/// <summary>One figure that we promise.</summary>
public sealed record Figure(string Name, string Unit, Func<double> Measure)
{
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
