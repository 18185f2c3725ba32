namespace Stonewake.Weeks;

/// <summary>Who fights: the strongest ones that are at home.</summary>
internal static class Team
{
    public static IEnumerable<CreatureData> All => CreatureManager.Instance.Obtained.items();

    /// <summary>Grows with everything that makes a player try a lost battle again.</summary>
    public static int Strength => (int)Best().Sum(Power) + 3 * AvatarManager.Instance.Level;

    public static double Power(CreatureData creature) => 100 * creature.Rank + creature.Level + 30 * creature.RankBase + creature.CountEquippedRunes;

    public static bool IsAway(CreatureData creature) =>
        ManagerQuests.getThis().isOnMission(creature.ID) || LandExpeditionsManager.Instance.IsCreatureBlocked(creature.ID);

    public static List<CreatureData> Best(int size = 4) => [.. All.Where(static creature => creature.IsPlayable).OrderByDescending(Power).Take(size)];

    public static List<CreatureData> ForBattle(int size, Func<CreatureData, bool> mayFight) =>
        [.. All.Where(creature => creature.IsPlayable && !IsAway(creature) && mayFight(creature)).OrderByDescending(Power).Take(size)];
}
