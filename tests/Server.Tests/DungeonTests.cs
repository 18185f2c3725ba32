using Stonewake.Game.Battle.Modes;
using Stonewake.Game.Campaign;
using Stonewake.Game.Collection;

namespace Stonewake.Server.Tests;

public sealed class DungeonTests
{
    private static SpecialDungeonManager Dungeons => SpecialDungeonManager.Instance;

    /// <summary>A Wednesday: of the four kettles only one is hot.</summary>
    [Fact]
    public void From_the_map_a_player_finds_an_open_dungeon_and_chooses_his_team()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Tap(game.Find("IslandSD")!.FindBelow("Island")!);
        game.Tap("GroupElementalTower");
        Assert.Equal(("Gust Kettle", "Lukewarm"), (game.Text("Title"), game.Text("LevelName")));

        // A cold one stays closed, and a level that is not reached can only be looked at.
        game.Tap("Buttonfire");
        Assert.Equal("Gust Kettle", game.Text("Title"));
        game.Tap(game.Find("ButtonLevel_1")!.FindBelow("MapDetailButtonMedium(Clone)")!);
        Assert.Equal(("Warm", false), (game.Text("LevelName"), game.Find("ButtonPlay").Exists()));
        game.Tap(game.Find("ButtonLevel_0")!.FindBelow("MapDetailButtonMedium(Clone)")!);
        game.Tap("ButtonPlay");
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        Assert.Equal("sd_level_0016", ScreenManager.Instance.get("CharacterSelection")!.Get<ScreenCharacterSelection>()!.LevelSku);
        ScreenManager.Instance.get("CharacterSelection")!.Get<ScreenCharacterSelection>()!.BackCallback!();
        game.RunUntil(static () => ScreenManager.Instance.IAmIn("MapSDDetailElementalTower"));
    }

    /// <summary>In a week everything is open once. Client and server agree about what is won and what that brings.</summary>
    [Fact]
    public void All_levels_can_be_won_in_order_on_their_days()
    {
        using var game = new PlayedGame(newPlayer: static account =>
        {
            account["profile"]!["energy"] = 100_000;
            account["exclusiveTickets"] = new JsonObject { ["value"] = 100 };
        });
        game.LogIn();
        var won = new HashSet<string>();
        for (var day = 0; day < 7; day++)
        {
            foreach (var region in Dungeons.InGameRegions.Where(static region => region.IsUnlocked && region.PrefabDetail is not ("MapSDDetailInfiniteTower" or "MapSDDetailExclusiveDungeon")).ToArray())
            {
                foreach (var level in region.Levels.Where(static level => !level.Played).ToArray())
                {
                    Assert.Equal((level, true), (Dungeons.NextLevel(region), Dungeons.levelIsEnabled(level)));
                    if (Dungeons.getLevel(level.NextLevel) is { } next) Assert.False(Dungeons.levelIsEnabled(next));
                    Assert.True(RandomPlayTests.Fight(level.DifficultyLevels[0], won: true));
                    won.Add(level.Sku);
                    // What is won once a day or a week is closed then.
                    Assert.Equal(!region.IsWonOnce, Dungeons.levelIsEnabled(level));
                }
                game.Settle();
            }
            Assert.DoesNotContain(game.Messages, static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
            var (before, places) = (Holdings.Now(), Dungeons.DifficultyLevelsCompleted.Order().ToArray());
            game.Restart();
            Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
            Assert.Equal(places, Dungeons.DifficultyLevelsCompleted.Order());
            game.Pass(TimeSpan.FromDays(1));
            game.Restart();
        }
        Assert.Equal(Dungeons.Levels.Count() - 13, won.Count);
    }
}
