using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.City;

public sealed class OutingTests : IDisposable
{
    private readonly PlayedGame game = new(newPlayer: static account => account["profile"]!["level"] = 4);

    public void Dispose() => game.Dispose();

    private static ManagerQuests Quests => ManagerQuests.getThis();
    /// <summary>For whoever wants some.</summary>
    private static double Counted => MissionsManager.Instance.AchievementsProgress.At("obtainCurrency").Number("sc");
    private static double Clinks => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    /// <summary>Not on an outing and at sea or in battle at once, nor sold meanwhile, whoever asks.</summary>
    [Fact]
    public void A_creature_is_in_one_place_until_it_is_home()
    {
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_QUESTS);
        var team = CreatureManager.Instance.SorteredObtainedSkus.Take(3).ToArray();
        Quests.startMission(ManagerQuests.Missions.Last().Sku, team);
        game.Settle();
        Assert.Contains("Home in", Whereabouts.Tell(team[0]));
        TeamsManager.Instance.setIDsOfTeam(team);
        Assert.Empty(TeamsManager.Instance.getValidIDs());
        ManagerGameFlow.getThis().__postAction(new Ask("creature/sell", new() { ["creatureIds"] = new JsonArray(team[0]) }));
        foreach (var slot in LandExpeditionsManager.Instance.GetExpeditions())
            Assert.Empty(LandExpeditionsManager.Instance.GetCreatureSuggestionsForExpedition(slot.CurrentExpedition).Intersect(team));
        game.Restart();
        Assert.True(CreatureManager.Instance.isObtained(team[0]));

