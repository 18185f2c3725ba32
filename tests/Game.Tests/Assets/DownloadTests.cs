using System.IO.Pipelines;
using System.Net;

namespace Stonewake.Game.Tests.Assets;

public sealed class DownloadTests : IDisposable
{
    private readonly FileServer server = new();
    private readonly TestGame game = new();
    private readonly byte[] content = [.. Enumerable.Range(0, 300_000).Select(i => (byte)(i * 7))];
    private readonly List<string> ranges = [];

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    private string Address => StringUtils.CRC32(content) + "/models";

    private Manager Start(string name = "models", long? crc = null, DiskDriver? disk = null, NetworkDriver? network = null, Tracker? tracker = null,
        string group = "town")
    {
        var asset = new JsonObject { ["crc32"] = crc ?? StringUtils.CRC32(content), ["size"] = content.Length };
        return new(new JsonObject { ["urlBase"] = server.Address, ["assets"] = new JsonObject { [name] = asset } },
            new Dictionary<string, IReadOnlyList<string>> { [group] = ["models"] }, disk, network, tracker: tracker);
    }

    /// <summary>Sends what is asked for, at most so much.</summary>
    private void Serve(int most = int.MaxValue, bool knowsRanges = true) => server.Answers[Address] = (request, response) =>
    {
        ranges.Add(request.Headers["Range"] ?? "all");
        var from = knowsRanges && request.Headers["Range"] is { } range ? int.Parse(range["bytes=".Length..^1]) : 0;
        if (from > 0) response.StatusCode = (int)HttpStatusCode.PartialContent;
        response.OutputStream.Write(content, from, Math.Min(most, content.Length - from));
    };

    private CatalogEntryStatus Fetch(Manager manager, string name = "models")
    {
        manager.RequestId(name);
        var entry = manager.Catalog_GetEntryStatus(name)!;
        game.RunUntil(() =>
        {
            manager.Update();
            return !entry.IsRequestRunning;
        });
        return entry;
    }

    [Theory]
    [InlineData(true, "all", "bytes=100000-")]
    [InlineData(false, "all", "bytes=100000-")]      // a server that sends everything again
    public void A_download_that_broke_off_goes_on_after_a_restart(bool knowsRanges, params string[] asked)
    {
        Serve(most: 100_000);
        using (var first = Start())
        {
            Assert.Equal((false, 100_000L, 200_000L),
                (Fetch(first).IsAvailable, first.GetIdBytesDownloadedSoFar("models"), first.GetIdBytesLeftToDownload("models")));
        }
        Serve(knowsRanges: knowsRanges);
        using var second = Start();
        var entry = Fetch(second);
        Assert.Equal(asked, ranges);
        Assert.Equal(content, File.ReadAllBytes(entry.FilePath));
        using var third = Start();
        Assert.True(third.IsIdAvailable("models"));
        File.Delete(entry.FilePath);
        Assert.False(third.IsIdAvailable("models", checkDisk: true));
    }

    [Fact]
    public void A_file_with_another_checksum_is_never_used()
    {
        Serve();
        server.Answers["1/models"] = server.Answers[Address];
        using var manager = Start(crc: 1);
        var entry = Fetch(manager);
        Assert.Equal((false, Error.EType.Internal_CRC_Mismatch, 0L), (entry.IsAvailable, entry.LatestError!.Type, entry.DownloadedBytes));
        Assert.False(File.Exists(entry.FilePath) || File.Exists(entry.PartPath));
    }

    [Fact]
    public void What_was_damaged_on_its_way_comes_again()
    {
        using var manager = Start();
        for (var time = 0; time < 2; time++)
        {
            Serve();
            var whole = server.Answers[Address];
            server.Answers[Address] = (_, response) =>
            {
                response.OutputStream.Write(new byte[content.Length]);
                server.Answers[Address] = whole;
            };
            Assert.Equal(content, File.ReadAllBytes(Fetch(manager).FilePath));
            manager.ClearCache();
        }
    }

