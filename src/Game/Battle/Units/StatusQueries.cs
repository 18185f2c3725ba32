using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>What others ask about a unit.</summary>
public static class StatusQueries
{
    extension(Creature unit)
    {
        public bool hasMute() => unit.hasIngredient(eType.E_MUTE, true);
        public bool hasSilence() => unit.hasIngredient(eType.E_SILENCE, true);
        public bool hasBomb() => unit.hasIngredient(eType.E_BOMB, true);
        public bool hasBlockBuff() => unit.hasIngredient(eType.E_BLOCK_BUFF, true);
        public bool hasBlockFillBar() => unit.hasIngredient(eType.E_BLOCK_FILL_BAR, true);
        public bool hasBlockHeal() => unit.hasIngredient(eType.E_BLOCK_HEAL, true);

        /// <summary>The beast of a raid that a companion woke would be fought, and counted, twice.</summary>
        public bool hasBlockRevive() => unit.hasIngredient(eType.E_BLOCK_REVIVE, true)
            || Scene.Current is { IsHealingOver: true } || unit.IsBoss && Scene.Current is { IsRaids: true };

        public bool hasBlockDodge() => unit.hasIngredient(eType.E_BLOCK_DODGE, true);
        public bool hasNecro() => unit.hasIngredient(eType.E_NECRO, true);
        public bool hasRegen() => unit.hasIngredient(eType.E_REGEN, true);
        public bool hasPoison() => unit.hasIngredient(eType.E_POISON, true);
        public bool hasParasite() => unit.hasIngredient(eType.E_PARASITE, true);
        public bool hasElementalAttack() => unit.hasIngredient(eType.E_ELEMENTAL_ATTACK, true);
        public bool hasElementalDefense() => unit.hasIngredient(eType.E_ELEMENTAL_DEFENSE, true);
        public bool hasLifeStealAny() => unit.Effects.Has(eType.E_LIFE_STEAL) || unit.Effects.Has(eType.E_LIFE_STEAL_HP);
        public bool hasInvisible() => unit.Effects.Has(eType.E_INVISIBILITY);

        public bool hasInvisiblePermanent()
        {
            foreach (var effect in unit.Effects)
                if (effect.Type == eType.E_INVISIBILITY && effect.Permanent) return true;
            return false;
        }

        public bool isStatue() => unit.Effects.Has(eType.E_FROST) || unit.Effects.Has(eType.E_STONE) || unit.Effects.Has(eType.E_PARALYZE);
        public bool hasEyesClosed() => unit.isStatue() || unit.Effects.Has(eType.E_SLEEP);

        /// <summary>Something keeps the unit from acting.</summary>
        public bool isFrozen() => unit.hasEyesClosed() || unit.Effects.Has(eType.E_STUN) || unit.Effects.Has(eType.E_FEAR);

        public bool isDefenseDebuffed() => unit.__getSpellAbilityMultiplierDefense() < 1;
        public void markNecro(bool value) => unit.IsNecroed = value;

        /// <summary>A timed buff with this keyword, or any if the name is empty.</summary>
        public bool hasBuffs(string name = "") => Holds(unit, eFamily.E_BUFF_POSITIVE, name);
        public bool hasDebuffs(string name = "") => Holds(unit, eFamily.E_BUFF_NEGATIVE, name);

        /// <summary>An empty list asks for any buff.</summary>
        public bool hasAnyBuff(IReadOnlyList<string>? names) => names is not null && (names.Count == 0 ? unit.hasBuffs() : names.Any(unit.hasBuffs));
        public bool hasAnyDebuff(IReadOnlyList<string>? names) => names is not null && (names.Count == 0 ? unit.hasDebuffs() : names.Any(unit.hasDebuffs));
        public bool hasAllBuffs(IReadOnlyList<string>? names) => names is null || names.All(unit.hasBuffs);
        public bool hasAllDebuffs(IReadOnlyList<string>? names) => names is null || names.All(unit.hasDebuffs);

        public bool hasMirror() => unit.Effects.All(eType.E_MIRROR).Any(mirror => Happens(mirror.Amount)) || Answers(unit.StrongestFromAuras(eType.E_MIRROR));

