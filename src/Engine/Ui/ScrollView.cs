using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Moves its content under the pointer and lets it run on.</summary>
public class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IWheelTurn, IPointerDown
{
    /// <summary>Raised with the new position after every move.</summary>
    public event Action<Vector2>? Scrolled;

    [TemplateField] public RectNode? Content { get; set; }
    [TemplateField] public bool Horizontal { get; set; }
    [TemplateField] public bool Vertical { get; set; } = true;
    [TemplateField] public bool HasInertia { get; set; } = true;
    /// <summary>The part of its speed that the content keeps for each second.</summary>
    [TemplateField] public float Slowing { get; set; } = 0.135f;
    /// <summary>Lets the content be pulled a little beyond its end.</summary>
    [TemplateField] public bool IsElastic { get; set; } = true;
    /// <summary>Units of one notch of the wheel.</summary>
    [TemplateField] public float WheelStep { get; set; } = 120;

    /// <summary>Units a second; exactly 0 after code has moved the content.</summary>
    public Vector2 Velocity { get; set; }
    public bool IsDragged { get; private set; }

    /// <summary>From 0 to 1: left to right, bottom to top.</summary>
    public Vector2 NormalisedPosition { get; set; }

    public void RemoveListeners() => Scrolled = null;

    public virtual void OnPointerDown(PointerEvent pointer) => Velocity = Vector2.Zero;
    public virtual void OnBeginDrag(PointerEvent pointer) => IsDragged = true;
    public virtual void OnDrag(PointerEvent pointer) { }
    public virtual void OnEndDrag(PointerEvent pointer) => IsDragged = false;
    public virtual void OnWheelTurn(PointerEvent pointer) { }

    protected void TellScrolled() => Scrolled?.Invoke(NormalisedPosition);
}

/// <summary>Shows where a scroll view stands, and moves it.</summary>
public class ScrollBar : Component
{
    [TemplateField] public ScrollView? View { get; set; }
    [TemplateField] public bool IsHorizontal { get; set; }
    [Part("Handle")] public RectNode? Handle;
}
