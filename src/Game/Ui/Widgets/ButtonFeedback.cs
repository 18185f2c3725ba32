/*
 * Gives buttons their response to presses through three components that work independently of each
 * other. ButtonFeedback switches the state of the UIImageModifier on its own object.
 * ButtonModifier changes material and alpha of the graphics below it, on pointer events and when a
 * frame finds the button's Interactable changed. ButtonClickBlocker stands between a button's
 * click and the callback and lets one click through until unblockButton is called.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Lights a button up while it is held. One that is grey stays grey.</summary>
public sealed class ButtonFeedback : Component, IPointerDown, IPointerUp
{
    private UIImageModifier? mImageModifier;
    private UIImageModifier.EImageState mPrevState;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (mImageModifier == null || !CanBeUsed) return;
        var state = mImageModifier.GetState();
        // A second press while lit must not record the lit state, because Show would then refuse
        // to put the button back to normal.
        if (state != UIImageModifier.EImageState.E_IMAGE_SELECTED) mPrevState = state;
        Show(UIImageModifier.EImageState.E_IMAGE_SELECTED);
    }

    /// <summary>Also on a button that its press has switched off: it would stay lit.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        if (mImageModifier.Exists() && mImageModifier.GetState() == UIImageModifier.EImageState.E_IMAGE_SELECTED)
            Show(UIImageModifier.EImageState.E_IMAGE_NORMAL);
    }

    protected override void OnCreated() => mImageModifier = Owner.GetOrAdd<UIImageModifier>();

    /// <summary>
    /// An object without a PushButton counts as usable.
    /// </summary>
    private bool CanBeUsed => !Get<PushButton>().Exists(out var button) || button.Interactable;

    private void Show(UIImageModifier.EImageState state)
    {
        // The state from before the press decides for both directions, so a button that was not
        // normal is neither lit nor reset.
        if (mImageModifier.Exists() && mPrevState == UIImageModifier.EImageState.E_IMAGE_NORMAL) mImageModifier.SetState(state, false, false);
    }
}

/// <summary>Gives the pictures and texts of a button looks of their own for being pressed and for being switched off.</summary>
public sealed class ButtonModifier : Component, IPointerDown, IPointerUp
{
    private readonly SurfaceMaterial pressed = new();
    /// <summary>
    /// The alphas are those found at creation. Every look is worked out from them and not from the
    /// current colour, so repeated changes do not add up.
    /// </summary>
    private readonly List<(Graphic View, float Alpha)> mImages = [], mTexts = [];
    private bool mEnabled = true;

    [TemplateField] public bool Images { get; set; }
    [TemplateField] public Colour ColorAddedWhenPressed { get; set; }
    [TemplateField] public float AlphaSubstractedWhenDisabled { get; set; }
    [TemplateField] public bool Texts { get; set; }
    [TemplateField] public float AlphaWhenPressed { get; set; }
    [TemplateField] public float AlphaWhenDisabled { get; set; }

    public void OnPointerDown(PointerEvent pointer) => Show(pressed, 0, AlphaWhenPressed);
    public void OnPointerUp(PointerEvent pointer) => Show(null, 0, null);

    protected override void OnCreated()
    {
        pressed.Set("_TintAdditiveColor", ColorAddedWhenPressed);
        foreach (var view in Owner.GetAllBelow<Graphic>(inactive: false))
            if (view is TextView ? Texts : Images) (view is TextView ? mTexts : mImages).Add((view, view.Colour.A));
    }

    protected override void OnFrame()
    {
        // mEnabled starts as true, so a button that begins switched off gets its grey look in its
        // first frame here.
        if (!Get<PushButton>().Exists(out var button) || button.Interactable == mEnabled) return;
        mEnabled = button.Interactable;
        Show(null, mEnabled ? 0 : AlphaSubstractedWhenDisabled, mEnabled ? null : AlphaWhenDisabled);
    }

    /// <summary>
    /// Images lose lessAlpha from their own alpha, down to 0 at the least: 0.8 less 0.5 gives 0.3.
    /// Texts take textAlpha as it is, or return to their own alpha on null.
    /// </summary>
    private void Show(SurfaceMaterial? look, float lessAlpha, float? textAlpha)
    {
        foreach (var (view, alpha) in mImages)
            if (view.Exists()) (view.Material, view.Colour) = (look, view.Colour.WithAlpha(MathF.Max(0, alpha - lessAlpha)));
        foreach (var (view, alpha) in mTexts)
            if (view.Exists()) view.Colour = view.Colour.WithAlpha(textAlpha ?? alpha);
    }
}

/// <summary>Lets a button act once, until the game is done with it.</summary>
public sealed class ButtonClickBlocker : Component
{
    private bool mCanClick = true, listens;
    private Action? mClickCallback;

    /// <summary>
    /// May be called again to exchange the callback. That does not unblock a button already
    /// clicked.
    /// </summary>
    public static void Init(SceneObject? target, Action? click)
    {
        if (target == null || target.Get<PushButton>() == null) return;
        var blocker = target.GetOrAdd<ButtonClickBlocker>();
        blocker.mClickCallback = click;
        if (blocker.listens) return;
        // Subscribing twice would run Click twice per press, and a callback that unblocks at once
        // would then be called twice.
        blocker.listens = true;
        target.Get<PushButton>()!.Clicked += blocker.Click;
    }

    public void unblockButton() => mCanClick = true;

    private void Click()
    {
        if (!mCanClick) return;
        // Blocks before the callback runs, so that an unblockButton from inside it still holds
        // afterwards.
        mCanClick = false;
        mClickCallback?.Invoke();
    }
}
