namespace Stonewake.Game.Collection;

/// <summary>An empty place for a creature's card. Rays tell for a moment that one is wanted here.</summary>
public sealed class ListCreatureCircularSlot : Component
{
    [Part("Rays")] private SceneObject mGONotificationRays = null!;

    private readonly VisualFXManager mFXs = new();

    [TemplateField] public float alphaInDuration { get; set; } = 0.3f;
    [TemplateField] public float alphaOutDuration { get; set; } = 0.5f;
    [TemplateField] public float alphaOutDelay { get; set; } = 1.2f;

    public void AnimateRays()
    {
        mFXs.clear();
        mFXs.addAlpha(mGONotificationRays, alphaInDuration, 0, IEaseFunction.eType.E_CIRC_IN_OUT, false, false, 0, 1);
        mFXs.addAlpha(mGONotificationRays, alphaOutDuration, alphaOutDelay, IEaseFunction.eType.E_CIRC_IN_OUT, false, false, 0);
    }

    protected override void OnFrame() => mFXs.update();
}
