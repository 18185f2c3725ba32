using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;
using static Stonewake.Game.Battle.Units.Creature;
using static Stonewake.Game.Presentation.Constants.TimeLine;

namespace Stonewake.Game.Battle.Units;

/// <summary>What a unit does in every frame.</summary>
internal static class CreatureStep
{
    private static readonly (ISpellIngredient.eType Effect, string Look)[] Looks =
        [(E_FROST, EFFECT_NAME_FROST), (E_STONE, EFFECT_NAME_STONE), (E_INVISIBILITY, EFFECT_NAME_INVISIBLE)];

    extension(Creature unit)
    {
        public void Step(float seconds)
        {
            if (unit.Data is null) return;
            if (unit.IsUnseen)
            {
                unit.Settle();
                return;
            }
            unit.CheckDeath();
            GoBackToIdle(unit);
            ShowState(unit);
            if (unit.Appearance is { } running && running.update(seconds)) unit.Appearance = null;
            EndChange(unit);
            unit.Anim?.update();
        }

        /// <summary>All that matters of a step when nobody watches: who falls, and who has come back.</summary>
        public void Settle()
        {
            if (unit.Data is null) return;
            unit.CheckDeath();
            unit.IsPlayingAction = false;
            unit.Appearance = null;
            EndChange(unit);
        }

        /// <summary>The model plays something that others must wait for, or still has hits to land.</summary>
        public bool IsBusy()
        {
            if (unit.IsUnseen) return CharacterHitManager.Instance.HasRemainingHitInfo(unit.Owner);
            // A cast beside another action outlasts it.
            if (ActionsManager.SharedInstance.GetCurrentPlayingAction(unit.Model) is not { } playing) return CharacterHitManager.Instance.IsStriking(unit);
            var action = playing.m_kAssignedCharacterAction.m_strActionName;
            return !action.StartsWith("ACTION_IDLE", StringComparison.Ordinal) && action != "ACTION_DIE"
                || CharacterHitManager.Instance.HasRemainingHitInfo(unit.Owner);
        }

        public bool HasAction(string name) => ActionsManager.SharedInstance.GetActionByName(unit.Model, name) is not null;
    }

    private static void GoBackToIdle(Creature unit)
    {
        if (!unit.IsPlayingAction) return;
        var player = ActionsManager.SharedInstance;
        if (!unit.IsDead && (player.GetCurrentPlayingAction(unit.Model) is not null || player.HasCachedActions(unit.Model))) return;
        if (!unit.isStatue()) unit.idle(0, killPrevious: false);
        unit.Anim?.GoHome();
    }

    private static void ShowState(Creature unit)
    {
        if (unit.Effects.Dirty) unit.removeAllParticleSpells();
        EndLooks(unit);
        if (unit.Canvas == null) return;
        unit.Canvas.update(unit);
        if (!unit.Canvas.LifeBarNeedsUpdates && unit.IsInCombat) unit.Tint(unit.isFrozen() ? AnimatorManager.eTint.E_FREEZE : AnimatorManager.eTint.E_NEUTRAL);
    }

    /// <summary>What ended while the unit had another form, or was shown again too late, goes now.</summary>
    private static void EndLooks(Creature unit)
    {
        if (unit.Model == null || !unit.Model.Get<AESceneEffectsController>().Exists(out var looks)) return;
        foreach (var (effect, look) in Looks)
            if (!unit.Effects.Has(effect) && looks.CheckForEffect(look) && ActiveEffects.FinishAction(effect) is { } finish
                && !ActionsManager.SharedInstance.IsPlaying(unit.Model, finish))
            {
                unit.playAction(null, finish, false, 1, 0);
                unit.turnAnimatedFXs(true);
            }
    }

    /// <summary>After a death or a revival; the dead of the enemy can't be tapped.</summary>
    private static void EndChange(Creature unit)
    {
        // Whoever was saved or woken, or tries again, stays on his side.
        if (unit.Life > 0) unit.markNecro(false);
        if (unit.DeadState != EDeadState.E_DIRTY || unit.Appearance is not null) return;
        unit.Anim?.IsTouchable = !unit.IsEnemy || !unit.IsDead;
        unit.DeadState = EDeadState.E_DONE;
    }
}
