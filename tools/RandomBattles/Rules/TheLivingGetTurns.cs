namespace Stonewake.RandomBattles.Rules;

/// <summary>Whoever lives has one turn bar, and acts when it is full.</summary>
internal sealed class TheLivingGetTurns : IRule
{
    /// <summary>Turns that others may have before somebody who is ready.</summary>
    private const int LongestWait = 60;

    private readonly Dictionary<Creature, int> readySince = [];

    public IEnumerable<string> Broken(Scene battle)
    {
        if (!battle.IsBetweenTurns()) yield break;
        foreach (var unit in battle.Everybody())
        {
            if (!unit.Exists() || unit.IsDead) continue;
            var bars = battle.Turns.Where(bar => bar.Character == unit).ToArray();
            if (bars.Length != 1) yield return $"{unit.Name()} lives and has {bars.Length} turn bars";
            else if (!bars[0].TimeTurnFinished || unit == battle.GetThisTurnAttackerCreature()) readySince.Remove(unit);
            else if (battle.TurnsTaken - readySince.GetValueOrDefault(unit, battle.TurnsTaken) > LongestWait)
                yield return $"{unit.Name()} has been ready for {LongestWait} turns and gets none";
            else readySince.TryAdd(unit, battle.TurnsTaken);
        }
    }
}
