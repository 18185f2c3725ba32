namespace Stonewake.Game.Rewards;

/// <summary>The seeded generator from which runes are rolled. The Endless Stair has its own.</summary>
internal static class RewardDice
{
    private const string TowerLevel = "toe_difficulty_level";

    private static RandomMD5 Now => ScreenManager.getGameScene() is { } battle && battle.DifficultyLevelSku.StartsWith(TowerLevel, StringComparison.Ordinal)
        ? RandomMD5.InstanceToE
        : RandomMD5.Instance;

    public static int Draw(int bound) => Now.nextInt(bound);
}
