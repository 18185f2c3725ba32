namespace Stonewake.RandomBattles.Rules;

/// <summary>Whoever has no life left when his turn comes casts nothing.</summary>
internal sealed class TheDeadDoNotAct : IRule
{
    private Creature? lifeless;
    private int turns;

    public IEnumerable<string> Broken(Scene battle)
    {
        if (lifeless.Exists(out var unit) && unit.Life <= 0 && battle.GetThisTurnAttackerCreature() == unit && battle.TurnsTaken > turns)
            yield return $"{unit.Name()} casts without any life";
        var next = battle.GetThisTurnAttackerCreature();
        lifeless = battle.IsBetweenTurns() && next.Exists() && next.Life <= 0 ? next : null;
        turns = battle.TurnsTaken;
    }
}
