namespace Stonewake.Game.Tests.Platform;

public sealed class ReminderTests
{
    private readonly TestGame game = new();
    private readonly List<string> said = [];

    public ReminderTests() => game.World.Device.Notify = said.Add;

    private void Pass(double seconds)
    {
        game.Host.RunFrame(seconds);
        NotificationsManager.SharedInstance.update();
    }

    /// <summary>No frame runs then.</summary>
    [Fact]
    public void A_reminder_comes_while_the_window_is_put_away()
    {
        using var played = new PlayedGame(rich: true);
        played.LogIn();
        played.World.Device.Notify = said.Add;
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, 3600);
        played.World.Pause(true);
        ((NoWindow)played.World.Window).IsFocused = false;
        played.World.Loop.RunRest();
        Assert.Empty(said);
        played.Skip(TimeSpan.FromHours(2));
        var gameTime = played.World.Clock.GameTime;
        played.World.Loop.RunRest();
        Assert.Single(said);
        Assert.Equal(gameTime, played.World.Clock.GameTime);
    }

    [Fact]
    public void Whoever_looks_elsewhere_while_the_game_starts_is_reminded_of_what_he_has()
    {
        using var played = new PlayedGame(rich: true);
        ((NoWindow)played.World.Window).IsFocused = false;
        played.World.Device.Notify = said.Add;
        played.LogIn();
        played.Pass(TimeSpan.FromDays(1.1));
        Assert.Equal(["The Long Meadow is asking where you are."], said);
    }

    /// <summary>What fills up meanwhile is nothing to him yet.</summary>
    [Fact]
    public void A_beginner_is_reminded_of_the_game_alone()
    {
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, 3600);
        GameNotificationsManager.Instance.translate();
        ((NoWindow)game.World.Window).IsFocused = false;
        Pass(4000);
        Assert.Empty(said);
        Pass(86400);
        Assert.Equal(["Tansy has found the next page. Shall we go on?"], said);
    }

    [Fact]
    public void One_reminder_comes_while_the_player_is_elsewhere()
    {
        var window = (NoWindow)game.World.Window;
        for (var level = 0; level < 4; level++) LevelManager.Instance.setPlayed($"difficulty_level_{level * 3:D4}", true);
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, 3600);
        GameNotificationsManager.Instance.translate();
        window.IsFocused = false;
        Pass(3000);
        Assert.Empty(said);
        Pass(1000);
        Pass(3 * 86400);
        Assert.Equal(["A free napstone is ready to be woken."], said);

        // What came due while he looked is no news any more.
        window.IsFocused = true;
        Pass(86400);
        window.IsFocused = false;
        Pass(1);
        Assert.Single(said);
        Pass(4 * 86400);
        Assert.Equal(2, said.Count);

        GameNotificationsManager.Instance.translate();
        NotificationsManager.SharedInstance.SetNotificationsEnabled(false);
        window.IsFocused = true;
        Pass(1);
        window.IsFocused = false;
        Pass(9 * 86400);
        Assert.Equal(2, said.Count);
        Assert.Empty(game.Messages);
    }
}
