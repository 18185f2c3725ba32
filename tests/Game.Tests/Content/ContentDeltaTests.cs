/*
 * Runs the download of content changes from end to end against a local file server. Serve puts up
 * a table of checksums and a zip with an edit for one row, Ask requests the table and runs the
 * game until the listener has reported, and the tests then compare rows, texts and requests. Notes
 * writes into two lists: told takes the outcome of the downloads, heard the other calls. Serve has
 * to run before the change arrives, because it looks for the shipped price in the current text and
 * replaces it.
 */
using System.Text;

namespace Stonewake.Game.Tests.Content;

public sealed class ContentDeltaTests : IDisposable
{
    private const string Table = "Content/pricesDefinitions";
    private static readonly Rules.Economy.Prices Known = PlayedGame.Rows<Rules.Economy.Prices>()[0];

    private readonly FileServer server = new();
    private readonly TestGame game = new();
    /// <summary>
    /// Ask empties this list before it requests anything, so a test sees what its latest request
    /// has brought. The list heard is not emptied and spans the whole test.
    /// </summary>
    private readonly List<(bool Usable, long Size)> told = [];
    private readonly List<string> heard = [];
    private readonly string archives;

    private sealed class Notes(List<(bool, long)> told, List<string> heard) : ContentDeltaListener
    {
        public override void onContentDeltaInitialised(bool wasSuccessful) => heard.Add("initialised " + wasSuccessful);
        public override void onServerAssetsLUTReceived(ContentDeltaData table) => heard.Add(table.VersionAsString);
        public override void onContentDeltaAllDownloaded(bool wasSuccessful, long downloadedSize) => told.Add((wasSuccessful, downloadedSize));
        public override void onContentReady() => heard.Add("ready");
    }

