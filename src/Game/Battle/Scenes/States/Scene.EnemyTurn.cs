using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>An enemy chooses. Its avatar may go first; the creature then keeps its turn.</summary>
public sealed partial class Scene
{
    private bool DoEnemyAttack()
    {
        if (!CanPerformActionByGameState) return false;
        __setBossSpells();
        if (course.mNextAttacker == null || !mEnemiesMgr.Units.Contains(course.mNextAttacker) || !CanCreatureAttack(course.mNextAttacker))
            return LoseTurn(E_FINISH_ENEMY_ATTACK);
        if (EnemyAvatar != null && course.mCreatureSort.getAvatarProgress(true) >= 1 && AI.getBestMovementAvatar(EnemyAvatar, this))
        {
            Cast(EnemyAvatar);
            return Stop(E_WAIT_ENEMY_AVATAR_SPELLS_END);
        }
        return AI.getBestMovement(course.mNextAttacker, this) ? Stop(E_PERFORM_ACTION) : LoseTurn(E_STABILIZE);
    }

    private bool LoseTurn(eGameState next)
    {
        CountTurn();
        if (course.mNextAttacker != null) course.mCreatureSort.resetTurnTime(course.mNextAttacker);
        return Stop(next);
    }

    private void Cast(Avatar avatar)
    {
        course.mCreatureSort.resetTurnTime(avatar);
        mCanUpdateCooldownSpells = false;
        avatar.getSpellAt(course.mNextSpellIdx)?.enqueue(avatar, course.mNextTarget == null ? null : course.mNextTarget.Owner);
    }
}
