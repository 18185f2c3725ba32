/*
 * Brings a new player to ten minutes before midnight, opens a place with something to collect,
 * lets the time run out and only then taps the button. Run lists the cases and Collect plays one
 * of them from start to end. Holdings are noted before the tap, after it and after a restart; what
 * the tap changed must be the same after the restart, or it is a fault. A case without a button to
 * tap is left without a fault.
 */
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>A prize is ready and its place is open when its time ends; then it is collected. What the player sees arrive he keeps.</summary>
internal static class LateSweep
{
    /// <summary>
    /// For the events, an even number of days ends on Sunday, 4 April 2027, just before the week is
    /// over; an odd number ends on Wednesday, 7 April, just before the three more days for
    /// collecting are over.
    /// </summary>
    public static void Run(Faults faults, string[] arguments)
    {
        // Counted from midnight: once shortly after it, once a whole day later.
        foreach (var minutes in (int[])[2, 24 * 60])
        {
            Collect(faults, "the season's sash", minutes, new DateTime(2027, 3, 31, 23, 50, 0, DateTimeKind.Utc), rich: true, static _ => { }, E_BATTLE_PASS);
            Collect(faults, "an errand of the day", minutes, new DateTime(2027, 3, 10, 23, 50, 0, DateTimeKind.Utc),
                rich: false, static player => Cards(player, 1), E_MISSIONS);
            // The welcome lasts a week from the first day, the others from Monday to Sunday; all pay three days longer.
            for (var days = 1; days <= 12; days++)
                Collect(faults, $"an event of {days} days ago", minutes, new DateTime(2027, 4, 4, 23, 50, 0, DateTimeKind.Utc).AddDays(days % 2 * 3),
                    rich: true, static player => Cards(player, 3), E_EVENTS, doneBefore: TimeSpan.FromDays(days));
        }
    }

    private static void Cards(Player player, int number)
    {
        for (var card = 0; card < number; card++)
        {
            PlayedGame.WinClinks();
            player.Game.Settle();
        }
    }

    private static void Collect(Faults faults, string what, int minutes, DateTime evening, bool rich,
        Action<Player> prepare, ManagerGameFlow.eGameState place, TimeSpan doneBefore = default)
    {
        using var player = Player.Begin(rich, rich ? 1 : 6, evening - doneBefore);
        player.Wait(3);
        prepare(player);
        player.Wait(1);
        if (doneBefore > TimeSpan.Zero)
        {
            // The waits and the preparation may have taken time too, so the rest is worked out
            // from the clock and not from doneBefore.
            player.Game.Pass(evening - player.Game.World.Clock.UtcNow);
            player.Wait(3);
            player.Rest();
        }
        player.Game.Go(place);
        player.Rest();
        var explorer = new Explorer(player, 1);
        if (place == E_EVENTS)
        {
            // The event with something to collect.
            foreach (var item in explorer.Sight().Targets.Where(static target => target.Name.Contains("EventsItem")).ToArray())
            {
                player.Game.Tap(item.At);
                player.Rest();
                // The event stays open here, so that its button is in sight for the tap below.
                if (Ready() is not null) break;
                player.Game.Press(Stonewake.Engine.Input.Key.Back);
                player.Rest();
            }
        }
        // Nothing was ready before the end, so the case isn't counted as tried.
        if (Ready() is null) return;
        faults.Try();
        // From 23:50 ten minutes lead to midnight and the others follow: 2 gives 00:02, and 24 *
        // 60 gives midnight a day later.
        player.Game.Pass(TimeSpan.FromMinutes(8 + minutes) + TimeSpan.FromMinutes(2));
        player.Wait(2);
        player.Rest();
        var before = Holdings.Now();
        // The button is looked for again, as the place may have changed when the time ended. If it
        // is gone that is only written down, for the player has not seen anything arrive.
        if (Ready() is not { } button) { Console.Error.WriteLine($"{what}, {minutes} minutes after: nothing to collect any more, {player.Open}"); return; }
        player.Game.Tap(button.At);
        player.Wait(2);
        player.Rest();
        player.Game.Settle();
        var got = Holdings.Now();
        var letters = player.Letters();
        player.Game.Restart();
        var more = player.Letters() - letters;
        var kept = Holdings.Now();
        // A key that was missing before counts as a gain too, since its default differs from any
        // value.
        var gains = got.Where(pair => !pair.Key.Contains('/') && pair.Key is not ("E_ENERGY" or "E_BATTLE_TOKEN")
            && before.GetValueOrDefault(pair.Key) != pair.Value).ToArray();
        // If 100 became 150 at the tap and is 100 again after the restart, it is lost. New letters
        // are only named in the message and don't excuse it.
        var lost = gains.Where(pair => kept.GetValueOrDefault(pair.Key) != pair.Value)
            .Select(
                pair =>
                    $"{pair.Key} {before.GetValueOrDefault(pair.Key)} -> {pair.Value}, after a restart {kept.GetValueOrDefault(pair.Key)}, new letters {more}")
            .ToArray();
        Console.Error.WriteLine(
            $"{what}, {minutes} minutes after: {button.Name} brings {string.Join(", ", gains.Select(static pair => pair.Key))}; {player.Complaints()}");
        if (lost.Length > 0) faults.Add($"{what}, collected {minutes} minutes after its end: {string.Join("; ", lost)}");

        Stonewake.Monkeys.Target? Ready() =>
            explorer.Sight().Targets.FirstOrDefault(static target => target.Name.Contains("ButtonClaim") || target.Name.Contains("ButtonCollect"));
    }
}
