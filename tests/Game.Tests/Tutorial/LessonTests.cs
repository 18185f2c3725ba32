using System.Text.RegularExpressions;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Tutorial;

/// <summary>Somebody who knows nothing: he reads what is said, taps where a ring is, and in a battle the first enemy.</summary>
public sealed class LessonTests
{
    private const double Longest = 360;
    private const int Last = 30, MostRings = 8, FirstFriends = 3;

    private const string Glyphs = "triggered_tuto_runes";

    private static readonly string[] LaterLessons =
    [
        "triggered_tuto_weeks", "triggered_tuto_school", "triggered_tuto_tea", "triggered_tuto_errands", "triggered_tuto_cellar", "triggered_tuto_arena",
        Glyphs, "triggered_tuto_shelf", "triggered_tuto_hall", "triggered_tuto_special",
        "triggered_tuto_ferry", "triggered_tuto_sash",
    ];

    private static TutorialManager lessons => TutorialManager.Instance;

    [Fact]
    public void Rings_lead_a_newcomer_through_a_battle_and_a_summoning_in_six_minutes()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        Follow(game, static () => lessons.IsGroupComplete("triggered_tuto_weeks"), stays: true);
        Assert.Equal(("creature_0275", 2), (CreatureManager.Instance.Obtained.items().Last().Sku, AvatarManager.Instance.Level));
        Assert.True(lessons.IsGroupComplete("triggered_tuto_elements"));
        Assert.Equal((false, "ScreenBubbleTask(Clone)"), (lessons.IsShowing, string.Join(' ', game.Places().Select(static place => place.Name))));

