namespace Stonewake.Rules.Platform;

/// <summary>What the player should hear of his stored game. The server that keeps it is in the same program.</summary>
public interface IKeptGame
{
    /// <summary>There is no room left for copies, and soon none for the game itself.</summary>
    bool IsDiskFull { get; }

    /// <summary>What became of a damaged game when the server started, if it was damaged.</summary>
    Recovery? Recovery { get; }
}

/// <param name="CopyFrom">When the game was like that (UTC); none if a new one had to begin.</param>
public sealed record Recovery(DateTime? CopyFrom);

public enum WhyClosed { IsProtected, IsFromNewerVersion, DiskIsFull, Other }

/// <summary>The player's game cannot be opened, and nothing was changed.</summary>
/// <param name="place">The file or folder with which something is wrong.</param>
public sealed class ClosedGameException(WhyClosed why, string place, string message, Exception? cause = null) : IOException($"{place}: {message}", cause)
{
    public WhyClosed Why => why;
    public string Place => place;
}
