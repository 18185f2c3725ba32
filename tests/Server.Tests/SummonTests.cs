using System.Text.Json.Nodes;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Summoning;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using Sleeping = Stonewake.Rules.Summoning.CreatureHolder;

namespace Stonewake.Server.Tests;

public sealed class SummonTests
{
    private static int Creatures => CreatureManager.Instance.Obtained.items().Count();

    [Fact]
    public void A_stone_whose_week_is_over_stays_closed_until_it_is_known_who_sleeps_in_it_now()
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2027, 3, 14, 23, 59, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Settle();
        var weekly = ExclusiveStonesManager.Instance.Skus.First(static sku => ExclusiveStonesManager.Instance.getDropTypeForStone(sku) == IDrop.eDropType.E_WEEKLY);
        string Sleeper() => ExclusiveStonesManager.Instance.getNextCreatureSkuAsReward(weekly);
        Assert.NotEmpty(Sleeper());
        game.Go(E_GATCHA);
        game.Tap("ButtonJoker");
        game.Run(0.5);
        string[] Guests() => [.. game.Find("Guests")!.GetAllBelow<ListCreatureCircularCard>().Select(static card => card.Id)];
        var before = Guests();
        game.Skip(TimeSpan.FromMinutes(2));
        game.RunFrame();
        Assert.Empty(Sleeper());
        game.RunUntil(() => Sleeper().Length > 0);
        // Whoever looks at them sees the new ones.
        Assert.Equal(3, Guests().Except(before).Count());
    }

    [Fact]
    public void Everything_at_the_ring_can_be_woken_and_both_sides_agree_on_what_was_in_it()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GATCHA);
        var opened = 0;
        foreach (var tab in (string[])["ButtonElemental", "ButtonTreasures", "ButtonJoker", "ButtonStones"])
        {
            game.Tap(tab);
            game.Run(0.5);
            var goods = Ring().Owner.GetAllBelow<ScreenGatchaListItem>().Count;
            for (var i = 0; i < goods; i++)
            {
                Ring().selectItem(i);
                game.Run(0.1);
                if (!game.Find("ButtonOpen").Exists(out var knock) || !knock.ActiveSelf) continue;
                Wake(game);
                opened++;
            }
        }
        Assert.InRange(opened, 30, 100);
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        Assert.Equal("", Holdings.Differences(before, Holdings.Now()));
    }

    [Fact]
    public void What_the_player_has_is_opened_before_the_free_one_and_the_button_says_which_it_is()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["gatchas"] = new JsonObject { ["gatcha_stone_small"] = 1 });
        game.LogIn();
        game.Go(E_GATCHA, "toStones");
        game.Run(1);
        Assert.Equal("Knock", game.Text("OpenText"));
        Wake(game);
        Assert.Equal((0, true, "Free"), (GatchaManager.Instance.countObtainedStone("gatcha_stone_small", false),
            FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_STONE), game.Text("OpenText")));
        Wake(game);
        Assert.Equal(TranslationsManager.Instance.get("TID_OPEN_SOULSTONE_GATCHA_TITLE_FIND"), game.Text("PanelTitle"));
    }

    /// <summary>Also of those that the player has, and of the one that is free.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Every_trunk_in_the_list_shows_which_keys_open_it(bool rich)
    {
        using var game = new PlayedGame(rich);
        game.LogIn();
        game.Go(E_GATCHA, "toChest");
        game.Run(0.5);
        Assert.Equal(["l1", "l2", "l3", "dark"], Ring().Owner.GetAllBelow<ScreenGatchaListItem>()
            .Select(static trunk => trunk.Owner.FindBelow("ObjectPriceKeys")!.GetAllBelow<ImageView>(inactive: false).Single().Sprite)
            .Select(static key => Array.Find(["l1", "l2", "l3", "dark"], name => key == World.Current.Assets.Load<Sprite>("UI/Assets/Currencies/chest-key-" + name))));
    }

    /// <summary>At any moment: either the stone is still there, or somebody has come out of it.</summary>
    [Theory, InlineData(0.2), InlineData(0.7), InlineData(1.5), InlineData(5)]
    public void A_summons_that_is_left_in_the_middle_loses_nothing(double seconds)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GATCHA, "toElemental");
        var stone = GatchaManager.Instance.getStoneSku(GatchaManager.eRewardSize.E_FIRE);
        var before = GatchaManager.Instance.countObtainedStone(stone, false) + Creatures;
        game.Tap("ButtonOpen");
        game.Run(seconds);
        game.StartClient();
        game.LogIn();
        Assert.Equal(before, GatchaManager.Instance.countObtainedStone(stone, false) + Creatures);
    }

    [Fact]
    public void A_summons_that_costs_too_much_is_asked_about_before_anything_happens()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["hc"] = 3);
        game.LogIn();
        game.Go(E_GATCHA, GatchaManager.Instance.getStoneSku(GatchaManager.eRewardSize.E_MEDIUM));
        game.Run(1);
        var before = Creatures;
        game.Tap("ButtonBuy");
        game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmGoToShop"));
        game.Press(Key.Back);
        game.Run(1);
        Assert.Equal((before, 3), (Creatures, (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD)));
        Assert.True(game.Find("ButtonBuy")!.ActiveSelf);
    }

    [Fact]
    public void A_stone_can_cost_what_only_other_content_asks_for()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var game = new PlayedGame(assets: PlayedGame.Altered(folder, "gatchaCreatureDefinitions.xml", "priceHC=\"75\"", "priceBP=\"5\""),
            newPlayer: static account => account["profile"]!["bp"] = 8))
        {
            game.LogIn();
            game.Go(E_GATCHA, "gatcha_stone_medium");
            game.Run(1);
            var before = Creatures;
            game.Tap("ButtonBuy");
            game.RunUntil(() => Creatures > before);
            game.Restart();
            Assert.Equal((before + 1, 3), (Creatures, (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_BUDDY_POINTS)));
        }
        Patience.Delete(folder);
    }

    [Fact]
    public void Chips_of_a_stone_that_is_out_of_use_lie_there_and_open_nothing()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var game = new PlayedGame(rich: true, assets: PlayedGame.Altered(folder, "gatchaCreatureDefinitions.xml",
            "\"gatcha_stone_fire\" enabled=\"true\"", "\"gatcha_stone_fire\" enabled=\"false\"")))
        {
            game.LogIn();
            game.Go(E_GATCHA, "toElemental");
            game.Run(1);
            Ring().selectItem(3);
            Assert.Equal(("Ember Chip", false), (game.Text("ItemName"), game.Find("ButtonOpen").Exists()));
        }
        Patience.Delete(folder);
    }

    [Fact]
    public void Ten_thousand_stones_hold_what_the_ring_says() => WithPlayer(static (player, content) =>
    {
        foreach (var (kind, stone) in content.Table<Napstone>().Select(static row => ("stone", (Sleeping)row))
            .Concat(content.Table<CallingCard>().Select(static row => ("joker", (Sleeping)row))))
        {
            var ranks = new double[6];
            for (var i = 0; i < 10_000; i++) ranks[content.Creature(SummonRolls.Roll(player, kind, stone)[0].Text("sku"))!.Rank] += 0.0001;
            for (var rank = 1; rank <= 5; rank++)
                Assert.True(Math.Abs(ranks[rank] - stone.ChanceRank[rank - 1]) < 0.025,
                    $"{stone.Sku} holds rank {rank} with a chance of {ranks[rank]:0.###} in place of {stone.ChanceRank[rank - 1]}.");
        }
    });

    /// <summary>The game doesn't know him any more, and the stone would be paid and empty.</summary>
    [Fact]
    public void Nobody_wakes_who_was_switched_off_also_if_he_slept_there_already() => WithPlayer(static (player, content) =>
    {
        var sleeper = Sleeper();
        SwitchOff(sleeper);
        Assert.NotEqual(sleeper, Sleeper());
        var stone = content.Table<Napstone>()["gatcha_stone_medium"]!;
        for (var i = 0; i < 300; i++) Assert.NotEqual(sleeper, SummonRolls.Roll(player, "stone", stone)[0].Text("sku"));
        SwitchOff([.. content.Table<Rules.Creatures.CreatureRow>().Select(static creature => creature.Sku)]);
        Assert.Empty(Sleeper());
        content.Customise([]);
        Assert.NotEmpty(Sleeper());

        string Sleeper() => Summoning.Show(player, []).At("stones").Items("gatcha_stone_medium")!.FirstOrDefault().Text("sku");

        void SwitchOff(params string[] skus)
        {
            var off = new JsonObject(skus.Select(static sku => KeyValuePair.Create<string, JsonNode?>(sku, new JsonObject { ["status"] = "disabled" })));
            content.Customise(((string[])["", "1", "2", "3"]).Select(file => new JsonObject { ["creaturesDefinitions" + file] = off.DeepClone() }));
        }
    });

    /// <summary>What the player then does with the newcomer would happen to the other one.</summary>
    [Fact]
    public void Nobody_gets_the_id_of_somebody_who_was_switched_off()
    {
        using var game = new PlayedGame(newPlayer: static account => account.Items("creatures")!.Add(new JsonObject { ["sku"] = "creature_gone" }));
        game.LogIn();
        ManagerGameFlow.getThis().addActionGatchaStone("gatcha_stone_small", eOpenType.E_FREE, false, false, null);
        game.Settle();
        var woken = CreatureManager.Instance.ObtainedSkus;
        game.Restart();
        Assert.Equal(woken, CreatureManager.Instance.ObtainedSkus);
    }

    [Fact]
    public void Somebody_new_sleeps_in_the_first_boulder_and_one_in_seven_has_three_stars() => WithPlayer(static (player, content) =>
    {
        var boulder = content.Table<Napstone>()["gatcha_stone_medium"]!;
        var kinds = Enumerable.Range(0, 2000).Select(_ => Wake()).Where(sku => content.Creature(sku)!.Rank == 2).Distinct().ToArray();
        foreach (var kind in kinds.Skip(1)) player.AddCreature(kind, 0);
        for (var i = 0; i < 100; i++) Assert.DoesNotContain(Wake(), kinds.Skip(1));

        Assert.Equal((7, 3), TProbabilityModifier.Certain(content.Table<TProbabilityModifier>(), "medium", boulder.ChanceRank));
        for (var (i, poor) = (0, 0); i < 2000; i++)
        {
            var creature = Wake();
            SummonRolls.Remember(player, "stone", boulder, creature);
            poor = content.Creature(creature)!.Rank < 3 ? poor + 1 : 0;
            Assert.InRange(poor, 0, 6);
        }

        string Wake() => SummonRolls.Roll(player, "stone", boulder)[0].Text("sku");
    });

    private static void WithPlayer(Action<ServerPlayer, ServerContent> test)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-");
        var content = new ServerContent(PlayedGame.Assets.Root, static _ => { });
        using (var database = DatabaseFile.Open(Path.Combine(folder.FullName, "player.db"), DateTime.UtcNow, static _ => { }).Item1)
        {
            database.Execute("INSERT INTO account (uid, platform, created, new) VALUES (1, '', 0, 1)");
            test(new Town(database, content, new() { DataFile = "", AssetFolder = PlayedGame.Assets.Root, Secret = "" }).First, content);
        }
        folder.Delete(recursive: true);
    }

    private static ScreenGatcha Ring() => ScreenManager.Instance.get<ScreenGatcha>(ScreenGatcha.NAME)!;

    private static void Wake(PlayedGame game)
    {
        game.Tap("ButtonOpen");
        BackUntil(game, static () => ManagerGameFlow.getThis().CurrentState != E_GATCHA);
        BackUntil(game, static () => ManagerGameFlow.getThis() is { CurrentState: E_GATCHA, CanChangeState: true });
        game.Run(0.3);
    }

    private static void BackUntil(PlayedGame game, Func<bool> isThere) => Assert.True(Patience.Await(isThere, () => game.Press(Key.Back)));
}
