using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Shows where a scroll view stands, and moves it.</summary>
public class ScrollBar : Component, IPointerDown, IBeginDrag, IDrag, IWheelTurn
{
    private float value = -1, grip;

    /// <summary>Raised with the new value whenever the view has moved.</summary>
    public event Action<float>? Changed;

    [TemplateField] public ScrollView? View { get; set; }
    [TemplateField] public bool IsHorizontal { get; set; }
    [Part("Handle")] public RectNode Handle = null!;

    /// <summary>0 at the left or the bottom, 1 at the right or the top.</summary>
    public float Value
    {
        get => !View.Exists() ? 0 : IsHorizontal ? View.NormalisedPosition.X : View.NormalisedPosition.Y;
        set
        {
            if (!View.Exists()) return;
            var at = View.NormalisedPosition;
            View.NormalisedPosition = IsHorizontal ? at with { X = value } : at with { Y = value };
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        var own = Handle.WorldRect;
        grip = own.Contains(pointer.Position) ? Along(pointer.Position - own.Center) : 0;
        if (!own.Contains(pointer.Position)) Follow(pointer.Position);
    }

    public virtual void OnBeginDrag(PointerEvent pointer) { }
    public virtual void OnDrag(PointerEvent pointer) => Follow(pointer.Position);

    /// <summary>It may stand beside its view.</summary>
    public virtual void OnWheelTurn(PointerEvent pointer)
    {
        if (View.Exists()) View.OnWheelTurn(pointer);
    }

    protected internal override void OnLateFrame()
    {
        if (!View.Exists()) return;
        var share = MathF.Max(Along(View.VisibleShare), 0.08f);
        var now = Value;
        Vector2 from = Handle.AnchorMin, to = Handle.AnchorMax;
        var start = now * (1 - share);
        if (IsHorizontal) (from.X, to.X) = (start, start + share);
        else (from.Y, to.Y) = (start, start + share);
        if (from != Handle.AnchorMin || to != Handle.AnchorMax)
        {
            (Handle.AnchorMin, Handle.AnchorMax) = (from, to);
            Handle.SizeDelta = IsHorizontal ? Handle.SizeDelta with { X = 0 } : Handle.SizeDelta with { Y = 0 };
            Handle.AnchoredPosition = IsHorizontal ? Handle.AnchoredPosition with { X = 0 } : Handle.AnchoredPosition with { Y = 0 };
        }
        if (now == value) return;
        value = now;
        Changed?.Invoke(now);
    }

    private void Follow(Vector2 position)
    {
        Rect track = RectNode.WorldRect, own = Handle.WorldRect;
        var free = Along(track.Size) - Along(own.Size);
        if (free > 0) Value = Math.Clamp((Along(position - track.Min) - grip - Along(own.Size) / 2) / free, 0, 1);
    }

    private float Along(Vector2 v) => IsHorizontal ? v.X : v.Y;
}
