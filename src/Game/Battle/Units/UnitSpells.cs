namespace Stonewake.Game.Battle.Units;

/// <summary>The spells that a unit carries.</summary>
public static class UnitSpells
{
    extension(Creature unit)
    {
        public Spell? getSpellAt(int index) => throw new NotImplementedException();
        public CreatureActiveSpell? getActiveSpellAt(int index) => throw new NotImplementedException();
        public CreaturePassiveSpell? getPassiveSpellAt(int index) => throw new NotImplementedException();
        public bool canUsePassiveSpellAt(int index) => throw new NotImplementedException();
        public List<int> getSpellsToUse() => throw new NotImplementedException();
        public bool hasSpellsInCooldown() => throw new NotImplementedException();
        public bool hasActivateCooldownSpell() => throw new NotImplementedException();
        public bool wasLastAttackCritical(int selectedSpell) => throw new NotImplementedException();
        public void createEscapeSpell() => throw new NotImplementedException();
        public void activateCooldown() => throw new NotImplementedException();
        public void resetCooldown(bool force) => throw new NotImplementedException();
        public void increaseCooldown(int turns, bool overflow) => throw new NotImplementedException();
        public void decreaseCooldown(int turns) => throw new NotImplementedException();
    }
}
