using System.Diagnostics;

namespace Stonewake.Sweeps;

/// <summary>What every sweep counts and says.</summary>
internal sealed class Faults
{
    private readonly HashSet<string> told = [];
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double toldAt;
    public int Tried { get; private set; }
    public int Count => told.Count;

    /// <summary>Now and then it says that it goes on.</summary>
    public void Try()
    {
        Tried++;
        if (watch.Elapsed.TotalSeconds < toldAt + 15) return;
        toldAt = watch.Elapsed.TotalSeconds;
        Console.Error.WriteLine($"{Tried} tried, {Count} faults so far");
    }

    /// <summary>One line for each; the same twice is one.</summary>
    public void Add(string what)
    {
        if (told.Add(what)) Console.WriteLine($"FAULT {what.ReplaceLineEndings(" | ")}");
    }

    public void Check(bool holds, string otherwise)
    {
        if (!holds) Add(otherwise);
    }

    public int End()
    {
        Console.WriteLine($"{Tried} tried, {Count} faults ({watch.Elapsed.TotalSeconds:0} s)");
        return Count > 0 ? 1 : 0;
    }
}
