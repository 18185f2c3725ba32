using System.Globalization;
using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The next wave, another try, and the end.</summary>
public sealed partial class Scene
{
    private const float PickupHeight = 0.6f;

    private bool mCurrentWaveFromRestart, mIsCurrentWaveBossWave;
    private ICreatureReward? lyingGood;

    /// <summary>Where the game goes after the battle, with the ids of the creatures that fought.</summary>
    public readonly record struct TEnd(bool Victory, ManagerGameFlow.eGameState Next, string Parameter);

    /// <summary>The battle is over and its last picture shown.</summary>
    public event Action<TEnd>? Ended;

    /// <summary>Runs while the player may be proud of being fast.</summary>
    public BattleTimer Timer { get; } = new();

    public bool HasTimer => Mode.HasTimer && !TutorialManager.Instance.IsTeaching;

    public bool IsWaveFinished() => !mEnemiesMgr.AreAlive || course.HasBeastFallen || TargetIsDefeatBoss && GetBossCreature() is var boss && boss != null && boss.IsDead;

    /// <summary>A battle event brings the next wave.</summary>
    public void prepareToNextWave() => course.mForcedNextGameState = eGameState.E_NEXT_WAVE_ANIMS;

    private void __commonWaveStartActions()
    {
        if (shake != null) shake.Owner.DestroyNow();
        mCanUpdateCooldownSpells = true;
        setTimeForCharacterActions(actionSpeed);
        var wave = (CurrentSceneConfig?.Wave ?? 0).ToString(CultureInfo.InvariantCulture);
        resetBattleEvents("wave" + wave);
        foreach (var unit in Everybody)
        {
            if (!unit.IsDead) unit.TotalLife = unit.InitialTotalLife;
            if (unit.HeroicRank > 0 && unit.getAura() is { } aura) SceneAurasManager.Instance.RegisterAura(aura, unit);
        }
        SceneAurasManager.Instance.NextWave(Allies, Enemies);
        View?.onMusicEvent("changeWave", wave);
        LoadAutofocusTargets();
    }

    private void nextWave(int wave)
    {
        var afterBoss = mIsCurrentWaveBossWave;
        var recovery = CurrentSceneConfig!.LifeIncrementAfterWaveEnds;
        course.mCreatureSort.clearEnemies();
        // The turn that had just been given out is not played.
        course.mNextAttacker = course.mNextTarget = null;
        __hide(false);
        LoadWave(wave);
        if (AllyAvatar != null) AllyAvatar.resetActions();
        // Before their effects end: those have a look to take away.
        __playAlliesIdleAnim();
        __removeSpells();
        foreach (var unit in mAlliesMgr.Units)
            unit.changeLife(null, recovery, Creature.eLifeAddType.E_BY_WAVE_CHANGE, tint: false, critical: false, ignoreDefense: 0, registerStats: false);
        __lifebarsVisible(false, damagePointsAffected: true);
        mEnemiesSummonAnimation = View?.Summon(this, allies: false, afterBoss);
        // The new enemies must not be seen before their entry.
        mEnemiesSummonAnimation?.update();
        View?.setVisibility(false, true);
        __inCombat(false);
        course.mCreatureSort.resetAllTurnTimes(onlyCreatures: true);
        course.mCreatureSort.removeDead();
        course.mCreatureSort.CanUpdateTurnTime = true;
        __commonWaveStartActions();
        if (View is null) return;
        foreach (var unit in mEnemiesMgr.Units) mScenePerformance.Preload(unit);
        ManagerMemory.getThis().dirtyCanvas();
    }

    /// <summary>Other enemies take the place of those who are there.</summary>
    private void LoadWave(int wave)
    {
        mEnemiesMgr.removeAllCreatures();
        if (mGOObject != null) mGOObject.Owner.DestroyNow();
        mGOObject = null;
        CurrentSceneConfig!.SetWave(wave);
        CurrentSceneConfig.CreateEnemies(mEnemiesMgr);
        mIsCurrentWaveBossWave = IsBossOrMiniBossWave;
        PlaceAnchors();
        __playEnemiesIdleAnim();
    }

    /// <summary>The player tries again from a wave, with everybody as new.</summary>
    public void restart(int currentWave)
    {
        ForgetCourse();
        BeginScript();
        if (SelectedAllies.Count == 0) __CreateAllies(CreatureManager.Instance.autoSelectFromBase(CurrentSceneConfig!.NumAllies), force: true);
        else __CreateAllies(SelectedAllies, force: false);
        LoadWave(currentWave);
        mCurrentWaveFromRestart = true;
        if (CurrentScenario is { } stage) stage.CurrentBattlePosition = 0;
        CurrentScenario?.restartUnchartedObjects();
        if (mCurrentState != eGameState.E_WAITING_TO_LOAD) mCurrentState = eGameState.E_INIT;
    }

    public void restartCurrentWave() => restart(CurrentSceneConfig!.Wave);

    /// <summary>The raid is over: what was fought counts no more. A simulation goes on with its next battle.</summary>
    public void endBattle()
    {
        if (IsSimulator)
        {
            Finish(victory: false);
            return;
        }
        SwitchAuto(false);
        // Nothing that still runs in this frame may choose another state.
        course.mForcedNextGameState = mCurrentState = eGameState.E_IDLE;
        Conclude(Mode.AfterDefeat(this, isError: true));
    }

