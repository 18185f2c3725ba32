using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Presentation;

/// <summary>The handle of one character's model.</summary>
public sealed class AnimatorManager(SceneObject model)
{
    public enum eTint { E_HIT, E_HEAL, E_FREEZE, E_NEUTRAL }

    private eTint mCurrentTint = eTint.E_NEUTRAL;

    /// <summary>Actions are played on it.</summary>
    public SceneObject? ModelRoot { get; private set; } = model;

    public bool Selected { get; set; }

    /// <summary>The model answers taps.</summary>
    public bool IsTouchable { get; set; } = true;

    public void tint(eTint tint, float duration, float decayDelay = 0, bool force = false)
    {
        if (tint != mCurrentTint || force) mCurrentTint = tint;
    }

    public void wobbly() { }
    public void showModel(float time, float fromAlpha, float toAlpha, float delay) { }
    public void update() { }
    public void TurnAnimatedFXs(bool on) { }
    public void RemoveAllPermanentParticles() { }

    public void setPositionAndScale(float scale, bool gameplay)
    {
        if (ModelRoot == null) return;
        ModelRoot.Node.LocalPosition = Vector3.Zero;
        ModelRoot.Node.LocalScale = new Vector3(scale);
    }

    public void destroy()
    {
        // Not at once: the character may stand below its model and be on its way out itself.
        if (ModelRoot.Exists()) ModelRoot.Destroy();
        ModelRoot = null;
    }
}
