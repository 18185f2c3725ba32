using System.Globalization;
using System.Text;

namespace Stonewake.Game.Tracking;

/// <summary>The record on this device: a small file for each event, and one log for each session that has ended. Everything is done in the
/// order in which it was asked for, but beside the game: no frame waits for the disk.</summary>
internal sealed class TrackingLogs(string root, EngineLog log)
{
    /// <summary>Events of one session, and letters of one log, if somebody looks after them.</summary>
    private const int MAX_EVENTS_PER_FILE_SUPPORTED = 5000, LongestLog = 1_000_000;

    private const string FORMAT_LOG = ".json", FORMAT_EVENT = ".txt", DayFormat = "MM-dd-yyyy";

    /// <summary>What is the same for all requests of a run.</summary>
    /// <param name="Current">The folder of the session that still goes on.</param>
    /// <param name="Header">What the logs of this player begin with.</param>
    public sealed record Wanted(string Current, JsonObject Header, string UserIDOptional, int Days, DateTime Now, bool ChecksSize);

    private Task work = Task.CompletedTask;

    public static string DayOf(DateTime utc) => utc.ToString(DayFormat, CultureInfo.InvariantCulture);

    /// <param name="start">When the session began, in milliseconds since 1970.</param>
    /// <param name="number">How many the session had before.</param>
    public void WriteEvent(string folder, TrackingEvent tracked, long start, int number) => Do(() =>
    {
        var json = new JsonObject { ["e"] = tracked.Name };
        if (tracked.GetTrackedAPIs() is { } services) json["a"] = services;
        json["o"] = (int)(tracked.TimeStamp - start);
        json["p"] = tracked.SerializeAsJSON();
        var text = json.ToJsonString();
        Directory.CreateDirectory(PathOf(folder));
        File.WriteAllText(Path.Combine(PathOf(folder), $"sEvent_{tracked.getUniqueIdentifier(number, text.Length)}{FORMAT_EVENT}"), text);
    });

    /// <summary>Puts the events of a session that ends into one log.</summary>
    /// <param name="merge">Tells of two accounts that became one.</param>
    public void WriteLog(string folder, JsonObject header, JsonObject? merge, Wanted wanted) => Do(() => Gather(PathOf(folder), header, merge, wanted));

    /// <summary>One request for each session whose logs wait, those of programs that were killed among them. Old days are tidied away.</summary>
    public Task<List<ZipAndTrackRequest>> ZipAndTrackLogsToServer(Wanted wanted, bool sends)
    {
        var requests = new List<ZipAndTrackRequest>();
        return Do(() =>
        {
            foreach (var day in sends ? Folders(root) : [])
                foreach (var player in Folders(day).SelectMany(Folders))
                    foreach (var session in Folders(player))
                    {
                        if (session != PathOf(wanted.Current)) Rescue(session, wanted);
                        if (Merge(session, Path.GetFileName(day), Path.GetFileName(player), wanted) is { } request) requests.Add(request);
                    }
            CheckAndRemoveParentFolders(wanted);
        }).ContinueWith(_ => requests, TaskScheduler.Default);
    }

    /// <summary>The server has them.</summary>
    public void Remove(ZipAndTrackRequest request) => Do(() =>
    {
        if (!Directory.Exists(request.Folder)) return;
        Delete(request.LogFileNames.Select(name => Path.Combine(request.Folder, name)));
        for (var folder = request.Folder; folder != root && Directory.Exists(folder)
            && !Directory.EnumerateFileSystemEntries(folder).Any(); folder = Path.GetDirectoryName(folder)!) Directory.Delete(folder);
    });

    public void RemoveAll() => Do(() =>
    {
        if (Directory.Exists(root)) Directory.Delete(root, recursive: true);
    });

    /// <summary>Waits until all is on the disk. For the end of the program.</summary>
    public bool Settle(TimeSpan patience) => work.Wait(patience);

    private Task Do(Action job) => work = work.ContinueWith(_ =>
    {
        try
        {
            job();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warning($"The record could not be written: {error.Message}");
        }
    }, TaskScheduler.Default);

    private string PathOf(string folder) => Path.Combine(root, folder);

    /// <summary>When the event happened. Its file is named after it.</summary>
    private static long TimeOf(string file) =>
        long.TryParse(Path.GetFileName(file).Split('_').ElementAtOrDefault(1), CultureInfo.InvariantCulture, out var time) ? time : 0;

    private static string[] Folders(string parent) => Directory.Exists(parent) ? [.. Directory.GetDirectories(parent).Order(StringComparer.Ordinal)] : [];

    private static string[] Files(string folder, string ending) =>
        [.. Directory.GetFiles(folder).Where(file => file.EndsWith(ending, StringComparison.Ordinal)).Order(StringComparer.Ordinal)];

