using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Engine;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.RandomBattles;

/// <summary>Battles between anybody whom the content has, in all modes. The same seed gives the same battles.</summary>
public sealed partial class RandomFights : IDisposable
{
    /// <summary>More turns than any battle may take.</summary>
    private const int Endless = 1500;

    /// <summary>Frames without a turn after which a battle has come to a standstill.</summary>
    private const int Standstill = 5000;

    private const int HighestLevel = 35, HighestRank = 6;

    /// <summary>They take effects to the other side, or fighters who have some, or confuse them, as a stun may do.</summary>
    private static readonly eType[] Movers =
        [eType.E_TRANSFER_DEBUFF, eType.E_STEAL_BUFF, eType.E_MIRROR, eType.E_NECRO, eType.E_MADNESS, eType.E_CONFUSE, eType.E_CORRUPTION, eType.E_STUN];

    private readonly HeadlessHost host = new();
    private readonly Random random;
    private readonly Fighters fighters;
    private readonly string[] houses;
    private readonly (DungeonContent.TLevel Level, string Difficulty)[] levels;
    private readonly List<string> messages = [];

    public RandomFights(int seed)
    {
        host.World.Random.Seed(seed);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        host.World.Log.Written += (kind, message, stack) =>
        {
            if (kind != LogKind.Info) messages.Add($"{kind}: {message} {stack}".Trim());
        };
        random = new Random(seed);
        fighters = new Fighters(random);
        houses =
        [
            "",
            .. Enumerable.Range(0, MagicHouseManager.Instance.CountMagicHouses).Select(static index => MagicHouseManager.Instance.getMagicHouseAt(index)!.Sku)
        ];
        levels =
            [.. ((DungeonContent[])[LevelManager.Instance, SpecialDungeonManager.Instance, RaidsManager.Instance]).SelectMany(static content => content.Levels
            .SelectMany(static level => level.DifficultyLevels.Select(difficulty => (level, difficulty)))
            .Where(place => place.difficulty.Length > 0 && content.getWaves(place.difficulty).Any()))];
    }

    public enum eKind { LEVEL, ARENA, EQUAL }

    /// <param name="IsWatched">With everything that its fighters play.</param>
    /// <param name="Problem">Empty for a battle as it should be.</param>
    public sealed record Fight(eKind Kind, string Who, bool IsWatched, bool Victory, int Turns, string Problem);

    public Fight Next()
    {
        Fighters.Forget();
        messages.Clear();
        var kind = random.Next(100) switch { < 40 => eKind.LEVEL, < 70 => eKind.EQUAL, _ => eKind.ARENA };
        var isWatched = random.Next(10) == 0;
        AvatarManager.Instance.getUsedSpellPointsAndReset();
        AvatarManager.Instance.HouseSku = Any(houses);
        foreach (var node in Learned(AvatarManager.Instance.HouseSku)) AvatarManager.Instance.addNode(node);
        using var battle = new HeadlessBattle(host);
        var who = "";
        try
        {
            who = Load(battle.Scene, kind, isWatched ? null : new SceneSimulationData(1)) + " house " + AvatarManager.Instance.HouseSku;
            Play(battle);
        }
        catch (Exception error) { messages.Add(error.ToString()); }
        return new Fight(kind, who, isWatched, battle.End is { Victory: true }, battle.Scene.TurnsTaken, string.Join(" ## ", messages.Distinct().Take(5)));
    }

    public void Dispose()
    {
        if (Directory.Exists(host.World.Device.DataFolder)) Directory.Delete(host.World.Device.DataFolder, recursive: true);
    }

