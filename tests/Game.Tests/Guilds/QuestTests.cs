using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>A quest of the player's own guild. Its third goal wants 3, 7 and 12 scratch cards.</summary>
public sealed class QuestTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static GuildQuestInstance Quest => Assert.Single(Guilds.QuestInstances);
    private static double Coins => PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
    private static MissionStatus.eStatus Status(int step) => MissionsManager.Instance.getStatus($"{Quest.Key}#0#2_{step}");

    [Fact]
    public void A_step_that_the_guild_reaches_is_announced_and_pays_once()
    {
        FoundGuild();
        var clinks = Purse;
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonClose");
        Assert.Equal((clinks, 0), (Purse, Guilds.QuestInstances.Count));
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        Assert.Equal(clinks - 300, Purse);
        // Who comes too late has spent nothing.
        var spent = MissionsManager.Instance.AchievementsProgress.At("spendCurrency").Int("sc");
        var chosen = Quest.m_strUniqueID;
        Guilds.questContribute(chosen, Clinks(3000), static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        Guilds.questContribute(chosen, Clinks(3000), static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        Assert.Equal((spent + 3000, clinks - 3300), (MissionsManager.Instance.AchievementsProgress.At("spendCurrency").Int("sc"), Purse));
        for (var card = 0; card < 3; card++)
        {
            PlayedGame.WinClinks();
            game.Settle();
        }
        // The hall hears of it by itself.
        game.RunUntil(static () => Status(0) == E_CAN_BE_GRANTED);
        game.RunUntil(static () => World.Current.Service<Engine.Ui.CanvasList>().Canvases
            .Any(static canvas => canvas.Owner.GetBelow<AchievementCompleted>().Exists()));
        Assert.Equal(E_IN_PROGRESS, Status(1));

        game.Go(ManagerGameFlow.eGameState.E_QUESTS_DETAIL, Quest.m_strUniqueID);
        game.Run(1);
        game.Tap(game.Find("ItemCompleted(Clone)")!.Node.Children.Single(static part => part.Owner.Name == "ButtonInfo").Owner);
        game.RunUntil(static () => PopupManager.Instance.exists("MissionDetail"));
        game.Run(1);
        game.Tap("ButtonOk");
        game.RunUntil(static () => !PopupManager.Instance.exists("MissionDetail"));
        game.Run(1);
        var coins = Coins;
        game.Tap("ButtonCollect");
        Settle();
        Assert.Equal((E_COMPLETED, coins + 4), (Status(0), Coins));
        // The next step stands there now.
        Assert.Null(game.Find("ItemCompleted(Clone)"));

        game.Restart();
        game.RunUntil(static () => Guilds.IsInitialized);
        Assert.Equal((E_COMPLETED, E_IN_PROGRESS, coins + 4), (Status(0), Status(1), Coins));

        // When it is over, the player's place among the helpers pays.
        game.Pass(TimeSpan.FromDays(1.1));
        game.Run(4);
        Assert.True(Quest.IsOver);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
        Settle();
        for (; PopupManager.Instance.PopupsOpen; Settle()) game.Tap("ButtonCollect");
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_DETAIL, Quest.m_strUniqueID);
        game.Run(1);
        game.Tap("ButtonParticipation");
        game.Tap("ButtonRewards");
        game.RunUntil(static () => PopupManager.Instance.exists("GuildQuestLeaderboardInfoRewards"));
        game.Run(1);
        game.Tap("ButtonClose");
        game.RunUntil(static () => !PopupManager.Instance.exists("GuildQuestLeaderboardInfoRewards"));
        game.Run(1);
        coins = Coins;
        game.Tap("ButtonCollect");
        Settle();
        Assert.True(Guilds.getRanking(Quest.m_strUniqueID)!.Rewarded && Coins > coins);
    }

    /// <summary>Nobody has to ask the server first, and nothing of it happens again after a new start.</summary>
    [Fact]
    public void The_last_step_ends_a_quest_at_once()
    {
        const string level = "difficulty_level_0000";
        FoundGuild();
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        Guilds.questContribute(Quest.m_strUniqueID, Clinks(3000), static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        var flow = ManagerGameFlow.getThis();
        foreach (var tea in (string[])["potion_small", "potion_medium"])
            flow.addActionCreaturePotionConsume(CreatureManager.Instance.Obtained.items().First(static creature => creature.CanLevelUp).ID, tea, 20, null);
        for (var card = 0; card < 12; card++)
        {
            PlayedGame.WinClinks();
            game.Settle();
        }
        for (var battle = 0; battle < 60; battle++)
        {
            Assert.Equal(GuildsManager.QuestInstanceState.E_QUEST_STARTED, Quest.m_eState);
            if (battle == 40)
            {
                // Until the server knows of the battles nothing can be pressed.
                game.Settle();
                ShopManager.Instance.buy(ShopManager.Instance.get("shop_pep"));
                Answer("ButtonContinue");
            }
            flow.addActionDungeonStart(level, false, false, null);
            flow.addActionDungeonEnd(level, 1, true, [], null, []);
        }
        Assert.Equal((GuildsManager.QuestInstanceState.E_QUEST_COMPLETED, 1, true),
            (Quest.m_eState, Guilds.getShopQuestFinishedByShopQuestId(101), Guilds.hasFreeSlots()));
        game.Settle();
        game.Restart();
        game.RunUntil(static () => Guilds.IsInitialized);
        Assert.Equal((GuildsManager.QuestInstanceState.E_QUEST_COMPLETED, 1, 112),
            (Quest.m_eState, Guilds.getShopQuestFinishedByShopQuestId(101), Guilds.getRanking(Quest.m_strUniqueID)!.Users[0].Score));

        // What nobody collects in two days is there when the player comes into the hall.
        game.Pass(TimeSpan.FromDays(2.1));
        game.Run(4);
        var coins = Coins;
        // That the guild has grown is told first.
        PersistenceManager.Instance.LastGuildLevel = 0;
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
        game.RunUntil(static () => PopupManager.Instance.exists("GuildLevelUp"));
        game.Run(1);
        // While the hall waits for an answer nothing can be pressed.
        Settle();
        game.Tap("ButtonCollect");
        game.RunUntil(static () => PopupManager.Instance.exists("GuildQuestLoot"));
        Assert.Equal(coins + 3 * 20 + 30, Coins);
        game.Restart();
        game.RunUntil(static () => Guilds.IsInitialized);
        Assert.Equal((coins + 3 * 20 + 30, false), (Coins, Guilds.hasExpiredRewards()));
    }

    [Fact]
    public void A_collection_that_is_called_off_is_told_once_and_gives_back()
    {
        FoundGuild();
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        Guilds.questContribute(Quest.m_strUniqueID, Clinks(50), static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_DETAIL, Quest.m_strUniqueID);
        game.Run(1);
        game.Tap("ButtonCancelQuest");
        game.Run(1);
        game.Tap("ButtonYes");
        Answer("ButtonContinue");
        Assert.Single(game.Places(), static place => place.Get<PopupDialogGuildsConfirmation>().Exists());
        Assert.Equal(TranslationsManager.Instance.get("TID_GUILDS_QUESTS_DIALOG_CANCEL_DESC"), game.Text("Body"));
        game.Press(Engine.Input.Key.Back);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is { Count: > 0 });
    }

    [Fact]
    public void Nobody_is_asked_for_his_share_when_the_collection_has_ended()
    {
        FoundGuild();
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer("ButtonContinue");
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_SHOP);
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_DETAIL, Quest.m_strUniqueID);
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_CONTRIBUTE, Quest.m_strUniqueID);
        game.Tap("ButtonOk");
        Assert.True(PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
        game.Skip(TimeSpan.FromDays(1.1));
        game.RunUntil(static () => PopupManager.Instance.exists("DialogGuildConfirmation"));
        game.Run(1);
        game.Press(Engine.Input.Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_QUESTS_SHOP);
        game.Run(1);
        Assert.False(PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_no_longer_belongs_to_a_guild_sees_nothing_of_it(bool readsPrizes)
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
        Guilds.searchGuildsByName("kettles", static () => { }, static error => Assert.Fail(error.ToString()));
        Settle();
        Guilds.joinToGuild(Guilds.LastSearchedGuildIds[0], static () => { }, static error => Assert.Fail(error.ToString()));
        Settle();
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_SHOP);
        game.Run(1);
        game.Go(ManagerGameFlow.eGameState.E_QUESTS_DETAIL, "101", "SHOP");
        game.Run(1);
        if (readsPrizes) game.Go(ManagerGameFlow.eGameState.E_QUESTS_ALL_REWARDS, "101");
        // As if the others had decided it.
        GuildsManager.SharedInstance.SetListener(new());
        GuildsManager.SharedInstance.Member_Leave();
        game.RunUntil(static () => Guilds.Kicked, 10_000);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_GUILDS_MAIN, 10_000);
        Assert.Equal(TranslationsManager.Instance.get("TID_GUILDS_EMPTY_STATE_KICKED_FEEDBACK"), game.Text("FeedbackBody"));
    }

    [Fact]
    public void Quests_are_kept_on_the_device_and_a_spoiled_copy_costs_none()
    {
        var archive = Path.Combine(game.Folder, "quests", "quests.zip");
        var all = Known();
        Assert.NotEqual(0, all);
        var first = File.GetLastWriteTimeUtc(archive);
        game.Restart();
        Assert.Equal((all, first), (Known(), File.GetLastWriteTimeUtc(archive)));
        var whole = File.ReadAllBytes(archive);
        foreach (var spoil in new Action[]
        {
            () => File.WriteAllText(archive, "spoiled"),
            () => File.WriteAllBytes(archive, [.. whole[..5000], (byte)~whole[5000], .. whole[5001..]]),
            // The length of a name: the unpacker runs out of its own tables.
            () => File.WriteAllBytes(archive, [.. whole[..26], 7, .. whole[27..]]),
            () => ZLibManager.CreateZipFile(archive, "", new Dictionary<string, byte[]> { ["quests"] = "{\"101\":"u8.ToArray() }),
            () => ZLibManager.CreateZipFile(archive, "", new Dictionary<string, byte[]> { ["quests"] = "{\"101\":[7]}"u8.ToArray() }),
        })
        {
            spoil();
            game.Messages.Clear();
            game.Restart();
            Assert.Equal(all, Known());
            Assert.Contains(game.Messages, static message => message.Contains("damaged"));
            Assert.Equal(whole.Length, new FileInfo(archive).Length);
        }
        // It was not written to its end.
        File.Delete(Path.Combine(game.Folder, "quests", "quests.0"));
        File.WriteAllText(archive, "half");
        game.Restart();
        Assert.Equal((all, whole.Length), (Known(), (int)new FileInfo(archive).Length));

        int Known()
        {
            game.LogIn();
            game.RunUntil(static () => Guilds.IsInitialized);
            return Guilds.ShopGuildGameDatas.Count();
        }
    }

    private static TSingleReward Clinks(int amount) => TSingleReward.createReward("sc", amount)!;
    private static double Purse => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    private void FoundGuild()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Write("InputFieldName", "Card Sharps");
        game.Write("InputFieldDescription", "Scratch, scratch, scratch.");
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Tap("ButtonContinue");
        Settle();
        // Another service may write prizes as lists, and ask for something that this game can't count.
        var strange = GuildsManager.SharedInstance.GetGuildQuestByID(101)!.Definition.DeepClone();
        strange["goals"]!["objectives"]!["2"]!["rewards"]!["3"] = JsonNode.Parse("""[{"type":"guildCoin","amount":4}]""");
        strange["goals"]!["objectives"]!["3"] = JsonNode.Parse("""{"tab":"0","type":"juggle","rewards":{"1":{"guildCoin":1}}}""");
        GuildsManager.SharedInstance.UpdateGuildQuest(101, strange);
    }

    /// <summary>To the question before it costs something.</summary>
    private void Answer(string button)
    {
        game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
        game.Run(1);
        game.Tap(button);
        game.Run(1);
        Settle();
    }

    private void Settle()
    {
        game.RunUntil(static () => Guilds.IsIdle && !Guilds.IsBlocked);
        game.Settle();
    }
}
