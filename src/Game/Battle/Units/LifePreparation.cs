namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that change lives at once. The amount is worked out for each target.</summary>
public static class LifePreparation
{
    extension(CharacterActions launcher)
    {
        public bool prepareCastHeal(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverHeal(launcher, target, launcher.UpdatedCopy(spell!, target)));

        public bool prepareCastRevive(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, onDead: true, effect: target =>
            {
                target.prepareToRevive(checkBlockRevive: true);
                return new ReceiverRevive(launcher, target, RevivingCopy(launcher, spell!, target));
            });

        public bool prepareCastZombieCall(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            Scene.Current is not { IsHealingOver: true } && launcher.Prepare(targets, spell, receivers, onDead: true, effect: target =>
            {
                target.prepareToRevive(checkBlockRevive: false);
                return new ReceiverZombieCall(launcher, target, RevivingCopy(launcher, spell!, target));
            });

        /// <summary>Takes a share of the target's life, but never below the second amount.</summary>
        public bool prepareCastSacrifice(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverSacrifice(
                launcher, target, WithAmount(spell!, Math.Max(spell!.SecAmount, target.Life - target.TotalLife * spell.Amount) - target.Life)));

        public bool prepareCastLifeStealInstant(List<Creature>? targets, ISpellIngredient? spell, string action, ReceiverQueue receivers) =>
            launcher is Creature
                && launcher.Prepare(targets, spell, receivers,
                    target => new ReceiverLifeStealInstant(launcher, target, launcher.UpdatedCopy(spell!, target), action));

        /// <summary>Always false, so that the attack that is copied stays the one that plays.</summary>
        public bool prepareCastDamageCopy(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers)
        {
            launcher.Prepare(targets, spell, receivers, target => new ReceiverDamageCopy(target, spell!.clone(), launcher));
            return false;
        }

        /// <summary>Kills whoever lives. Buffs go first, so that none of them saves the target.</summary>
        public bool prepareCastDeath(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers)
        {
            if (launcher.Anim is null || !launcher.KeepTargets(targets, static target => target.Anim is not null && !target.IsDead)) return false;
            foreach (var target in launcher.mTargets)
            {
                receivers.Add(launcher, new ReceiverPurge(launcher, target, spell, false));
                if (spell is SpellIngredientAttackDeathtouch { BlockRevive: { } block })
                    receivers.Add(launcher, new ReceiverBuffDebuff(launcher, target, block, "ACTION_RECEIVE_BLOCK", false, false));
                receivers.Add(launcher, new ReceiverDeath(launcher, target));
            }
            return true;
        }

        /// <summary>Sets each target to a share of its life. Bosses are left out.</summary>
        public bool prepareCastMatchHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets?.FindAll(static target => !target.IsBoss), spell, receivers, resistible: false, effect: target =>
                new ReceiverMatchHP(launcher, target, WithAmount(spell!, Math.Max(target.TotalLife * spell!.Amount, 1) - target.Life)));

        /// <summary>Everybody gets the best share of life among them. Bosses neither give nor take.</summary>
        public bool prepareCastDuplicateHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers)
        {
            if (!Gather(launcher, targets, spell)) return false;
            var best = Shares(launcher).DefaultIfEmpty().Max();
            return Level(launcher, spell!, receivers, best, least: 1);
        }

        /// <summary>Everybody gets the average share of life.</summary>
        public bool prepareCastBalanceHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers)
        {
            if (!Gather(launcher, targets, spell)) return false;
            var mean = Shares(launcher).DefaultIfEmpty().Average();
            return Level(launcher, spell!, receivers, mean, least: 0);
        }

        /// <summary>Launcher and target trade their shares of life.</summary>
        public bool prepareCastExchangeHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers)
        {
            if (spell is null || launcher is not Creature unit || !launcher.KeepTargets(targets, static target => !target.IsDead)
                || launcher.mTargets.Count != 1) return false;
            var target = launcher.mTargets[0];
            var (own, other) = (unit.Life / unit.TotalLife, target.Life / target.TotalLife);
            launcher.PrepareOne(target, spell, receivers, resistible: false, bossesResist: true, effect: () =>
            {
                if (unit.hasAvoidLifeChange() || target.hasAvoidLifeChange()) return null;
                receivers.Add(launcher, new ReceiverMatchHP(launcher, unit, WithAmount(spell, other * unit.TotalLife - unit.Life)));
                return new ReceiverMatchHP(launcher, target, WithAmount(spell, own * target.TotalLife - target.Life));
            });
            return true;
        }
    }

    private static ISpellIngredient WithAmount(ISpellIngredient spell, float amount)
    {
        var copy = spell.clone();
        copy.Amount = amount;
        return copy;
    }

    private static ISpellIngredient RevivingCopy(CharacterActions launcher, ISpellIngredient spell, Creature target)
    {
        var copy = WithAmount(spell, spell.Amount + spell.Percentage * target.TotalLife);
        copy.UpdateValues(launcher, target);
        return copy;
    }

    /// <summary>The living targets, and the launcher once if it is a creature.</summary>
    private static bool Gather(CharacterActions launcher, List<Creature>? targets, ISpellIngredient? spell)
    {
        if (spell is null || targets is null || !launcher.KeepTargets(targets, static target => !target.IsDead)) return false;
        if (launcher is Creature unit && !launcher.mTargets.Contains(unit)) launcher.mTargets.Add(unit);
        return true;
    }

    private static IEnumerable<float> Shares(CharacterActions launcher) =>
        launcher.mTargets.Where(target => !target.IsBoss || target == launcher).Select(static target => target.Life / target.TotalLife);

    private static bool Level(CharacterActions launcher, ISpellIngredient spell, ReceiverQueue receivers, float share, float least)
    {
        var reached = false;
        foreach (var target in launcher.mTargets)
        {
            var change = share * target.TotalLife - target.Life;
            if (Math.Abs(change) < least) continue;
            launcher.PrepareOne(target, spell, receivers,
                () => new ReceiverMatchHP(launcher, target, WithAmount(spell, change)), resistible: false, bossesResist: true);
            reached = true;
        }
        return reached;
    }
}
