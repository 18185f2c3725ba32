namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Whom an action is aimed at, and where it stood when the action began.</summary>
public sealed class TargetInfo(SceneObject target)
{
    public SceneObject Target => target;
    public Vector3 position { get; } = target.Node.Position;
    public BoxShape? boxCollider => target.Get<BoxShape>();
    public BoxShape? modelBoxCollider
    {
        get
        {
            var model = target.FindChild("Model");
            return model == null ? null : model.Get<BoxShape>();
        }
    }
}
