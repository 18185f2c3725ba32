using static Stonewake.Game.Battle.Units.CharacterActions;

namespace Stonewake.Game.Battle.Units;

/// <summary>What all preparations have in common: each target is tested, and what comes of it waits for the hits of the launcher's action.</summary>
internal static class Preparation
{
    extension(CharacterActions launcher)
    {
        /// <summary>False if there is nobody to prepare for.</summary>
        public bool Prepare(
            List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers,
            Func<Creature, IReceiver> effect, bool resistible = true, bool onDead = false)
        {
            if (spell is null || targets is null || !launcher.KeepTargets(targets, onDead ? static target => target.IsDead : static target => !target.IsDead))
                return false;
            foreach (var target in launcher.mTargets)
                if (launcher.Resolve(target, spell, receivers, resistible, bossesResist: false) == ECastResult.CAN_CAST)
                    receivers.Add(launcher, effect(target));
            return true;
        }

        public ECastResult PrepareOne(
            Creature target, ISpellIngredient spell, ReceiverQueue receivers, Func<IReceiver?> effect, bool resistible = true, bool bossesResist = false)
        {
            var result = launcher.Resolve(target, spell, receivers, resistible, bossesResist);
            if (result == ECastResult.CAN_CAST && effect() is { } receiver) receivers.Add(launcher, receiver);
            return result;
        }

        /// <summary>What stops the effect is queued in its place.</summary>
        private ECastResult Resolve(Creature target, ISpellIngredient spell, ReceiverQueue receivers, bool resistible, bool bossesResist)
        {
            var result = target.IsBoss && CharacterActions.IsResistedByBoss(spell.Type)
                ? ECastResult.RESISTED
                : CharacterActions.__canCast(launcher, target, spell, resistible);
            if (result == ECastResult.CAN_CAST && bossesResist && target.IsBoss) result = ECastResult.RESISTED;
            if (result == ECastResult.DIVINE_SHIELD) receivers.Add(launcher, new ReceiverDivineShielded(launcher, target));
            if (result == ECastResult.RESISTED) receivers.Add(launcher, new ReceiverResisted(launcher, target));
            return result;
        }

        /// <summary>The effect as it will be for this target.</summary>
        public ISpellIngredient UpdatedCopy(ISpellIngredient spell, Creature target)
        {
            var copy = spell.clone();
            copy.UpdateValues(launcher, target);
            return copy;
        }

        /// <summary>An effect that lands on the unit whose turn it is doesn't lose that turn; only a curse does.</summary>
        public ISpellIngredient LastingCopy(ISpellIngredient spell, Creature target)
        {
            var copy = launcher.UpdatedCopy(spell, target);
            copy.CanSubstractOnThisTurn = !TurnTicks.IsActing(target)
                || copy.Type == ISpellIngredient.eType.E_CURSE || target == launcher && copy.IsWillPassive;
            return copy;
        }
    }
}
