namespace Stonewake.RandomBattles;

/// <summary>How a battle is played.</summary>
/// <param name="HasStage">With its place, models and cameras.</param>
/// <param name="IsWatched">With everything that its fighters play.</param>
/// <param name="IsByHand">A random hand plays for the player, otherwise the AI.</param>
/// <param name="Speed">As the button on the battle screen counts it, from 1.</param>
/// <param name="Frame">Seconds.</param>
/// <param name="HasStalls">Now and then the machine has something else to do.</param>
internal sealed record Terms(bool HasStage, bool IsWatched, bool IsByHand, int Speed, double Frame, bool HasStalls)
{
    // Parts of a second that add up without rounding, so that a battle goes alike at any time of day.
    private static readonly double[] Frames = [1 / 64.0, 1 / 32.0, 1 / 32.0, 1 / 16.0];

    /// <summary>One battle in so many has a stage. They take a hundred times as long as those that nobody watches.</summary>
    private const int RareStage = 10;

    public static Terms Draw(Random random)
    {
        var (place, isByHand, speed, frame, hasStalls) =
            (random.Next(RareStage), random.Next(2) == 0, random.Next(1, 4), Frames[random.Next(Frames.Length)], random.Next(3) == 0);
        return place <= 1 ? new(place == 0, true, isByHand, speed, frame, hasStalls) : new(false, false, isByHand, 1, Frames[1], false);
    }

    public override string ToString() =>
        string.Join(' ', ((string[])[HasStage ? "stage" : IsWatched ? "watched" : "", IsWatched ? $"x{Speed}" : "", IsByHand ? "by hand" : "", HasStalls ? "with stalls" : ""])
            .Where(static word => word.Length > 0));
}
