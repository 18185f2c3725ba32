using System.Diagnostics;

namespace Stonewake.RandomBattles;

/// <summary>Many battles on all cores. It tells what went wrong as soon as it does, and at the end how often the player has won.</summary>
internal sealed class Series(int count, int seed)
{
    /// <summary>Battles that share a world: what one leaves behind may spoil the next.</summary>
    private const int Block = 200;

    private readonly List<RandomFights.Fight> all = [];
    private int begun;

    /// <summary>1 if something went wrong.</summary>
    public int Fight()
    {
        Console.WriteLine($"{count} battles with seed {seed}");
        var clock = Stopwatch.StartNew();
        Thread[] threads = [.. Enumerable.Range(0, Math.Min(Environment.ProcessorCount, (count + Block - 1) / Block)).Select(_ => new Thread(FightBlocks))];
        foreach (var thread in threads) thread.Start();
        foreach (var thread in threads) thread.Join();
        foreach (var kind in all.GroupBy(static fight => fight.Kind).OrderBy(static kind => kind.Key))
        {
            int[] turns = [.. kind.Select(static fight => fight.Turns).Order()];
            Console.WriteLine(
                $"{kind.Key}: {turns.Length} battles, {100 * kind.Count(static fight => fight.Victory) / turns.Length} % won, {turns[turns.Length / 2]} turns in the middle, {turns[turns.Length * 99 / 100]} in 99 of 100, {turns[^1]} at most");
        }
        var faults = all.Count(static fight => fight.Problem.Length > 0);
        Console.WriteLine(FormattableString.Invariant($"{faults} of {count} went wrong, {clock.Elapsed.TotalSeconds:0} s"));
        return faults == 0 ? 0 : 1;
    }

    private void FightBlocks()
    {
        while (Interlocked.Add(ref begun, Block) - Block is var first && first < count)
        {
            using var fights = new RandomFights(seed + first);
            for (var number = first; number < Math.Min(first + Block, count); number++)
            {
                var fight = fights.Next();
                lock (all) all.Add(fight);
                if (fight.Problem.Length > 0) Tell(fight, seed + first);
            }
        }
    }

    private static void Tell(RandomFights.Fight fight, int first)
    {
        // In a world of its own, which this thread must leave again.
        var isAlone = Task.Run(() =>
        {
            using var alone = new RandomFights(fight.Seed);
            return alone.Next().Problem == fight.Problem;
        }).Result;
        var call = isAlone ? $"1 {fight.Seed}" : $"{fight.Seed - first + 1} {first}";
        Console.WriteLine($"{fight.Problem}\n    {fight.Kind} {fight.How} {fight.Who}\n    again with: {call}");
    }
}
