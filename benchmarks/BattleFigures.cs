/*
 * Measures battles in which the same four creatures stand on both sides. The figure of turns comes
 * from a second process: TurnsPerSecond starts this assembly with the word "turns", PrintTurns
 * fights there and writes one number, and the first process parses it. The battle at normal speed
 * runs in the calling process. Both ways begin with Start, which makes the host and loads the
 * content, and take their battles from Fight.
 */
using System.Diagnostics;
using System.Globalization;
using Stonewake.Engine;

namespace Stonewake.Benchmarks;

internal static class BattleFigures
{
    private static readonly string[] Team = ["creature_0002", "creature_0106", "creature_0200", "creature_0332"];

    public static IEnumerable<Figure> All =>
    [
        new("battle turns per second", "turns", TurnsPerSecond, AtLeast: 100_000),
        new("battle of four against four at normal speed", "s", WholeBattle),
    ];

    /// <summary>
    /// Without simulation data the battle runs as it is shown. The enemies are the team again,
    /// written as "sku:creature_0002,level:1;sku:creature_0106,level:1" and so on. The caller
    /// disposes of the battle.
    /// </summary>
    private static HeadlessBattle Fight(HeadlessHost host, SceneSimulationData? simulation)
    {
        var battle = new HeadlessBattle(host);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", Team, simulation: simulation,
            enemies: string.Join(';', Team.Select(sku => $"sku:{sku},level:1")));
        return battle;
    }

    internal static HeadlessHost Start(bool pictures = false)
    {
        var host = new HeadlessHost(pictures: pictures);
        // A fixed seed, so that runs draw from the same sequence of random numbers.
        host.World.Random.Seed(1);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        return host;
    }

    /// <summary>Asks a process of its own: the game improves its code while it runs, and this one doesn't.</summary>
    private static double TurnsPerSecond()
    {
        var start = new ProcessStartInfo("dotnet", [typeof(BattleFigures).Assembly.Location, "turns"]) { RedirectStandardOutput = true };
        start.Environment["DOTNET_TieredCompilation"] = "1";
        using var fights = Process.Start(start)!;
        // The whole output has to be this one number: anything else written to the console there
        // makes the parsing fail.
        return double.Parse(fights.StandardOutput.ReadToEnd(), CultureInfo.InvariantCulture);
    }

    public static void PrintTurns()
    {
        var host = Start();
        // Eight seconds whose result is dropped give the runtime time to recompile the busy
        // methods before the four that count.
        Run(TimeSpan.FromSeconds(8));
        Console.WriteLine(Run(TimeSpan.FromSeconds(4)).ToString(CultureInfo.InvariantCulture));

        // Processor time, so that others on the machine don't count.
        double Run(TimeSpan time)
        {
            const int BattlesBetweenLooks = 20;
            var start = Environment.CpuUsage.TotalTime;
            var turns = 0;
            while (Environment.CpuUsage.TotalTime - start < time)
                for (var i = 0; i < BattlesBetweenLooks; i++)
                {
                    using var battle = Fight(host, new SceneSimulationData(1));
                    if (!battle.Run()) throw new InvalidOperationException($"A battle hangs in {battle.Scene.CurrentState}.");
                    turns += battle.Scene.TurnsTaken;
                }
            // Divided by the time really used, not by the wanted one, because the last twenty
            // battles run over it.
            return turns / (Environment.CpuUsage.TotalTime - start).TotalSeconds;
        }
    }

    private static double WholeBattle()
    {
        var host = Start();
        return Figure.Milliseconds(1, () =>
        {
            using var battle = Fight(host, null);
            battle.Run();
        }) / 1000;
    }
}
