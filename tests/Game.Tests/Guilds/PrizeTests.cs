using Stonewake.Game.Tests.Net;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>What quests and raids pay, whatever becomes of the server's answer: game and server agree, also after a restart.</summary>
public sealed class PrizeTests : MessengerTests
{
    public PrizeTests()
    {
        game.RunUntil(static () => Guilds.IsInitialized);
        Guilds.createOrEditGuild(create: true, new("Raiders", "We wake what sleeps", true, true, "", EmblemParts.Random().AddTo([])),
            static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length > 0);
        // Its price is taken by the screen that was left out.
        game.Restart();
        game.RunUntil(static () => Guilds is { IsInitialized: true, IsIdle: true });
    }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static GuildQuestInstance Quest => Assert.Single(Guilds.QuestInstances);

    /// <param name="ends">The program ends before the answer comes.</param>
    [Theory]
    [InlineData(Messenger.Fate.Refused, false)]
    [InlineData(Messenger.Fate.Lost, false)]
    [InlineData(Messenger.Fate.Late, true)]
    public void A_quest_pays_what_the_server_has_paid(Messenger.Fate fate, bool ends)
    {
        var coins = Coins;
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Pay();
        Guilds.questContribute(Quest.m_strUniqueID, TSingleReward.createReward("sc", 3000)!, static () => { }, static error => Assert.Fail(error.ToString()));
        Pay();
        for (var card = 0; card < 7; card++)
        {
            PlayedGame.WinClinks();
            game.Settle();
        }
        Take("quest/mission/grant", fate, ends, static () =>
            ManagerEventsHelper.collect(MissionsManager.Instance.getInstanceQuests(E_CAN_BE_GRANTED, Quest.Key).First(), static () => { }));
        game.Pass(TimeSpan.FromDays(1.1));
        // The service tells how far the others have come with it.
        game.Run(4);
        game.RunUntil(static () => Guilds.IsIdle && Quest.IsOver);
        game.Settle();
        Take("quest/mission/grantremaining", fate, ends, static () => Guilds.questMissionGrantRemaining([Quest.m_strUniqueID], static () => { }));
        Take("quest/ranking/collect", fate, ends, static () => Guilds.questRankingCollect([Quest.m_strUniqueID], null, null));
        // Two steps and a place at least, and nothing is left.
        Assert.True(Coins > coins + 10 && !Guilds.hasExpiredRewards());
    }

    [Theory]
    [InlineData(Messenger.Fate.Refused, false)]
    [InlineData(Messenger.Fate.Lost, false)]
    [InlineData(Messenger.Fate.Late, false)]
    [InlineData(Messenger.Fate.Late, true)]
    public void A_raid_pays_what_the_server_has_paid(Messenger.Fate fate, bool ends)
    {
        game.Go(E_GUILDS_MAIN);
        RaidRoundTripTests.BuyOrders(game);
        Guilds.kickoff("raid_region_0001", 0, static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && RaidsManager.Instance.Only is { IsOver: false });
        game.Settle();
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        // The guild has grown.
        game.RunUntil(static () => PopupManager.Instance.exists("GuildLevelUp"));
        RaidRoundTripTests.Tap(game, "ButtonCollect");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        game.Go(E_GUILDS_RAID_DETAIL, "raid_region_0001");
        RaidRoundTripTests.Tap(game, "BattleButton");
        RaidRoundTripTests.SendSomebody(game);
        var (coins, stars) = (Coins, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
        Take("raid/battle/end", fate, ends, () => RaidRoundTripTests.Fell(game, () => line.IsDone || PopupManager.Instance.exists("VictoryRaid")));
        game.RunUntil(static () => Guilds is { IsInitialized: true, IsIdle: true } && RaidsManager.Instance.PendingReward is not null);
        Take("raid/reward/gather", fate, ends, static () =>
            ManagerGameFlow.getThis().addActionRaidRewardGather(collect: true, null));
        Assert.Equal((18, 20, null), (Coins - coins, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD) - stars, RaidsManager.Instance.PendingReward));
    }

    private static double Coins => PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);

    private void Pay()
    {
        game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
        game.Run(1);
        game.Tap("ButtonContinue");
        game.Run(1);
        game.RunUntil(static () => Guilds.IsIdle && !Guilds.IsBlocked);
        game.Settle();
    }

    private void Take(string action, Messenger.Fate fate, bool ends, Action take)
    {
        line.Expect(action, fate);
        take();
        GameSessionManager.SharedInstance.FlushAllGamePlayActions();
        game.RunUntil(() => line.IsDone);
        if (fate == Messenger.Fate.Late) for (var frame = 0; frame < 300; frame++) game.RunFrame();
        if (ends)
        {
            game.StartClient();
            line.Deliver();
            game.LogIn();
        }
        line.Deliver();
        Net.PrizeTests.SettleOrLoad(game);
        game.RunUntil(static () => Guilds is { IsInitialized: true, IsIdle: true });
        game.Settle();
        var had = Net.PrizeTests.Goods();
        game.Restart();
        game.RunUntil(static () => Guilds is { IsInitialized: true, IsIdle: true });
        Assert.Equal("", Holdings.Differences(had, Net.PrizeTests.Goods()));
        if (fate != Messenger.Fate.Refused || action == "raid/battle/end") return;
        // What was refused is still there.
        take();
        game.RunUntil(static () => Guilds.IsIdle);
        game.Settle();
    }
}
