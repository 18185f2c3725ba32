using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient.eTarget;

namespace Stonewake.Game.Battle.Units;

/// <summary>Shows the player whom the chosen spell can reach.</summary>
public static class SpellPreview
{
    extension(Creature unit)
    {
        public void configSpellCounterArrows(Scene.eSelectedSpell selected)
        {
            if (Scene.Current is not { AutoMode: false } scene) return;
            if (unit.getActiveSpellAt((int)selected)?.SpellIngredients is [var first, ..])
            {
                if (first.Target is E_ALL_ALLY or E_ALL_ENEMY or E_ALL or E_ALL_MINUS_TARGET_ALLY
                    or E_ALL_MINUS_TARGET_ENEMY or E_ALL_MINUS_SELF_ALLY or E_ALL_MINUS_SELF)
                    scene.AttackAllTipSetToAllies(first.Team == eTeam.E_MINE);
                else scene.AttackAllTipVisible(false);
                if (first.Type == eType.E_ATTACK || first.Team is eTeam.E_RIVAL or eTeam.E_ALL) scene.showCounters(onEnemies: true, unit, killed: false);
                else if (first.Team == eTeam.E_MINE) scene.showCounters(unit, first, killed: first.Type == eType.E_REVIVE);
            }
            else if (selected == Scene.eSelectedSpell.E_SPELL_ESCAPE) unit.showCounterArrow(CreatureCounterArrowsManager.eCounterType.E_HEAL);
        }
    }
}
