using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Gives everything below its object the look of a state, up to the next modifier: grey for what cannot be used, bright for what is chosen.</summary>
public class UIImageModifier : Component
{
    public enum EImageState { E_IMAGE_DISABLED, E_IMAGE_SELECTED, E_IMAGE_BLUR, E_IMAGE_NORMAL, E_IMAGE_STENCIL }

    /// <summary>Factors, of which 1 changes nothing, and light to add.</summary>
    private readonly record struct Look(float Brightness, float Contrast, float Saturation, Vector3 Added)
    {
        public static readonly Look Plain = new(1, 1, 1, default);

        public static Look Mix(Look a, Look b, float share) => new(float.Lerp(a.Brightness, b.Brightness, share), float.Lerp(a.Contrast, b.Contrast, share),
            float.Lerp(a.Saturation, b.Saturation, share), Vector3.Lerp(a.Added, b.Added, share));

        /// <summary>Rows are what red, green, blue and one contribute.</summary>
        public Matrix4x4 Matrix
        {
            get
            {
                var (grey, offset) = ((1 - Saturation) * Contrast, Brightness - 1 + (1 - Contrast) / 2);
                float r = 0.3086f * grey, g = 0.6094f * grey, b = 0.082f * grey, own = Saturation * Contrast;
                return new Matrix4x4(r + own, r, r, 0, g, g + own, g, 0, b, b, b + own, 0, offset, offset, offset, 1);
            }
        }
    }

    private static readonly Dictionary<EImageState, Look> Looks = new()
    {
        [EImageState.E_IMAGE_DISABLED] = new(0.8f, 1, 0, default),
        [EImageState.E_IMAGE_SELECTED] = new(1.3f, 1.2f, 1, default),
    };

    private readonly SurfaceMaterial material = new();
    private readonly DeltaTimer timer = new(usesTicks: false);
    private EImageState state = EImageState.E_IMAGE_NORMAL;
    private Look now = Look.Plain, from = Look.Plain;
    private bool changes;

    [TemplateField]
    public EImageState ImageState
    {
        get => state;
        set => state = value;
    }

    public EImageState GetState() => state;

    /// <param name="recursive">Also the modifiers below.</param>
    /// <param name="force">They keep the state for later changes.</param>
    public void SetState(EImageState newState, bool recursive, bool force)
    {
        state = newState;
        Apply(LookOf(newState));
        changes = false;
        if (!recursive) return;
        foreach (var other in Below())
        {
            if (force) other.state = newState;
            other.Apply(LookOf(newState));
        }
    }

    /// <summary>Takes so many milliseconds to get there, from whatever it looks like now.</summary>
    public void SetStateProgressive(EImageState newState, bool recursive, int milliseconds)
    {
        (state, from, changes) = (newState, now, true);
        timer.Start(milliseconds, loop: false);
        if (recursive) foreach (var other in Below()) other.SetStateProgressive(newState, false, milliseconds);
    }

    /// <summary>For what has come below the modifier since it last changed.</summary>
    public void AddToImageResources(SceneObject added) => Paint(added, now == Look.Plain ? null : material);

    protected override void OnCreated()
    {
        if (state != EImageState.E_IMAGE_NORMAL) Apply(LookOf(state));
    }

    protected override void OnFrame()
    {
        if (!changes) return;
        var share = timer.GetDelta(CustomEase.EaseType.linear_01);
        Apply(Look.Mix(from, LookOf(state), share));
        changes = share < 1;
    }

    private static Look LookOf(EImageState state) => Looks.GetValueOrDefault(state, Look.Plain);
    private IEnumerable<UIImageModifier> Below() => Owner.GetAllBelow<UIImageModifier>(inactive: false).Where(other => other != this);

    private void Apply(Look look)
    {
        if (look == now) return;
        var (was, isPlain) = (now == Look.Plain, look == Look.Plain);
        now = look;
        material.Set("_ColorSpaceMtx", look.Matrix);
        material.Set("_TintAdditiveColor", new Vector4(look.Added, 0));
        if (was != isPlain) Paint(Owner, isPlain ? null : material);
    }

    private void Paint(SceneObject start, SurfaceMaterial? look)
    {
        foreach (var graphic in start.GetAll<Graphic>()) graphic.Material = look;
        foreach (var child in start.Node.Children)
            if (child.Owner.Get<UIImageModifier>() == null) Paint(child.Owner, look);
    }
}
