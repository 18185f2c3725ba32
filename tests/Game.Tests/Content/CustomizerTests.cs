/*
 * Feeds replies of the customizer command to its registered handler and checks what they do to the
 * price rows and popups. Reply wraps a fragment of JSON and delivers it with status 200; Later
 * also applies it, for replies that are stored first. Notes records the listener's calls in order,
 * so the tests can compare sequences of errors and events. A reply with isOnline takes effect at
 * once, while one with a ttl waits for ApplyCustomiser.
 */
namespace Stonewake.Game.Tests.Content;

public sealed class CustomizerTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly Notes notes = new();

    private sealed class Notes : CustomizerListener
    {
        public readonly List<string> All = [];
        public override void onCustomizationError(eCustomizerError error, string file, string sku, string attribute) =>
            All.Add($"{error} {file}.{sku}.{attribute}");

        public override void onCustomizationStored() => All.Add("stored");
        public override void onCustomizationFinished() => All.Add("finished");
        public override void onCustomizationChangedFiles(IReadOnlyCollection<string> files) => All.Add("changed " + string.Join(',', files));
        public override void onPopupIsPrepared(CustomiserPopupConfig popup) => All.Add("prepared");
    }

    /// <summary>
    /// Takes any file that exists for a picture of one pixel without decoding it, since the server
    /// sends just the bytes 1, 2, 3.
    /// </summary>
    private sealed class AnyPicture : IAssetLoader
    {
        public Type AssetType => typeof(Texture);
        public Asset? Load(AssetStore store, string path) => store.Folder.FileOf(path, "") is null ? null : new Picture(1, 1, new byte[4]);
    }

    public CustomizerTests()
    {
        game.World.Assets.Add(new AnyPicture());
        Manager.SetListener(notes);
    }

    public void Dispose() => game.Dispose();

    private static CustomizerManager Manager => CustomizerManager.SharedInstance;
    /// <summary>
    /// Field initialisers run from top to bottom, so this must stay below game, which sets up the
    /// content it reads. It also runs before any reply can change the price.
    /// </summary>
    private readonly int shipped = PricesManager.Instance.hcLevelRetry;
    private static DefinitionNode Prices => DefinitionsManager.SharedInstance.GetDefinition("prices")!;

    private static void Reply(string content) =>
        NetworkManager.SharedInstance.GetRegisteredCmd("/game", "customizer")!("{\"data\":{\"res\":{" + content + "}}}", "", 200);

    /// <summary>
    /// ApplyCustomiser must return true here, so this suits only replies that are still valid.
    /// </summary>
    private static void Later(string content)
    {
        Reply(content);
        Assert.True(Manager.ApplyCustomiser(isTargetableAllowed: false));
    }

    [Fact]
    public void Rules_change_rows_until_they_are_restored()
    {
        Reply("""
            "configs":{"isOnline":true},
            "customizations":[{"code":7,"startDate":0,"endDate":1,"content":[{"rules":{"pricesDefinitions":{"prices":{"hcLevelRetry":5,"badge":true},"none":{}},"unknown":{}}}]},
                              {"code":8,"content":[{"rules":{"pricesDefinitions":{"prices":{"hcLevelRetry":"4"}}}}]}],
            "experiment":[{"name":"A","code":3,"groupName":"b"}]
            """);
        // Both customizations apply in turn: 5 becomes 4 and the code of the second, 8, stays on
        // the row. Numbers may come with or without quotes. The first applies although its endDate
        // is 1.
        Assert.Equal((4, true, 8L), (Prices.GetAsInt("hcLevelRetry"), Prices.GetAsBool("badge"), Prices.customizationCode));
        Assert.Equal(new Experiment("A", 3, "b"), Manager.GetExperiment());
        // The unknown column badge is reported but set all the same, whereas an unknown row or
        // table is only reported.
        Assert.Equal(["E_NO_ATTRIBUTE_FOUND pricesDefinitions.prices.badge", "E_NO_DEFINITION_FOUND pricesDefinitions.none.", "E_NO_CATEGORY_FOUND unknown..",
            "changed pricesDefinitions", "changed pricesDefinitions", "finished"], notes.All);
        Manager.ResetContentToOriginalValues();
        // Restoring also removes the added column, not just the changed number.
        Assert.Equal((shipped, false), (Prices.GetAsInt("hcLevelRetry"), Prices.Has("badge")));
    }

    [Theory]
    [InlineData(4_000_000_000_000, "", true)]
    [InlineData(1, "", false)]                           // past its time
    [InlineData(4_000_000_000_000, "\"targetable\":true,", false)]
    public void A_reply_for_later_holds_as_long_as_it_says(long end, string target, bool holds)
    {
        // The end 4,000,000,000,000 is still to come and 1 is long past. Replace heeds case, so
        // END does not touch the key endDate.
        var price = holds ? 5000 : shipped;
        Reply("""
            "ttl":{"endDate":END},
            "customizations":[{"code":7,TARGET"startDate":0,"endDate":END,"content":[{"rules":{"pricesDefinitions":{"prices":{"hcLevelRetry":5000}}}}]}]
            """.Replace("END", end.ToString()).Replace("TARGET", target));
        Assert.Equal(shipped, Prices.GetAsInt("hcLevelRetry"));
        // An empty answer finishes as well, but must not throw away the reply that was stored
        // before it.
        NetworkManager.SharedInstance.GetRegisteredCmd("/game", "customizer")!(null, "", 200);
        Assert.Equal(["stored", "finished", "finished"], notes.All);
        // With a targetable customization this call still returns true, yet leaves the price
        // alone. Only the call that allows targetable ones brings 5000, so the result tells
        // whether a reply is valid and not whether a row changed.
        Assert.Equal(end > 1, Manager.ApplyCustomiser(isTargetableAllowed: false));
        Assert.Equal(price, Prices.GetAsInt("hcLevelRetry"));
        Assert.Equal(end > 1, Manager.ApplyCustomiser(isTargetableAllowed: true));
        Assert.Equal(end > 1, Prices.GetAsInt("hcLevelRetry") == 5000);
    }

    [Fact]
    public void A_popup_waits_for_its_picture_and_is_shown_as_often_as_it_may()
    {
        using var server = new FileServer();
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_strServerPort = server.Port.ToString() });
        server.Answers["summer.png"] = (request, response) =>
        {
            response.Headers["Last-Modified"] = "Sat, 01 Jun 2030 10:00:00 GMT";
            // Requests other than GET receive the date without the bytes, which lets the game ask
            // whether its copy is still current.
            if (request.HttpMethod == "GET") response.OutputStream.Write([1, 2, 3]);
        };
        var popup = """
            "ttl":{"endDate":4000000000000},
            "customizations":[{"code":7,"endDate":4000000000000,"popups":[{"layout":2,"timesToShow":2,"languages":["en","fr"],
                "buttons":[{"action":"GAME_LINK","param":"SHOP"}],"texts":{"en":{"title":"Summer","buttons":["Go"]}},"pictures":{"it":"ADDRESSsummer.png"}}]}]
            """.Replace("ADDRESS", server.Address);
        for (var views = 0; views < 2; views++)
        {
            Later(popup);
            // The list still holds "prepared" from the first round, which would end the wait below
            // too early.
            notes.All.Clear();
            // The first call returns null and starts the preparation; the same call hands out the
            // popup once "prepared" was heard. Discarding with destroy makes the second round
            // prepare it again.
            Assert.Null(Manager.PrepareOrGetCustomiserPopupByType("en"));
            game.RunUntil(() => notes.All.Contains("prepared"));
            var shown = Manager.PrepareOrGetCustomiserPopupByType("en")!;
            Assert.Equal(("Summer", "Go", "SHOP"),
                (shown.m_kPopupConfigByLanguage["en"].m_strTitle, shown.m_kPopupConfigByLanguage["en"].m_kPopupButtons[0].m_strText,
                    shown.m_kPopupConfigByLanguage["en"].m_kPopupButtons[0].m_strParam));
            // The only picture is listed under "it", but the popup for "en" gets it too.
            Assert.NotNull(shown.m_kImageTexture);
            Manager.DiscardPopupResourcesAndSayToServer(shown, destroy: true);
        }
        Assert.Equal(3, server.Requests.Count);       // the second time the picture is known
        Later(popup);
        // Both of the 2 allowed views are used up, and receiving the same popup again does not
        // start a new count.
        Assert.False(Manager.IsCustomiserPopupAvailable());
        Reply("\"configs\":{\"isOnline\":true}");
        // The folder is named after code 7 and goes when a reply no longer contains that
        // customization.
        Assert.False(Directory.Exists(FileUtils.GetDeviceStoragePath("customiserResources/7")));
    }
}
