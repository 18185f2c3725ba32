using Stonewake.Engine.Input;
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Damage;

/// <summary>Games whose server says nonsense now and then. They may miss what it should have said, but go on.</summary>
public static class DamagedReplies
{
    private const int Places = 14;

    public static int Play(int seed, int games)
    {
        var (faults, changes) = (new HashSet<string>(), 0);
        for (var last = seed + games; seed < last; seed++)
        {
            using var game = new PlayedGame(rich: true);
            using var line = new DamagedLine(game.Server.Port, new Random(seed));
            LaunchSettings.Current.ServerPort = line.Port;
            game.World.Log.Written += (kind, message, stack) =>
            {
                var where = stack.Split('\n').FirstOrDefault(static call => call.Contains("Stonewake.Game", StringComparison.Ordinal), "").Trim();
                if (kind.ToString() == "Exception") Tell($"{message.Split('\n')[0]} {where}");
            };
            try { Visit(game, new Random(seed)); }
            catch (TimeoutException error) { Tell(error.Message.Split('\n')[0]); }
            changes += line.Changes;

            void Tell(string fault)
            {
                lock (faults)
                    if (faults.Add(fault)) Console.WriteLine($"{seed}: {fault}\n    {line.Change}");
            }
        }
        Console.WriteLine($"{faults.Count} faults in {games} games with {changes} wrong answers");
        return faults.Count == 0 ? 0 : 1;
    }

    private static void Visit(PlayedGame game, Random random)
    {
        game.LogIn();
        var flow = ManagerGameFlow.getThis();
        // Some must be told what to show.
        foreach (var place in Enum.GetValues<ManagerGameFlow.eGameState>()
            .Except([E_SPLASH, E_LEGAL_TERMS, E_PLAYING, E_CUSTOMIZER, E_TRIGGERED_OFFER, E_BUBBLE_INFO, E_FRIENDS_MANAGEMENT, E_TRADE_SYSTEM])
            .OrderBy(_ => random.Next()).Take(Places))
        {
            game.RunUntil(() => flow.CanChangeState && !FadeBlocker.Instance.isFading);
            if (!flow.changeState(place, null)) continue;
            game.Run(3);
            for (var i = 0; i < 8 && flow.CurrentState != E_CITY_BUILDING; i++) game.Press(Key.Back);
        }
    }
}
