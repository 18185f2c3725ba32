using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Cleanses, purges, prolongs and moves the effects of a unit. Effects without an end are left alone.</summary>
public static class ModifierChanges
{
    extension(Creature unit)
    {
        /// <summary>Removes so many debuffs, the oldest first; only those with this keyword unless it is empty.</summary>
        public void removeNegativeModifiers(int amount, string name)
        {
            var poseEnded = false;
            foreach (var debuff in unit.Effects.ToArray())
            {
                if (amount < 1) break;
                if (debuff.Permanent || debuff.Family != eFamily.E_BUFF_NEGATIVE || name != "" && debuff.Name != name) continue;
                unit.EndEffect(debuff);
                poseEnded |= debuff.Type is eType.E_FROST or eType.E_STONE or eType.E_POLYMORPH;
                amount--;
            }
            if (poseEnded) unit.TakePoseAgain();
        }

        public void removeDebuffs() => unit.removeNegativeModifiers(int.MaxValue, "");

        /// <summary>Keywords separated by "/".</summary>
        public void removeDebuffs(string ingredients)
        {
            foreach (var name in ingredients.Split('/')) unit.removeNegativeModifiers(int.MaxValue, name);
        }

        public void removePositiveModifiers(int amount)
        {
            foreach (var buff in unit.Effects.ToArray())
            {
                if (amount < 1) break;
                if (buff.Permanent || buff.Family != eFamily.E_BUFF_POSITIVE) continue;
                unit.EndEffect(buff);
                amount--;
            }
        }

        /// <summary>After one pose ended the unit shows the other that it is still in.</summary>
        internal void TakePoseAgain()
        {
            if (unit.Effects.Has(eType.E_FROST)) unit.playAction(null, "ACTION_RECEIVE_FROST", false, 1, 0, onlyIfNothingIsPlayed: true);
            if (unit.Effects.Has(eType.E_STONE)) unit.playAction(null, "ACTION_RECEIVE_STONE", false, 1, 0, onlyIfNothingIsPlayed: true);
        }

        /// <summary>Each of so many buffs, picked at random, lasts longer.</summary>
        public void increaseBuffDuration(int turns, int amount) =>
            Prolong(unit, turns, amount, static effect => effect.Family == eFamily.E_BUFF_POSITIVE && !effect.Permanent && effect.CanDurationIncrease);

        public void increaseDebuffDuration(int turns, int amount) =>
            Prolong(unit, turns, amount, static effect => effect.Family == eFamily.E_BUFF_NEGATIVE && effect.CanDurationIncrease);

        /// <summary>Moves a debuff at random. Taunts and charms don't survive the move.</summary>
        public void transferDebuffTo(Creature? destination) => Move(unit, destination, eFamily.E_BUFF_NEGATIVE, eType.E_TAUNT, eType.E_CHARM);

        /// <summary>Moves a buff at random. Bonds to another unit don't survive the move.</summary>
        public void transferBuffTo(Creature? destination) => Move(unit, destination, eFamily.E_BUFF_POSITIVE, eType.E_HUMAN_SHIELD, eType.E_REFLECT_HEAL);

        public void removeRegen() => unit.Effects.RemoveAll(static effect => effect.Type == eType.E_REGEN && !effect.Permanent);
        public void removePoison() => unit.Effects.RemoveAll(eType.E_POISON);

        /// <summary>The life that the next tick takes, or all ticks to come.</summary>
        public float getPoisonDamage(bool withTurns) =>
            unit.TotalLife * unit.Effects.Sum(eType.E_POISON, eType.E_ERROR,
                withTurns ? static poison => poison.Amount * poison.Turns : static poison => poison.Amount);

        public void CastRemoveAuras()
        {
            unit.castSpell(null, "ACTION_CAST_AURA", alive: true, speedx1: false);
            unit.generateIngredientFeedbackText(TranslationsManager.Instance.get("TID_BATTLE_TEXT_REMOVE_AURAS_ENEMY"), true);
        }

        /// <summary>An effect of this kind on the unit itself.</summary>
        internal ISpellIngredient? MakeEffect(string keyword, string parameters)
        {
            var made = GetIngredient(keyword, "self", false, "", false, false);
            made?.configure(parameters, null);
            return made;
        }
    }

    private static void Prolong(Creature unit, int turns, int amount, Func<ISpellIngredient, bool> test)
    {
        foreach (var effect in unit.Effects.Where(test).OrderBy(static _ => World.Current.Random.Value).Take(amount)) effect.incTurns(turns);
        unit.Effects.Dirty = true;
    }

    private static void Move(Creature unit, Creature? destination, eFamily family, eType bond, eType otherBond)
    {
        var movable = unit.Effects.Where(effect => effect.Family == family && !effect.Permanent).ToArray();
        if (destination == null || movable.Length == 0) return;
        var moved = movable[World.Current.Random.Range(0, movable.Length)];
        unit.EndEffect(moved);
        if (moved.Type == bond || moved.Type == otherBond) return;
        moved.CanSubstractOnThisTurn = !TurnTicks.IsActing(unit);
        if (!destination.addActiveIngredient(moved)) return;
        if (moved.Type == eType.E_POLYMORPH) destination.setPolymorph(moved.Animation);
        if (ActiveEffects.FinishAction(moved.Type) is not null) destination.React(moved.Reaction);
    }
}
