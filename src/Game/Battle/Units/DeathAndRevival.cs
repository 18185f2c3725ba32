using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Units.CharacterActions;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>How a unit dies and comes back.</summary>
public static class DeathAndRevival
{
    private const float FadeIn = 0.5f;

    extension(Creature unit)
    {
        public bool hasAvoidDeath() => unit.hasIngredient(eType.E_AVOID_DEATH, true);
        public bool hasPhoenixSoul() => unit.hasIngredient(eType.E_PHOENIX_SOUL, true);
        public float getPhoenixSoulReviveHP() => unit.Effects.Amounts(eType.E_PHOENIX_SOUL) + unit.AuraAmount(eType.E_PHOENIX_SOUL);

        /// <summary>A life of 0 is noticed here, once a frame: what saves the unit may still come with the same hit.</summary>
        internal void CheckDeath()
        {
            // A heal alone has brought it back.
            if (unit.Life > 0 && unit.DeadState == EDeadState.E_IN_TRANSITION) unit.DeadState = EDeadState.E_DIRTY;
            if (unit.Life > 0 || unit.IsDead) return;
            if (unit.DeadState == EDeadState.E_IN_TRANSITION)
            {
                // Who should have revived the unit was stopped before its spell landed. It has not fallen again.
                if (!CharacterHitManager.Instance.isUpdating()) unit.MarkDead();
                return;
            }
            if (unit.hasIngredient(eType.E_SALVATION, true))
            {
                unit.setLife(1);
                unit.ExecuteSalvation();
            }
            else if (unit.hasAvoidDeath()) unit.setLife(1);
            else unit.Fall();
        }

        /// <summary>Dies, and the battle hears of it.</summary>
        internal void Fall()
        {
            unit.die();
            Scene.Current?.onCreatureKilled(unit);
            if (!unit.IsEnemy || unit.IsCreatureSummonedAfterStart) return;
            Scene.Current?.addDeadEnemy(unit.FirstSku ?? unit.CreatureSku);
            Scene.Current?.LeaveGood(unit);
        }

        /// <summary>The saved unit may become a hero for some turns.</summary>
        public void ExecuteSalvation()
        {
            if (unit.Effects.First(eType.E_SALVATION) is not { } salvation) return;
            unit.Effects.Remove(salvation);
            if ((int)salvation.SecAmount >= 1 && !unit.hasBlockBuff()) unit.feedback(unit.BecomeHeroic((int)salvation.SecAmount));
        }

        public void die()
        {
            if (unit.IsDead) return;
            unit.Anim?.GoHome();
            unit.StopActions();
            unit.setPolymorph(null);
            unit.Anim?.TurnFXsOff();
            unit.MarkDead();
            unit.removeSpellAbilitiesWhenDie();
            unit.disableCounterArrow();
            unit.LifeBarVisible = false;
            if (unit.IsEnemy && Scene.Current is null) return;
            if (Looks(unit).Exists(out var looks)) looks.StopParticles();
            PlayDeath(unit);

            foreach (var look in unit.Effects.ToArray())
            {
                if (look.Type is not (eType.E_FROST or eType.E_STONE or eType.E_INVISIBILITY)) continue;
                unit.playAction(null, ActiveEffects.FinishAction(look.Type)!, false, 1, 0);
                unit.Effects.Remove(look);
            }
            if (unit.hasPhoenixSoul() && !unit.hasBlockRevive())
            {
                var share = Math.Clamp(unit.getPhoenixSoulReviveHP(), 0, 1);
                unit.prepareToRevive(checkBlockRevive: true);
                unit.revive(share * unit.TotalLife, null, animation: true);
            }
            else if (!unit.IsBoss && unit.hasBlockRevive()) ShowBlockedRevival(unit);
            unit.updatePermanentIngredients(true);
        }

        /// <summary>Some effects matter to the dead.</summary>
        public void removeSpellAbilitiesWhenDie()
        {
            unit.removeAllParticleSpells();
            unit.Effects.RemoveAll(static effect => effect.Type is not (eType.E_BLOCK_REVIVE
                or eType.E_PHOENIX_SOUL or eType.E_STONE or eType.E_FROST or eType.E_INVISIBILITY));
        }

        /// <summary>Opens the way for <see cref="revive"/>.</summary>
        public void prepareToRevive(bool checkBlockRevive)
        {
            if (!unit.IsDead || checkBlockRevive && unit.hasBlockRevive()) return;
            unit.MarkReviving();
            unit.Reappear();
            unit.removeSpellAbilities();
        }

        /// <summary>Whoever has faded, or is about to, is seen again. A hidden model would play nothing, and the battle would wait for it for ever.</summary>
        internal void Reappear()
        {
            if (unit.Appearance is DisappearAnimation fading && fading.update(float.MaxValue)) unit.Appearance = null;
            if (unit.Model == null || unit.Model.ActiveSelf) return;
            unit.Model.SetActive(true);
            unit.Anim?.showModel(FadeIn, 0, 1, 0);
        }

        /// <summary>Gives life back. Only a unit that was prepared stops being dead.</summary>
        public void revive(float life, string? action = null, bool animation = false)
        {
            unit.DeadState = EDeadState.E_DIRTY;
            unit.LifePoints.addLife(life * (Scene.Current?.HealingLeft ?? 1));
            if (Looks(unit).Exists(out var looks)) looks.ResumeParticles();
            if (!animation) return;
            unit.IsPlayingAction = true;
            unit.playAction(null, action ?? "ACTION_REVIVE", false, unit.getTimeForType(eTimmingType.eCastSpell), 0, killPreviousActions: true);
            unit.Appearance = new ReviveAnimation(unit);
        }
    }

    /// <summary>None when nobody watches.</summary>
    private static AESceneEffectsController? Looks(Creature unit) =>
        unit.Model == null || Scene.Current is { IsUnwatched: true } ? null : unit.Model.Get<AESceneEffectsController>();

    private static void ShowBlockedRevival(Creature unit)
    {
        var mark = World.Current.Assets.Load<ObjectTemplate>("Particles/2D/ReviveBlocked");
        if (mark == null || unit.Model == null) return;
        var place = unit.Model.Node.Parent == null ? unit.Model.Node : unit.Model.Node.Parent;
        mark.Create(place).Node.LocalScale = place.LocalScale;
    }

    private static void PlayDeath(Creature unit)
    {
        unit.IsPlayingAction = true;
        var (action, speed) = (unit.IsBoss ? unit.DeathActionName : null, unit.getTimeForType(eTimmingType.eDie));
        if (action is null && unit.IsBoss && unit.HasAction("ACTION_DIE_BOSS")) (action, speed) = ("ACTION_DIE_BOSS", 1);
        unit.playAction(null, action ?? "ACTION_DIE", false, speed, 0, killPreviousActions: true);
    }
}
