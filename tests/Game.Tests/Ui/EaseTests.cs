using static Stonewake.Game.Ui.Motion.IEaseFunction;

namespace Stonewake.Game.Tests.Ui;

public sealed class EaseTests
{
    [Theory]
    [InlineData(eType.E_ACCEL_BREAK, 0, 0.146447, 0.5, 1)]
    [InlineData(eType.E_BACK_IN, 0, -0.064137, -0.087698, 1)]
    [InlineData(eType.E_BACK_IN_OUT, 0, -0.099682, 0.5, 1)]
    [InlineData(eType.E_BACK_OUT, 0, 0.81741, 1.087697, 1)]
    [InlineData(eType.E_CIRC_IN_OUT, 0, 0.066987, 0.5, 1)]
    [InlineData(eType.E_CIRC_OUT, 0, 0.661438, 0.866025, 1)]
    [InlineData(eType.E_BOUNCE_IN_OUT, 0, 0.117188, 0.5, 1)]
    [InlineData(eType.E_BOUNCE_OUT, 0, 0.472656, 0.765625, 1)]
    [InlineData(eType.E_ELASTIC_IN, -0.000488, -0.005524, -0.015625, 1)]
    [InlineData(eType.E_ELASTIC_IN_OUT, 0.000085, 0.011969, 0.5, 0.999915)]
    [InlineData(eType.E_ELASTIC_OUT, 0, 0.911612, 1.015625, 1)]
    [InlineData(eType.E_EXPO_IN, 0.000977, 0.005524, 0.03125, 1)]
    [InlineData(eType.E_EXPO_IN_OUT, 0.000488, 0.015625, 0.5, 0.999512)]
    [InlineData(eType.E_QUAD_IN_OUT, 0, 0.125, 0.5, 1)]
    [InlineData(eType.E_QUINT_OUT, 0, 0.762695, 0.96875, 1)]
    [InlineData(eType.E_SIN_PI_2_PI_2, 1, 0.92388, 0.707107, 0)]
    [InlineData(eType.E_PERIODIC_LINEAL, 1, 0.5, 0, 1)]
    public void Curves_run_as_drawn(eType type, double start, double quarter, double half, double end)
    {
        double[] expected = [start, quarter, half, end];
        float[] times = [0, 1, 2, 4];
        for (var i = 0; i < times.Length; i++) Assert.Equal(expected[i], getValue(type, times[i], 4), 0.00001);
    }

    [Fact]
    public void A_looping_value_rests_a_frame_at_its_start()
    {
        var game = new TestGame();
        var tween = MathUtils.GetTween(10, 20, 0.2f, true, eType.E_LINEAL);
        var seen = new List<float>();
        for (var i = 0; i < 5; i++)
        {
            game.Host.RunFrame(0.1);
            tween.Update();
            seen.Add(MathF.Round(tween.Get()));
        }
        Assert.Equal([15, 20, 10, 15, 20], seen);
    }
}
