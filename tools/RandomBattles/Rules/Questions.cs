namespace Stonewake.RandomBattles.Rules;

/// <summary>What several rules ask.</summary>
internal static class Questions
{
    public static string Name(this Creature unit) => $"{(unit.IsEnemy ? "enemy" : "friend")} {unit.CreatureSku}";

    /// <summary>Everybody whom a side counts.</summary>
    public static IEnumerable<Creature> Everybody(this Scene battle) => battle.Units(enemies: true).Concat(battle.Units(enemies: false));

    /// <summary>Somebody has the next turn, or soon will have.</summary>
    public static bool IsBetweenTurns(this Scene battle) =>
        battle.CurrentState is Scene.eGameState.E_WAIT_TURN_BARS or Scene.eGameState.E_DO_ATTACK or Scene.eGameState.E_WAIT_FOR_SELECTION;
}
