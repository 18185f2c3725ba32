namespace Stonewake.RandomBattles.Rules;

internal sealed class LifeHasBounds : IRule
{
    private const float Rounding = 1.001f;

    public IEnumerable<string> Broken(Scene battle)
    {
        foreach (var unit in battle.Everybody())
            if (unit.Life is not >= 0 || unit.Life > unit.TotalLife * Rounding) yield return $"{unit.Name()} has {unit.Life} of {unit.TotalLife}";
    }
}
