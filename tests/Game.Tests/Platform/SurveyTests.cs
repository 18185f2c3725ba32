using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Platform;

public sealed class SurveyTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true) { GreetsPlayer = true };
    private readonly List<string> opened = [];

    public SurveyTests()
    {
        game.StartClient();
        game.LogIn();
        PersistenceManager.Instance.BubbleTaskInfo = false;
        game.World.Device.OpenAddress = address => opened.Add(address.AbsoluteUri);
    }

    public void Dispose() => game.Dispose();

    private static PersistenceManager Seen => PersistenceManager.Instance;

    /// <summary>Closes what the town opens until it asks this, now or when the player comes back.</summary>
    private bool IsAsked(string popup)
    {
        Seen.LikeGameAvailable = true;
        if (Comes(popup)) return true;
        game.Go(E_MAP);
        game.Go(E_CITY_BUILDING);
        return Comes(popup);
    }

    private bool Comes(string popup)
    {
        while (true)
        {
            game.RunUntil(static () => PopupManager.Instance.PopupsOpen
                || ScreenManager.Instance.get(ScreenCityBuilding.NAME).Exists(out var town) && town.Get<ScreenCityBuilding>()!.FinishedPopups);
            if (PopupManager.Instance.exists(popup)) return true;
            if (!PopupManager.Instance.PopupsOpen) return false;
            game.Run(0.5);
            game.Press(Stonewake.Engine.Input.Key.Back);
        }
    }

    [Fact]
    public void Who_likes_the_game_is_led_to_its_rating_and_then_left_alone()
    {
        Assert.False(IsAsked("DialogLikeGame"));
        (ZephraSettings.Current!.m_strRatingURL, ZephraSettings.Current.m_strForumURL) = ("https://rate.example/", "https://forum.example/");
        Assert.True(IsAsked("DialogLikeGame"));
        game.Run(1);
        game.Tap("ButtonYes");
        game.Press(Stonewake.Engine.Input.Key.Back);
        Assert.True(PopupManager.Instance.exists("ReviewReminder"));
        game.Tap("ButtonLater");
        Assert.False(IsAsked("ReviewReminder"));
        game.Pass(TimeSpan.FromDays(2));
        Assert.True(IsAsked("ReviewReminder"));
        game.Run(1);
        game.Tap("ButtonContinue");
        Assert.Equal(["https://rate.example/"], opened);
        game.Pass(TimeSpan.FromDays(3));
        Assert.False(IsAsked("ReviewReminder"));
    }
}
