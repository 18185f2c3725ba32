using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using static Stonewake.Game.Ui.Navigation.INavBar.eItem;

namespace Stonewake.Game.Tests.Ui;

public sealed class WidgetTests
{
    private readonly InterfaceWorld ui = new();
    private readonly SceneObject root = new("Board", rect: true);

    public WidgetTests()
    {
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
    }

    private SceneObject Make(string path) => ui.Host.World.Assets.Load<ObjectTemplate>(path)!.Create(root.Node);

    [Theory]
    [InlineData(0.3, 1, 0)]
    [InlineData(1.2, 0, 1)]
    public void A_button_that_is_held_down_is_not_tapped(double seconds, int taps, int holds)
    {
        var button = Make("UI/Prefabs/Rewards/RewardGrid");
        var (tapped, held) = (0, 0);
        button.GetOrAdd<PushButton>().Clicked += () => tapped++;
        button.Add<TapAndHold>().Held += () => held++;
        ui.Press(((RectNode)button.Node).WorldRect.Center);
        ui.Run(seconds);
        InputState.Current.Release(((RectNode)button.Node).WorldRect.Center);
        ui.Run(0.1);
        Assert.Equal((taps, holds), (tapped, held));
    }

    [Fact]
    public void A_tooltip_is_seen_while_its_object_is_held()
    {
        var button = Make("UI/Prefabs/Rewards/RewardGrid");
        TooltipManager.Instance.add(button, null, TooltipManager.eAnchorType.E_TOP,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, "TID_SOLD");
        var tooltip = ObjectSearch.FindAll<ShortDescTooltip>(inactive: true).Single();
        float Alpha() => tooltip.Owner.ActiveSelf ? tooltip.Get<AlphaGroup>()!.Alpha : 0;

        ui.Press(((RectNode)button.Node).WorldRect.Center);
        ui.Run(0.5);
        Assert.Equal((1, "Sold"), (Alpha(), tooltip.Owner.FindBelow("Text")!.Get<TextView>()!.Text));
        Assert.True(((RectNode)tooltip.Node).WorldRect.Y >= ((RectNode)button.Node).WorldRect.Center.Y);

        InputState.Current.Release(((RectNode)button.Node).WorldRect.Center);
        ui.Run(0.5);
        Assert.Equal(0, Alpha());
    }

    /// <summary>With a mouse one clicks, and holds nothing.</summary>
    [Fact]
    public void A_clicked_tooltip_can_be_read_until_it_is_clicked_away()
    {
        var button = Make("UI/Prefabs/Rewards/RewardGrid");
        TooltipManager.Instance.add(button, null, TooltipManager.eAnchorType.E_TOP,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, "TID_SOLD");
        var tooltip = ObjectSearch.FindAll<ShortDescTooltip>(inactive: true).Single();
        float Alpha() => tooltip.Owner.ActiveSelf ? tooltip.Get<AlphaGroup>()!.Alpha : 0;

        ui.Tap(button);
        ui.Run(3);
        Assert.Equal(1, Alpha());
        ui.Press(Vector2.Zero);
        ui.Run(0.5);
        Assert.Equal(0, Alpha());
        InputState.Current.Release(Vector2.Zero);

        ui.Tap(button);
        ui.Run(1);
        button.SetActive(false);
        ui.Run(0.5);
        Assert.Equal(0, Alpha());
    }

    [Fact]
    public void A_tooltip_stays_with_its_object_when_the_window_changes()
    {
        var button = (RectNode)Make("UI/Prefabs/Rewards/RewardGrid").Node;
        (button.AnchorMin, button.AnchorMax, button.AnchoredPosition) = (Vector2.Zero, Vector2.Zero, new Vector2(400, 300));
        TooltipManager.Instance.add(button.Owner, null, TooltipManager.eAnchorType.E_TOP,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, "TID_SOLD");
        var tooltip = (RectNode)ObjectSearch.FindAll<ShortDescTooltip>(inactive: true).Single().Node;
        ui.Tap(button.Owner);
        ((NoWindow)ui.Host.World.Window).Size = new Vector2(2560, 1080);
        ui.Run(0.1);
        Assert.Equal(button.WorldRect.Center.X, tooltip.WorldRect.Center.X, 1f);
    }

    [Theory]
    [InlineData(E_HOME, E_CURRENCY_HARD, E_CURRENCY_SOFT)]
    [InlineData(E_CURRENCY_SOFT, E_HOME, E_CURRENCY_ENERGY, E_CURRENCY_HARD, E_CURRENCY_TICKETS)]
    public void A_bar_has_its_order_whatever_it_is_given(params INavBar.eItem[] items)
    {
        var bar = Make("UI/Prefabs/Navigation/NavigationBars/ScreenNavigationBar").Get<INavBar>()!;
        bar.setRightNavigationItems(items, touchable: true);
        var shown = bar.Owner.FindBelow("RightItems")!.Node.Children.Select(static item => item.Owner.Name).ToArray();
        Assert.Equal(items.Length, shown.Length);
        Assert.Equal(["SC(Clone)", "HC(Clone)", "Home(Clone)"], shown[^3..]);
    }

