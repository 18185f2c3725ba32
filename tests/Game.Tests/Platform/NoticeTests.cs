using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Platform;

public sealed class NoticeTests
{
    [Fact]
    public void The_board_tells_what_runs_until_it_is_over()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        Assert.Contains(Read(game), static notice => notice.Text.EndsWith("has begun."));
        var old = Read(game).MinBy(static notice => notice.End)!;
        game.Pass(old.End - TimeUtils.NowServer + TimeSpan.FromMinutes(1));
        Assert.False(old.IsVisible);
        Assert.DoesNotContain(Read(game), notice => notice.Text == old.Text && notice.End == old.End);
    }

    [Fact]
    public void The_news_of_a_version_are_shown_for_two_weeks()
    {
        using var game = new PlayedGame();
        game.LogIn();
        Assert.True(TellsNews());
        game.Pass(TimeSpan.FromDays(13));
        Assert.True(TellsNews());
        game.Pass(TimeSpan.FromDays(2));
        Assert.False(TellsNews());

        bool TellsNews() => Read(game).Exists(static notice => notice.Text.StartsWith("New in this version"));
    }

    [Fact]
    public void Notices_hang_in_the_chat()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Open<ScreenChat>("Chat");
        game.Tap(game.Find("SectionTabs")!.GetAllBelow<Selectable>(inactive: false)[2].Owner);
        game.RunUntil(() => game.Find("Messages")!.GetAllBelow<TextView>(inactive: false).Any(static text => text.Text.EndsWith("has begun.")));
    }

    private static List<ManagerAnnouncements.TAnnouncement> Read(PlayedGame game)
    {
        var isThere = false;
        ManagerAnnouncements.Instance.getAnnouncements(() => isThere = true);
        game.RunUntil(() => isThere);
        return ManagerAnnouncements.Instance.Announcements;
    }
}
