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

    private static HeadlessBattle Fight(HeadlessHost host, SceneSimulationData? simulation)
    {
        var battle = new HeadlessBattle(host);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", Team, simulation: simulation, enemies: string.Join(';', Team.Select(sku => $"sku:{sku},level:1")));
        return battle;
    }

    internal static HeadlessHost Start(bool pictures = false)
    {
        var host = new HeadlessHost(pictures: pictures);
        host.World.Random.Seed(1);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        return host;
    }

    private static double TurnsPerSecond()
    {
        var host = Start();
        Run(TimeSpan.FromSeconds(4));
        return Run(TimeSpan.FromSeconds(6));

        // Processor time, so that others on the machine don't count.
        double Run(TimeSpan time)
        {
            var start = Environment.CpuUsage.TotalTime;
            var turns = 0;
            while (Environment.CpuUsage.TotalTime - start < time)
            {
                var battle = Fight(host, new SceneSimulationData(1));
                if (!battle.Run()) throw new InvalidOperationException($"A battle hangs in {battle.Scene.CurrentState}.");
                turns += battle.Scene.TurnsTaken;
                battle.Dispose();
            }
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
