/*
 * Turns one attack into queued receivers and picks the animation that shows it. `Prepare` filters
 * the targets, rolls the critical hits, works out misses and element counters, and adds one
 * receiver per target without changing any life itself; `Play` filters the targets again and
 * starts the action. Both refill `attacker.mTargets`, so the list passed in must be another one:
 * `KeepTargets` clears the working list before it reads its argument.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;
using SingleElement = Stonewake.Game.Creatures.CreatureConfigurationsManager.SingleElement;

namespace Stonewake.Game.Battle.Units;

/// <summary>Decides for each target of an attack how much it carries, whether it is critical and whether it misses.</summary>
internal static class AttackPreparation
{
    public static bool Prepare(
        Creature attacker, ISpellIngredient spell, List<Creature>? targets, ref bool critical,
        bool miss, float ignoreDefense, ReceiverQueue receivers, bool calculateCritical)
    {
        // Counts as success although nothing is queued, and `critical` keeps the caller's value
        // because it is reset only further down.
        if (targets is null || attacker.Anim is null) return true;
        // The working list is refilled before the frozen test, so a frozen attacker has new
        // `mTargets` even though the answer is false.
        if (!attacker.KeepTargets(targets, IsStanding) || attacker.isFrozen()) return false;
        critical = false;
        // An attack without an amount queues nothing and sends no messages, yet still answers true
        // with `critical` cleared.
        if (spell.Amount <= 0) return true;

        var landed = false;
        // Nothing called in this loop may refill the attacker's `mTargets`, or the enumeration
        // throws.
        foreach (var target in attacker.mTargets)
        {
            var isCritical = calculateCritical && RollCritical(attacker, target, spell, receivers);
            // `&&` binds tighter than `||`: a miss passed in holds for all targets, and blocking
            // dodges does not lift it.
            var misses = miss || target.hasDodge() && !attacker.hasBlockDodge();
            var counter = ElementCounter(attacker, target);
            // One critical roll is enough for the whole attack, even if that target dodges or is
            // shielded.
            critical |= isCritical;
            landed |= !misses;
            // The shield takes the place of the attack whether or not it would have missed.
            // Otherwise an amount of 200 with a counter of 1.5 is queued as 300, and as 0 on a
            // miss.
            receivers.Add(attacker, target.hasDivineShield()
                ? new ReceiverDivineShielded(attacker, target)
                : new ReceiverAttack(target, spell, isCritical, misses ? 0 : spell.Amount * counter, misses, ignoreDefense, attacker, counter));
        }
        // A shielded target counts as landed unless the attack misses it; if all targets are
        // missed, no message goes out, not even for a critical roll.
        if (landed && Scene.Current is { } scene)
        {
            scene.AddBattleMessage(eLaunchCondition.AFTER_ATTACK, attacker, scene.GetThisTurnTargetCreature());
            if (critical) scene.AddBattleMessage(eLaunchCondition.AFTER_ATTACK_IS_CRITICAL, attacker, scene.GetThisTurnTargetCreature());
        }
        return true;
    }

    public static string Play(Creature attacker, List<Creature>? targets, string? animation, bool critical, bool execute)
    {
        if (targets is null || attacker.Anim is null) return "";
        // The answer is ignored on purpose of the flow below: with nobody left the action is still
        // chosen and played, with an empty target list.
        attacker.KeepTargets(targets, IsStanding);
        var action = !string.IsNullOrEmpty(animation) && attacker.HasAction(animation) ? animation
            : attacker.IsBoss && attacker.HasAction("ACTION_ATTACK_BOSS") ? "ACTION_ATTACK_BOSS"
            : "ACTION_ATTACK";
        // Asking only for the name leaves `IsPlayingAction` alone, but `mTargets` has been
        // refilled by then.
        if (!execute) return action;
        attacker.IsPlayingAction = true;
        attacker.playAction(
            attacker.mTargets, action, critical && ShowsCriticals,
            attacker.getTimeForType(CharacterActions.eTimmingType.eAttack), 0, killPreviousActions: true);
        return action;
    }

    private static bool IsStanding(Creature target) => target.Anim is not null && !target.IsDead;

    /// <summary>The close-up of critical hits is only for the slowest speed and for waves without a boss of their own.</summary>
    private static bool ShowsCriticals =>
        PersistenceManager.Instance.SpeedSelected == 1 && Scene.Current is not { IsBossWave: true, IsSpecialDungeon: false };

    /// <summary>
    /// Elemental attack and elemental defense cancel each other to 1; the table of elements is
    /// consulted only when neither is present.
    /// </summary>
    private static float ElementCounter(Creature attacker, Creature target) => (attacker.hasElementalAttack(), target.hasElementalDefense()) switch
    {
        (true, true) => 1,
        (true, false) => SingleElement.HighestCounter,
        (false, true) => SingleElement.LowestCounter,
        _ => attacker.Element == "" ? 1 : SingleElement.getCounter(attacker, target)
    };

    private static bool RollCritical(Creature attacker, Creature target, ISpellIngredient spell, ReceiverQueue receivers)
    {
        // The chance is in percent points, while queued changes are fractions: 20 - 5 + 100 * 0.1
        // gives 25. It is not clamped, and the comparison below is strict.
        var chance = attacker.getTotalCriticalChance(spell) - target.getReceiveChanceCriticalDamage() + 100 * GetAmountIncCritChance(receivers, attacker);
        return RandomCombatGenerator.Range(0, 1) * 100 < chance;
    }

    /// <summary>Changes of the critical chance that an earlier effect of the same cast has ready count already.</summary>
    internal static float GetAmountIncCritChance(ReceiverQueue receivers, Creature attacker)
    {
        var sum = 0f;
        // Increases and decreases are both added with the sign they carry, so a decrease lowers
        // the sum only through a negative amount. Receivers of other casters do not count.
        foreach (var receiver in receivers.Of(attacker))
            if (receiver is ReceiverBuffDebuff { Ingredient: { Type: eType.E_INCREASE_CRITICAL_CHANCE or eType.E_DECREASE_CRITICAL_CHANCE } change })
                sum += change.Amount;
        return sum;
    }
}
