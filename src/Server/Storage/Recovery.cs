namespace Stonewake.Server.Storage;

/// <summary>The player's file was damaged when the server started.</summary>
/// <param name="CopyFrom">When the game was like that (UTC); none if a new game had to begin.</param>
public sealed record Recovery(DateTime? CopyFrom);