    public ContentDeltaTests()
    {
        // The zip lies in the game's data folder under a name other than dc_5.zip. The search for
        // dc_5.zip in A_run_may_begin_with_what_the_last_one_has_loaded expects a single hit, the
        // copy the game keeps, and would throw on two.
        archives = Path.Combine(game.World.Device.DataFolder, "served");
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_strServerPort = server.Port.ToString(), m_strClientVersion = "1.0" });
        ContentDeltaManager.SharedInstance.AddListener(new Notes(told, heard));
    }

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    private static DefinitionNode Prices => DefinitionsManager.SharedInstance.GetDefinition("prices")!;
    private static string Shipped => ContentTexts.Instance.ProcessContentDeltasForFile(Table)!;

    /// <summary>A table of the server, and an archive that makes founding a guild cheaper.</summary>
    private void Serve(string password = "abcdefghijklmn", string price = "\"sc:1\"", int line = -1, long? crc = null, string texts = "")
    {
        // Splitting on \n alone gives indexes from 0, as the edits count them, and leaves a \r at
        // the end of its line.
        var lines = Shipped.Split('\n');
        var index = Array.FindIndex(lines, text => text.Contains("sku=\"prices\""));
        var changed = lines[index].Replace($"\"{Known.GuildCreation}\"", price);
        // A line of -1 stands for the row that was found. Any other number goes into the edit as
        // it is, while the checksum still belongs to the text with the right row changed.
        var edit = $"U|{(line < 0 ? index : line)}|{changed}\n";
        lines[index] = changed;
        var edits = new Dictionary<string, byte[]> { ["pricesDefinitions_delta_5.xml"] = Encoding.UTF8.GetBytes(edit) };
        if (texts.Length > 0) edits["english_delta_5.txt"] = Encoding.UTF8.GetBytes(texts);
        ZLibManager.CreateZipFile(archives, password, edits);
        server.Answer("files/1.0/5/dc_5.zip", File.ReadAllBytes(archives));
        // The checksum covers the text as it must be after the edit, with the line breaks taken
        // out. english.txt is given 1, which the language test relies on as a wrong one.
        var table = new JsonObject
        {
            ["release"] = "1.0", ["deltas"] = 5, ["revision"] = 12, ["urlBase"] = server.Address + "files/",
            ["assets"] = new JsonObject
            {
                ["pricesDefinitions.xml"] = crc ?? StringUtils.CRC32(Encoding.UTF8.GetBytes(string.Concat(lines).Replace("\r", ""))),
                ["english.txt"] = 1,
            },
        };
        server.Answer("assetsLUT", Encoding.UTF8.GetBytes(table.ToJsonString()));
    }

    private void Ask(bool startFromCache = false)
    {
        // A report left from an earlier request would end the wait below at once.
        told.Clear();
        ContentDeltaManager.SharedInstance.RequestAssetsLUT("abcdefghijklmn", startFromCache);
        game.RunUntil(() => told.Count > 0);
    }

    [Fact]
    public void A_change_of_the_server_changes_what_it_names_and_is_loaded_once()
    {
        Serve();
        Assert.Equal(Known.GuildCreation, PricesManager.Instance.GuildCreation);
        Ask();
        Assert.Equal(("sc:1", Known.HcLevelRetry), (Prices.Get("guildCreation"), Prices.GetAsInt("hcLevelRetry")));
        // The rows are checked before this reload and PricesManager after it, since it hands out
        // content built from the rows, which is built anew when their table has changed.
        GameContentManager.Instance.reloadContent();
        Assert.Equal("sc:1", PricesManager.Instance.GuildCreation);
        Assert.Equal(12, ServerManager.SharedInstance.GetRevisionVersion());
        Ask();
        // The second request finds the archive already there, hence success with a size of 0 and
        // only one request for the zip between the two for the table.
        Assert.Equal([(true, 0L)], told);
        Assert.Equal(["assetsLUT", "files/1.0/5/dc_5.zip", "assetsLUT"], server.Requests);
        Assert.Equal(["initialised True", "1.0.5/0.12", "ready"], heard.Take(3));
    }

    [Fact]
    public void The_table_can_be_asked_for_with_the_bundles_of_a_platform()
    {
        var asked = "";
        server.Answers["assetsLUT"] = (request, response) =>
        {
            asked = request.Url!.Query;
            response.OutputStream.Write(Encoding.UTF8.GetBytes(
                "{\"release\":\"1.0\",\"urlBase\":\"http://files\",\"bundles\":3,\"bundlesBase\":\"b\"}"));
        };
        ContentDeltaManager.SharedInstance.Initialise(combinedData: false, useAssetBundlesFormat: true, "phone");
        Ask();
        Assert.Equal("?v2=&platform=phone", asked);
        // The expected address is urlBase as the configured environment turns it, then bundlesBase
        // "b", then the platform "phone".
        Assert.Equal(ZephraConstants.GetUrlWithEnvironment("http://files", ServerManager.SharedInstance.GetServerConfig().m_eBuildEnvironment) + "b/phone/",
            ContentDeltaManager.SharedInstance.GetAssetsBundleUrlBase());
    }

    [Fact]
    public void An_archive_that_was_damaged_on_the_disk_is_loaded_anew()
    {
        Serve();
        // This marker says that delta 5 has been downloaded, while the archive written next holds
        // no zip. Believing the marker alone would leave the old price in place.
        FileUtils.WriteText("deltaContent/1.0/0/deltaFilesDownloaded.0", "5");
        FileUtils.WriteText("deltaContent/1.0/0/dc_5.zip", "nothing");
        Ask();
        Assert.Equal("sc:1", Prices.Get("guildCreation"));
    }

    [Fact]
    public void A_run_may_begin_with_what_the_last_one_has_loaded()
    {
        Serve();
        bool IsKept() =>
            FileUtils.FileExists("assetsLUT_0") && game.World.Preferences.GetInt("Content.CachedServerDeltaData.PendingToConfirmSlotIndex", -1) == 0;
        // Nothing is kept yet, so the answer is a failure of size 0, but the load goes on behind
        // it. The shipped price stays until the next request, which starts from what was kept.
        Ask(startFromCache: true);
        Assert.Equal([(false, 0L)], told);
        game.RunUntil(IsKept);
        Assert.Equal(Known.GuildCreation, Prices.Get("guildCreation"));

        Ask(startFromCache: true);
        Assert.Equal([(true, 0L)], told);
        Assert.Equal("sc:1", Prices.Get("guildCreation"));

        // A damaged archive is forgotten and loaded anew.
        File.WriteAllText(Directory.GetFiles(game.World.Device.DataFolder, "dc_5.zip", SearchOption.AllDirectories).Single(), "nothing");
        Ask(startFromCache: true);
        Assert.Equal([(false, 0L)], told);
        game.RunUntil(IsKept);
        // The first load made one request for the archive, so a second one proves that the damaged
        // copy was not used again.
        Assert.True(server.Requests.Count(static path => path == "files/1.0/5/dc_5.zip") > 1);
    }

    [Fact]
    public void A_language_with_a_wrong_checksum_stays_as_it_was_and_holds_up_no_table()
    {
        Serve(texts: "U|0|TID_OK=Aye\n");
        var english = ContentTexts.Instance.ProcessContentDeltasForFile("Languages/english");
        Ask();
        Assert.Equal(("sc:1", english), (Prices.Get("guildCreation"), ContentTexts.Instance.ProcessContentDeltasForFile("Languages/english")));
    }

    [Theory]
    [InlineData("password")]
    [InlineData("checksum")]
    [InlineData("line")]
    [InlineData("table")]
    [InlineData("archive")]
    public void A_broken_change_changes_nothing(string what)
    {
        switch (what)
        {
            case "password": Serve(password: "another"); break;
            case "checksum": Serve(crc: 1); break;
            case "line": Serve(line: 99999); break;
            case "table": Serve(price: "sc:1"); break;
            case "archive": Serve(); server.Answers.Remove("files/1.0/5/dc_5.zip"); break;
        }
        var text = Shipped;
        Ask();
        Assert.Equal((Known.GuildCreation, text, 0), (Prices.Get("guildCreation"), Shipped, ServerManager.SharedInstance.GetRevisionVersion()));
    }
}
