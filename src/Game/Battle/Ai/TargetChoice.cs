using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient;

namespace Stonewake.Game.Battle.Ai;

/// <summary>Whom to cast a spell on. Attacks prefer the weak, the weakened and those whose element is at a disadvantage.</summary>
internal static class TargetChoice
{
    /// <param name="playersTarget">The enemy that the player wants to see fall; only the player's own side cares.</param>
    public static Creature? selectTargetForSpell(
        CreatureActiveSpell spell, Creature caster, List<Creature> friends, List<Creature> opponents,
        AIProbabilitiesInstance chances, Creature? playersTarget, Creature? protectedBoss)
    {
        if (spell.SpellIngredients is not [var first, ..]) return null;
        return spell.targetsOpponent()
            ? OnOpponents(spell, first, caster, opponents, chances, playersTarget)
            : OnFriends(first, caster, friends, chances, protectedBoss);
    }

    private static Creature? OnOpponents(
        CreatureActiveSpell spell, ISpellIngredient first, Creature caster, List<Creature> opponents, AIProbabilitiesInstance chances, Creature? playersTarget)
    {
        var pool = caster.tauntTarget() == null ? opponents : opponents.FindAll(caster.IsTauntedByCreature);
        if (caster.CharmTarget() != null) pool = pool.FindAll(unit => !caster.IsCharmedByCreature(unit));
        var visible = pool.FindAll(static unit => !unit.IsDead && !unit.hasInvisible());
        switch (first.Type)
        {
            case eType.E_PURGE:
                var buffed = visible.FindAll(static unit => unit.hasBuffs());
                if (playersTarget != null && buffed.Contains(playersTarget)) buffed = [playersTarget];
                return selectTargetForAttack(caster, buffed.Count > 0 ? buffed : visible, spell, chances, playersTarget);
            case eType.E_EXCHANGE_HP_ENEMY:
                return visible.MaxBy(static unit => unit.LifeRatio());
            case eType.E_REVERSE_ENEMY:
                var untroubled = visible.FindAll(static unit => !unit.hasPoison() && !unit.hasParasite() && !unit.hasLifeStealAny());
                return selectTargetForAttack(caster, untroubled.Count > 0 ? untroubled : visible, spell, chances, playersTarget);
            default:
                return selectTargetForAttack(caster, pool, spell, chances, playersTarget);
        }
    }

    private static Creature? OnFriends(ISpellIngredient first, Creature caster,
        List<Creature> friends, AIProbabilitiesInstance chances, Creature? protectedBoss)
    {
        var raises = first.Type is eType.E_REVIVE or eType.E_ZOMBIE_CALL;
        if (!raises && protectedBoss != null) return protectedBoss;
        var pool = first.Target is eTarget.E_TARGET_MINUS_SELF or eTarget.E_ALL_MINUS_SELF_ALLY or eTarget.E_ALL_MINUS_SELF
            ? friends.FindAll(unit => unit != caster)
            : friends;
        if (raises) return AnyOf(pool.FindAll(static unit => unit.IsDead && !unit.hasBlockRevive()), pool);
        var living = pool.FindAll(static unit => !unit.IsDead);
        return first.Type switch
        {
            eType.E_HEAL or eType.E_REGEN => ToHeal(living.FindAll(static unit => !unit.hasBlockHeal() && !unit.hasReverse()), pool, chances),
            eType.E_CLEAN => AnyOf(living.FindAll(static unit => unit.hasDebuffs()), living),
            _ when first.Family == eFamily.E_BUFF_POSITIVE => AnyOf(living.FindAll(static unit => !unit.hasBlockBuff()), pool),
            _ => AnyOf(living)
        };
    }

    private static Creature? ToHeal(List<Creature> healable, List<Creature> pool, AIProbabilitiesInstance chances)
    {
        foreach (var threshold in chances.healThresholdPercentages)
            if (healable.FindAll(unit => unit.LifeRatio() <= threshold) is { Count: > 0 } needy) return AnyOf(needy);
        return AnyOf(healable, pool);
    }

    public static Creature? selectTargetForAttack(Creature caster, List<Creature> candidates,
        Spell spell, AIProbabilitiesInstance chances, Creature? playersTarget)
    {
        if (playersTarget != null && !playersTarget.IsDead && candidates.Contains(playersTarget)) return playersTarget;
        var strips = spell.containsBuffRemoval() || spell.containsBuffSteal();
        var triesInvincible = World.Current.Random.Value < chances.probAttackInvincibleEnemy;
        var eligible = candidates.FindAll(unit => !unit.IsDead && !unit.hasInvisible() && (strips || triesInvincible || !unit.hasInvincible()));
        var chosen = Weakest(Weakened(eligible, chances), eligible, strips, chances);
        // Who hides is struck only if there is nobody else, even if the others can't be hurt.
        if (chosen.Count == 0) chosen = candidates.FindAll(static unit => !unit.IsDead && !unit.hasInvisible());
        if (chosen.Count == 0) chosen = candidates.FindAll(static unit => !unit.IsDead);
        return findBestTargetForElement(caster, chosen.Count > 0 ? chosen : candidates);
    }

    /// <summary>Those with a lowered defence, else mostly those with any debuff, else all.</summary>
    private static List<Creature> Weakened(List<Creature> eligible, AIProbabilitiesInstance chances)
    {
        var open = eligible.FindAll(static unit => unit.isDefenseDebuffed());
        if (open.Count > 0) return open.Exists(static unit => unit.getMarkValue() < 0) ? open.FindAll(static unit => unit.getMarkValue() < 0) : open;
        var debuffed = eligible.FindAll(static unit => unit.hasDebuffs());
        return debuffed.Count > 0 && World.Current.Random.Value < chances.probAttackDebuffed ? debuffed : eligible;
    }

    /// <summary>Mostly the ones with the least life. Who can cheat death is never among the nearly dead.</summary>
    private static List<Creature> Weakest(List<Creature> preferred, List<Creature> eligible, bool strips, AIProbabilitiesInstance chances)
    {
        List<Creature> nearlyDead = [], wounded = [], others = [];
        foreach (var unit in preferred)
        {
            var share = unit.LifeRatio();
            var band = strips || !unit.hasAvoidDeath() ? 0 : 1;
            while (band < chances.attackHPThresholds.Length && !(share <= chances.attackHPThresholds[band])) band++;
            (band switch { 0 => nearlyDead, 1 => wounded, 2 => others, _ => null })?.Add(unit);
        }
        if (nearlyDead.Count > 0 && World.Current.Random.Value < chances.probAttack1stHPThreshold) return nearlyDead;
        if (wounded.Count > 0 && World.Current.Random.Value < chances.probAttack2ndHPThreshold) return wounded;
        return others.Count > 0 ? others : eligible;
    }

    public static Creature? findBestTargetForElement(Creature caster, List<Creature> candidates)
    {
        List<Creature> weaker = [], equal = [];
        foreach (var unit in candidates)
        {
            var counter = CreatureConfigurationsManager.SingleElement.getCounter(caster, unit);
            if (counter >= 1) (counter > 1 ? weaker : equal).Add(unit);
        }
        return AnyOf(weaker, equal, candidates);
    }

    /// <summary>A random one of the first list that holds any.</summary>
    private static Creature? AnyOf(params ReadOnlySpan<List<Creature>> lists)
    {
        foreach (var units in lists)
            if (units.Count > 0) return units[World.Current.Random.Range(0, units.Count)];
        return null;
    }
}
