using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>An enemy chooses. Its avatar may go first; the creature then keeps its turn.</summary>
public sealed partial class Scene
{
    private bool DoEnemyAttack()
    {
        if (!CanPerformActionByGameState) return false;
        __setBossSpells();
        if (mNextAttacker == null || !mEnemiesMgr.Units.Contains(mNextAttacker) || !CanCreatureAttack(mNextAttacker)) return LoseTurn(E_FINISH_ENEMY_ATTACK);
        if (EnemyAvatar != null && mCreatureSort!.getAvatarProgress(true) >= 1 && AI.getBestMovementAvatar(EnemyAvatar, this))
        {
            Cast(EnemyAvatar);
            return Stop(E_WAIT_ENEMY_AVATAR_SPELLS_END);
        }
        return AI.getBestMovement(mNextAttacker, this) ? Stop(E_PERFORM_ACTION) : LoseTurn(E_STABILIZE);
    }

    private bool LoseTurn(eGameState next)
    {
        if (mNextAttacker != null) mCreatureSort!.resetTurnTime(mNextAttacker);
        return Stop(next);
    }

    private void Cast(Avatar avatar)
    {
        mCreatureSort!.resetTurnTime(avatar);
        avatar.getSpellAt(mNextSpellIdx)?.enqueue(avatar, mNextTarget == null ? null : mNextTarget.Owner);
    }
}
