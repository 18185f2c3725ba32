using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Net;

/// <summary>The game on a server that says no more than it must.</summary>
public sealed class OtherServerTests : IDisposable
{
    private readonly BareServer server = new();
    private readonly PlayedGame game;

    public OtherServerTests()
    {
        server.Actions["universe"] = static _ => State();
        server.Actions["rng/previsualize"] = static _ => new JsonObject
        {
            ["stones"] = new JsonObject { ["gatcha_stone_small"] = new JsonArray(new JsonObject { ["type"] = "creature", ["sku"] = "creature_0106" }) },
        };
        server.Answers["api/guild/settings"] = (200, """{"minNameLength":3,"maxNameLength":30,"minDescriptionLength":1,"maxDescriptionLength":100}""");
        server.Answers["api/questm/deltas"] = (400, "");
        server.OpenChat();
        game = new(otherServer: server.Port);
        game.LogIn();
    }

    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
    }

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>The least with which somebody can play.</summary>
    private static JsonObject State() => new()
    {
        ["creatures"] = new JsonArray([.. Enumerable.Range(1, 4).Select(static id =>
            (JsonNode)new JsonObject { ["id"] = id, ["sku"] = "creature_0106", ["rank"] = 5, ["level"] = 30, ["xp"] = 0 })]),
        ["creaturesDistribution"] = new JsonObject(),
        ["monthlyMissions"] = JsonNode.Parse("""{"progress":{"completeDungeon":{"pve":{"specialDungeon":{"special_dungeon_region_0008":{"sd_difficulty_0145":0}}}}}}"""),
        ["runes"] = new JsonArray(),
        ["startingSeed"] = "1",
        ["tutorial"] = new JsonArray([.. PlayedGame.Lessons.Select(static lesson => (JsonNode)lesson)]),
        ["dailyMissions"] = new JsonObject(),
        ["achievements"] = new JsonObject(),
        ["pve"] = new JsonObject(),
        ["profile"] = new JsonObject
        {
            ["level"] = 30, ["xp"] = 0, ["sc"] = 1000, ["hc"] = 500, ["energy"] = 30,
            ["gatchas"] = new JsonObject { ["gatcha_stone_small"] = 1 }, ["gatchaCreatureParts"] = new JsonObject(), ["keys"] = new JsonObject(),
        },
        ["avatar"] = new JsonObject(),
    };

    /// <summary>There is one opponent, and a team that plays at home.</summary>
    private static void OpenArena(BareServer server)
    {
        server.Actions["universe"] = static _ =>
        {
            var state = State();
            state["pvpData"] = new JsonObject { ["defenders"] = new JsonArray(1, 2) };
            state["profile"]!["pvpEnergy"] = 5;
            return state;
        };
        server.Actions["pvp/matchmaking/next"] = static _ => new JsonObject
        {
            ["currentEnemy"] = new JsonObject
            {
                ["userId"] = "12", ["name"] = "Ottilie", ["level"] = 3, ["avatar"] = new JsonObject(), ["runes"] = new JsonArray(),
                ["creatures"] = new JsonArray(new JsonObject { ["id"] = 1, ["sku"] = "creature_0003" }),
            },
        };
    }

    /// <summary>And beside it he buys a stone for Clinks, and opens it after the program has ended in between.</summary>
    [Fact]
    public void Somebody_wins_in_the_arena_twice()
    {
        OpenArena(server);
        game.Restart();
        for (var contest = 1; contest <= 2; contest++)
        {
            game.Go(E_ARENA);
            // At the first time the leagues are explained.
            if (Flow.CurrentState != E_ARENA) game.Press(Key.Back);
            game.Tap("Start");
            game.RunUntil(() => Flow is { CurrentState: E_ARENA_SELECT, CanChangeState: true } && game.Find("Start").Exists(out var start) && PlayedGame.CanReach(start));
            game.Tap("Start");
            // Two play, though four may.
            game.Tap("ButtonYes");
            game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
            Scene.Current!.AutoMode = true;
            game.RunUntil(static () => PopupManager.Instance.exists("VictoryLootPVP"));
            Assert.True(Patience.Await(static () => Flow is { CurrentState: E_ARENA, CanChangeState: true }, () => game.Press(Key.Back)));
            Assert.Equal(contest, PVPManager.Instance.SeasonWinStreak);
            game.Go(E_CITY_BUILDING);
        }
        var clinks = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var stone = ShopManager.Instance.get("shop_pebble")!;
        ShopManager.Instance.buy(stone);
        game.Run(1);
        Assert.Equal((clinks - stone.Price, 2), (PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT), GatchaManager.Instance.countObtainedStone("gatcha_stone_small", false)));
        game.Restart();
        game.Go(E_GATCHA, "toStones");
        game.Run(1);
        game.Tap("ButtonOpen");
        Assert.True(Patience.Await(static () => CreatureManager.Instance.Obtained.items().Count() == 5, () => game.Press(Key.Back)));
        Assert.Equal([true, true], server.Told.Where(static told => told.Action == "pvp/battle/end").Select(static told => told.Arguments.Flag("success")));
        NothingIsWrong();
    }

    [Fact]
    public void Somebody_fights_and_keeps_what_he_wins()
    {
        foreach (var way in (string[])["BattleButton", "RegionPuddingMoor", "ButtonPlay"])
        {
            game.Tap(way);
            game.RunUntil(static () => Flow.CanChangeState);
            game.Run(1);
        }
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        for (var i = 0; i < 4; i++) game.Tap(choice.ScrollList!.getAt(i)!);
        game.Tap("Start");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        Scene.Current!.AutoMode = true;
        game.RunUntil(static () => Flow.CurrentState == E_VICTORY, 120_000);
        game.Run(5);
        game.Go(E_CITY_BUILDING);
        game.Settle();
        var won = server.Told.Single(static told => told.Action == "dungeon/end").Arguments;
        var coins = won.Items("rewards")!.Where(static reward => reward.Text("type") == "sc").Sum(static reward => reward.Int("quantity"));
        Assert.True(won.Flag("success"));
        Assert.InRange(PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT), 1000 + coins, 1000 + coins + Rules.Campaign.Pickup.Amount);
        Assert.Equal((true, false), (LevelManager.Instance.getPlayed("difficulty_level_0000"), LevelManager.Instance.getPlayed("sd_difficulty_0145")));
        NothingIsWrong();
    }

    [Fact]
    public void Somebody_wakes_a_creature_and_shops_and_has_what_he_paid_for()
    {
        game.Go(E_GATCHA, "toStones");
        game.Run(1);
        game.Tap("ButtonOpen");
        Assert.True(Patience.Await(static () => Flow.CurrentState != E_GATCHA, () => game.Press(Key.Back)));
        Assert.True(Patience.Await(static () => Flow is { CurrentState: E_GATCHA, CanChangeState: true }, () => game.Press(Key.Back)));
        game.Settle();
        Assert.Equal((5, 0), (CreatureManager.Instance.Obtained.items().Count(), GatchaManager.Instance.countObtainedStone("gatcha_stone_small", false)));

        game.Go(E_CITY_BUILDING);
        Assert.Equal((true, false), (ShopManager.isShopReady(), StoreManager.SharedInstance.CanMakePayments()));
        game.Tap("ShopButton");
        game.RunUntil(() => game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().Count > 30);
        game.Run(0.5);
        game.Tap("TabPacks");
        var basket = ShopManager.Instance.get("shop_basket_books")!;
        game.Tap(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().Single(card => card.Sku == basket.Sku).Owner);
        game.Tap("ButtonBuyHC");
        game.Tap("ButtonContinue");
        game.Tap("ButtonCollect");
        game.Settle();
        Assert.Equal((500 - basket.Price, ShopManager.getAmountFromStr(basket.Rewards, TSingleReward.eRewardType.book)),
            (PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD), EvolveItemsManager.Instance.ObtainedBook));
        NothingIsWrong();
    }

    [Fact]
    public void Somebody_founds_a_guild_and_stands_in_its_hall()
    {
        var guilds = ManagerGuilds.getThis();
        game.RunUntil(() => guilds is { IsInitialized: true, IsIdle: true });
        server.Answers["api/guild/create"] = (201, """{"id":"7"}""");
        server.Answers["api/guild/detail"] = (200, """{"id":"7","name":"Patient Kettles"}""");
        server.Answers["api/guild/member/details"] = (200, """{"guildId":"7","members":[{"uid":"1001"},{"uid":"1002"}]}""");
        server.Answers["api/guild/requests/incoming"] = (200, """{"users":[{"uid":"1003"}]}""");
        var isDone = false;
        Assert.True(guilds.createOrEditGuild(true, new("Patient Kettles", "We wait.", true, true, "", EmblemParts.Random().AddTo([])), () => isDone = true,
            static error => Assert.Fail(error.ToString())));
        game.RunUntil(() => isDone && guilds.IsIdle);
        Assert.Equal(("7", 2), (guilds.UserGuildId, guilds.Guild!.m_kMembers.Count));
        game.Go(E_GUILDS_MAIN);
        game.Run(3);
        Assert.Equal("Patient Kettles", game.Text("GuildName"));
        NothingIsWrong();
    }

    [Fact]
    public void A_search_without_an_answer_finds_nothing()
    {
        var guilds = ManagerGuilds.getThis();
        game.RunUntil(() => guilds is { IsInitialized: true, IsIdle: true });
        server.Answers["api/guild/search"] = (200, """{"guilds":[{"id":"7","name":"Patient Kettles"}]}""");
        Assert.Equal(["7"], Find("Kettles"));
        server.Answers["api/guild/search"] = (503, "");
        Assert.Empty(Find("Umbrellas"));

        List<string> Find(string name)
        {
            var isDone = false;
            Assert.True(guilds.searchGuildsByName(name, () => isDone = true, _ => isDone = true));
            game.RunUntil(() => isDone);
            return guilds.LastSearchedGuildIds;
        }
    }

    [Fact]
    public void Somebody_is_heard()
    {
        game.RunUntil(() => ManagerChat.getThis().IsInRoom(ChatRoom.RoomType.GENERAL) && game.Find("ChatPanel").Exists(out var panel) && PlayedGame.CanReach(panel));
        game.Tap("ChatPanel");
        game.Write("InputField", "Is anybody here?");
        game.RunUntil(static () => ManagerChat.getThis().GetRoom(ChatRoom.RoomType.GENERAL).Messages.Count > 0);
        game.Run(5);
        var line = Assert.Single(ManagerChat.getThis().GetRoom(ChatRoom.RoomType.GENERAL).Messages);
        Assert.Equal((Entry.EntryType.I_SAY, "Is anybody here?"), (line.Type, line.Text));
        NothingIsWrong();
    }

    /// <summary>Without a word to the contrary they have nothing to show, or what came with the program.</summary>
    [Fact]
    public void Every_place_beside_the_town_opens()
    {
        var seen = 0;
        // Some must be told what to show, and some ways lead to nothing yet.
        foreach (var place in Enum.GetValues<ManagerGameFlow.eGameState>()
            .Except([E_SPLASH, E_LEGAL_TERMS, E_PLAYING, E_CUSTOMIZER, E_TRIGGERED_OFFER, E_BUBBLE_INFO, E_FRIENDS_MANAGEMENT, E_TRADE_SYSTEM]))
        {
            game.RunUntil(static () => Flow.CanChangeState && !FadeBlocker.Instance.isFading);
            var front = game.Places().First();
            if (!Flow.changeState(place, null)) continue;
            game.Run(0.5);
            game.RunUntil(static () => Flow.CanChangeState && LazyObjectLoader.getThis().CanUnload);
            if (game.Places().First() == front)
            {
                Flow.CurrentState = E_CITY_BUILDING;
                continue;
            }
            seen++;
            game.Run(2);
            for (var i = 0; i < 8 && Flow.CurrentState != E_CITY_BUILDING; i++)
            {
                game.RunUntil(() => Flow.CanChangeState && !FadeBlocker.Instance.isFading && LazyObjectLoader.getThis().CanUnload
                    && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
                game.Press(Key.Back);
            }
            Assert.True(Flow.CurrentState == E_CITY_BUILDING, $"No way leads back from {place}: {string.Join(' ', game.Places().Select(static one => one.Name))}.");
        }
        Assert.True(seen > 20);
        NothingIsWrong();
    }

    [Fact]
    public void Somebody_gets_in_though_nobody_can_note_how_long_it_took()
    {
        server.Answers["api/loading/step"] = (500, "");
        game.StartClient();
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: E_CITY_BUILDING } || PopupManager.Instance.exists("DialogSystemMessage"));
        Assert.False(PopupManager.Instance.exists("DialogSystemMessage"));
    }

    /// <summary>Also the bonfire of an event whose answer got lost burns, as soon as somebody comes back to the town.</summary>
    [Fact]
    public void A_lost_answer_closes_nothing()
    {
        server.Customisation["liveEvents"] = new JsonArray(new JsonObject { ["code"] = 5, ["timeToEnd"] = 86400, ["timeToExpire"] = 172800 });
        server.Answers["api/geventm/detail"] = (500, "");
        game.Restart();
        game.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
        Assert.Empty(ManagerLiveEvents.getThis().EventIds);
        server.Answers["api/geventm/detail"] = (200, $$"""[{"code":5,"images":{"en":"http://127.0.0.1:{{server.Port}}/bonfire.png"} }]""");
        game.Tap("EventsButton");
        game.RunUntil(static () => Flow is { CurrentState: E_EVENTS, CanChangeState: true });
        game.Go(E_CITY_BUILDING);
        game.RunUntil(static () => ManagerLiveEvents.getThis() is { Loaded: true } events && events.EventIds.Any());
        Assert.Equal(LiveEventsManager.LiveEventState.E_ACTIVE, ManagerLiveEvents.getThis().getState(5));
    }

    [Fact]
    public void Whoever_comes_into_a_closed_arena_hears_it()
    {
        server.Config["enablePvP"] = false;
        game.Restart();
        ScreenCityBuilding.gotoBuilding(CityBuildingManager.eBuildingType.arena);
        game.RunUntil(static () => PopupManager.Instance.exists("DialogSystemMessage"));
        Assert.True(Patience.Await(static () => Flow is { CurrentState: E_CITY_BUILDING, CanChangeState: true } && !PopupManager.Instance.PopupsOpen, () => game.Press(Key.Back)));
    }

    /// <summary>Nobody is asked for his consent, so the server hears of the whole first start.</summary>
    [Fact]
    public void The_town_greets_a_newcomer_to_the_end()
    {
        game.RunUntil(() => server.Asked.Count(static path => path == "api/loading/step") == 5);
        game.GreetsPlayer = true;
        game.Restart();
        Assert.True(Patience.Await(static () => ScreenCityBuilding.Open is { FinishedPopups: true }, () =>
        {
            if (PopupManager.Instance.PopupsOpen) game.Press(Key.Back);
            else game.RunFrame();
        }));
    }

    /// <summary>They were put on the server together, and bear the same name.</summary>
    [Fact]
    public void Each_event_has_its_own_picture_whatever_kind_of_file_it_is()
    {
        const string photo = "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wAARCAADAAUDAREAAhEBAxEB/8QAFAABAAAAAAAAAAAAAAAAAAAABv/EABgQAQADAQAAAAAAAAAAAAAAAAEAAhED/8QAFAEBAAAAAAAAAAAAAAAAAAAABf/EABkRAAIDAQAAAAAAAAAAAAAAAAABAhExA//aAAwDAQACEQMRAD8AQc1turE+jrAWCvT/2Q==";
        server.Files["spring/banner.JPG"] = Convert.FromBase64String(photo);
        server.Files["summer/banner.JPG"] = Engine.Graphics.PngFile.Write(new Picture(7, 5, new byte[140]));
        server.Customisation["liveEvents"] = new JsonArray([.. Enumerable.Range(5, 2).Select(static code =>
            (JsonNode)new JsonObject { ["code"] = code, ["timeToEnd"] = 86400, ["timeToExpire"] = 172800 })]);
        server.Answers["api/geventm/detail"] = (200, $$"""
            [{"code":5,"images":{"en":"http://127.0.0.1:{{server.Port}}/spring/banner.JPG"} },
             {"code":6,"images":{"en":"http://127.0.0.1:{{server.Port}}/summer/banner.JPG"} }]
            """);
        for (var runs = 0; runs < 2; runs++)
        {
            game.Restart();
            game.RunUntil(static () => ManagerLiveEvents.getThis() is { Loaded: true } events && events.EventIds.Count() == 2);
            Assert.Equal([(5, 3), (7, 5)], new long[] { 5, 6 }.Select(static code => ManagerLiveEvents.getThis().getImageOfEvent(code)!).Select(static one => (one.Width, one.Height)));
        }
    }

    /// <summary>Each of these says that something is over already.</summary>
    [Fact]
    public void Nothing_is_asked_again_and_again()
    {
        server.Answers["api/season/getUserData"] = (200, """{"season":"season_01","seasonNumber":"TID_SEASON_01","ttl":0,"battlePass":"none","battleTokens":0,"collectedRewards":[]}""");
        server.Answers["api/expeditions/status"] = (200, """{"xp":0,"secondsUntilRefresh":0,"slots":[]}""");
        (server.Customisation["timeToNext"], server.Customisation["customizations"]) = (-1, new JsonArray(new JsonObject { ["code"] = 1, ["timeToEnd"] = -1 }));
        foreach (var feature in (string[])["battlePassEnabled", "landExpeditionsEnabled", "landExpeditionsQuickStartEnabled"]) server.Config[feature] = true;
        game.Restart();
        game.Run(2);
        Quiet(10);
        game.Go(E_LAND_EXPEDITIONS);
        Quiet(10);

        void Quiet(double seconds)
        {
            var before = server.Asked.Count();
            game.Run(seconds);
            var more = server.Asked.Skip(before).Where(static path => path is not ("chat" or "game")).ToArray();
            Assert.True(more.Length < 4, string.Join(' ', more));
        }
    }

    [Fact]
    public void Who_never_was_at_the_cellar_finds_it_full()
    {
        game.Settle();
        Assert.Equal((43200, true, 3), (RudovuDuzuvoManager.Instance.TimeToExpire, RudovuDuzuvoManager.Instance.IsFull, RudovuDuzuvoManager.Instance.TreasureLevel));
    }

    [Fact]
    public void A_rival_wears_his_own_glyphs()
    {
        var (own, shape) = (CreatureManager.Instance.Obtained.items().First(), CreatureManager.Instance.get("creature_0106")!.RuneHoles[0].RuneShapeSku);
        var glyph = PlayedGame.Rows<Rules.Runes.RuneRow>().First(row => row.Shape == shape).Sku;
        RuneManager.Instance.loadPersistence([new JsonObject { ["id"] = 7, ["sku"] = glyph, ["creature"] = 0 }]);
        server.Actions["pvp/matchmaking/next"] = _ => new JsonObject
        {
            ["passPoint"] = 5, ["time"] = 0,
            ["currentEnemy"] = new JsonObject
            {
                ["userId"] = "12", ["name"] = "Ottilie", ["level"] = 30, ["avatar"] = new JsonObject(),
                ["creatures"] = new JsonArray(new JsonObject { ["id"] = own.ID, ["sku"] = "creature_0106" }),
                ["runes"] = new JsonArray(new JsonObject { ["id"] = 7, ["sku"] = glyph, ["creature"] = own.ID }),
            },
        };
        Flow.addActionPVPMatchmakingNext(false, null);
        game.Settle();
        var rival = PVPManager.Instance.EnemyInfo!.Enemies.Values.Single();
        Assert.Equal((1, 0, false), (rival.CountEquippedRunes, own.CountEquippedRunes, RuneManager.Instance.isRuneEngraved("7")));
        Assert.NotSame(RuneManager.Instance.getRune("7"), RuneManager.Instance.getRune(rival.getNonEmptyRunes()[0]));
    }

    private void NothingIsWrong()
    {
        Assert.DoesNotContain(game.Messages, static message =>
            message.StartsWith("Error", StringComparison.Ordinal) || message.StartsWith("Exception", StringComparison.Ordinal));
        Assert.DoesNotContain(server.Told, static told => told.Action.StartsWith("local/", StringComparison.Ordinal));
    }
}
