using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>One wave ends and the next one comes.</summary>
public sealed partial class Scene
{
    private const float OuttroLength = 1, NextWaveLength = 1.5f, GoodLies = 0.5f;

    private bool Outtro()
    {
        if (!HasPassed(OuttroLength) && !AnimationsFinished(allies: false)) return false;
        __fadeOutDeadCreatures(enemies: true, allies: true);
        return WaitForNextWaveInput ? Stop(E_BATTLE_EVENTS_WAIT_END) : Go(E_NEXT_WAVE_ANIMS);
    }

    private bool NextWaveAnims()
    {
        // What lies on the ground is taken before the camera moves on.
        if (SecondsInState > GoodLies && lyingGood != null) lyingGood.collect();
        if (!AnimationsFinished(allies: false) || !IsRaids && !HasPassed(NextWaveLength)) return false;
        foreach (var unit in mEnemiesMgr.Units)
            SceneAurasManager.Instance.UnregisterAura(unit);
        __removeDeadCreatures();
        return Stop(E_NEXT_WAVE);
    }

    private bool NextWave()
    {
        mCurrentWaveFromRestart = false;
        nextWave(CurrentSceneConfig!.Wave + 1);
        return Stop(E_WAIT_FINISH_ENEMY_INTRO_ANIMS);
    }

    private bool WaitFinishEnemyIntroAnims()
    {
        if (!AnimationsFinished(allies: false) || mEnemiesSummonAnimation is not null) return false;
        if (CurrentScenario is not null && Stage.BattleCameraManager.SharedInstance.CinematicCameraEffect is not null) return false;
        View?.setVisibility(true, true);
        View?.setVisibility(false, false);
        __showWaveIntroScreen();
        if (IsBossWave && EnemiesWaveInAnimEnabled)
            CurrentScenario?.playCameraAction(IsSpecialDungeon ? Stage.Scenario.eCameraType.E_CAMERA_BOSS_IN : Stage.Scenario.eCameraType.E_CAMERA_BOSS_BIG);
        if (EnemyAvatar != null && AllyAvatar != null) __playAvatarIdleAnim(AllyAvatar);
        return Stop(E_OUTTRO_NEXT_WAVE);
    }

    private bool OuttroNextWave()
    {
        __launchWillSpells();
        __lifebarsVisible(true, damagePointsAffected: false);
        __restoreMaterials();
        return Stop(E_BARS_SETUP);
    }

    /// <summary>Nobody watches a simulation.</summary>
    private bool HasPassed(float seconds) => IsSimulator || SecondsInState > seconds;
}
