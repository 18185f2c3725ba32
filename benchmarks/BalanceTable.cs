/*
 * Fights 400 headless battles for each level of region_0000 and prints the share of wins, the
 * player's turns and the game time of a fight. Print keeps one host for the whole table. For each
 * level, Grow first replaces the owned starters with copies of the wanted level, then the battles
 * run one after another on that host. Levels and TeamLevels are paired by index, so their order
 * matters.
 */
namespace Stonewake.Benchmarks;

/// <summary>Fights the easy levels of the first region with the starter team, at the level that it has there when no battle is repeated.</summary>
internal static class BalanceTable
{
    private const int Battles = 400;

    private static readonly string[] Starters = ["creature_0000", "creature_0106", "creature_0330"];
    /// <summary>
    /// Paired by position: the third level of the region is fought at team level 3. A region of
    /// more than eight levels would run past the end.
    /// </summary>
    private static readonly int[] TeamLevels = [1, 2, 3, 3, 4, 4, 4, 5];

    public static void Print()
    {
        var host = BattleFigures.Start();
        var region = LevelManager.Instance.Levels.Where(level => level.Region == "region_0000").ToArray();
        Console.WriteLine("level       team   wins   own turns (10% to 90%)   seconds");
        for (var i = 0; i < region.Length; i++)
        {
            var difficulty = region[i].DifficultyLevels[0];
            Grow(TeamLevels[i]);
            // A level that allows two allies gets the first two starters; one that allows five
            // still gets three.
            var team = Starters[..Math.Min(Starters.Length, LevelManager.Instance.getDifficultyLevel(difficulty)!.Allies)];
            var (wins, turns, seconds) = (0, new List<int>(), 0.0);
            for (var fight = 0; fight < Battles; fight++)
            {
                var begin = host.World.Clock.GameTime;
                using var battle = new HeadlessBattle(host);
                battle.Scene.loadLevel(region[i].Sku, difficulty, team);
                if (!battle.Run()) throw new InvalidOperationException($"{region[i].Sku} hangs in {battle.Scene.CurrentState}.");
                if (battle.End!.Value.Victory) wins++;
                turns.Add(battle.Scene.PlayerTurnsTaken);
                seconds += host.World.Clock.GameTime - begin;
            }
            turns.Sort();
            // Of 400 sorted counts these are the entries 200, 40 and 360, which is why the list is
            // sorted first.
            Console.WriteLine(FormattableString.Invariant(
                $"{region[i].Sku}  {TeamLevels[i],4}   {100.0 * wins / Battles,4:0} %  {turns[Battles / 2],3} ({turns[Battles / 10]}-{turns[Battles * 9 / 10]}){seconds / Battles,24:0}"));
        }
    }

    /// <summary>The player owns the starters, at this level.</summary>
    private static void Grow(int level)
    {
        var owned = CreatureManager.Instance.Obtained;
        foreach (var sku in Starters)
        {
            if (owned.exists(sku)) owned.removeItem(sku);
            var creature = CreatureManager.Instance.cloneFromBase(sku)!;
            creature.Level = level;
            owned.addItem(sku, creature, isNew: false);
        }
    }
}
