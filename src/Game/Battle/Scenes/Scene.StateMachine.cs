using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>One frame of the battle.</summary>
public sealed partial class Scene
{
    private const float EndLength = 3;

    /// <summary>Steps that a simulation takes in one frame at most.</summary>
    private const int LongestTurn = 50;

    private const int MostFailures = 20;

    private readonly CharacterHitManager hits = CharacterHitManager.Instance;
    private eGameState mCurrentState;
    private double stateStart, endStart;

    /// <summary>A change from outside starts the state's timer anew.</summary>
    public eGameState CurrentState
    {
        get => mCurrentState;
        set
        {
            if (mCurrentState == value) return;
            stateStart = World.Current.Clock.RealTime;
            mCurrentState = value;
        }
    }

    /// <summary>The tutorial holds the battle until the player has understood.</summary>
    public bool PauseAutoMode { get; set; }

    private float SecondsInState => (float)(World.Current.Clock.RealTime - stateStart);
    private float SecondsSinceEnd => (float)(World.Current.Clock.RealTime - endStart);

    /// <summary>Once a frame. A state may lead to others in the same frame.</summary>
    public void update()
    {
        checkRaidExpired();
        AskForResult();
        RemoveDue();
        Advance();
        for (var step = 0; IsUnwatched && step < LongestTurn && mCurrentState is not (E_DO_ATTACK or E_IDLE); step++)
        {
            hits.LandAll();
            foreach (var team in (ReadOnlySpan<CharactersManager>)[mAlliesMgr, mEnemiesMgr])
                for (var i = 0; i < team.Units.Count; i++) team.Units[i].Settle();
            Advance();
        }
        // Even a simulation with pictures waits for nothing but its spells.
        var before = E_IDLE;
        for (var step = 0; IsSimulator && !IsUnwatched && step < LongestTurn && mCurrentState != before; step++)
        {
            before = mCurrentState;
            Advance();
        }
    }

    private void Advance()
    {
        hits.update();
        CurrentScenario?.update();
        if (CurrentSceneConfig is null) return;
        UpdateBars();
        DetectEnd();
        UpdateWantedTarget();
        UpdateAppearances();
        try { while (RunState()) { } }
        catch (Exception error) { GoOnAfter(error); }
        if (course.mForcedNextGameState is not { } forced) return;
        mCurrentState = forced;
        course.mForcedNextGameState = null;
    }

    /// <summary>A turn is lost rather than the battle. One that fails again and again is given up.</summary>
    private void GoOnAfter(Exception error)
    {
        World.Current.Log.Error($"The battle failed in {mCurrentState}: {error}");
        if (mCurrentState == E_IDLE) return;
        if (++course.Failures > MostFailures)
        {
            endBattle();
            return;
        }
        CharacterHitManager.Instance.reset();
        if (course.mNextAttacker != null) course.mCreatureSort.resetTurnTime(course.mNextAttacker);
        mCurrentState = course.mCreatureSort.Cells.Any(static cell => cell.Character.IsEnemy) ? E_CLEAR_TURN_INFO : E_BARS_SETUP;
    }

