using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>From the turn bars to the fighter that acts.</summary>
public sealed partial class Scene
{
    private bool mCanUpdateCooldownSpells;

    private bool CheckApplyAuras()
    {
        __lifebarsVisible(true, damagePointsAffected: true);
        if (!mCreatureSort!.creatureHasReturn()) SpellManager.Instance.ResetDinimishingFactors();
        return Go(E_WAIT_TURN_BARS);
    }

    private bool WaitTurnBars()
    {
        if (!IsCameraSet) return false;
        mCreatureSort!.CanUpdateTurnTime = true;
        __inCombat(true);
        __removeObsoleteSpells();
        mNextSpellIdx = -1;
        mNextTarget = null;
        mNextAttacker = mCreatureSort.NextCreature;
        return mNextAttacker != null && Mode.HasTurns && Stop(E_DO_ATTACK);
    }

    private bool DoAttack()
    {
        mCreatureSort!.CanUpdateTurnTime = false;
        mCreaturesKilledThisTurn.Clear();
        if (mNextAttacker == null) return false;
        if ((mNextAttacker.IsEnemy ? alliesAnchor : enemiesAnchor).Exists(out var target)) AEParticlesController.SetAttackAllBattlePosition(target.Node.Position);
        // The turn after a spell of the avatar is still the same turn.
        if (mCanUpdateCooldownSpells) mNextAttacker.updateCooldownSpells();
        return Go(E_AFTER_START_OF_TURN);
    }

    private bool AfterStartOfTurn()
    {
        __launchPassiveSpells(Spell.eLaunchCondition.AFTER_TURN_STARTS, mNextAttacker, null);
        return Go(E_WAIT_START_OF_TURN_TRIGGERS);
    }

    private bool WaitStartOfTurnTriggers()
    {
        __updateCreatureStatusIngredients();
        return Stop(mNextAttacker != null && mNextAttacker.IsEnemy ? E_DO_ENEMY_ATTACK : E_DO_ALLY_ATTACK);
    }
}
