using Stonewake.Engine.Animation;
using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Fits an effect to the place where it is shown: its size, speed and direction, whatever it hangs on.</summary>
public sealed class ParticleEffectComposer : Component
{
    private const float MadeFor = 1.6f, Smallest = 0.9f, Largest = 1.9f;

    private readonly List<ClipState> clips = [];
    private Emitter[] m_kParticles = [];
    private ParticleScaler? m_kParticleScaler;
    private Node? m_kCurrentParentTransform;
    private Quaternion m_InitialLocalRotation = Quaternion.Identity;
    private float m_ModelScale = 1, m_PreviousScale = -1, fromParent = 1;
    private bool isBegun;

    /// <summary>The size that was asked for.</summary>
    public float m_Scale { get; set; } = 1;

    /// <summary>Keeps its direction in the world.</summary>
    [TemplateField] public bool m_IgnoreParentRotation { get; set; }
    [TemplateField] public bool m_CameraFacing { get; set; }

    /// <summary>Is never slower or faster than made.</summary>
    [TemplateField] public bool m_StayAtOriginalTimeScale { get; set; }

    /// <summary>Shown in the interface, by its <see cref="ParticlesHolder"/>.</summary>
    [TemplateField] public bool UIParticle { get; set; }
    [TemplateField] public bool UIParticleKeepVisible { get; set; }

    /// <summary>Begins by itself.</summary>
    [TemplateField] public bool m_Autostart { get; set; } = true;

    public bool IgnoreParentScale { get; set; }

    /// <summary>Mirrored from left to right, or from top to bottom.</summary>
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Seen in front of everything.</summary>
    public bool Overlay { get; set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>Everything about the effect has its direction from now on.</summary>
    public void Initialize() => m_InitialLocalRotation = Node.LocalRotation;

    /// <summary>The effect is as large as something on this node.</summary>
    public void SetInitialParent(Node? kInitialParent)
    {
        if (kInitialParent != null) m_ModelScale = Round(kInitialParent.WorldScale.X);
    }

    /// <summary>Effects are made for somebody of this height; the others get larger or smaller ones.</summary>
    public void FitTo(BoxShape? box)
    {
        if (box != null) m_ModelScale = Math.Clamp(box.WorldBounds.Size.Y / MadeFor, Smallest, Largest);
    }

    /// <summary>Begins at once instead of in the next frame.</summary>
    public void Begin()
    {
        if (isBegun) return;
        isBegun = true;
        if (UIParticle && !UIParticleKeepVisible && ParticlesHolder.SharedInstance.Exists(out var holder)) holder.RegistryUIParticleToCurrentUIBase(Owner);
        Compose();
        if (m_Autostart)
            foreach (var emitter in m_kParticles) emitter.Play();
        // What began in this frame is a frame old when it is drawn.
        foreach (var emitter in m_kParticles) emitter.Step(Owner.World!.Clock.GameDelta);
    }

    protected override void OnCreated()
    {
        m_kParticleScaler = Owner.GetOrAdd<ParticleScaler>();
        m_kParticles = [.. Owner.GetAllBelow<Emitter>(inactive: false)];
        foreach (var player in Owner.GetAllBelow<ClipPlayer>(inactive: false)) clips.AddRange(player.States);
    }

    protected override void OnFirstFrame() => Begin();

    protected override void OnLateFrame() => Compose();

    protected override void OnDestroyed()
    {
        if (UIParticle && ParticlesHolder.SharedInstance.Exists(out var holder)) holder.UnRegistryUIParticleToCurrentUIBase(Owner);
    }

    private static float Round(float value) => MathF.Round(value, 2, MidpointRounding.ToEven);

    private void Compose()
    {
        if (Node.Parent != m_kCurrentParentTransform || m_PreviousScale < 0)
        {
            m_kCurrentParentTransform = Node.Parent;
            // The size of the parent is taken out: only the size that was asked for counts.
            fromParent = Node.Parent.Exists(out var parent) && parent.WorldScale.X != 0 ? 1 / parent.WorldScale.X : 1;
            if (UIParticle) m_ModelScale = 1 / fromParent;
        }
        Turn();
        var speed = m_StayAtOriginalTimeScale ? 1 : TimeScale;
        foreach (var clip in clips) clip.Speed = speed;
        foreach (var emitter in m_kParticles)
        {
            (emitter.SimulationSpeed, emitter.IsOverlay) = (speed, Overlay);
            emitter.Mirror = new Vector2(FlipX ? -1 : 1, FlipY ? -1 : 1);
        }
        var scale = m_Scale * (IgnoreParentScale ? 1 : m_ModelScale);
        if (scale == m_PreviousScale) return;
        Node.LocalScale = new Vector3(scale * fromParent);
        m_kParticleScaler!.Scale(m_PreviousScale > 0 && !m_kParticleScaler.m_resetFirst ? scale / m_PreviousScale : scale);
        m_PreviousScale = scale;
    }

    private void Turn()
    {
        if (m_CameraFacing)
        {
            var camera = ViewCamera.Main;
            if (camera != null) Node.LookAt(Node.Position * 2 - camera.Node.Position);
        }
        else if (m_IgnoreParentRotation) Node.Rotation = m_InitialLocalRotation;
    }
}
