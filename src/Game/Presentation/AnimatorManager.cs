namespace Stonewake.Game.Presentation;

/// <summary>The handle of one character's model.</summary>
public sealed class AnimatorManager
{
    public SceneObject? ModelRoot { get; init; }
}
