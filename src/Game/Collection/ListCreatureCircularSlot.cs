namespace Stonewake.Game.Collection;

/// <summary>A place for a creature's card. Rays can greet whoever takes it.</summary>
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

    /// <summary>Its card jumps into it, after so many seconds.</summary>
    public void Appear(float delay)
    {
        if (!Owner.GetBelow<ListCreatureCircularCard>().Exists(out var card)) return;
        var size = card.Node.LocalScale;
        card.Node.LocalScale = Vector3.Zero;
        mFXs.addScale(card.Owner, 0.25f, delay, IEaseFunction.eType.E_BACK_OUT, false, false, Vector3.Zero, size);
    }

    protected override void OnFrame() => mFXs.update();
}
