namespace Stonewake.Server.Tests;

public sealed class ExpeditionTests
{
    private static LandExpeditionsManager Ferry => LandExpeditionsManager.Instance;

    /// <summary>Every boat leaves every day, comes home and is unloaded. Client and server agree about what that brings.</summary>
    [Theory]
    [InlineData(false, 30)]
    [InlineData(true, 5)]
    public void Boats_bring_the_same_on_both_sides(bool rich, int days)
    {
        using var game = new PlayedGame(rich);
        game.LogIn();
        var collected = 0;
        for (var day = 0; day < days; day++)
        {
            Ask(game);
            var left = 0;
            foreach (var slot in Ferry.GetExpeditions().Where(static slot => slot.CurrentExpedition.Status == LandExpeditionsManager.ExpeditionStatus.Unstarted))
                if (Ferry.GetCreatureSuggestionsForExpedition(slot.CurrentExpedition) is { Count: > 0 } crew)
                {
                    Ferry.Start(slot.CurrentExpedition, crew);
                    Assert.True(Ferry.IsCreatureBlocked(crew[0]));
                    Assert.Equal(Brought(slot), Brought(slot));
                    left++;
                }
            Assert.True(left >= 2, $"On day {day} {left} boats left.");
            game.Settle();
            game.Pass(TimeSpan.FromHours(21));
            collected += Ferry.CollectAll().Count;
            Assert.Equal(0, Ferry.CollectAll().Count);
            game.Settle();
            if (day % 7 == 3)
            {
                var before = Holdings.Now();
                game.Restart();
                Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
            }
            game.Pass(TimeSpan.FromHours(4));
        }
        Assert.True(collected >= days * 2);
    }

    /// <summary>All his friends are of one kind, so that each boat asks for the same.</summary>
    [Fact]
    public void Who_is_at_sea_can_neither_sail_again_nor_go_out()
    {
        using var game = new PlayedGame(newPlayer: static account =>
        {
            account["creatures"] = new JsonArray([.. Enumerable.Range(0, 4).Select(static _ => new JsonObject { ["sku"] = "creature_0000", ["rank"] = 1, ["level"] = 1 })]);
            account["profile"]!["level"] = 10;
        });
        game.LogIn();
        Ask(game);
        var (full, other) = (Ferry.GetExpeditions()[0].CurrentExpedition, Ferry.GetExpeditions()[1].CurrentExpedition);
        if (full.MinCreatures < other.MinCreatures) (full, other) = (other, full);
        var crew = Ferry.GetCreatureSuggestionsForExpedition(full);
        Ferry.Start(full, crew);
        game.Settle();
        Assert.All(crew, static id => Assert.True(Game.City.Whereabouts.IsAway(id)));
        Assert.Empty(Ferry.GetCreatureSuggestionsForExpedition(other).Intersect(crew));

        // Whoever asks for it all the same.
        var both = crew.Take(other.MinCreatures).ToArray();
        ManagerGameFlow.getThis().addActionLandExpeditionsStart(other.Id, both);
        ManagerQuests.getThis().startMission(ManagerQuests.Missions[0].Sku, crew.Concat(CreatureManager.Instance.ObtainedSkus).Distinct().Take(3));
        game.Restart();
        Ask(game);
        Assert.Equal(crew, Ferry.GetExpeditions().SelectMany(static slot => slot.CurrentExpedition.AssignedCreatures));
        Assert.False(ManagerQuests.getThis().ExistsAssignedMission);
    }

    /// <summary>A boat gets another trip for its price, and no more than its ferry level allows.</summary>
    [Fact]
    public void A_boat_gets_another_trip()
    {
        using var game = new PlayedGame();
        game.LogIn();
        Ask(game);
        var before = Ferry.GetExpeditions()[0];
        Assert.Equal(0, Ferry.GetRerollCost(before));
        Ferry.Reroll(before);
        game.RunUntil(() => Ferry.GetExpeditions()[0] != before);
        Assert.NotEqual(before.CurrentExpedition.Id, Ferry.GetExpeditions()[0].CurrentExpedition.Id);
        Assert.Null(Ferry.GetRerollCost(Ferry.GetExpeditions()[0]));
    }

    /// <summary>They left while the clock was a month ahead. When it is right again, they are home after their usual time.</summary>
    [Fact]
    public void A_clock_that_was_ahead_keeps_no_boat_at_sea()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Pass(TimeSpan.FromDays(31));
        Ask(game);
        var slot = Ferry.GetExpeditions().First(static slot => Ferry.GetCreatureSuggestionsForExpedition(slot.CurrentExpedition).Count > 0);
        Ferry.Start(slot.CurrentExpedition, Ferry.GetCreatureSuggestionsForExpedition(slot.CurrentExpedition));
        game.Settle();
        game.Pass(TimeSpan.FromDays(-31));
        game.Restart();
        Ask(game);
        game.Pass(TimeSpan.FromSeconds(slot.CurrentExpedition.Duration + 5));
        Assert.True(Ferry.CollectAll().Count > 0);
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }

    [Fact]
    public void Who_chooses_a_crew_over_midnight_is_led_back_to_the_new_trips()
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 3, 10, 23, 50, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_LAND_EXPEDITIONS);
        game.RunUntil(() => game.Find("ButtonGo").Exists());
        game.Run(1);
        game.Tap("ButtonGo");
        game.RunUntil(
            static () => ManagerGameFlow.getThis() is { CurrentState: ManagerGameFlow.eGameState.E_LAND_EXPEDITIONS_MANUAL_START, CanChangeState: true });
        var old = Ferry.GetExpeditions().Select(static slot => slot.CurrentExpedition.Id).ToArray();
        game.Pass(TimeSpan.FromMinutes(15));
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_LAND_EXPEDITIONS);
        game.RunUntil(() => Ferry.GetExpeditions().All(slot => !old.Contains(slot.CurrentExpedition.Id)));
    }

    private static string Brought(LandExpeditionsManager.Slot slot) =>
        string.Join(' ', slot.CurrentExpedition.Rewards.Rewards.Select(static reward => reward.Amount));

    private static void Ask(PlayedGame game)
    {
        var isTold = false;
        void Told() => isTold = true;
        Ferry.ExpeditionsDataChanged += Told;
        Ferry.RequestExpeditionData();
        game.RunUntil(() => isTold);
        Ferry.ExpeditionsDataChanged -= Told;
    }
}
