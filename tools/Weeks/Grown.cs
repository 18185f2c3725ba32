using System.Globalization;
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Somebody of a given level, for tools that press things: he has what he has won so far, and the next lessons still wait for him.</summary>
public static class Grown
{
    public const string Prefix = "level:";
    private const int MinutesADay = 30;
    private const string Game = "game", Evening = "evening";

    /// <summary>0 if the command line names none.</summary>
    public static int LevelIn(IEnumerable<string> words) =>
        words.FirstOrDefault(static word => word.StartsWith(Prefix, StringComparison.Ordinal)) is { } word ? int.Parse(word[Prefix.Length..], CultureInfo.InvariantCulture) : 0;

    /// <summary>To grow up takes minutes, so all tools share a game until something is built anew.</summary>
    /// <returns>When he comes again.</returns>
    public static DateTime Keep(int level, string folder)
    {
        var kept = Path.Combine(PlayedGame.Assets.Root, "..", "artifacts", "grown", $"{level}");
        if (!IsNew(kept)) Grow(level, kept);
        var game = Path.Combine(kept, Game);
        foreach (var file in Directory.EnumerateFiles(game, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(game, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        return DateTime.Parse(File.ReadAllText(Path.Combine(kept, Evening)), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
    }

    private static void Grow(int level, string kept)
    {
        var made = $"{kept}-{Environment.ProcessId}";
        using (var player = new HonestPlayer(MinutesADay, keeps: true))
        {
            while (HonestPlayer.Level < level) player.PlayDay(level);
            var evening = player.Keep(Path.Combine(made, Game));
            File.WriteAllText(Path.Combine(made, Evening), evening.ToString("O"));
        }
        // Another tool may have been faster, and others copy what it has kept.
        if (IsNew(kept))
        {
            Patience.Delete(made);
            return;
        }
        Patience.Delete(kept);
        Directory.Move(made, kept);
    }

    /// <summary>Nothing has been built since, and no content has changed.</summary>
    private static bool IsNew(string kept) => File.GetLastWriteTimeUtc(Path.Combine(kept, Evening)) > new[] { typeof(HonestPlayer), typeof(ManagerGameFlow), typeof(Server.LocalServer), typeof(Rules.Campaign.CampaignLevel) }
        .Select(static type => type.Assembly.Location)
        .Concat(Directory.EnumerateFiles(Path.Combine(PlayedGame.Assets.Root, "Content")))
        .Max(File.GetLastWriteTimeUtc);
}
