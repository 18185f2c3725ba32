/*
 * Reads and changes the spells in two lists, active and passive, which AllSpells joins into one
 * sequence without copying the spells. Searching, counting on by index and changing levels go
 * through that sequence, so they reach both kinds alike.
 */
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Creatures;

/// <summary>The spells that a creature knows and how far it has mastered them.</summary>
public static class CreatureSpells
{
    extension(CreatureData creature)
    {
        public int CountActiveSpells => creature.ActiveSpells.Count;
        public int CountPassiveSpells => creature.PassiveSpells.Count;
        public int CountSpells => creature.ActiveSpells.Count + creature.PassiveSpells.Count;

        public TCreatureSpell? getActiveSpellAt(int index) => creature.ActiveSpells.ElementAtOrDefault(index);
        public TCreatureSpell? getPassiveSpellAt(int index) => creature.PassiveSpells.ElementAtOrDefault(index);

        /// <summary>Counts on through the passive spells.</summary>
        public TCreatureSpell? getSpellAt(int index) => creature.AllSpells().ElementAtOrDefault(index);
        // Active spells are searched first and win if both lists hold the sku.
        public TCreatureSpell? getSpell(string sku) => creature.AllSpells().FirstOrDefault(spell => spell.Sku == sku);
        public TAura getAura() => creature.Aura;

        // The order matters to getSpellAt: with 3 active spells, index 3 is the first passive one.
        public IEnumerable<TCreatureSpell> AllSpells() => creature.ActiveSpells.Concat(creature.PassiveSpells);

        public bool CanSkillUp => creature.AllSpells().Any(static spell => spell.CanSkillUp);

        /// <summary>One of the spells that can still grow does so.</summary>
        public void skillUp()
        {
            // The array fixes the choice, so that its length and the pick refer to the same
            // spells. If none can grow, no random number is drawn.
            var growing = creature.AllSpells().Where(static spell => spell.CanSkillUp).ToArray();
            if (growing.Length > 0) growing[World.Current.Random.Range(0, growing.Length)].skillUp();
        }

        public void setSpellsToMax()
        {
            // Max keeps a negative remainder from lowering a level.
            foreach (var spell in creature.AllSpells()) spell.Level += Math.Max(spell.remainLevelsToMax(), 0);
        }

        public void setSpellsToMin()
        {
            foreach (var spell in creature.AllSpells()) spell.resetLevel();
        }
    }
}
