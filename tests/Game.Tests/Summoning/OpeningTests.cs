using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Summoning;

public sealed class OpeningTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_Midnight_Trunk_opens_in_the_hall_and_nothing_leads_away_until_it_has(bool isHurried)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.RunUntil(static () => ManagerGuilds.getThis().IsInitialized);
        game.Go(E_GUILDS_MAIN);
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Write("InputFieldName", "Locksmiths");
        game.Write("InputFieldDescription", "Click.");
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Tap("ButtonContinue");
        game.RunUntil(static () => ManagerGuilds.getThis() is { IsIdle: true, UserGuildId.Length: > 0 } && !PopupManager.Instance.PopupsOpen);
        game.Settle();
        game.Run(2);
        game.Tap("ButtonRaids");
        game.Run(1);
        var trunk = GatchaManager.Instance.getChestSku(GatchaManager.eRewardSize.E_DARK);
        var held = GatchaManager.Instance.countObtainedChest(trunk);
        game.Tap("ButtonUseKeys");
        // The guild has grown: that is told afterwards.
        if (isHurried) PersistenceManager.Instance.LastGuildLevel = 0;
        game.Press(Key.Back);
        Assert.Equal((E_GUILDS_MAIN, false), (ManagerGameFlow.getThis().CurrentState, PlayedGame.CanReach(game.Find("ButtonQuests")!)));
        if (isHurried) game.RunUntil(() => ManagerGameFlow.getThis().CurrentState == E_GATCHA_ITEM_REWARD || Hurry());
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState != E_GUILDS_MAIN);
        Assert.Equal(E_GATCHA_ITEM_REWARD, ManagerGameFlow.getThis().CurrentState);
        Assert.Equal(held - 1, GatchaManager.Instance.countObtainedChest(trunk));
        game.Run(1);
        game.Tap("TakeButton");
        game.Run(1);
        if (isHurried)
        {
            Assert.Equal(E_GUILD_LEVEL_UP, ManagerGameFlow.getThis().CurrentState);
            game.Press(Key.Back);
            game.Run(1);
        }
        Assert.Equal(E_GUILDS_MAIN, ManagerGameFlow.getThis().CurrentState);
        game.Tap("ButtonQuests");
        Assert.False(PlayedGame.CanReach(game.Find("ButtonUseKeys")!));

        bool Hurry()
        {
            if (game.Find("ButtonSkipAnimation").Exists(out var skip) && PlayedGame.CanReach(skip)) game.Tap(skip);
            return false;
        }
    }

    /// <summary>The way to the shop is still there for a moment.</summary>
    [Fact]
    public void Whoever_opens_the_shop_over_a_stone_meets_his_creature_afterwards()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GATCHA);
        game.RunUntil(static () => ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsFullyLoaded));
        game.Run(1);
        game.Tap("ButtonOpen");
        game.Tap("ButtonAdd");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_SHOP);
        game.Run(15);
        game.Press(Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_GATCHA_CREATURE_REWARD);
    }

    /// <summary>He comes out of no stone, so the ring stays as it was, and whoever slept in an opened one is still to be met.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_guest_from_the_shop_over_the_ring_changes_nothing_there(bool hasOpened)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GATCHA);
        game.RunUntil(static () => ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsFullyLoaded));
        game.Run(1);
        if (hasOpened) game.Tap("ButtonOpen");
        game.Tap("ButtonAdd");
        game.Run(hasOpened ? 15 : 1);
        var eye = ScreenManager.Instance.get(ScreenGatcha.NAME)!.Get<Canvas3DGatcha>()!.Camera!.Node;
        var place = eye.LocalPosition;
        game.Tap("TabCreatures");
        game.Tap(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().First(static card => card.Sku == "shop_guest_0000").Owner);
        game.Tap("ButtonBuy");
        game.RunUntil(() => game.Find("ButtonContinue").Exists());
        game.Run(1);
        game.Tap("ButtonContinue");
        Assert.Equal(place, eye.LocalPosition);
        game.Press(Key.Back);
        game.RunUntil(() => ManagerGameFlow.getThis().CurrentState == (hasOpened ? E_GATCHA_CREATURE_REWARD : E_GATCHA));
    }

    /// <summary>Somebody new sleeps in a first stone, so whenever the game asks, it may be somebody else.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, false)]
    public void A_stone_gives_whom_it_shows(bool hasMetAll, bool isAfterLogin)
    {
        using var game = new PlayedGame(rich: hasMetAll, tools: true);
        game.LogIn();
        game.Settle();
        var flow = ManagerGameFlow.getThis();
        if (!hasMetAll && NextRewardManager.Instance.getRewardForStone(GatchaManager.eRewardSize.E_SMALL)?.getRewardAt(0) is TSingleReward_Creature sleeper)
        {
            flow.addActionCheatAddCreature(sleeper.Sku, static () => { });
            game.Settle();
        }
        if (isAfterLogin)
        {
            PersistenceManager.Instance.ShowOOS = false;
            GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: false, resetUserId: false);
            game.RunUntil(static () => !ManagerLogin.getThis().Finished);
            game.LogIn();
            game.Settle();
        }
        else
        {
            flow.reloadContent();
            game.RunUntil(() => !flow.ReloadingContent);
        }
        var before = CreatureManager.Instance.Obtained.items().Select(static creature => creature.ID).ToHashSet();
        var shown = "";
        flow.addActionGatchaStone("gatcha_stone_small", eOpenType.E_FREE, false, false, creature => shown = creature);
        game.Settle();
        game.Restart();
        game.LogIn();
        var newcomers = CreatureManager.Instance.Obtained.items().Where(creature => !before.Contains(creature.ID));
        Assert.Equal([shown], newcomers.Select(static creature => creature.Sku));
    }

    /// <summary>Whoever slept in the stone lives with the player only when the server has answered.</summary>
    [Fact]
    public void Who_comes_while_a_stone_opens_takes_nobodys_place()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Settle();
        var before = CreatureManager.Instance.CountObtained;
        ManagerGameFlow.getThis().addActionGatchaStone("gatcha_stone_small", eOpenType.E_FREE, false, false, null);
        RewardsParser.getRewards("creature:creature_0000").collectRewards(TrackingStatesManager.eWhere.Gift_Box, InboxTray.Letter.eSource.inb, false);
        game.Settle();
        Assert.Equal(before + 2, CreatureManager.Instance.CountObtained);
    }

    [Fact]
    public void The_free_stone_says_when_it_is_there_also_while_another_one_is_looked_at()
    {
        using var game = new PlayedGame();
        game.LogIn();
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, 7200);
        game.Go(E_GATCHA, "gatcha_stone_medium");
        game.Run(1);
        var free = game.Find("Box")!.GetAllBelow<ScreenGatchaListItem>()[0].Owner;
        game.Pass(TimeSpan.FromHours(3));
        Assert.Equal(("Free", true), (free.FindBelow("Price")!.Get<TextView>()!.Text, free.FindBelow("ObjectAmount")!.ActiveSelf));
    }

    [Fact]
    public void Whoever_watches_the_time_run_out_can_open_the_free_stone()
    {
        using var game = new PlayedGame();
        game.LogIn();
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, 5);
        game.Go(E_GATCHA);
        game.Run(6);
        game.Tap("ButtonOpen");
    }
}
