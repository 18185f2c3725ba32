using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>From the turn bars to the fighter that acts.</summary>
public sealed partial class Scene
{
    private bool mCanUpdateCooldownSpells;

    private bool CheckApplyAuras()
    {
        // What answers the fall of a boss waits until he lies. The wave isn't over before.
        if (BattleEvents.Count > 0 && IsWaveFinished() && !AnimationsFinished(allies: false)) return Go(E_BATTLE_EVENTS_WAIT_END);
        __lifebarsVisible(true, damagePointsAffected: true);
        if (!course.mCreatureSort.creatureHasReturn()) SpellManager.Instance.ResetDinimishingFactors();
        return Go(E_WAIT_TURN_BARS);
    }

    private bool WaitTurnBars()
    {
        if (!IsCameraSet) return false;
        course.mCreatureSort.CanUpdateTurnTime = true;
        __inCombat(true);
        __removeObsoleteSpells();
        course.mNextSpellIdx = -1;
        course.mNextTarget = null;
        course.mNextAttacker = course.mCreatureSort.NextCreature;
        return course.mNextAttacker != null && Mode.HasTurns && Stop(E_DO_ATTACK);
    }

    private bool DoAttack()
    {
        course.mCreatureSort.CanUpdateTurnTime = false;
        course.mCreaturesKilledThisTurn.Clear();
        if (course.mNextAttacker == null) return false;
        if ((course.mNextAttacker.IsEnemy ? alliesAnchor : enemiesAnchor).Exists(out var target))
            AEParticlesController.SetAttackAllBattlePosition(target.Node.Position);
        // The turn after a spell of the avatar is still the same turn.
        if (mCanUpdateCooldownSpells) course.mNextAttacker.updateCooldownSpells();
        return Go(E_AFTER_START_OF_TURN);
    }

    private bool AfterStartOfTurn()
    {
        __launchPassiveSpells(Spell.eLaunchCondition.AFTER_TURN_STARTS, course.mNextAttacker, null);
        return Go(E_WAIT_START_OF_TURN_TRIGGERS);
    }

    private bool WaitStartOfTurnTriggers()
    {
        __updateCreatureStatusIngredients();
        return Stop(course.mNextAttacker != null && course.mNextAttacker.IsEnemy ? E_DO_ENEMY_ATTACK : E_DO_ALLY_ATTACK);
    }
}
