namespace Stonewake.RandomBattles.Rules;

/// <summary>A side that is dead has lost, and somebody always does something.</summary>
internal sealed class BattlesEnd : IRule
{
    /// <summary>More turns than any battle may take.</summary>
    private const int Endless = 1500;

    /// <summary>Frames without a turn after which a battle has come to a standstill, and after which a dead side must have lost.</summary>
    private const int Standstill = 5000, LongestFall = 1000;

    private int turns, since, fallen;

    public IEnumerable<string> Broken(Scene battle)
    {
        (turns, since) = (battle.TurnsTaken, battle.TurnsTaken == turns ? since + 1 : 0);
        if (turns > Endless) yield return $"no end after {turns} turns";
        if (since > Standstill) yield return $"stands still in {battle.CurrentState} after {turns} turns";
        fallen = battle.Units(enemies: false).Exists(static unit => unit.Exists() && !unit.IsDead) ? 0 : fallen + 1;
        if (fallen > LongestFall) yield return $"all friends are dead, but the battle goes on in {battle.CurrentState}";
    }
}
