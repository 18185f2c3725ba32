using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Graphics;

/// <summary>Works on the finished picture of the camera on the same object. Effects follow each other in the order of the components.</summary>
public abstract class CameraEffect : Component
{
    /// <summary>False while it would leave the picture as it is.</summary>
    public virtual bool IsNeeded => true;

    /// <summary>Must fill the target; a plain copy is <c>device.Pass(source, target)</c>.</summary>
    public abstract void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target);
}
