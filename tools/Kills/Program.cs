using System.Diagnostics;
using System.Globalization;
using Stonewake.Kills;

// Kills the server again and again while a player scratches cards, buys napstones and helps his guild with a quest or a raid, and looks each time
// whether all is there that was confirmed.
// Usage: dotnet run -c Release --project tools/Kills -- [KILLS] [SEED] [PLAYERS AT A TIME]
int Argument(int index, int usual) => args.Length > index ? int.Parse(args[index], CultureInfo.InvariantCulture) : usual;
var (kills, seed, players) = (Argument(0, 300), Argument(1, Environment.TickCount), Argument(2, 4));
Console.WriteLine($"{kills} kills with seed {seed}");
var clock = Stopwatch.StartNew();
var (begun, done, confirmed, open, faults) = (0, 0, 0, 0, 0);
await Task.WhenAll(Enumerable.Range(0, players).Select(number => Task.Factory.StartNew(() =>
{
    using var player = new KilledPlayer(new Random(seed + number));
    while (Interlocked.Increment(ref begun) <= kills)
    {
        var fault = player.PlayUntilKilled();
        Interlocked.Increment(ref done);
        if (fault.Length == 0) continue;
        Interlocked.Increment(ref faults);
        Console.WriteLine($"player {number}: {fault}");
    }
    Interlocked.Add(ref confirmed, player.Confirmed);
    Interlocked.Add(ref open, player.Open);
}, TaskCreationOptions.LongRunning)));

Console.WriteLine(
    FormattableString.Invariant(
        $"{done} kills, {confirmed} confirmed packets, {open} kills between packet and answer, {faults} faults, {clock.Elapsed.TotalSeconds:0} s"));

return faults == 0 ? 0 : 1;