    private void Gather(string folder, JsonObject header, JsonObject? merge, Wanted wanted)
    {
        if (!Directory.Exists(folder)) return;
        var files = Files(folder, FORMAT_EVENT);
        if (wanted.ChecksSize && files.Length > MAX_EVENTS_PER_FILE_SUPPORTED)
        {
            Delete(files);
            return;
        }
        var (start, events) = (header.Long("t"), new List<string>());
        foreach (var file in files)
        {
            // The last one may have been cut off by the end of the program.
            if (JsonReading.Parse(File.ReadAllText(file)) is not JsonObject tracked) continue;
            // An earlier run may have counted from another moment.
            tracked["o"] = TimeOf(file) - start;
            events.Add(tracked.ToJsonString());
        }
        if (events.Count > 0)
        {
            if (merge is not null) events.Insert(1, merge.ToJsonString());
            var text = new StringBuilder(header.ToJsonString()) { Length = header.ToJsonString().Length - 1 };
            text.Append(",\"l\":[").AppendJoin(',', events).Append("]}");
            var name = Path.Combine(folder, "TrackingLog_" + wanted.Now.ToString("HH-mm-ss", CultureInfo.InvariantCulture));
            for (var (first, number) = (name, 2); File.Exists(name + FORMAT_LOG); number++) name = $"{first}_{number}";
            File.WriteAllText(name, text.ToString());
            File.Move(name, name + FORMAT_LOG);
        }
        Delete(files);
    }

    /// <summary>A session that never ended has events but no log.</summary>
    private void Rescue(string session, Wanted wanted)
    {
        if (Files(session, FORMAT_EVENT) is not [var first, ..]) return;
        var header = (JsonObject)wanted.Header.DeepClone();
        header.Remove("unify");
        header["t"] = TimeOf(first);
        header["trackingID"] = Path.GetFileName(Path.GetDirectoryName(session));
        header["s"] = Path.GetFileName(Path.GetDirectoryName(Path.GetDirectoryName(session)));
        Gather(session, header, null, wanted);
    }

    private ZipAndTrackRequest? Merge(string session, string day, string trackingID, Wanted wanted)
    {
        var (merged, elements, names, start) = ((JsonObject?)null, new JsonArray(), new List<string>(), 0L);
        foreach (var file in Files(session, FORMAT_LOG))
        {
            var text = File.ReadAllText(file);
            var isTooBig = wanted.ChecksSize && text.Length > LongestLog;
            if (isTooBig || JsonReading.Parse(text) is not JsonObject content || content.Items("l") is not { } events)
            {
                log.Warning($"TrackingManager: Log file is {(isTooBig ? "too big" : "broken")} [{file}]");
                Delete([file]);
                continue;
            }
            if (merged is null) (merged, start) = (content, content.Long("t"));
            foreach (var element in events)
            {
                if (element?.DeepClone() is not JsonObject copy) continue;
                copy["o"] = content.Long("t") - start + copy.Long("o");
                elements.Add((JsonNode)copy);
            }
            names.Add(Path.GetFileName(file));
        }
        if (merged is null) return null;
        merged["l"] = elements;
        if (wanted.UserIDOptional.Length > 0) merged["uidOpt"] = wanted.UserIDOptional;
        var time = TimeUtils.Local(DateTime.UnixEpoch.AddMilliseconds(start)).ToString("HH-mm-ss", CultureInfo.InvariantCulture);
        return new(day, time, trackingID, merged.ToJsonString(), session, names);
    }

    private void CheckAndRemoveParentFolders(Wanted wanted)
    {
        foreach (var day in Folders(root))
        {
            var isKnown = DateTime.TryParseExact(Path.GetFileName(day), DayFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date);
            var isOld = !isKnown || TimeUtils.Local(wanted.Now) - date > TimeSpan.FromDays(wanted.Days);
            // The running session may have begun days ago.
            if (isOld && !PathOf(wanted.Current).StartsWith(day + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                Directory.Delete(day, recursive: true);
            else RemoveEmpty(day, 3);
        }
    }

    /// <param name="depth">Folders below this one that may be empty, too.</param>
    private static void RemoveEmpty(string folder, int depth)
    {
        if (depth > 0)
            foreach (var child in Folders(folder)) RemoveEmpty(child, depth - 1);
        if (!Directory.EnumerateFileSystemEntries(folder).Any()) Directory.Delete(folder);
    }

    private void Delete(IEnumerable<string> files)
    {
        foreach (var file in files)
        {
            try
            {
                File.Delete(file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                log.Warning($"TrackingManager.DeleteFileList: Error deleting files [There was a problem deleting:\n{file}]");
            }
        }
    }
}