        game.Restart();
        game.Run(3);
        Assert.Equal((true, false), (lessons.IsMainTutorialComplete(), lessons.IsShowing));
    }

    [Fact]
    public void A_button_that_a_lesson_lifts_comes_back_to_its_place_in_the_row()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var button = game.Find("BubblesTasksButton")!;
        var (row, place) = (button.Node.Parent, button.Node.SiblingIndex);
        var lifted = new VeilData(button);
        Assert.NotEqual(row, button.Node.Parent);
        lifted.PutBack();
        Assert.Equal((row, place), (button.Node.Parent, button.Node.SiblingIndex));
    }

    [Fact]
    public void What_a_newcomer_does_not_find_yet_is_missing_from_the_first_picture_of_the_town()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        Assert.False(ScreenManager.Instance.exists("CityBuilding"));
        var town = ScreenManager.Instance.enqueue("CityBuilding", "", UIManager.eUILayer.E_NORMAL_UI)!;
        Assert.Equal((false, true), (town.FindBelow("MissionsButton")!.ActiveSelf, town.FindBelow("BattleButton")!.ActiveSelf));
    }

    [Fact]
    public void Somebody_who_quits_at_every_step_gets_as_far_and_nothing_twice()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        var had = CreatureManager.Instance.CountObtained;
        var known = new HashSet<string>();
        Follow(game, static () => lessons.IsMainTutorialComplete(), tried: step =>
        {
            if (known.Add(step)) game.Restart();
        });
        Assert.Equal((had + 1, 2), (CreatureManager.Instance.CountObtained, AvatarManager.Instance.Level));
    }

    [Fact]
    public void The_first_words_that_can_be_read_are_the_speakers_own()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        game.RunUntil(static () => TutorialDialog.Open.Exists() && Body() is { Owner.ActiveInTree: true, Text.Length: > 0 });
        Assert.Equal(TranslationsManager.Instance.get("TID_CONV_TUTO_WELCOME_01"), Regex.Replace(Body().Text, "<[^>]*>", ""));

        static TextView Body() => TutorialDialog.Open!.Owner.FindBelow("MessageBody")!.Get<TextView>()!;
    }

    /// <summary>Otherwise the way on would lie under the veil.</summary>
    [Fact]
    public void What_opens_over_a_lesson_can_be_used()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        HearOut(game);
        Assert.Throws<InvalidOperationException>(() => game.Tap("ShopButton"));

        game.Open<PopupDialogConfirm>("DialogConfirm", "TID_EXIT_GAME_BODY");
        game.Tap("ButtonNo");
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.Equal("taps a ring", Step(game));
        game.RunUntil(static () => ScreenManager.Instance.exists("Map"));
    }

    /// <summary>The way that a lesson shows may be closed, and some people only tap elsewhere.</summary>
    [Fact]
    public void Whoever_does_not_go_where_the_ring_is_may_go_elsewhere()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        HearOut(game);
        for (var i = 0; i < 7; i++) game.Tap(new Vector2(20));
        game.Tap("ShopButton");
        game.RunUntil(static () => ScreenManager.Instance.exists("Shop"));
    }

    /// <summary>By way of the errands, for instance.</summary>
    [Fact]
    public void Whoever_has_found_the_ring_by_himself_is_not_sent_there()
    {
        using var game = new PlayedGame(lessons: true, newPlayer: static account =>
            (account["profile"]!["level"], account["tutorial"]) = (2, new JsonObject { ["groups"] = new JsonArray("tuto_first_battle") }));
        game.LogIn();
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialDialog.Open!.OnSkip();
        game.RunUntil(static () => lessons.GetCurrentHighlight().Exists());
        ManagerGameFlow.getThis().executeShortcut("shop");
        game.Run(15);
        CreatureManager.Instance.addCreature("creature_0275");
        game.Press(Key.Back);
        game.Run(3);
        game.Restart();
        Assert.True(lessons.IsGroupComplete("tuto_waking_ring"));
    }

    [Fact]
    public void Whoever_may_touch_nothing_else_can_still_leave_out_the_lessons()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialFactory.GetAction("lockAll", "")!.Execute();
        game.Tap(ObjectSearch.FindAny<ButtonSkipTutorial>()!.Owner);
        game.Tap("ButtonYes");
        game.RunUntil(static () => ScreenManager.Instance.exists("Splash"));
        game.LogIn();
        Assert.True(lessons.IsMainTutorialComplete());
        game.Tap("BattleButton");
        game.RunUntil(static () => ScreenManager.Instance.exists("Map"));
    }

    /// <summary>Content may have none.</summary>
    [Fact]
    public void A_town_without_lessons_has_its_windows()
    {
        using var game = new PlayedGame();
        GlobalConfiguration.TUTORIAL_ENABLED = false;
        LaunchSettings.Current.GreetsPlayer = true;
        game.LogIn();
        game.RunUntil(static () => PopupManager.Instance.PopupsOpen);
        Assert.False(lessons.IsTeaching);
    }

    [Fact]
    public void A_lesson_with_a_wrong_parameter_is_left_out_and_the_others_are_told()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        var assets = PlayedGame.Altered(folder, "tutorialDefinitions.xml", "</Definitions>",
            """<Definition sku="mine_010" group="mine" conditions="currentScreen:Map,no" actions="message:tansy"/></Definitions>""");
        using (var game = new PlayedGame(lessons: true, assets: assets)) game.RunUntil(static () => GameLoop.getThis().Exists() && TutorialDialog.Open.Exists());
        Patience.Delete(folder);
    }

    /// <summary>One ring after the other: both buttons can be seen, until the lesson wants no veil any more.</summary>
    [Fact]
    public void What_a_ring_has_lifted_stays_above_the_veil()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var buttons = new[] { "MissionsButton", "BattleButton" }.Select(name => game.Find(name)!).ToArray();
        var homes = Array.ConvertAll(buttons, static button => button.Node.Parent);
        foreach (var button in new[] { "MissionsButton", "BattleButton" })
        {
            TutorialFactory.GetAction("showHighlight", button)!.Execute();
            game.Run(0.5f);
        }
        Assert.DoesNotContain(buttons.Zip(homes), static pair => pair.First.Node.Parent == pair.Second);
        TutorialFactory.GetAction("hideVeil", "")!.Execute();
        game.Run(0.5f);
        Assert.Equal(homes, buttons.Select(static button => button.Node.Parent));
        Assert.True(lessons.GetCurrentHighlight().Exists());
    }

    /// <summary>The ring of another one stays where it is.</summary>
    [Fact]
    public void A_lesson_that_cannot_go_on_gives_up_alone()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        lessons.loadPersistence(new JsonArray([.. LaterLessons.Where(static lesson => lesson != Glyphs).Select(static lesson => JsonValue.Create(lesson))]));
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialDialog.Open!.OnSkip();
        game.RunUntil(static () => lessons.GetCurrentHighlight().Exists());
        game.Open<ScreenCharacterRunes>("CharacterRunes",
            CreatureManager.Instance.Obtained.items().First(static creature => creature.CountEquippedRunes == 0).ID);
        game.RunUntil(static () => lessons.GetCurrentHighlight().Exists());
        game.Run(12);
        Assert.True(lessons.GetCurrentHighlight().Exists());
    }

    /// <summary>Other places lie over it.</summary>
    [Fact]
    public void Lessons_about_the_town_wait_until_it_is_in_sight()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_LAND_EXPEDITIONS);
        lessons.loadPersistence(new JsonArray("tuto_town"));
        game.Run(3);
        Assert.False(TutorialDialog.Open.Exists());
        game.Press(Key.Back);
        game.RunUntil(static () => TutorialDialog.Open.Exists());
    }

    /// <summary>Somebody for whom all is new at once.</summary>
    [Fact]
    public void Whatever_opens_later_explains_itself()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        lessons.loadPersistence(new JsonArray("tuto_town"));
        Follow(game, static () => LaterLessons.All(lessons.IsGroupComplete));
    }

    [Fact]
    public void A_player_who_has_finished_some_lessons_about_glyphs_knows_the_others_after_the_next_login()
    {
        const string known = "triggered_tuto_runes_presentation";
        using var game = new PlayedGame(lessons: true, newPlayer: static account => account["tutorial"] = new JsonObject { ["groups"] = new JsonArray(known) });
        game.LogIn();
        string[] rest = ["triggered_tuto_goto_runes_menu_2", "triggered_tuto_runes", "triggered_tuto_runes_upgrade"];
        Assert.All(rest, static lesson => Assert.True(lessons.IsGroupComplete(lesson)));
        ManagerGameFlow.getThis().addActionTutorialModuleDelete([.. rest, known]);
        game.Restart();
        Assert.DoesNotContain(rest, lessons.IsGroupComplete);
    }

    /// <summary>Who left his first battle to his creatures has not heard of elements, and the third battle has one place more.</summary>
    [Theory]
    [InlineData("triggered_tuto_elements", "TID_CONV_TUTO_ELEMENTS_01", "level_0002", "difficulty_level_0003")]
    [InlineData("triggered_tuto_room", "TID_CONV_TRIG_ROOM_01", "level_0003", "difficulty_level_0006")]
    public void Somebody_helps_with_the_next_team(string lesson, string line, string level, string difficulty)
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 2);
        game.LogIn();
        lessons.loadPersistence(new JsonArray([.. LaterLessons.Concat(["tuto_town", "triggered_tuto_elements", "triggered_tuto_room", "opt_lore_region_0000_level_0004"])
            .Where(known => known != lesson)
            .Select(static known => JsonValue.Create(known))]));
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, level, difficulty, "true", "false");
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        Assert.Equal(line, TutorialDialog.Open!.getConversation().GetSentence()?.Text);
        for (var step = 0; step < Last && !lessons.IsGroupComplete(lesson); step++)
        {
            Step(game, stays: true);
            game.Run(0.3);
        }
        Assert.True(lessons.IsGroupComplete(lesson));
    }

    /// <summary>A quick player begins his battle while somebody begins to talk. A time of 0 could never be beaten.</summary>
    [Fact]
    public void A_battle_that_begins_under_a_lesson_takes_its_time_all_the_same()
    {
        const string battle = "difficulty_level_0000", lesson = "triggered_tuto_elements";
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 2);
        game.LogIn();
        lessons.loadPersistence(new JsonArray([.. PlayedGame.Lessons.Except([lesson]).Select(static known => JsonValue.Create(known))]));
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0001", battle, "true", "false");
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        ManagerGameFlow.getThis().playLevel(null, "level_0001", battle, "", allyAvatar: true, enemyAvatar: false, retry: false);
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        for (var step = 0; step < Last && !lessons.IsGroupComplete(lesson); step++) Step(game, stays: true);
        game.RunUntil(static () =>
        {
            if (Scene.Current!.IsAllysTurn) Scene.Current.Units(enemies: true).ForEach(static enemy => enemy.setLife(0));
            return PopupManager.Instance.exists("VictoryNavNew");
        }, 60_000);
        Assert.True(game.World.Preferences.GetFloat("BestTimeAt_" + battle) > 1);
    }

    [Fact]
    public void Whoever_goes_elsewhere_at_every_ring_hears_each_lesson_once()
    {
        const int Steps = 500;
        using var game = new PlayedGame(lessons: true, newPlayer: static account =>
            (account["profile"]!["level"], account["tutorial"]) = (20, new JsonObject { ["groups"] = new JsonArray("tuto_town", "triggered_tuto_elements") }));
        game.LogIn();
        var heard = new List<string>();
        // How a glyph is worn is only learnt by wearing one, and how tea is poured by pouring it.
        string[] heardOf = [.. LaterLessons.Except([Glyphs, "triggered_tuto_tea"]), "triggered_tuto_glyph_talk", "triggered_tuto_tea_talk"];
        for (var step = 0; step < Steps && !heardOf.All(lessons.IsGroupComplete); step++)
        {
            LookAround(game);
            if (TutorialDialog.Open.Exists(out var dialog))
            {
                if (dialog.getConversation().GetSentence()?.Text is { } line && line != heard.LastOrDefault()) heard.Add(line);
                Step(game);
            }
            else if (lessons.GetCurrentHighlight().Exists())
            {
                ManagerGameFlow.getThis().executeShortcut("shop");
                game.RunUntil(static () => ScreenManager.Instance.exists("Shop"));
                game.Run(1);
            }
            else if (game.Places().First().Get<UIBase>() is not ScreenCityBuilding) game.Press(Key.Back);
            game.Run(0.3);
        }
        Assert.Equal("", string.Join(' ', heardOf.Where(static lesson => !lessons.IsGroupComplete(lesson))));
        Assert.Equal(heard.Distinct(), heard);
    }

    /// <summary>A new game, through the first region and on into the next one: whether he chooses his team each time or goes straight on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_story_is_told_once_and_in_order(bool isInAHurry)
    {
        using var game = new PlayedGame(lessons: true, newPlayer: static account => account["profile"]!["energy"] = 500);
        game.LogIn();
        Follow(game, static () => lessons.IsGroupComplete("triggered_tuto_weeks"), stays: true);
        game.Press(Key.Back);
        game.RunUntil(static () => ScreenManager.Instance.isOnTop(ScreenCityBuilding.NAME));
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0002", "difficulty_level_0003", "true", "false");
        PersistenceManager.Instance.FastBattle = isInAHurry;
        var (heard, steps) = (new List<string>(), new List<string>());
        while (!LevelManager.Instance.getLevel("level_0008")!.Played)
        {
            game.RunUntil(static () => !ScreenManager.Instance.exists("ScenarioLoader") && !ScreenManager.Instance.exists("ScenarioUnloader"));
            steps.Add($"{GoOn(game, heard)} in {string.Join(' ', game.Places().Select(static place => place.Name))}");
            game.Run(0.3);
            if (steps.Count > 2000) Assert.Fail(string.Join('\n', steps.TakeLast(Last)));
        }
        Assert.Equal(["0000_0001_01", "0000_0004_01", "0000_0006_01", "0000_0008_01"], heard);
        // A talk may come while the finger is still on the button, so that it has to be pressed again.
        var (begun, isPressed) = (0, false);
        foreach (var step in steps)
        {
            if (step.StartsWith("starts", StringComparison.Ordinal)) isPressed = true;
            if (!isPressed || !step.StartsWith("wins", StringComparison.Ordinal)) continue;
            (begun, isPressed) = (begun + 1, false);
        }
        Assert.Equal(isInAHurry ? 1 : 7, begun);
    }

    /// <summary>Whoever has won the others hears nothing of them any more.</summary>
    [Fact]
    public void The_story_ends_after_its_last_battle()
    {
        using var game = new PlayedGame(newPlayer: static account =>
        {
            account["pve"]!["dungeonsDifficultyLevels"] = new JsonArray([.. Enumerable.Range(0, 39)
                .Select(static level => (JsonNode)$"difficulty_level_{level / 8 * 300 + level % 8 * 3:D4}")]);
            account["tutorial"] = new JsonObject { ["groups"] = new JsonArray([.. LaterLessons.Select(static lesson => (JsonNode)lesson)]) };
        });
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0004");
        // A player's own way closes the map, which would take the touches of the trunk.
        ScreenManager.Instance.close("Map");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0408", "difficulty_level_1221", "true", "false");
        var heard = new List<string>();
        for (var step = 0; step < 400 && !heard.Contains("0004_0408_02"); step++)
        {
            GoOn(game, heard);
            game.Run(0.3);
        }
        Assert.Equal(["0004_0408_01", "0004_0408_02"], heard);
    }

    /// <summary>Wins each battle and takes the next one.</summary>
    private static string GoOn(PlayedGame game, List<string> heard)
    {
        const string Story = "TID_CONV_LORE_";
        if (TutorialDialog.Open.Exists(out var talk))
        {
            if (talk.getConversation().GetSentence()?.Text is { } line && line.StartsWith(Story, StringComparison.Ordinal)) heard.Add(line[Story.Length..]);
            talk.OnSkip();
            game.RunUntil(static () => !TutorialDialog.Open.Exists());
            return "listens";
        }
        // Beginners would fall before their first turn.
        Scene.Current?.Units(enemies: false).ForEach(static friend => friend.TotalLife = 1e6f);
        if (Scene.Current is { IsAllysTurn: true } or { IsAvatarsTurn: true })
        {
            Scene.Current.Units(enemies: true).ForEach(static enemy => enemy.setLife(0));
            return "wins";
        }
        if (Scene.Current is { CurrentState: Scene.eGameState.E_WON_AND_WAIT_INTERACTION } won && won.mGOObject.Exists(out var trunk) && trunk.Owner.ActiveSelf)
        {
            game.TapOnStage(trunk.Owner);
            return "opens the trunk";
        }
        if (ScreenManager.Instance.ask(static (ScreenCharacterSelection team) => team.CountSelected == 0 ? team.getFirstSelectableGO() : null)
            .Exists(out var friend))
        {
            game.Tap(friend);
            return "chooses a friend";
        }
        var button = ((string[])["ButtonCollect", "Start", "ButtonContinue", "ButtonYes", "ButtonNext", "ButtonPlay"]).Select(game.Find)
            .FirstOrDefault(static button => button.Exists() && PlayedGame.CanReach(button));
        if (!button.Exists()) return "waits";
        game.Tap(button);
        return button.Name == "Start" ? "starts" : "goes on";
    }

    [Fact]
    public void The_first_glyph_comes_with_the_lesson_about_it()
    {
        var almost = (int)PlayedGame.Rows<TAvatarProgressionNode>().First(static row => row.Level == 8).XPNeeded;
        using var game = new PlayedGame(lessons: true, newPlayer: account =>
        {
            (account["profile"]!["level"], account["profile"]!["xp"]) = (7, almost);
            account["tutorial"] = new JsonObject
            {
                ["groups"] = new JsonArray("tuto_town", "triggered_tuto_school", "triggered_tuto_errands", "triggered_tuto_cellar", "triggered_tuto_arena")
            };
        });
        game.LogIn();
        AvatarManager.Instance.incXP(TrackingStatesManager.eWhere.Level_Up, 1, static () => { });
        Follow(game, static () => lessons.IsGroupComplete("triggered_tuto_glyph_talk"));
        game.Settle();
        Assert.Equal("rune_01_1_1", Assert.Single(RuneManager.Instance.Obtained.Values).Sku);

        // Words alone don't show how it is worn.
        game.Restart();
        Follow(game, static () => CreatureManager.Instance.Obtained.getCreatureWithRune().Length > 0, stays: true);
    }

    /// <summary>Up to the first ring.</summary>
    private static void HearOut(PlayedGame game)
    {
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialDialog.Open!.OnSkip();
        game.RunUntil(() => game.Find("ButtonContinue").Exists());
        game.Run(0.5);
        game.Write("Name", "Bilberry");
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialDialog.Open!.OnSkip();
        game.RunUntil(static () => lessons.GetCurrentHighlight().Exists());
        game.RunUntil(() => game.Text("Name") == "Bilberry");
    }

    private static void Follow(PlayedGame game, Func<bool> isDone, bool stays = false, Action<string>? tried = null)
    {
        var (steps, played) = (new List<string>(), 0.0);
        while (!isDone())
        {
            // Only what the player waits for counts, not how fast this machine loads.
            game.RunUntil(() => !ScreenManager.Instance.exists("ScenarioLoader") && !ScreenManager.Instance.exists("ScenarioUnloader")
                && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true } and not ScreenLogin);
            LookAround(game);
            var before = World.Current.Clock.RealTime;
            steps.Add($"{played:0}: {Step(game, stays)} in {string.Join(' ', game.Places().Select(static place => place.Name))}");
            game.Run(0.3);
            tried?.Invoke(steps[^1][steps[^1].IndexOf(' ')..]);
            played += World.Current.Clock.RealTime - before;
            // A way that is still closed: he tries another one.
            if (steps.Count > MostRings
                && steps[^MostRings..].All(static step => step.EndsWith("taps a ring in ScreenCityBuilding(Clone)", StringComparison.Ordinal)))
                game.Tap("BattleButton");
            if (played > Longest)
                Assert.Fail(string.Join('\n',
                    steps.TakeLast(Last).Concat(LaterLessons.Where(static lesson => !lessons.IsGroupComplete(lesson))).Concat(game.Messages)));
        }
    }

    /// <summary>For a while, before he hears of the next thing.</summary>
    private static void LookAround(PlayedGame game)
    {
        if (!lessons.IsReadyForNews && !lessons.IsAnyTutorialRunning()) game.Skip(TimeSpan.FromSeconds(90));
    }

    private static string Step(PlayedGame game, bool stays = false)
    {
        if (TutorialDialog.Open.Exists(out var dialog))
        {
            if (!dialog.isDone && dialog.Owner.FindBelow("ButtonSkip").Exists(out var next) && PlayedGame.CanReach(next)) game.Tap(next);
            return "listens";
        }
        if (lessons.GetCurrentHighlight().Exists(out var ring) && ring.Name.StartsWith("TutorialPointerCircles", StringComparison.Ordinal)
            && UIUtils.getAlpha(ring) > 0)
        {
            game.Tap(new Vector2(ring.Node.Position.X, ring.Node.Position.Y));
            return "taps a ring";
        }
        if (Scene.Current is { IsAllysTurn: true } battle)
        {
            battle.Tap(battle.Units(enemies: true).First(static unit => !unit.IsDead));
            return "attacks";
        }
        if (lessons.IsMainTutorialComplete())
        {
            if (!stays && game.Places().First().Get<UIBase>() is not ScreenCityBuilding) game.Press(Key.Back);
        }
        else if (ScreenManager.Instance.IAmIn("Gatcha")
            && ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.Owner.GetBelow<ScreenGatchaCreatureHolder>()!.IsIdle))
        {
            // There may be other stones, but one is enough for him.
            if (CreatureManager.Instance.CountObtained > FirstFriends) game.Press(Key.Back);
            // The server was too slow, and the stone went back to sleep.
            else if (game.Find("ButtonOpen").Exists(out var knock)) game.Tap(knock);
        }
        else if (game.Find("ButtonCollect").Exists(out var button) || game.Find("ButtonContinue").Exists(out button)) game.Tap(button);
        return ScreenManager.Instance.IAmIn("Gatcha") && game.Find("ScreenGatchaItemHolder(Clone)").Exists(out var holder)
            ? $"waits for {holder.Get<ScreenGatchaCreatureHolder>()!.State}"
            : "waits";
    }
}
