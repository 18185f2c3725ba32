using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>From the loaded stage to the first look at the enemies.</summary>
public sealed partial class Scene
{
    private const float FlagLength = 2;

    private readonly ScenePerformance mScenePerformance = new();
    private IAppearance? mAlliesSummonAnimation, mEnemiesSummonAnimation;

    /// <summary>Once at the end of each wave's intro.</summary>
    public event Action? OnIntroFinished;

    private bool Init()
    {
        View?.ShowSettingsButton(true);
        CurrentScenario?.updateSceneAnchors(alliesAnchor, enemiesAnchor);
        course.mCreatureSort.CanUpdateTurnTime = false;
        __lifebarsVisible(false, damagePointsAffected: false);
        CharacterHitManager.Instance.reset();
        if (View is not null) __hideAllyCharacters();
        __commonWaveStartActions();
        if (!mCurrentWaveFromRestart)
        {
            TakeUpWounds();
            if (!IsBossWave) CurrentScenario?.prepareCameraForIntro();
            Timer.TimerReset();
        }
        return Stop(mCurrentWaveFromRestart || View is null ? E_INTRO : E_PREVIEW);
    }

    /// <summary>The battle begins when all that its fighters will show is at hand.</summary>
    private bool Preview()
    {
        mScenePerformance.UnloadAll();
        foreach (var unit in mAlliesMgr.Units.Concat<CharacterActions>(mEnemiesMgr.Units)) mScenePerformance.Preload(unit);
        if (AllyAvatar != null) mScenePerformance.Preload(AllyAvatar);
        mScenePerformance.PreloadNumbers();
        return Stop(E_WAIT_PREVIEW_FINISH);
    }

    private bool Intro()
    {
        if (!IsSimulator && Mode is not TrialMode) PersistenceManager.Instance.LastMapPlayed = LevelSku;
        __hide(false);
        if (!IsSimulator && View is not null)
        {
            SwitchAuto(Mode.RemembersAutoMode && PersistenceManager.Instance.AutoButtonEnabled);
            View.setVisibility(true, true);
            View.setVisibility(false, false);
            View.setLevelInfoVisible(false);
        }
        mAlliesSummonAnimation = IsBossWave && !mCurrentWaveFromRestart ? null : View?.Summon(this, allies: true, afterBoss: false);
        if (mAlliesSummonAnimation is null) __showAllyCharacters();
        if (mCurrentWaveFromRestart) __playEnemiesIdleAnim();
        else mEnemiesSummonAnimation = View?.Summon(this, allies: false, afterBoss: false);
        __inCombat(false);
        if (CurrentScenario is { IntroIsSet: false }) return Stop(E_BARS_SETUP);
        if (CurrentScenario is { } stage && !mCurrentWaveFromRestart)
        {
            stage.CameraSet = false;
            if (!IsBossWave) stage.startIntro();
        }
        return Stop(E_WAIT_INTRO_FINISH);
    }

    private bool WaitIntroFinish()
    {
        if (!IsSimulator && (!IsCameraSet || mAlliesSummonAnimation is not null || mEnemiesSummonAnimation is not null)) return false;
        // Unseen while somebody is taught: the lesson may be over before the battle, and its time counts then.
        if (Mode.HasTimer) Timer.TimerStartResume();
        return Stop(E_SHOW_INTRO_ANIMATION);
    }

    private bool ShowIntroAnimation()
    {
        __showWaveIntroScreen();
        __lifebarsVisible(true, damagePointsAffected: true);
        __launchWillSpells();
        OnIntroFinished?.Invoke();
        return Stop(E_BARS_SETUP);
    }

    private bool BarsSetUp()
    {
        var progress = getAvatarProgress();
        var bars = course.mCreatureSort;
        bars.clear();
        foreach (var unit in Everybody) bars.Add(unit, unit.InitialSpeed);
        bars.Add(AllyAvatar, progress);
        bars.Add(EnemyAvatar, 0);
        IsBeginningOfWave = true;
        CurrentState = E_IMMUNITY_GLYPH;
        return true;
    }

    private void UpdateAppearances()
    {
        if (mAlliesSummonAnimation?.update() == true) mAlliesSummonAnimation = null;
        if (mEnemiesSummonAnimation?.update() == true) mEnemiesSummonAnimation = null;
    }
}
