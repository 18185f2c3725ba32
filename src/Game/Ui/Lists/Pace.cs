namespace Stonewake.Game.Ui.Lists;

internal static class Pace
{
    /// <summary>Seconds of a frame that filling may take, so that nothing stutters while a long list grows.</summary>
    private const double Patience = 0.004;

    /// <summary>Takes as many steps in each frame as there is time for. A wait for something in particular is kept.</summary>
    public static IEnumerator<Wait?> Paced(this IEnumerable<Wait?> steps)
    {
        var until = World.Current.Clock.RealTime + Patience;
        foreach (var wait in steps)
        {
            if (wait is null && World.Current.Clock.RealTime < until) continue;
            yield return wait;
            until = World.Current.Clock.RealTime + Patience;
        }
    }
}
