namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>Covers everything while the game goes from one screen to another.</summary>
public sealed class FadeBlocker : Component
{
    public enum State { IN, EXECUTING, WAITING_EXECUTION, OUT }

    public const int FADE_NONE = 0, FADE_BASIC = 1, FADE_SWEEP = 2, FADE_NO_TEXT_ALPHA = 3;

    /// <summary>Opacity, or widths of the picture, a second.</summary>
    private const float SPEED_IN_FADE = 10, SPEED_IN_SWEEP = 2, SPEED_OUT = 10;

    private static readonly PerWorld<FadeBlocker?> instance = new();

    [Part("Image")] private RectNode mImage = null!;
    [Part("Plain")] private SceneObject plain = null!;
    [Part("Harbour")] private SceneObject picture = null!;
    [Part("TownAhead")] private SceneObject town = null!;
    private State mState;
    private Action? mCallback;
    private bool mSweeps;

    public static FadeBlocker Instance
    {
        get
        {
            if (instance.Value.Exists(out var blocker)) return blocker;
            var template = World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/FadeBlocker/FadeBlocker");
            var made = template == null ? new SceneObject("FadeBlocker", rect: true) : template.Create();
            UIManager.Instance.addElementToLayer(made, UIManager.eUILayer.E_TRANSITION_UI, keepTransform: false);
            instance.Value = blocker = made.GetOrAdd<FadeBlocker>();
            made.SetActive(false);
            return blocker;
        }
    }

    public bool isFading => Owner.ActiveSelf;

    /// <summary>Calls back in the frame after everything is covered, and stays until it is told to go.</summary>
    /// <param name="isForTown">The town itself is painted on it, as it is about to be seen.</param>
    public void FadeIn(Action? callback, int mode, bool isForTown = false)
    {
        (mState, mCallback, mSweeps) = (State.IN, callback, mode == FADE_SWEEP);
        Owner.SetActive(true);
        // After a battle the same picture is on the screen already.
        picture.SetActive(ScreenManager.Instance.exists("ScenarioUnloader"));
        town.SetActive(isForTown && !picture.ActiveSelf);
        // Through a picture that fades, another one behind it would be seen.
        plain.SetActive(!picture.ActiveSelf && !town.ActiveSelf);
        UIUtils.setAlpha(Owner, 1);
        UIUtils.setAlpha(mImage.Owner, mSweeps || picture.ActiveSelf ? 1 : 0);
        mImage.AnchoredPosition = mImage.AnchoredPosition with { X = mSweeps ? mImage.Rect.Width : 0 };
    }

    public void FadeOut()
    {
        if (mState == State.WAITING_EXECUTION) mState = State.OUT;
    }

    protected override void OnFrame()
    {
        var time = World.Current.Clock.GameDelta;
        switch (mState)
        {
            case State.IN when Cover(time):
                mState = State.EXECUTING;
                break;
            case State.EXECUTING:
                mState = State.WAITING_EXECUTION;
                mCallback?.Invoke();
                break;
            case State.OUT:
                var alpha = UIUtils.getAlpha(Owner) - time * SPEED_OUT;
                UIUtils.setAlpha(Owner, MathF.Max(alpha, 0));
                if (alpha <= 0) Owner.SetActive(false);
                break;
        }
    }

    /// <summary>True when nothing behind can be seen.</summary>
    private bool Cover(float time)
    {
        if (!mSweeps)
        {
            var alpha = MathF.Min(1, UIUtils.getAlpha(mImage.Owner) + time * SPEED_IN_FADE);
            UIUtils.setAlpha(mImage.Owner, alpha);
            return alpha >= 1;
        }
        var left = MathF.Max(0, mImage.AnchoredPosition.X - mImage.Rect.Width * time * SPEED_IN_SWEEP);
        mImage.AnchoredPosition = mImage.AnchoredPosition with { X = left };
        return left <= 0;
    }
}
