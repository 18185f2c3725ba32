namespace Stonewake.RandomBattles.Rules;

/// <summary>Only the fallen wake for the other side.</summary>
internal sealed class TheLivingStayOnTheirSide : IRule
{
    private readonly Dictionary<Creature, bool> living = [];

    public IEnumerable<string> Broken(Scene battle)
    {
        // Where nobody watches, a fall and all that follows are one frame.
        if (battle.IsUnwatched) yield break;
        foreach (var unit in battle.Everybody())
            if (living.TryGetValue(unit, out var wasEnemy) && wasEnemy != unit.IsEnemy) yield return $"{unit.Name()} has changed sides alive";
        living.Clear();
        foreach (var unit in battle.Everybody())
            if (!unit.IsDead && unit.Life > 0) living[unit] = unit.IsEnemy;
    }
}
