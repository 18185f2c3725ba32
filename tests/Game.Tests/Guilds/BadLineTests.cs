/*
 * Founds a guild, buys a quest and contributes to it over a faulty connection, and checks that
 * each is paid for once. The game reaches its server through BadLine, whose port goes into the
 * launch settings before anyone logs in. The log-in itself runs on a good line; the fault is
 * switched on after it and off again before the restart. Tap and Settle wait for ManagerGuilds
 * between the steps, so that no step starts while an earlier one is still being answered.
 */
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>Answers get lost and questions come twice, and yet the player can go on and has paid for everything once.</summary>
public sealed class BadLineTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);
    private readonly BadLine line;

    public BadLineTests()
    {
        line = new BadLine(game.Server.Port);
        LaunchSettings.Current.ServerPort = line.Port;
    }

    public void Dispose()
    {
        // The game goes first, so that it no longer uses the line when that is closed.
        game.Dispose();
        line.Dispose();
    }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static (long, long, long) Purse => (Count(Currency.eType.E_HARD), Count(Currency.eType.E_SOFT), Count(Currency.eType.E_GUILD_COIN));
    private static long Count(Currency.eType kind) => (long)PlayerProfile.Instance.getCurrency(kind);

    [Theory]
    [InlineData(BadLine.eFault.AnswerLost)]
    [InlineData(BadLine.eFault.AskedTwice)]
    public void A_guild_lives_on_a_bad_line(BadLine.eFault fault)
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        line.Fault = fault;
        var gems = Count(Currency.eType.E_HARD);
        var price = RewardsParser.maxAmountByRewardType(PricesManager.Instance.GuildCreation, TSingleReward.eRewardType.hc);
        game.Go(E_GUILDS_MAIN);
        Tap("ButtonCreate");
        game.RunUntil(static () => PopupManager.Instance.exists("GuildCreation"));
        game.Run(1);
        game.Write("InputFieldName", "Bad Liners");
        game.Write("InputFieldDescription", "Hello? Hello?");
        Tap("ButtonCreate");
        Tap("ButtonContinue");
        Settle();
        Assert.Equal(("Bad Liners", gems - price), (Guilds.Guild?.m_strName, Count(Currency.eType.E_HARD)));

        // Successes and failures count alike, so 2 at the end means exactly one answer for each of
        // the two actions.
        var answers = 0;
        Guilds.questPurchase(101, () => answers++, _ => answers++);
        Tap("ButtonContinue");
        Settle();
        Guilds.questContribute(Assert.Single(Guilds.QuestInstances).m_strUniqueID, TSingleReward.createReward("sc", 700)!, () => answers++, _ => answers++);
        Tap("ButtonContinue");
        Settle();
        // A contribution that arrives twice must stay at 700 and not become 1400.
        Assert.Equal((2, 700), (answers, Guilds.getContributionsByQuestIdAndUserId(Guilds.Slots[0], ManagerGuilds.OwnId)?.Contribution.Amount));

        line.Fault = BadLine.eFault.None;
        // What the game believed before the restart is held against what it has afterwards, over a
        // line without faults.
        var before = (Purse, Guilds.UserGuildId);
        game.Restart();
        game.RunUntil(static () => Guilds.IsInitialized);
        Assert.Equal(before, (Purse, Guilds.UserGuildId));
        // Without this the test would also pass if no fault had ever happened.
        Assert.NotEmpty(line.Faults);
    }

    private void Settle()
    {
        game.RunUntil(static () => Guilds.IsIdle && !Guilds.IsBlocked);
        game.Settle();
        game.Run(1);
    }

    /// <summary>As soon as it can be seen.</summary>
    private void Tap(string name)
    {
        game.RunUntil(() => Guilds.IsIdle && game.Find(name).Exists());
        game.Run(0.5);
        game.Tap(name);
    }
}
