using Stonewake.Engine.Input;

namespace Stonewake.Game.Tests.City;

public sealed class TownTests : IDisposable
{
    private readonly PlayedGame game = new(newPlayer: static account => account["profile"]!["level"] = 12);

    public void Dispose() => game.Dispose();

    /// <summary>Whoever makes the window narrower sees as much of the town's width as before, and the names stay with their houses.</summary>
    [Fact]
    public void Names_stay_over_their_houses_in_a_narrow_window()
    {
        game.LogIn();
        var wide = Place();
        ((NoWindow)game.World.Window).Size = new Vector2(1024, 768);
        game.Run(0.5);
        Assert.Equal(wide, Place(), 0.01);
        Assert.InRange(wide, 0.1, 0.45);

        double Place() => Town.getProjected(CityBuildingManager.eBuildingType.gatcha, out var place) ? place.X / game.World.Window.Size.X : 0;
    }

    /// <summary>What a name tells makes it wider, so its neighbours have to move.</summary>
    [Fact]
    public void Houses_in_sight_keep_their_names()
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Run(5);
        Assert.All([CityBuildingManager.eBuildingType.magicalShop, CityBuildingManager.eBuildingType.arena, CityBuildingManager.eBuildingType.expeditions],
            static house => Assert.True(Town.getNamePlate(house)!.ActiveInTree));
    }

    [Fact]
    public void Whoever_leaves_while_a_house_opens_sees_it_when_he_comes_back()
    {
        game.LogIn();
        (PersistenceManager.Instance.TownSeenAtLevel, PersistenceManager.Instance.BubbleTaskInfo) = (11, false);
        game.GreetsPlayer = true;
        game.Restart();
        game.Run(0.3);
        Assert.False(Town.AreBuildingsLoaded);
        game.Go(ManagerGameFlow.eGameState.E_MISSIONS);
        game.Run(1);
        game.Press(Key.Back);
        game.RunUntil(static () => ScreenCityBuildingFeedback.Instance.Exists());
        // A prize brings him the next levels meanwhile: their house is still to be seen.
        AvatarManager.Instance.AvatarData!.Level = 14;
        game.RunUntil(static () => Town.AreBuildingsLoaded);
        Assert.Equal(12, PersistenceManager.Instance.TownSeenAtLevel);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(12)]
    public void Names_do_not_cover_each_other_wherever_the_town_is_dragged(int level)
    {
        using var game = new PlayedGame(newPlayer: account => account["profile"]!["level"] = level);
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        for (var drag = -8; drag < 16; drag++)
        {
            var (from, way) = (game.World.Window.Size * new Vector2(0.5f, 0.75f), new Vector2(drag < 0 ? 15 : -15, 0));
            InputState.Current.Press(from);
            for (var frame = 0; frame <= 6; frame++)
            {
                InputState.Current.Move(from + frame * way);
                game.RunFrame();
            }
            InputState.Current.Release(from + 6 * way);
            game.Run(1);
            var names = ObjectSearch.FindAll<CityNameItem>().ConvertAll(static name => ((RectNode)name.Owner.FindBelow("Plate")!.Node).WorldRect);
            Assert.True(names.Count > 3);
            Assert.DoesNotContain(names, one => names.Exists(other => one != other
                && MathF.Abs(one.Center.X - other.Center.X) < (one.Width + other.Width) / 2 - 3
                && MathF.Abs(one.Center.Y - other.Center.Y) < (one.Height + other.Height) / 2 - 3));
        }
    }

    [Fact]
    public void The_same_hand_pushes_the_town_as_far_however_many_pictures_there_are()
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Run(1);
        var far = Push(1200, 60);
        Assert.True(far > 50, $"{far}");
        Assert.Equal(far, -Push(-1200, 30), 5f);

        // Counted from where the hand lets go.
        float Push(float speed, int pictures)
        {
            var hand = game.World.Window.Size * new Vector2(0.5f, 0.75f);
            InputState.Current.Press(hand);
            for (var i = 0; i <= pictures / 10; i++)
            {
                InputState.Current.Move(hand + new Vector2(speed * i / pictures, 0));
                game.RunFrame(1.0 / pictures);
            }
            InputState.Current.Release(InputState.Current.Position);
            var released = Place();
            for (var i = 0; i < pictures; i++) game.RunFrame(1.0 / pictures);
            return Place() - released;
        }

        float Place() => Town.getProjected(CityBuildingManager.eBuildingType.gatcha, out var place) ? place.X : 0;
    }

    [Fact]
    public void Whoever_makes_the_window_wider_at_the_towns_end_stays_there()
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        for (var push = 0; push < 8; push++) Push(480);
        ((NoWindow)game.World.Window).Size = new Vector2(2560, 1080);
        // Before the cameras have followed.
        Push(-9);
        var end = ObjectSearch.FindAny<CityBuildingScene>()!.anchorLeft!;
        Assert.InRange(ObjectSearch.FindAny<Canvas3DCityBuilding>()!.Camera!.WorldToViewport(end.Position).X, -0.01f, 0);

        void Push(float way)
        {
            var hand = game.World.Window.Size * new Vector2(0.5f, 0.75f);
            InputState.Current.Press(hand);
            for (var i = 0; i <= 4; i++)
            {
                InputState.Current.Move(hand + new Vector2(way * i / 4, 0));
                game.RunFrame();
            }
            InputState.Current.Release(InputState.Current.Position);
            game.Run(1);
        }
    }

    /// <summary>A house that is tapped opens a moment later; when somebody begins to talk meanwhile, it stays shut.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_house_does_not_open_behind_a_talk(bool someoneTalks)
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Run(1);
        var plate = ((RectNode)Town.getNamePlate(CityBuildingManager.eBuildingType.magicalShop)!.Node).WorldRect.Center;
        InputState.Current.Press(plate);
        game.Run(0.07);
        InputState.Current.Release(plate);
        game.Run(0.05);
        if (someoneTalks) ConversationManager.Instance.Play("trig_weeks");
        game.Run(2);
        Assert.Equal((someoneTalks, !someoneTalks), (TutorialDialog.Open.Exists(), PopupManager.Instance.exists("MagicalShop")));
    }

    [Fact]
    public void Whoever_taps_the_treasure_over_the_cellar_gets_it()
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Skip(TimeSpan.FromHours(11));
        var name = Town.getNamePlate(CityBuildingManager.eBuildingType.hard)!.Node.Parent!.Owner;
        game.RunUntil(() => name.FindBelow("Crown")!.Node.Children.Count > 0);
        var treasure = ((RectNode)name.FindBelow("Crown")!.Node.Children[0]).WorldRect.Center;
        InputState.Current.Press(treasure);
        game.Run(0.07);
        InputState.Current.Release(treasure);
        game.RunUntil(static () => PopupManager.Instance.exists("RudovuDuzuvoRewards"));
    }

    /// <summary>Until the first visit its name tells of the stall itself.</summary>
    [Fact]
    public void Whoever_has_just_found_the_stall_hears_of_its_next_goods_too()
    {
        game.LogIn();
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Go(ManagerGameFlow.eGameState.E_MAGICAL_SHOP);
        game.Press(Key.Back);
        game.Run(3);
        Assert.Equal(0, Badge());
        game.Pass(TimeSpan.FromHours(9));
        game.Run(3);
        Assert.Equal(1, Badge());

        static float Badge() => UIUtils.getAlpha(Town.getNamePlate(CityBuildingManager.eBuildingType.magicalShop)!
            .Node.Parent!.Owner.GetBelow<NotificationGlobe>()!.Owner);
    }

    private static ScreenCityBuilding Town => ScreenManager.Instance.get<ScreenCityBuilding>(ScreenCityBuilding.NAME)!;

    /// <summary>If the game shows them.</summary>
    [Theory]
    [InlineData(CityBuildingManager.eBuildingType.magicalShop, "ButtonEnter", "MagicalShop")]
    [InlineData(CityBuildingManager.eBuildingType.guilds, "ButtonInfo", "BuildingInfo")]
    public void A_panel_over_a_house_leads_in_or_says_what_it_is(CityBuildingManager.eBuildingType type, string button, string popup)
    {
        game.LogIn();
        GlobalConfiguration.SHOW_CITYBUILDING_NAVIGATION = true;
        game.RunUntil(static () => Town.AreBuildingsLoaded && Town.IsInSight);
        game.Run(1);
        Tap(type);
        game.RunUntil(static () => Town.isBuildingNavOpen());
        game.Tap(button);
        game.RunUntil(() => PopupManager.Instance.exists(popup));
        game.Press(Key.Back);
        game.Run(1);
        Tap(CityBuildingManager.eBuildingType.menagerie);
        game.Run(1);
        game.Tap(game.World.Window.Size * new Vector2(0.5f, 0.9f));
        Assert.False(Town.isBuildingNavOpen());

        void Tap(CityBuildingManager.eBuildingType house)
        {
            var plate = ((RectNode)Town.getNamePlate(house)!.Node).WorldRect.Center;
            InputState.Current.Press(plate);
            game.Run(0.07);
            InputState.Current.Release(plate);
            game.Run(0.5);
        }
    }

    /// <summary>Half of what fits in, an hour later more, and the server knows of it.</summary>
    [Fact]
    public void The_towns_buildings_fill_and_say_how_far_they_are()
    {
        game.LogIn();
        var mill = CurrenciesManager.Instance.SCBuilding!;
        var hours = mill.MaxSeconds / 3600;
        Assert.Equal(hours, mill.SecondsLeft / 3600, 0.01);
        game.Pass(TimeSpan.FromHours(hours / 2));
        game.Restart();
        mill = CurrenciesManager.Instance.SCBuilding!;
        Assert.InRange(mill.CurrentAmount, mill.Step / 2, mill.Step / 2 + 5);
        game.Go(ManagerGameFlow.eGameState.E_RESOURCES_POPUP, "sc");
        game.Run(0.5);
        Assert.EndsWith($" / {mill.Step}", game.Text("Amount"));
        game.Pass(TimeSpan.FromHours(hours));
        Assert.Equal((true, mill.Step, 0), (mill.IsFull, mill.CurrentAmount, mill.SecondsLeft));
    }

    /// <summary>The way into a battle draws the eye of those who stay in the town after they have come back to it.</summary>
    [Fact]
    public void The_sword_swings_three_times_in_a_row_for_whoever_has_come_back()
    {
        LaunchSettings.Current.GreetsPlayer = true;
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MISSIONS);
        game.Tap("Home(Clone)");
        game.RunUntil(static () => ScreenManager.Instance.exists(ScreenCityBuilding.NAME));
        // It would lead away from the town again.
        PersistenceManager.Instance.BubbleTaskInfo = false;
        while (!Town.FinishedPopups || PopupManager.Instance.PopupsOpen)
            if (PopupManager.Instance.PopupsOpen) game.Press(Key.Back);
            else game.Run(0.2);
        var (swings, swung) = (0, false);
        for (var i = 0; i < 150; i++, game.Run(0.1))
        {
            var isSwinging = game.Find("BattleSword")!.Node.LocalScale.X > 1.1f;
            if (isSwinging && !swung) swings++;
            swung = isSwinging;
        }
        Assert.Equal(3, swings);
    }

    /// <summary>By a scratch card, for instance, which lies over the town.</summary>
    [Fact]
    public void The_way_to_the_events_tells_of_a_prize_that_is_won_in_the_town()
    {
        game.LogIn();
        game.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
        game.Run(1);
        Assert.Null(game.Find("NotifCollect"));
        var missions = MissionsManager.Instance;
        var paying = ManagerLiveEvents.getThis().EventIds.SelectMany(id => missions.getLiveEvents(MissionStatus.eStatus.E_IN_PROGRESS, id, "")).First(missions.isPaying);
        missions.setStatus(MissionStatus.eStatus.E_CAN_BE_GRANTED, paying.Sku);
        game.Run(5);
        Assert.True(game.Find("NotifCollect").Exists());
    }

    /// <summary>What errands and tasks lead to opens, and when it is closed the town answers as ever.</summary>
    [Theory]
    [InlineData("lottery", "Lottery")]
    [InlineData("shop:magical", "MagicalShop")]
    public void A_way_into_a_part_of_the_town_leads_there_and_back(string shortcut, string place)
    {
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MISSIONS);
        ManagerGameFlow.getThis().executeShortcut(shortcut);
        game.RunUntil(() => PopupManager.Instance.exists(place));
        game.Run(1);
        game.Press(Key.Back);
        game.Run(1);
        game.Tap("BattleButton");
        Assert.True(ScreenManager.Instance.exists("Map"));
    }
}
