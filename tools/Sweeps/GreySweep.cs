using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>Presses what is switched off, wherever it is seen, and names what doesn't say why.</summary>
internal static class GreySweep
{
    public static void Run(Faults faults, string[] arguments)
    {
        using var player = Player.BeginNamed();
        var explorer = new Explorer(player, deepest: 2);
        var known = new HashSet<string>();
        explorer.Begin(arguments.ElementAtOrDefault(0) ?? "");
        Press([]);
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
            explorer.Look([.. way.Before, way.Name]);
            Press([.. way.Before, way.Name]);
        }

        void Press(string[] way)
        {
            foreach (var control in player.Game.Places().ToArray().SelectMany(static place => place.GetAllBelow<Selectable>(inactive: false)).ToArray())
            {
                if (control is not (PushButton or CheckToggle) || control.Interactable || !TextSweep.IsSeen(control.Owner)
                    || !PlayedGame.CanReach(control.Owner) || !known.Add(Path(control.Owner))) continue;
                faults.Try();
                var (before, open, at) = (Texts(player), player.Open, ((RectNode)control.Node).WorldRect.Center);
                InputState.Current.Press(at);
                player.Wait(0.07);
                InputState.Current.Release(at);
                player.Wait(0.3);
                // The reason may stand there already, in the same words.
                if (player.Open == open && !ObjectSearch.FindAll<FloatingFeedbackText>().Any() && Texts(player).IsSubsetOf(before))
                    faults.Add($"{string.Join(" > ", way.Select(Way.Short))}: {Path(control.Owner)} \"{control.Owner.GetBelow<TextView>()?.Text}\" says nothing");
                player.Until(static () => !ObjectSearch.FindAll<FloatingFeedbackText>().Any());
            }
        }
    }

    private static HashSet<string> Texts(Player player) => [.. player.Game.World.Service<CanvasList>().Canvases
        .SelectMany(static canvas => canvas.Owner.GetAllBelow<TextView>(inactive: false))
        .Where(static text => TextSweep.IsSeen(text.Owner)).Select(static text => text.Text)];

    private static string Path(SceneObject thing)
    {
        var path = "";
        for (var node = thing.Node; node is not null; node = node.Parent)
            path = Player.Name(node.Owner) + (path.Length > 0 ? "/" : "") + path;
        return path;
    }
}
