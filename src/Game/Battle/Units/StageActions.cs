using static Stonewake.Game.Battle.Units.CharacterActions;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>What a unit plays outside attacks and casts. The dead play none of it.</summary>
public static class StageActions
{
    private const float FastestShow = 0.3f;
    private const float SummonTint = 0.15f;

    extension(Creature unit)
    {
        /// <param name="offset">Milliseconds to wait.</param>
        public void idle(float offset, bool killPrevious)
        {
            if (unit.IsDead || unit.DeadState != EDeadState.E_DONE) return;
            unit.IsPlayingAction = false;
            PlayIdle(unit, offset, killPrevious);
        }

        public void summoned(float offset)
        {
            if (!unit.Enter()) return;
            PlayIdle(unit, 0, true);
            unit.ShowFirstFrame();
            unit.playAction(null, "ACTION_SUMMON", false, unit.getTimeForType(eTimmingType.eSummon), offset);
            unit.LifeBarVisible = false;
            unit.Anim?.tint(AnimatorManager.eTint.E_HIT, SummonTint, offset / 1000 + 0.5f);
        }

        /// <summary>Units that enter together do so at slightly different speeds.</summary>
        public void show()
        {
            if (!unit.Enter()) return;
            unit.playAction(null, "ACTION_SHOW_UP", false,
                unit.getTimeForType(eTimmingType.eSummon) + World.Current.Random.Value * FastestShow, 0, killPreviousActions: true);
            unit.ShowFirstFrame();
            unit.LifeBarVisible = false;
        }

        public void showBoss()
        {
            if (!unit.Enter()) return;
            unit.playAction(null, "ACTION_SHOW_UP_BOSS", true, unit.getTimeForType(eTimmingType.eSummon), 0, killPreviousActions: true);
            unit.ShowFirstFrame();
            unit.playAction(null, unit.getIdleActionName(), false, unit.getTimeForType(eTimmingType.eIdle), 100, onlyIfNothingIsPlayed: true);
            unit.LifeBarVisible = false;
        }

        /// <summary>The unit leaves the battle, or fails to.</summary>
        public void escape(bool success)
        {
            if (!unit.Enter()) return;
            unit.playAction(null, success ? "ACTION_ESCAPE" : "ACTION_ESCAPE_FAIL", false,
                unit.getTimeForType(eTimmingType.eSummon), 0, killPreviousActions: true);
            unit.ShowFirstFrame();
            if (success)
            {
                unit.Anim?.changeToGhost();
                unit.Anim?.showModel(Scene.TIMER_TO_ESCAPE_RAIDS, -1, 0, 0);
            }
            else unit.generateFailedEscapeText();
            unit.LifeBarVisible = false;
        }

        public void victory()
        {
            if (unit.Enter()) unit.playAction(null, "ACTION_VICTORY", false, 1, 0, killPreviousActions: true);
        }

        /// <summary>Fades a dead unit away.</summary>
        public void disappear() => unit.Appearance = new DisappearAnimation(unit);

        public void setDeathAction(string actionName) => unit.DeathActionName = actionName;

        /// <summary>Else the model would stand for one frame as it was before.</summary>
        private void ShowFirstFrame()
        {
            var controller = unit.Model == null ? null : unit.Model.Get<AEEventsController>();
            if (controller == null) return;
            controller.FixedStep();
            controller.LateStep();
        }

        private bool Enter()
        {
            if (unit.IsDead) return false;
            return unit.IsPlayingAction = true;
        }
    }

    private static void PlayIdle(Creature unit, float offset, bool killPrevious) =>
        unit.playAction(null, unit.getIdleActionName(), false, unit.getTimeForType(eTimmingType.eIdle), offset, killPrevious);
}
