using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Battle.Ingredients;

public abstract partial class ISpellIngredient
{
    /// <summary>
    /// Raises one stat of the launcher while an effect is computed, by a fixed amount or with something of the launcher or the tapped target.
    /// </summary>
    public sealed record TIngredientModifier(
        eStatType StatIncremented, float Amount, Creature Launcher, Creature? TargetedTarget, TIngredientModifier.eBaseStat? BaseStat = null, bool Mine = false)
    {
        /// <summary>Parameters that any effect can have. They are read when it is cast.</summary>
        public static IReadOnlyList<string> Keys { get; } = ["incStat", "incAmount", "incBase"];

        public enum eBaseStat { defense, maxHP, remainingHP, lostHP, attack, critDmg, speed, buildPoints, woundPoints, numBuffs, numDebuffs }

        public static bool TryParseBaseStat(string text, out eBaseStat result) =>
            Enum.TryParse(text, out result) && Enum.IsDefined(result) && result.ToString() == text;

        /// <summary>"self" or "target" and a stat ("selfattack"): whose stat, and which.</summary>
        public static bool TryParseOwnedStat(string text, out bool mine, out eBaseStat stat)
        {
            mine = text.Contains("self", StringComparison.Ordinal);
            var owner = mine ? "self" : "target";
            stat = default;
            return text.Contains(owner, StringComparison.Ordinal) && TryParseBaseStat(text.Replace(owner, ""), out stat);
        }

        /// <summary>None unless the parameters ask for one.</summary>
        public static TIngredientModifier? setStatModifier(IngredientParameters given, Creature launcher, Creature? target) =>
            given.Modifier is { } read ? read with { Launcher = launcher, TargetedTarget = target } : null;

        internal static TIngredientModifier? Read(IngredientParameters given)
        {
            if (!given.Has("incStat") || !given.Has("incAmount")) return null;
            if (!Enum.TryParse<eStatType>(given["incStat"], out var stat) || stat.ToString() != given["incStat"] || stat == eStatType.unknown) return null;
            var amount = given.Number("incAmount");
            if (!given.Has("incBase")) return new TIngredientModifier(stat, amount, null!, null);
            return TryParseOwnedStat(given["incBase"], out var mine, out var baseStat)
                ? new TIngredientModifier(stat, amount, null!, null, baseStat, mine)
                : null;
        }

        public float Apply(float value)
        {
            if (BaseStat is not { } baseStat)
                return value + (StatIncremented is eStatType.criticalChance or eStatType.criticalDamage ? 100 * Amount : Amount);
            var source = Mine ? Launcher : TargetedTarget;
            var growth = source == null ? 0 : baseStat switch
            {
                eBaseStat.defense => source.getTotalDefense(),
                eBaseStat.attack => source.getTotalAttack(),
                eBaseStat.critDmg => source.getTotalCriticalDamage(),
                eBaseStat.speed => source.getTotalSpeed(),
                _ => source.getStat(baseStat)
            };
            return baseStat switch
            {
                eBaseStat.defense or eBaseStat.attack or eBaseStat.critDmg => value + growth * Amount,
                eBaseStat.maxHP or eBaseStat.remainingHP or eBaseStat.lostHP => value + (Mine ? growth : LifeAsStat(growth)) * Amount,
                eBaseStat.speed => value * (1 + (0.6f * growth - 0.025f) * Amount),
                _ => value * (1 + growth * Amount)
            };
        }

        /// <summary>Brings a target's life down to the size of the other stats.</summary>
        private static float LifeAsStat(float life) => life <= 0.8f ? 0 : (float)Math.Pow(Math.Log10(life / 0.8), 6.4);
    }
}
