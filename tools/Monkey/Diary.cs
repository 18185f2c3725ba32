using System.Globalization;

namespace Stonewake.Monkeys;

/// <summary>What a long session leaves behind: memory, objects, and how long its frames take.</summary>
internal sealed class Diary
{
    private const double Interval = 300;

    private readonly List<double> frames = [];
    private double next = Environment.TickCount64 / 1000.0 + Interval;

    /// <param name="milliseconds">Processor time of the last frame.</param>
    public void Note(World world, double milliseconds)
    {
        frames.Add(milliseconds);
        if (Environment.TickCount64 / 1000.0 < next) return;
        next += Interval;
        frames.Sort();
        var parts = ObjectSearch.FindAll<Component>(inactive: true).Count;
        var living = GC.GetTotalMemory(forceFullCollection: true) >> 20;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"diary\t{world.Clock.RealTime / 60:0} min: {Environment.WorkingSet >> 20} MB, {living} MB of them living; {parts} parts of objects; "
            + $"{frames.Count} frames: {frames[frames.Count / 2]:0.0} ms in the middle, "
            + $"{frames[frames.Count * 99 / 100]:0.0} in 99 of 100, {frames[^1]:0} at most"));
        frames.Clear();
    }
}
