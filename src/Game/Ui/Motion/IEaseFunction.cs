/*
 * Turns the elapsed part of a change into the share of the way that it has covered. getValue
 * divides the time by the total and picks a formula by type. Many curves are given only as their
 * beginning: Out turns such a curve round so that it slows down at the end, and InOut joins both
 * forms at the middle. Bounces and springs have helpers of their own. Angles are in degrees until
 * Sin and Cos convert them.
 */
namespace Stonewake.Game.Ui.Motion;

/// <summary>Curves from 0 to 1 that make a change look natural. Some run past their end and come back, some end where they began.</summary>
public static class IEaseFunction
{
    /// <summary>
    /// The order matters: getRandomEaseFunction casts a number between 0 and that of E_SINE_OUT, so
    /// curves that do not lead from 0 to 1 have to stay behind it.
    /// </summary>
    public enum eType
    {
        E_ACCEL_BREAK, E_LINEAL, E_BACK_IN, E_BACK_IN_OUT, E_BACK_OUT, E_CIRC_IN, E_CIRC_IN_OUT, E_CIRC_OUT, E_CUBIC_IN, E_CUBIC_IN_OUT, E_CUBIC_OUT,
        E_BOUNCE_IN, E_BOUNCE_IN_OUT, E_BOUNCE_OUT, E_ELASTIC_IN, E_ELASTIC_IN_OUT, E_ELASTIC_OUT, E_EXPO_IN, E_EXPO_IN_OUT, E_EXPO_OUT,
        E_QUAD_IN, E_QUAD_IN_OUT, E_QUAD_OUT, E_QUART_IN, E_QUART_IN_OUT, E_QUART_OUT, E_QUINT_IN, E_QUINT_IN_OUT, E_QUINT_OUT,
        E_SINE_IN, E_SINE_IN_OUT, E_SINE_OUT, E_SIN_2_PI, E_SIN_3_PI_4, E_SIN_4_PI, E_SIN_PI, E_SIN_PI_2, E_SIN_PI_2_PI_2,
        E_COS_2_PI, E_ABS_SIN_2_PI, E_ONE_MINUS_ABS_SIN_2_PI, E_PERIODIC_LINEAL, E_UNKNOWN
    }

    /// <summary>
    /// These make the back curves swing out first: at half time E_BACK_IN gives 0.25 * (2.70158 *
    /// 0.5 - 1.70158), about -0.088.
    /// </summary>
    private const float Overshoot = 1.70158f, WideOvershoot = 2.5949094f;

    /// <summary>One of those that lead from 0 to 1.</summary>
    public static eType getRandomEaseFunction() => (eType)World.Current.Random.Range(0, (int)eType.E_SINE_OUT);

