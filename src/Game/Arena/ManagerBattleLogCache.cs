namespace Stonewake.Game.Arena;

/// <summary>Keeps the records of arena battles that were fetched.</summary>
public sealed class ManagerBattleLogCache : Component
{
    public static ManagerBattleLogCache getThis() => GameContext.Manager<ManagerBattleLogCache>("BattleLogCacheManager");
}
