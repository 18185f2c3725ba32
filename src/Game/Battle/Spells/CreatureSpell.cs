using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Spells;

/// <summary>A spell of a creature.</summary>
public abstract class CreatureSpell : Spell
{
    /// <summary>
    /// How creatures bring the spell into battle, by what they give it. Reading that anew for each of them would take longer than many a battle.
    /// </summary>
    private readonly Dictionary<(string Parameters, int Level), CreatureSpell> ready = [];

    protected CreatureSpell(SpellRow row)
    {
        ImagePath = row.Image;
        __addSkillUps(row.SpellUpgradeSku);
        __addIngredients(asAvatar: false, row.Effects);
        __addCostAndConsequence(row);
    }

    /// <summary>Shown instead of the spell's own image.</summary>
    public string OverrideImagePath { get; set; } = "";

    public CreatureSpell clone() => (CreatureSpell)Copy();

    /// <summary>A copy as it is when a battle begins. Epic spells and some others must cool down first.</summary>
    public CreatureSpell ReadyFor(string parameters, int level)
    {
        if (!ready.TryGetValue((parameters, level), out var spell))
        {
            ready[(parameters, level)] = spell = clone();
            // Before the skill-ups make the cooldown shorter.
            if (spell.IsEpic || spell.StartsInCooldown) spell.reset();
            else spell.active();
            spell.configureIngredients(parameters, level);
        }
        return (CreatureSpell)spell.Twin();
    }

    /// <summary>Replaces each effect that casts another spell of the creature by the effects of that spell, if it is set up already.</summary>
    public void setupCastSpell(Creature character)
    {
        for (var i = 0; i < SpellIngredients.Count; i++)
        {
            if (SpellIngredients[i] is not SpellIngredientAttackCastSpell call) continue;
            SpellIngredients.RemoveAt(i);
            var borrowed = character.getActiveSpellAt(call.SpellIdx)?.SpellIngredients ?? [];
            SpellIngredients.InsertRange(i, borrowed);
            i += borrowed.Count - 1;
        }
    }
}
