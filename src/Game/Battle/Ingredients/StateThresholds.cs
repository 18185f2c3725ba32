using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>The launch conditions that compare something of a fighter with a number. Their names say whose, what and how (SELF_ATTACK_ABOVE).</summary>
public static class StateThresholds
{
    public readonly record struct Threshold(bool Self, string Name, Func<Creature, float> Measure, string Sense)
    {
        /// <param name="limitIncluded">The limit itself passes too.</param>
        public bool Passes(Creature unit, float limit, bool limitIncluded)
        {
            var measured = Measure(unit);
            if (measured == limit) return limitIncluded || Sense == "EQUALS";
            return Sense == (measured > limit ? "ABOVE" : "BELOW");
        }
    }

    private static readonly Dictionary<string, Func<Creature, float>> Measures = new()
    {
        ["HP"] = unit => unit.Life / unit.TotalLife,
        ["HP_ABSOLUTE"] = unit => unit.Life,
        ["ATTACK"] = unit => unit.getTotalAttack(),
        ["DEFENSE"] = unit => unit.getTotalDefense(),
        ["CRITICAL_CHANCE"] = unit => unit.getTotalCriticalChance(),
        ["CRITICAL_DAMAGE"] = unit => unit.getTotalCriticalDamage(),
        ["ACCURACY"] = unit => unit.getTotalAccuracy(),
        ["RESISTANCE"] = unit => unit.getTotalResistance(),
        ["SPEED"] = unit => unit.getTotalSpeed()
    };

    private static readonly Dictionary<eLaunchCondition, Threshold> All = Enum.GetValues<eLaunchCondition>()
        .Select(condition => (condition, Threshold: Read(condition.ToString())))
        .Where(entry => entry.Threshold is not null)
        .ToDictionary(entry => entry.condition, entry => entry.Threshold!.Value);

    public static Threshold? Find(eLaunchCondition condition) => All.TryGetValue(condition, out var threshold) ? threshold : null;

    private static Threshold? Read(string name)
    {
        var from = name.IndexOf('_') + 1;
        var to = name.LastIndexOf('_');
        return to > from && name[(to + 1)..] is "ABOVE" or "BELOW" or "EQUALS" && Measures.TryGetValue(name[from..to], out var measure)
            ? new Threshold(name.StartsWith("SELF", StringComparison.Ordinal), name[from..to], measure, name[(to + 1)..])
            : null;
    }
}
