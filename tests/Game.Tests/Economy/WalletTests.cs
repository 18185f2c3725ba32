using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Tests.Economy;

/// <summary>What a player carries, as he looks into it every day.</summary>
public sealed class WalletTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Letters_bring_their_goods_once()
    {
        game.LogIn();
        game.RunUntil(static () => Letters() > 0);
        game.Tap("InboxButton");
        var before = (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD));
        var letters = Letters();
        Assert.Equal(7, letters);
        game.Tap("ButtonCollect");
        game.Tap("ButtonResources");
        game.Tap("ButtonCollect");
        Assert.Equal((before.Item1 + 5, before.Item2 + 5, 5), (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD), Letters()));
        Assert.Equal(4, game.Find("Box")!.GetAllBelow<PopupInboxGiftsItemCollect>(inactive: false).Count);
        while (game.Find("Box")!.GetBelow<PopupInboxGiftsItemCollect>(inactive: false).Exists(out var letter))
        {
            game.Tap(letter.Owner.FindBelow("ButtonCollect")!);
            game.Run(0.5);
        }
        Assert.Equal(1, Letters());
        var after = Goods();

        game.Restart();
        Assert.Equal(after, Goods());
        game.RunUntil(static () => Letters() == 1);
        Assert.DoesNotContain(game.Messages, static message => message.Contains("Out of step", StringComparison.Ordinal));
    }

    /// <summary>Three presses a second on one spot: the next letter is there in time, and its press isn't taken for the second one of a pair.</summary>
    [Fact]
    public void Dozens_of_letters_go_as_fast_as_they_are_pressed()
    {
        const int Many = 30;
        game.LogIn();
        game.RunUntil(static () => Letters() > 0);
        // The server has no such letters, and is not told of their prizes.
        ServerManager.SharedInstance.GetServerAuthBConfig().Members("config")!["localOutcomeNotes"] = false;
        InboxManager.Instance.loadPersistence(new JsonObject
        {
            ["inbox"] = new JsonArray([.. Enumerable.Range(0, Many).Select(static number => (JsonNode)new JsonObject
            {
                ["id"] = $"gift#{100 + number}", ["src"] = "dmi", ["type"] = "energy", ["qty"] = 5, ["creation"] = 0, ["validUntil"] = long.MaxValue
            })])
        });
        game.Tap("InboxButton");
        game.Run(1);
        var place = ((RectNode)game.Find("Box")!.GetBelow<PopupInboxGiftsItemCollect>(inactive: false)!.Owner.FindBelow("ButtonCollect")!.Node).WorldRect.Center;
        for (var press = 0; press < Many; press++)
        {
            InputState.Current.Press(place);
            game.Run(0.05);
            InputState.Current.Release(place);
            game.Run(0.27);
        }
        Assert.Equal(0, Letters());
    }

    [Theory]
    [InlineData("ButtonFAQ")]
    [InlineData("ButtonSupport")]
    public void Letters_lead_to_the_pages_of_the_game_and_back(string button)
    {
        game.LogIn();
        game.Tap("InboxButton");
        game.Tap(button);
        Assert.True(PopupManager.Instance.exists("HelpPage"));
        game.Press(Key.Back);
        Assert.Equal((true, false), (PopupManager.Instance.exists("Inbox"), PopupManager.Instance.exists("HelpPage")));
    }

    [Fact]
    public void A_late_answer_brings_no_collected_letter_back()
    {
        game.LogIn();
        game.RunUntil(static () => Letters() > 0);
        var answer = new JsonObject
        {
            ["inbox"] = new JsonArray(new JsonObject
            {
                ["id"] = "gift#1", ["src"] = "dmi", ["type"] = "hc", ["qty"] = 5, ["creation"] = 0, ["validUntil"] = long.MaxValue
            })
        };
        InboxManager.Instance.loadPersistence(answer);
        Assert.Equal(1, Letters());
        InboxManager.Instance.deleteLetter("gift#1");
        InboxManager.Instance.loadPersistence(answer);
        Assert.Equal(0, Letters());
    }

    [Fact]
    public void The_bag_shows_what_there_is_and_leads_to_more()
    {
        game.LogIn();
        game.Tap("InventoryButton");
        Assert.Equal("50,000", game.Text("AmountText"));
        game.Tap("TabMaterials");
        game.Tap("ButtonFindMore");
        Assert.True(PopupManager.Instance.exists("FindMore"));
        game.Press(Key.Back);
        Assert.Equal((true, false), (PopupManager.Instance.exists("Inventory"), PopupManager.Instance.exists("FindMore")));
        game.Tap("ButtonFindMore");
        game.Tap("ButtonGo");
        game.RunUntil(static () => ScreenManager.Instance.exists("Map"));
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    [Fact]
    public void The_bag_shows_what_comes_back_while_it_is_open()
    {
        game.LogIn();
        PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, 3);
        game.Tap("InventoryButton");
        game.Tap(game.Places().First().GetAllBelow<ItemInventory>().Find(static item => item.RewardType == "energy")!.Owner);
        Assert.Equal("3", game.Text("AmountText"));
        game.Pass(TimeSpan.FromMinutes(5.1));
        Assert.Equal("4", game.Text("AmountText"));
    }

    /// <summary>Who follows the way to a region finds there what he was looking for.</summary>
    [Fact]
    [Trait("Checks", "Content")]
    public void Regions_and_errands_that_are_named_as_places_of_a_good_give_it()
    {
        game.LogIn();
        var ways = DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>().SelectMany(static good => good.Ways.Select(way => (good.Type, way.Shortcut))).ToArray();
        var regions = ways.Select(static way => (way.Type, Region: Region(way.Shortcut))).Where(static way => way.Region is not null).ToArray();
        Assert.NotEmpty(regions);
        Assert.All(regions, static way => Assert.Contains(way.Region!.Levels.SelectMany(static level => level.DifficultyLevels),
            sku => LevelManager.Instance.getDifficultyLevel(sku)!.Rewards.Contains(way.Type + ":", StringComparison.Ordinal)));
        var errands = string.Join(';', PlayedGame.Rows<DailyMission>().Concat<Mission>(PlayedGame.Rows<Achievement>()).Select(static errand => errand.Rewards));
        Assert.All(ways.Where(static way => way.Shortcut == "missions"), way => Assert.Contains(way.Type + ":", errands, StringComparison.Ordinal));

        static DungeonContent.TRegion? Region(string shortcut) =>
            shortcut.Split(':') is ["battle", var region] ? LevelManager.Instance.getRegion(region) : null;
    }

    [Fact]
    public void A_scratch_card_brings_what_three_cells_say_and_one_left_alone_comes_by_letter()
    {
        game.LogIn();
        game.RunUntil(static () => Letters() > 0);
        game.Tap("LotteryButton");
        game.Tap("ButtonPlayFree");
        game.Run(1);
        var cells = game.Find("Card")!.GetAllBelow<PopupLotteryScratchImage>();
        var won = cells.GroupBy(static cell => (cell.RewardStruct.Type, cell.RewardStruct.Amount))
            .First(static alike => alike.Key.Type != TSingleReward.eRewardType.hc)
            .ToArray();
        var (reward, before) = (won[0].RewardStruct, won[0].RewardStruct.CurrentAmount);
        foreach (var cell in won) game.Tap(cell.Owner);
        game.RunUntil(static () => PopupManager.Instance.exists("LotteryLoot"));
        Assert.Equal(before + reward.Amount, reward.CurrentAmount);
        game.Tap("TakeButton");
        Assert.False(PopupManager.Instance.PopupsOpen);

        // In the town there is a card only while it costs nothing.
        Assert.Throws<InvalidOperationException>(() => game.Tap("LotteryButton"));
        game.Go(ManagerGameFlow.eGameState.E_LOTTERY);
        var marbles = Held(Currency.eType.E_HARD);
        game.Tap("ButtonPlayAndPay");
        game.Tap("ButtonContinue");
        game.Press(Key.Back);
        Assert.True(PopupManager.Instance.exists("Lottery"));
        game.Restart();
        Assert.Equal(marbles - DefinitionsManager.SharedInstance.Table<TLotteryReward>()[0].HcToRetry, Held(Currency.eType.E_HARD));
        game.RunUntil(static () => Letters() == 8);
        Assert.Equal(before + reward.Amount, TSingleReward.createReward(reward.Type, 1)!.CurrentAmount);
    }

    /// <summary>No other way leads to one: the town has no card any more.</summary>
    [Fact]
    public void Whoever_has_scratched_the_free_card_can_buy_another()
    {
        game.LogIn();
        PlayedGame.WinClinks();
        game.Go(ManagerGameFlow.eGameState.E_LOTTERY);
        game.Go(ManagerGameFlow.eGameState.E_LOTTERY_LOOT, "sc", "", "Clinks");
        game.Tap("ButtonAgain");
        game.Tap("ButtonPlayAndPay");
        game.Tap("ButtonContinue");
        Assert.Equal((true, false), (game.Find("Card").Exists(), PopupManager.Instance.exists("LotteryLoot")));
    }

    /// <summary>It shows too few that are alike, or nothing at all.</summary>
    [Theory]
    [InlineData("image:2,")]
    [InlineData("picture:3,")]
    public void Whoever_has_a_card_without_a_prize_can_leave_it(string cells) => Play("dailyLotteryDefinitions.xml", "image:3,", cells, static game =>
    {
        game.Go(ManagerGameFlow.eGameState.E_LOTTERY);
        game.Tap("ButtonPlayFree");
        game.Run(1);
        game.Press(Key.Back);
        Assert.False(PopupManager.Instance.PopupsOpen);
        game.Restart();
        Assert.DoesNotContain(game.Messages, static message => message.Contains("failed", StringComparison.Ordinal));
    });

    [Fact]
    public void A_parcel_of_an_unknown_kind_keeps_nobody_from_todays() => Play("monthlyRewardsDefinitions.xml", "Tier2", "Tier9", static game =>
    {
        game.Go(ManagerGameFlow.eGameState.E_DAILY_REWARDS);
        game.RunUntil(static () => PopupManager.Instance.exists("DailyRewardLoot"));
    });

    [Fact]
    public void A_card_that_is_scratched_over_midnight_takes_none_from_the_next_day()
    {
        using var late = new PlayedGame(rich: true, now: new DateTime(2027, 3, 10, 23, 58, 0, DateTimeKind.Utc));
        late.LogIn();
        var card = "";
        ManagerGameFlow.getThis().addActionLotteryStart(true, sku => card = sku);
        Assert.False(FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY));
        late.Settle();
        late.Pass(TimeSpan.FromMinutes(5));
        var (good, amount) = DefinitionsManager.SharedInstance.Table<TLotteryReward>()[card]!.Cells[0];
        ManagerGameFlow.getThis().addActionLotteryEnd(TSingleReward.createReward(good, amount)!.Type, amount, null);
        late.Settle();
        Assert.True(FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY));
        Assert.DoesNotContain(late.Messages, static message => message.Contains("Out of step"));
    }

    [Fact]
    public void Nobody_pays_for_a_card_that_has_become_free()
    {
        game.LogIn();
        PlayedGame.WinClinks();
        game.Settle();
        game.Go(ManagerGameFlow.eGameState.E_LOTTERY);
        game.Tap("ButtonPlayAndPay");
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        game.Pass(TimeSpan.FromHours(13));
        game.Tap("ButtonContinue");
        game.Settle();
        Assert.False(FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY));
        game.Restart();
        Assert.Equal(marbles, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
    }

    /// <summary>The answer to the card tells how things stood before.</summary>
    [Fact]
    public void A_stone_that_is_opened_behind_a_card_does_not_become_free_again()
    {
        game.LogIn();
        PlayedGame.WinClinks();
        ManagerGameFlow.getThis().addActionGatchaStone("gatcha_stone_small", eOpenType.E_FREE, false, false, null);
        game.Settle();
        Assert.False(FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_STONE));
    }

    [Fact]
    public void The_cellar_pays_for_the_time_that_nobody_played_and_keeps_what_is_less_than_one()
    {
        Node[] found = [];
        game.LogIn();
        Collect();
        var (clinks, marbles) = (Held(Currency.eType.E_SOFT), Held(Currency.eType.E_HARD));
        var income = RudovuDuzuvoManager.Instance.getConstantCurrenciesPerSecondListByLevel(AvatarManager.Instance.Level)!.Rates;
        for (var time = 0; time < 3; time++)
        {
            game.Pass(TimeSpan.FromHours(10));
            Collect();
            Assert.NotEmpty(found);
        }
        Assert.InRange(Held(Currency.eType.E_SOFT) - clinks - 30 * 3600 * income["sc"], -1, 5);
        Assert.InRange(Held(Currency.eType.E_HARD) - marbles - 30 * 3600 * income["hc"], -1, 1);
        var held = (Held(Currency.eType.E_SOFT), Held(Currency.eType.E_HARD), Held(Currency.eType.E_AMBER), RuneManager.Instance.Obtained.Count);
        game.Restart();
        Assert.Equal(held, (Held(Currency.eType.E_SOFT), Held(Currency.eType.E_HARD), Held(Currency.eType.E_AMBER), RuneManager.Instance.Obtained.Count));

        void Collect()
        {
            game.Go(ManagerGameFlow.eGameState.E_COLLECT_REWARD, "hard");
            game.RunUntil(() => game.Find("ButtonCollect")!.Get<PushButton>()!.Interactable);
            found = [.. game.Find("Items")!.Node.Children];
            game.Tap("ButtonCollect");
            game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        }
    }

    /// <summary>A parcel, the week's guests and the month's. Whoever has had enough of them finds the town quiet when he comes again.</summary>
    [Fact]
    public void The_town_opens_one_thing_after_the_other()
    {
        game.GreetsPlayer = true;
        game.StartClient();
        game.LogIn();
        PersistenceManager.Instance.BubbleTaskInfo = false;
        var calendar = DailyRewardsManager.Instance;
        var reward = RewardsParser.getRewards(calendar.getRewardsForCurrentMonth()[0].Reward).getRewardAt(0)!;
        var before = reward.CurrentAmount;
        game.RunUntil(static () => PopupManager.Instance.exists("DailyReward"));
        game.Run(0.35);
        // Meant for something in the town.
        game.Tap(Vector2.One);
        game.RunUntil(static () => PopupManager.Instance.exists("DailyRewardLoot"));
        Assert.Equal((before + reward.Amount, 2), (reward.CurrentAmount, calendar.NextDay));
        Leave("DailyRewardLoot");
        Leave("DailyReward");
        // New offers show themselves, one a day.
        game.RunUntil(static () => PopupManager.Instance.exists("TriggeredOffersStarterPacks"));
        Leave("TriggeredOffersStarterPacks");
        foreach (var guests in (string[])["AnnouncementExclusiveStone", "AnnouncementCOTM"])
        {
            game.RunUntil(() => PopupManager.Instance.exists(guests));
            game.Run(1);
            game.Tap("PanelShowAgain");
            Leave(guests);
        }
        game.Restart();
        game.RunUntil(static () => ScreenManager.Instance.get<ScreenCityBuilding>("CityBuilding")!.FinishedPopups);
        game.Run(1);
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.Equal(before + reward.Amount, TSingleReward.createReward(reward.Type, 1)!.CurrentAmount);

        // Six days later the game is still open: the week is another one, a festival has begun, and an offer ends soon.
        game.Pass(TimeSpan.FromDays(6));
        var awaited = new List<string> { "AnnouncementExclusiveStone", "Customizer", "ShopPurchaseParticlesFX", "TriggeredOffersTabbed" };
        while (awaited.Count > 0)
        {
            game.RunUntil(() => awaited.Exists(PopupManager.Instance.exists));
            var next = awaited.Find(PopupManager.Instance.exists)!;
            Leave(next);
            awaited.Remove(next);
        }

        void Leave(string popup)
        {
            game.Run(0.5);
            game.Press(Key.Back);
            game.RunUntil(() => !PopupManager.Instance.exists(popup));
        }
    }

    [Fact]
    public void Whoever_opens_the_parcels_has_todays_also_if_he_leaves_at_once()
    {
        game.LogIn();
        var clinks = Held(Currency.eType.E_SOFT);
        game.Tap("ButtonDailyReward");
        game.Tap("ButtonDone");
        game.Restart();
        Assert.Equal((true, 2, false), (Held(Currency.eType.E_SOFT) > clinks, DailyRewardsManager.Instance.NextDay, DailyRewardsManager.Instance.CanPurchase));
    }

    [Fact]
    public void Parcels_that_lie_open_at_the_end_of_a_month_are_those_of_the_next()
    {
        game.LogIn();
        game.Pass(new DateTime(2027, 3, 31, 23, 55, 0, DateTimeKind.Utc) - game.World.Clock.UtcNow);
        game.Go(ManagerGameFlow.eGameState.E_DAILY_REWARDS);
        game.RunUntil(static () => PopupManager.Instance.exists("DailyRewardLoot"));
        game.Run(0.5);
        game.Press(Key.Back);
        game.RunUntil(static () => !PopupManager.Instance.exists("DailyRewardLoot"));
        Assert.Equal("0", game.Text("DaysLeft"));

        game.Pass(TimeSpan.FromMinutes(10));
        Assert.Equal("29", game.Text("DaysLeft"));
        game.RunUntil(static () => PopupManager.Instance.exists("DailyRewardLoot"));
        Assert.Equal(2, DailyRewardsManager.Instance.NextDay);
    }

    /// <summary>With other content in one table.</summary>
    private static void Play(string table, string old, string altered, Action<PlayedGame> play)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-altered-").FullName;
        using (var game = new PlayedGame(assets: PlayedGame.Altered(folder, table, old, altered)))
        {
            game.LogIn();
            play(game);
        }
        Patience.Delete(folder);
    }

    private static (double, double, double) Goods() => (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD), Held(Currency.eType.E_SOFT));
    private static int Letters() => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Count ?? 0;
    private static double Held(Currency.eType good) => PlayerProfile.Instance.getCurrency(good);
}
