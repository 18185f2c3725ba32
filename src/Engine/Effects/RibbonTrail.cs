using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Effects;

/// <summary>A ribbon behind its node, or between two nodes such as the ends of a weapon.</summary>
public sealed class RibbonTrail : SurfaceView, ILasting
{
    public readonly record struct Section(Vector3 From, Vector3 To, double Time);

    private readonly List<Section> sections = [];
    private double stopAt = double.MaxValue;
    private float fading = 1;

    /// <summary>The edges of a weapon's trail; with none the ribbon is as wide as <see cref="Width"/> and faces the camera.</summary>
    [TemplateField] public Node? FromNode { get; set; }
    [TemplateField] public Node? ToNode { get; set; }

    /// <summary>Seconds that a piece stays.</summary>
    [TemplateField] public float Keep { get; set; } = 0.3f;
    [TemplateField] public float Width { get; set; } = 0.2f;
    [TemplateField] public LifeColours Colours { get; set; } = new(Vector3.One);
    /// <summary>1 adds light, 0 covers.</summary>
    [TemplateField] public float Light { get; set; } = 1;
    /// <summary>Removes its object once it has faded after the node came to rest.</summary>
    [TemplateField] public bool RemovesItself { get; set; }

    public ReadOnlySpan<Section> Sections => CollectionsMarshal.AsSpan(sections);
    public bool IsBetweenNodes => FromNode != null && ToNode != null;
    public bool IsAlive => sections.Count > 0 && Now < stopAt;

    /// <summary>1 at first, then falling to 0 while it stops.</summary>
    public float Strength => stopAt == double.MaxValue ? 1 : Math.Clamp((float)(stopAt - Now) / fading, 0, 1);

    public override Bounds WorldBounds => new(Node.Position, Vector3.One);

    /// <summary>Fades out within so many seconds of game time.</summary>
    public void StopSmoothly(float seconds)
    {
        if (stopAt != double.MaxValue) return;
        (fading, stopAt) = (MathF.Max(seconds, 0.001f), Now + seconds);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        sections.Clear();
    }

    protected internal override void OnLateFrame()
    {
        var now = Now;
        sections.RemoveAll(section => section.Time < now - Keep);
        var (from, to) = IsBetweenNodes ? (FromNode!.Position, ToNode!.Position) : (Node.Position, Node.Position);
        var moved = sections.Count == 0 || (sections[^1].From - from).LengthSquared() + (sections[^1].To - to).LengthSquared() > 1e-6f;
        if (moved && now < stopAt) sections.Add(new Section(from, to, now));
        else if (RemovesItself && (sections.Count == 0 || now >= stopAt)) Owner.Destroy();
    }

    private double Now => (Owner.World ?? World.Current).Clock.GameTime;
}
