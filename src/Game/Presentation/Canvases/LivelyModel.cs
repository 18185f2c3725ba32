namespace Stonewake.Game.Presentation.Canvases;

/// <summary>What a model in the interface does: a tap lets it do something else, it greets now and then, and gets dizzy from being turned.</summary>
public sealed class LivelyModel
{
    public const string Idle = "ACTION_IDLE", Hello = "ACTION_FUNNY_IDLE", Dizzy = "ACTION_DIZZY", Victory = "ACTION_VICTORY";
    private const float LongestTap = 0.2f, SoonestHello = 6, LatestHello = 8;

    private ICrono? mCrono, mHelloCrono;
    private int mCurrentAction;
    private bool mLastWasIdle;

    /// <summary>Played in turn on taps. Without any it does nothing by itself.</summary>
    public List<string> mActions { get; set; } = [];
    public AnimatorManager? mAnimator { get; set; }
    public bool HasHelloAnimation { get; init; }
    public bool HasDizzyAnimation { get; init; }

    /// <summary>The viewer looks at its face: it keeps still.</summary>
    public bool IsNear { get; set; }

    private SceneObject? Model => mAnimator?.ModelRoot;
    private AETimeLineAction? Playing => ActionsManager.SharedInstance.GetCurrentPlayingAction(Model);

    /// <param name="surface">Takes the taps and turns the model.</param>
    public void update(SceneObject? surface)
    {
        if (mActions.Count > 0 && Model != null)
        {
            if (WasTapped(surface) && (Playing?.m_kAssignedCharacterAction.m_strAssignedGameAction ?? Idle) == Idle) playNext();
            if (Playing is null && !Greets(surface) && !mLastWasIdle) play(Idle, clear: false);
        }
        mAnimator?.update();
    }

    public void playCurrent(bool clear)
    {
        if (mCurrentAction < mActions.Count) play(mActions[mCurrentAction], clear);
    }

    public void playNext()
    {
        if (IsNear || mActions.Count == 0) return;
        mCurrentAction = (mCurrentAction + 1) % mActions.Count;
        playCurrent(clear: true);
    }

    /// <summary>How long it takes, in milliseconds.</summary>
    public float playHello()
    {
        if (IsNear || Model == null) return 0;
        play(Hello);
        return Playing is { } playing ? playing.m_fDurationTime : 0;
    }

    public void play(string name, bool clear = true)
    {
        if (Model == null) return;
        if (clear && Model!.Get<AEEventsController>().Exists(out var controller)) controller.ClearActions();
        ActionsManager.SharedInstance.PlayAction(Model, null, name, false, 1, 0);
        mLastWasIdle = name == Idle;
    }

    /// <summary>Pressed and let go soon after, on the picture.</summary>
    private bool WasTapped(SceneObject? surface)
    {
        if (UIUtils.hasPressed()) mCrono ??= ICrono.newFixedCrono(LongestTap);
        var tapped = mCrono is not null && surface != null && UIUtils.getUntouchedUIGO() == surface;
        if (mCrono is { Finished: true } || tapped) mCrono = null;
        return tapped;
    }

    /// <summary>True if the model has begun to greet or to reel.</summary>
    private bool Greets(SceneObject? surface)
    {
        var touch = surface == null ? null : surface.Get<TactileController>();
        if (touch == null) return false;
        var begun = false;
        if (HasHelloAnimation)
        {
            if (touch.HasIntertia) mHelloCrono = null;
            else mHelloCrono ??= ICrono.newFixedCrono(NextHello());
            if (mHelloCrono is { Finished: true })
            {
                var length = playHello();
                begun = length > 0;
                mHelloCrono = ICrono.newFixedCrono(length * 0.001f + NextHello());
            }
        }
        if (!HasDizzyAnimation || !touch.IsDizzy) return begun;
        touch.stop();
        play(Dizzy);
        return true;
    }

    /// <summary>What is only seen must not change what the rules draw.</summary>
    private static float NextHello() => World.Current.Service<UniformRandom>().Range(SoonestHello, LatestHello);
}
