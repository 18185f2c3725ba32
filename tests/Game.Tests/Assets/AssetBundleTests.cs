using System.Text;

namespace Stonewake.Game.Tests.Assets;

public sealed class AssetBundleTests : IDisposable
{
    private readonly string folder = Path.Combine(Path.GetTempPath(), $"stonewake-assets-{Guid.NewGuid():N}");
    private readonly TestGame game;

    public AssetBundleTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "Addressables"));
        Directory.CreateDirectory(Path.Combine(folder, "Content"));
        Write("Addressables/assetBundlesCatalog.json", """{"local":["models"],"dependencies":{"models":["textures"],"textures":["models"],"far":[]}}""");
        Write("Addressables/addressablesCatalog.json", """
            {"entries":[{"id":"Hero","locationType":"AssetBundles","abName":"models","assetName":"Models/Hero"},
                        {"id":"Hero","variant":"winter","locationType":"Resources","assetName":"Winter"},
                        {"id":"Winter","locationType":"resources","assetName":"Hero"}]}
            """);
        Write("Hero.txt", "shipped hero");
        Write("Winter.txt", "winter hero");
        game = new TestGame(assets: new AssetFolder(folder));
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/models.zip"), "",
            new Dictionary<string, byte[]> { ["Models/Hero.txt"] = Encoding.UTF8.GetBytes("bundled hero") });
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/textures.zip"), "", new Dictionary<string, byte[]> { ["a.txt"] = [1] });
    }

    public void Dispose()
    {
        Directory.Delete(folder, recursive: true);
        game.Dispose();
    }

    private void Write(string path, string text) => File.WriteAllText(Path.Combine(folder, path), text);

    private static string? Hero(string variant = "") =>
        AddressablesManager.Instance.LoadAsset<TextAsset>("Hero", variant) is var hero && hero == null ? null : hero!.Text;

    [Fact]
    public void An_address_finds_its_asset_wherever_it_is()
    {
        var load = AddressablesManager.Instance.LoadAssetAsync<TextAsset>("Hero");
        Assert.Equal("shipped hero", Hero());
        game.RunUntil(() => load.IsDone);
        Assert.Equal(("bundled hero", "winter hero"), (load.GetAsset()!.Text, Hero("winter")));
        Assert.True(AssetBundlesManager.Instance.IsAssetBundleLoaded("textures"));

        var asset = load.GetAsset();
        AssetBundlesManager.Instance.UnloadAssetBundle("models");
        game.RunUntil(() => asset == null);
        Assert.Equal("shipped hero", Hero());
    }

    [Fact]
    public void An_address_knows_the_bundles_that_it_needs()
    {
        var addresses = AddressablesManager.Instance;
        Assert.Equal((true, false), (addresses.HasResourceVariants("Hero"), addresses.HasResourceVariants("Winter")));
        Assert.Equal(["textures", "models"], addresses.GetDependencyIdsList(["Hero", "Winter"]));
        Assert.Empty(addresses.GetDependencyIds("Hero", "winter"));
        var load = addresses.LoadDependenciesAsync("Hero");
        game.RunUntil(() => load.IsDone);
        Assert.True(AssetBundlesManager.Instance.IsAssetBundleLoaded("models"));
        addresses.UnloadDependencies("Hero");
        Assert.False(AssetBundlesManager.Instance.IsAssetBundleLoaded("textures"));
        var fetch = addresses.DownloadDependenciesAsync("Hero");
        game.RunUntil(() => fetch.IsDone);
        Assert.Equal((AssetBundlesManager.EResult.Success, false), (fetch.Result, AssetBundlesManager.Instance.IsAssetBundleLoaded("models")));
        var catalog = AssetBundlesManager.Instance.Catalog.ToJSON();
        Assert.Equal(catalog.ToJsonString(), new AssetBundlesCatalog(catalog).ToJSON().ToJsonString());
    }

    [Fact]
    public void A_bundle_builds_on_those_that_it_needs_and_on_the_program()
    {
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/models.zip"), "", new Dictionary<string, byte[]>
        {
            ["Knight.xml"] = Encoding.UTF8.GetBytes("""<Object name="Knight"><Use path="Armour" /><Use path="Horse" /></Object>"""),
        });
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/textures.zip"), "",
            new Dictionary<string, byte[]> { ["Armour.xml"] = Encoding.UTF8.GetBytes("""<Object name="Armour"><Object name="Plate" /></Object>""") });
        Write("Horse.xml", """<Object name="Horse"><Object name="Saddle" /></Object>""");
        _ = AddressablesManager.Instance;
        var request = AssetBundlesManager.Instance.LoadAssetBundleAndDependencies("models");
        game.RunUntil(() => request.IsDone);
        // What the other one needs is there as long as nothing better has come.
        AssetBundlesManager.Instance.UnloadAssetBundle("textures");
        File.WriteAllText(Path.Combine(folder, "AssetBundles/textures.zip"), "no archive");
        request = AssetBundlesManager.Instance.LoadAssetBundleAndDependencies("textures");
        game.RunUntil(() => request.IsDone);
        AssetBundlesManager.Instance.LoadAsset<ObjectTemplate>("models", "Knight")!.Create();
        Assert.NotNull(ObjectSearch.Find("Plate"));
        Assert.NotNull(ObjectSearch.Find("Saddle"));
    }

    [Fact]
    public void A_damaged_bundle_keeps_nobody_from_the_others()
    {
        File.WriteAllText(Path.Combine(folder, "AssetBundles/textures.zip"), "no archive");
        _ = AddressablesManager.Instance;
        var load = AssetBundlesManager.Instance.LoadAssetBundleList(["textures", "models"]);
        game.RunUntil(() => load.IsDone);
        Assert.Equal((AssetBundlesManager.EResult.Error_AB_Couldnt_Be_Loaded, true), (load.Result, AssetBundlesManager.Instance.IsAssetBundleLoaded("models")));
    }

    [Fact]
    public void Unloading_ends_a_load_that_is_under_way()
    {
        // Large enough to take longer than the next lines.
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/textures.zip"), "", new Dictionary<string, byte[]> { ["a.txt"] = new byte[20_000_000] });
        _ = AddressablesManager.Instance;
        var request = AssetBundlesManager.Instance.LoadAssetBundleAndDependencies("models");
        AssetBundlesManager.Instance.UnloadAssetBundle("textures");
        game.RunUntil(() => request.IsDone);
        Assert.Equal(AssetBundlesManager.EResult.Canceled, request.Result);
    }

    [Fact]
    public void Who_changes_his_mind_again_and_again_has_the_bundle_in_the_end()
    {
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/textures.zip"), "", Enumerable.Range(0, 200).ToDictionary(i => $"{i}.txt", _ => new byte[50_000]));
        _ = AddressablesManager.Instance;
        var bundles = AssetBundlesManager.Instance;
        for (var i = 0; i < 5; i++)
        {
            bundles.LoadAssetBundleList(["textures"]);
            bundles.UnloadAssetBundle("textures");
        }
        var request = bundles.LoadAssetBundleAndDependencies("models");
        game.RunUntil(() => request.IsDone);
        Assert.Equal(AssetBundlesManager.EResult.Success, request.Result);
        Assert.All(Enumerable.Range(0, 200), i => Assert.True(bundles.LoadAsset<TextAsset>("textures", $"{i}").Exists()));
    }

    [Fact]
    public void A_scene_comes_out_of_its_bundle()
    {
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/textures.zip"), "", new Dictionary<string, byte[]>
        {
            ["Scene/Cave.xml"] = Encoding.UTF8.GetBytes("""<Scene><Object name="Stalactite" /></Scene>"""),
        });
        _ = AddressablesManager.Instance;
        var bundles = AssetBundlesManager.Instance;
        var cave = bundles.LoadSceneAsync("textures", "Cave", additive: true);
        var nothing = bundles.LoadSceneAsync("textures", "Attic", additive: true);
        cave.AllowSceneActivation = false;
        game.RunUntil(() => nothing.IsDone && cave.Progress > 0);
        Assert.False(cave.IsDone);
        cave.AllowSceneActivation = true;
        game.RunUntil(() => cave.IsDone);
        Assert.Equal((AssetBundlesManager.EResult.Success, AssetBundlesManager.EResult.Error_Asset_Not_Found_In_AB), (cave.Result, nothing.Result));
        Assert.NotNull(ObjectSearch.Find("Stalactite"));
        Assert.False(game.World.Scenes.IsLoaded("Attic"));

        Assert.Equal(AddressablesError.EType.Error_Invalid_Scene, AddressablesManager.Instance.LoadSceneAsync("Attic").Error?.Type);

        var left = bundles.UnloadSceneAsync("textures", "Cave");
        game.RunUntil(() => left.IsDone);
        Assert.Equal((AssetBundlesManager.EResult.Success, false), (left.Result, game.World.Scenes.IsLoaded("Cave")));
        Assert.Equal((AssetBundlesManager.EResult.Success, AssetBundlesManager.EResult.Error_Internal, AssetBundlesManager.EResult.Error_AB_Is_Not_Loaded),
            (bundles.LoadScene("textures", "Cave", additive: true), bundles.LoadScene("textures", "Attic", additive: true),
                bundles.LoadScene("far", "Cave", additive: true)));
        game.RunUntil(() => game.World.Scenes.IsLoaded("Cave"));
        // Of two that are open, one goes.
        cave = bundles.LoadSceneAsync("textures", "Cave", additive: true);
        game.RunUntil(() => cave.IsDone);
        left = bundles.UnloadSceneAsync("textures", "Cave");
        game.RunUntil(() => left.IsDone);
        Assert.True(game.World.Scenes.IsLoaded("Cave"));
        Assert.Equal((AssetBundlesManager.EResult.Success, AssetBundlesManager.EResult.Error_AB_Is_Not_Loaded,
                AssetBundlesManager.EResult.Error_AB_Handle_Not_Found),
            (bundles.UnloadAssetBundle("textures"), bundles.UnloadAssetBundle("textures"), bundles.UnloadAssetBundle("unknown")));
    }

    private sealed class Packs(string folder) : IAssetPacks
    {
        public Task<string?> Retrieve(string assetBundleName) => Task.FromResult<string?>(Path.Combine(folder, "Packs", assetBundleName));
    }

    [Fact]
    public void Bundles_may_come_in_packs_of_the_store()
    {
        var catalog = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, "Addressables/assetBundlesCatalog.json")));
        _ = AddressablesManager.Instance;
        var bundles = AssetBundlesManager.Instance;
        bundles.Initialize(catalog, null, usingAndroidPackages: true);
        // Without such a store the program's own assets take their place.
        var load = AddressablesManager.Instance.LoadAssetAsync<TextAsset>("Hero");
        AddressablesOp<TextAsset>? told = null;
        load.OnDone = done => told = done;
        game.RunUntil(() => told is not null);
        Assert.Equal(("Error type: Error_Asset_Bundles AssetBundlesError: Error_AB_Couldnt_Be_Loaded", "shipped hero", 1f),
            (load.Error!.ToString(), load.GetAsset()!.Text, load.Progress));

        Directory.Move(Path.Combine(folder, "AssetBundles"), Path.Combine(folder, "Packs"));
        foreach (var pack in Directory.GetFiles(Path.Combine(folder, "Packs"))) File.Move(pack, Path.ChangeExtension(pack, null));
        bundles.AssetPacks = new Packs(folder);
        load = AddressablesManager.Instance.LoadAssetAsync<TextAsset>("Hero");
        game.RunUntil(() => load.IsDone);
        Assert.Equal((null, "bundled hero"), (load.Error, load.GetAsset()!.Text));
    }

    [Fact]
    public void A_group_of_bundles_takes_the_place_of_another_one()
    {
        var bundles = AssetBundlesManager.Instance;
        bundles.Initialize(JsonNode.Parse("""
            {"local":["models","textures"],"dependencies":{"models":[],"textures":[],"far":[]},
            "groups":[{"id":"day","assetBundles":["models"]},{"id":"night","assetBundles":["textures","far"]}]}
            """), null);
        var all = new AddressablesBatchHandle();
        all.AddGroup("night", mandatory: true);
        all.AddDependencyIds(["models", "unknown", "far"], mandatory: false);
        Assert.Equal(["textures", "far", "models"], all.DependencyIds);
        Assert.Equal(["textures", "far"], all.MandatoryDependencyIds);
        var day = bundles.LoadAssetBundleList(["models"]);
        game.RunUntil(() => day.IsDone);
        var isUnloaded = false;
        var change = UnloadAndLoadAssetBundlesOp.OfGroups("day", "night", () => isUnloaded = !bundles.IsAssetBundleLoaded("models"));
        game.RunUntil(() => change.IsDone);
        Assert.Equal((true, true, false), (isUnloaded, bundles.IsAssetBundleLoaded("textures"), bundles.IsAssetBundleLoaded("far")));

        var given = bundles.LoadAssetBundleList(["models"]);
        given.Cancel();
        Assert.Equal(AssetBundlesManager.EResult.Canceled, given.Result);
    }

    [Theory]
    [InlineData("unknown", AssetBundlesManager.EResult.Error_AB_Handle_Not_Found)]
    [InlineData("far", AssetBundlesManager.EResult.Error_AB_Is_Not_Downloadable)]
    [InlineData("models", AssetBundlesManager.EResult.Error_AB_Couldnt_Be_Loaded)]
    public void What_cannot_be_loaded_says_why(string id, AssetBundlesManager.EResult result)
    {
        // An archive that would write beside its folder.
        ZLibManager.CreateZipFile(Path.Combine(folder, "AssetBundles/models.zip"), "", new Dictionary<string, byte[]> { ["../../../outside.txt"] = [1] });
        AssetBundlesManager.Instance.Initialize(JsonNode.Parse(File.ReadAllText(Path.Combine(folder, "Addressables/assetBundlesCatalog.json"))), null);
        var request = AssetBundlesManager.Instance.LoadAssetBundleAndDependencies(id);
        game.RunUntil(() => request.IsDone);
        Assert.Equal(result, request.Result);
        Assert.False(File.Exists(Path.Combine(game.World.Device.DataFolder, "outside.txt")));
    }
}