    /// <summary>What the battle has brought. The server hears of it once, whoever asks first.</summary>
    public BattleOutcome Settle(bool isVictory) => course.Outcome ??= new BattleOutcome(this, isVictory);

    public bool IsSettled => course.Outcome is not null;

    /// <summary>The player has what he has won before he sees it: the game may end at any moment.</summary>
    private void SettleIfPaid(bool isVictory)
    {
        if (View is null || IsSimulator) return;
        if (isVictory && HasTimer) KeepBestTime();
        if (Mode.PaysAtOnce) Settle(isVictory);
        else Mode.Tell(this, isVictory);
    }

    private void Finish(bool victory)
    {
        Timer.TimerPause();
        if (Simulation is { } simulation)
        {
            simulation.addResult(victory);
            if (!simulation.areAllIterationsDone)
            {
                restartCurrentWave();
                return;
            }
        }
        if (victory || !Mode.OffersSecondTry(this)) SettleIfPaid(victory);
        // How it has ended is told when the player has chosen, but whoever ends the program now has lost.
        else if (View is not null && !IsSimulator) ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionBattleFallen());
        if (!victory) __hide(true);
        Conclude(victory ? Mode.AfterVictory(this) : Mode.AfterDefeat(this, isError: false));
    }

    /// <summary>Who started a simulation looks at its results himself.</summary>
    private void Conclude(TEnd end)
    {
        if (IsSimulator) GlobalConfiguration.SPEED_MULTIPLIER = 1;
        Ended?.Invoke(end);
        if (View is null || IsSimulator) return;
        (course.Untold, course.RefusedIn) = (end, null);
        AskForResult();
    }

    /// <summary>What lies over the battle may be in the way of its result. Then it is asked for again as soon as the player is somewhere else.</summary>
    private void AskForResult()
    {
        if (course.Untold is not { } end) return;
        var flow = ManagerGameFlow.getThis();
        if (!flow.CanChangeState || flow.CurrentState == course.RefusedIn) return;
        course.RefusedIn = flow.CurrentState;
        if (flow.changeState(end.Next, null, end.Parameter)) course.Untold = null;
    }

    /// <summary>Does the region of the running level allow another try?</summary>
    public static bool canReplay() => Current is { Mode.HasSecondTry: true };

    /// <summary>Errands count what falls.</summary>
    public void addDeadEnemy(string sku)
    {
        if (sku == "") return;
        DeadEnemies.Add(sku);
        if (!IsSimulator) Mode.CountKill(sku);
    }

    /// <summary>
    /// The first who falls leaves something for the player to pick up. It lies there also when the fallen and their places make room for the next wave.
    /// </summary>
    internal void LeaveGood(Creature fallen)
    {
        if (View is null || IsSimulator || !Mode.LeavesGoods || DeadEnemies.Count != 1 || fallen.Model == null || enemiesAnchor == null) return;
        if (!World.Current.Assets.Load<ObjectTemplate>(Currency.get3DAsset(Currency.nameStrToEnum(Pickup.Good))).Exists(out var good)) return;
        var spot = new SceneObject("Pickup", enemiesAnchor.Node.Parent);
        spot.Node.Position = fallen.Model.Node.Position;
        lyingGood = good.Create(spot.Node).Get<ICreatureReward>();
        if (lyingGood != null) lyingGood.setUp(Pickup.Amount, PickupHeight);
    }

    /// <summary>What a creature did in the running battle; the last value is the mean of the others.</summary>
    public static void calculateMVPValues(string creatureId, out int damageDealt, out int damageResisted, out int damageHealed, out float mvp)
    {
        var stats = Current?.mSceneStats;
        damageDealt = (int)(stats?.DamageDealt.GetValueOrDefault(creatureId) ?? 0);
        damageResisted = (int)(stats?.DamageResisted.GetValueOrDefault(creatureId) ?? 0);
        damageHealed = (int)(stats?.DamageHealed.GetValueOrDefault(creatureId) ?? 0);
        mvp = (damageDealt + damageResisted + damageHealed) / 3f;
    }

    /// <summary>Who rose for the other side goes over, if there is room. A boss stays: its fall decides the fight.</summary>
    private bool changeTeam(Creature unit)
    {
        if (unit.IsEnemy && unit.IsBoss) return false;
        var (from, to) = unit.IsEnemy ? (mEnemiesMgr, mAlliesMgr) : (mAlliesMgr, mEnemiesMgr);
        if (to.Units.Count >= MostUnits || !unit.IsEnemy && !MakeRoomForAnotherEnemy()) return false;
        from.Leave(unit);
        unit.IsEnemy = !unit.IsEnemy;
        SceneAurasManager.Instance.Follow(unit);
        to.Join(unit);
        if (unit.Canvas.Exists(out var canvas)) canvas.config(unit);
        PlaceAnchors();
        return true;
    }

    private void __removeDeadCreatures()
    {
        mEnemiesMgr.removeDeadCreatures();
        mAlliesMgr.changeDead();
    }

    private void __removeSpells()
    {
        foreach (var unit in Everybody) unit.removeSpellAbilities();
    }
}
