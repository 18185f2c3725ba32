using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The chosen spell is cast.</summary>
public sealed partial class Scene
{
    private bool PerformAction()
    {
        if (IsAvatarSpellSelected) return Stop(E_LAUNCH_AVATAR_SPELL);
        course.mCreatureSort.resetTurnTime(course.mNextAttacker!);
        if (course.mNextAttacker!.getActiveSpellAt(course.mNextSpellIdx)?.containsAttack() != true) return Stop(E_LAUNCH_SPELL);
        course.Triggers.Clear();
        course.Triggers.Enqueue(new TTrigger(course.mNextAttacker, course.mNextTarget, Spell.eLaunchCondition.BEFORE_ATTACK_INGREDIENT));
        course.AfterTriggers = E_LAUNCH_SPELL;
        return Stop(E_PERFORM_PASSIVE_TRIGGER);
    }

    private bool LaunchSpell()
    {
        var attacker = course.mNextAttacker!;
        if (!attacker.IsBoss) attacker.LifeBarVisible = false;
        var spell = attacker.getActiveSpellAt(course.mNextSpellIdx);
        spell?.enqueue(attacker, course.mNextTarget == null ? null : course.mNextTarget.Owner);
        if (spell is not null && course.mNextSpellIdx > 0) View?.ShowCast(attacker, spell);
        if (course.mNextSpellIdx == 0) OnCreatureLaunchedFirstSpell(attacker);
        else OnCreatureLaunchedNonFirstSpell(attacker, course.mNextSpellIdx);
        CountTurn();
        if (attacker.IsEnemy)
        {
            EnemyTurnsTaken++;
            BattleFunnelManager.Instance.EnemyTurnsTaken++;
        }
        else
        {
            PlayerTurnsTaken++;
            BattleFunnelManager.Instance.PlayerTurnsTaken++;
        }
        return Go(attacker.IsEnemy ? E_WAIT_ENEMY_SPELLS_END : E_WAIT_ALLY_SPELLS_END);
    }

    private bool LaunchAvatarSpell()
    {
        if (AllyAvatar == null) return false;
        Cast(AllyAvatar);
        return Go(E_WAIT_AVATAR_ALLY_SPELLS_END);
    }

    private bool WaitAvatarAllySpellsEnd()
    {
        resetToCreatureSpell(eSelectedSpell.E_SPELL_0);
        return __launchAfterAttackPassives(E_BATTLE_EVENTS_START);
    }

    /// <summary>Triggers that nobody answers cost no time.</summary>
    private bool PerformPassiveTrigger()
    {
        while (course.Triggers.TryDequeue(out var trigger))
        {
            __launchPassiveSpells(trigger.launchCondition, trigger.launcher, trigger.target);
            if (!IsQuiet) return Stop(E_WAIT_PASSIVE_TRIGGER);
        }
        return Stop(course.AfterTriggers);
    }

    /// <summary>A boss gets a little closer to its turn with each turn of the player.</summary>
    private bool FinishAllyAttack()
    {
        mTurnsTakenSinceLastRaidUpdate++;
        if (GetBossCreature() is var boss && boss != null && !boss.IsDead) incCreatureSpeedPercentage(boss, boss.TurnBarBoost);
        return Go(E_STABILIZE);
    }
}
