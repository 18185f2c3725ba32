using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Spells.Spell.eLaunchCondition;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Lets passive spells and auras answer what has happened, one after the other.</summary>
public sealed partial class Scene
{
    private readonly record struct TTrigger(Creature? launcher, Creature? target, eLaunchCondition launchCondition);

    /// <summary>Asked only when the attacker has struck, and in this order.</summary>
    private static readonly eLaunchCondition[] AnswersToAttacks =
    [
        AFTER_ATTACK, AFTER_ATTACK_IS_CRITICAL, AFTER_ATTACK_IS_RECEIVED_CRITICAL, AFTER_ATTACK_IS_RECEIVED
    ];

    private static readonly eLaunchCondition[] AnswersToSpells =
    [
        SELF_USED_FIRST_SPELL, SELF_USED_THIRD_SPELL, ALLY_USED_FIRST_SPELL, ENEMY_USED_SECOND_OR_THIRD_SPELL,
        SELF_RESISTED_DEBUFF, ALLY_RESISTED_DEBUFF, ENEMY_RESISTED_DEBUFF, SELF_RECEIVED_DEBUFF, ALLY_RECEIVED_DEBUFF, ENEMY_RECEIVED_DEBUFF,
        SELF_DODGED, BOMB_EXPLODED, ELECTRIC_FIELD_EXPLODED
    ];

    private void __launchPassiveSpells(eLaunchCondition condition, Creature? launcher, Creature? target)
    {
        if (launcher == null || launcher.isFrozen()) return;
        var thing = target == null ? null : target.Owner;
        foreach (var spell in Answers(launcher, condition, target))
        {
            spell.enqueue(launcher, thing);
            View?.ShowCast(launcher, spell);
        }
        SceneAurasManager.Instance.ExecuteAuras(condition, launcher, thing);
    }

    /// <summary>Mostly nobody has one.</summary>
    private static CreaturePassiveSpell[] Answers(Creature unit, eLaunchCondition condition, Creature? other)
    {
        CreaturePassiveSpell[] answers = [];
        for (var i = 0; i < unit.PassiveSpells.Count; i++)
            if (unit.canUsePassiveSpellAt(i) && unit.PassiveSpells[i].IsExecutable(condition, unit, other)) answers = [.. answers, unit.PassiveSpells[i]];
        return answers;
    }

    /// <summary>Turns what has happened into triggers; the next state waits until they are through.</summary>
    private bool __launchAfterAttackPassives(eGameState next)
    {
        // Whoever has lost his last life in this frame falls before others are asked what they do about it.
        foreach (var unit in mEnemiesMgr.Units) unit.CheckDeath();
        foreach (var unit in mAlliesMgr.Units) unit.CheckDeath();
        course.Triggers.Clear();
        if (course.mNextSpellIdx >= 0 && course.mNextAttacker != null)
        {
            course.mNextAttacker.getActiveSpellAt(course.mNextSpellIdx)?.Executing = false;
            if (CharacterHitManager.Instance.wasLaunched(ISpellIngredient.eType.E_ATTACK, course.mNextAttacker)) Collect(AnswersToAttacks);
        }
        if (course.mNextSpellIdx >= 0) Collect(AnswersToSpells);
        ClearBattleMessages();
        __launchOnCreatureKilledPassives();
        if (course.mCreaturesKilledThisTurn.Count > 0 && course.mNextAttacker != null
            && course.mCreaturesKilledThisTurn.Exists(dead => dead.IsEnemy != course.mNextAttacker.IsEnemy))
            course.Triggers.Enqueue(new TTrigger(course.mNextAttacker, course.mNextTarget, AFTER_ATTACK_KILLED_CREATURE));
        if (course.Triggers.Count == 0) return Go(next);
        course.AfterTriggers = next;
        return Stop(eGameState.E_PERFORM_PASSIVE_TRIGGER);
    }

    private void Collect(eLaunchCondition[] conditions)
    {
        foreach (var condition in conditions)
            if (course.mMessages[(int)condition] is { } messages)
                foreach (var message in messages) course.Triggers.Enqueue(new TTrigger(message.launcher, message.target, condition));
    }

