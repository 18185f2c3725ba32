namespace Stonewake.Game.Battle.Ai;

/// <summary>Decides for fighters that nobody plays.</summary>
public static partial class AI
{
    /// <summary>A random living unit; none when nobody is left, or when all who are left are hidden and hidden ones are avoided.</summary>
    public static Creature? selectAliveCreature(IReadOnlyList<SceneObject> units, bool avoidInvisible)
    {
        if (units.Count == 0) return null;
        var start = World.Current.Random.Range(0, units.Count);
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[(start + i) % units.Count].Get<Creature>()!;
            if (!unit.IsDead && !(avoidInvisible && unit.hasInvisible())) return unit;
        }
        return null;
    }
}
