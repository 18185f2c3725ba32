namespace Stonewake.Weeks;

/// <summary>What the game tells everybody: while Auto fights, tap an enemy, and everybody goes for it.</summary>
internal static class Aim
{
    /// <summary>Whoever heals falls first, then whoever is nearest to it.</summary>
    public static void Mark(Scene scene)
    {
        if (scene.GetPlayersTarget() is { IsDead: false }) return;
        if (scene.Units(enemies: true).Where(static enemy => !enemy.IsDead && !enemy.hasInvisible())
            .OrderByDescending(static enemy => enemy.Class == "support")
            .ThenBy(static enemy => enemy.Life)
            .FirstOrDefault() is { } next) scene.Tap(next);
    }
}
