using static Stonewake.Game.Battle.Scenes.Stage.Scenario.eCameraType;

namespace Stonewake.Game.Presentation;

/// <summary>The units of one side enter the stage.</summary>
public abstract class SummonAnimation(Scene scene) : IAppearance
{
    protected Scene mScene { get; } = scene;

    public static SummonAnimation GetSummonAnimation(Scene scene, bool fromBossOrMiniboss, bool allies) =>
        allies ? new AlliesSummonAnimation(scene) : new EnemiesSummonAnimation(scene, fromBossOrMiniboss);

    public abstract bool update();

    protected static void Decorate(CharacterActions unit)
    {
        if (unit.Model != null && unit.Model.Get<AEDecorationsController>().Exists(out var decorations)) decorations.CreateDecorationsFromActionsData();
    }
}

/// <summary>First comes the avatar, then its creatures out of thin air, nobody at the same moment.</summary>
public sealed class AlliesSummonAnimation(Scene scene) : SummonAnimation(scene)
{
    private enum EState { E_STEP_1, E_STEP_2, E_STEP_3 }

    private const float fixedOffset = 1.1f, timeToComplete = 0.4f, LongestDelay = 1, FirstPause = 1, LaterPause = 0.1f;

    private readonly ICrono mCrono = ICrono.newVariableCrono(scene.CurrentSceneConfig is { Wave: > 0 } ? LaterPause : FirstPause);
    private readonly List<(Creature Unit, float Delay)> waiting = [];
    private EState mState;

    public override bool update()
    {
        foreach (var (unit, delay) in waiting)
            if (mCrono.CurrentTime >= delay) Enter(unit);
        waiting.RemoveAll(next => mCrono.CurrentTime >= next.Delay);
        if (!mCrono.Finished) return false;
        switch (mState++)
        {
            case EState.E_STEP_1:
                if (mScene.AllyAvatar == null) break;
                mScene.AllyAvatar.resetActions();
                mScene.AllyAvatar.summoned(0);
                mCrono.reset(fixedOffset);
                break;
            case EState.E_STEP_2:
                foreach (var unit in mScene.mAlliesMgr.Units) waiting.Add((unit, World.Current.Random.Range(0, LongestDelay)));
                mCrono.reset(timeToComplete + LongestDelay);
                break;
            default:
                foreach (var unit in mScene.mAlliesMgr.Units)
                {
                    unit.Anim?.changeToNormal();
                    Decorate(unit);
                }
                return true;
        }
        return false;
    }

    private static void Enter(Creature unit)
    {
        const float Milliseconds = 1000;
        Scene.ShowCharacter(unit, true);
        unit.resetActions();
        if (unit.Model != null) unit.Model.SetActive(true);
        unit.idle(0, killPrevious: false);
        unit.summoned(Milliseconds * timeToComplete);
        unit.Anim?.showModel(timeToComplete, 0, 1, 0);
    }
}

/// <summary>The enemies enter and the camera looks at them. Those of the first wave are there already, unless they are a boss.</summary>
public sealed class EnemiesSummonAnimation : SummonAnimation
{
    private readonly bool mFromBossOrMiniboss;
    private bool hasBegun;

    public EnemiesSummonAnimation(Scene scene, bool fromBossOrMiniboss) : base(scene)
    {
        mFromBossOrMiniboss = fromBossOrMiniboss;
        foreach (var unit in scene.mEnemiesMgr.Units) Decorate(unit);
    }

    public override bool update()
    {
        if (!hasBegun)
        {
            hasBegun = true;
            if (mScene.EnemiesWaveInAnimEnabled) Begin();
            return false;
        }
        if (!mScene.AnimationsFinished(allies: false)) return false;
        foreach (var unit in mScene.mEnemiesMgr.Units) unit.Anim?.changeToNormal();
        if (mScene.EnemyAvatar != null) mScene.EnemyAvatar.Anim?.changeToNormal();
        mScene.__playEnemiesIdleAnim();
        return true;
    }

    private void Begin()
    {
        if (!mScene.IsBossWave)
        {
            if (mScene.CurrentSceneConfig is not { Wave: > 0 }) return;
            mScene.__playEnemiesMoveInTransformations();
        }
        mScene.__playWaveShowAnim();
        if (!mScene.IsBossWave && CameraMove() is { } move) mScene.CurrentScenario?.playCameraAction(move);
    }

    private Scenario.eCameraType? CameraMove() => (mScene.IsBossOrMiniBossWave, mFromBossOrMiniboss) switch
    {
        (true, false) => E_CAMERA_BOSS_IN,
        (true, true) => null,
        (false, true) => E_CAMERA_BOSS_OUT,
        (false, false) => E_CAMERA_WAVE_TRANSITION
    };
}
