/*
 * Turns elapsed time into a value on the chosen curve. The type is looked up in a table that runs
 * parallel to the enum, and the sum is left to IEaseFunction, except for one curve worked out
 * here. No time is stored, so a new type counts from the next call of Get.
 */
namespace Stonewake.Game.Ui.Motion;

/// <summary>A curve that its owner may exchange, held at its end once the time is over.</summary>
public sealed class CustomEase(CustomEase.EaseType type = CustomEase.EaseType.linear_01)
{
    /// <summary>
    /// Each value is an index into Curves, so both must keep the same order and length.
    /// bounceOut_01 and bounceOut_02 lead to the same curve.
    /// </summary>
    public enum EaseType
    {
        linear_01, quadIn_01, quadOut_01, quadInOut_01, cubicIn_01, cubicOut_01, cubicInOut_01, quartIn_01, quartOut_01, quartInOut_01,
        quintIn_01, quintOut_01, quintInOut_01, expoIn_01, expoOut_01, expoInOut_01, sineIn_01, sineOut_01, sineInOut_01, circIn_01, circOut_01, circInOut_01,
        backIn_01, backOut_01, backInOut_01, bounceIn_01, bounceOut_01, bounceInOut_01, bounceOut_02, elasticIn_01, elasticOut_01, elasticInOut_01,
        sinPi2_01, acelBreak_01, cos2Pi_11, sin2Pi_00, sinPi_00, sinPi_01, sinPi2Pi_10, sin4Pi_00, sin3Pi4_00,
    }

    /// <summary>In the order of <see cref="EaseType"/>.</summary>
    private static readonly IEaseFunction.eType[] Curves =
    [
        IEaseFunction.eType.E_LINEAL, IEaseFunction.eType.E_QUAD_IN, IEaseFunction.eType.E_QUAD_OUT, IEaseFunction.eType.E_QUAD_IN_OUT,
        IEaseFunction.eType.E_CUBIC_IN, IEaseFunction.eType.E_CUBIC_OUT, IEaseFunction.eType.E_CUBIC_IN_OUT,
        IEaseFunction.eType.E_QUART_IN, IEaseFunction.eType.E_QUART_OUT, IEaseFunction.eType.E_QUART_IN_OUT,
        IEaseFunction.eType.E_QUINT_IN, IEaseFunction.eType.E_QUINT_OUT, IEaseFunction.eType.E_QUINT_IN_OUT,
        IEaseFunction.eType.E_EXPO_IN, IEaseFunction.eType.E_EXPO_OUT, IEaseFunction.eType.E_EXPO_IN_OUT,
        IEaseFunction.eType.E_SINE_IN, IEaseFunction.eType.E_SINE_OUT, IEaseFunction.eType.E_SINE_IN_OUT,
        IEaseFunction.eType.E_CIRC_IN, IEaseFunction.eType.E_CIRC_OUT, IEaseFunction.eType.E_CIRC_IN_OUT,
        IEaseFunction.eType.E_BACK_IN, IEaseFunction.eType.E_BACK_OUT, IEaseFunction.eType.E_BACK_IN_OUT,
        IEaseFunction.eType.E_BOUNCE_IN, IEaseFunction.eType.E_BOUNCE_OUT, IEaseFunction.eType.E_BOUNCE_IN_OUT, IEaseFunction.eType.E_BOUNCE_OUT,
        IEaseFunction.eType.E_ELASTIC_IN, IEaseFunction.eType.E_ELASTIC_OUT, IEaseFunction.eType.E_ELASTIC_IN_OUT,
        IEaseFunction.eType.E_SIN_PI_2, IEaseFunction.eType.E_ACCEL_BREAK, IEaseFunction.eType.E_COS_2_PI, IEaseFunction.eType.E_SIN_2_PI,
        IEaseFunction.eType.E_SIN_PI, IEaseFunction.eType.E_UNKNOWN, IEaseFunction.eType.E_SIN_PI_2_PI_2,
        IEaseFunction.eType.E_SIN_4_PI, IEaseFunction.eType.E_SIN_3_PI_4,
    ];

    public EaseType GetEaseType() => type;
    public void SetType(EaseType newType) => type = newType;

    /// <summary>1 for a duration of nothing.</summary>
    public float Get(float time, float duration)
    {
        if (duration <= 0) return 1;
        // The unsigned cast turns a negative type into a huge number, so one comparison catches
        // both ends of the range.
        if ((uint)type >= (uint)Curves.Length) return 0;
        // Only the upper end is held: 300 of 200 counts as 200, while a negative time goes on to
        // the curve.
        time = MathF.Min(time, duration);
        // sinPi_01 has only E_UNKNOWN in the table and is worked out here. It reaches 1 at about
        // 77% of the time (0.5 / 0.65) and ends near 0.89, the sine of 117 degrees.
        return type == EaseType.sinPi_01 ? MathF.Sin(0.65f * MathF.PI * time / duration) : IEaseFunction.getValue(Curves[(int)type], time, duration);
    }
}
