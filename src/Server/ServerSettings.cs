namespace Stonewake.Server;

/// <summary>What a local server needs to know. The secret is made anew for every run and lives in memory only.</summary>
public sealed record ServerSettings
{
    /// <summary>The one file that holds everything the player has.</summary>
    public required string DataFile { get; init; }

    /// <summary>The program's folder "assets": tables in "Content", templates in "Server".</summary>
    public required string AssetFolder { get; init; }

    /// <summary>Shared with the client: it signs requests and encrypts packets.</summary>
    public required string Secret { get; init; }

    /// <summary>0 takes a free one.</summary>
    public int Port { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Added to the clock, to try out events, seasons and resets.</summary>
    public TimeSpan ClockShift { get; init; }

    /// <summary>New players have something of everything, to try the game with.</summary>
    public bool HasRichPlayers { get; init; }

    /// <summary>Developers can change their own game. Everybody else's server refuses that.</summary>
    public bool HasCheats { get; init; }

    /// <summary>Anybody can log in under any name, without the secret: for tests.</summary>
    public bool HasTestAccounts { get; init; }

    /// <summary>Changes what a new player begins with.</summary>
    public Action<System.Text.Json.Nodes.JsonObject>? NewPlayer { get; init; }

    /// <summary>One line for each thing worth knowing.</summary>
    public Action<string> Log { get; init; } = _ => { };

    /// <summary>Known when the server listens.</summary>
    internal string Address { get; set; } = "";

    /// <summary>Time that a developer has skipped.</summary>
    internal TimeSpan Skipped { get; set; }

    internal DateTime UtcNow => (Clock.GetUtcNow() + ClockShift + Skipped).UtcDateTime;

    /// <summary>Milliseconds since 1970.</summary>
    internal long Now => (Clock.GetUtcNow() + ClockShift + Skipped).ToUnixTimeMilliseconds();
}
