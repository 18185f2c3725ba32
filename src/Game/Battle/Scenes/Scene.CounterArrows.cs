using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient;
using static Stonewake.Game.Presentation.BattleScreen.CreatureCounterArrowsManager;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Arrows over units tell how well the chosen spell suits them.</summary>
public sealed partial class Scene
{
    public void showCounters(Creature caster, ISpellIngredient ingredient, bool killed)
    {
        switch (ingredient.Target)
        {
            case eTarget.E_ERROR: break;
            case eTarget.E_SELF: caster.showCounterArrow(eCounterType.E_HEAL); break;
            case eTarget.E_ALL_MINUS_SELF_ALLY or eTarget.E_TARGET_MINUS_SELF:
                foreach (var unit in Units(caster.IsEnemy))
                    if (unit != caster) unit.showCounterArrow(unit.IsDead == killed ? eCounterType.E_HEAL : eCounterType.E_NONE);
                break;
            default: showCounters(ingredient.Team == eTeam.E_RIVAL, caster, killed); break;
        }
    }

    public void showCounters(bool onEnemies, Creature caster, bool killed)
    {
        var isTaunted = onEnemies && caster.tauntTarget() is var taunter && taunter != null && taunter.IsEnemy != caster.IsEnemy;
        foreach (var unit in Units(onEnemies))
        {
            if (isTaunted && !caster.IsTauntedByCreature(unit)) continue;
            var cannot = !isTaunted && (onEnemies && IsHidden(unit, caster) || unit.IsDead != killed || caster.IsCharmedByCreature(unit));
            unit.showCounterArrow(cannot ? eCounterType.E_NONE : unit.IsEnemy == caster.IsEnemy ? eCounterType.E_HEAL : __getCounterType(caster, unit));
        }
    }

    public void hideCounters()
    {
        if (IsUnwatched) return;
        foreach (var unit in Everybody) unit.disableCounterArrow();
        AttackAllTipVisible(false);
    }

    /// <summary>The tutorial points at an enemy that the acting creature fights well, or badly.</summary>
    public SceneObject? GetArrowOfType(eCounterType type)
    {
        if (course.mNextAttacker == null || course.mNextAttacker.IsEnemy) return null;
        var enemy = mEnemiesMgr.Units.Find(unit => __getCounterType(course.mNextAttacker, unit) == type);
        return enemy != null && enemy.Canvas.Exists(out var canvas) ? canvas.CounterArrow : null;
    }

    public static eCounterType __getCounterType(Creature ally, Creature target) => (ally.hasElementalAttack(), target.hasElementalDefense()) switch
    {
        (true, true) => eCounterType.E_NEUTRAL,
        (true, false) => eCounterType.E_GOOD,
        (false, true) => eCounterType.E_BAD,
        _ => CreatureConfigurationsManager.SingleElement.getCounter(ally, target) switch
        {
            > 1 => eCounterType.E_GOOD,
            < 1 => eCounterType.E_BAD,
            _ => eCounterType.E_NEUTRAL
        }
    };
}
