using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>Makes the cameras that see its layer tremble; a clip lets its strength rise and fall.</summary>
public sealed class ViewShake : Component
{
    [TemplateField] public float Strength { get; set; }

    /// <summary>How far a camera is moved at this moment, to its right and up.</summary>
    public static Vector2 Offset(SceneViews views, ViewCamera camera, double time)
    {
        var strength = 0f;
        foreach (var shake in views.Shakes)
            if (Layers.Contains(camera.LayerMask, shake.Owner.Layer)) strength += shake.Strength;
        return strength == 0 ? Vector2.Zero : new Vector2((float)Math.Sin(time * 91), (float)Math.Cos(time * 77)) * (strength * 0.3f);
    }

    protected internal override void OnEnabled() => Owner.World!.Service<SceneViews>().Shakes.Add(this);
    protected internal override void OnDisabled() => Owner.World!.Service<SceneViews>().Shakes.Remove(this);
}
