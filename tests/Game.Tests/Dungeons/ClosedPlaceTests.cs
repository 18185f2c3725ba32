using Stonewake.Engine.Input;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Dungeons;

public sealed class ClosedPlaceTests
{
    /// <summary>The map of the special dungeons opens at level 13.</summary>
    [Theory]
    [InlineData(12, "Gatcha")]
    [InlineData(13, "MapSD")]
    public void The_Velvet_Curtain_leads_back_to_a_place_that_is_open(int level, string back)
    {
        using var game = new PlayedGame(newPlayer: account => account["profile"]!["level"] = level);
        GoToCurtain(game);
        game.Press(Key.Back);
        Assert.True(ScreenManager.Instance.IAmIn(back));
    }

    [Fact]
    public void From_the_Velvet_Curtain_a_way_leads_to_its_tickets()
    {
        using var game = new PlayedGame(rich: true);
        GoToCurtain(game);
        game.Tap("ButtonAdd");
        game.RunUntil(static () => ScreenManager.Instance.get<ScreenShop>("Shop") is { IsFullyLoaded: true });
        game.Run(1);
        Assert.Contains(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>(), static card => card.Id == "shop_velvet_ticket" && PlayedGame.CanReach(card.Owner));
    }

    /// <summary>Whoever adds a way to a good names the place in <see cref="ClosedPlaces"/>.</summary>
    [Fact]
    public void A_place_that_waits_for_the_players_level_says_so_where_goods_are_found()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var open = DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>().SelectMany(static good => good.Shortcut)
            .Distinct().Where(IsOpen).ToArray();
        AvatarManager.Instance.loadAvatar(null, 1, 0);
        var closed = open.Where(static way => !IsOpen(way)).ToArray();
        Assert.NotEmpty(closed);
        Assert.All(closed, static way => Assert.StartsWith("Opens at level", ClosedPlaces.OpensAt(way)));
    }

    /// <summary>Errands, and goods that are found there, would lead past the island's lock.</summary>
    [Theory]
    [InlineData("enabled")]
    [InlineData("inGame")]
    public void No_way_leads_to_a_region_that_content_has_closed(string column)
    {
        using var game = new TestGame();
        foreach (var sku in PlayedGame.EasyLevels()) LevelManager.Instance.setPlayed(sku, true);
        Assert.True(IsOpen("battle:region_0001"));
        TestGame.Change("regionsDefinitions", ("region_0001", column, "false"));
        Assert.False(IsOpen("battle:region_0001"));
        // What he has done there is still paid.
        Assert.Equal(column == "enabled", IsOpen("missions:region_0001"));
    }

    [Fact]
    public void A_step_of_the_Endless_Stair_above_the_players_own_says_what_comes_first()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_MAP);
        game.Go(E_SD_MAP);
        game.Go(E_SD_MAP_DETAIL, "GroupInfiniteTower", "MapSDDetailInfiniteTower");
        var steps = game.Find("Box")!.GetAllBelow<ListInfiniteTowerItem>().ToArray();
        Assert.Equal((true, ""), (game.Find("ButtonPlay").Exists(), game.Text("Closed")));
        game.Tap(steps[0].Owner);
        Assert.Equal((false, "Win the level before this one first."), (game.Find("ButtonPlay").Exists(), game.Text("Closed")));
    }

    private static bool IsOpen(string way)
    {
        var label = "";
        return ManagerGameFlow.getThis().validateShortcut(way, ref label);
    }

    private static void GoToCurtain(PlayedGame game)
    {
        game.LogIn();
        game.Go(E_GATCHA);
        game.RunUntil(static () => ScreenManager.Instance.get<IScreen>("Gatcha") is { IsFullyLoaded: true });
        game.Tap("ButtonJoker");
        game.Tap("BtnEvent");
        game.RunUntil(static () => ScreenManager.Instance.get<IScreen>("MapSDDetailExclusiveDungeon") is { IsFullyLoaded: true });
    }
}
