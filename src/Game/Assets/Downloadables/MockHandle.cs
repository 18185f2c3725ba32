namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Acts out a download, to look at a screen that shows one: it takes a given time and meets its errors at given moments.</summary>
/// <param name="timeToDownload">Seconds without an error from the first to the last byte.</param>
/// <param name="actions">When, in seconds after the start, which error begins; NONE ends it.</param>
public sealed class MockHandle(long downloadedBytesAtStart, long totalBytes, float timeToDownload,
    bool permissionRequested, bool permissionGranted, params (float TimeAt, Handle.EError Error)[] actions)
    : Handle
{
    private readonly (float TimeAt, EError Error)[] script = [(0, EError.NONE), .. actions.OrderBy(static action => action.TimeAt)];
    private readonly double timeAtStart = World.Current.Clock.RealTime;

    public override bool IsAvailable => GetDownloadedBytes() >= totalBytes;

    public override long GetDownloadedBytes() =>
        Math.Min(totalBytes, downloadedBytesAtStart + (long)MathF.Round((totalBytes - downloadedBytesAtStart) * DownloadingTime / timeToDownload));

    public override long GetTotalBytes() => totalBytes;
    public override float GetSpeed() => IsAvailable || GetError() != EError.NONE ? 0 : (totalBytes - downloadedBytesAtStart) / timeToDownload;
    public override bool NeedsToRequestPermission => !permissionRequested;
    public override bool GetIsPermissionGranted() => permissionGranted;

    private float Elapsed => (float)(World.Current.Clock.RealTime - timeAtStart);

    /// <summary>Of the time that has passed, the seconds without an error.</summary>
    private float DownloadingTime
    {
        get
        {
            var (elapsed, time) = (Elapsed, 0f);
            for (var i = 0; i < script.Length; i++)
                if (script[i].Error == EError.NONE)
                    time += Math.Max(0, Math.Min(elapsed, i + 1 < script.Length ? script[i + 1].TimeAt : elapsed) - script[i].TimeAt);
            return time;
        }
    }

    public override EError GetError() => IsAvailable ? EError.NONE : script.Last(action => action.TimeAt <= Elapsed).Error;
    public override void SetPermissions(bool overCarrier) => (permissionRequested, permissionGranted) = (true, overCarrier);
    public override void Request() { }
}
