namespace Stonewake.Game.Battle.Scenes;

/// <summary>What each of the player's creatures did in a battle, by creature id.</summary>
public sealed class SceneStats
{
    private const string AvatarId = "-1";

    public Dictionary<string, float> DamageDealt { get; } = [];
    public Dictionary<string, float> DamageResisted { get; } = [];
    public Dictionary<string, float> DamageHealed { get; } = [];
    public float MaxDamageDealt => Highest(DamageDealt);
    public float MaxDamageResisted => Highest(DamageResisted);
    public float MaxDamageHealed => Highest(DamageHealed);

    public void Clear()
    {
        DamageDealt.Clear();
        DamageResisted.Clear();
        DamageHealed.Clear();
    }

    /// <param name="requested">The change before defence and other reductions.</param>
    /// <param name="reverse">The effect that turns the target's damage into healing, if it carries one.</param>
    public void onLifeChanged(ISpellIngredient? cause, Creature? target, float change, float requested, ISpellIngredient? reverse)
    {
        var launcher = cause?.getLauncher();
        if (launcher == null || target == null) return;
        if (change > 0) Healed(launcher as Creature, target, change, requested, reverse);
        else if (change < 0 && launcher.IsEnemy != target.IsEnemy) Hurt(launcher as Creature, target, change, requested);
    }

    private void Healed(Creature? healer, Creature target, float change, float requested, ISpellIngredient? reverse)
    {
        if (!IsCounted(healer) || target.IsEnemy) return;
        if (requested <= 0) healer = reverse?.getLauncher() as Creature;
        if (healer != null && !healer.IsEnemy) Add(DamageHealed, healer.CreatureId, change);
    }

    private void Hurt(Creature? attacker, Creature target, float change, float requested)
    {
        if (target.IsEnemy && (attacker == null || IsCounted(attacker))) Add(DamageDealt, attacker == null ? AvatarId : attacker.CreatureId, -change);
        else if (IsCounted(target)) Add(DamageResisted, target.CreatureId, change - requested);
    }

    private static bool IsCounted(Creature? unit) => unit != null && !unit.IsEnemy && !unit.IsCreatureSummonedAfterStart;

    private void Add(Dictionary<string, float> values, string id, float amount)
    {
        // A creature that did one thing appears in all lists.
        foreach (var list in (ReadOnlySpan<Dictionary<string, float>>)[DamageDealt, DamageResisted, DamageHealed]) list.TryAdd(id, 0);
        values[id] += amount;
    }

    private static float Highest(Dictionary<string, float> values)
    {
        var highest = 0f;
        foreach (var value in values.Values) highest = Math.Max(highest, value);
        return highest;
    }
}