    [Fact]
    public void A_counter_shows_every_coin_of_the_rich()
    {
        PlayerProfile.Instance.setCurrency(Currency.eType.E_SOFT, 20_000_001);
        var counter = Make("UI/Prefabs/Currencies/SC");
        ui.Run(0.1);
        Assert.Equal("20.000.001", counter.FindBelow("Text")!.Get<TextView>()!.Text.Replace(',', '.'));
    }

    [Fact]
    public void What_the_code_writes_stays_on_a_label_of_the_template()
    {
        var label = Make("UI/Prefabs/Timers/TimerPopups").GetBelow<TextView>()!;
        label.Owner.GetOrAdd<Translator>().SetTID("TID_SOLD");
        Assert.Equal("Sold", label.Text);
        UIUtils.setText(label, "3 left");
        root.SetActive(false);
        root.SetActive(true);
        UIManager.Instance.translate();
        Assert.Equal("3 left", label.Text);
    }

    [Fact]
    public void The_newest_toast_takes_the_place_of_the_one_before_and_goes_by_itself()
    {
        UIUtils.showFeedbackText("TID_YES");
        ui.Run(0.2);
        UIUtils.showFeedbackText("TID_SOLD");
        ui.Run(0.2);
        Assert.Equal("Sold", ObjectSearch.FindAll<FloatingFeedbackText>().Single().Owner.FindBelow("Text")!.Get<TextView>()!.Text);
        ui.Run(3);
        Assert.Empty(ObjectSearch.FindAll<FloatingFeedbackText>());
    }

    [Fact]
    public void What_hangs_over_a_fighter_is_seen_just_there()
    {
        var cameras = ui.Host.World.Assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindBelow("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        var stage = BattleCameraManager.SharedInstance.SceneCam!;
        (stage.Node.Position, stage.Node.LocalAngles) = (new Vector3(3, 5, -12), new Vector3(20, -10, 0));
        var (fighter, bar) = (new SceneObject("Fighter"), new SceneObject("Bar", rect: true));
        fighter.Node.Position = new Vector3(-2, 0, 3);
        UIManager.Instance.add2DElementToLayer(bar, fighter, 2, 0);

        var seen = stage.WorldToScreen(new Vector3(-2, 2, 3));
        Assert.True(Vector2.Distance(new(seen.X, seen.Y), new(bar.Node.Position.X, bar.Node.Position.Y)) < 1, $"{seen} {bar.Node.Position}");

        // The same in a picture that a camera of its own draws; that goes with the last element.
        UIManager.Instance.remove2DElementFromLayer(bar);
        UIManager.Instance.add2DElementToLayer(bar, fighter, 2, 0, UIManager.eUICanvas.E_ORTHO_OVER_TEXTURE_CANVAS);
        var drawn = ObjectSearch.Find("CanvasCamera2")!.Get<ViewCamera>()!.WorldToScreen(bar.Node.Position);
        Assert.True(Vector2.Distance(new(seen.X, seen.Y), new(drawn.X, drawn.Y)) < 1, $"{seen} {drawn}");
        UIManager.Instance.remove2DElementFromLayer(bar, UIManager.eUICanvas.E_ORTHO_OVER_TEXTURE_CANVAS);
        Assert.Null(ObjectSearch.Find("CanvasCamera2"));
    }

    [Fact]
    public void Energy_comes_back_and_its_counter_says_when()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var (profile, full) = (PlayerProfile.Instance, CurrenciesManager.Instance.RateOf(Currency.eType.E_ENERGY)!.Max);
        profile.setCurrencies(new JsonObject { ["energy"] = full - 2, ["energyNextRefillIn"] = 65_900 }, null);
        var counter = Make("UI/Prefabs/Currencies/Energy");
        ui.Tap(counter.FindBelow("Text")!);
        ui.Run(0.3);
        Assert.Equal((1, "1m 5s"), (UIUtils.getAlpha(counter.FindBelow("MiniTooltipEnergy")), counter.FindBelow("Time")!.Get<TextView>()!.Text));

        double After(double seconds)
        {
            ui.Host.RunFrame(seconds);
            CurrenciesManager.Instance.update();
            return full - profile.getCurrency(Currency.eType.E_ENERGY);
        }
        Assert.Equal([2, 1, 1, 0, 0], new[] { After(1), After(65), After(1), After(301), After(301) });
        ui.Tap(counter.FindBelow("Text")!);
        ui.Run(0.3);
        ui.Tap(counter.FindBelow("Text")!);
        ui.Run(0.3);
        Assert.Equal(0, UIUtils.getAlpha(counter.FindBelow("MiniTooltipEnergy")));

        AvatarManager.Instance.loadAvatar(null, 30, 0);
        ui.Run(0.1);
        Assert.True(AvatarManager.Instance.MaxRefillEnergy > full);
        Assert.EndsWith("/" + AvatarManager.Instance.MaxRefillEnergy, counter.FindBelow("Text")!.Get<TextView>()!.Text);

        // The next level is paid with something that doesn't come back by itself.
        ui.Tap(counter.FindBelow("Text")!);
        counter.Get<ICurrency>()!.Currency = Currency.eType.E_SOFT;
        ui.Run(1);
        Assert.Equal((0, $"{profile.getCurrency(Currency.eType.E_SOFT)}"),
            (UIUtils.getAlpha(counter.FindBelow("MiniTooltipEnergy")), counter.FindBelow("Text")!.Get<TextView>()!.Text));
    }

