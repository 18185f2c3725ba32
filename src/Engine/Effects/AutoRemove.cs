using Stonewake.Engine.Animation;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>While enabled, removes its object as soon as everything on it and below it has ended.</summary>
public sealed class AutoRemove : Component
{
    /// <summary>One further object that goes with it.</summary>
    [TemplateField] public SceneObject? With { get; set; }

    protected internal override void OnLateFrame()
    {
        if (HasLife(Owner)) return;
        if (With != null) With.Destroy();
        Owner.Destroy();
    }

    private static bool HasLife(SceneObject thing)
    {
        foreach (var component in thing.Components)
            if (component is ILasting { IsAlive: true } or ClipPlayer { IsPlaying: true }) return true;
        foreach (var child in thing.Node.Children)
            if (child.Owner.ActiveSelf && HasLife(child.Owner)) return true;
        return false;
    }
}
