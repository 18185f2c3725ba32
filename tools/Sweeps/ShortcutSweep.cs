using System.Text.RegularExpressions;
using Stonewake.Rules.Campaign;
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>
/// Every way that content, a text or a button can name, from the town and from the errands. The right place opens, Escape leads home, and the town answers.
/// </summary>
internal static partial class ShortcutSweep
{
    private static readonly string[] MoreWays =
    [
        "battle", "battle:toTowerOfHouses", "battle:toElementalTower", "battle:toTwinTowers", "battle:toGlyphs",
        "battle:toEventSingle", "battle:toEvent", "battle:toAmber", "battle:toTOE", "battle:toHeroic",
        "battle:level_0001", "battle:difficulty_level_0004", "battleRestricted:level_0001", "battleRestricted:level_0108", "battle:sd_level_0016",
        "shop", "shop:special", "shop:pack", "shop:resources", "shop:creatures", "shop:magical", "shop:guild", "shop:arena", "shop:heroic",
        "godAltar", "gatcha", "gatcha:toElemental", "gatcha:toJoker", "events", "missions", "missions:achievements",
        "missions:region_0000", "guilds", "guilds:raid", "guilds:quest", "skin", "creatures", "avatar", "lottery", "arena", "glyphs",
    ];

    private static readonly CampaignLevel[] Levels = [.. DefinitionTables.ReadFolder(Path.Combine(PlayedGame.Assets.Root, "Content")).Table<CampaignLevel>()];

    public static void Run(Faults faults, string[] arguments)
    {
        var named = Directory.EnumerateFiles(PlayedGame.Assets.Root, "*.*", SearchOption.AllDirectories)
            .Where(static file => Path.GetExtension(file) is ".xml" or ".json" && new FileInfo(file).Length < 5_000_000)
            .SelectMany(static file => Named().Matches(File.ReadAllText(file)))
            .Select(static match => match.Groups[1].Value)
            .Where(static way => way.Length > 0)
            .ToHashSet();
        string[] ways = [.. named.Union(MoreWays).Order()];
        var takenBySomebody = new HashSet<string>();
        foreach (var (who, rich, level) in ((string, bool, int)[])[("level 3", false, 3), ("level 12", false, 12), ("level 30", false, 30), ("rich", true, 0)])
        {
            using var player = rich ? Player.Begin(rich) : level < 30 ? Player.Grow(level) : Player.Begin(more: static account =>
            {
                account["profile"]!["level"] = 30;
                account["pve"] = new JsonObject
                {
                    ["dungeonsDifficultyLevels"] = new JsonArray([.. Levels.Select(static level => JsonValue.Create(level.EasyLevel))])
                };
            });
            if (rich) GuildLife.Found(player);
            foreach (var from in (eGameState[])[E_CITY_BUILDING, E_MISSIONS])
                foreach (var way in ways)
                {
                    var label = "";
                    if (!Player.Flow.validateShortcut(way, ref label)) continue;
                    takenBySomebody.Add(way);
                    faults.Try();
                    if (from != E_CITY_BUILDING) player.Game.Go(from);
                    Player.Flow.executeShortcut(way);
                    player.Rest();
                    player.Wait(1);
                    player.Rest();
                    var there = player.Open;
                    var state = Player.Flow.CurrentState;
                    faults.Check(there != "ScreenCityBuilding" && (from == E_CITY_BUILDING || there != "ScreenMissions" || way.StartsWith("missions")),
                        $"{who}, from {from}, \"{way}\": opens nothing; state {state}, open {there}");
                    var home = player.GoBack();
                    // Somebody may have a word with him by now.
                    if (player.Learn()) home = player.GoBack();
                    faults.Check(home,
                        $"{who}, from {from}, \"{way}\" ({there}): Escape does not lead home; state {Player.Flow.CurrentState}, open {player.Open}");
                    if (home)
                        faults.Check(player.TownAnswers(),
                            $"{who}, from {from}, \"{way}\" ({there}): the town is dead; state {Player.Flow.CurrentState}, open {player.Open}");
                    if (player.Complaints() is { Length: > 0 } words) faults.Add($"{who}, from {from}, \"{way}\": {words}");
                    if (!player.InTown) player.Again();
                }
        }
        // Some places are open on certain days only.
        using var anyDay = Player.Begin(rich: true);
        for (var day = 0; day < 31 && ways.Except(takenBySomebody).Any(); day++)
        {
            foreach (var way in ways.Except(takenBySomebody).ToArray())
            {
                var label = "";
                if (Player.Flow.validateShortcut(way, ref label)) takenBySomebody.Add(way);
            }
            anyDay.Game.Pass(TimeSpan.FromDays(1));
        }
        foreach (var way in named.Except(takenBySomebody))
            faults.Add($"\"{way}\" stands in content, but leads nowhere on any day of a month, not even for somebody who has won the whole campaign");
    }

    [GeneratedRegex("""(?:shortcut\d?=|"gameLink": *)"([^"]*)""")] private static partial Regex Named();
}
