using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Expeditions;

public sealed class FerryTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static LandExpeditionsManager Ferry => LandExpeditionsManager.Instance;

    /// <summary>By the buttons that a player has, with a look at who could come along.</summary>
    [Fact]
    public void A_boat_sails_with_a_crew_and_comes_home()
    {
        Enter();
        game.Tap("ButtonGo");
        game.RunUntil(static () => IsAt("LandExpeditionsManualSelect"));
        game.Run(1);
        WantNobody();
        game.Tap("ButtonToCharacterManagement");
        game.RunUntil(() => ScreenManager.Instance.exists("CharacterManagement") && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
        game.Go(E_CITY_BUILDING);

        Enter();
        game.Tap("ButtonGo");
        game.RunUntil(static () => IsAt("LandExpeditionsManualSelect"));
        game.Tap("ButtonAutoselect");
        game.RunUntil(() => game.Find("ButtonCreatureDetail").Exists());
        game.Tap("ButtonCreatureDetail");
        game.RunUntil(static () => PopupManager.Instance.exists("CharacterDetail") && ManagerGameFlow.getThis().CanChangeState);
        game.Press(Key.Back);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && IsAt("LandExpeditionsManualSelect"));
        var chosen = game.Find("Anchors")!.GetBelow<CreatureHolder>()!;
        game.Tap(chosen.Owner);
        Assert.False(chosen.HasCreature);
        game.Tap("ButtonAutoselect");
        game.Tap("ButtonStart");
        game.RunUntil(static () => IsAt("LandExpeditions") && Ferry.GetEarliestExpeditionCompletionTime() > 0);

        game.Restart();
        game.Pass(TimeSpan.FromHours(20));
        Enter();
        game.Tap("ButtonCollect");
        game.RunUntil(static () => PopupManager.Instance.exists("SellCreaturesReward"));
        Assert.Contains(Ferry.GetExpeditions(), static slot => slot.CurrentExpedition.Collected);
        game.Press(Key.Back);
        game.Tap("ButtonCollect");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && Ferry.GetEarliestExpeditionCompletionTime() < 0);
    }

    /// <summary>Without any of the words that the trip demands nobody is left, until they are on again.</summary>
    private void WantNobody()
    {
        game.Tap("ButtonCreatureListFilter");
        foreach (var word in game.Places().First().GetAllBelow<CreatureListFilterData>().Where(static word => word.Toggle.IsOn).ToArray()) game.Tap(word.Owner);
        Assert.True(game.Find("EmptyState").Exists());
        game.Tap("ButtonClear");
        game.Tap("ButtonDone");
        Assert.False(game.Find("EmptyState").Exists());
    }

    [Fact]
    public void All_boats_sail_at_once_but_one_that_is_left_out()
    {
        Enter();
        var trips = Ferry.GetExpeditions().Count;
        Assert.True(trips > 1);
        game.Tap("ButtonQuickStart");
        game.RunUntil(static () => PopupManager.Instance.exists("LandExpeditionsQuickStart") && ManagerGameFlow.getThis().CanChangeState);
        game.Run(1);
        var shown = game.Places().First().GetAllBelow<LandExpeditionQuickStartItem>().ToArray();
        Assert.Equal(trips, shown.Length);
        var left = shown.First(static item => item.Selected);
        game.Tap(left.Owner);
        game.Tap("ButtonStart");
        game.RunUntil(static () => IsAt("LandExpeditions"));
        game.Settle();
        Assert.Equal([left.Trip.Id], Ferry.GetExpeditions().Select(static slot => slot.CurrentExpedition)
            .Where(static trip => trip.Status == LandExpeditionsManager.ExpeditionStatus.Unstarted).Select(static trip => trip.Id));
    }

    [Fact]
    public void Who_comes_home_while_crews_are_chosen_sails_too()
    {
        Enter();
        ManagerQuests.getThis().loadPersistence(new JsonObject
        {
            ["mission"] = ManagerQuests.Missions[0].Sku, ["remaining"] = 60_000,
            ["team"] = new JsonArray([.. CreatureManager.Instance.Obtained.Keys.Select(static id => JsonValue.Create(id))]),
        });
        game.Tap("ButtonQuickStart");
        game.RunUntil(static () => PopupManager.Instance.exists("LandExpeditionsQuickStart") && ManagerGameFlow.getThis().CanChangeState);
        var trips = game.Places().First().GetAllBelow<LandExpeditionQuickStartItem>().ToArray();
        Assert.DoesNotContain(trips, static trip => trip.Selected);
        game.Pass(TimeSpan.FromMinutes(1));
        Assert.Contains(trips, static trip => trip.Selected);
    }

    /// <summary>However good the new trip is, a second press at the same spot isn't for another boat.</summary>
    [Fact]
    public void Another_trip_for_one_boat_leaves_the_others_where_they_are()
    {
        using var harbour = new PlayedGame(rich: true, newPlayer: static account => account["profile"]!["expeditionXP"] = 100_000);
        harbour.LogIn();
        harbour.Go(E_LAND_EXPEDITIONS);
        harbour.RunUntil(static () => Ferry.GetExpeditions().Count > 0);
        var spots = harbour.Places().First().GetAllBelow<PushButton>(inactive: false).Where(static button => button.Owner.Name == "ButtonReroll")
            .Select(static button => ((RectNode)button.Owner.Node).WorldRect.Center).ToArray();
        Assert.True(spots.Length > 2);
        foreach (var spot in spots)
        {
            var before = Trips();
            harbour.Tap(spot);
            harbour.Settle();
            harbour.Tap(spot);
            harbour.Settle();
            if (PopupManager.Instance.PopupsOpen) harbour.Press(Key.Back);
            Assert.Single(Trips().Except(before));
        }
        // The ferry has its highest level, and nobody is promised that it learns more.
        Assert.DoesNotContain(Ferry.GetExpeditions().SelectMany(static slot => slot.CurrentExpedition.Rewards.Rewards),
            static reward => reward.Type == TSingleReward.eRewardType.expeditionXP);

        static (string Boat, string Trip)[] Trips() => [.. Ferry.GetExpeditions().Select(static slot => (slot.Id, slot.CurrentExpedition.Id))];
    }

    [Fact]
    public void Nobody_pays_for_another_trip_in_place_of_one_that_has_gone()
    {
        Enter();
        while (!PopupManager.Instance.PopupsOpen)
        {
            game.Tap("ButtonReroll");
            game.Settle();
        }
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        game.Pass(TimeSpan.FromHours(13));
        game.Tap("ButtonContinue");
        game.Settle();
        Assert.Equal(marbles, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
    }

    /// <summary>Nobody strong goes along for a golden catch that can't be had.</summary>
    [Fact]
    public void A_crew_has_all_that_a_golden_catch_takes_or_is_the_weakest()
    {
        game.LogIn();
        var crews = CreatureManager.Instance.Obtained.items().GroupBy(static creature => (creature.Element, creature.Class))
            .Select(static crew => crew.OrderBy(static creature => creature.Level).ToArray());
        var (weakest, strong, tag) = (from crew in crews
                                      where crew.Length > 1
                                      from creature in crew.Skip(1)
                                      from word in creature.Tags ?? []
                                      where !crew[0].IsTaggedAs(word) && creature.Level > crew[0].Level
                                      select (crew[0], creature, word)).First();
        Assert.Equal([weakest.ID], Suggest());
        Assert.True(CreatureManager.Instance.get(Suggest(tag).Single())!.IsTaggedAs(tag));
        Assert.Equal([weakest.ID], Suggest(tag, "nobody"));

        IReadOnlyList<string> Suggest(params string[] tags) => Ferry.GetCreatureSuggestionsForExpedition(new(new JsonObject
        {
            ["requirements"] = new JsonObject
            {
                ["min_creatures"] = 1, ["element"] = strong.Element, ["role"] = strong.Class,
                ["golden_chance_tags"] = new JsonArray([.. tags.Select(static word => JsonValue.Create(word))]),
            },
        }));
    }

    /// <summary>The way there is over, and another one can begin.</summary>
    private static bool IsAt(string screen) => ScreenManager.Instance.exists(screen) && ManagerGameFlow.getThis().CanChangeState;

    private void Enter()
    {
        game.LogIn();
        game.Go(E_LAND_EXPEDITIONS);
        game.RunUntil(static () => Ferry.GetExpeditions().Count > 0);
    }
}
