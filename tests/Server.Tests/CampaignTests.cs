using Stonewake.Game.Campaign;
using Stonewake.Game.Collection;

namespace Stonewake.Server.Tests;

public sealed class CampaignTests
{
    [Fact]
    public void From_the_town_a_player_finds_the_first_level_and_chooses_his_team()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Tap("BattleButton");
        game.Tap(game.Find("RegionPuddingMoor")!.FindBelow("Island")!);
        Assert.Equal("The Sneezing Boulder", game.Text("LevelName"));
        game.Tap("ButtonPlay");
        var choice = ScreenManager.Instance.get("CharacterSelection")!.Get<ScreenCharacterSelection>()!;
        game.RunUntil(() => choice.ScrollList is { Loaded: true, Count: 3 });
        game.Run(1);
        for (var i = 0; i < 3; i++) game.Tap(choice.ScrollList!.getAt(i)!);
        Assert.Equal(2, choice.CountSelected);
    }
}
