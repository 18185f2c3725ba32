using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient;

namespace Stonewake.Game.Battle.Ai;

/// <summary>Which spells make sense now. Only the first effect of a spell is asked whom it would reach.</summary>
internal static class SpellChoice
{
    private const float LeastLifeAfterSacrifice = 0.1f;

    /// <summary>The first spell always does.</summary>
    public static List<int> getSpellsToUse(Creature caster, List<Creature> friends,
        List<Creature> opponents, AIProbabilitiesInstance chances, Creature? playersTarget)
    {
        var useful = new List<int> { 0 };
        foreach (var index in caster.getSpellsToUse())
        {
            if (index == 0 || caster.getActiveSpellAt(index) is not { SpellIngredients: [var first, ..] } spell || !CanAfford(caster, spell)) continue;
            var targets = Reach(first, caster, friends, opponents, caster.IsEnemy ? null : playersTarget);
            var aimsAtOne = TargetRule.Of(first.Target).Pick is not TargetPick.Everybody && first.Target != eTarget.E_RANDOM_ALLY_MINUS_SELF;
            if (new Prospect(caster, targets, aimsAtOne ? 1 : targets.Count(static unit => !unit.IsDead)).Promises(first, chances)) useful.Add(index);
        }
        return useful;
    }

    private static bool CanAfford(Creature caster, Spell spell)
    {
        foreach (var effect in spell.SpellIngredients)
            if (effect.Type == eType.E_SACRIFICE && effect.SecAmount <= 0 && caster.LifeRatio() - effect.Amount <= LeastLifeAfterSacrifice) return false;
        return true;
    }

    private static List<Creature> Reach(ISpellIngredient effect, Creature caster, List<Creature> friends, List<Creature> opponents, Creature? playersTarget)
    {
        var rule = TargetRule.Of(effect.Target);
        var single = rule.Pick is TargetPick.Tapped or TargetPick.Random or TargetPick.RandomDead;
        List<Creature> reached = rule.Pick switch
        {
            TargetPick.Nobody or TargetPick.FirstIngredients => [],
            TargetPick.Launcher => [caster],
            _ => effect.Team switch
            {
                eTeam.E_MINE => [.. friends],
                _ when single && playersTarget != null => [playersTarget],
                eTeam.E_RIVAL => [.. opponents],
                _ => [.. friends, .. opponents]
            }
        };
        if (rule.Filter is TargetFilter.NotLauncher) reached.Remove(caster);
        else if (rule.Pick is not TargetPick.Launcher) reached.RemoveAll(caster.CannotSee);
        if (rule.Pick is TargetPick.Everybody) reached.RemoveAll(unit => !rule.Accepts(unit, caster, null, effect.TargetTags));
        return reached;
    }

    /// <summary>Whom an effect would find.</summary>
    /// <param name="living">What shares are taken of.</param>
    private readonly struct Prospect(Creature caster, List<Creature> targets, int living)
    {
        public bool Promises(ISpellIngredient effect, AIProbabilitiesInstance chances)
        {
            var self = caster;
            return (effect.Family, effect.Type) switch
            {
                (_, eType.E_PHOENIX_SOUL) => Any(unit => unit.LifeRatio() < chances.phoenixSoulThresholdPercentage),
                (_, eType.E_HEAL or eType.E_REGEN) => Share(static unit => !unit.hasReverse()) >= chances.healTargetMinRatio
                    && Any(unit => !unit.hasReverse() && !unit.hasBlockHeal() && unit.LifeRatio() < chances.healThresholdPercentages[^1]),
                (eFamily.E_BUFF_POSITIVE, _) => Share(static unit => !unit.hasBlockBuff()) >= chances.buffTargetMinRatio,
                (eFamily.E_BUFF_NEGATIVE, _) => Share(static unit => !unit.hasImmune()) >= chances.debuffTargetMinRatio,
                (_, eType.E_CLEAN) => Share(static unit => unit.hasDebuffs()) >= chances.cleanTargetMinRatio,
                (_, eType.E_INCREASE_BUFF_DURATION) => Share(static unit => unit.hasBuffs()) >= chances.increaseBuffDurationMinRatio,
                (_, eType.E_REVIVE or eType.E_ZOMBIE_CALL) => targets.Exists(static unit => unit.IsDead && !unit.hasBlockRevive()),
                (_, eType.E_PURGE or eType.E_STEAL_BUFF) => Share(static unit => !unit.hasInvisible() && unit.hasBuffs()) >= chances.purgeTargetMinRatio,
                (_, eType.E_REVERSE_ALLY) => Share(static unit => !unit.hasRegen()) >= chances.reverseTargetMinRatio,
                (_, eType.E_DUPLICATE_HP or eType.E_MATCH_HP or eType.E_RESET_HP or eType.E_BALANCE_HP_ALLIES) => Any(unit =>
                    unit.LifeRatio() <= chances.matchHPTargetMaxHP && Math.Abs(unit.LifeRatio() - self.LifeRatio()) >= chances.matchHPTargetDiffHP),
                (_, eType.E_EXCHANGE_HP_ENEMY or eType.E_BALANCE_HP_ENEMIES) =>
                    self.LifeRatio() < chances.exchangeHPLauncherMaxHP && targets.Exists(unit => !unit.hasInvisible() && unit.LifeRatio() > self.LifeRatio()),
                (_, eType.E_REVERSE_ENEMY) => Any(static unit => !unit.hasInvisible() && !unit.hasPoison() && !unit.hasParasite() && !unit.hasLifeStealAny()),
                (_, eType.E_RESET_COOLDOWN or eType.E_DECREASE_COOLDOWN) =>
                    Share(static unit => unit.hasSpellsInCooldown()) >= chances.decreaseCooldownTargetMaxRatio,
                _ => Any(static _ => true)
            };
        }

        private bool Any(Predicate<Creature> test)
        {
            foreach (var unit in targets)
                if (!unit.IsDead && test(unit)) return true;
            return false;
        }

        private float Share(Predicate<Creature> test)
        {
            var count = 0f;
            foreach (var unit in targets)
                if (!unit.IsDead && test(unit)) count++;
            return living > 0 ? count / living : 0;
        }
    }
}

internal static class UnitsAsSeen
{
    extension(Creature unit)
    {
        public float LifeRatio() => unit.TotalLife > 0 ? unit.Life / unit.TotalLife : 0;

        /// <summary>The player's side counts nobody who is hidden.</summary>
        public bool CannotSee(Creature other) => !unit.IsEnemy && other.hasInvisible();
    }
}