        game.Pass(TimeSpan.FromSeconds(ManagerQuests.Missions.Last().Seconds));
        Assert.False(Whereabouts.IsAway(team[0]));
    }

    /// <summary>He still defends, and has his place back when he comes home.</summary>
    [Fact]
    public void Who_is_on_an_outing_is_not_in_the_Bandstand_team_that_begins_a_contest()
    {
        using var rich = new PlayedGame(rich: true);
        rich.LogIn();
        var team = CreatureManager.Instance.Obtained.items().Where(static creature => creature.UseInPVP).Take(4).Select(static creature => creature.ID).ToArray();
        PVPManager.Instance.setAttackTeamData(string.Join(',', team), 0, "");
        Quests.startMission(ManagerQuests.Missions.Last().Sku, team.Take(3));
        rich.Settle();
        rich.Open<ScreenCharacterSelectionPVP>("CharacterSelectionPVP", "E_TEST:0");
        Assert.Equal(team[3..], Team("TeamSelf"));
        rich.Tap("Start");
        rich.Open<PopupPVPSetDefense>("PVPSetDefense", "0");
        Assert.Equal(team, Team("Places"));

        IEnumerable<string> Team(string places) => rich.Find(places)!.GetAllBelow<ListCreatureCircularCard>().Select(static card => card.Sku);
    }

    [Fact]
    public void A_team_that_shall_go_out_again_says_who_is_at_sea()
    {
        using var rich = new PlayedGame(rich: true);
        rich.LogIn();
        rich.Settle();
        var trip = LandExpeditionsManager.Instance.GetExpeditions()[0].CurrentExpedition;
        var crew = LandExpeditionsManager.Instance.GetCreatureSuggestionsForExpedition(trip);
        string[] team = [crew[0], .. CreatureManager.Instance.SorteredObtainedSkus.Except(crew).Take(2)];
        Quests.startMission(ManagerQuests.Missions.First().Sku, team);
        rich.Settle();
        rich.Pass(TimeSpan.FromSeconds(ManagerQuests.Missions.First().Seconds));
        LandExpeditionsManager.Instance.Start(trip, crew);
        rich.Settle();
        rich.Go(ManagerGameFlow.eGameState.E_QUESTS);
        rich.RunUntil(static () => PopupManager.Instance.exists("TeamBack"));
        rich.Run(1);
        rich.Tap("ButtonQuestAgain");
        Assert.Contains(ObjectSearch.FindAll<FloatingFeedbackText>(),
            static told => told.Owner.FindBelow("Text")!.Get<TextView>()!.Text.StartsWith("At sea.", StringComparison.Ordinal));
        Assert.Equal([team[1], team[2], ""], rich.Find("Anchors")!.GetAllBelow<CreatureHolder>().Select(static place => place.ID));
    }

    /// <summary>He gets the id of whoever was sold when the outing was over. The program may have ended meanwhile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_comes_home_who_was_not_out(bool restarts)
    {
        using var rich = new PlayedGame(rich: true);
        rich.LogIn();
        rich.Settle();
        var (flow, creatures) = (ManagerGameFlow.getThis(), CreatureManager.Instance);
        var last = creatures.ObtainedSkus.MaxBy(static id => int.Parse(id, System.Globalization.CultureInfo.InvariantCulture))!;
        string[] others = [.. creatures.SorteredObtainedSkus.Where(id => id != last).Take(2)];
        Quests.startMission(ManagerQuests.Missions.First().Sku, [last, .. others]);
        rich.Settle();
        rich.Pass(TimeSpan.FromSeconds(ManagerQuests.Missions.First().Seconds));
        creatures.removeCreature(last);
        flow.addActionCreatureSell([last], null);
        flow.addActionGatchaStone("gatcha_stone_small", eOpenType.E_FREE, false, false, null);
        rich.Settle();
        Assert.True(creatures.isObtained(last));
        if (restarts) rich.Restart();
        rich.Go(ManagerGameFlow.eGameState.E_QUESTS);
        rich.RunUntil(static () => PopupManager.Instance.exists("TeamBack"));
        Assert.Equal(others, rich.Find("Team")!.GetAllBelow<ListCreatureCircularCard>().Select(static card => card.Sku));
    }

    /// <summary>Whoever stood there is in the list again. A look at the new one leads back here, and the list has room for more rows.</summary>
    [Fact]
    public void A_card_that_is_carried_to_a_place_takes_it_from_somebody_else()
    {
        using var rich = new PlayedGame(rich: true);
        rich.LogIn();
        rich.Go(ManagerGameFlow.eGameState.E_QUESTS);
        rich.RunUntil(() => rich.Find("Box")!.GetAllBelow<ListCreatureCircularCard>().Count() > 3);
        rich.Run(1);
        var cards = rich.Find("Box")!.GetAllBelow<ListCreatureCircularCard>().Take(2).ToArray();
        var places = rich.Find("Anchors")!.GetAllBelow<CreatureHolder>().ToArray();
        foreach (var card in cards)
        {
            rich.Drag(card.Owner, places[1].Owner);
            Assert.Equal(["", card.Sku, ""], places.Select(static place => place.ID));
        }
        Assert.Equal((EScrollListElementState.E_NORMAL, EScrollListElementState.E_ACTIVE), (cards[0].State, cards[1].State));

        rich.Tap("ButtonCreatureDetail");
        Assert.True(PopupManager.Instance.exists("CharacterDetail"));
        rich.Press(Key.Back);
        rich.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        Assert.Equal((ManagerGameFlow.eGameState.E_QUESTS, cards[1].Sku), (ManagerGameFlow.getThis().CurrentState, places[1].ID));

        var row = Rows();
        rich.Tap("UpDownButton");
        rich.Run(0.5);
        Assert.Equal((1, 3), (row, Rows()));
        rich.Tap("UpDownButton");
        rich.Run(0.5);
        Assert.Equal(1, Rows());

        int Rows() => rich.Find("Box")!.GetAllBelow<ListCreatureCircularCard>().Select(static card => MathF.Round(card.Node.Position.Y)).Distinct().Count();
    }

    /// <summary>Also if the pointer trembles, which picks the card up for a moment.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Who_is_pressed_twice_in_a_hurry_is_chosen(float tremble)
    {
        using var rich = new PlayedGame(rich: true);
        rich.LogIn();
        rich.Go(ManagerGameFlow.eGameState.E_QUESTS);
        rich.RunUntil(() => rich.Find("Box")!.GetBelow<ListCreatureCircularCard>().Exists());
        rich.Run(1);
        var card = rich.Find("Box")!.GetBelow<ListCreatureCircularCard>()!;
        var place = card.RectNode.WorldRect.Center;
        foreach (var chosen in new[] { EScrollListElementState.E_ACTIVE, EScrollListElementState.E_NORMAL })
        {
            for (var press = 0; press < 2; press++)
            {
                InputState.Current.Press(place);
                rich.Run(0.03);
                InputState.Current.Move(place + new Vector2(0, tremble));
                rich.Run(0.03);
                InputState.Current.Release(place + new Vector2(0, tremble));
                rich.Run(0.1);
            }
            rich.Run(0.5);
            Assert.Equal(chosen, card.State);
        }
    }

    private sealed class Ask(string name, JsonObject data) : ManagerGameFlowActionGameAction(name, IManagerGameFlowAction.eActionType.E_NOOP, name)
    {
        protected override JsonObject getData() => data;
    }

    /// <summary>Also when the game is closed meanwhile, and however often somebody asks.</summary>
    [Fact]
    public void A_team_that_went_out_comes_home_and_pays_once()
    {
        game.LogIn();
        ScreenCityBuilding.gotoBuilding(CityBuildingManager.eBuildingType.quest);
        game.RunUntil(static () => ScreenManager.Instance.exists("Quests"));
        var team = CreatureManager.Instance.SorteredObtainedSkus.Take(3).ToArray();
        game.RunUntil(() => team.All(id => game.Find("Circular_" + id) is not null));
        game.Run(1);
        foreach (var id in team) game.Tap(game.Find("Circular_" + id)!);
        game.Tap("ButtonConfirm");
        game.Press(Key.Back);
        game.Tap("ButtonConfirm");
        game.Tap("ButtonSelectQuest");
        // He has no others.
        game.Tap("ButtonYes");
        Assert.All(team, static id => Assert.True(Quests.isOnMission(id)));
        var (before, brings) = (Clinks, Quests.AssignedMission!.SC);
        var counted = Counted;

        game.Restart();
        Assert.All(team, static id => Assert.True(Quests.isOnMission(id)));
        ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionQuestEnd(Quests.AssignedMission!));
        game.Restart();
        Assert.Equal(before, Clinks);

        game.Pass(TimeSpan.FromHours(1));
        Assert.True(Quests.wasOnMission(team[0]));
        game.Go(ManagerGameFlow.eGameState.E_QUESTS);
        game.RunUntil(static () => PopupManager.Instance.exists("TeamBack"));
        Assert.Equal((before + brings, counted + brings), (Clinks, Counted));
        game.Run(1);
        game.Tap("ButtonQuestAgain");
        game.RunUntil(static () => ScreenManager.Instance.exists("Quests") && !PopupManager.Instance.PopupsOpen);
        game.Run(1);
        game.Tap("ButtonSelectQuest");
        game.Tap("ButtonYes");
        game.Restart();
        Assert.Equal((before + brings, counted + brings, true), (Clinks, Counted, Quests.isOnMission(team[2])));
    }
}
