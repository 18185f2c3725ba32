using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Everything of the interface below this object. An overlay canvas fills the window, and world positions on it are pixels;
/// a world canvas stands in the scene like any other object.</summary>
public sealed class UiCanvas : Component
{
    private static readonly PerWorld<Vector2> reference = new(static () => new Vector2(1920, 1080));

    /// <summary>The size for which the interface is drawn. All of it stays visible in every window.</summary>
    public static Vector2 ReferenceSize { get => reference.Value; set => reference.Value = value; }

    private int sortOrder;

    /// <summary>A higher one is drawn, and hit, in front.</summary>
    [TemplateField]
    public int SortOrder
    {
        get => sortOrder;
        set
        {
            if (sortOrder == value) return;
            sortOrder = value;
            if (IsRunning) World.Current.Service<CanvasList>().Sort();
        }
    }

    [TemplateField] public bool IsInWorld { get; set; }

    /// <summary>The camera that shows a world canvas; none stands for every camera that sees its layer.</summary>
    [TemplateField] public ViewCamera? Camera { get; set; }

    /// <summary>Pixels of one unit on an overlay canvas.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>How finely a world canvas is painted: as if one unit were a unit of the reference size.</summary>
    internal float PixelsPerUnit => World.Current.Window.Size.Y / ReferenceSize.Y;

    /// <summary>Raised by everything that changes the picture of this canvas; the drawing side builds it again when this number has moved.</summary>
    public int Version { get; private set; }

    internal void Changed() => Version++;

    internal override void Attached() => RectNode.Canvas = this;

    protected internal override void OnEnabled()
    {
        Fit();
        World.Current.Service<CanvasList>().Add(this);
    }

    protected internal override void OnDisabled() => World.Current.Service<CanvasList>().Remove(this);

    /// <summary>Brings an overlay canvas to the size of the window.</summary>
    internal void Fit()
    {
        if (IsInWorld || Node is not RectNode rect || Node.Parent is RectNode) return;
        var window = World.Current.Window.Size;
        var scale = MathF.Max(0.01f, MathF.Min(window.X / ReferenceSize.X, window.Y / ReferenceSize.Y));
        if (scale == Scale && rect.SizeDelta == window / scale && rect.AnchoredPosition == window / 2) return;
        Scale = scale;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = window / scale;
        rect.AnchoredPosition = window / 2;
        rect.LocalScale = new Vector3(scale, scale, scale);
    }
}
