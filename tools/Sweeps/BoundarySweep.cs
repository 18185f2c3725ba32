using Stonewake.Monkeys;

namespace Stonewake.Sweeps;

/// <summary>With each place open a border of time passes, then something there is pressed. It does what it does at noon, and what it brings is kept.</summary>
internal static class BoundarySweep
{
    /// <summary>How long before the border the place is opened.</summary>
    private static TimeSpan lead = TimeSpan.FromMinutes(4);

    /// <summary>The town talks, the others in the guild are never idle, and light runs over what fills.</summary>
    private static readonly string[] Alive =
        ["ChatText", "ScreenChatChatItem", "XPForeground", "XPValue", "ActivityFeedItem", "TopMembersItem", "MembersDivider", "Filling/Shine"];

    /// <summary>What moves without anybody's doing.</summary>
    private static readonly HashSet<string> Restless = [];

    public static void Run(Faults faults, string[] arguments)
    {
        var border = arguments.ElementAtOrDefault(0) ?? "midnight";
        // The machine sleeps for three days.
        if (border == "sleep") lead = TimeSpan.FromHours(75);
        var (part, parts) = arguments.ElementAtOrDefault(1)?.Split('/') is [var one, var all] ? (int.Parse(one), int.Parse(all)) : (0, 1);
        using var player = Player.BeginNamed();
        var explorer = new Explorer(player, deepest: 3);
        explorer.Begin(arguments.ElementAtOrDefault(2) ?? "");
        // Signs in the town rest for seconds between two hops.
        Watch(player, explorer, explorer.Sight(), 12);
        var told = new HashSet<string>();
        while (explorer.Next() is { } way)
        {
            // Everybody learns all ways, and each sweeps its part of them.
            var isMine = way.IsIn(part, parts);
            if (!isMine && way.Before.Length >= 3) continue;
            var then = Try(player, explorer, way, isMine ? now => Next(now, border) : Noon, learns: true);
            if (!isMine) continue;
            faults.Try();
            if (faults.Tried % 10 == 0) Console.Error.WriteLine($"{faults.Tried} tried, {explorer.Left} left of {explorer.All.Count}; {way}");
            Compare(player, faults, way, "after " + border, told);
            if (then is null || then.Length > 0 && then != Gone) continue;
            // Once may be chance.
            if (Try(player, explorer, way, Noon, learns: false) is { Length: > 0 } noon and not (Gone or IsTold)
                && Try(player, explorer, way, now => Next(now, border), learns: false) == then)
                faults.Add($"{way}: after {border} {(then == Gone ? $"it can't be pressed, open is {instead}" : "nothing happens")}; at noon: {noon}");
            Compare(player, faults, way, "at noon", told);
        }
    }

    private static bool HasWord() => ObjectSearch.FindAll<FloatingFeedbackText>().Count > 0;

    private static DateTime Noon(DateTime now) => now.Date.AddHours(lead.TotalDays > 1 ? 132 : 36);

    public static DateTime Next(DateTime now, string border)
    {
        // What comes once a day is there again.
        var day = now.Date.AddDays(border == "sleep" ? 5 : 2);
        while (border == "monday" && day.DayOfWeek != DayOfWeek.Monday || border == "month" && day.Day != 1 || border == "year" && day.DayOfYear != 1)
            day = day.AddDays(1);
        return day;
    }

    /// <summary>Learns what moves meanwhile.</summary>
    private static Sight Watch(Player player, Explorer explorer, Sight before, double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.25)
        {
            player.Wait(0.25);
            var early = before;
            before = explorer.Sight();
            if (early.Signature == before.Signature) Restless.UnionWith(Changes(early, before));
        }
        return before;
    }

    private const string Gone = "gone", IsTold = "is told";
    private static string instead = "";

    /// <returns>What the press did; none if nothing led there before.</returns>
    private static string? Try(Player player, Explorer explorer, Way way, Func<DateTime, DateTime> when, bool learns)
    {
        if (!player.InTown && !player.GoBack()) player.Again();
        var border = when(player.Game.World.Clock.UtcNow);
        player.Game.Pass(border - lead - player.Game.World.Clock.UtcNow);
        player.Wait(1);
        player.Rest();
        if (!player.InTown && !player.GoBack()) player.Again();
        if (!(learns ? explorer.Reach(way) : explorer.Follow(way.Before))) return null;
        var open = explorer.Sight().Open;
        player.Game.Pass(border.AddSeconds(30) - player.Game.World.Clock.UtcNow);
        // Where the server answers quickly, it is gone after the first second.
        var hasWord = HasWord();
        for (var second = 0; second < 10; second++) hasWord |= player.Wait(1) && HasWord();
        player.Rest();
        var before = explorer.Sight();
        // A popup has come that says what is new, or a word about a place that has closed.
        if (hasWord && !before.Open.SequenceEqual(open) || before.Open.Except(open).Any(static name => name.StartsWith("Popup", StringComparison.Ordinal)))
            return IsTold;
        if (when == Noon) before = Watch(player, explorer, before, 0.5);
        if (!explorer.Press(way.Name))
        {
            instead = before.Signature;
            return Gone;
        }
        var after = explorer.Sight();
        if (learns) explorer.Look([.. way.Before, way.Name]);
        if (after.Signature != before.Signature) return "goes to " + after.Signature;
        // A list gets longer by what others say.
        var changes = Changes(before, after).Except(Restless)
            .Where(static name => !Array.Exists(Alive, name.Contains) && !name.EndsWith("/Content", StringComparison.Ordinal)).Distinct().ToArray();
        return changes.Length > 0 ? "changes " + string.Join(", ", changes.Take(2).Select(Way.Short)) : "";
    }

    private static IEnumerable<string> Changes(Sight before, Sight after) =>
        after.Elements.Where(pair => !before.Elements.TryGetValue(pair.Key, out var old) || old.Look != pair.Value.Look).Select(static pair => pair.Value.Name);

    /// <summary>What the player sees the server has, too.</summary>
    private static void Compare(Player player, Faults faults, Way way, string when, HashSet<string> told)
    {
        var errors = player.Complaints();
        if (errors.Length > 0 && told.Add(errors)) faults.Add($"{way}, {when}: {errors}");
        if (!player.Until(() => { Known.Flush(); return Known.IsSettled; }, 5000)) { faults.Add($"{way}, {when}: the server does not answer"); return; }
        // What has just come may still be on its way.
        var apart = Apart(player);
        for (var time = 0; time < 3 && apart.Count > 0; time++)
        {
            player.Wait(2);
            Known.Flush();
            player.Rest();
            apart = Apart(player);
        }
        foreach (var (name, words) in apart)
            if (told.Add(name)) faults.Add($"{way}, {when}: {name}: {words}");
    }

    private static Dictionary<string, string> Apart(Player player)
    {
        var (seen, stored) = (Known.Holdings(), Known.Stored(player.Game.DataFile));
        return stored.Keys.Union(seen.Keys)
            .Where(name => (name.StartsWith("rune ") || name.StartsWith("creature ") || stored.ContainsKey(name) && seen.ContainsKey(name))
                && Math.Abs(seen.GetValueOrDefault(name) - stored.GetValueOrDefault(name)) > 0.01)
            .ToDictionary(static name => name, name => $"{seen.GetValueOrDefault(name):0.##} here, {stored.GetValueOrDefault(name):0.##} on the server");
    }
}
