using Stonewake.Rules.Platform;

namespace Stonewake.Game.Core;

/// <summary>What the program that starts the game tells it and no file may hold. It is set before the first scene opens.</summary>
public sealed class LaunchSettings
{
    public static LaunchSettings Current => World.Current.Service<LaunchSettings>();

    /// <summary>The secret shared with the game server: it signs requests and encrypts packets.</summary>
    public string ApplicationSecret { get; set; } = "";

    /// <summary>Opens the archives in which the server changes the content.</summary>
    public string ContentArchivePassword { get; set; } = "";

    /// <summary>The port of a server that the program has started itself; without it the settings name one.</summary>
    public int? ServerPort { get; set; }

    /// <summary>Who keeps the player's game, if the program has started the server itself.</summary>
    public IKeptGame? KeptGame { get; set; }

    /// <summary>Why there is no server: the player's game cannot be opened.</summary>
    public ClosedGameException? Closed { get; set; }

    /// <summary>The town opens by itself what waits for the player. Off for those who want to see one place.</summary>
    public bool GreetsPlayer { get; set; } = true;

    /// <summary>
    /// For whoever looks at pictures: how they are drawn, from 0, as without a graphics card, to 4, with all that the game has. The player's own choices
    /// and the machine don't count then. STONEWAKE_PICTURE sets it for the game and every tool.
    /// </summary>
    public int? PictureQuality { get; set; } = int.TryParse(Environment.GetEnvironmentVariable("STONEWAKE_PICTURE"), out var quality) ? quality : null;

    /// <summary>Seconds of a frame that filling lists may take, so that nothing stutters while a long one grows. Without any it gets one element in a frame.</summary>
    public double ListTime { get; set; } = 0.004;

    /// <summary>The debug menu and all that it leads to, which no player gets.</summary>
    public bool HasTools { get; set; }
}