    private sealed class BrokenLine : NetworkDriver
    {
        public override Task<HttpResponseMessage> GetResponse(HttpRequestMessage request, CancellationToken ended)
        {
            var line = new Pipe();
            line.Writer.Complete(new IOException("Connection reset by peer"));
            return Task.FromResult(new HttpResponseMessage { Content = new StreamContent(line.Reader.AsStream()) });
        }
    }

    [Fact]
    public void A_line_that_breaks_is_no_full_disk()
    {
        using var manager = Start(network: new BrokenLine());
        manager.OnIssue += static () => Assert.Fail("The player is told to make room.");
        Assert.Equal(Error.EType.Network_Web_Exception_Other, Fetch(manager).LatestError!.Type);
    }

    [Fact]
    public void A_name_cannot_leave_the_folder()
    {
        using var manager = Start("../../../outside");
        Assert.Null(manager.Catalog_GetEntryStatus("../../../outside"));
    }

    [Fact]
    public void The_player_decides_about_the_phone_s_network()
    {
        Serve();
        game.World.Device.Network = NetworkReachability.CarrierData;
        using var manager = Start();
        var handle = new ProductionHandle(manager, [manager.Groups[0]]);
        Assert.Equal(Handle.DownloadState.NOT_STARTED, handle.GetState());
        handle.SetPermissions(overCarrier: false);
        handle.Request();
        manager.Update();
        Assert.Equal((Handle.DownloadState.ERROR, Handle.EError.NO_WIFI), (handle.GetState(), handle.GetError()));
        handle.SetPermissions(overCarrier: true);
        Assert.Equal(Handle.DownloadState.DOWNLOADING, handle.GetState());
        Fetch(manager);
        Assert.Equal((Handle.DownloadState.SUCCESSFUL, 1f), (handle.GetState(), handle.Progress));
        manager.ClearCache();
        Assert.Equal((Handle.DownloadState.NOT_STARTED, 0L), (handle.GetState(), handle.GetDownloadedBytes()));
    }

    [Fact]
    public void A_yes_to_everything_reaches_groups_that_come_later()
    {
        game.World.Device.Network = NetworkReachability.CarrierData;
        using (var first = Start()) new ProductionHandle(first, [first.Groups_GetGroupAll()]).SetPermissions(overCarrier: true);
        using var second = Start(group: "harbour");
        Assert.False(new ProductionHandle(second, [second.Groups[0]]).NeedsToRequestPermission);
        Assert.Null(second.GetErrorTypeIfDownloadWithCurrentConnection("models"));
        Assert.Equal((false, true), (FileUtils.FileExists("Downloadables/Metadata/Groups/town"), FileUtils.FileExists("Downloadables/Metadata/Groups/harbour")));
    }

    [Fact]
    public void The_record_knows_what_came_before_a_restart_and_what_no_network_has_brought()
    {
        Serve();
        var config = new Config();
        config.Load(new JsonObject());
        var notes = new Notes(config);
        using (var first = Start(tracker: notes)) File.Delete(Fetch(first).FilePath);
        using var second = Start(tracker: notes);
        game.World.Device.Network = NetworkReachability.None;
        second.RequestId("models");
        second.Update();
        game.World.Device.Network = NetworkReachability.LocalArea;
        game.Host.RunFrame(2);
        Fetch(second);
        Assert.Equal([(Tracker.EAction.Download, null, false), (Tracker.EAction.Update, Error.EType.Network_Unauthorized_Reachability, true),
            (Tracker.EAction.Update, null, false)], notes.Heard);
    }

    [Fact]
    public void Nothing_is_left_of_a_download_that_is_cleared_in_the_middle()
    {
        using var cleared = new ManualResetEventSlim();
        server.Answers[Address] = (_, response) =>
        {
            response.OutputStream.Write(content, 0, 100_000);
            response.OutputStream.Flush();
            cleared.Wait();
        };
        using var manager = Start();
        var entry = manager.Catalog_GetEntryStatus("models")!;
        manager.RequestId("models");
        game.RunUntil(() =>
        {
            manager.Update();
            return entry.DownloadedBytes > 0;
        });
        manager.ClearCache();
        Assert.Equal((false, 0L), (File.Exists(entry.PartPath), entry.DownloadedBytes));
        cleared.Set();
        Serve();
        Assert.Equal(content, File.ReadAllBytes(Fetch(manager).FilePath));
    }

