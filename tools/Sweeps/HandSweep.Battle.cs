using Stonewake.Tests;

namespace Stonewake.Sweeps;

internal static partial class HandSweep
{
    /// <summary>What can be opened while others fight.</summary>
    private static void TryBattle(Player player, Explorer explorer, Faults faults)
    {
        if (!Battles.ChooseTeam(player, PlayedGame.EasyLevels().First()) || !Battles.Begin(player))
        {
            faults.Add($"no battle begins: {player.Open}");
            return;
        }
        var screen = player.Open;
        foreach (var name in explorer.Sight().Targets.Where(static target => !target.IsInScene && !target.IsLarge).Select(static target => target.Name).Distinct().ToArray())
        {
            if (!explorer.Press(name) || player.Open == screen) continue;
            faults.Try();
            foreach (var tab in explorer.Sight().Targets.Where(static target => target.Name.Contains("Tab")).Select(static target => target.Name).Append("").ToArray())
            {
                if (player.Open == screen && !explorer.Press(name) || tab.Length > 0 && !explorer.Press(tab)) continue;
                Try(player, explorer, faults, new Way(name, [tab]));
            }
            for (var press = 0; press < 3 && player.Open != screen; press++) Escape(player);
        }
        player.Again();
    }
}
