using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Finds what lies under the pointer and tells it what the pointer does.</summary>
public sealed class PointerRouter
{
    public static PointerRouter Current => World.Current.Service<PointerRouter>();

    /// <summary>All graphics under a point in pixels, front to back: the objects exactly as hit.</summary>
    public List<SceneObject> HitAll(Vector2 point) => [];

    /// <summary>The front one of them.</summary>
    public SceneObject? Hit(Vector2 point) => null;
}