    [Theory]
    [InlineData(MockDriver.EOp.Directory_CreateDirectory, MockDriver.EExceptionType.UnauthorizedAccess, Handle.EError.STORAGE_PERMISSION)]
    [InlineData(MockDriver.EOp.File_Write, MockDriver.EExceptionType.IOException, Handle.EError.STORAGE)]
    [InlineData(MockDriver.EOp.File_Exists, MockDriver.EExceptionType.IOException, Handle.EError.STORAGE)]
    [InlineData(MockDriver.EOp.CreateHttpWebRequest, MockDriver.EExceptionType.UriFormatException, Handle.EError.UNKNOWN)]
    [InlineData(MockDriver.EOp.GetResponse, MockDriver.EExceptionType.UriFormatException, Handle.EError.UNKNOWN)]
    public void A_fault_is_told_and_the_next_try_goes_on(MockDriver.EOp op, MockDriver.EExceptionType fault, Handle.EError told)
    {
        Serve();
        var rules = new MockDriver();
        rules.SetExceptionTypeToThrow(op, "*", fault);
        using var manager = Start(disk: new MockDiskDriver(rules), network: new MockNetworkDriver(rules));
        var handle = new ProductionHandle(manager, [manager.Groups[0]]);
        var notices = 0;
        manager.OnIssue += () => notices++;
        Fetch(manager);
        Fetch(manager);
        Assert.Equal((told, 0L, told == Handle.EError.UNKNOWN ? 0 : 1), (handle.GetError(), handle.GetDownloadedBytes(), notices));
        rules.ClearAllExceptionTypeToThrow();
        Assert.Equal(content, File.ReadAllBytes(Fetch(manager).FilePath));
    }

    /// <summary>Nothing that is only noted keeps a file from coming.</summary>
    [Fact]
    public void A_disk_that_takes_no_notes_takes_the_files()
    {
        Serve();
        var rules = new MockDriver(static (op, path) => op is MockDriver.EOp.File_ReadAllText or MockDriver.EOp.File_WriteAllText
            ? MockDriver.EExceptionType.UnauthorizedAccess : MockDriver.EExceptionType.None);
        using var manager = Start(disk: new MockDiskDriver(rules), network: new MockNetworkDriver(rules));
        var handle = new ProductionHandle(manager, [manager.Groups[0]]);
        handle.SetPermissions(overCarrier: true);
        Assert.True(Fetch(manager).IsAvailable);
        Assert.Equal((0, 0L), (handle.GetErrorCode(), handle.GetDiskOverflowBytes()));
    }

    [Fact]
    public void A_server_that_has_nothing_says_so()
    {
        Serve();
        using var manager = Start(network: new MockNetworkDriver(new MockDriver()) { MockResponseContentLength = 0 });
        Assert.Equal(Error.EType.Network_Server_Size_Mismatch, Fetch(manager).LatestError!.Type);
    }

    [Fact]
    public void The_bundles_of_a_platform_are_found_in_the_table_of_all_files() =>
        Assert.Equal("""{"urlBase":"http://files/","assets":{"ui":{"crc32":5,"size":7}}}""", Manager.GetCatalogFromAssetsLUT(JsonNode.Parse(
            """{"urlBase":"http://files/","assets":{"AssetBundles/iOS/ui":{"crc32":5,"size":7},"Content/prices.xml":3}}"""))!.ToJsonString());

    [Fact]
    public void A_disk_that_keeps_old_files_keeps_nobody_from_playing()
    {
        Serve();
        string old;
        using (var manager = Start()) old = Fetch(manager).FilePath;
        var rules = new MockDriver();
        rules.SetExceptionTypeToThrow(MockDriver.EOp.File_Delete, "*", MockDriver.EExceptionType.UnauthorizedAccess);
        using var next = Start("textures", disk: new MockDiskDriver(rules));
        Assert.True(File.Exists(old));
        rules.ClearAllExceptionTypeToThrow();
        game.Host.RunFrame(200);
        next.Update();
        Assert.False(File.Exists(old));
    }

