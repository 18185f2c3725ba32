namespace Stonewake.Weeks;

/// <summary>Who fights: the strongest ones that are at home.</summary>
internal static class Team
{
    /// <summary>How he chooses them. After a defeat he tries it in another way.</summary>
    public enum Choice
    {
        Strongest,
        Fittest,
        Mixed,
    }

    /// <summary>How much less each further friend of a class is worth to somebody who wants one that hits, one that heals and one that holds out.</summary>
    private const int Kin = 60;

    /// <summary>Those whom a newcomer takes along, because he knows them. Empty for everybody else.</summary>
    public static IReadOnlyList<string> Known { get; set; } = [];

    public static IEnumerable<CreatureData> All => CreatureManager.Instance.Obtained.items();

    /// <summary>Grows with everything that makes a player try a lost battle again.</summary>
    public static int Strength => (int)Best().Sum(Power) + 3 * AvatarManager.Instance.Level;

    public static double Power(CreatureData creature) => 100 * creature.Rank + creature.Level + 30 * creature.RankBase + creature.CountEquippedRunes;

    public static bool IsAway(CreatureData creature) =>
        ManagerQuests.getThis().isOnMission(creature.ID) || LandExpeditionsManager.Instance.IsCreatureBlocked(creature.ID);

    public static List<CreatureData> Best(int size = 4) =>
        [.. All.Where(static creature => creature.IsPlayable).OrderByDescending(IsKnown).ThenByDescending(Power).Take(size)];

    /// <param name="enemies">Their elements.</param>
    public static List<CreatureData> ForBattle(
        int size, Func<CreatureData, bool> mayFight, Choice choice = Choice.Strongest, IReadOnlyCollection<string>? enemies = null)
    {
        var ready = All.Where(creature => creature.IsPlayable && !IsAway(creature) && mayFight(creature));
        return [.. (choice switch
        {
            Choice.Fittest => ready.OrderByDescending(IsKnown).ThenByDescending(creature => Force(creature) + Advantage(creature, enemies!)),
            Choice.Mixed => ready.OrderByDescending(Power).GroupBy(static creature => creature.Class)
                .SelectMany(static kind => kind.Select(static (creature, place) => (Friend: creature, Worth: Power(creature) - Kin * place)))
                .OrderByDescending(static one => one.Worth)
                .Select(static one => one.Friend),
            _ => ready.OrderByDescending(IsKnown).ThenByDescending(Power),
        }).Take(size)];
    }

    private static bool IsKnown(CreatureData creature) => Known.Contains(creature.ID);

    private static double Force(CreatureData creature) =>
        Math.Log(creature.getStat(CreatureData.eStatType.hp) * creature.getStat(CreatureData.eStatType.attack));

    private static double Advantage(CreatureData creature, IReadOnlyCollection<string> enemies) =>
        enemies.Average(enemy => Math.Log(Counter(creature.Element, enemy) / Counter(enemy, creature.Element)));

    private static float Counter(string attacker, string target) => CreatureConfigurationsManager.Instance.getElement(attacker)?.getCounter(target) ?? 1;
}
