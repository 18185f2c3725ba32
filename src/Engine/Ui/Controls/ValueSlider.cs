using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>A value that the player drags along the element.</summary>
public class ValueSlider : Selectable, IBeginDrag, IDrag
{
    private float value;

    /// <summary>Raised with the new value.</summary>
    public event Action<float>? Changed;

    /// <summary>The player has let go of it.</summary>
    public event Action? LetGo;

    [TemplateField] public float Smallest { get; set; }
    [TemplateField] public float Largest { get; set; } = 1;
    [TemplateField] public bool WholeNumbers { get; set; }
    /// <summary>From bottom to top instead of from left to right.</summary>
    [TemplateField] public bool IsUpright { get; set; }

    /// <summary>A picture that is filled up to the value.</summary>
    [Part("Fill")] public ImageView? Fill;
    /// <summary>Stands at the value.</summary>
    [Part("Handle")] public RectNode? Handle;

    [TemplateField]
    public float Value
    {
        get => value;
        set => Set(value, tell: true);
    }

    /// <summary>The value from 0 to 1.</summary>
    public float Share
    {
        get => Largest > Smallest ? (value - Smallest) / (Largest - Smallest) : 0;
        set => Value = Smallest + value * (Largest - Smallest);
    }

    public void SetSilently(float number) => Set(number, tell: false);
    public void RemoveListeners() => (Changed, LetGo) = (null, null);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer.Position);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (CanBeUsed) LetGo?.Invoke();
    }

    public virtual void OnBeginDrag(PointerEvent pointer) { }
    public virtual void OnDrag(PointerEvent pointer) => Follow(pointer.Position);

    protected internal override void OnCreated() => ShowValue();

    private void Set(float number, bool tell)
    {
        number = Math.Clamp(number, Smallest, MathF.Max(Smallest, Largest));
        if (WholeNumbers) number = MathF.Round(number);
        if (value == number) return;
        value = number;
        ShowValue();
        if (tell) Changed?.Invoke(number);
    }

    private void Follow(Vector2 position)
    {
        if (!CanBeUsed) return;
        var area = RectNode.WorldRect;
        Share = IsUpright ? (position.Y - area.Y) / MathF.Max(area.Height, 1) : (position.X - area.X) / MathF.Max(area.Width, 1);
    }

    private void ShowValue()
    {
        if (Fill.Exists()) Fill.FillAmount = Share;
        if (!Handle.Exists()) return;
        var at = IsUpright ? new Vector2(0.5f, Share) : new Vector2(Share, 0.5f);
        Handle.AnchorMin = Handle.AnchorMax = at;
        Handle.AnchoredPosition = Vector2.Zero;
    }
}
