using System.Globalization;
using Stonewake.Engine;
using Stonewake.Rules.Runes;

namespace Stonewake.RandomBattles;

/// <summary>Battles of four against four at equal stars and level, without avatars: how often does each creature win, and each set of glyphs?</summary>
internal sealed class WinRates
{
    private const int TeamSize = 4, RuneLevel = 12;

    private readonly HeadlessHost host = new();
    private readonly Random random;
    private readonly int rank, level;
    private readonly string[] skus;
    private readonly Dictionary<string, TRune[]> best;
    private int ids;

    private WinRates(int seed, int rank, int level)
    {
        (this.rank, this.level) = (rank, level);
        host.World.Random.Seed(seed);
        random = new Random(seed);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        skus = [.. CreatureManager.Instance.Skus.Where(static sku => !sku.StartsWith("morph_", StringComparison.Ordinal))];
        best = Fighters.AllRunes()
            .GroupBy(static rune => rune.TypeSku)
            .ToDictionary(static set => set.Key, static set => set.GroupBy(static rune => rune.ShapeSku)
                .SelectMany(static shape => shape.GroupBy(static rune => rune.Stars).MaxBy(static stars => stars.Key)!).ToArray());
    }

    /// <summary>Who fought on either side, and whether the first one won.</summary>
    private readonly record struct Result(string[] Ours, string[] Theirs, bool Victory, int Turns);

    public static void PrintCreatures(int count, int seed, int rank, int level)
    {
        var all = Fight(count, seed, rank, level, static rates => rates.RandomTeams());
        Console.WriteLine("| creature | element, class | found with stars | wins, % |\n|---|---|---|---|");
        foreach (var (sku, wins) in Rates(all))
        {
            var creature = CreatureManager.Instance.get(sku)!;
            Console.WriteLine($"| {creature.TrackingName} | {creature.Element} {creature.Class} | {creature.RankBase} | {wins} |");
        }
        PrintLength(all);
    }

    public static void PrintSets(int count, int seed, int rank, int level)
    {
        var all = Fight(count, seed, rank, level, static rates => rates.SameTeamInTwoSets());
        Console.WriteLine("| glyphs | wins, % |\n|---|---|");
        foreach (var (set, wins) in Rates(all)) Console.WriteLine($"| {RuneManager.Instance.getType(set)!.IconName} | {wins} |");
        PrintLength(all);
    }

    private static IEnumerable<(string Name, string Wins)> Rates(List<Result> all) => all
        .SelectMany(static fight => fight.Ours.Select(name => (Name: name, Won: fight.Victory))
            .Concat(fight.Theirs.Select(name => (Name: name, Won: !fight.Victory))))
        .GroupBy(static one => one.Name).Select(static one => (one.Key, Share: one.Average(static fight => fight.Won ? 100.0 : 0)))
        .OrderByDescending(static one => one.Share).Select(static one => (one.Key, one.Share.ToString("0", CultureInfo.InvariantCulture)));

    private static void PrintLength(List<Result> all)
    {
        int[] turns = [.. all.Select(static fight => fight.Turns).Order()];
        Console.WriteLine(
            $"\n{turns.Length} battles, {turns[turns.Length / 2]} turns in the middle, {turns[turns.Length * 9 / 10]} in nine of ten, {turns[^1]} at most");
    }

    /// <summary>Each core has a world of its own.</summary>
    private static List<Result> Fight(int count, int seed, int rank, int level, Func<WinRates, Result> next)
    {
        var all = new List<Result>();
        var share = (count + Environment.ProcessorCount - 1) / Environment.ProcessorCount;
        Thread[] threads = [.. Enumerable.Range(0, Environment.ProcessorCount).Select(core => new Thread(() =>
        {
            var rates = new WinRates(seed + core, rank, level);
            for (var i = 0; i < share; i++)
            {
                var result = next(rates);
                lock (all) all.Add(result);
            }
        }))];
        foreach (var thread in threads) thread.Start();
        foreach (var thread in threads) thread.Join();
        _ = new WinRates(seed, rank, level);
        return all;
    }

    private Result RandomTeams()
    {
        var (ours, theirs) = (Four(), Four());
        return Fight(ours, theirs, [.. ours.Select(Make)], [.. theirs.Select(Make)]);

        string[] Four()
        {
            var team = skus.ToArray();
            random.Shuffle(team);
            return team[..TeamSize];
        }
    }

    private Result SameTeamInTwoSets()
    {
        string[] team = [.. Enumerable.Range(0, TeamSize).Select(_ => skus[random.Next(skus.Length)])];
        string[] sets = [.. best.Keys];
        var (ours, theirs) = (sets[random.Next(sets.Length)], sets[random.Next(sets.Length)]);
        return Fight([ours], [theirs], [.. team.Select(sku => Dress(Make(sku), ours))], [.. team.Select(sku => Dress(Make(sku), theirs))]);
    }

    private Result Fight(string[] ours, string[] theirs, List<CreatureData> team, List<CreatureData> others)
    {
        AvatarManager.Instance.HouseSku = "";
        PVPManager.Instance.EnemyInfo = new TPVPEnemyInfo(
            others.Index().ToDictionary(static entry => entry.Index.ToString(CultureInfo.InvariantCulture), static entry => entry.Item),
            new TAvatarData { HouseSku = "" }, []);
        using var battle = new HeadlessBattle(host);
        battle.Scene.loadLevelPVPBattle(team.ConvertAll(Own), autoBattle: false, revenge: false, new SceneSimulationData(1));
        if (!battle.Run()) throw new InvalidOperationException($"A battle stands still in {battle.Scene.CurrentState}.");
        Fighters.Forget();
        return new Result(ours, theirs, battle.End is { Victory: true }, battle.Scene.TurnsTaken);
    }

    private CreatureData Make(string sku)
    {
        var creature = CreatureManager.Instance.cloneFromBase(sku)!;
        creature.Rank = Math.Max(creature.RankBase, rank);
        creature.Level = Math.Clamp(level, 1, creature.MaxLevel);
        return creature;
    }

    private CreatureData Dress(CreatureData creature, string set)
    {
        foreach (var slot in creature.RuneHoles.ToArray())
        {
            var fitting = Array.FindAll(best[set], rune => rune.ShapeSku == slot.RuneShapeSku);
            if (fitting.Length == 0) continue;
            var kind = fitting[random.Next(fitting.Length)];
            var id = NextId();
            RuneManager.Instance.addRune(id, kind.Sku,
                TRuneSecondaryStat.RollAll(RuneManager.Instance.SecondaryStats, kind.Stars, kind.RaritySku, bound => bound > 0 ? random.Next(bound) : 0),
                isNew: false);
            var rune = RuneManager.Instance.getRune(id)!;
            rune.Level = RuneLevel;
            creature.addRuneSku(rune, id);
        }
        return creature;
    }

    private string Own(CreatureData creature)
    {
        var id = NextId();
        CreatureManager.Instance.Obtained.addItem(id, creature, isNew: false);
        return id;
    }

    private string NextId() => (++ids).ToString(CultureInfo.InvariantCulture);
}
