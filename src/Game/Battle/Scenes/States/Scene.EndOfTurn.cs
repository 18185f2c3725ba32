using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Effects of the turn run out, and what answers them.</summary>
public sealed partial class Scene
{
    private CreatureSpell? mCreatureMeditationSpell;

    /// <summary>Turns in which a creature of the side cast a spell.</summary>
    public int PlayerTurnsTaken { get; private set; }
    public int EnemyTurnsTaken { get; private set; }
    public int TurnsTaken => PlayerTurnsTaken + EnemyTurnsTaken;

    private bool Stabilize()
    {
        __lifebarsVisible(true, damagePointsAffected: false);
        __updateCreatureStatusIngredients();
        __removeObsoleteSpells();
        return __launchAfterAttackPassives(E_BEFORE_END_OF_TURN);
    }

    private bool BeforeEndOfTurn()
    {
        __launchPassiveSpells(Spell.eLaunchCondition.BEFORE_TURN_ENDS, course.mNextAttacker, course.mNextTarget);
        return Go(E_BEFORE_WAIT_END_OF_TURN_TRIGGERS);
    }

    /// <summary>With luck, and the right runes, a cast shortens the cooldowns.</summary>
    private bool Meditate()
    {
        var luck = World.Current.Random.Value;
        if (course.mNextAttacker == null || course.mNextAttacker.IsDead || course.mNextSpellIdx < 0
            || luck >= course.mNextAttacker.getTotalReduceCooldownStat() || mCreatureMeditationSpell is null)
            return Stop(E_END_OF_TURN);
        mCreatureMeditationSpell.enqueue(course.mNextAttacker, course.mNextAttacker.Owner);
        return Stop(E_MEDITATION);
    }

    private bool EndOfTurn()
    {
        course.mCreaturesKilledThisTurn.Clear();
        UpdateSendRaidUpdate(force: false);
        if (!IsAtRest(course.mNextAttacker)) return false;
        __lifebarsVisible(true, damagePointsAffected: false);
        __updateCreatureStatusIngredients();
        __removeObsoleteSpells();
        if (mEnemiesMgr.Units.Exists(static unit => unit.IsNecroed) || mAlliesMgr.Units.Exists(static unit => unit.IsNecroed))
            foreach (var unit in Everybody.ToArray())
                if (unit.IsNecroed && !IsHealingOver && changeTeam(unit)) RaiseForTheOthers(unit);
        if (course.mNextAttacker != null)
        {
            course.mNextAttacker.updateSpells();
            course.mNextAttacker.setAttackFirst(false);
            course.mCreatureSort.endOfTurn(course.mNextAttacker);
        }
        CurrentState = E_END_OF_TURN_ANIMATIONS;
        return true;
    }

    private static void RaiseForTheOthers(Creature unit)
    {
        unit.markNecro(false);
        unit.prepareToRevive(checkBlockRevive: false);
        unit.revive(unit.TotalLife, animation: true);
        if (unit.Model != null && unit.Model.Get<AESceneEffectsController>().Exists(out var looks))
            looks.AddSceneEffect(Presentation.Constants.TimeLine.EFFECT_NAME_EVIL, new AESceneEffectsController.AESceneEffectConfig());
    }

    private bool ClearTurnInfo()
    {
        course.mCreaturesKilledThisTurn.Clear();
        course.mNextAttacker = course.mNextTarget = null;
        mCanUpdateCooldownSpells = true;
        Selected = eSelectedSpell.E_SPELL_0;
        CurrentState = E_BATTLE_EVENTS_START;
        return true;
    }
}
