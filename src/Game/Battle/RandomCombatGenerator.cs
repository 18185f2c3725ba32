namespace Stonewake.Game.Battle;

/// <summary>Makes battles out of thin air for tests.</summary>
public sealed class RandomCombatGenerator : Component
{
    public static RandomCombatGenerator getThis() => GameContext.Manager<RandomCombatGenerator>("ManagerRandomCombatGenerator");
}
