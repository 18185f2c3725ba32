namespace Stonewake.Game.Ui.Lists;

internal static class Pace
{
    /// <summary>Takes as many steps in each frame as there is time for. A wait for something in particular is kept.</summary>
    public static IEnumerator<Wait?> Paced(this IEnumerable<Wait?> steps)
    {
        var time = LaunchSettings.Current.ListTime;
        var until = World.Current.Clock.RealTime + time;
        foreach (var wait in steps)
        {
            if (wait is null && World.Current.Clock.RealTime < until) continue;
            yield return wait;
            until = World.Current.Clock.RealTime + time;
        }
    }
}
