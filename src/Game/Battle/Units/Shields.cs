using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that take damage or whole effects in the unit's place.</summary>
public static class Shields
{
    extension(Creature unit)
    {
        public bool hasShield() => unit.Effects.Has(eType.E_SHIELD);
        public ISpellIngredient? getShield() => unit.Effects.Last(eType.E_SHIELD);

        /// <summary>Answers the damage that the shields leave. They are spent in the order in which they came.</summary>
        public float __useShield(float damage, bool simulation)
        {
            var emptied = false;
            foreach (var shield in unit.Effects)
            {
                if (shield.Type != eType.E_SHIELD) continue;
                var taken = Math.Min(shield.Amount, damage);
                damage -= taken;
                if (simulation) continue;
                shield.Amount -= taken;
                // Rounding would leave a crumb of a broken one, and its bubble with it.
                if (shield.Amount < 0.5f) shield.Amount = 0;
                emptied |= shield.Amount == 0;
            }
            if (simulation) return damage;
            unit.Effects.Dirty = true;
            if (emptied) unit.removeAllParticleSpells();
            unit.Effects.RemoveAll(static effect => effect.Type == eType.E_SHIELD && effect.Amount == 0);
            return damage;
        }

        /// <summary>A charge that swallows a whole hit.</summary>
        public bool hasBufferShield()
        {
            foreach (var effect in unit.Effects)
                if (IsCharged(effect)) return true;
            return false;
        }

        public void useBufferShield()
        {
            foreach (var effect in unit.Effects)
                if (IsCharged(effect)) effect.Amount--;
            unit.Effects.Dirty = true;
        }

        public void CheckRemoveStone()
        {
            foreach (var stone in unit.Effects.All(eType.E_STONE))
            {
                if (stone.Amount > 0) continue;
                unit.React("ACTION_FINISH_STONE");
                unit.Effects.Remove(stone);
            }
        }

        public bool hasDivineShield() => unit.Effects.Has(eType.E_DIVINE_SHIELD);

        /// <summary>A used divine shield protects until the end of the turn.</summary>
        public bool useDivineShield()
        {
            if (unit.Effects.Last(eType.E_DIVINE_SHIELD) is not { } shield) return false;
            shield.Amount++;
            return true;
        }
    }

    private static bool IsCharged(ISpellIngredient effect) => effect.Type is eType.E_BUFFER_SHIELD or eType.E_STONE && effect.Amount > 0;
}
