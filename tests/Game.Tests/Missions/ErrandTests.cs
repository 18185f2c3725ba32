using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Missions;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Tests.Missions;

/// <summary>Errands, from what the player does to what they pay.</summary>
public sealed class ErrandTests : IDisposable
{
    private const string Level = "difficulty_level_0000";

    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static MissionsManager Missions => MissionsManager.Instance;
    private static int Visits => Missions.DailyProgress.Int("dailyConnection");
    private static int Keys => GatchaManager.Instance.obtainedKeys(GatchaManager.eRewardSize.E_SMALL);

    [Fact]
    public void An_errand_of_the_day_is_paid_once_and_comes_again_tomorrow()
    {
        const string card = "daily_card_0001";
        game.LogIn();
        ManagerGameFlow.getThis().addActionLotteryStart(true, null);
        Assert.Equal(E_CAN_BE_GRANTED, Missions.getStatus(card));
        var keys = Keys;
        game.Tap("MissionsButton");
        game.Tap("ButtonCollect");
        Assert.Equal((E_COMPLETED, true), (Missions.getStatus(card), Keys > keys));
        keys = Keys;

        game.Restart();
        Assert.Equal((E_COMPLETED, keys), (Missions.getStatus(card), Keys));

        game.Go(ManagerGameFlow.eGameState.E_MISSIONS);
        game.Pass(TimeSpan.FromDays(1));
        Assert.Equal((E_IN_PROGRESS, 0, 1), (Missions.getStatus(card), Missions.getCurrent(card), Visits));
        game.Restart();
        Assert.Equal((E_IN_PROGRESS, keys, 1), (Missions.getStatus(card), Keys, Visits));
    }

    /// <summary>Another errand has moved up under the finger, with a way that leads far from here.</summary>
    [Fact]
    public void One_press_too_many_for_a_prize_leads_nowhere()
    {
        game.LogIn();
        ManagerGameFlow.getThis().addActionLotteryStart(true, null);
        Missions.winPVP(4);
        game.Tap("MissionsButton");
        game.Run(1);
        var place = ((RectNode)game.Find("ButtonCollect")!.Node).WorldRect.Center;
        for (var ready = Missions.getMissions(E_CAN_BE_GRANTED, "", false).Count; ready >= 0; ready--)
        {
            InputState.Current.Press(place);
            game.Run(0.07);
            InputState.Current.Release(place);
            game.Run(0.73);
        }
        Assert.Equal(ManagerGameFlow.eGameState.E_MISSIONS, ManagerGameFlow.getThis().CurrentState);
        game.Run(1);
        game.Tap(place);
        Assert.NotEqual(ManagerGameFlow.eGameState.E_MISSIONS, ManagerGameFlow.getThis().CurrentState);
    }

