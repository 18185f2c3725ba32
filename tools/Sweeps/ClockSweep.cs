/*
 * Moves the clock of a fresh player by each row of jumps, once with the program running and once
 * restarted after each jump, then lets five ordinary days pass. On each of those days all that is
 * free is taken twice: the first round has to bring something on nearly every day, the second
 * nothing. After each round the holdings the client shows are compared with those the server
 * stored. Sweep drives this, its local Take does one round with the checks, and TakeAll does the
 * collecting.
 */
using Stonewake.Monkeys;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>The clock is set, or the machine sleeps long. What a day brings comes once a day then as before, and what the player gets he keeps.</summary>
internal static class ClockSweep
{
    private const int Days = 5;

    /// <summary>Days by which the clock jumps, one after another.</summary>
    private static readonly double[][] Jumps = [[-1], [1], [1, -1], [-1, 1], [-3], [3, -3], [-40, 40], [40, -40], [3], [21], [92]];

    /// <summary>
    /// Eleven rows of jumps, each with and without restarts, make 22 sweeps, and each has a player
    /// of its own.
    /// </summary>
    public static void Run(Faults faults, string[] arguments)
    {
        foreach (var jumps in Jumps)
            foreach (var restarts in (bool[])[false, true])
                Sweep(faults, jumps, restarts);
    }

    /// <param name="restarts">The program is closed while the clock jumps.</param>
    private static void Sweep(Faults faults, double[] jumps, bool restarts)
    {
        // The row 3, -3 with restarts reads "+3 days, then -3 days, closed meanwhile".
        var what = $"{string.Join(", then ", jumps.Select(static days => $"{days:+0;-0} days"))}{(restarts ? ", closed meanwhile" : "")}";
        using var player = Player.Begin(rich: true);
        // Names already reported as different, so that one lasting difference gives one fault in a
        // sweep and not one in each round.
        var apart = new HashSet<string>();
        faults.Try();
        Take("before");
        foreach (var days in jumps)
        {
            player.Game.Pass(TimeSpan.FromDays(days));
            if (restarts) player.Again();
            player.Wait(5);
            player.Rest();
            Take($"at {days:+0;-0}");
        }
        var taken = new List<string>();
        for (var day = 1; day <= Days; day++)
        {
            player.Game.Pass(TimeSpan.FromDays(1));
            player.Wait(5);
            player.Rest();
            // Only the first round of a day is counted. What the second one brings is a fault and
            // must not make up for a missing day.
            taken.AddRange(Take($"on day {day}"));
            if (Take($"on day {day}, again") is { Count: > 0 } twice) faults.Add($"{what}: on day {day} there is twice {string.Join(", ", twice)}");
        }
        // One day may be lost: a clock that went back begins no day anew.
        foreach (var (name, times) in taken.CountBy(static name => name))
            if (times < Days - 1) faults.Add($"{what}: {name} comes on {times} of {Days} days");
        // A kind that never came has no count in the loop above, so it has to be looked for here.
        foreach (var name in Kinds.Except(taken)) faults.Add($"{what}: {name} never comes again");
        if (player.Lost(static key => key.Contains("ENERGY")) is { Length: > 0 } lost) faults.Add($"{what}: after a restart {lost}");

        List<string> Take(string when)
        {
            var got = TakeAll(player);
            // What was taken has to reach the server before the two sides are compared. Only names
            // known to both sides count, and differences up to 0.01 are let pass.
            player.Game.Settle();
            player.Wait(1);
            player.Game.Settle();
            var (seen, stored) = (Known.Holdings(), Known.Stored(player.Game.DataFile));
            foreach (var (name, amount) in seen)
                if (stored.TryGetValue(name, out var real) && Math.Abs(real - amount) > 0.01 && apart.Add(name))
                    faults.Add($"{what}: {when}, after {string.Join(", ", got)}: {name}: {amount:0.##} here, {real:0.##} on the server");
            if (player.Complaints() is { Length: > 0 } words) faults.Add($"{what}: {when}: {words}");
            Console.Error.WriteLine($"{what}: {when}: {string.Join(", ", got)}");
            return got;
        }
    }

    /// <summary>
    /// These have to be the very words TakeAll adds, since they are compared as text.
    /// </summary>
    private static readonly string[] Kinds = ["the day's parcel", "a free card", "an errand", "a boat"];

    /// <summary>Everything that costs nothing now.</summary>
    private static List<string> TakeAll(Player player)
    {
        // A kind is added at most once in a call, however many errands or boats there are, so
        // counting names in Sweep counts days.
        var got = new List<string>();
        if (DailyRewardsManager.Instance.CanPurchase)
        {
            DailyRewardsManager.Instance.purchase(null);
            got.Add("the day's parcel");
        }
        if (FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY))
        {
            PlayedGame.WinClinks();
            got.Add("a free card");
        }
        player.Game.Settle();
        if (MissionsManager.Instance.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false) is { Count: > 0 } errands)
        {
            foreach (var errand in errands) ManagerEventsHelper.collect(errand, static () => { });
            got.Add("an errand");
        }
        var ferry = LandExpeditionsManager.Instance;
        ferry.GetTimeToNextRefresh();
        ferry.InitialiseIfNecessary();
        player.Game.Settle();
        player.Wait(1);
        if (ferry.IsAnyExpeditionReady)
        {
            ferry.CollectAll();
            got.Add("a boat");
        }
        // Trips not yet begun are sent out last, so that a later day can find a boat to collect.
        // The array is made before the first start, so starting one can't disturb the listing.
        foreach (var trip in ferry.GetExpeditions().Select(static slot => slot.CurrentExpedition).ToArray())
            if (trip.Status == LandExpeditionsManager.ExpeditionStatus.Unstarted && ferry.GetCreatureSuggestionsForExpedition(trip) is { Count: > 0 } crew)
                ferry.Start(trip, crew);
        player.Game.Settle();
        return got;
    }
}