        /// <summary>Rolled once a turn: a unit that dodged dodges everything until the turn ends.</summary>
        public bool hasDodge()
        {
            if (unit.DodgeState != TurnStatusState.E_UNKNOWN) return unit.DodgeState == TurnStatusState.E_ON;
            var dodges = Answers(unit.StrongestFromAuras(eType.E_DODGE));
            foreach (var dodge in unit.Effects)
                if (dodge.Type == eType.E_DODGE && Happens(dodge.Amount)) dodges = true;
            unit.DodgeState = dodges ? TurnStatusState.E_ON : TurnStatusState.E_OFF;
            if (dodges) Scene.Current?.AddBattleMessage(Spell.eLaunchCondition.SELF_DODGED, unit, unit);
            return dodges;
        }

        /// <summary>Each counter-attack makes the next one less likely, and nobody is countered twice in a turn.</summary>
        public bool hasCounterAttack(Creature target)
        {
            if (unit.CounterAttackedThisTurn.Contains(target)) return false;
            if (!unit.isFrozen())
                foreach (var counter in unit.Effects)
                    if (counter.Type == eType.E_COUNTER_ATTACK && Counters(unit, counter, target)) return true;
            return unit.StrongestFromAuras(eType.E_COUNTER_ATTACK) is { } given && Counters(unit, given, target);
        }

        public void setAttackFirst(bool active)
        {
            foreach (var spell in unit.PassiveSpells)
                foreach (var ingredient in spell.SpellIngredients)
                    if (ingredient.Type == eType.E_ATTACK_FIRST) ingredient.Probability = active ? 1 : 0;
            if (unit.StrongestFromAuras(eType.E_ATTACK_FIRST) is { } given) given.Probability = active ? 1 : 0;
        }

        public Creature? tauntTarget() => LivingOther(unit, eType.E_TAUNT);
        public Creature? CharmTarget() => LivingOther(unit, eType.E_CHARM);

        /// <summary>Share that marks on the unit add to the damage it takes.</summary>
        public float getMarkValue() =>
            -unit.Effects.Amounts(eType.E_PROTECTIVE_MARK, eType.E_HUNTING_MARK)
                - unit.AuraAmount(eType.E_PROTECTIVE_MARK) - unit.AuraAmount(eType.E_HUNTING_MARK);

        public float getFormValueDefensive() =>
            unit.Effects.Amounts(eType.E_REVENANT_FORM, eType.E_GHOST_FORM) + unit.AuraAmount(eType.E_REVENANT_FORM) + unit.AuraAmount(eType.E_GHOST_FORM);

        public float getFormValueOffensive() =>
            unit.Effects.SecAmounts(eType.E_REVENANT_FORM, eType.E_GHOST_FORM)
                + unit.AuraSecAmount(eType.E_REVENANT_FORM) + unit.AuraSecAmount(eType.E_GHOST_FORM);

        /// <summary>In percent, taken from the attacker's chance.</summary>
        public float getReceiveChanceCriticalDamage() => 100 * (
            unit.Effects.Amounts(eType.E_INCREASE_CHANCE_RECEIVE_CRITICAL, eType.E_DECREASE_CHANCE_RECEIVE_CRITICAL)
            + unit.AuraAmount(eType.E_INCREASE_CHANCE_RECEIVE_CRITICAL) + unit.AuraAmount(eType.E_DECREASE_CHANCE_RECEIVE_CRITICAL));
    }

    /// <summary>An everyday roll, both ends included.</summary>
    internal static bool Happens(float chance) => World.Current.Random.Value <= chance;

    private static bool Answers(ISpellIngredient? effect) => effect is not null && Happens(effect.Amount);

    private static bool Holds(Creature unit, eFamily family, string name)
    {
        foreach (var effect in unit.Effects)
            if (!effect.Permanent && (name == "" ? effect.Family == family : effect.Name == name)) return true;
        return false;
    }

    private static bool Counters(Creature unit, ISpellIngredient counter, Creature target)
    {
        var chance = counter.Amount;
        for (var used = SpellManager.Instance.GetDiminishingFactor(counter.UID); used > 0; used--) chance *= chance;
        SpellManager.Instance.AddDiminishingFactor(counter.UID);
        if (!Happens(chance)) return false;
        unit.CounterAttackedThisTurn.Add(target);
        return true;
    }

    private static Creature? LivingOther(Creature unit, eType bond)
    {
        if (!unit.Effects.Has(bond)) return null;
        foreach (var effect in unit.Effects)
            if (effect.Type == bond && effect.TargetCharacter is var other && other != null && !other.IsDead) return other;
        return null;
    }
}
