using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Tools;

public sealed class DebugMenuTests : IDisposable
{
    private readonly PlayedGame game = new(tools: true);

    public DebugMenuTests() => game.LogIn();
    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(299, 299, 3.2, true)]
    [InlineData(300, 10, 3.2, false)]
    [InlineData(10, 10, 2.8, false)]
    public void A_long_press_in_the_corner_opens_it(float x, float y, double seconds, bool opens)
    {
        World.Current.Clock.TimeScale = 0.01f;
        InputState.Current.Press(new Vector2(x, y));
        game.Run(seconds);
        InputState.Current.Release(new Vector2(x, y));
        game.Run(1);
        Assert.Equal(opens, PopupManager.Instance.exists("Cheats"));
    }

    [Fact]
    public void Messages_can_be_read_by_their_tags_and_the_device_tests_itself()
    {
        game.Press(Key.F1);
        game.Tap("DebugConsole");
        var messages = ScreenManager.Instance.get("Debug")!;
        Choose("[__TESTS__]");
        Choose("[__VARS__]");
        var lines = Lines();
        Assert.Contains("Game state: E_CITY_BUILDING", lines);
        Assert.Equal(2, lines.Count(static line => line.Contains("has passed = True")));
        Choose("[__CLOSE__]");
        Assert.False(ScreenManager.Instance.exists("Debug"));

        void Choose(string filter)
        {
            game.Tap(messages.GetAllBelow<ScreenDebugType>().Find(row => row.Owner.GetBelow<TextView>()!.Text == filter)!.Owner.FindBelow("Button")!);
            game.Run(1);
        }

        List<string> Lines() => messages.GetAllBelow<TextView>().ConvertAll(static text => text.Text);
    }

    [Fact]
    public void What_is_loaded_can_be_seen_by_its_kind()
    {
        game.Press(Key.F1);
        game.Tap("Loaded");
        var kinds = game.Find("Kind")!.Get<Dropdown>()!;
        foreach (var (kind, thing) in new[] { ("ObjectTemplate", "UI/Screens/ScreenCityBuilding"), ("Component", "GameLoop"), ("SceneObject", "GameContext") })
        {
            kinds.Value = kinds.Options.FindIndex(option => option.StartsWith(kind + ":", StringComparison.Ordinal));
            Assert.Contains(PopupManager.Instance.get("Loaded")!.GetAllBelow<TextView>(), text => text.Text.EndsWith(thing, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void A_battle_rates_the_machine_and_the_game_begins_anew()
    {
        game.Press(Key.F1);
        game.Tap("RateDevice");
        game.RunUntil(static () => ScreenManager.Instance.exists("UI"));
        game.RunUntil(static () => ManagerFirstInitialization.getThis().State == ManagerFirstInitialization.eState.E_FINISH);
        game.LogIn();
        Assert.True(ScreenManager.Instance.exists(ScreenCityBuilding.NAME));
    }

    [Fact]
    public void The_time_that_a_player_takes_to_load_is_measured()
    {
        game.Press(Key.F1);
        foreach (var (id, expected) in new[] { ("", "Enter UserID"), ("77", "No such player"), (GameSessionManager.SharedInstance.GetUID(), " s") })
        {
            game.Write("TestSpeedUserId", id);
            game.Tap("NETvsHDSpeed");
            game.RunUntil(() => game.Text("TestSpeedNetTime").EndsWith(expected, StringComparison.Ordinal)
                && game.Text("TestSpeedHDTime").EndsWith(expected, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void Downloads_ask_show_their_errors_and_repair_themselves()
    {
        game.Press(Key.F1);
        game.Tap("Downloads");
        Wait("NOT_STARTED");
        var connection = game.Find("Connection")!.Get<Dropdown>()!;
        connection.Value = (int)NetworkReachability.CarrierData;
        game.Tap("Forbid");
        Wait("ERROR NO_WIFI");
        connection.Value = (int)NetworkReachability.None;
        Wait("ERROR NO_CONNECTION");
        connection.Value = (int)NetworkReachability.CarrierData;
        game.Tap("Allow");
        game.Tap("Fetch");
        Wait("DOWNLOADING");
        Wait("SUCCESSFUL");
        game.Tap("Spoil");
        Wait("ERROR UNKNOWN");
        game.Tap("Fetch");
        Wait("SUCCESSFUL");

        void Wait(string status) => game.RunUntil(() => game.Find("Status")?.Get<TextView>()?.Text == status);
    }
}
