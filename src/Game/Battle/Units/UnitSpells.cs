namespace Stonewake.Game.Battle.Units;

/// <summary>The spells that a unit carries, and its cooldowns.</summary>
public static class UnitSpells
{
    private const int SilencedSpell = 2;

    extension(Creature unit)
    {
        public int CountSpells => unit.Data?.CountSpells ?? 0;
        public int CountActiveSpells => unit.ActiveSpells.Count;
        public int CountPassiveSpells => unit.PassiveSpells.Count;

        public CreatureActiveSpell? getActiveSpellAt(int index) => index >= 0 && index < unit.ActiveSpells.Count ? unit.ActiveSpells[index] : null;
        public CreaturePassiveSpell? getPassiveSpellAt(int index) => index >= 0 && index < unit.PassiveSpells.Count ? unit.PassiveSpells[index] : null;

        /// <summary>Counts on through the passive spells.</summary>
        public CreatureSpell? getSpellAt(int index) =>
            index >= unit.CountSpells ? null : (CreatureSpell?)unit.getActiveSpellAt(index) ?? unit.getPassiveSpellAt(index - unit.ActiveSpells.Count);

        public Aura? getAura() => unit.AuraSpell;
        public CreatureActiveSpellEscape? getActiveSpellEscape() => unit.EscapeSpell;

        public void createEscapeSpell()
        {
            unit.EscapeSpell = new CreatureActiveSpellEscape();
            unit.EscapeSpell.active();
        }

        /// <summary>Silence blocks the third spell only.</summary>
        public bool canUsePassiveSpellAt(int index) =>
            unit.getPassiveSpellAt(index) is { } spell && !(index + unit.ActiveSpells.Count == SilencedSpell && unit.hasSilence());

        /// <summary>The places of the spells that the unit may choose now.</summary>
        public List<int> getSpellsToUse()
        {
            if (unit.ActiveSpells.Count == 0) return [];
            var free = unit.hasMute() ? 1 : unit.hasSilence() ? 2 : unit.ActiveSpells.Count;
            var usable = new List<int> { 0 };
            for (var i = 1; i < Math.Min(free, unit.ActiveSpells.Count); i++)
                if (unit.ActiveSpells[i].RemainingTurns == 0) usable.Add(i);
            return usable;
        }

        public SpellIngredientAttackAttack? getActiveAttackSpell(int index) =>
            index < 1 ? null : unit.getActiveSpellAt(index)?.getAttackIngredient();

        public bool wasLastAttackCritical(int selectedSpell) =>
            unit.getActiveSpellAt(selectedSpell)?.getAttackIngredient() is { } attack && attack.isCritical() && !attack.isMiss;

        public bool hasSpellsInCooldown() => unit.ActiveSpells.Skip(1).Any(static spell => spell.RemainingTurns > 1);

        /// <summary>No unit has such a spell of its own.</summary>
        public bool hasActivateCooldownSpell() => false;

        /// <summary>An epic spell was cast in this battle.</summary>
        public bool hasPlayedEpicSpell()
        {
            foreach (var spell in unit.ActiveSpells)
                if (spell.IsEpic && spell.IsEpicUsed) return true;
            return false;
        }

        public bool hasSpellAbilitiesUpdating() =>
            unit.ActiveSpells.Any(static spell => spell.SpellIngredients.Exists(static effect => effect.Updating))
            || unit.PassiveSpells.Any(static spell => spell.SpellIngredients.Exists(static effect => effect.Updating));

        public void updateCooldownSpells()
        {
            if (unit.IsDead) return;
            foreach (var spell in unit.ActiveSpells) spell.updateCooldown();
        }

        public void activateCooldown()
        {
            foreach (var spell in unit.ActiveSpells) spell.activateCooldown();
        }

        public void resetCooldown(bool force)
        {
            foreach (var spell in unit.ActiveSpells) spell.resetCooldown(force);
        }

        /// <summary>The basic attack never cools down.</summary>
        public void increaseCooldown(int turns, bool overflow)
        {
            foreach (var spell in unit.ActiveSpells.Skip(1)) spell.increaseCooldown(turns, overflow);
        }

        public void decreaseCooldown(int turns)
        {
            foreach (var spell in unit.ActiveSpells) spell.decreaseCooldown(turns);
        }
    }
}
