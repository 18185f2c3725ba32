using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Flow;

public sealed class HomeTests : IDisposable
{
    /// <summary>What a place must be told to have something to show.</summary>
    private static readonly Dictionary<eGameState, string[]> Wanted = new()
    {
        [E_MAP_DETAIL] = ["region_0001"],
        [E_TEAM_SELECTION] = ["level_0001", "difficulty_level_0000", "True", "False"],
        [E_TRIGGERED_OFFER] = ["TriggeredOffersTabbed"],
        [E_BATTLE_ENEMIES_WAVE_INFO] = ["region_0000", "level_0001", "difficulty_level_0000"],
    };

    /// <summary>A battle is left with a question, and terms are accepted or not. What a battle, a shortcut or a sale has brought needs one.</summary>
    private static readonly eGameState[] NotByEscape =
    [
        E_PLAYING, E_LEGAL_TERMS, E_VICTORY, E_PLAY_INSTANT_TICKETS_REWARDS, E_SELL_CREATURES_REWARD, E_LAND_EXPEDITIONS_COLLECT,
        E_GUILD_SHOP_PURCHASE_REWARD,
    ];

    /// <summary>A sale of glyphs only leads back to what had no room for them, and a purchase to the glyph that it brought.</summary>
    private static readonly (eGameState From, eGameState To)[] NeedsMore =
    [
        (E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL, E_TRIGGERED_OFFER), (E_GUILD_SHOP_PURCHASE, E_NEW_RUNE),
    ];

    private const int MostSteps = 8;

    private PlayedGame game = null!;

    public void Dispose() => game.Dispose();

    private static ManagerGameFlow flow => getThis();

    /// <summary>Places that are new to the game take part by themselves.</summary>
    [Fact]
    public void Escape_leads_from_every_place_back_to_the_town_and_no_text_is_cut()
    {
        game = new(rich: true);
        Assert.InRange(GoEverywhere(), 120, int.MaxValue);
    }

    /// <summary>Lessons hide things from him, and he leaves places, before their lists are complete.</summary>
    [Fact]
    public void A_newcomer_with_a_slow_machine_finds_home_too()
    {
        game = new(lessons: true, slow: true, newPlayer: static account =>
        {
            account["tutorial"]!["groups"] = List(PlayedGame.Lessons.Where(static lesson => !lesson.StartsWith("later_")));
            account["pve"]!["dungeonsDifficultyLevels"] = List(PlayedGame.EasyLevels());
        });
        Assert.InRange(GoEverywhere(farthest: 2), 90, int.MaxValue);

        static JsonArray List(IEnumerable<string> skus) => new([.. skus.Select(static sku => JsonValue.Create(sku))]);
    }

    /// <param name="farthest">Steps from the town.</param>
    /// <returns>How many places there are.</returns>
    private int GoEverywhere(int farthest = int.MaxValue)
    {
        game.LogIn();
        // Its words are long: what fits in German fits everywhere.
        TranslationsManager.Instance.setLanguageFromISOString("de", persist: true);
        flow.addActionProfileLanguage("de");
        var cut = new SortedSet<string>();
        var lost = new List<string>();
        var known = new HashSet<eGameState> { E_CITY_BUILDING };
        var open = new Queue<eGameState[]>([[]]);
        while (open.TryDequeue(out var path))
        {
            if (path.Length == farthest) break;
            Go(path);
            foreach (var next in Enum.GetValues<eGameState>().Except(NotByEscape))
            {
                if (known.Contains(next) || NeedsMore.Contains((path.LastOrDefault(), next)) || !Opens(next))
                    continue;
                known.Add(next);
                game.Run(0.6);
                cut.UnionWith(game.Places()
                    .SelectMany(static place => place.GetAllBelow<TextView>(inactive: false), static (place, text) => (place, text))
                    .Where(static shown => !shown.text.Fits)
                    .Select(static shown => $"{shown.place.Name}: {shown.text.Text}"));
                open.Enqueue([.. path, next]);
                GoHome($"{string.Join(" > ", path.Append(next))}");
                Go(path);
            }
            GoHome(string.Join(" > ", path));
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));
        Assert.Empty(cut);
        return known.Count;

        void GoHome(string from)
        {
            for (var i = 0; i < MostSteps && flow.CurrentState != E_CITY_BUILDING; i++)
            {
                // A place that is still loading does not hear the key, and nothing does while the server is asked.
                game.RunUntil(() => flow.CanChangeState && !FadeBlocker.Instance.isFading && LazyObjectLoader.getThis().CanUnload
                    && game.Places().First().Get<UIBase>() is null or (not ScreenLogin and { IsFullyLoaded: true }));
                game.Press(Key.Back);
            }
            if (flow.CurrentState == E_CITY_BUILDING && ScreenManager.Instance.IAmIn("CityBuilding")) return;
            lost.Add($"{from}: {flow.CurrentState}, {string.Join(" ", game.Places().Select(static place => place.Name))}");
            PersistenceManager.Instance.ShowOOS = false;
            GameSessionManager.SharedInstance.LogOutFromServer(false, false);
            game.LogIn();
        }
    }

    /// <summary>Whoever presses it again and again is home soon, and is not asked there whether he wants to leave the game.</summary>
    [Fact]
    public void Escape_in_a_screen_that_still_loads_leads_back_once_it_is_there()
    {
        game = new(rich: true);
        game.LogIn();
        flow.changeState(E_CHARACTER_MANAGEMENT);
        game.RunFrame();
        Assert.False(game.Places().First().Get<UIBase>()!.IsFullyLoaded);
        for (var press = 0; press < 2; press++)
        {
            InputState.Current.PressKey(Key.Back);
            game.RunFrame();
            InputState.Current.ReleaseKey(Key.Back);
            game.RunFrame();
        }
        game.RunUntil(() => flow.CurrentState == E_CITY_BUILDING && !FadeBlocker.Instance.isFading);
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    private void Go(eGameState[] path)
    {
        foreach (var step in path) game.Go(step, Wanted.GetValueOrDefault(step, []));
        // No way leads on while a place is still covered, and what lies behind it would be left out.
        game.RunUntil(() => flow.CanChangeState && flow.finishedPendingActions());
    }

    /// <summary>Ways on which nothing opens are those of popups that go back. They are not for the player.</summary>
    private bool Opens(eGameState place)
    {
        var (before, front) = (flow.CurrentState, game.Places().First());
        if (!flow.changeState(place, null, Wanted.GetValueOrDefault(place, []))) return false;
        game.Run(0.5);
        game.RunUntil(() => flow.CanChangeState && LazyObjectLoader.getThis().CanUnload);
        if (game.Places().First() != front) return true;
        flow.CurrentState = before;
        return false;
    }
}