    [Fact]
    public void A_rune_is_sold_once_however_often_its_button_is_tapped()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        RuneManager.Instance.addRune("77", "rune_11_2_2", null, isNew: true);
        var (price, before) = (RuneManager.Instance.getSCPriceForSellingRune("77"), PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        var widget = new TSingleReward_Rune("rune_11_2_2", null, 77).createUI(RewardsParser.eUIType.E_BIG, root)!;
        var button = widget.FindBelow("SellButton")!;
        Assert.Equal(price.ToString(), widget.FindBelow("AmountSell")!.Get<TextView>()!.Text);

        button.Get<PushButton>()!.Click();
        button.Get<PushButton>()!.Click();
        ui.Run(0.1);
        Assert.False(RuneManager.Instance.Obtained.ContainsKey("77"));
        Assert.Equal(before + price, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        Assert.Equal((false, true), (button.ActiveSelf, widget.FindBelow("FieldSold")!.ActiveSelf));
    }

    [Fact]
    public void Loot_is_shown_in_one_order_and_nothing_is_lost()
    {
        ContentManager.InitDefinitions();
        var daily = TSingleReward.createReward(bigGatchaStonePart, 1)!;
        daily.setAsDaily(3);
        var pack = new TRewardPack(new[]
        {
            sc, rankingPoint, hc, mediumGatchaStonePart, crimsonStone, bigGatchaStonePart, firstJokerGatchaPart, amber, firstJokerGatcha
        }.Select(type => TSingleReward.createReward(type, 5)!).Prepend(daily));
        pack.sortRewards();
        Assert.Equal(
        [
            amber, crimsonStone, bigGatchaStonePart, mediumGatchaStonePart, bigGatchaStonePart, firstJokerGatcha, firstJokerGatchaPart, hc, sc, rankingPoint
        ],
            Enumerable.Range(0, pack.Count).Select(i => pack.getRewardAt(i)!.Type));
        Assert.Same(daily, pack.getRewardAt(4));
    }

    [Fact]
    public void Every_line_of_a_link_can_be_tapped()
    {
        var opened = new List<Uri>();
        ui.Host.World.Device.OpenAddress = opened.Add;
        var label = new SceneObject("Label", root.Node, rect: true);
        ((RectNode)label.Node).SizeDelta = new Vector2(300, 300);
        var text = label.Add<TextView>();
        (text.Wraps, text.Text) = (true, "Read the <b>small</b> print of <link=GoToPartners>all our many wonderful partners</link>, then go on.</link>");
        var links = label.Add<HyperText>();
        ui.Run(0.1);

        Assert.Equal("Read the <b>small</b> print of all our many wonderful partners, then go on.", text.Text);
        Assert.Equal(("GoToPartners", "all our many wonderful partners", 24), (links.Links[0].Action, links.Links[0].Text, links.Links[0].StartPosIndex));
        var pieces = label.GetAllBelow<PushButton>();
        Assert.True(pieces.Count > 1);
        pieces.ForEach(piece => ui.Tap(piece.Owner));
        Assert.Equal(pieces.Count, opened.Count);
    }

    [Fact]
    public void Pages_are_flicked_chosen_by_their_bullets_and_turned_by_the_wheel()
    {
        var view = new SceneObject("Pages", root.Node, rect: true);
        ((RectNode)view.Node).SizeDelta = new Vector2(400, 200);
        SceneObject Child(string name, SceneObject parent, float x, Vector2 size)
        {
            var made = new SceneObject(name, parent.Node, rect: true);
            var rect = (RectNode)made.Node;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) = (new(0, 0.5f), new(0, 0.5f), new(0, 0.5f), size, new(x, 0));
            return made;
        }
        var scroll = Child("Scroll", view, 0, new Vector2(400, 200));
        scroll.Add<TouchArea>();
        var content = Child("Content", scroll, 0, new Vector2(1200, 200));
        for (var i = 0; i < 3; i++) Child("Slide" + i, content, i * 400, new Vector2(400, 200));
        var mover = scroll.Add<ScrollView>();
        (mover.Content, mover.Horizontal, mover.Vertical) = ((RectNode)content.Node, true, false);
        var bullets = Child("Bullets", view, 0, new Vector2(300, 40));
        for (var i = 0; i < 3; i++)
        {
            var bullet = Child("BulletAnchorButton" + i, bullets, i * 50, new Vector2(40, 40));
            bullet.Add<TouchArea>();
            bullet.Add<PushButton>();
        }
        var pages = view.Add<ScrollableBulletInfo>();
        ui.Run(0.1);

        var at = ((RectNode)scroll.Node).WorldRect.Center with { Y = ((RectNode)scroll.Node).WorldRect.Y + 10 };
        ui.Press(at);
        for (var i = 0; i < 4; i++)
        {
            at.X -= 30;
            InputState.Current.Move(at);
            ui.Run(0);
        }
        InputState.Current.Release(at);
        ui.Run(1);
        Assert.Equal((1, 0.5f), (pages.CurrentPage, mover.NormalisedPosition.X));

        ui.Tap(bullets.FindBelow("BulletAnchorButton2")!);
        ui.Run(1);
        Assert.Equal((2, 1f), (pages.CurrentPage, mover.NormalisedPosition.X));

        // Titles, and what a click opens, go by what they are told here.
        var told = -1;
        pages.onSlideChanged = () => told = pages.CurrentPage;
        InputState.Current.Move(at);
        foreach (var (notches, page) in new[] { (1, 1), (-1, 2), (-1, 2) })
        {
            InputState.Current.Turn(new Vector2(0, notches));
            ui.Run(1);
            Assert.Equal((page, page / 2f), (told, mover.NormalisedPosition.X));
        }
    }