    /// <summary>True when the next state runs in the same frame.</summary>
    private bool RunState() => mCurrentState switch
    {
        E_WAITING_TO_LOAD => CurrentScenario is not { Initialized: false } && Stop(E_INIT),
        E_INIT => Init(),
        E_PREVIEW => Preview(),
        E_WAIT_PREVIEW_FINISH => mScenePerformance.IsPreloadingFinished() && Stop(E_INTRO),
        E_INTRO => Intro(),
        E_WAIT_INTRO_FINISH => WaitIntroFinish(),
        E_SHOW_INTRO_ANIMATION => ShowIntroAnimation(),
        E_BARS_SETUP => BarsSetUp(),
        E_IMMUNITY_GLYPH => IsQuiet && Then(__launchRemoveAuras, E_REMOVE_AURAS),
        E_REMOVE_AURAS => IsQuiet && Then(__launchBeginningOfWavePassives, E_BEGINNING_OF_WAVE_TRIGGERS),
        E_BEGINNING_OF_WAVE_TRIGGERS => IsQuiet && Go(E_BATTLE_EVENTS_START),
        E_BATTLE_EVENTS_START => BattleEventsStart(),
        E_BATTLE_EVENTS_WAIT_END => BattleEventsWaitEnd(),
        E_CHECK_APPLY_AURAS => CheckApplyAuras(),
        E_WAIT_TURN_BARS => WaitTurnBars(),
        E_DO_ATTACK => DoAttack(),
        E_AFTER_START_OF_TURN => AfterStartOfTurn(),
        E_WAIT_START_OF_TURN_TRIGGERS => IsQuiet && WaitStartOfTurnTriggers(),
        E_DO_ENEMY_ATTACK => DoEnemyAttack(),
        E_DO_ALLY_ATTACK => DoAllyAttack(),
        E_WAIT_FOR_SELECTION => WaitForSelection(),
        E_PERFORM_ACTION => PerformAction(),
        E_LAUNCH_SPELL => LaunchSpell(),
        E_LAUNCH_AVATAR_SPELL => LaunchAvatarSpell(),
        E_WAIT_ALLY_SPELLS_END => IsQuiet && Stop(E_FINISH_ALLY_ATTACK),
        E_WAIT_ALLY_SPELL_ESCAPE_END => WaitEscapeEnd(),
        E_WAIT_AVATAR_ALLY_SPELLS_END => IsQuiet && IsAtRest(AllyAvatar) && WaitAvatarAllySpellsEnd(),
        E_WAIT_ENEMY_SPELLS_END => IsQuiet && Stop(E_FINISH_ENEMY_ATTACK),
        E_WAIT_ENEMY_AVATAR_SPELLS_END => IsQuiet && __launchAfterAttackPassives(E_BATTLE_EVENTS_START),
        E_FINISH_ALLY_ATTACK => FinishAllyAttack(),
        E_FINISH_ENEMY_ATTACK => Go(E_STABILIZE),
        E_STABILIZE => Stabilize(),
        E_BEFORE_END_OF_TURN => BeforeEndOfTurn(),
        E_BEFORE_WAIT_END_OF_TURN_TRIGGERS => IsQuiet && Meditate(),
        E_MEDITATION => IsQuiet && Stop(E_END_OF_TURN),
        E_END_OF_TURN => EndOfTurn(),
        E_END_OF_TURN_ANIMATIONS => __launchAfterAttackPassives(E_WAIT_END_OF_TURN_ANIMATIONS),
        E_WAIT_END_OF_TURN_ANIMATIONS => IsQuiet && Stop(E_CLEAR_TURN_INFO),
        E_CLEAR_TURN_INFO => ClearTurnInfo(),
        E_PERFORM_PASSIVE_TRIGGER => PerformPassiveTrigger(),
        E_WAIT_PASSIVE_TRIGGER => IsQuiet && Then(__updateCreatureStatusIngredients, E_PERFORM_PASSIVE_TRIGGER),
        E_OUTTRO => Outtro(),
        E_NEXT_WAVE_ANIMS => NextWaveAnims(),
        E_NEXT_WAVE => NextWave(),
        E_WAIT_FINISH_ENEMY_INTRO_ANIMS => WaitFinishEnemyIntroAnims(),
        E_OUTTRO_NEXT_WAVE => OuttroNextWave(),
        E_WON_AND_WAIT_ANIMATIONS => WonAndWaitAnimations(),
        E_WON_AND_WAIT_ANIMATIONS2 => WonAndWaitAnimations2(),
        E_WON_AND_WAIT_INTERACTION => WonAndWaitInteraction(),
        _ => false
    };

    /// <summary>The next state runs at once.</summary>
    private bool Go(eGameState next)
    {
        mCurrentState = next;
        return true;
    }

