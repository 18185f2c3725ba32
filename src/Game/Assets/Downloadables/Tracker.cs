/*
 * Turns notices about downloads into Attempt records and hands them to TrackActionEnd, which a
 * subclass implements; LogTracker writes them to the log. NotifyDownloadStart has to come before
 * NotifyDownloadEnd for the same entry, because the start is kept in a single field until then.
 * Failures are counted by file and error type, and those above the configured limit are dropped.
 * NotifyLoad needs no start and is not counted.
 */
namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Pairs the start and the end of each download. Of one file that fails again and again only the first failures are told.</summary>
public abstract class Tracker(Config config)
{
    public enum EAction { Download, Update, Load }

    /// <summary>One attempt.</summary>
    /// <param name="TimeSpent">Whole seconds.</param>
    /// <param name="MaxAttemptsReached">Further failures of this kind are not told.</param>
    public sealed record Attempt(EAction Action, string Id, long ExistingSize, long ExistingSizeAtEnd, long TotalSize, int TimeSpent,
        NetworkReachability ReachabilityAtStart, NetworkReachability ReachabilityAtEnd, Error? Error, bool MaxAttemptsReached);

    /// <summary>
    /// A success does not reset a count, so the limit holds for as long as the tracker lives.
    /// </summary>
    private readonly Dictionary<(string Id, Error.EType Type), int> m_trackerInfo = [];
    /// <summary>
    /// Room for one download: a second start overwrites the first, whose end is then ignored.
    /// </summary>
    private (double Time, string Id, long Size, NetworkReachability Reachability, bool IsUpdate)? current;

    protected abstract void TrackActionEnd(Attempt attempt);

    /// <summary>
    /// The size is copied now because the entry's own figure is read again at the end, and the two
    /// are compared.
    /// </summary>
    public void NotifyDownloadStart(double currentTime, CatalogEntryStatus entry, NetworkReachability reachability) =>
        current = (currentTime, entry.Id, entry.DownloadedBytes, reachability, entry.HasBeenDownloadedBefore);

    /// <summary>Somebody wants to use a file.</summary>
    public void NotifyLoad(string id, long size, long totalSize, NetworkReachability reachability, bool isAvailable) =>
        TrackActionEnd(new Attempt(EAction.Load, id, size, size, totalSize, 0, reachability, reachability,
            isAvailable ? null : new Error(Error.EType.Internal_NotAvailable), false));

    public void NotifyDownloadEnd(double currentTime, CatalogEntryStatus entry, NetworkReachability reachability, Error? error)
    {
        // An end without a start, or for another file, is passed over and leaves the remembered
        // start in place.
        if (current is not { } start || start.Id != entry.Id) return;
        current = null;
        var isLast = false;
        if (error is not null)
        {
            var most = config.GetErrorConfig(error.Type) ?? config.MaxTrackingEventsPerErrorType;
            // With a limit of 3, failures 1 and 2 are told as usual, the third with
            // MaxAttemptsReached, and the fourth returns below. With a limit of 0 even the first
            // is dropped.
            var count = m_trackerInfo[(entry.Id, error.Type)] = m_trackerInfo.GetValueOrDefault((entry.Id, error.Type)) + 1;
            if (count > most) return;
            isLast = count == most;
        }
        // The cast cuts off fractions, so 2.9 seconds become 2.
        TrackActionEnd(new Attempt(start.IsUpdate ? EAction.Update : EAction.Download, entry.Id, start.Size, entry.DownloadedBytes, entry.TotalBytes,
            (int)(currentTime - start.Time), start.Reachability, reachability, error, isLast));
    }
}

/// <summary>A line for each attempt.</summary>
public sealed class LogTracker(Config config, Logger logger) : Tracker(config)
{
    protected override void TrackActionEnd(Attempt attempt)
    {
        // Only what this attempt added: resumed at 300 bytes and ended at 500, it shows 200. A
        // Load has equal sizes and shows 0.
        var size = StringUtils.FormatFileSize(attempt.ExistingSizeAtEnd - attempt.ExistingSize, 1);
        var line = $"{attempt.Action} of {attempt.Id}: {size} in {attempt.TimeSpent} s";
        if (attempt.Error is null) logger.Log(line);
        else logger.LogWarning($"{line}, {attempt.Error.Type} {attempt.Error.Message}{(attempt.MaxAttemptsReached ? " Further ones are not told." : "")}");
    }
}
