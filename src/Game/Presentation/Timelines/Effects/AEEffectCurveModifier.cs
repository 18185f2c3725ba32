namespace Stonewake.Game.Presentation.Timelines;

/// <summary>How the time of an effect runs.</summary>
public static class AEEffectCurveModifier
{
    public enum ECurveModifierType { E_CURVE_MODIFIER_SLOW_STARTING, E_CURVE_MODIFIER_LINEAR, E_CURVE_MODIFIER_SLOW_FINISHING }

    public static float GetDeltaProcessedFor(ECurveModifierType type, float delta)
    {
        delta = Math.Clamp(delta, 0, 1);
        return type switch
        {
            ECurveModifierType.E_CURVE_MODIFIER_SLOW_STARTING => delta * delta,
            ECurveModifierType.E_CURVE_MODIFIER_SLOW_FINISHING => delta * (2 - delta),
            _ => delta
        };
    }
}