    /// <summary>How far a change is after some of its time. Neither end is clamped.</summary>
    public static float getValue(eType type, float time, float total)
    {
        // A total of 0 gives no usable number. IVisualFX avoids it by asking for 1 of 1 when its
        // time is over, which a time of 0 is at once.
        var u = time / total;
        // E_LINEAL and E_UNKNOWN have no arm of their own and fall through to the last one, which
        // returns the share of time unchanged.
        return type switch
        {
            eType.E_ACCEL_BREAK => (Sin(u * 180 - 90) + 1) / 2,
            eType.E_BACK_IN => u * u * ((Overshoot + 1) * u - Overshoot),
            eType.E_BACK_IN_OUT => InOut(u, v => v * v * ((WideOvershoot + 1) * v - WideOvershoot)),
            eType.E_BACK_OUT => Out(u, v => v * v * ((Overshoot + 1) * v - Overshoot)),
            eType.E_CIRC_IN => Circle(u),
            eType.E_CIRC_IN_OUT => InOut(u, Circle),
            eType.E_CIRC_OUT => Out(u, Circle),
            eType.E_CUBIC_IN => Power(u, 3),
            eType.E_CUBIC_IN_OUT => InOut(u, v => Power(v, 3)),
            eType.E_CUBIC_OUT => Out(u, v => Power(v, 3)),
            eType.E_BOUNCE_IN => 1 - Bounce(1 - u),
            eType.E_BOUNCE_IN_OUT => u < 0.5f ? (1 - Bounce(1 - 2 * u)) / 2 : (Bounce(2 * u - 1) + 1) / 2,
            eType.E_BOUNCE_OUT => Bounce(u),
            eType.E_ELASTIC_IN => -Exponential(u) * Sin((u - 1 - 0.075f) * 360 / 0.3f),
            eType.E_ELASTIC_IN_OUT => Spring(2 * u - 1),
            eType.E_ELASTIC_OUT => u is 0 or 1 ? u : MathF.Pow(2, -10 * u) * Sin((u - 0.075f) * 360 / 0.3f) + 1,
            eType.E_EXPO_IN => Exponential(u),
            eType.E_EXPO_IN_OUT => InOut(u, Exponential),
            eType.E_EXPO_OUT => u == 1 ? 1 : 1 - MathF.Pow(2, -10 * u),
            eType.E_QUAD_IN => u * u,
            eType.E_QUAD_IN_OUT => InOut(u, v => v * v),
            eType.E_QUAD_OUT => u * (2 - u),
            eType.E_QUART_IN => Power(u, 4),
            eType.E_QUART_IN_OUT => InOut(u, v => Power(v, 4)),
            eType.E_QUART_OUT => Out(u, v => Power(v, 4)),
            eType.E_QUINT_IN => Power(u, 5),
            eType.E_QUINT_IN_OUT => InOut(u, v => Power(v, 5)),
            eType.E_QUINT_OUT => Out(u, v => Power(v, 5)),
            eType.E_SINE_IN => 1 - Cos(u * 90),
            eType.E_SINE_IN_OUT => (1 - Cos(u * 180)) / 2,
            eType.E_SINE_OUT or eType.E_SIN_PI_2 => Sin(u * 90),
            eType.E_SIN_2_PI => Sin(u * 360),
            eType.E_SIN_3_PI_4 => Sin(u * 540),
            eType.E_SIN_4_PI => Sin(u * 720),
            eType.E_SIN_PI => Sin(u * 180),
            eType.E_SIN_PI_2_PI_2 => Cos(u * 90),
            eType.E_COS_2_PI => Cos(u * 360),
            eType.E_ABS_SIN_2_PI => MathF.Abs(Sin(u * 360)),
            eType.E_ONE_MINUS_ABS_SIN_2_PI => 1 - MathF.Abs(Sin(u * 360)),
            eType.E_PERIODIC_LINEAL => MathF.Abs(2 * u - 1),
            _ => u,
        };
    }

    /// <summary>A curve backwards from its end.</summary>
    private static float Out(float u, Func<float, float> curve) => 1 - curve(1 - u);

    /// <summary>The first half as the curve begins, the second one the same way out.</summary>
    private static float InOut(float u, Func<float, float> curve) => u < 0.5f ? curve(2 * u) / 2 : 1 - curve(2 - 2 * u) / 2;

    /// <summary>
    /// The power must be at least 1, since the recursion ends only there.
    /// </summary>
    private static float Power(float u, int power) => power == 1 ? u : u * Power(u, power - 1);
    /// <summary>
    /// Needs a value from -1 to 1; beyond that the root is taken of a negative number and the
    /// result is NaN.
    /// </summary>
    private static float Circle(float u) => 1 - MathF.Sqrt(1 - u * u);
    /// <summary>
    /// Doubles with every tenth of the time. It begins at about 0.001 rather than at 0, and ends at
    /// exactly 1.
    /// </summary>
    private static float Exponential(float u) => MathF.Pow(2, 10 * (u - 1));

    /// <summary>
    /// Takes -1 to 1, with the middle of the change at 0. There the swing is -1 and both branches
    /// give 0.5, so the halves meet without a jump.
    /// </summary>
    private static float Spring(float v)
    {
        var swing = Sin((v - 0.1125f) * 360 / 0.45f);
        return v < 0 ? -MathF.Pow(2, 10 * v) * swing / 2 : MathF.Pow(2, -10 * v) * swing / 2 + 1;
    }

    /// <summary>Four arcs, each lower than the one before.</summary>
    private static float Bounce(float u)
    {
        // On this scale the arcs meet at 1, 2 and 2.5, each time at a height of 1, and the last
        // one ends at 2.75. Half time gives 1.375, which is in the second arc: 0.125 squared plus
        // 0.75 is 0.765625.
        u *= 2.75f;
        return u < 1 ? u * u : u < 2 ? Arc(u - 1.5f, 0.75f) : u < 2.5f ? Arc(u - 2.25f, 0.9375f) : Arc(u - 2.625f, 0.984375f);
    }

    /// <summary>
    /// Here x is the distance from the middle of the arc, where it is lowest.
    /// </summary>
    private static float Arc(float x, float lowest) => x * x + lowest;
    private static float Sin(float degrees) => MathF.Sin(degrees * MathF.PI / 180);
    private static float Cos(float degrees) => MathF.Cos(degrees * MathF.PI / 180);
}
