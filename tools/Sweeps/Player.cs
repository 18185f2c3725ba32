using Stonewake.Engine.Input;
using Stonewake.Monkeys;
using Stonewake.Tests;
using Stonewake.Weeks;
using static Stonewake.Game.Flow.ManagerGameFlow;

namespace Stonewake.Sweeps;

/// <summary>A game that is played, and what a sweep wants to know of it.</summary>
internal sealed class Player(PlayedGame game) : IDisposable
{
    private const int Patience = 6000, LongestLesson = 60, BetweenLessons = 5;

    /// <summary>What has been paid out wants to be taken, and the choice of a badge goes together with what it is for.</summary>
    public static readonly string[] Answered = ["PopupSellCreaturesReward", "PopupHeroicUpgrade"];

    public PlayedGame Game => game;
    public static ManagerGameFlow Flow => getThis();
    public Eyes Eyes { get; } = new(new Report(0));

    /// <summary>Of whom the command line speaks; 0 for somebody rich.</summary>
    public static int NamedLevel { get; set; }

    /// <param name="level">Of somebody who has nothing else yet. <see cref="Grow"/> has a whole game.</param>
    public static Player Begin(bool rich = false, int level = 0, DateTime? now = null, Action<JsonObject>? more = null) => LogIn(new PlayedGame(rich, account =>
    {
        if (level > 0) account["profile"]!["level"] = level;
        more?.Invoke(account);
    }, now));

    /// <summary>Whoever the command line names. Somebody rich has a guild of his own.</summary>
    public static Player BeginNamed(string language = "en", Func<ManualClock, PreferenceStore, World>? window = null)
    {
        if (NamedLevel > 0) return Grow(NamedLevel, language, window);
        var player = LogIn(new PlayedGame(rich: true, language: language, window: window));
        GuildLife.Found(player);
        return player;
    }

    /// <summary>His lists take their time.</summary>
    public static Player Grow(int level, string language = "en", Func<ManualClock, PreferenceStore, World>? window = null)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-sweep-").FullName;
        var evening = Grown.Keep(level, folder);
        var player = LogIn(new PlayedGame(now: evening, language: language, window: window, slow: true, folder: folder));
        player.Rest();
        // The next one may begin some seconds later.
        do
        {
            while (player.Learn()) player.GoBack();
            player.Wait(BetweenLessons);
        }
        while (TutorialManager.Instance.IsShowing);
        return player;
    }

    private static Player LogIn(PlayedGame game)
    {
        game.LogIn();
        return new Player(game);
    }

    public void Dispose() => game.Dispose();

    public string Open => string.Join('+', game.Places().Select(static place => Name(place)));
    public static string Name(SceneObject place) => place.Name.Replace("(Clone)", "");
    public bool InTown => Open == "ScreenCityBuilding" && Flow.CurrentState == eGameState.E_CITY_BUILDING;

    /// <summary>Waits as long as somebody with patience; the game's clock goes on meanwhile.</summary>
    public bool Until(Func<bool> condition, int milliseconds = Patience)
    {
        try { game.RunUntil(condition, milliseconds); }
        catch (TimeoutException) { return false; }
        return true;
    }

    /// <summary>Until everything is there and has come to rest.</summary>
    public bool Rest()
    {
        if (Until(() => Flow.CanChangeState && game.Places().All(static place => place.Get<UIBase>() is not { IsFullyLoaded: false })
            && !NetworkManager.SharedInstance.IsWaitingForCommandResponse(),
            3000)) return Wait(0.5);
        return false;
    }

    /// <summary>Hears who speaks, and goes where the hand points.</summary>
    /// <returns>There was a lesson.</returns>
    public bool Learn()
    {
        var taps = 0;
        for (; taps < LongestLesson && TutorialManager.Instance.IsShowing; taps++)
        {
            if (TutorialDialog.Open.Exists(out var dialog)) game.Tap(((RectNode)dialog.Owner.Node).WorldRect.Center);
            else if (TutorialManager.Instance.GetCurrentHighlight().Exists(out var hand)) game.Tap(new Vector2(hand.Node.Position.X, hand.Node.Position.Y));
            else Wait(1);
            Until(() => Flow.CanChangeState, 3000);
        }
        return taps > 0;
    }

    public bool Wait(double seconds)
    {
        game.Run(seconds);
        return true;
    }

    /// <summary>By Escape alone, as far as it leads.</summary>
    public bool GoBack(int most = 10)
    {
        for (var press = 0; press < most && !InTown; press++)
        {
            game.Press(Key.Back);
            Rest();
        }
        return InTown;
    }

    /// <summary>Whoever can't get there begins anew, and tells it. Battles have a way out of their own, and a card that was begun is finished first.</summary>
    public void GoHome(Faults faults)
    {
        if (InTown) return;
        var (from, state) = (Open, Flow.CurrentState);
        if (GoBack()) return;
        // A question may stand in the way, which Escape takes back.
        game.Press(Key.Back);
        Rest();
        if (TryTap("ButtonNo") && GoBack()) return;
        if (Scene.Current is null && !Array.Exists(Answered, from.StartsWith) && game.Places().FirstOrDefault()?.Get<IPopup>() is null or { CanClose: true }) faults.Add($"Escape doesn't lead home from {from} ({state}), but to {Open} ({Flow.CurrentState})");
        Again();
    }

    public bool TryTap(string name)
    {
        try { game.Tap(name); }
        catch (InvalidOperationException) { return false; }
        Rest();
        return true;
    }

    /// <summary>A tap on the town's first button leads where it should, and back.</summary>
    public bool TownAnswers()
    {
        if (!InTown) return false;
        TryTap("BattleButton");
        return Until(() => Flow.CurrentState == eGameState.E_MAP, 3000) && Rest() && GoBack();
    }

    /// <summary>The program anew, also from a dead town.</summary>
    public void Again()
    {
        game.StartClient();
        game.LogIn();
    }

    /// <summary>Nothing that the player sees is gone after a restart, and nothing is new.</summary>
    /// <param name="except">What may differ.</param>
    public string Lost(Func<string, bool>? except = null)
    {
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        var after = Holdings.Now();
        return string.Join("; ",
            before.Keys.Union(after.Keys).Where(key => except?.Invoke(key) != true && before.GetValueOrDefault(key, "-") != after.GetValueOrDefault(key, "-"))
                .Select(key => $"{key}: {before.GetValueOrDefault(key, "-")} -> {after.GetValueOrDefault(key, "-")}"));
    }

    /// <summary>How many letters wait for him.</summary>
    public int Letters()
    {
        Flow.addActionInboxGetAll();
        game.Settle();
        Wait(1);
        return Enum.GetValues<InboxManager.eInboxCategory>().Sum(static tray => InboxManager.Instance.getTray(tray)?.Count ?? 0);
    }

    /// <summary>What client or server complained about since the last call.</summary>
    public string Complaints()
    {
        lock (game.Messages)
        {
            var all = string.Join(" | ",
                game.Messages.Where(static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"))
                    .Distinct());
            game.Messages.Clear();
            return all;
        }
    }
}
