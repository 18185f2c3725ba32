using System.Globalization;

namespace Stonewake.Weeks;

/// <summary>Somebody of a given level, for tools that press things: he has what he has won so far, and the next lessons still wait for him.</summary>
public static class Grown
{
    public const string Prefix = "level:";
    private const int MinutesADay = 30;

    /// <summary>0 if the command line names none.</summary>
    public static int LevelIn(IEnumerable<string> words) =>
        words.FirstOrDefault(static word => word.StartsWith(Prefix, StringComparison.Ordinal)) is { } word ? int.Parse(word[Prefix.Length..], CultureInfo.InvariantCulture) : 0;

    /// <returns>When he comes again.</returns>
    public static DateTime Keep(int level, string folder)
    {
        using var player = new HonestPlayer(MinutesADay, keeps: true);
        while (HonestPlayer.Level < level) player.PlayDay(level);
        return player.Keep(folder);
    }
}