    [Fact]
    public void A_countdown_goes_on_below_other_popups_and_ends_once()
    {
        var over = 0;
        var timer = UIUtils.createTimerPrefab(ui.Popup<PopupDialogInformative>("DialogInformative", "a,b").Owner, "TID_YES")!;
        timer.Get<Countdown>()!.start(61.5, () => over++);
        ui.Popup<PopupDialogConfirm>("DialogConfirm", "TID_OOS_BODY,TID_OOS_TITLE");
        ui.Run(1);
        Assert.Equal("1m ", timer.Get<TextView>()!.Text);
        ui.Run(62);
        Assert.Equal(("0s", 1), (timer.Get<TextView>()!.Text, over));
    }

    [Fact]
    public void A_drop_down_offers_its_options_where_there_is_room()
    {
        var (places, chosen) = (new List<bool>(), new List<int>());
        foreach (var y in new[] { 400, -400 })
        {
            var drop = Make("UI/Prefabs/Form/Dropdown").Get<Dropdown>()!;
            drop.RectNode.AnchoredPosition = new Vector2(0, y);
            drop.Options = [.. Enumerable.Range(0, 40).Select(static i => $"Level {i}")];
            drop.Changed += chosen.Add;
            ui.Tap(drop.Owner);
            var list = ObjectSearch.FindAll<DropdownList>().Single();
            places.Add(list.Panel.WorldRect.Center.Y < drop.RectNode.WorldRect.Y);
            ui.Tap(list.Owner.GetAllBelow<PushButton>().Where(static button => button.Owner.Name.StartsWith("Option", StringComparison.Ordinal))
                .ElementAt(2).Owner);
            Assert.Equal("Level 2", drop.Text);
            Assert.Empty(ObjectSearch.FindAll<DropdownList>());
        }
        Assert.Equal([true, false], places);
        Assert.Equal([2, 2], chosen);
    }

    [Fact]
    public void A_price_button_does_what_it_was_told_last()
    {
        var pressed = "";
        var made = new SceneObject("Buy", root.Node, rect: true);
        made.Add<TouchArea>();
        made.Add<PushButton>();
        var price = made.Add<PriceButton>();
        price.setUp(new TRewardPack([new TSingleReward_HC(40)]), () => pressed += "first ");
        price.setUp(new TRewardPack([new TSingleReward_HC(50)]), () => pressed += "second ");
        ui.Tap(made);
        Assert.Equal("second ", pressed);
    }
}
