using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>Whatever a button, a price or a preview announces is compared with what the player has afterwards. It reads what stands on the screen.</summary>
internal static class PromiseSweep
{
    private static readonly (string Name, Action<Faults> Keep)[] Promises =
    [
        ("tea", StonePromises.Tea), ("stars", StonePromises.Stars), ("shapes", StonePromises.Shapes), ("lessons", StonePromises.Lessons),
        ("glyphs", StonePromises.Glyphs), ("shortcuts", LootPromises.Shortcuts), ("battles", LootPromises.Battles), ("cellar", LootPromises.Cellar),
        ("badges", StonePromises.Badges), ("houses", StonePromises.Houses), ("ferry", TripPromises.Ferry),
        ("outings", TripPromises.Outings), ("contests", TripPromises.Contests),
        ("guilds", TripPromises.Guilds), ("cocoa", TripPromises.Cocoa), ("presses", Presses),
    ];

    public static void Run(Faults faults, string[] arguments)
    {
        foreach (var (name, keep) in Promises)
        {
            if (arguments.Length > 0 && arguments[0] != name) continue;
            var (tried, found) = (faults.Tried, faults.Count);
            try { keep(faults); }
            catch (Exception problem) when (problem is InvalidOperationException or TimeoutException)
            {
                faults.Add($"{name}: can't be tried to the end: {problem.Message.Split('\n')[0]}");
            }
            Console.Error.WriteLine($"{name}: {faults.Tried - tried} tried, {faults.Count - found} faults");
            // A promise that nobody could try is not one that is kept.
            faults.Check(faults.Tried > tried, $"{name}: nothing could be tried");
        }
    }

    /// <summary>
    /// Every press that changes what the player has, wherever it can be made. What goes was named as its price, and what comes
    /// was announced or is shown now, each with its exact amount.
    /// </summary>
    private static void Presses(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        GuildLife.Found(player);
        var explorer = new Explorer(player, deepest: 3);
        explorer.Begin();
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Reach(way)) continue;
            player.Game.Settle();
            var (said, before) = (Wares.Seen(player), Wares.Held());
            var onButton = explorer.Sight().Targets.FirstOrDefault(target => target.Name == way.Name)?.Thing.GetAllBelow<TextView>()
                .SelectMany(static text => Wares.Numbers(text.Text)).ToArray() ?? [];
            if (!explorer.Press(way.Name)) continue;
            explorer.Look([.. way.Before, way.Name]);
            said.AddRange(Wares.Seen(player));
            // Who comes and goes has no number.
            var changes = Wares.Changes(before).Where(static change => change.Key is not (Wares.Glyph or Wares.Creature)).ToArray();
            if (changes.Length == 0) continue;
            faults.Try();
            Console.Error.WriteLine($"   {way}: {string.Join(", ", changes.Select(static change => $"{change.Key} {change.Value:+0;-0}"))}");
            foreach (var (ware, change) in changes)
                if (!(change == -1 && IsOpened(ware)) && !onButton.Any(number => IsSame(number, Math.Abs(change)))
                    && !said.Exists(seen => seen.Ware == ware && IsSame(seen.Amount, Math.Abs(change))))
                    faults.Add($"{way}: {ware} {change:+0;-0}, and said was {Wares.Of(said, ware)}");
        }
    }

    /// <summary>"2.5K" stands for 2,590, too.</summary>
    public static bool IsSame(double said, double real) => Math.Abs(said - real) < 0.5 || real >= 10_000 && said <= real && real - said < real * 0.1;

    /// <summary>One of these is what one sees and presses.</summary>
    private static bool IsOpened(string ware) => ware.Contains("Stone") || ware.Contains("Chest") || ware.Contains("Potion");
}
