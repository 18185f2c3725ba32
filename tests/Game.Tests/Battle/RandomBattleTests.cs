namespace Stonewake.Game.Tests.Battle;

/// <summary>Anybody can meet anybody.</summary>
public sealed class RandomBattleTests
{
    private const int Battles = 250;

    /// <summary>Two healers of the same kind may never get the better of each other. A battle that goes on after so many turns is a draw.</summary>
    private const int LongestFight = 1000;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Battles_of_random_teams_come_to_an_end(int seed)
    {
        var game = new TestGame();
        var random = game.World.Random;
        random.Seed(seed);
        var creatures = CreatureManager.Instance;
        var (turns, draws) = (0, 0);
        // What others are turned into can't win a battle.
        string[] skus = [.. creatures.Skus.Concat(creatures.Bosses.Creatures.Keys).Where(sku => !sku.StartsWith("morph_", StringComparison.Ordinal))];
        for (var fight = 0; fight < Battles; fight++)
        {
            var (allies, enemies) = (Team(), Team());
            using var battle = new HeadlessBattle(game.Host);
            // Some are played like those that somebody watches, with all their actions.
            battle.Scene.loadLevel("level_0001", "difficulty_level_0000", allies.Split(';'), simulation: fight % 5 == 0 ? null : new SceneSimulationData(1), enemies: enemies);
            var course = $"{allies} against {enemies}";
            var (lastTurn, since) = (0, 0);
            while (battle.End is null && battle.Scene.TurnsTaken < LongestFight)
            {
                (lastTurn, since) = (battle.Scene.TurnsTaken, battle.Scene.TurnsTaken == lastTurn ? since + 1 : 0);
                Assert.True(since < 1000, $"{course} hangs in {battle.Scene.CurrentState} after {lastTurn} turns.");
                game.Host.RunFrame();
                foreach (var unit in battle.Scene.mAlliesMgr.Units.Concat(battle.Scene.mEnemiesMgr.Units))
                    Assert.True(unit.Life >= 0 && unit.Life <= unit.TotalLife * 1.001f, $"{course}: {unit.CreatureSku} has {unit.Life} of {unit.TotalLife}.");
                Assert.True(game.Messages.Count == 0, $"{course}: {string.Join("\n", game.Messages)}");
            }
            if (battle.End is null) draws++;
            else turns += battle.Scene.TurnsTaken;
        }
        Assert.InRange(draws, 0, Battles / 100);
        Assert.InRange(turns, 10 * Battles, 200 * Battles);

        string Team() => string.Join(';', Enumerable.Range(0, random.Range(1, 5)).Select(_ =>
            FormattableString.Invariant($"sku:{skus[random.Range(0, skus.Length)]},level:{random.Range(1, 36)},rank:{random.Range(1, 6)}")));
    }
}
