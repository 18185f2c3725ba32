namespace Stonewake.Game.Tracking;

/// <summary>The logs of one session on their way to the server.</summary>
/// <param name="Day">The folder of the day, "MM-dd-yyyy".</param>
/// <param name="Time">When the session began, "HH-mm-ss".</param>
/// <param name="Folder">Where the logs came from.</param>
/// <param name="LogFileNames">Those that are in the text.</param>
public sealed record ZipAndTrackRequest(string Day, string Time, string TrackingID, string Json, string Folder, IReadOnlyList<string> LogFileNames);