    private string Load(Scene scene, eKind kind, SceneSimulationData? simulation)
    {
        if (kind == eKind.LEVEL) return LoadLevel(scene, simulation);
        var (level, rank) = (random.Next(1, HighestLevel + 1), random.Next(1, HighestRank + 1));
        var team = Team(random.Next(1, 5), NewOne);
        var others = kind == eKind.EQUAL ? team.ConvertAll(static creature => creature.clone()) : Team(random.Next(1, 5), NewOne);
        var house = kind == eKind.EQUAL ? AvatarManager.Instance.HouseSku : Any(houses);
        PVPManager.Instance.EnemyInfo = new TPVPEnemyInfo(
            others.Index().ToDictionary(static entry => entry.Index.ToString(CultureInfo.InvariantCulture), static entry => entry.Item),
            new TAvatarData { HouseSku = house }, Learned(house));
        var who = $"{Describe(team)} against {Describe(others)}";
        scene.loadLevelPVPBattle(team.ConvertAll(fighters.Own), autoBattle: false, revenge: false, simulation);
        return who;

        CreatureData NewOne() => fighters.Make(level + random.Next(-3, 4), rank, random.Next(3), mayBeBoss: kind == eKind.ARENA);
    }

    /// <summary>The team is as strong as the level's last enemies, or much stronger.</summary>
    private string LoadLevel(Scene scene, SceneSimulationData? simulation)
    {
        var (level, difficulty) = Any(levels);
        var mode = BattleMode.Of(level.Sku, difficulty);
        var place = mode.Content!.getDifficultyLevel(difficulty)!;
        var enemies = mode.Content.getWaves(difficulty).Last().Enemies;
        var strength = random.Next(3);
        var team = Team(random.Next(4) == 0 ? 1 : Math.Clamp(place.Allies, 1, 5), () => fighters.Make(
            strength == 2 ? HighestLevel : Wanted(LevelOf(), 10) + 8 * strength, strength == 2 ? HighestRank : Wanted(RankOf(), 2) + strength, strength));
        var who = $"{level.Sku} {difficulty} {Describe(team)}";
        var ids = team.ConvertAll(fighters.Own);
        if (mode is RaidMode) scene.loadLevelRaids(level.Sku, difficulty, "", ids, safeMode: random.Next(2) == 0, simulation);
        else scene.loadLevel(level.Sku, difficulty, ids, place.UseEnemyAvatar || random.Next(6) == 0, simulation);
        return who;

        int Wanted(Regex pattern, int otherwise) =>
            pattern.Match(enemies) is { Success: true } found ? int.Parse(found.Groups[1].Value, CultureInfo.InvariantCulture) : otherwise;
    }

    private void Play(HeadlessBattle battle)
    {
        var scene = battle.Scene;
        var (turns, since) = (0, 0);
        var mayStray = false;
        while (battle.End is null)
        {
            host.RunFrame();
            (turns, since) = (scene.TurnsTaken, scene.TurnsTaken == turns ? since + 1 : 0);
            Creature[] all = [.. scene.Units(enemies: true), .. scene.Units(enemies: false)];
            mayStray = mayStray || Array.Exists(all, MovesEffects);
            foreach (var unit in all)
            {
                if (unit.Life is not >= 0 || unit.Life > unit.TotalLife * 1.001f) messages.Add($"{unit.CreatureSku} has {unit.Life} of {unit.TotalLife}");
                foreach (var effect in unit.Effects)
                    if (!mayStray && effect.getLauncher() is { } by && IsAstray(effect, by, unit))
                        messages.Add($"{effect.Name} for {effect.Target} of {(by as Creature)?.CreatureSku} lands on {unit.CreatureSku}");
            }
            if (turns <= Endless && since <= Standstill && messages.Count == 0) continue;
            if (messages.Count == 0)
                messages.Add(turns > Endless ? $"no end after {turns} turns" : $"stands still in {scene.CurrentState} after {turns} turns");
            return;
        }
    }

    /// <summary>What is meant for friends lands on enemies, or the other way round.</summary>
    private static bool IsAstray(ISpellIngredient effect, CharacterActions by, Creature holder) =>
        effect.Team == (by.IsEnemy == holder.IsEnemy ? eTeam.E_RIVAL : eTeam.E_MINE);

    private static bool MovesEffects(Creature unit) => unit.Effects.Has(eType.E_CONFUSE) || unit.ActiveSpells.Concat<Spell>(unit.PassiveSpells)
        .Any(static spell => spell.SpellIngredients.Exists(static effect => Movers.Contains(effect.Type)));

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
