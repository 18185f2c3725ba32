using Stonewake.Engine.Ui;

namespace Stonewake.Server.Tests;

public sealed class DungeonTests
{
    private static SpecialDungeonManager Dungeons => SpecialDungeonManager.Instance;

    /// <summary>A Wednesday: of the four kettles only one is hot.</summary>
    [Fact]
    public void From_the_map_a_player_finds_an_open_dungeon_and_chooses_his_team()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Tap(game.Find("IslandSD")!.FindBelow("Plate")!);
        game.Tap("GroupElementalTower");
        Assert.Equal(("Gust Kettle", "Lukewarm"), (game.Text("Title"), game.Text("LevelName")));

        // A cold one stays closed, and a level that is not reached can only be looked at.
        game.Tap("Buttonfire");
        Assert.Equal("Gust Kettle", game.Text("Title"));
        game.Tap(game.Find("ButtonLevel_1")!.FindBelow("MapDetailButtonMedium(Clone)")!);
        Assert.Equal(("Warm", false), (game.Text("LevelName"), game.Find("ButtonPlay").Exists()));
        game.Tap(game.Find("ButtonLevel_0")!.FindBelow("MapDetailButtonMedium(Clone)")!);
        game.Tap("ButtonPlay");
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        Assert.Equal("sd_level_0016", ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.LevelSku);
        ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.BackCallback!();
        game.RunUntil(static () => ScreenManager.Instance.IAmIn("MapSDDetailElementalTower"));
    }

    [Fact]
    public void Enemies_on_the_stair_can_be_looked_at()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Tap(game.Find("IslandSD")!.FindBelow("Island")!);
        game.Tap("GroupInfiniteTower");
        game.RunUntil(() => game.Find("CreatureCircularCards").Exists());
        game.Run(1);
        var enemy = game.Find("CreatureCircularCards")!.GetAllBelow<ListCreatureCircularCard>().First();
        game.Tap(enemy.Owner);
        game.RunUntil(static () => PopupManager.Instance.exists("CharacterDetail"));
        Assert.Equal(TranslationsManager.Instance.get(enemy.CreatureData!.NameTID), game.Text("CreatureName"));
        game.Press(Engine.Input.Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_SD_MAP_DETAIL && !PopupManager.Instance.PopupsOpen);
    }

    /// <summary>What the dreams bring is spent behind their last tab.</summary>
    [Fact]
    public void A_badge_bought_for_essence_leads_back_to_the_dreams()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Tap(game.Find("IslandSD")!.FindBelow("Island")!);
        game.Tap("GroupHeroicDungeon");
        game.Tap("ButtonShop");
        game.RunUntil(() => game.Find("ScreenShopItemHeroic(Clone)").Exists());
        game.Run(1);
        var (essence, badges) = (PlayerProfile.Instance.getCurrency(Currency.eType.E_ESSENCE), PlayerProfile.Instance.getCurrency(Currency.eType.E_HEROIC_HP));
        game.Tap("ScreenShopItemHeroic(Clone)");
        Assert.Equal("5 times a week", game.Text("TimeLimitation"));
        game.Tap("ButtonBuy");
        game.RunUntil(static () => PopupManager.Instance.exists("HeroicShopSingleLoot"));
        game.Run(1);
        game.Press(Engine.Input.Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_SD_MAP_DETAIL && !PopupManager.Instance.PopupsOpen);
        Assert.Equal((essence - ShopManager.Instance.get("shop_dream_breath")!.Price, badges + 1),
            (PlayerProfile.Instance.getCurrency(Currency.eType.E_ESSENCE), PlayerProfile.Instance.getCurrency(Currency.eType.E_HEROIC_HP)));

        // A dream is one tap away, and nothing of the shelf stays over it.
        game.Tap(game.Find("ButtonGroup")!.Node.Children[0].Owner);
        Assert.True(game.Find("ButtonPlay").Exists() && !game.Find("HeroicShop").Exists());
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }

    /// <summary>In a week everything is open once. Client and server agree about what is won and what that brings.</summary>
    [Fact]
    public void All_levels_can_be_won_in_order_on_their_days()
    {
        using var game = new PlayedGame(newPlayer: static account =>
        {
            account["profile"]!["energy"] = 100_000;
            account["exclusiveTickets"] = new JsonObject { ["value"] = 100 };
        });
        game.LogIn();
        var won = new HashSet<string>();
        for (var day = 0; day < 7; day++)
        {
            foreach (var region in Dungeons.InGameRegions.Where(static region => region.IsUnlocked
                && region.PrefabDetail is not ("MapSDDetailInfiniteTower" or "MapSDDetailExclusiveDungeon")).ToArray())
            {
                foreach (var level in region.Levels.Where(static level => !level.Played).ToArray())
                {
                    Assert.Equal((level, true), (Dungeons.getLastUnlocked(region), Dungeons.levelIsEnabled(level)));
                    if (Dungeons.getLevel(level.NextLevel) is { } next) Assert.False(Dungeons.levelIsEnabled(next));
                    Assert.True(RandomPlayTests.Fight(level.DifficultyLevels[0], won: true));
                    won.Add(level.Sku);
                    foreach (var prize in RewardsManager.Instance.getRewardsList(level.DifficultyLevels[0]).ToArray())
                    {
                        // Who was out of luck gets it the next time.
                        ManagerGameFlow.getThis().addActionDungeonSpecialRewards(level.DifficultyLevels[0], prize.Sku, new());
                        var found = RewardsManager.Instance.collect(prize);
                        ManagerGameFlow.getThis().addActionDungeonSpecialRewards(level.DifficultyLevels[0], prize.Sku, found);
                        foreach (var reward in found.Rewards)
                            MissionsManager.Instance.obtainCurrencyDungeon(level.DifficultyLevels[0], reward.CurrencyName, reward.Amount);
                    }
                    // What is won once a day or a week is closed then.
                    Assert.Equal(!region.IsWonOnce, Dungeons.levelIsEnabled(level));
                }
                game.Settle();
            }
            Assert.DoesNotContain(game.Messages,
                static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
            var (before, places, footprints) = (Holdings.Now(), Dungeons.DifficultyLevelsCompleted.Order().ToArray(), Footprints());
            if (day == 0) Assert.True(footprints.Sum() > 0);
            game.Restart();
            Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
            Assert.Equal(places, Dungeons.DifficultyLevelsCompleted.Order());
            Assert.Equal(footprints, Footprints());
            game.Pass(TimeSpan.FromDays(1));
            game.Restart();
        }
        // The curtain and the stair have other ways in, and the fairs other months.
        Assert.Equal(Dungeons.Levels.Count() - 3 - 10 - 24, won.Count);

        static double[] Footprints() => [.. Dungeons.Levels.SelectMany(static level => RewardsManager.Instance.getCreatureParts(level.DifficultyLevels[0]))
            .Select(static part => (double)part.Amount)];
    }

    /// <summary>Nobody fights for nothing where a day, a week or a month has ended meanwhile. 31 January 2027 ends all three.</summary>
    [Theory]
    [InlineData("special_dungeon_region_0003", "TID_SPECIAL_DUNGEON_CLOSED")]
    [InlineData("special_dungeon_region_0007", "TID_SPECIAL_DUNGEON_RENEWED")]
    [InlineData("special_dungeon_region_0016", "TID_SPECIAL_DUNGEON_RENEWED")]
    public void Who_chooses_his_team_over_midnight_learns_that_the_place_has_changed(string sku, string message)
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 1, 31, 23, 30, 0, DateTimeKind.Utc));
        game.LogIn();
        var levels = Dungeons.getRegion(sku)!.Levels.Take(2).ToArray();
        Assert.True(RandomPlayTests.Fight(levels[0].DifficultyLevels[0], won: true));
        game.Settle();
        ManagerGameFlow.getThis().executeShortcut("battle:" + levels[1].Sku);
        game.RunUntil(() => game.Text("LevelName").StartsWith(TranslationsManager.Instance.get(levels[1].Name), StringComparison.Ordinal)
            && game.Find("ButtonPlay").Exists());
        game.Run(1);
        game.Tap("ButtonPlay");
        game.RunUntil(static () => ScreenManager.Instance.get("CharacterSelection").Exists(out var open)
            && open.Get<ScreenCharacterSelection>()!.ScrollList is { Loaded: true });
        game.Run(1);
        game.Tap(ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.getFirstSelectableGO()!);
        var energy = PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY);
        game.Pass(TimeSpan.FromHours(1));
        game.Tap("Start");
        Assert.Equal(TranslationsManager.Instance.get(message), game.Text("Body"));
        game.Tap("ButtonOk");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_SD_MAP_DETAIL);
        game.Run(1);
        Assert.True(PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY) >= energy);
        // What is open now is offered at once.
        Assert.True(game.Find("ButtonPlay").Exists());
    }

    /// <summary>Yesterday's kettle has gone cold; tower and dream begin anew.</summary>
    [Theory]
    [InlineData("special_dungeon_region_0003", "TID_SPECIAL_DUNGEON_CLOSED")]
    [InlineData("special_dungeon_region_0007", "TID_SPECIAL_DUNGEON_RENEWED")]
    [InlineData("special_dungeon_region_0016", "TID_SPECIAL_DUNGEON_RENEWED")]
    public void Who_looks_at_a_dungeon_when_its_time_ends_is_told(string sku, string message)
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 1, 31, 23, 30, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP_DETAIL, sku, Dungeons.getRegion(sku)!.PrefabDetail);
        game.Pass(TimeSpan.FromHours(1));
        Assert.Equal(TranslationsManager.Instance.get(message), game.Text("Body"));
        game.Tap("ButtonOk");
        game.Run(1);
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.True(game.Find("ButtonPlay").Exists());
    }

    /// <summary>What he looks at hasn't changed, and the dreams' shop is open even when a week ends.</summary>
    [Fact]
    public void Midnight_leaves_the_player_where_he_is()
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 3, 13, 23, 50, 0, DateTimeKind.Utc));
        game.LogIn();
        var dream = Dungeons.getRegion("special_dungeon_region_0016")!;
        LevelManager.Instance.setPlayed(dream.Levels.First().DifficultyLevels[0], true);
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP_DETAIL, dream.Sku, dream.PrefabDetail);
        game.Tap(game.Find("ButtonLevel_0")!.Node.Children[0].Owner);
        game.Pass(TimeSpan.FromMinutes(20));
        Assert.Equal(TranslationsManager.Instance.get(dream.Levels.First().Name), game.Text("LevelName"));
        game.Tap("ButtonShop");
        game.Pass(TimeSpan.FromDays(1));
        Assert.True(game.Find("HeroicShop").Exists());
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    /// <summary>Its button begins the game again: whoever read another one would play on without a session.</summary>
    [Fact]
    public void The_end_of_a_session_outlasts_midnight_before_a_dungeon()
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 1, 31, 23, 30, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP_DETAIL, "special_dungeon_region_0003", Dungeons.getRegion("special_dungeon_region_0003")!.PrefabDetail);
        PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_SESSION_EXPIRED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        game.Run(1);
        var ended = game.Text("Body");
        game.Pass(TimeSpan.FromHours(1));
        Assert.Equal(ended, game.Text("Body"));
    }

    [Fact]
    public void The_map_of_other_places_follows_the_day()
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 3, 10, 23, 55, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        var evening = Names();
        game.Pass(TimeSpan.FromMinutes(10));
        var morning = Names();
        Assert.NotEqual(evening, morning);
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_SD_MAP);
        Assert.Equal(Names(), morning);

        static string[] Names() => [.. ScreenManager.Instance.get("MapSD")!.GetAllBelow<ScreenMapSDLevel>(inactive: false)
            .Select(static place => place.Owner.FindBelow("TextName")!.Get<TextView>()!.Text)];
    }

    /// <summary>Before the server tells how the board looks now.</summary>
    [Fact]
    public void Who_climbs_on_passes_others_on_the_board_at_once()
    {
        using var game = new PlayedGame();
        game.LogIn();
        var stair = TowerOfEternityManager.Instance;
        var others = stair.Leaderboard.Select(static player => player.Level).ToArray();
        for (var steps = 1; steps <= others[^3] + 1; steps++)
        {
            stair.incLevel();
            Assert.Equal((steps, others.Length), (stair.Me!.Level, stair.Leaderboard.Count));
            if (steps <= others[^1]) continue;
            Assert.Equal(others.Count(level => level >= steps) + 1, stair.Me.Position);
            Assert.Equal([stair.Me], stair.Leaderboard.Where(player => player.Position == stair.Me.Position));
        }
    }

    /// <summary>Two more than content has written.</summary>
    [Fact]
    public void Twelve_steps_of_the_stair_are_climbed_and_stay_so()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["energy"] = 1000);
        game.LogIn();
        var first = TowerOfEternityManager.Instance.Levels[0];
        for (var step = 1; step <= 12; step++)
        {
            var stair = TowerOfEternityManager.Instance;
            Assert.Equal((step, step), (stair.Current, stair.getStep(stair.CurrentLevel!.Sku)));
            Assert.True(RandomPlayTests.Fight(stair.CurrentLevel.DifficultyLevels[0], won: true));
            game.Settle();
        }
        var (before, seen) = (Holdings.Now(), TowerOfEternityManager.Instance.Levels.ToArray());
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
        Assert.Equal((13, 12), (TowerOfEternityManager.Instance.Current, TowerOfEternityManager.Instance.Me!.Level));
        Assert.Equal([11, 12, 13, 14, 15], TowerOfEternityManager.Instance.Levels.Select(static step => step.Level));
        Assert.Equal(seen, TowerOfEternityManager.Instance.Levels);
        Assert.NotEqual(first.Enemies, seen[2].Enemies);
        Assert.DoesNotContain(game.Messages, static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
    }

    /// <summary>Before the server sends a newer one.</summary>
    [Fact]
    public void A_board_that_is_known_shows_the_new_time_of_the_player()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["energy"] = 1000);
        game.LogIn();
        var tower = Dungeons.InGameRegions.First(static region => Dungeons.isToT(region.Levels.First().DifficultyLevels[0]));
        var level = tower.Levels.First();
        Assert.DoesNotContain(Ask().Users, LeaderboardsManager.IsMe);
        LeaderboardsManager.Instance.updateMe(tower, level, 5_999);
        Assert.Equal((5, true), (Ask().Users[0].Score, LeaderboardsManager.IsMe(Ask().Users[0])));

        LeaderboardsManager.TLeaderboard Ask()
        {
            LeaderboardsManager.TLeaderboard? found = null;
            LeaderboardsManager.Instance.getTOTByLevel(LeaderboardsManager.eLeaderboardType.E_GENERAL, level.Sku, board => found = board, static _ => { });
            game.RunUntil(() => found is not null);
            return found!;
        }
    }
}
