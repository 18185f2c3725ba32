/*
 * Plays two games side by side against one server, to check that what either player does in a
 * guild reaches the other. The constructor logs both in, the second through a line that repeats
 * many of its requests, so the tests also show that nothing is counted or paid twice. The game's
 * managers are static: code handed to second.Do sees the second player's, while code outside sees
 * the first one's, and the helpers below work on whichever is current. Tests therefore act in one
 * game and then wait with RunUntil until the other shows the result.
 */
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;
using static Stonewake.Rules.Guilds.GuildMessages;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>Two players, each with his game, on one server and in one guild: what one does, the other one's game shows without a question.
/// The second one's line hands over many questions twice.</summary>
public sealed class TwoMembersTests : IDisposable
{
    private const string Newcomer = "Wilma";

    /// <summary>
    /// The first game brings the server that both use, so it must exist before the second game and
    /// the line are made.
    /// </summary>
    private readonly PlayedGame first = new(rich: true), second;
    private readonly BadLine line;

    public TwoMembersTests()
    {
        second = new PlayedGame(beside: first);
        line = new BadLine(first.Server.Port) { Fault = BadLine.eFault.AskedTwice };
        // The port has to be changed before the log-in below, otherwise the second game would talk
        // to the server directly and nothing would be asked twice.
        second.Do(_ => { LaunchSettings.Current.ServerPort = line.Port; });
        foreach (var game in new[] { first, second })
            game.Do(static game =>
            {
                game.LogIn();
                game.RunUntil(static () => Guilds.IsInitialized);
            });
        second.Do(static game =>
        {
            AvatarManager.Instance.Name = Newcomer;
            ManagerGameFlow.getThis().addActionProfileName(Newcomer, null);
            game.Settle();
        });
    }

