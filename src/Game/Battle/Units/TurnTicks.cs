using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>What each kind of effect does at the end of its holder's turns.</summary>
public static class TurnTicks
{
    extension(Creature unit)
    {
        public void ExecuteRegen()
        {
            foreach (var regen in unit.Effects.All(eType.E_REGEN))
            {
                unit.changeLife(regen, regen.Amount * unit.TotalLife * (1 + unit.getIncreaseHealingEffectsValue()), eLifeAddType.E_BY_POISON);
                regen.CanSubstractOnThisTurn = true;
                unit.playAction(null, "ACTION_RECEIVE_REGEN", false, unit.getTimeForType(CharacterActions.eTimmingType.eCastSpell), 0);
            }
        }

        /// <summary>A divinity in its last turn leaves heroism behind.</summary>
        public void ExecuteDivinity()
        {
            foreach (var divinity in unit.Effects.All(eType.E_DIVINITY))
                if (divinity.Turns == 1) unit.BecomeHeroic(divinity.SecTurns);
        }

        /// <summary>Heroism gained during the unit's own turn keeps that turn.</summary>
        internal SpellIngredientBuffPositiveHeroism BecomeHeroic(int turns)
        {
            var heroism = SpellIngredientBuffPositiveHeroism.create(turns);
            heroism.CanSubstractOnThisTurn = !IsActing(unit);
            unit.IsPlayingAction = true;
            unit.React("ACTION_RECEIVE_HEROISM");
            unit.addActiveIngredient(heroism);
            return heroism;
        }

        public void ExecuteIncreaseAttackIncremental()
        {
            foreach (var effect in unit.Effects)
                if (effect is SpellIngredientBuffPositiveIncreaseAttackIncremental growing)
                {
                    growing.TurnsActive++;
                    unit.Effects.Dirty = true;
                }
        }

        /// <summary>What it takes from the unit goes to its caster.</summary>
        public void ExecuteLifeSteal()
        {
            foreach (var steal in unit.Effects.All(eType.E_LIFE_STEAL, eType.E_LIFE_STEAL_HP))
            {
                var drained = unit.changeLife(steal, -steal.Amount * DamageFactor(unit, steal), eLifeAddType.E_LIFE_STEAL);
                steal.CanSubstractOnThisTurn = true;
                unit.Tint(AnimatorManager.eTint.E_HIT);
                var thief = steal.TargetCharacter;
                if (thief == null || thief.IsDead) continue;
                var gain = -drained * (1 + thief.getIncreaseHealingEffectsValue() + thief.getIncreaseHealingDealtStatWithIncrement(steal));
                thief.changeLife(steal, gain, eLifeAddType.E_BY_POISON, ignoreDefense: 1);
                thief.Tint(AnimatorManager.eTint.E_HEAL);
            }
        }

        /// <summary>Both take a share of the unit's life; a parasite grows.</summary>
        public void ExecutePoisonParasite()
        {
            foreach (var poison in unit.Effects.All(eType.E_POISON, eType.E_PARASITE))
            {
                var share = poison.Amount;
                if (poison is SpellIngredientDebuffNegativeParasite parasite) share += parasite.SecAmount * parasite.TurnsActive++;
                unit.changeLife(poison, Math.Min(share * DamageFactor(unit, poison) * unit.TotalLife, 0), eLifeAddType.E_BY_POISON);
                poison.CanSubstractOnThisTurn = true;
                unit.Effects.Dirty = true;
            }
        }

        public void ExecuteBleeding()
        {
            foreach (var bleeding in unit.Effects.All(eType.E_BLEEDING))
            {
                unit.changeLife(bleeding, bleeding.Amount * DamageFactor(unit, bleeding), eLifeAddType.E_BY_POISON);
                bleeding.CanSubstractOnThisTurn = true;
            }
        }

        public void ExecuteFreeze()
        {
            foreach (var frost in unit.Effects.All(eType.E_FROST))
            {
                unit.changeLife(frost, -BattleManager.Instance.IngredientConstants.FreezeDamageEOTPercentage * unit.TotalLife, eLifeAddType.E_BY_POISON);
                frost.CanSubstractOnThisTurn = true;
            }
        }

        /// <summary>Pays back in its last turn what the unit did to others meanwhile.</summary>
        public void ExecuteKarma()
        {
            if (unit.Effects.All(eType.E_KARMA_NEGATIVE).FirstOrDefault(static karma => karma.Turns == 1) is not { } due) return;
            unit.Effects.Remove(due);
            unit.changeLife(due, -due.Amount * due.Percentage * DamageFactor(unit, due), eLifeAddType.E_BY_BOMB);
            unit.React("ACTION_RECEIVE_EXPLODE");
            unit.Tint(AnimatorManager.eTint.E_HIT);
            unit.feedback(due);
        }

        public void onOwnAttackDealtDamage(float damage, Creature target)
        {
            if (damage <= 0 || target.IsEnemy == unit.IsEnemy) return;
            foreach (var effect in unit.Effects)
                if (effect.Type == eType.E_KARMA_NEGATIVE) effect.Amount += damage;
        }
    }

    /// <summary>What the unit's record, its form and the caster's form make of an effect's damage.</summary>
    internal static float DamageFactor(Creature unit, ISpellIngredient effect) =>
        unit.GetDamageVariationsFrom(effect.Name) * (1 + effect.DamageModifier + unit.getFormValueDefensive());

    internal static bool IsActing(Creature unit) => Scene.Current is { } scene && scene.GetThisTurnAttackerCreature() == unit;
}
