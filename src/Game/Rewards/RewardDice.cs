namespace Stonewake.Game.Rewards;

/// <summary>The seeded generator from which rewards are rolled.</summary>
internal static class RewardDice
{
    public static int Draw(int bound) => RandomMD5.Instance.nextInt(bound);
}