    private sealed class Notes(Config config) : Tracker(config)
    {
        public List<(EAction, Error.EType?, bool)> Heard { get; } = [];
        protected override void TrackActionEnd(Attempt attempt) => Heard.Add((attempt.Action, attempt.Error?.Type, attempt.MaxAttemptsReached));
    }

    [Fact]
    public void Of_a_file_that_fails_again_and_again_only_the_first_failures_are_tracked()
    {
        var config = new Config();
        config.Load(JsonNode.Parse("""{"autoEnabled":false,"errors":{"Disk_IOException":{"max":2},"disk_ioexception":{"max":9}}}"""));
        Assert.Equal((false, 1, int.MaxValue),
            (config.IsAutomaticDownloaderEnabled, config.MaxTrackingEventsPerErrorType, config.GetMaxTimesPerSessionPerErrorType(Error.EType.Other)));
        Serve();
        var (notes, rules) = (new Notes(config), new MockDriver());
        rules.SetExceptionTypeToThrow(MockDriver.EOp.File_Write, "*", MockDriver.EExceptionType.IOException);
        using var manager = Start(disk: new MockDiskDriver(rules), tracker: notes);
        for (var attempt = 0; attempt < 3; attempt++) Fetch(manager);
        rules.ClearAllExceptionTypeToThrow();
        File.Delete(Fetch(manager).FilePath);
        manager.IsIdAvailable("models", checkDisk: true, track: true);
        Fetch(manager);
        Assert.Equal([(Tracker.EAction.Download, Error.EType.Disk_IOException, false), (Tracker.EAction.Download, Error.EType.Disk_IOException, true),
            (Tracker.EAction.Download, null, false), (Tracker.EAction.Load, Error.EType.Internal_NotAvailable, false),
            (Tracker.EAction.Update, null, false)], notes.Heard);
    }

    [Fact]
    public void A_download_can_be_acted_out()
    {
        var handle = new MockHandle(20, 120, timeToDownload: 10, permissionRequested: true,
            permissionGranted: true, (2, Handle.EError.NO_WIFI), (5, Handle.EError.NONE));
        var seen = new List<(long, Handle.EError, float)>();
        for (var i = 0; i < 4; i++)
        {
            seen.Add((handle.GetDownloadedBytes(), handle.GetError(), handle.GetSpeed()));
            game.Host.RunFrame(4);
        }
        Assert.Equal([(20, Handle.EError.NONE, 10), (40, Handle.EError.NO_WIFI, 0), (70, Handle.EError.NONE, 10), (110, Handle.EError.NONE, 10)], seen);
        Assert.Equal((Handle.DownloadState.SUCCESSFUL, 120L), (handle.GetState(), handle.GetDownloadedBytes()));
    }

    [Fact]
    public void Single_files_come_again_only_when_they_have_changed()
    {
        var (sent, got) = (new List<string>(), new List<byte>());
        foreach (var (path, content) in new (string, byte)[] { ("spring/event.png", 1), ("summer/event.png", 2) })
            server.Answers[path] = (request, response) =>
            {
                response.AddHeader("Last-Modified", "Mon, 21 Dec 2026 10:00:00 GMT");
                if (request.HttpMethod == "HEAD") return;
                lock (sent) sent.Add(path);
                response.OutputStream.WriteByte(content);
            };
        foreach (var path in new[] { "spring/event.png", "summer/event.png", "spring/event.png", "autumn/event.png" })
        {
            var before = got.Count;
            GenericFileDownloaderManager.SharedInstance.downloadFile(server.Address + path, bytes => got.AddRange(bytes ?? [99]));
            game.RunUntil(() => got.Count > before);
        }
        Assert.Equal([1, 2, 1, 99], got);
        Assert.Equal(["spring/event.png", "summer/event.png"], sent);
    }
}
