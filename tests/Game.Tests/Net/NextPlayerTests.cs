namespace Stonewake.Game.Tests.Net;

/// <summary>The program goes on, and the session doesn't.</summary>
public sealed class NextPlayerTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public NextPlayerTests() => game.LogIn();

    public void Dispose() => game.Dispose();

    /// <summary>Each counts his own letters from 1.</summary>
    [Fact]
    public void Another_player_finds_all_his_letters_and_no_opinion_that_is_not_his()
    {
        game.RunUntil(static () => Letters() == 7);
        ManagerGameFlow.getThis().addActionInboxCollect(InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)!.get("gift#1"), null);
        ManagerGameFlow.getThis().addActionWikiVoteStar("creature_0003", 4, null);
        game.Settle();
        Assert.Equal((6, 4), (Letters(), WikiManager.Instance.getMyVoteForStars("creature_0003")));
        ManagerGuilds.getThis().kicked();
        using (var device = new WireClient(game.Server.Port, PlayedGame.Secret)) device.Post("/fakeAuth", "?platformUserId=somebody%20else", "");
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserID("somebody else");
        LogInAgain();
        game.RunUntil(static () => Letters() > 0);
        Assert.Equal((7, 0, false), (Letters(), WikiManager.Instance.getMyVoteForStars("creature_0003"), ManagerGuilds.getThis().Kicked));
    }

    /// <summary>Their creatures have the same numbers, and their guilds and towns other levels.</summary>
    [Fact]
    public void Each_finds_his_own_teams_and_news_and_nothing_of_others()
    {
        using (var device = new WireClient(game.Server.Port, PlayedGame.Secret)) device.Post("/fakeAuth", "?platformUserId=somebody%20else", "");
        var first = GameSessionManager.SharedInstance.GetAnonymousPlatformUserID();
        foreach (var player in (string[])["somebody else", first])
        {
            GameSessionManager.SharedInstance.SetAnonymousPlatformUserID(player);
            LogInAgain();
        }
        PVPManager.Instance.setAttackTeamData("1,2,3", 0, "Mine");
        (PersistenceManager.Instance.LastGuildLevel, PersistenceManager.Instance.UnlockedArena) = (1, true);
        LogInAgain();
        Assert.Equal((true, "Mine", 1, true), Kept());
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserID("somebody else");
        (LaunchSettings.Current.GreetsPlayer, PersistenceManager.Instance.TownSeenAtLevel) = (true, 3);
        LogInAgain();
        Assert.Equal((false, "Team 1", -1, false), Kept());
        game.RunUntil(static () => PersistenceManager.Instance.TownSeenAtLevel > 0);
        Assert.Equal(AvatarManager.Instance.Level, PersistenceManager.Instance.TownSeenAtLevel);
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserID(first);
        LogInAgain();
        Assert.Equal((true, "Mine", 1, true), Kept());

        static (bool, string, int, bool) Kept() => (PVPManager.IsPVPCreature("2"), PVPManager.getNameTeamData(0),
            PersistenceManager.Instance.LastGuildLevel, PersistenceManager.Instance.UnlockedArena);
    }

    /// <summary>The one before him has done the same.</summary>
    [Fact]
    public void Another_player_is_told_what_he_has_done()
    {
        Climb();
        using (var device = new WireClient(game.Server.Port, PlayedGame.Secret)) device.Post("/fakeAuth", "?platformUserId=somebody%20else", "");
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserID("somebody else");
        LogInAgain();
        Climb();

        void Climb()
        {
            MissionsManager.Instance.setTOELevel(50);
            game.RunUntil(static () => ObjectSearch.FindAll<AchievementCompleted>().Any());
        }
    }

    private void LogInAgain()
    {
        ToolActions.LogInAgain();
        game.RunFrame();
        game.LogIn();
        game.Settle();
    }

    private static int Letters() => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Count ?? 0;
}