    public void Dispose()
    {
        // The second game goes first, because it leans on the first one's server and on the line.
        second.Dispose();
        first.Dispose();
        line.Dispose();
    }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    /// <summary>
    /// Fails unless there is exactly one quest, so a test has to wait for its arrival before using
    /// this.
    /// </summary>
    private static GuildQuestInstance Quest => Assert.Single(Guilds.QuestInstances);
    private static double Coins => PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);

    [Fact]
    public void Whoever_comes_and_goes_is_seen()
    {
        first.Do(static game => Join(game, "kettles"));
        second.Do(static game => Join(game, "kettles"));
        first.RunUntil(static () => Read(USER_JOINS, Newcomer) > 0 && Names.Contains(Newcomer));
        Same(static () => string.Join(", ", Names));

        second.Do(static game =>
        {
            Guilds.leave(static () => { }, static error => Assert.Fail(error.ToString()));
            game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length == 0);
        });
        first.RunUntil(static () => Read(USER_LEAVES, Newcomer) > 0 && !Names.Contains(Newcomer));

        // Whatever somebody writes there by hand does no harm.
        second.Do(static game =>
        {
            Join(game, "kettles");
            // Sends plain talk, cut-off prefixes and messages with odd or missing parameters as
            // raw chat text. That they do no harm is shown by the proper messages sent after them,
            // which must still arrive in both games.
            foreach (var text in new[] { "Hello?", "GUILD_MESSAGE_", "GUILD_MESSAGE_9", Write(INTERNAL_COMM, "99", "x"), Write(INTERNAL_COMM, "2"), Write(QUEST_ENDED) })
                ManagerChat.getThis().SendMessage(ChatRoom.RoomType.GUILD_ACTIVITY, text);
            // "one" is sent twice and must show once. "another" comes last and serves as the end
            // mark: when it can be read, the messages before it should have been through as well,
            // and the count of "one" can be checked.
            foreach (var quest in new[] { "one", "one", "another" }) ManagerGuilds.TFeedbackChatItem.SendGuildQuestEnded(quest);
            game.RunUntil(static () => Read(QUEST_ENDED, "another") > 0);
        });
        first.RunUntil(static () => Read(QUEST_ENDED, "another") > 0);
        Assert.Equal(1, Read(QUEST_ENDED, "one"));
    }

    [Fact]
    public void What_one_brings_belongs_to_all()
    {
        Found();
        second.Do(static _ => ManagerGameFlow.getThis().addActionGuildPotionConsume("guild_potion_1", 1000));
        // The comparison is exact, so a potion action counted twice would overshoot 100,000 and
        // the wait would not be met.
        Both(static game => game.RunUntil(static () => ManagerGuilds.getGuildXP(Guilds.Guild) == 100_000));
        ShopManager.Instance.buy(ShopManager.Instance.get("guild_shop_0006"));
        Both(static game => game.RunUntil(static () => Guilds.getGuildBattleCommands() == 10));
    }

    /// <summary>The first has chosen it, the second has put in a thousand.</summary>
    private void ChooseQuest()
    {
        Found();
        // Called outside second.Do, hence by the first player, who leads the guild. The purchase
        // goes on only after Answer has confirmed the price.
        Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer(first);
        second.Do(static game =>
        {
            game.RunUntil(static () => Guilds.QuestInstances.Count == 1);
            Contribute(game, 1000);
        });
        first.RunUntil(static () => Guilds.getTotalContributions(Quest.m_strUniqueID) >= 1000);
    }

    [Fact]
    public void A_quest_is_paid_for_and_done_together_and_pays_each_of_them_once()
    {
        ChooseQuest();
        Contribute(first, 3000);
        Both(static game => game.RunUntil(static () => Quest.m_eState == E_QUEST_STARTED));

        // Three cards are a step. Each of them has scratched two.
        var coins = (Coins, second.Do(static _ => Coins));
        // Two cards each make four, which passes the step of three that neither reaches alone.
        // Scratching and waiting are separate calls of Both, because it finishes the first
        // player's work before the second one's begins; a wait in the same call would hang on
        // cards not yet scratched.
        Both(static game =>
        {
            for (var card = 0; card < 2; card++)
            {
                PlayedGame.WinClinks();
                game.Settle();
            }
        });
        Both(static game => game.RunUntil(static () => Guilds.hasCurrentRewards()));
        Same(Ranking);
        Assert.Equal(2, Guilds.getRanking(Quest.m_strUniqueID)!.Users.Count(static user => user.Score > 1 && user.UserId.Length == 4));
        Both(static game =>
        {
            // The mission is fetched once and collected twice. The balance checked below must rise
            // by 4, not by 8.
            var mission = Assert.Single(MissionsManager.Instance.getInstanceQuests(MissionStatus.eStatus.E_CAN_BE_GRANTED, Quest.Key));
            for (var presses = 0; presses < 2; presses++) ManagerEventsHelper.collect(mission, static () => { });
            Settle(game);
        });
        Assert.Equal((coins.Item1 + 4, coins.Item2 + 4), (Coins, second.Do(static _ => Coins)));

        // When it is over, each has his place.
        Both(static game => game.Settle());
        first.Pass(TimeSpan.FromDays(1.1));
        Both(static game => game.RunUntil(static () => Quest.IsOver && Guilds.IsIdle));
        Same(Ranking);
        Both(static game =>
        {
            var coins = Coins;
            for (var presses = 0; presses < 2; presses++) Guilds.questRankingCollect([Quest.m_strUniqueID], null, null);
            Settle(game);
            Assert.True(Coins > coins);
            // What was really paid, taken from the balance: if it went from 10 to 40, this is 30,
            // and after the restart the balance must still be 40 and the prize must read
            // guildCoin:30. Two payments would give 60 here and no longer match the prize.
            var paid = Coins - coins;
            game.Restart();
            game.RunUntil(static () => Guilds.IsInitialized);
            // By the last ranking, though the game had an older one.
            Assert.Equal((coins + paid, $"guildCoin:{paid}"), (Coins, Guilds.getPrize(Quest)));
        });
    }

    [Fact]
    public void A_beast_is_fought_by_both()
    {
        Both(static game =>
        {
            Join(game, "kettles");
            game.RunUntil(static () => RaidsManager.Instance.Only is not null);
        });
        Fight(first, 5000);
        second.Do(static game => game.RunUntil(static () => Scores().ContainsValue(5000)));
        second.Do(static game => Fight(game, 7000));
        first.RunUntil(static () => Scores().ContainsValue(7000));
        var other = second.Do(static _ => ManagerGuilds.OwnId);

        // The program ends in the middle of a battle. What it has reported by then, and says when it is closed, stays and pays by letter.
        second.Do(static game =>
        {
            BeginBattle(game);
            Hit(3000);
            // The 3000 are reported here, while the 2000 that follow are left to the closing of
            // the program. With the 7000 of the earlier fight the second player must end at
            // exactly 12,000, so no blow may be lost or counted twice.
            Scene.Current!.syncRaid();
            game.Settle();
            Hit(2000);
            game.World.Quit();
            game.StartClient();
            game.LogIn();
            game.RunUntil(static () => Guilds.IsInitialized && RaidsManager.Instance.Only is { Leaderboard.Count: > 0 });
        });
        Guilds.raidStatus();
        var own = ManagerGuilds.OwnId;
        // Both ids are fetched beforehand and captured, because OwnId read within these waits
        // would change with the game that runs them.
        Both(game => game.RunUntil(() => (Scores().GetValueOrDefault(own), Scores().GetValueOrDefault(other)) == (5000, 12_000)));
        // Townsfolk fight all the time.
        Assert.Equal(1, second.Do(static _ => (double)RaidsManager.Instance.Only!.DamageDone) / RaidsManager.Instance.Only!.DamageDone, 0.01);
    }

    [Fact]
    public void Whoever_is_sent_away_gets_back_what_he_has_put_in()
    {
        ChooseQuest();
        Guilds.kick(second.Do(static _ => ManagerGuilds.OwnId), static () => { }, static error => Assert.Fail(error.ToString()));
        second.Do(static game =>
        {
            game.RunUntil(static () => Guilds.Kicked && Guilds.UserGuildId.Length == 0);
            game.Restart();
            Assert.True(Guilds.Kicked);
            game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is { Count: > 0 });
        });
        // Asks for the contributions anew; the total falls below 1000 when the second player's
        // share has been taken out.
        Guilds.questContributors(Quest.m_strUniqueID);
        first.RunUntil(static () => Guilds.getTotalContributions(Quest.m_strUniqueID) < 1000);
    }

    private static Dictionary<string, long> Scores() => RaidsManager.Instance.Only!.Leaderboard.ToDictionary(static slot => slot.UserId, static slot => slot.Score);

    private static void BeginBattle(PlayedGame game)
    {
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        if (ManagerGameFlow.getThis().CurrentState != E_GUILDS_MAIN) game.Go(E_GUILDS_MAIN);
        game.Go(E_GUILDS_RAID_DETAIL, RaidsManager.Instance.Only!.Region);
        RaidRoundTripTests.Tap(game, "BattleButton");
        RaidRoundTripTests.SendSomebody(game);
    }

    private static void Hit(long damage)
    {
        // The damage is booked in two places, the raid's record and the life of the boss on the
        // field, so that both agree. This needs a running battle, and Last throws if it has no
        // boss.
        RaidsManager.Instance.setRaidBattleCreatureDamage(Scene.Current!.RaidId, "-1", damage);
        Scene.Current.Units(enemies: true).Last(static unit => unit.IsBoss).Life -= damage;
    }

    private static void Fight(PlayedGame game, long damage)
    {
        BeginBattle(game);
        Hit(damage);
        // The battle is left through the settings instead of being won. The wait at the end makes
        // sure that the guild screen is back and idle before a test goes on.
        game.Go(E_SETTINGS);
        RaidRoundTripTests.Tap(game, "ButtonExitBattle");
        RaidRoundTripTests.Tap(game, "ButtonYes");
        game.RunUntil(static () => ScreenManager.Instance.exists("Guilds") && Guilds.IsIdle);
    }

    private void Both(Action<PlayedGame> work)
    {
        work(first);
        second.Do(work);
    }

    /// <summary>Both games show it, at the latest after some seconds.</summary>
    private void Same(Func<string> shown)
    {
        first.RunUntil(() => shown() == second.Do(_ => shown()));
        Assert.NotEqual("", shown());
    }

    private static string Ranking() =>
        string.Join(", ", Guilds.getRanking(Quest.m_strUniqueID)!.Users.Select(static user => $"{user.UserId}: {user.Score}"));

    private static IEnumerable<string> Names => Guilds.Guild!.m_kMembers.Values.Select(ManagerGuilds.getMemberName);

    /// <summary>
    /// Counts the messages whose kind and whole parameter list match, in order. Waits ask for more
    /// than 0, while an exact count reveals a message shown twice.
    /// </summary>
    private static int Read(string kind, params string[] parameters) =>
        Guilds.FeedbackTexts.Count(item => item.Type == kind && item.Parameters.SequenceEqual(parameters));

    /// <summary>The first player leads, and the second one comes in.</summary>
    private void Found()
    {
        Guilds.createOrEditGuild(create: true, new("Card Sharps", "Scratch, scratch, scratch.", true, true, "", EmblemParts.Random().AddTo([])),
            static () => { }, static error => Assert.Fail(error.ToString()));
        first.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length > 0);
        second.Do(static game => Join(game, "Card Sharps"));
    }

    private static void Join(PlayedGame game, string name)
    {
        var known = false;
        Guilds.searchGuildsByName(name, () => known = true, static error => Assert.Fail(error.ToString()));
        game.RunUntil(() => known);
        // Takes the first hit, so a search that finds nothing throws here. The wait below looks
        // for the name of whichever player is current, which is why the second one must join
        // inside second.Do.
        Guilds.joinToGuild(Guilds.LastSearchedGuildIds[0], static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && Read(USER_JOINS, AvatarManager.Instance.Name) > 0);
    }

    private static void Contribute(PlayedGame game, int clinks)
    {
        Guilds.questContribute(Quest.m_strUniqueID, TSingleReward.createReward("sc", clinks)!, static () => { }, static error => Assert.Fail(error.ToString()));
        Answer(game);
    }

    /// <summary>Yes to the question before it costs something.</summary>
    private static void Answer(PlayedGame game)
    {
        game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
        game.Run(1);
        game.Tap("ButtonContinue");
        game.Run(1);
        Settle(game);
    }

    private static void Settle(PlayedGame game)
    {
        game.RunUntil(static () => Guilds.IsIdle && !Guilds.IsBlocked);
        game.Settle();
    }
}
