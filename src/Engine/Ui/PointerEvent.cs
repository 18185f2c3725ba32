using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>One touch from its press to its release. The same object goes to every handler.</summary>
public sealed class PointerEvent
{
    /// <summary>In pixels from the bottom left.</summary>
    public Vector2 Position { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    /// <summary>Way since the last frame.</summary>
    public Vector2 Delta { get; internal set; }
    /// <summary>Notches of the wheel.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>The front object under the pointer, exactly as hit.</summary>
    public SceneObject? Hit { get; internal set; }
    /// <summary>The object whose handler took the press.</summary>
    public SceneObject? Pressed { get; internal set; }
    /// <summary>The object that is being dragged.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>A drag takes the click away; handlers may do the same.</summary>
    public bool MayClick { get; set; }
}

// A pointer event goes to the nearest object, from the one hit upwards, with a component that handles it.
public interface IPointerDown { void OnPointerDown(PointerEvent pointer); }
public interface IPointerUp { void OnPointerUp(PointerEvent pointer); }
public interface IPointerClick { void OnPointerClick(PointerEvent pointer); }
public interface IPointerEnter { void OnPointerEnter(PointerEvent pointer); }
public interface IPointerExit { void OnPointerExit(PointerEvent pointer); }
public interface IBeginDrag { void OnBeginDrag(PointerEvent pointer); }
public interface IDrag { void OnDrag(PointerEvent pointer); }
public interface IEndDrag { void OnEndDrag(PointerEvent pointer); }
public interface IWheelTurn { void OnWheelTurn(PointerEvent pointer); }
