using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Missions;
using static Stonewake.Game.Missions.Events.LiveEventsManager.LiveEventState;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Tests.Missions;

/// <summary>Events, from their announcement to the letters that they leave. It is Soup Weather, which asks for three scratch cards.</summary>
public sealed class EventTests : IDisposable
{
    private static readonly EventRun Weather = EventWeeks.Of("Soup Weather");
    private static readonly long Soup = Weather.Code, Next = EventWeeks.After(Weather).Code;

    private readonly PlayedGame game = new(rich: true, now: Weather.Begin.AddDays(2.5));

    public void Dispose() => game.Dispose();

    private static ManagerLiveEvents Events => ManagerLiveEvents.getThis();

    private static IMission Cards =>
        Events.getMissions(E_IN_PROGRESS, Soup).Concat(Events.getMissions(E_CAN_BE_GRANTED, Soup))
            .Concat(Events.getMissions(E_COMPLETED, Soup)).Single(static errand => errand.Goal.Category == "lottery");

    private static MissionStatus.eStatus Status => MissionsManager.Instance.getStatus(Cards.Sku);
    private static double Marbles => PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);

    private void LogIn()
    {
        game.LogIn();
        game.RunUntil(static () => Events.Loaded);
    }

    private void Scratch()
    {
        for (var card = 0; card < 3; card++)
        {
            PlayedGame.WinClinks();
            game.Settle();
        }
        Assert.Equal(E_CAN_BE_GRANTED, Status);
    }

    /// <summary>A new day has content of its own, which the game asks for when it wakes up.</summary>
    private void Sleep(int days)
    {
        game.Pass(TimeSpan.FromDays(days));
        game.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent);
    }

    private void Swipe(SceneObject thing)
    {
        var at = ((RectNode)thing.Node).WorldRect.Center;
        InputState.Current.Press(at);
        for (var step = 1; step <= 5; step++)
        {
            InputState.Current.Move(at - new Vector2(30 * step, 0));
            game.Run(0.02);
        }
        InputState.Current.Release(at - new Vector2(150, 0));
        game.Run(1);
    }

    [Fact]
    public void An_errand_of_an_event_pays_once()
    {
        LogIn();
        Assert.NotNull(Events.getImageOfEvent(Soup));
        Scratch();
        game.Tap("EventsButton");
        game.Tap("General");
        game.Run(1);
        game.Tap(game.Find("EventsList")!.GetAllBelow<EventsItem>().First(static poster => poster.EventId == Soup).Owner);
        game.Run(1);
        var marbles = Marbles;
        game.Tap("ButtonCollect");
        Assert.Equal((E_COMPLETED, marbles + 2), (Status, Marbles));
        Assert.False(game.Find("EventsList")!.FindBelow("ChestOpen")!.ActiveInTree);

        game.Restart();
        game.RunUntil(static () => Events.Loaded);
        Assert.Equal((E_COMPLETED, marbles + 2), (Status, Marbles));
    }

    /// <summary>Whoever keeps this device's game after a merge asks for the events and for new content at once.</summary>
    [Fact]
    public void Events_that_are_asked_for_twice_are_there()
    {
        LogIn();
        var before = Events.EventIds.ToArray();
        ManagerGameFlow.getThis().reloadContent();
        Events.askEvents();
        game.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent && Events.Loaded);
        Assert.Equal(before.Order(), Events.EventIds.Order());
    }

    [Fact]
    public void What_is_announced_asks_to_be_read_once()
    {
        LogIn();
        game.Tap("EventsButton");
        Assert.True(Badge());
        game.Tap("ComingSoon");
        foreach (var code in game.Find("EventsList")!.GetAllBelow<EventsItem>().Select(static poster => poster.EventId).ToArray())
        {
            var poster = game.Find("EventsList")!.GetAllBelow<EventsItem>().First(poster => poster.EventId == code).Owner;
            // More than two don't have room at once.
            for (var push = 0; push < 9 && !PlayedGame.CanReach(poster); push++) Swipe(game.Find("EventsList")!);
            game.Tap(poster);
            game.Press(Key.Back);
        }
        Assert.False(Badge());

        bool Badge() => game.Find("ComingSoon")!.GetBelow<NotificationGlobe>()!.Get<AlphaGroup>()!.Alpha > 0;
    }

    /// <summary>A finger that goes sideways turns the slide and opens nothing.</summary>
    [Fact]
    public void The_town_shows_what_runs_and_leads_there()
    {
        LogIn();
        game.Run(1);
        var slide = game.Find("HubEvents")!.Get<HubEvents>()!;
        Assert.Equal(E_ACTIVE, Events.getState(slide.CurrentEvent));
        var first = slide.CurrentEvent;
        Swipe(game.Find("Slide0")!);
        Assert.NotEqual(first, slide.CurrentEvent);
        game.Tap("Slide1");
        game.RunUntil(static () => ScreenManager.Instance.exists("Events"));
    }

    /// <summary>The last errand is to finish all others. It can be done after the event, as long as that pays.</summary>
    [Fact]
    public void The_main_prize_can_be_collected_when_the_event_is_over()
    {
        LogIn();
        var errands = Events.getMissions(E_IN_PROGRESS, Soup);
        var last = errands.Single(static errand => errand.Count.CountsOthers);
        game.Settle();
        foreach (var errand in errands.Where(errand => errand != last)) MissionsManager.Instance.setStatus(E_CAN_BE_GRANTED, errand.Sku);
        Sleep(5);
        Assert.Equal(E_EXPIRED, Events.getState(Soup));
        foreach (var errand in errands.Where(errand => errand != last)) ManagerEventsHelper.collect(errand, static () => { });
        Assert.Equal(E_CAN_BE_GRANTED, MissionsManager.Instance.getStatus(last.Sku));
    }

    /// <summary>Each midnight counts, also the one before which a machine wakes that has slept over another.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(90)]
    public void The_day_ends_for_a_machine_that_wakes_shortly_before_it(int secondsLeft)
    {
        using var game = new PlayedGame(now: new DateTime(2027, 3, 10, 20, 0, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Pass(new DateTime(2027, 3, 12, 0, 0, 0, DateTimeKind.Utc).AddSeconds(-secondsLeft) - game.World.Clock.UtcNow);
        Assert.InRange(MissionsManager.Instance.SecondsOfToday, 0, secondsLeft);
        game.Pass(TimeSpan.FromSeconds(secondsLeft));
        Assert.InRange(MissionsManager.Instance.SecondsOfToday, 86_000, 86_400);
    }

    [Fact]
    public void An_event_that_lies_open_at_midnight_shows_the_new_days_visit()
    {
        LogIn();
        var welcome = Events.EventIds.Single(static code => code % 100 == 3);
        game.Tap("EventsButton");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: ManagerGameFlow.eGameState.E_EVENTS, CanChangeState: true });
        game.Go(ManagerGameFlow.eGameState.E_EVENTS_DETAIL, welcome.ToString(System.Globalization.CultureInfo.InvariantCulture));
        game.Run(1);
        Assert.Contains("1/4", Amounts());
        game.Pass(TimeSpan.FromDays(1));
        game.Run(1);
        Assert.Contains("2/4", Amounts());

        static IEnumerable<string> Amounts() => PopupManager.Instance.get("EventDetail")!.GetAllBelow<TextView>(inactive: false).Select(static text => text.Text);
    }

    [Fact]
    public void An_event_that_is_gone_sends_its_prizes_by_letter_and_leaves_no_sign()
    {
        LogIn();
        Scratch();
        game.Tap("EventsButton");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: ManagerGameFlow.eGameState.E_EVENTS, CanChangeState: true });
        game.Go(ManagerGameFlow.eGameState.E_EVENTS_DETAIL, Soup.ToString(System.Globalization.CultureInfo.InvariantCulture));
        var (marbles, waiting) = (Marbles, MissionsManager.Instance.numToCollect(IMission.eMissionType.E_EVENT, false));
        game.Pass(TimeSpan.FromDays(8));
        game.Run(2);
        Assert.False(PopupManager.Instance.exists("EventDetail"));
        ManagerEventsHelper.collect(Cards, static () => { });
        Assert.Equal((marbles, waiting - 1), (Marbles, MissionsManager.Instance.numToCollect(IMission.eMissionType.E_EVENT, false)));
        game.Press(Key.Back);
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)
            ?.Letters.Any(static letter => letter.Source == InboxTray.Letter.eSource.evs) == true);
    }

    [Fact]
    public void An_event_is_announced_runs_pays_for_three_more_days_and_leaves_a_letter()
    {
        LogIn();
        Assert.Equal((E_ACTIVE, E_TEASING), (Events.getState(Soup), Events.getState(Next)));
        Scratch();
        Sleep(5);
        Assert.Equal((E_EXPIRED, E_ACTIVE), (Events.getState(Soup), Events.getState(Next)));
        Sleep(3);
        Assert.Equal(E_DIED, Events.getState(Soup));
        game.Restart();
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)
            ?.Letters.Any(static letter => letter.Source == InboxTray.Letter.eSource.evs) == true);
    }

    /// <summary>The game's own server has another port at each start.</summary>
    [Fact]
    public void The_next_start_finds_the_pictures_of_the_last()
    {
        LogIn();
        var pictures = Pictures();
        Assert.NotEmpty(pictures);
        var picture = Events.getEvent(Events.EventIds.First())!.Image;
        game.StopServer();
        game.StartServer();
        game.StartClient();
        LogIn();
        Assert.Equal(pictures, Pictures());
        // By now somebody else's server could have the old address.
        var file = "";
        GenericFileDownloaderManager.SharedInstance.downloadFile(picture, (_, path) => file = path);
        game.RunUntil(() => file != "");
        Assert.DoesNotContain(Path.Combine(game.Folder, file), pictures);

        string[] Pictures() => [.. Directory.GetFiles(Path.Combine(game.Folder, "versioned")).Order(StringComparer.Ordinal)];
    }
}

