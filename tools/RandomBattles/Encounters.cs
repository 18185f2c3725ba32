using System.Globalization;
using System.Text.RegularExpressions;

namespace Stonewake.RandomBattles;

/// <summary>Draws anybody whom the content has, against anybody, in all modes.</summary>
internal sealed partial class Encounters
{
    private const int HighestLevel = 35, HighestRank = 6;

    private readonly Fighters fighters = new();
    private readonly string[] houses =
    [
        "",
        .. Enumerable.Range(0, MagicHouseManager.Instance.CountMagicHouses).Select(static index => MagicHouseManager.Instance.getMagicHouseAt(index)!.Sku)
    ];

    /// <summary>Each kind of place is as likely as the others, however many levels it has.</summary>
    private readonly (DungeonContent.TLevel Level, string Difficulty)[][] places =
    [
        .. ((DungeonContent[])[LevelManager.Instance, SpecialDungeonManager.Instance, RaidsManager.Instance]).SelectMany(static content => content.Levels
            .SelectMany(static level => level.DifficultyLevels.Select(difficulty => (Level: level, Difficulty: difficulty)))
            .Where(place => place.Difficulty.Length > 0 && content.getWaves(place.Difficulty).Any()))
            .GroupBy(static place => BattleMode.Of(place.Level.Sku, place.Difficulty).Kind).Select(static kind => kind.ToArray())
    ];
    private Random random = new();

    public Encounter Next(Random luck)
    {
        random = luck;
        fighters.Begin(luck);
        AvatarManager.Instance.getUsedSpellPointsAndReset();
        AvatarManager.Instance.HouseSku = Any(houses);
        foreach (var node in Learned(AvatarManager.Instance.HouseSku)) AvatarManager.Instance.addNode(node);
        var drawn = random.Next(100) switch { < 40 => Level(), < 70 => Arena(isEqual: true), _ => Arena(isEqual: false) };
        return drawn with { Who = $"{drawn.Who} house {AvatarManager.Instance.HouseSku}" };
    }

    private Encounter Arena(bool isEqual)
    {
        var (level, rank) = (random.Next(1, HighestLevel + 1), random.Next(1, HighestRank + 1));
        var team = Team(random.Next(1, 5), NewOne);
        var others = isEqual ? team.ConvertAll(static creature => creature.clone()) : Team(random.Next(1, 5), NewOne);
        var house = isEqual ? AvatarManager.Instance.HouseSku : Any(houses);
        PVPManager.Instance.EnemyInfo = new TPVPEnemyInfo(
            others.Index().ToDictionary(static entry => entry.Index.ToString(CultureInfo.InvariantCulture), static entry => entry.Item),
            new TAvatarData { HouseSku = house }, Learned(house));
        var ids = team.ConvertAll(fighters.Own);
        return new(isEqual ? eKind.EQUAL : eKind.ARENA, $"{Describe(team)} against {Describe(others)}",
            (scene, simulation) => scene.loadLevelPVPBattle(ids, autoBattle: false, revenge: false, simulation));

        CreatureData NewOne() => fighters.Make(level + random.Next(-3, 4), rank, random.Next(3), mayBeBoss: !isEqual);
    }

    /// <summary>The team is as strong as the level's last enemies, or much stronger.</summary>
    private Encounter Level()
    {
        var (level, difficulty) = Any(Any(places));
        var mode = BattleMode.Of(level.Sku, difficulty);
        var place = mode.Content!.getDifficultyLevel(difficulty)!;
        var enemies = mode.Content.getWaves(difficulty).Last().Enemies;
        var strength = random.Next(3);
        var team = Team(random.Next(4) == 0 ? 1 : Math.Clamp(place.Allies, 1, 5), () => fighters.Make(
            strength == 2 ? HighestLevel : Wanted(LevelOf(), 10) + 8 * strength, strength == 2 ? HighestRank : Wanted(RankOf(), 2) + strength, strength));
        var who = $"{level.Sku} {difficulty} {Describe(team)}";
        var ids = team.ConvertAll(fighters.Own);
        if (mode is RaidMode)
        {
            var isRehearsal = random.Next(2) == 0;
            RaidBook.Begin(level.Region, random);
            return new(eKind.RAID, who, (scene, simulation) =>
                scene.loadLevelRaids(level.Sku, difficulty, RaidBook.Id, ids, isRehearsal, simulation));
        }
        var hasAvatar = place.UseEnemyAvatar || random.Next(6) == 0;
        return new(eKind.LEVEL, who, (scene, simulation) => scene.loadLevel(level.Sku, difficulty, ids, hasAvatar, simulation));

        int Wanted(Regex pattern, int otherwise) =>
            pattern.Match(enemies) is { Success: true } found ? int.Parse(found.Groups[1].Value, CultureInfo.InvariantCulture) : otherwise;
    }

    /// <summary>Some steps into the tree of a house, each on one of its ways.</summary>
    private List<string> Learned(string house)
    {
        var steps = DefinitionsManager.SharedInstance.Table<ISpellNode>()
            .Where(node => node.MagicHouse == house)
            .GroupBy(static node => node.Column)
            .OrderBy(static step => step.Key)
            .ToArray();
        return [.. steps.Take(random.Next(steps.Length + 1))
            .SelectMany(step => Any([.. step.GroupBy(static node => node.Row)]))
            .Select(static node => node.Sku)];
    }

    private static List<CreatureData> Team(int size, Func<CreatureData> make) => [.. Enumerable.Range(0, size).Select(_ => make())];

    private static string Describe(IEnumerable<CreatureData> team) =>
        string.Join('+',
            team.Select(
                static creature => $"{creature.Sku}:level{creature.Level}:rank{creature.Rank}:stars{creature.HeroicRank}:runes{creature.CountEquippedRunes}"));

    private T Any<T>(T[] things) => things[random.Next(things.Length)];

    [GeneratedRegex("level:(\\d+)")]
    private static partial Regex LevelOf();

    [GeneratedRegex("rank:(\\d+)")]
    private static partial Regex RankOf();
}
