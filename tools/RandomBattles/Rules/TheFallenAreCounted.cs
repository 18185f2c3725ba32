namespace Stonewake.RandomBattles.Rules;

/// <summary>Errands count the fallen as what they came.</summary>
internal sealed class TheFallenAreCounted : IRule
{
    private readonly Dictionary<Creature, string> came = [];

    public IEnumerable<string> Broken(Scene battle)
    {
        foreach (var unit in battle.Units(enemies: true)) came.TryAdd(unit, unit.CreatureSku);
        foreach (var sku in battle.DeadEnemies)
            if (!came.ContainsValue(sku)) yield return $"{sku} counts as fallen, but never came";
    }
}