    private void __launchOnCreatureKilledPassives()
    {
        foreach (var dead in course.mCreaturesKilledThisTurn.ToArray())
        {
            foreach (var spell in Answers(dead, SELF_DIES, null))
                CharacterHitManager.Instance.addPending(spell, dead, null, reset: false, markAsExecuting: false);
            SceneAurasManager.Instance.ExecuteAuras(SELF_DIES, dead, null);
            foreach (var friend in Units(dead.IsEnemy).ToArray())
                if (friend != dead && !friend.IsDead) __launchPassiveSpells(AFTER_ALLY_IS_KILLED, friend, dead);
        }
    }

    /// <summary>What helps the own side comes first.</summary>
    private void __launchBeginningOfWavePassives()
    {
        Creature[] units = [.. mAlliesMgr.Units, .. mEnemiesMgr.Units];
        foreach (var helpful in (ReadOnlySpan<bool>)[true, false])
            foreach (var unit in units)
                foreach (var spell in Answers(unit, BEGINNING_OF_WAVE, null))
                    if (helpful == spell.SpellIngredients is [{ Team: ISpellIngredient.eTeam.E_MINE }, ..]) LaunchOrQueue(spell, unit, null);
        foreach (var unit in units) SceneAurasManager.Instance.ExecuteAuras(BEGINNING_OF_WAVE, unit, null);
    }

    /// <summary>Runes of will protect from harmful effects for some turns.</summary>
    private static void __launchWillSpell(Creature unit)
    {
        var turns = (int)unit.getTotalImmuneAllStat();
        if (turns <= 0
            || SpellManager.Instance.getCreatureSpell(GlobalConstants.SPELL_WILL_SKU)
                ?.ReadyFor(FormattableString.Invariant($"willPassive:true,turns:{turns}"), 0) is not { } spell) return;
        spell.FromAura(true);
        LaunchOrQueue(spell, unit, unit.Owner);
    }

    private void __launchWillSpells()
    {
        foreach (var unit in mAlliesMgr.Units) __launchWillSpell(unit);
        foreach (var unit in mEnemiesMgr.Units) __launchWillSpell(unit);
    }

    private void __launchRemoveAuras()
    {
        foreach (var unit in mAlliesMgr.Units) CastRemoveAuras(unit);
        foreach (var unit in mEnemiesMgr.Units)
        {
            __launchWillSpell(unit);
            CastRemoveAuras(unit);
        }
    }

    private static void CastRemoveAuras(Creature unit)
    {
        if (!unit.MustCastRemoveAuras) return;
        unit.CastRemoveAuras();
        unit.MustCastRemoveAuras = false;
    }

    /// <summary>A running sequence must not be cut off.</summary>
    private static void LaunchOrQueue(Spell spell, Creature launcher, SceneObject? target)
    {
        var hits = CharacterHitManager.Instance;
        var running = hits.isUpdating();
        hits.addPending(spell, launcher, target, reset: !running, markAsExecuting: !running);
    }

    private void __updateCreatureStatusIngredients()
    {
        foreach (var unit in mAlliesMgr.Units) Update(unit);
        foreach (var unit in mEnemiesMgr.Units) Update(unit);

        static void Update(Creature unit)
        {
            unit.checkIngredientsSpecialCases();
            unit.updatePermanentIngredients(true);
        }
    }

    private void __removeObsoleteSpells()
    {
        foreach (var unit in mEnemiesMgr.Units) unit.removeObsoleteSpells();
        foreach (var unit in mAlliesMgr.Units) unit.removeObsoleteSpells();
    }

    /// <summary>A charmed unit needs somebody else to attack. What answers the begin of a turn may have killed the unit.</summary>
    private bool CanCreatureAttack(Creature unit)
    {
        if (unit.IsDead || unit.isFrozen()) return false;
        return unit.CharmTarget() == null || Units(!unit.IsEnemy).Exists(other => !other.IsDead && !unit.IsCharmedByCreature(other));
    }
}
