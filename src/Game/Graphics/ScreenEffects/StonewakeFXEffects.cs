namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>The air of some arenas: blown sand that dims the picture, or heat that makes it waver.</summary>
public sealed class StonewakeFXEffects : ScreenEffect
{
    private const string Shader = "Stonewake/FX/Effects";
    private const float LongestTime = 100;

    private bool m_bGrainEnabled, m_bHotEnabled;

    [TemplateField] public float Size { get; set; } = 0.55f;
    [TemplateField] public float Smooth { get; set; } = 0.01f;
    [TemplateField] public float Scale { get; set; } = 1;
    [TemplateField] public float Speed { get; set; } = 0.2f;
    [TemplateField] public float SpeedX { get; set; } = 0.3f;
    [TemplateField] public float SpeedY { get; set; } = 0.3f;
    [TemplateField] public float Intensity { get; set; } = 3;
    [TemplateField] public float Frequency { get; set; } = 4;
    [TemplateField] public float Angle { get; set; } = 7;
    [TemplateField] public float Delta { get; set; } = 20;
    [TemplateField] public float Intence { get; set; } = 400;
    [TemplateField] public float Emboss { get; set; } = 0.3f;
    [TemplateField] public float HeightScale { get; set; } = 0.5f;
    [TemplateField] public float NoiseScale { get; set; } = 0.02f;
    [TemplateField] public float WaveSpeed { get; set; } = 2.5f;
    [TemplateField] public float Strength { get; set; } = 5;

    /// <summary>Its own clock, in seconds.</summary>
    public float TimeX { get; private set; } = 1;

    protected override (string Name, float Value)[] OwnValues =>
    [
        ("_FXSize", Size), ("_FXSmooth", Smooth), ("_FXScale", Scale), ("_Speed", Speed),
        ("_SpeedX", SpeedX), ("_SpeedY", SpeedY), ("_Intensity", Intensity), ("_Frequency", Frequency),
        ("_Angle", Angle), ("_Delta", Delta), ("_Intence", Intence), ("_Emboss", Emboss),
        ("_HeightScale", HeightScale), ("_NoiseScale", NoiseScale), ("_WaveSpeed", WaveSpeed), ("_Strength", Strength),
    ];

    public void SetGrainEffectEnabled(bool enabled) => m_bGrainEnabled = enabled;
    public void SetHotEffectEnabled(bool enabled) => m_bHotEnabled = enabled;

    public override bool IsNeeded => m_bGrainEnabled || m_bHotEnabled;

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (MaterialFor(Shader).Exists(out var material))
        {
            TimeX += World.Current.Clock.GameDelta;
            if (TimeX > LongestTime) TimeX -= LongestTime;
            material.SetKeyword("STONEWAKE_FX_GRAIN", m_bGrainEnabled);
            material.SetKeyword("STONEWAKE_FX_HOT", m_bHotEnabled);
            material.Set("_TimeX", TimeX);
            Send(material);
        }
        device.Pass(source, target, material);
    }
}