public sealed class EventPriceTests
{
    /// <summary>In the week of Choir Practice, Pebbles cost 600 Clinks in place of 800.</summary>
    [Fact]
    public void What_an_event_makes_cheaper_costs_as_much_on_the_server()
    {
        using var choir = new PlayedGame(newPlayer: static account => account["profile"]!["sc"] = 5000,
            now: EventWeeks.Of("Choir Practice").Begin.AddDays(2.5));
        choir.LogIn();
        choir.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
        var clinks = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        Buy();
        // The game does not notice that its server was away.
        var port = choir.Server.Port;
        choir.StopServer();
        choir.StartServer(port);
        Buy();
        Assert.Equal(clinks - 1200, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        choir.Restart();
        Assert.Equal(clinks - 1200, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));

        void Buy()
        {
            ShopManager.Instance.buy(ShopManager.Instance.get("shop_pebble"));
            choir.Run(1);
            choir.Settle();
        }
    }
}

public sealed class EventVisitTests
{
    /// <summary>For the game an event begins and ends a little later than the day.</summary>
    [Fact]
    public void Whoever_is_there_at_midnight_visits_what_begins_and_not_what_is_over()
    {
        var nap = EventWeeks.Of("Old Grumble's Nap");
        using var game = new PlayedGame(now: nap.Begin.AddHours(-1));
        game.LogIn();
        game.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
        Assert.Equal(1, VisitsAfter(nap.Begin));
        // He was there on the last day, too.
        Assert.Equal(2, VisitsAfter(nap.End));

        int VisitsAfter(DateTime midnight)
        {
            game.Pass(midnight.AddHours(-1) - game.World.Clock.UtcNow);
            game.Pass(midnight.AddSeconds(-5) - game.World.Clock.UtcNow);
            game.Run(10);
            var visits = ManagerLiveEvents.getThis().getMissions(E_IN_PROGRESS, nap.Code).Single(static errand => errand.Goal.Type == "dailyConnectionInEvent");
            return MissionsManager.Instance.getCurrent(visits.Sku);
        }
    }
}

/// <summary>When the game's own events take place. A new one among them moves the others.</summary>
internal static class EventWeeks
{
    private static readonly DateTime Start = new(2027, 2, 22, 0, 0, 0, DateTimeKind.Utc);

    private static readonly EventCalendar Calendar = new(JsonNode.Parse(File.ReadAllText(Path.Combine(PlayedGame.Assets.Root, "Server", "events.json"))),
        DefinitionTables.ReadFolder(Path.Combine(PlayedGame.Assets.Root, "Content")), static _ => { });

    /// <summary>The next time from the end of February 2027 on at which no festival can be finished on Wednesday, too.</summary>
    public static EventRun Of(string name) => Enumerable.Range(0, 200).Select(static week => At(Start.AddDays(7 * week)))
        .First(run => run.Event.Name == name && !HasFestival(run.Begin.AddDays(2.5)));

    /// <summary>The event of the following week.</summary>
    public static EventRun After(EventRun week) => At(week.End);

    private static EventRun At(DateTime monday) => Calendar.Around(monday, monday).First(run => run.Begin == monday && run.Number == 1);

    private static bool HasFestival(DateTime now) => Calendar.Around(now, now).Any(run => run.IsFestival && run.Begin <= now);
}
