namespace Stonewake.Game.Graphics.Reflections;

/// <summary>How an arena looks in its shiny floors.</summary>
public sealed class StonewakeReflectionConfiguration : Component
{
    [TemplateField] public float m_fReflectionRoughnessPower { get; set; } = 1;
    /// <summary>How high things are in the mirror.</summary>
    [TemplateField] public float m_fReflectionScaleModelGlobal { get; set; } = 0.8f;
    /// <summary>How far up they can be seen, and how suddenly they end.</summary>
    [TemplateField] public float m_fYReflectionDistanceGlobal { get; set; } = 1.3f;
    [TemplateField] public float m_fYReflectionPowerGlobal { get; set; } = 2;

    /// <summary>Of the arena that is open, if it has one.</summary>
    public static StonewakeReflectionConfiguration? Current =>
        ObjectSearch.Find("Arena/Model").Exists(out var model) ? model.Get<StonewakeReflectionConfiguration>() : null;
}
