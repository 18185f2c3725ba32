using System.Reflection;
using System.Text.RegularExpressions;
using static Stonewake.Game.Flow.ManagerGameFlow;

namespace Stonewake.Game.Tests;

/// <summary>A place without anything of its own.</summary>
public sealed class EmptyPlace : IScreen
{
    public string Parameters { get; private set; } = "";
    public override void configure(string parameters) => Parameters = parameters;
}

/// <summary>All ways between all places, in a world in which only those places exist that others make room for.</summary>
public sealed partial class TransitionTests : IDisposable
{
    private static readonly string[] Places =
    [
        "CityBuilding", "Guilds", "Gatcha", "CharacterManagement", "CharacterCollection", "LandExpeditions", "LandExpeditionsManualSelect", "MapDetail"
    ];

    /// <summary>Ways lead to these templates, which nobody has made yet. Whoever makes one strikes its name.</summary>
    private const string StillToCome = """
        PopupRareReward
        PopupFriendManagement
        ScreenTradeSystem
        """;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-places");
    private readonly TestGame game;

    public TransitionTests()
    {
        var screens = folder.CreateSubdirectory("UI/Screens").FullName;
        foreach (var place in Places) Make(place);
        foreach (var real in (string[])["Content", "Languages"])
            Directory.CreateSymbolicLink(Path.Combine(folder.FullName, real), Path.Combine(AssetFolder.Find().Root, real));
        game = new TestGame(assets: new AssetFolder(folder.FullName));
    }

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void A_way_leads_to_a_template_and_closes_nothing_without_it()
    {
        var wanted = new SortedSet<string>();
        game.World.Log.Written += (_, message, _) => wanted.Add(message.Split(' ').First(static word => word.StartsWith("UI/", StringComparison.Ordinal)));
        foreach (var (from, way) in Ways())
            foreach (var target in Enum.GetValues<eGameState>())
            {
                foreach (var place in Places) ScreenManager.Instance.enqueue(place, "", UIManager.eUILayer.E_NORMAL_UI);
                var outcome = way(new TTransition(target, target == eGameState.E_TRIGGERED_OFFER ? "TriggeredOffersTabbed" : "1",
                    "MapSDDetailInfiniteTower", "", "BattleEnemies"));
                Assert.True(outcome.Kind != Outcome.eKind.E_REJECT || Places.All(ScreenManager.Instance.exists),
                    $"{from} to {target} closes something and leads nowhere.");
            }
        AssertMade(wanted.Select(static path => Path.GetFileName(path)));
    }

    [Fact]
    public void What_the_code_opens_by_name_has_a_template()
    {
        var sources = Directory.EnumerateFiles(Path.Combine(AssetFolder.Find().Root, "../src/Game"), "*.cs", SearchOption.AllDirectories)
            .Select(File.ReadAllText);
        AssertMade(sources.SelectMany(static source => Opening().Matches(source))
            .Select(static found => found.Groups["class"] is { Length: > 0 } made ? made.Value : found.Groups["kind"].Value + found.Groups["name"].Value));
    }

    private static void AssertMade(IEnumerable<string> templates)
    {
        var missing = templates.Distinct().Where(static name => AssetFolder.Find()
            .FileOf($"UI/{(name.StartsWith("Popup", StringComparison.Ordinal) ? "Popups" : "Screens")}/{name}", ".xml") is null);
        Assert.Equal("", string.Join(' ', missing.Except(StillToCome.Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries))));
    }

    [GeneratedRegex("""
        (?<kind>Popup|Screen)Manager\.Instance\.(?:open<(?<class>\w{2,})>|enqueue\((?:"\w+",\ )?"(?<name>\w+)")
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Opening();

    /// <summary>A player of level 13 who has won the first level on easy. His best creature has its grandest shape.</summary>
    [Theory]
    [InlineData("battle", "Map", "")]
    [InlineData("battle:region_0000", "MapDetail", "region_0000")]
    [InlineData("battle:region_0001", "", "")]
    [InlineData("battle:level_0001", "MapDetail", "region_0000,difficulty_level_0000,noOpenTickets")]
    [InlineData("battle:nowhere,level_0002", "MapDetail", "region_0000,difficulty_level_0003,noOpenTickets")]
    [InlineData("battle:difficulty_level_0004", "MapDetail", "region_0000")]
    [InlineData("battleRestricted:difficulty_level_0004,level_0003", "", "")]
    [InlineData("battle:dragonmist", "MapSD", "")]
    [InlineData("battle:toTOE", "", "")]
    [InlineData("missions:achievements", "Missions", "achievements")]
    [InlineData("shop:magical", "CityBuilding", "toMagicalShop")]
    [InlineData("guilds:raid", "", "")]
    [InlineData("lottery", "CityBuilding", "toLottery")]
    [InlineData("godAltar", "GodAltar", "1")]
    [InlineData("godAltar:toEvolve", "GodAltar", "2,toEvolve")]
    [InlineData("somewhere", "", "")]
    [InlineData("", "", "")]
    public void A_shortcut_leads_only_where_the_player_may_go(string shortcut, string screen, string parameters)
    {
        foreach (var place in (string[])["Map", "MapSD", "Missions", "GodAltar"]) Make(place);
        CreatureManager.Instance.loadPersistence(JsonNode.Parse("""
            { "creatures": [{ "id": 1, "sku": "creature_0002", "rank": 3, "level": 1 }, { "id": 2, "sku": "creature_0000", "rank": 1, "level": 1 }],
                "creaturesDistribution": { "favourites": [] } }
            """));
        AvatarManager.Instance.loadAvatar(null, 13, 0);
        LevelManager.Instance.unlock("difficulty_level_0000");
        ScreenManager.Instance.enqueue("Gatcha", "", UIManager.eUILayer.E_NORMAL_UI);
        var label = "";
        Assert.Equal(screen != "", getThis().validateShortcut(shortcut, ref label));
        getThis().executeShortcut(shortcut);
        game.Host.RunSeconds(1);
        Assert.Equal((screen == "", true), (ScreenManager.Instance.exists("Gatcha"), getThis().CanChangeState));
        if (screen != "") Assert.Equal(parameters, ScreenManager.Instance.get<EmptyPlace>(screen)!.Parameters);
    }

    private void Make(string place) =>
        File.WriteAllText(Path.Combine(folder.FullName, "UI", "Screens", $"Screen{place}.xml"),
            $"""<Node name="Screen{place}"><Script class="EmptyPlace" /></Node>""");

    private static IEnumerable<(string From, Func<TTransition, Outcome> Way)> Ways() => typeof(ManagerGameFlow).Assembly.GetTypes()
        .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic))
        .Where(static method => method.IsDefined(typeof(FromAttribute)))
        .Select(static method => (string.Join(", ", method.GetCustomAttribute<FromAttribute>()!.States), method.CreateDelegate<Func<TTransition, Outcome>>()));
}
