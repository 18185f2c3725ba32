namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>The air of some arenas: blown sand that dims the picture, or heat that makes it waver.</summary>
public sealed class StonewakeFXEffects : ScreenEffect
{
    private const string Shader = "Stonewake/FX/Effects";
    private const float LongestTime = 100;

    private float timeX = 1;
    private bool m_bGrainEnabled, m_bHotEnabled;

    [TemplateField] public float Size { get; set; } = 0.55f;
    [TemplateField] public float Speed { get; set; } = 0.2f;
    [TemplateField] public float Intensity { get; set; } = 3;
    [TemplateField] public float Frequency { get; set; } = 4;
    [TemplateField] public float WaveSpeed { get; set; } = 2.5f;
    [TemplateField] public float Strength { get; set; } = 5;

    public void SetGrainEffectEnabled(bool enabled) => m_bGrainEnabled = enabled;
    public void SetHotEffectEnabled(bool enabled) => m_bHotEnabled = enabled;

    public override bool IsNeeded => m_bGrainEnabled || m_bHotEnabled;

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (MaterialFor(Shader).Exists(out var material))
        {
            timeX += World.Current.Clock.GameDelta;
            if (timeX > LongestTime) timeX -= LongestTime;
            material.SetKeyword("STONEWAKE_FX_GRAIN", m_bGrainEnabled);
            material.SetKeyword("STONEWAKE_FX_HOT", m_bHotEnabled);
            material.Set("_TimeX", timeX);
            material.Set("_FXSize", Size);
            material.Set("_Speed", Speed);
            material.Set("_Intensity", Intensity);
            material.Set("_Frequency", Frequency);
            material.Set("_WaveSpeed", WaveSpeed);
            material.Set("_Strength", Strength);
        }
        device.Pass(source, target, material);
    }
}
