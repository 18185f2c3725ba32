using Stonewake.Engine.Animation;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Gives everything below its object the look of a state, up to the next modifier: grey for what cannot be used, bright for what is chosen.</summary>
public class UIImageModifier : Component
{
    public enum EImageState
    {
        E_IMAGE_DISABLED, E_IMAGE_SELECTED,
        /// <summary>A backdrop behind something; only the front one of them is blurred.</summary>
        E_IMAGE_BLUR,
        E_IMAGE_NORMAL,
        /// <summary>Cuts what lies below it along its own shape.</summary>
        E_IMAGE_STENCIL,
    }

    private static readonly Colour Black = new(0, 0, 0, 1);

    private readonly SurfaceMaterial material = new() { Name = nameof(UIImageModifier) }, backdrop = new() { Name = nameof(UIImageModifier) };
    private readonly HashSet<PushButton> usable = [];
    private readonly DeltaTimer m_kProgressiveStateTimer = new(usesTicks: false);
    private EImageState m_eSecondaryImageState, m_eImageStateProgressive;
    private ImageStateConfig now = ImageStateConfig.Neutral, from = ImageStateConfig.Neutral;
    private (Colour, float, float, float) animated = (Black, 1, 1, 1);
    private bool m_bIsDoingProgressiveState, isTimed, m_bCanUseBlurEffect, isPainted, isGrey, isMade;
    private StatePlayer? player;
    private AlphaGroup? m_kParentCanvasGroup;
    private float alphaAtRestart;
    private RectClip? clip;

    [TemplateField] public EImageState m_eImageState = EImageState.E_IMAGE_NORMAL;

    /// <summary>A look for each state; without them the usual ones count.</summary>
    [TemplateField] public ImageStateConfig[]? m_kImageStateConfigs;

    /// <summary>Moves the four values below. It begins anew each time the group above becomes visible.</summary>
    [TemplateField] public StateChart? m_kAnimator;

    public Colour m_AnimatedTint = Black;
    public float m_AnimatedBrightness = 1, m_AnimatedContrast = 1, m_AnimatedSaturation = 1;

    public EImageState GetState() => m_eImageState;
    public ImageStateConfig? GetImageStateConfig(EImageState state) => (m_kImageStateConfigs ?? ImageStateConfig.Usual).ElementAtOrDefault((int)state);

    /// <param name="recursive">Also the modifiers below, unless they are switched off themselves.</param>
    /// <param name="force">They change their own state too.</param>
    public void SetState(EImageState newState, bool recursive, bool force)
    {
        m_eImageState = m_eSecondaryImageState = newState;
        Show();
        if (!recursive || newState == EImageState.E_IMAGE_STENCIL) return;
        foreach (var other in Below())
        {
            if (force) other.m_eImageState = newState;
            other.m_eSecondaryImageState = newState;
            other.Show();
        }
    }

    /// <summary>Takes so many milliseconds to get there, from whatever it looks like now; with -1 it waits as it is for the next change.</summary>
    public void SetStateProgressive(EImageState newState, bool recursive, int milliseconds)
    {
        (m_eImageStateProgressive, from, m_bIsDoingProgressiveState, isTimed) = (newState, now, true, milliseconds != -1);
        if (isTimed) m_kProgressiveStateTimer.Start(milliseconds, loop: false);
        if (newState == EImageState.E_IMAGE_BLUR) World.Current.Service<Backdrops>().Add(this);
        if (!recursive || newState == EImageState.E_IMAGE_STENCIL) return;
        foreach (var other in Below()) other.SetStateProgressive(newState, false, milliseconds);
    }

    /// <summary>For what has come below the modifier since it last changed.</summary>
    public void AddToImageResources(SceneObject? added)
    {
        if (added == null) return;
        Note(added);
        if (isPainted) Paint(added, true);
    }

    /// <summary>For what is about to leave it. What has a modifier of its own was never painted.</summary>
    public void RemoveFromImageResources(SceneObject? leaving)
    {
        if (leaving == null || leaving.GetAllBelow<UIImageModifier>(inactive: false).Count > 0) return;
        foreach (var button in leaving.GetAllBelow<PushButton>()) usable.Remove(button);
        if (isPainted) Paint(leaving, false);
    }

    /// <summary>Whether this backdrop is the front one, told by <see cref="Backdrops"/>.</summary>
    internal void SetBlurEffectsEnabled(bool enabled)
    {
        m_bCanUseBlurEffect = enabled;
        backdrop.Set("_BlurSize", enabled ? now.m_fBlurSize : 0);
    }

    protected override void OnCreated()
    {
        (m_eSecondaryImageState, isMade) = (m_eImageState, true);
        Note(Owner);
        if (m_kAnimator != null)
        {
            player = Owner.GetOrAdd<StatePlayer>();
            player.Chart = m_kAnimator;
        }
        Show();
    }

    protected override void OnLateFrame()
    {
        if (player != null) FollowAnimation(player);
        if (!m_bIsDoingProgressiveState || !isTimed || GetImageStateConfig(m_eImageStateProgressive) is not { } target) return;
        var share = m_kProgressiveStateTimer.GetDelta(CustomEase.EaseType.linear_01);
        if (share < 1) Apply(ImageStateConfig.Mix(from, target, share));
        else SetState(m_eImageStateProgressive, false, false);
    }