    /// <summary>The next state waits for the next frame, so that the player sees what came before it. Within a turn, and where nobody watches,
    /// only a new turn waits, because what has ended is noticed between frames.</summary>
    private bool Stop(eGameState next)
    {
        mCurrentState = next;
        return next != E_DO_ATTACK && (IsSimulator || IsWithinTurn(next));
    }

    private static bool IsWithinTurn(eGameState state) => state is E_DO_ENEMY_ATTACK or E_DO_ALLY_ATTACK or E_WAIT_FOR_SELECTION or E_PERFORM_ACTION
        or E_PERFORM_PASSIVE_TRIGGER or E_LAUNCH_SPELL or E_LAUNCH_AVATAR_SPELL or E_FINISH_ALLY_ATTACK or E_FINISH_ENEMY_ATTACK or E_STABILIZE
        or E_BEFORE_END_OF_TURN or E_WAIT_END_OF_TURN_ANIMATIONS or E_CLEAR_TURN_INFO or E_BATTLE_EVENTS_START;

    private bool Then(Action work, eGameState next)
    {
        work();
        return Stop(next);
    }

    /// <summary>No spell runs any more.</summary>
    private bool IsQuiet => !hits.hasPending();

    /// <summary>The player must answer something else first.</summary>
    private bool CanPerformActionByGameState => !PauseAutoMode && View is not { IsCovered: true };

    /// <summary>A raid is won with its beast, whoever falls beside it.</summary>
    private bool IsHeld => mAlliesMgr.AreAlive || course.HasBeastFallen;

    /// <summary>A lost battle is lost even if the last enemy fell too.</summary>
    private void DetectEnd()
    {
        var ending = mCurrentState is E_IDLE or E_WON_AND_WAIT_ANIMATIONS2;
        if (!IsHeld)
        {
            if (!ending) End(E_WON_AND_WAIT_ANIMATIONS2);
        }
        else if (!IsWaveFinished()) return;
        else if (CurrentSceneConfig!.IsLastWave)
        {
            if (mGOObject == null ? !ending && mCurrentState != E_WON_AND_WAIT_ANIMATIONS : mCurrentState is not (E_IDLE or E_WON_AND_WAIT_INTERACTION))
                End(mGOObject == null ? E_WON_AND_WAIT_ANIMATIONS : E_WON_AND_WAIT_INTERACTION);
        }
        else if (mCurrentState is E_DO_ATTACK or E_WAIT_FOR_SELECTION)
        {
            EndChoice();
            mCurrentState = E_OUTTRO;
            Record(TrackingStatesManager.eBattleResult.Victory);
        }
    }

    /// <summary>What a turn begins with may have struck the last one. Then the player has nobody to choose.</summary>
    private void EndChoice()
    {
        if (mCurrentState != E_WAIT_FOR_SELECTION) return;
        __stopRandomFunnyAnimation();
        __hide(false);
    }

    /// <summary>How a wave has ended. Battles in the arena and raids are recorded as a whole.</summary>
    private void Record(TrackingStatesManager.eBattleResult result)
    {
        if (!IsSimulator && Mode is not (ArenaMode or RaidMode)) TrackingStatesManager.Instance.TrackStwkWaveOver(result);
    }

    private void End(eGameState state)
    {
        endStart = World.Current.Clock.RealTime;
        trunk = eTrunk.E_AWAY;
        View?.ShowSettingsButton(false);
        EndChoice();
        CurrentState = state;
        Record(mAlliesMgr.AreAlive ? TrackingStatesManager.eBattleResult.Victory : TrackingStatesManager.eBattleResult.Lost);
    }

    private void RemoveDue()
    {
        var now = World.Current.Clock.GameTime;
        foreach (var team in (ReadOnlySpan<CharactersManager>)[mAlliesMgr, mEnemiesMgr])
            for (var i = team.Units.Count - 1; i >= 0; i--)
                if (team.Units[i].deleteCreatureAt < now) team.Remove(team.Units[i]);
    }
}
