using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Flow;

public sealed class FlowTests
{
    private readonly TestGame game = new();
    private readonly ManagerGameFlow flow = getThis();
    private readonly List<string> calls = [];

    private static bool IsOpen(string screen) => ScreenManager.Instance.exists(screen);

    private void In(eGameState state) => flow.CurrentState = state;

    [Fact]
    public void A_faded_way_calls_back_when_the_new_screen_is_complete_and_lets_nobody_else_pass()
    {
        In(E_CITY_BUILDING);
        Assert.True(flow.changeState(E_MAP, FadeBlocker.FADE_BASIC, () => calls.Add("map")));
        Assert.False(flow.changeState(E_AVATAR, () => calls.Add("avatar")));
        Assert.Equal((E_CITY_BUILDING, false), (flow.CurrentState, flow.CanChangeState));
        Assert.True(game.Host.RunUntil(() => flow.CanChangeState, 100));
        Assert.Equal((E_MAP, "map"), (flow.CurrentState, string.Join(',', calls)));
        game.Host.RunSeconds(0.5);
        Assert.False(FadeBlocker.Instance.isFading);
    }

    /// <summary>A way that leads nowhere must not leave the player before a black picture.</summary>
    [Fact]
    public void A_faded_way_that_is_closed_shows_the_old_place_again()
    {
        In(E_MAP);
        flow.changeState(E_ARENA, FadeBlocker.FADE_BASIC, () => calls.Add("arena"));
        game.Host.RunSeconds(1);
        Assert.Equal((E_MAP, true, false, 0), (flow.CurrentState, flow.CanChangeState, FadeBlocker.Instance.isFading, calls.Count));
    }

    /// <summary>Under the cover he would never see that nothing goes on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_fails_on_the_way_the_player_gets_on(bool hasArrived)
    {
        static void Fail() => throw new InvalidOperationException("It can't be.");
        In(E_EXITING_BATTLE);
        flow.changeStateFromExiting(new(E_MAP)
        {
            mNeedsVisualTransition = FadeBlocker.FADE_BASIC,
            Way = () =>
            {
                if (!hasArrived) Fail();
                return Outcome.CommitTo(E_MAP).Then(Fail);
            }
        });
        Assert.True(game.Host.RunUntil(() => flow.CanChangeState && !FadeBlocker.Instance.isFading, 300));
    }

    [Fact]
    public void The_one_who_is_called_back_may_go_on_at_once()
    {
        In(E_CITY_BUILDING);
        flow.changeState(E_MAP, () => flow.changeState(E_MAP_DETAIL, () => calls.Add("detail"), "region_0000"));
        Assert.Equal((E_MAP_DETAIL, "detail"), (flow.CurrentState, calls.Single()));
    }

    /// <summary>Whatever the player was in the middle of, nobody is called who waited for something else.</summary>
    [Fact]
    public void A_reset_leads_from_every_state_to_the_splash_screen()
    {
        foreach (var state in Enum.GetValues<eGameState>())
        {
            In(state);
            flow.changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () => calls.Add(state.ToString()));
            flow.reset();
            game.Host.RunSeconds(0.5);
            Assert.Equal((state, E_SPLASH, true, true, false),
                (state, flow.CurrentState, flow.CanChangeState, IsOpen("Splash"), FadeBlocker.Instance.isFading));
        }
        Assert.Empty(calls);
    }

    [Fact]
    public void Out_of_a_battle_leads_every_way_and_where_nothing_can_be_shown_the_town()
    {
        In(E_EXITING_BATTLE);
        Assert.False(flow.changeState(E_MAP));
        Assert.True(flow.changeStateFromExiting(new(E_TRADE_SYSTEM)));
        Assert.Equal((E_CITY_BUILDING, true), (flow.CurrentState, IsOpen("CityBuilding")));
        Assert.False(flow.changeStateFromExiting(new(E_MAP)));
    }

    /// <summary>The chat lies over a battle while it ends.</summary>
    [Fact]
    public void The_result_of_a_battle_waits_until_the_player_is_back()
    {
        In(E_PLAYING);
        string[] team = [CreatureManager.Instance.addCreature("creature_0002"), CreatureManager.Instance.addCreature("creature_0106")];
        var screen = ScreenManager.Instance.enqueue("UI", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenUI>()!;
        screen.loadLevel("level_0001", "difficulty_level_0000", team);
        In(E_HEROIC_AFFECTATIONS);
        screen.GameScene.endBattle();
        game.Host.RunSeconds(0.5);
        Assert.Equal((E_HEROIC_AFFECTATIONS, false), (flow.CurrentState, PopupManager.Instance.exists("DefeatNavNew")));
        flow.changeState(E_PLAYING);
        game.Host.RunSeconds(0.5);
        Assert.True(PopupManager.Instance.exists("DefeatNavNew"));
    }
}
