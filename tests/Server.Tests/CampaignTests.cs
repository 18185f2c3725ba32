using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;
using static Stonewake.Game.Rewards.TSingleReward;

namespace Stonewake.Server.Tests;

public sealed class CampaignTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-altered-");

    private static LevelManager Campaign => LevelManager.Instance;

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>For as long as the lessons want it, client and server put the same easier level in the place of another.</summary>
    [Fact]
    public void Lessons_can_make_a_level_easier()
    {
        var content = Altered("wavesDefinitions.xml", "</Definitions>",
            """
              <Definition sku="easier_1" difficultyLevel="easier" incLifeAfterFinish="0" numEnemies="1" enemies="sku:creature_0200,level:1,rank:1"/>
            </Definitions>
            """);
        File.WriteAllText(Path.Combine(content.Root, "Content", "tutorialDifficultyLevelsDefinitions.xml"),
            """
            <Definitions>
              <Definition sku="easier" dlReplacement="difficulty_level_0000" allies="1" overridePrice="energy:1" rewards="victory[sc:7]"/>
            </Definitions>
            """);
        using var game = new PlayedGame(assets: content);
        game.LogIn();
        Assert.Equal((2, 2), (Campaign.getDifficultyLevel("difficulty_level_0000")!.Allies, Campaign.getWaves("difficulty_level_0000").Count()));
        Game.Tutorial.TutorialManager.Instance.AreTutorialDungeonsEnabled = true;
        Assert.Equal((1, "easier_1"),
            (Campaign.getDifficultyLevel("difficulty_level_0000")!.Allies, Campaign.getWaves("difficulty_level_0000").Single().Sku));
        var energy = PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY);
        Assert.True(RandomPlayTests.Fight("difficulty_level_0000", won: true));
        game.Settle();
        Assert.Equal(energy - 1, PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY));
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }

    /// <summary>An update has put a level into the middle of the first region.</summary>
    [Fact]
    public void A_new_level_closes_nothing_behind_it_for_who_has_passed()
    {
        using var game = new PlayedGame(newPlayer: static account => account["pve"] = new JsonObject
        {
            ["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels().Where(static (_, place) => place != 3)]),
        });
        game.LogIn();
        string[] behind = ["difficulty_level_0300", "difficulty_level_0001"];
        foreach (var sku in behind)
        {
            Assert.True(Campaign.levelIsEnabled(Campaign.getLevelWithDifficultyLevel(sku)!, Campaign.DifficultyOf(sku)));
            Assert.True(RandomPlayTests.Fight(sku, won: true));
        }
        Assert.True(Campaign.getRegion("region_0001")!.CanBePlayed);
        game.Restart();
        Assert.All(behind, static sku => Assert.True(Campaign.getPlayed(sku)));
    }

    /// <summary>Not every level has all difficulties.</summary>
    [Fact]
    public void A_difficulty_that_the_last_level_does_not_have_stays_open()
    {
        using var game = new PlayedGame(assets: Altered("levelsDefinitions.xml", " hardLevel=\"difficulty_level_0023\"", ""));
        game.LogIn();
        Campaign.unlock("difficulty_level_0020");
        Assert.Equal("difficulty_level_0020", Campaign.getRegion("region_0000")!.getLastUnlocked(eDifficultyLevel.E_HARD));
    }

    /// <summary>Nobody stands before a choice of no creatures.</summary>
    [Fact]
    public void A_level_without_room_for_a_team_says_that_it_cannot_be_played()
    {
        using var game = new PlayedGame(assets: Altered("difficultyLevelsDefinitions.xml", "allies=\"2\"", "allies=\"0\""));
        game.LogIn();
        game.Tap("BattleButton");
        game.Tap(game.Find("RegionPuddingMoor")!.FindBelow("Island")!);
        game.Tap("ButtonPlay");
        Assert.True(PopupManager.Instance.exists("DialogSystemMessage"));
        Assert.False(ScreenManager.Instance.exists("CharacterSelection"));
    }

    private AssetFolder Altered(string table, string old, string altered) => PlayedGame.Altered(folder.FullName, table, old, altered);

    [Fact]
    public void From_the_town_a_player_finds_the_first_level_and_chooses_his_team()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Tap("BattleButton");
        game.Tap(game.Find("RegionPuddingMoor")!.FindBelow("Island")!);
        Assert.Equal("The Sneezing Boulder", game.Text("LevelName"));
        game.Tap("ButtonPlay");
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => choice.ScrollList is { Loaded: true, Count: 3 });
        game.Run(1);

        // There are places for two; who is in the team already leaves it again.
        for (var i = 0; i < 3; i++) game.Tap(choice.ScrollList!.getAt(i)!);
        Assert.Equal(2, choice.CountSelected);
        game.Tap(choice.ScrollList!.getAt(0)!);
        Assert.Equal(1, choice.CountSelected);

        // Whoever taps twice pays once.
        var start = game.Find("Start")!.Get<Engine.Ui.PushButton>()!;
        game.Tap("Start");
        Assert.False(start.Exists() && start.Interactable);
        game.Settle();
        Assert.Equal(40, PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY));
    }

    /// <summary>Easy first through all regions, then the harder ones. Each victory opens what comes next, and only that.</summary>
    [Fact]
    public void All_difficulty_levels_can_be_won_in_order()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["energy"] = 100_000);
        game.LogIn();
        var won = 0;
        foreach (var difficulty in Enum.GetValues<eDifficultyLevel>())
            foreach (var region in Campaign.InGameRegions)
            {
                Assert.True(region.CanBePlayed, region.Sku);
                foreach (var level in region.Levels)
                {
                    var sku = level.difficultyLevel(difficulty);
                    Assert.Equal((true, false, sku), (Campaign.levelIsEnabled(level, difficulty), Campaign.getPlayed(sku), region.getLastUnlocked(difficulty)));
                    if (Campaign.getLevel(level.NextLevel) is { } next) Assert.False(Campaign.levelIsEnabled(next, difficulty));
                    Assert.True(RandomPlayTests.Fight(sku, won: true));
                    won++;
                }
                game.Settle();
            }
        Assert.NotEqual(0, won);
        Assert.Equal(won, Campaign.InGameRegions.Sum(static region => region.CountStars));
        Assert.DoesNotContain(game.Messages, static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }

    [Fact]
    public void A_shortcut_takes_slips_and_pep_and_brings_the_loot()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000,difficulty_level_0003,noOpenTickets");
        var level = Campaign.getDifficultyLevel("difficulty_level_0003")!;
        var (slips, pep, clinks) = (Held(Currency.eType.E_TICKETS), Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_SOFT));
        var left = LimitationsManager.Instance.getTickets(eDifficultyLevel.E_EASY);
        var loot = Loot();
        game.Tap("ButtonInstant");
        PopupManager.Instance.get("Tickets")!.FindBelow("Slider")!.Get<Engine.Ui.ValueSlider>()!.Value = 3;
        var place = ((Engine.Objects.RectNode)game.Find("ButtonOk")!.Node).WorldRect.Center;
        game.Tap(place);
        game.RunUntil(static () => PopupManager.Instance.exists("TicketsReward"));
        // Whoever presses on has not seen it yet.
        game.Tap(place);
        Assert.True(PopupManager.Instance.exists("TicketsReward"));
        game.Run(1);
        game.Tap("ButtonCollect");
        Assert.True(ScreenManager.Instance.IAmIn("MapDetail"));
        Assert.Equal((slips - 3, pep - 3 * Amount(level.Price, eRewardType.energy), clinks + 3 * Amount(level.RewardsInstant, eRewardType.sc), left - 3),
            (Held(Currency.eType.E_TICKETS), Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_SOFT),
                LimitationsManager.Instance.getTickets(eDifficultyLevel.E_EASY)));
        Assert.InRange(Loot() - loot, 3, 6);
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }

    /// <summary>The question may stand there until the next day.</summary>
    [Fact]
    public void Nobody_pays_for_shortcuts_that_are_open_again()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Settle();
        var limits = LimitationsManager.Instance;
        limits.addTickets(eDifficultyLevel.E_EASY, limits.getTickets(eDifficultyLevel.E_EASY));
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000,difficulty_level_0003,noOpenTickets");
        game.Tap("ButtonInstant");
        var marbles = Held(Currency.eType.E_HARD);
        game.Tap("ButtonResetTimer");
        game.Pass(TimeSpan.FromHours(25));
        game.Tap("ButtonContinue");
        game.Settle();
        Assert.Equal(marbles, Held(Currency.eType.E_HARD));
    }

    private static int Amount(string formula, eRewardType type) => RewardsParser.maxAmountByRewardType(formula, type);

    /// <summary>Of all the kinds of glyph that lie there each battle brings one or two.</summary>
    [Fact]
    public void A_shortcut_to_many_kinds_of_glyph_needs_only_a_little_room()
    {
        using var game = new PlayedGame(newPlayer: static account =>
        {
            foreach (var (good, amount) in new[] { ("level", 20), ("energy", 45), ("instantTicket", 6) }) account["profile"]![good] = amount;
            account["pve"] = new JsonObject
            {
                ["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels(regions: 4)])
            };
        });
        game.LogIn();
        for (var i = RuneManager.Instance.countNotEngraved; i < LimitationsManager.Instance.SoftRunesInventory - 1; i++)
            RuneManager.Instance.addRune($"found {i}", "rune_01_1_1", null, isNew: false);
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0003,difficulty_level_0900,noOpenTickets");
        game.Tap("ButtonInstant");
        game.RunUntil(static () => PopupManager.Instance.exists("Tickets"));
    }

    /// <summary>A new level fills the Pep, after the shortcut has taken its part. It takes more than the experience that the table names.</summary>
    [Theory]
    [InlineData(155)]
    [InlineData(160)]
    public void A_shortcut_that_brings_a_level_leaves_all_pep(int experience)
    {
        using var game = new PlayedGame(newPlayer: account =>
        {
            foreach (var (good, amount) in new[] { ("level", 5), ("xp", experience), ("energy", 45), ("instantTicket", 6) }) account["profile"]![good] = amount;
            account["pve"] = new JsonObject
            {
                ["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels()])
            };
        });
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000,difficulty_level_0021,noOpenTickets");
        game.Tap("ButtonInstant");
        game.Tap("ButtonOk");
        game.RunUntil(static () => PopupManager.Instance.exists("TicketsReward"));
        Assert.Equal((6, 52, 5), (AvatarManager.Instance.Level, Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_TICKETS)));
        game.Restart();
        Assert.Equal((6, 52, 5), (AvatarManager.Instance.Level, Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_TICKETS)));
    }

    /// <summary>Of each of the four things of which a battle there brings one.</summary>
    private static double Loot() =>
        new[] { eRewardType.smallFireEvolutionItem, eRewardType.smallEarthEvolutionItem, eRewardType.smallPotion, eRewardType.smallGatchaStonePart }
            .Sum(static good => TSingleReward.createReward(good, 1)!.CurrentAmount);

    private static double Held(Currency.eType currency) => PlayerProfile.Instance.getCurrency(currency);
}
