using Stonewake.Engine.Animation;

namespace Stonewake.Game.Presentation.Characters;

/// <summary>The handle of one character's model. Its owner calls <see cref="update"/> once a frame.</summary>
public sealed partial class AnimatorManager
{
    public enum eTint { E_HIT, E_HEAL, E_FREEZE, E_NEUTRAL }

    private const float ShakeLength = 0.5f, ShakeWidth = 0.1f, ShakeHeight = 1 / 30f, WayHome = 0.25f;

    /// <summary>By tint; the colour flashes over the whole model.</summary>
    private static readonly Colour[] HitColours = [Colour.White, new(0, 1, 0), new(0, 0, 1), Colour.White with { A = 0 }];

    private readonly SceneObject? animated;
    private readonly Vector3 mInitialLocalPosition;
    private readonly CronoVariable mWobblyCrono = new(0);
    private eTint mCurrentTint = eTint.E_NEUTRAL;
    private Colour mWhiteHitColor = Colour.White;
    private Crono? mWhiteHitCrono, mWhiteHitDecayDelayCrono;
    private VisualFXManager? mFXs;
    private bool isShaking;

    /// <param name="template">None gives a handle without a model.</param>
    public AnimatorManager(ObjectTemplate? template)
    {
        if (template == null) return;
        ModelRoot = template.Create();
        // What plays clips on it is moved when the model shakes.
        var player = ModelRoot.GetBelow<ClipPlayer>();
        if (player == null) return;
        animated = player.Owner;
        mInitialLocalPosition = animated.Node.LocalPosition;
    }

    /// <summary>Stands for a fighter in a battle that nobody watches: it plays and shows nothing.</summary>
    public bool IsUnseen { get; init; }

    /// <summary>Actions are played on it.</summary>
    public SceneObject? ModelRoot { get; private set; }

    public SceneObject? Prefab => ModelRoot;

    /// <summary>The part with the meshes and the box.</summary>
    public SceneObject? Body => ModelRoot == null ? null : ModelRoot.FindChild("Model");

    /// <summary>The model answers taps.</summary>
    public bool IsTouchable
    {
        set
        {
            var box = Body == null ? null : Body.Get<BoxShape>();
            if (box != null) box.ComponentEnabled = value;
        }
    }

    private StonewakeShadersUpdater? Shaders => ModelRoot == null ? null : ModelRoot.GetBelow<StonewakeShadersUpdater>();

    /// <summary>Of the model in its own size.</summary>
    public float Height => Body.Exists(out var body) && body.Get<BoxShape>().Exists(out var box) ? (box.Centre.Y + box.Size.Y / 2) * box.Node.LocalScale.Y : 0;

    /// <summary>Puts the model at the origin. In a battle it looks where its mark looks.</summary>
    public void setPositionAndScale(float scale, bool gameplay)
    {
        if (ModelRoot == null) return;
        ModelRoot.Node.Position = Vector3.Zero;
        if (gameplay) ModelRoot.Node.LocalAngles = new Vector3(0, 180, 0);
        ModelRoot.Node.LocalScale = new Vector3(scale);
    }

    /// <summary>Puts the model back above its place. Whoever was stopped far from it is seen to fly there.</summary>
    public void GoHome()
    {
        if (ModelRoot == null || !Body.Exists(out var body)) return;
        var (place, seen) = (ModelRoot.Node, body.Node.Position);
        place.LocalPosition = new Vector3(0, place.LocalPosition.Y, 0);
        if (Vector3.Distance(body.Node.Position, seen) < ShakeWidth) return;
        body.Node.Position = seen;
        (mFXs ??= new VisualFXManager()).addMovement(
            body, WayHome, 0, IEaseFunction.eType.E_SINE_OUT, false, false, Vector3.Zero, local: true, ICrono.eType.E_VARIABLE);
    }

    /// <summary>Shakes the model for a moment.</summary>
    public void wobbly() => mWobblyCrono.reset(ShakeLength);

    /// <summary>Colours the model and lets the colour fade. The same tint again is ignored until there was another one.</summary>
    /// <param name="decayDelay">Seconds of full colour before that.</param>
    public void tint(eTint tint, float duration, float decayDelay = 0, bool force = false)
    {
        if (IsUnseen || tint == mCurrentTint && !force) return;
        mCurrentTint = tint;
        var isNeutral = tint == eTint.E_NEUTRAL;
        mWhiteHitColor = HitColours[(int)tint];
        mWhiteHitDecayDelayCrono = isNeutral || decayDelay == 0 ? null : new Crono(decayDelay);
        mWhiteHitCrono = isNeutral ? null : new Crono(duration);
        if (isNeutral) SendHitColour();
    }

    public void update()
    {
        mFXs?.update();
        Shake();
        if (mWhiteHitDecayDelayCrono is { } hold)
        {
            SendHitColour();
            if (!hold.Finished) return;
            mWhiteHitDecayDelayCrono = null;
            mWhiteHitCrono?.reset(-1);
        }
        if (mWhiteHitCrono is not { } fade) return;
        if (fade.Finished) mWhiteHitCrono = null;
        mWhiteHitColor = mWhiteHitColor with { A = fade.Finished ? 0 : fade.ProportionPerOneInv };
        SendHitColour();
    }

    public void TurnAnimatedFXs(bool on)
    {
        var shaders = Shaders;
        if (shaders != null) shaders.TurnAnimatedFXs(on);
    }

    /// <summary>For the dead.</summary>
    public void TurnFXsOff()
    {
        var shaders = Shaders;
        if (shaders != null) shaders.TurnFXsOff();
    }

    /// <summary>Those of the actions for which this holds.</summary>
    public void RemovePermanentParticles(Predicate<string> isOver)
    {
        if (ModelRoot != null && ModelRoot.Get<AEParticlesController>().Exists(out var particles)) particles.RemovePermanentParticles(isOver);
    }

    public void changeToGhost()
    {
        var ghost = ModelRoot == null ? null : ModelRoot.GetBelow<CharacterGhostController>();
        if (ghost != null) ghost.changeToGhost();
    }

    public void changeToNormal()
    {
        var ghost = ModelRoot == null ? null : ModelRoot.GetBelow<CharacterGhostController>();
        if (ghost != null) ghost.changeToNormal();
    }

    public void destroy()
    {
        // Not at once: the character may stand below its model and be on its way out itself.
        if (ModelRoot.Exists())
        {
            if (ModelRoot.Get<AEEventsController>().Exists(out var controller)) controller.destroy();
            ModelRoot.Destroy();
        }
        ModelRoot = null;
    }

    private void Shake()
    {
        if (animated == null || mWobblyCrono.Finished && !isShaking) return;
        isShaking = !mWobblyCrono.Finished;
        var random = World.Current.Service<UniformRandom>();
        animated.Node.LocalPosition = isShaking
            ? new Vector3(random.Range(-ShakeWidth, ShakeWidth), random.Range(0, ShakeHeight), random.Range(-ShakeWidth, ShakeWidth))
            : mInitialLocalPosition;
    }

    private void SendHitColour()
    {
        var shaders = Shaders;
        if (shaders != null) shaders.SetHitColor(mWhiteHitColor);
    }
}