    [Fact]
    public void What_explains_the_first_weeks_in_the_town_leads_on_to_them()
    {
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_BUBBLE_INFO);
        Assert.Null(game.Find("ButtonClose"));
        PopupManager.Instance.get<IPopup>("BubbleTaskInfo")!.forceClose();
        Assert.True(PopupManager.Instance.exists("BubbleTaskInfo"));
        game.Press(Key.Back);
        game.RunUntil(static () => ScreenManager.Instance.exists("BubbleTask") && !PopupManager.Instance.PopupsOpen);
        game.Go(ManagerGameFlow.eGameState.E_BUBBLE_INFO);
        Assert.Null(game.Find("ButtonConfirm"));
        game.Tap("ButtonClose");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        Assert.True(ScreenManager.Instance.exists("BubbleTask"));
    }

    [Fact]
    public void Long_errands_lead_from_prize_to_prize()
    {
        game.LogIn();
        Missions.setStatus(E_CAN_BE_GRANTED, Missions.getAchievements(E_IN_PROGRESS, "region_0000", false, false)[0].Sku);
        ManagerGameFlow.getThis().executeShortcut("missions:achievements");
        game.RunUntil(static () => ScreenManager.Instance.exists("Missions"));
        game.Run(1);
        Assert.True(Waiting("") > 0);
        for (var prize = 0; Waiting("region_0000") > 0 && prize < 20; prize++) game.Tap("ButtonCollect");
        Assert.Equal((0, 0), (Waiting(""), Waiting("region_0000")));

        static int Waiting(string region) => Missions.getAchievements(E_CAN_BE_GRANTED, region, false, false).Count;
    }

    [Fact]
    public void The_last_errand_of_the_day_is_ready_when_all_others_are_paid()
    {
        const string last = "daily_all_0001";
        game.LogIn();
        var others = Missions.getMissions(E_IN_PROGRESS, "", false).Where(static mission => mission.Sku != last).ToArray();
        Assert.True(others.Length > 3);
        foreach (var errand in others)
        {
            Assert.Equal(E_IN_PROGRESS, Missions.getStatus(last));
            Missions.setStatus(E_CAN_BE_GRANTED, errand.Sku);
            ManagerEventsHelper.collect(errand, static () => { });
        }
        Assert.Equal(E_CAN_BE_GRANTED, Missions.getStatus(last));
        ManagerEventsHelper.collect(Missions.getMissions(E_CAN_BE_GRANTED, "", false).Single(static mission => mission.Sku == last), static () => { });
        Assert.Equal(1, Missions.AchievementsProgress.Int("completeAllDailyXTimes"));
    }

    /// <summary>Two cups are enough on a Sunday. The new day's amounts come when the player is back in the town.</summary>
    [Fact]
    public void What_was_ready_by_yesterdays_rules_pays_nothing_that_is_lost_later()
    {
        const string tea = "daily_tea_0002";
        using var sunday = new PlayedGame(rich: true, now: new DateTime(2027, 4, 4, 23, 50, 0, DateTimeKind.Utc));
        sunday.LogIn();
        ManagerGameFlow.getThis().executeShortcut("godAltar:toLevelUp");
        sunday.RunUntil(static () => ManagerGameFlow.getThis() is { CanChangeState: true, CurrentState: ManagerGameFlow.eGameState.E_GOD_ALTAR });
        sunday.Pass(TimeSpan.FromMinutes(20));
        var pupil = CreatureManager.Instance.Obtained.items().First(static creature => creature.CanLevelUp);
        ManagerGameFlow.getThis().addActionCreaturePotionConsume(pupil.ID, "potion_small", 2, null);
        Assert.Equal(E_CAN_BE_GRANTED, Missions.getStatus(tea));
        sunday.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        sunday.RunUntil(static () => Missions.getTotal(tea) == 4);
        sunday.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent);
        Assert.Equal((E_IN_PROGRESS, 2), (Missions.getStatus(tea), Missions.getCurrent(tea)));
        sunday.Restart();
        Assert.Equal((E_IN_PROGRESS, 2), (Missions.getStatus(tea), Missions.getCurrent(tea)));
    }

    [Fact]
    public void A_list_that_lies_open_at_midnight_asks_for_what_the_new_day_wants()
    {
        const string tea = "daily_tea_0002";
        using var sunday = new PlayedGame(rich: true, now: new DateTime(2027, 4, 4, 23, 50, 0, DateTimeKind.Utc));
        sunday.LogIn();
        sunday.Go(ManagerGameFlow.eGameState.E_MISSIONS);
        Assert.Equal(2, Missions.getTotal(tea));
        sunday.Pass(TimeSpan.FromMinutes(20));
        sunday.RunUntil(static () => Missions.getTotal(tea) == 4);
        sunday.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent);
        Assert.Equal(ManagerGameFlow.eGameState.E_MISSIONS, ManagerGameFlow.getThis().CurrentState);
    }

    [Fact]
    public void What_nobody_collected_comes_by_letter_when_the_day_is_over()
    {
        game.LogIn();
        ManagerGameFlow.getThis().addActionLotteryStart(true, null);
        game.Settle();
        game.Pass(TimeSpan.FromDays(1));
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Letters.Any(IsTheKey) == true);

        static bool IsTheKey(InboxTray.Letter letter) =>
            letter is { Source: InboxTray.Letter.eSource.dmi, RewardType: Game.Rewards.TSingleReward.eRewardType.smallKey, Amount: > 0 };
    }

    /// <summary>Also a glyph, but nothing for an errand that the player has never seen.</summary>
    [Theory]
    [InlineData(12, true)]
    [InlineData(13, false)]
    public void A_letter_brings_what_content_promises(int from, bool comes)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var game = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 12, assets: PlayedGame.Altered(folder,
            "dailyMissionsDefinitions.xml", "rewards=\"smallKey:1;", $"trigger=\"minAvatarLevel:{from}\" rewards=\"runePattern:pattern_rune_fair:1;")))
        {
            game.LogIn();
            ManagerGameFlow.getThis().addActionLotteryStart(true, null);
            game.Settle();
            game.Pass(TimeSpan.FromDays(1));
            game.Restart();
            game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is not null);
            Assert.Equal(comes, InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)!.Letters.Any(static letter => letter.IsRuneCreature));
        }
        Patience.Delete(folder);
    }

    /// <summary>Each new day brings new content, with which all is counted again.</summary>
    [Fact]
    public void What_the_player_had_stays_done_when_he_has_given_it_away()
    {
        const string wears = "achv_hall_0001", week = "2027030801";
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var player = new PlayedGame(rich: true, assets: PlayedGame.Altered(folder, "achievementsGameDefinitions.xml",
            "type=\"joinGuild\"", "type=\"creaturesGlyphs\" amount=\"1\" numGlyphs=\"1\""), newPlayer: static account => account["events"] = JsonNode.Parse($$"""
            { "{{week}}": { "progress": {}, "goals": [{ "id": 1, "words": { "type": "creaturesGlyphs", "amount": 1, "numGlyphs": 1 }, "prize": "sc:7" }] } }
            """)))
        {
            player.LogIn();
            var (creature, rune) = (CreatureManager.Instance.Obtained.items().First(), RuneManager.Instance.Obtained.Values.First());
            creature.addRuneSku(rune.ID);
            ManagerGameFlow.getThis().addActionCreatureRuneCouple(rune.ID, creature.ID);
            player.Settle();
            creature.removeRuneSku(rune.ID);
            ManagerGameFlow.getThis().addActionCreatureRuneDecouple(rune.ID, creature.ID);
            player.Settle();
            Missions.checkNewContent();
            Assert.Equal(E_CAN_BE_GRANTED, Missions.getStatus(wears));
            TestGame.Change("achievementsGameDefinitions", (wears, "amount", "2"));
            Missions.checkNewContent();
            Assert.Equal(E_IN_PROGRESS, Missions.getStatus(wears));
            player.Restart();
            player.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
            Assert.Equal(E_CAN_BE_GRANTED, Missions.getStatus(week + "#errands#1"));
        }
        Patience.Delete(folder);
    }

    /// <summary>The server hears of no defeat there, but of who has fallen.</summary>
    [Fact]
    public void Whoever_loses_on_the_stair_has_put_some_to_bed_all_the_same()
    {
        game.LogIn();
        var step = TowerOfEternityManager.Instance.CurrentLevel!;
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP_DETAIL, "GroupInfiniteTower", "MapSDDetailInfiniteTower");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, step.Sku, step.DifficultyLevels[0], "true", "false");
        TeamsManager.Instance.setIDsOfTeam([CreatureManager.Instance.Obtained.items().First().ID]);
        ManagerGameFlow.getThis().playLevel(static () =>
        {
            foreach (var screen in new[] { "CharacterSelection", "MapSDDetailInfiniteTower" }) ScreenManager.Instance.close(screen);
        }, step.Sku, step.DifficultyLevels[0], "", allyAvatar: true, enemyAvatar: false, retry: false);
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        Scene.Current!.Units(enemies: true).First().setLife(0);
        game.Run(2);
        foreach (var friend in Scene.Current.Units(enemies: false).ToArray()) friend.setLife(0);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState is ManagerGameFlow.eGameState.E_FAILURE_NAV or ManagerGameFlow.eGameState.E_FAILURE_ADVICE);
        game.Run(1);
        Assert.Equal(1, Missions.getCurrent("daily_mud_0004"));
        game.Restart();
        Assert.Equal(1, Missions.getCurrent("daily_mud_0004"));
    }

    /// <summary>The town keeps events back until level 6, and welcomes everybody with one.</summary>
    [Fact]
    public void Whoever_is_new_hears_of_an_event_when_he_learns_of_events()
    {
        using var beginner = new PlayedGame(lessons: true, newPlayer: static account =>
        {
            account["profile"]!["level"] = 5;
            account["tutorial"] = new JsonObject
            {
                ["groups"] = new JsonArray([.. PlayedGame.Lessons.Where(static lesson => lesson != "later_events").Select(static lesson => (JsonNode)lesson)])
            };
        });
        beginner.LogIn();
        beginner.Run(3);
        Assert.False(Banner(beginner).Exists());
        // The first stone is an errand of the day, the second one only of the event.
        foreach (var seconds in new[] { 5, 0.5 })
        {
            Missions.useGatcha(chest: false, "gatcha_stone_small");
            beginner.Run(seconds);
        }
        Assert.False(Banner(beginner).Exists());
        AvatarManager.Instance.incXP(TrackingStatesManager.eWhere.Dungeon, (int)AvatarManager.Instance.MaxXP + 1, null);
        beginner.RunUntil(() => Banner(beginner).Exists());
    }

    /// <summary>Both have waited behind what lay open.</summary>
    [Fact]
    public void The_news_of_an_event_hides_no_errand_that_is_done()
    {
        using var player = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 8);
        player.LogIn();
        // Of his level he hears at once.
        player.RunUntil(() => Banner(player).Exists());
        player.Go(ManagerGameFlow.eGameState.E_LOTTERY);
        player.Run(3);
        Missions.useGatcha(chest: false, "gatcha_stone_small");
        player.Press(Key.Back);
        player.RunUntil(() => Banner(player).Exists());
        Assert.Equal("Wake a napstone", Banner(player)!.Owner.FindBelow("What")!.Get<TextView>()!.Text);
    }

    private static AchievementCompleted? Banner(PlayedGame player) => player.World.Service<CanvasList>().Canvases
        .Select(static canvas => canvas.Owner.GetBelow<AchievementCompleted>()).FirstOrDefault(static banner => banner.Exists());

    [Fact]
    public void What_was_done_by_having_a_glyph_stays_ready_when_it_is_sold()
    {
        const string done = "achv_hall_0001";
        var folder = Directory.CreateTempSubdirectory("stonewake-test-");
        using (var collector = new PlayedGame(assets: PlayedGame.Altered(folder.FullName, "achievementsGameDefinitions.xml",
            "type=\"joinGuild\"", "type=\"get\" category=\"rune\" item=\"*\"")))
        {
            collector.LogIn();
            ManagerGameFlow.getThis().addActionDungeonStart(Level, false, false, null);
            ManagerGameFlow.getThis().addActionDungeonEnd(Level, 1, true, Game.Rewards.RewardsParser.getRewards("rune:rune_01_1_3"), [], null, []);
            collector.Settle();
            ManagerGameFlow.getThis().addActionRuneSell([RuneManager.Instance.Obtained.Keys.Single()], null);
            collector.Restart();
            Assert.Empty(RuneManager.Instance.Obtained);
            ManagerEventsHelper.collect(Missions.getMissionBySku(done)!, static () => { });
            collector.Restart();
            Assert.Equal(E_COMPLETED, Missions.getStatus(done));
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_finished_day_counts_also_if_its_last_prize_comes_by_letter()
    {
        using var forgetful = new PlayedGame(newPlayer: static account =>
        {
            account["profile"]!["level"] = 20;
            account["dailyMissions"] = new JsonObject { ["ready"] = new JsonArray([.. PlayedGame.Rows<DailyMission>().Select(static errand => (JsonNode)errand.Sku)]) };
        });
        forgetful.LogIn();
        Assert.Equal(1, Missions.AchievementsProgress.Int("completeAllDailyXTimes"));
    }

    /// <summary>The server hears only at the end of a battle who has fallen.</summary>
    [Fact]
    public void What_is_finished_in_a_battle_over_midnight_is_paid_by_the_day_and_by_the_event_that_are_over()
    {
        var census = EventWeeks.Of("The Puddle Census");
        using var sunday = new PlayedGame(rich: true, now: census.End.AddMinutes(-10));
        sunday.LogIn();
        sunday.RunUntil(static () => ManagerLiveEvents.getThis().Loaded);
        Fight(sunday);
        for (var fallen = 0; fallen < 50; fallen++) Game.Battle.Scenes.Scene.Current!.addDeadEnemy("creature_0106");
        sunday.Pass(TimeSpan.FromMinutes(20));
        sunday.Settle();
        ManagerEventsHelper.collect(Missions.getLiveEvents(E_CAN_BE_GRANTED, census.Code, "").Single(), static () => { });
        sunday.Settle();
        Assert.DoesNotContain(sunday.Messages, static message => message.Contains("has no claim", StringComparison.Ordinal));
        Game.Battle.Scenes.Scene.Current!.Mode.Flee(Game.Battle.Scenes.Scene.Current, static () => { });
        sunday.Restart();
        Assert.False(Missions.DailyProgress.Has("killCreature") || Missions.DailyProgress.Has("BY_DUNGEON"));
        sunday.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)
            ?.Letters.Any(static letter => letter.Source == InboxTray.Letter.eSource.dmi) == true);
    }

    /// <summary>They have not heard of errands yet.</summary>
    [Fact]
    public void Newcomers_get_no_letters_about_errands()
    {
        using var beginner = new PlayedGame();
        beginner.LogIn();
        ManagerGameFlow.getThis().addActionLotteryStart(true, null);
        beginner.Settle();
        beginner.Pass(TimeSpan.FromDays(1));
        beginner.Restart();
        InboxManager.Instance.Timer.needCallInbox();
        beginner.Run(2);
        Assert.DoesNotContain(InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Letters ?? [],
            static letter => letter.Source == InboxTray.Letter.eSource.dmi);
    }

    [Fact]
    public void The_prize_of_a_task_can_be_taken_beside_a_battle()
    {
        using var fighter = new PlayedGame(rich: true, newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_01"] = Tasks(1, 1) }, ["claimedGauges"] = new JsonObject(),
        });
        fighter.LogIn();
        Assert.Equal("bubble_task_01_02", Missions.getCurrentBubbleTaskSku());
        ManagerGameFlow.getThis().addActionGatchaStone("gatcha_stone_small", eOpenType.E_NONE, false, false, null);
        fighter.Settle();
        Fight(fighter);
        fighter.Tap("BubbleTaskButton");
        fighter.Tap("ClaimButton");
        fighter.Run(0.5);
        Assert.Equal("bubble_task_01_03", Missions.getCurrentBubbleTaskSku());
        Assert.False(fighter.Find("ClaimButton").Exists());
        fighter.Restart();
        Assert.Equal("bubble_task_01_03", Missions.getCurrentBubbleTaskSku());
    }

    /// <summary>The server hears only at the end of a battle who has fallen.</summary>
    [Fact]
    public void A_task_is_paid_that_is_done_and_claimed_while_the_battle_goes_on()
    {
        using var fighter = new PlayedGame(rich: true, newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_01"] = Tasks(1, 6) }, ["claimedGauges"] = new JsonObject(),
        });
        fighter.LogIn();
        Fight(fighter);
        for (var fallen = 0; fallen < 15; fallen++) Game.Battle.Scenes.Scene.Current!.addDeadEnemy("creature_0000");
        fighter.Tap("BubbleTaskButton");
        fighter.Tap("ClaimButton");
        fighter.Settle();
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        fighter.Restart();
        Assert.Equal(("bubble_task_02_02", marbles), (Missions.getCurrentBubbleTaskSku(), PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD)));
    }

    private static void Fight(PlayedGame fighter)
    {
        fighter.Go(ManagerGameFlow.eGameState.E_MAP);
        fighter.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        fighter.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0008", "difficulty_level_0021", "true", "false");
        TeamsManager.Instance.setIDsOfTeam([.. CreatureManager.Instance.Obtained.items().Take(3).Select(static creature => creature.ID)]);
        ManagerGameFlow.getThis().playLevel(static () =>
        {
            foreach (var screen in new[] { "CharacterSelection", "Map" }) ScreenManager.Instance.close(screen);
        }, "level_0008", "difficulty_level_0021", "", allyAvatar: true, enemyAvatar: false, retry: false);
        fighter.RunUntil(static () => Game.Battle.Scenes.Scene.Current is { IsAllysTurn: true });
    }

    /// <summary>The Bandstand opens at level 7.</summary>
    [Fact]
    public void A_task_whose_place_is_closed_says_when_it_opens_and_is_read_then()
    {
        using var beginner = new PlayedGame(newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_01"] = Tasks(1, 6), ["bubble_chapter_02"] = Tasks(2, 4) },
            ["claimedGauges"] = new JsonObject { ["bubble_chapter_01"] = new JsonArray("bubble_gauge_01_1", "bubble_gauge_01_2", "bubble_gauge_01_3") },
        });
        beginner.LogIn();
        Assert.Equal("bubble_task_02_05", Missions.getCurrentBubbleTaskSku());
        beginner.Go(ManagerGameFlow.eGameState.E_BUBBLES_TASKS);
        beginner.Run(2);
        Assert.True(Missions.areBubbleNotificationsByTask("bubble_chapter_02", "bubble_task_02_05"));
        beginner.Tap("ShortcutButton");
        Assert.Equal("Opens at level 10",
            beginner.World.Service<CanvasList>().Canvases.SelectMany(static canvas => canvas.Owner.GetAllBelow<FloatingFeedbackText>()).Single().Owner
                .GetBelow<TextView>()!.Text);
        Assert.False(Missions.areBubbleNotificationsByTask("bubble_chapter_02", "bubble_task_02_05"));
    }

    /// <summary>Pennyfeather's opens long after the shop.</summary>
    [Fact]
    public void The_way_to_a_closed_place_bears_its_name()
    {
        using var beginner = new PlayedGame();
        beginner.LogIn();
        var label = "";
        Assert.False(ManagerGameFlow.getThis().validateShortcut("shop:magical", ref label));
        Assert.Equal("Pennyfeather's", TranslationsManager.Instance.get(label));
    }

    /// <summary>The game rolls it, and the server gives another one if it doesn't hear of it.</summary>
    [Fact]
    public void A_glyph_that_was_won_is_still_the_same_when_the_program_dies_after_it()
    {
        using var beginner = new PlayedGame(newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_03"] = Tasks(3, 6) },
            ["claimedGauges"] = new JsonObject(), ["currentTask"] = "bubble_task_04_01", ["currentChapter"] = "bubble_chapter_04"
        });
        beginner.LogIn();
        var glyphs = RuneManager.Instance.Obtained.Count;
        ManagerGameFlow.getThis().addActionBubblesGaugeClaim("bubble_chapter_03", "bubble_gauge_03_2", null);
        beginner.RunUntil(() => RuneManager.Instance.Obtained.Count > glyphs);
        beginner.Run(0.3);
        // What is on its way by now arrives, however busy the machine is.
        beginner.RunUntil(static () => !NetworkManager.SharedInstance.IsWaitingForCommandResponse());
        var before = Holdings.Now();
        beginner.StartClient();
        beginner.LogIn();
        Assert.Equal("", Holdings.Differences(before, Holdings.Now()));
    }

    /// <summary>A developer need not start the program again for it.</summary>
    [Fact]
    public void A_prize_of_a_new_game_takes_no_other_glyphs_place()
    {
        using var developer = new PlayedGame(tools: true, newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_03"] = Tasks(3, 6) }, ["claimedGauges"] = new JsonObject(),
        });
        developer.LogIn();
        Claim();
        ManagerGameFlow.getThis().addActionCheatReset();
        developer.RunUntil(static () => !ManagerLogin.getThis().Finished);
        developer.LogIn();
        ManagerGameFlow.getThis().addActionCheatCurrency("rune:rune_01_1_3", static _ => { });
        developer.Settle();
        Claim();
        Assert.Equal(2, RuneManager.Instance.Obtained.Count);

        void Claim()
        {
            ManagerGameFlow.getThis().addActionBubblesGaugeClaim("bubble_chapter_03", "bubble_gauge_03_2", null);
            developer.Settle();
        }
    }

    [Fact]
    public void A_task_that_newer_content_puts_before_the_current_one_is_done_first()
    {
        const string current = "<Definition sku=\"bubble_task_01_03\" chapterSku=\"bubble_chapter_01\" points=\"10\" prev=\"bubble_task_01_02\"";
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var player = new PlayedGame(assets: PlayedGame.Altered(folder, "bubblesTasksDefinitions.xml", current,
            current.Replace("_03", "_new") + " rewards=\"hc:7\"/>" + current.Replace("_02", "_new")), newPlayer: static account => account["bubbles"] = new JsonObject
            {
                ["completedTasks"] = new JsonObject { ["bubble_chapter_01"] = Tasks(1, 2) }, ["claimedGauges"] = new JsonObject(),
                ["currentChapter"] = "bubble_chapter_01", ["currentTask"] = "bubble_task_01_03",
            }))
        {
            player.LogIn();
            ManagerGameFlow.getThis().addActionBubblesTaskClaim("bubble_chapter_01", "bubble_task_01_new", null, null);
            Assert.Equal("bubble_task_01_03", Missions.getCurrentBubbleTaskSku());
            player.Restart();
            Assert.Equal(MissionsManager.eBubbleStatus.E_IN_PROGRESS, Missions.getBubbleTaskStatus("bubble_chapter_01", "bubble_task_01_03"));
        }
        Patience.Delete(folder);
    }

    [Fact]
    public void Prizes_of_an_earlier_chapter_are_claimed_one_after_the_other()
    {
        using var beginner = new PlayedGame(newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_03"] = Tasks(3, 6) },
            ["claimedGauges"] = new JsonObject(), ["currentTask"] = "bubble_task_04_01", ["currentChapter"] = "bubble_chapter_04"
        });
        beginner.LogIn();
        beginner.Go(ManagerGameFlow.eGameState.E_BUBBLES_TASKS);
        beginner.Run(1);
        beginner.Tap(beginner.Find("BubbleChapters")!.GetAllBelow<ListBubbleChapterItem>().Single(static tab => tab.ChapterSku == "bubble_chapter_03").Owner);
        for (var prize = 1; prize <= 2; prize++)
        {
            beginner.Tap(beginner.Find("AnchorRewards")!.GetAllBelow<PushButton>().First(static button => button.Owner.ActiveInTree && button.Interactable).Owner);
            beginner.Tap("TakeButton");
            beginner.Settle();
            Assert.Equal(prize, Missions.ClaimedBubbleGauges.Count(static gauge => gauge.StartsWith("bubble_gauge_03", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void Who_claims_the_last_task_of_a_chapter_takes_its_last_prize_before_the_next_chapter_comes()
    {
        using var beginner = new PlayedGame(rich: true, newPlayer: static account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject { ["bubble_chapter_01"] = Tasks(1, 5) },
            ["claimedGauges"] = new JsonObject { ["bubble_chapter_01"] = new JsonArray("bubble_gauge_01_1", "bubble_gauge_01_2") },
        });
        beginner.LogIn();
        beginner.Go(ManagerGameFlow.eGameState.E_BUBBLES_TASKS);
        beginner.Tap("ClaimButton");
        beginner.Run(2);
        Assert.Equal("bubble_chapter_02", Missions.getCurrentBubbleChapterSku());
        beginner.Tap(beginner.Find("AnchorRewards")!.GetAllBelow<PushButton>().Single(static button => button.Owner.ActiveInTree && button.Interactable).Owner);
        beginner.Tap("TakeButton");
        Assert.Contains("bubble_gauge_01_3", Missions.ClaimedBubbleGauges);
        Assert.Equal("bubble_task_02_01", beginner.Find("BubbleTasks")!.GetBelow<ListBubbleTaskItem>()!.Id);
    }

    /// <summary>Also on another computer, which hasn't shown them yet.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(6, false)]
    public void The_first_weeks_are_explained_to_those_who_have_not_finished_them(int lastTask, bool isExplained)
    {
        using var player = new PlayedGame(newPlayer: account => account["bubbles"] = new JsonObject
        {
            ["completedTasks"] = new JsonObject(Enumerable.Range(1, 5)
                .Select(chapter => KeyValuePair.Create($"bubble_chapter_0{chapter}", (JsonNode?)Tasks(chapter, chapter == 5 ? lastTask : 6)))),
            ["claimedGauges"] = new JsonObject()
        });
        LaunchSettings.Current.GreetsPlayer = true;
        player.LogIn();
        var wasExplained = false;
        while (!wasExplained && ScreenManager.Instance.ask(static (ScreenCityBuilding town) => !town.FinishedPopups || PopupManager.Instance.PopupsOpen))
        {
            if (PopupManager.Instance.PopupsOpen) player.Press(Key.Back);
            player.Run(0.2);
            wasExplained = PopupManager.Instance.exists("BubbleTaskInfo");
        }
        Assert.Equal(isExplained, wasExplained);
    }

    private static JsonArray Tasks(int chapter, int count) => new([.. Enumerable.Range(1, count).Select(task => (JsonNode)$"bubble_task_0{chapter}_0{task}")]);

    [Fact]
    public void A_task_of_the_first_weeks_is_claimed_and_its_points_bring_a_prize()
    {
        game.LogIn();
        Assert.Equal("bubble_task_01_01", Missions.getCurrentBubbleTaskSku());
        game.Tap("BubblesTasksButton");
        for (var task = 1; task <= 2; task++)
        {
            // What counts for a later task, too, counts for the current one alone.
            for (var win = 0; win < 3 && task == 1; win++)
            {
                ManagerGameFlow.getThis().addActionDungeonStart(Level, false, false, null);
                ManagerGameFlow.getThis().addActionDungeonEnd(Level, 1, true,
                    [.. CreatureManager.Instance.Obtained.items().Take(3).Select(static creature => creature.ID)], null, []);
            }
            if (task == 2) ManagerGameFlow.getThis().addActionGatchaStone("gatcha_stone_small", eOpenType.E_NONE, false, false, null);
            game.Settle();
            var card = Current();
            card.setUp(Missions.getBubbleTask("bubble_chapter_01", card.Id)!);
            game.Tap(card.Owner.FindBelow("ClaimButton")!);
            // The next one opens also for somebody who looks further on meanwhile.
            card.Owner.GetAbove<ScrollBox>()!.ScrollPosition = 1;
            game.Run(1.5);
            Assert.False(Current().Owner.FindBelow("Lock")!.ActiveSelf);
        }
        Assert.Equal(("bubble_task_01_03", 0), (Missions.getCurrentBubbleTaskSku(), Missions.getCurrent("bubble_mission_01_03_b")));
        game.Tap("BtnClaim");
        game.Tap("TakeButton");
        game.Settle();
        var keys = Keys;
        game.Restart();
        Assert.Equal(("bubble_task_01_03", keys), (Missions.getCurrentBubbleTaskSku(), Keys));
        Assert.Equal(["bubble_gauge_01_1"], Missions.ClaimedBubbleGauges);

        ListBubbleTaskItem Current() =>
            game.Find("BubbleTasks")!.GetAllBelow<ListBubbleTaskItem>().Single(static item => item.Id == Missions.getCurrentBubbleTaskSku());
    }
}
