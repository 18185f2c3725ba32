using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>Every question is answered with Escape and with its X: neither ever does what costs something.</summary>
internal static class QuestionSweep
{
    public static void Run(Faults faults, string[] arguments)
    {
        using var player = Player.BeginNamed();
        var explorer = new Explorer(player, deepest: 3);
        explorer.Begin(arguments.ElementAtOrDefault(0) ?? "");
        var asked = new HashSet<string>();
        while (explorer.Next() is { } way)
        {
            player.GoHome(faults);
            if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
            explorer.Look([.. way.Before, way.Name]);
            if (!Question(player, out var question) || !asked.Add(way.Before.LastOrDefault() + way.Name + question)) continue;
            foreach (var answer in (string[])["Escape", "X"])
            {
                if (!Question(player, out _))
                {
                    player.GoHome(faults);
                    if (!explorer.Follow(way.Before) || !explorer.Press(way.Name) || !Question(player, out _)) break;
                }
                var (before, open) = (Holdings.Now(), player.Open);
                if (answer == "Escape") player.Game.Press(Key.Back);
                else if (!player.TryTap("ButtonClose")) break;
                player.Rest();
                faults.Try();
                var changes = string.Join(", ",
                    Holdings.Now()
                        .Where(pair => before.GetValueOrDefault(pair.Key) != pair.Value)
                        .Select(pair => $"{pair.Key} {before.GetValueOrDefault(pair.Key)} -> {pair.Value}")
                        .Take(5));
                Console.Error.WriteLine($"{way}: {question} {answer}: {open} -> {player.Open} {changes}");
                if (changes.Length > 0) faults.Add($"{way}, \"{question}\", {answer}: {changes}");
                if (player.Open == open) faults.Add($"{way}, \"{question}\": {answer} does nothing");
            }
        }
    }

    private static bool Question(Player player, out string words)
    {
        words = "";
        if (player.Game.Places().FirstOrDefault() is not { } top || !top.Name.StartsWith("Popup", StringComparison.Ordinal)) return false;
        if (!(top.FindBelow("ButtonYes") is { ActiveSelf: true } || top.FindBelow("ButtonNo") is { ActiveSelf: true } || top.Name.Contains("Confirm")))
            return false;
        words = Player.Name(top) + ": "
            + string.Join(" / ", top.GetAllBelow<TextView>().Select(static text => text.Text).Where(static text => text.Length > 0).Take(3));
        return true;
    }
}