    protected override void OnDestroyed()
    {
        World.Current.Service<Backdrops>().Remove(this);
        if (isPainted && Owner.Exists()) Paint(Owner, false);
    }

    private IEnumerable<UIImageModifier> Below() => Owner.GetAllBelow<UIImageModifier>(inactive: false).Where(other => other != this);

    /// <summary>What an ancestor asked for counts only where it does not contradict the own state.</summary>
    private EImageState EffectiveState => (m_eImageState, m_eSecondaryImageState) switch
    {
        (EImageState.E_IMAGE_NORMAL, EImageState.E_IMAGE_SELECTED) or (EImageState.E_IMAGE_SELECTED, EImageState.E_IMAGE_NORMAL)
            or (EImageState.E_IMAGE_DISABLED or EImageState.E_IMAGE_BLUR, _) => m_eImageState,
        _ => m_eSecondaryImageState,
    };

    private void Show()
    {
        m_bIsDoingProgressiveState = false;
        if (!isMade) return;
        var state = EffectiveState;
        Apply(GetImageStateConfig(state) ?? ImageStateConfig.Neutral);
        var backdrops = World.Current.Service<Backdrops>();
        if (state == EImageState.E_IMAGE_BLUR) backdrops.Add(this);
        else backdrops.Remove(this);
        Cut(state == EImageState.E_IMAGE_STENCIL);
        if (isGrey && state != EImageState.E_IMAGE_DISABLED)
            foreach (var button in usable)
                if (button.Exists()) button.Interactable = true;
        isGrey = state == EImageState.E_IMAGE_DISABLED;
    }

    private void Apply(ImageStateConfig look)
    {
        now = look;
        var (tint, brightness, contrast, saturation) = animated;
        var seen = look with
        {
            m_kTintColor = tint == Black ? look.m_kTintColor : tint,
            m_fBrightness = brightness == 1 ? look.m_fBrightness : brightness,
            m_fContrast = contrast == 1 ? look.m_fContrast : contrast,
            m_fSaturation = saturation == 1 ? look.m_fSaturation : saturation,
        };
        foreach (var target in new[] { material, backdrop })
        {
            target.Set("_ColorSpaceMtx", seen.Matrix);
            target.Set("_TintAdditiveColor", seen.m_kTintColor);
        }
        backdrop.Set("_BlurSize", m_bCanUseBlurEffect ? look.m_fBlurSize : 0);
        if (seen.IsPlain != isPainted) return;
        isPainted = !seen.IsPlain;
        Paint(Owner, isPainted);
    }

    /// <summary>One material serves all pictures of the modifier; those on its own object are the backdrop. What came with a material keeps it.</summary>
    private void Paint(SceneObject start, bool changed)
    {
        foreach (var graphic in start.GetAll<Graphic>())
            if (graphic.Material == null || graphic.Material.Name == nameof(UIImageModifier))
                graphic.Material = !changed ? null : start == Owner ? backdrop : material;
        foreach (var child in start.Node.Children)
            if (child.Owner.Get<UIImageModifier>() == null) Paint(child.Owner, changed);
    }

    /// <summary>Buttons that can be used now can be used again once they are no longer grey.</summary>
    private void Note(SceneObject start)
    {
        if (start.Get<PushButton>().Exists(out var button) && button.Interactable) usable.Add(button);
        foreach (var child in start.Node.Children)
            if (child.Owner.Get<UIImageModifier>() == null) Note(child.Owner);
    }

    private void Cut(bool cuts)
    {
        if (cuts && clip == null && Get<RectClip>() == null)
        {
            clip = Owner.Add<RectClip>();
            clip.UsesPicture = Get<ImageView>() != null;
        }
        if (clip.Exists()) clip.ComponentEnabled = cuts;
    }

    private void FollowAnimation(StatePlayer animation)
    {
        if (m_kParentCanvasGroup == null && Node.Parent.Exists(out var parent)) m_kParentCanvasGroup = parent.Owner.GetAbove<AlphaGroup>();
        if (m_kParentCanvasGroup.Exists(out var group))
        {
            if (animation["State"] == 0) animation["State"] = 1;
            if (group.Alpha == 0) alphaAtRestart = 0;
            if (group.Alpha == 1 && alphaAtRestart != 1)
            {
                (alphaAtRestart, animation["State"]) = (1, 0);
                (m_AnimatedTint, m_AnimatedBrightness, m_AnimatedContrast, m_AnimatedSaturation) = (Black, 1, 1, 1);
                animation.Restart();
            }
        }
        var values = (m_AnimatedTint, m_AnimatedBrightness, m_AnimatedContrast, m_AnimatedSaturation);
        if (values == animated) return;
        animated = values;
        Apply(now);
    }
}

/// <summary>Cuts what lies below it, as the elements of a list.</summary>
public sealed class UIImageModifierStencil : UIImageModifier
{
    public UIImageModifierStencil() => m_eImageState = EImageState.E_IMAGE_STENCIL;
}
