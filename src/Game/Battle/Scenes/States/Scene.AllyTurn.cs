using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The player, or the AI in the player's place, chooses spell and target.</summary>
public sealed partial class Scene
{
    /// <summary>After so long a creature grows bored.</summary>
    public const float MAX_FUNNY_IDLE_TIME = 10;

    private bool DoAllyAttack()
    {
        Selected = eSelectedSpell.E_SPELL_0;
        course.Tapped = null;
        if (course.mNextAttacker == null || !CanCreatureAttack(course.mNextAttacker)) return LoseTurn(E_STABILIZE);
        View?.MarkUnits(AutoMode ? null : course.mNextAttacker, SelectedEnemyAutoMode);
        View?.configureSpells(course.mNextAttacker, AllyAvatar);
        __setBossSpells();
        return Stop(E_WAIT_FOR_SELECTION);
    }

    private bool WaitForSelection()
    {
        if (!CanPerformActionByGameState) return false;
        View?.setVisibility(!AutoMode, false);
        if (SecondsInState > MAX_FUNNY_IDLE_TIME)
        {
            __showRandomFunnyAnimation();
            stateStart = World.Current.Clock.RealTime;
        }
        if (course.mNextAttacker != null && mAlliesMgr.Units.Contains(course.mNextAttacker))
        {
            if (AutoMode) ChooseByAI(course.mNextAttacker);
            else if (Selected == eSelectedSpell.E_SPELL_ESCAPE) TryEscape(course.mNextAttacker);
            else if (Selected != eSelectedSpell.E_NONE) ChooseByPlayer(course.mNextAttacker, (int)Selected);
        }
        if (mCurrentState == E_WAIT_FOR_SELECTION) return false;
        __stopRandomFunnyAnimation();
        __hide(false);
        return true;
    }

    private void ChooseByAI(Creature attacker)
    {
        IsAvatarSpellSelected = AllyAvatar != null && getAvatarProgress() >= 1 && AI.getBestMovementAvatar(AllyAvatar, this);
        if (IsAvatarSpellSelected) mCurrentState = E_PERFORM_ACTION;
        else if (AI.getBestMovement(attacker, this))
        {
            mCurrentState = E_PERFORM_ACTION;
            attacker.LifeBarVisible = false;
        }
        else LoseTurn(E_STABILIZE);
    }

    private void ChooseByPlayer(Creature attacker, int index)
    {
        Creature? target;
        if (IsAvatarSpellSelected && AllyAvatar != null && AllyAvatar.getSpellAt(index) is { } cast)
            target = cast.targetsOpponent() ? mEnemiesMgr.Units.Find(static unit => !unit.IsDead) : AI.AvatarTarget(AllyAvatar, cast, this);
        else
        {
            if (attacker.getActiveSpellAt(index) is not { RemainingTurns: 0 } spell) return;
            target = __tap(attacker, spell, spell.targetsOpponent());
            if (target == null || !spell.IsValidTarget(attacker, target)) return;
        }
        if (target == null) return;
        setCombatTarget(attacker, target);
        course.mNextSpellIdx = index;
        mCurrentState = E_PERFORM_ACTION;
    }
}
