namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows an effect in the interface, made like those of battles: where one is a unit wide, the other is as wide as <see cref="UnitSize"/>.</summary>
public sealed class UIParticleEffect : Component
{
    [TemplateField] public string Effect { get; set; } = "";
    [TemplateField] public float UnitSize { get; set; } = 100;

    protected override void OnFirstFrame()
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(Effect);
        if (template == null) return;
        var made = template.Create(Node);
        UIUtils.setLayer(made, "CanvasParticles");
        var composer = made.GetOrAdd<ParticleEffectComposer>();
        (composer.UIParticle, composer.m_Scale) = (true, UnitSize);
        composer.Begin();
    }
}
