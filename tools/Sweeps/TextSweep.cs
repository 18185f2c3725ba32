using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>Goes everywhere and reads.</summary>
internal static partial class TextSweep
{
    public static void Run(Faults faults, string[] arguments)
    {
        foreach (var language in arguments.Length > 0 ? arguments[..1] : ["en", "de"])
        {
            using var player = Player.BeginNamed(language);
            var explorer = new Explorer(player, deepest: 3);
            var seen = new HashSet<string>();
            explorer.Begin(arguments.ElementAtOrDefault(1) ?? "");
            while (explorer.Next() is { } way)
            {
                if (!player.InTown && !player.GoBack()) player.Again();
                if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
                explorer.Look([.. way.Before, way.Name]);
                Legibility.Check(player, faults);
                foreach (var place in player.Game.Places())
                    foreach (var text in place.GetAllBelow<TextView>()
                        .Where(text => IsSeen(text.Owner) && seen.Add(Player.Name(place) + text.Owner.Name + text.Text)))
                    {
                        faults.Try();
                        if (Wrong().IsMatch(text.Text)) faults.Add($"{language}, {way}: {Player.Name(place)}/{text.Owner.Name} says \"{text.Text}\"");
                        else if (text.Owner.Name is "Title" or "PopupTitle" && text.Text.Length == 0)
                            faults.Add($"{language}, {way}: {Player.Name(place)}/{text.Owner.Name} is empty");
                    }
            }
        }
    }

    public static bool IsSeen(SceneObject thing)
    {
        for (var node = thing.Node; node is not null; node = node.Parent)
            if (!node.Owner.ActiveSelf || node.LocalScale is { X: 0 } or { Y: 0 } || node.Owner.Get<AlphaGroup>() is { Alpha: < 0.1f }) return false;
        return true;
    }

    [GeneratedRegex(@"TID_|%\d%|[{}|]|\bNaN\b|Infinity|\bStonewake\.\w|\bSystem\.|\b0 (of|von) 0\b|\b0/0\b|1970|(?<![\d–-])-\d+[hms]\b|  +|[a-z]+_[a-z0-9_]+")]
    private static partial Regex Wrong();
}
