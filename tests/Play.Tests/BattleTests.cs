/*
 * Plays the program end to end: a LocalServer and a DesktopHost run on one ManualClock, and a
 * single long test leads the player from the terms through two battles and back to the town. Its
 * steps build on one another, so each needs the screen that the step before has left open.
 * Waiting, tapping and picture taking all go through Frame, which moves the clock, runs one frame,
 * notes the slowest one and counts the hits on enemies. The host stays blind between pictures;
 * Shoot lets it draw and makes it blind again. Whatever reaches the problem log on the way fails
 * the test at its end.
 */
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Server;

namespace Stonewake.Play.Tests;

/// <summary>
/// The whole program, from its first start to the second battle and back to the town, by pointer and keys. Its pictures are kept beside the tests.
/// </summary>
public sealed class BattleTests : IDisposable
{
    /// <summary>
    /// Time in the game depends on the number of frames, not on the speed of the machine: Run(30)
    /// moves the clock on by 1, however long the frames take.
    /// </summary>
    private const double FrameLength = 1 / 30.0;

    /// <summary>
    /// A fresh folder for each run holds the server's database and the device's own data, so the
    /// player is new every time. Dispose deletes it.
    /// </summary>
    private readonly string data = Directory.CreateTempSubdirectory("stonewake-play-").FullName;
    private readonly VirtualScreen screen = new();
    private readonly ManualClock clock = new(new DateTime(2027, 3, 10, 12, 0, 0, DateTimeKind.Utc));
    private readonly DesktopHost host;
    private readonly LocalServer server;
    private readonly List<string> problems = [];
    /// <summary>
    /// The life of each enemy as the last frame left it. An enemy seen for the first time has no
    /// entry, so its arrival does not count as a hit.
    /// </summary>
    private readonly Dictionary<Creature, float> lives = [];
    private double longestFrame;
    private int hits;

    public BattleTests()
    {
        var log = ProblemLog.Into(problems);
        var assets = AssetFolder.Find();
        // The constructor cannot await, so it blocks on the result. Task.Run keeps the start off
        // the test's own context, which a continuation could otherwise wait for while it is
        // blocked here.
        server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = Path.Combine(data, "player.db"), AssetFolder = assets.Root, Secret = "play", Clock = new ServerClock(clock),
            NewPlayer = PlayedGame.LeaveOutLessons
        })).Result;
        host = new DesktopHost("Stonewake", assets, new PreferenceStore(null, log), log, clock);
        host.World.Window.TargetFrameRate = 0;
        host.World.Device.DataFolder = data;
        LaunchSettings.Current.ApplicationSecret = "play";
        // The port is known only once the server runs, which is why the server starts before the
        // client's settings are written.
        LaunchSettings.Current.ServerPort = server.Port;
        LaunchSettings.Current.GreetsPlayer = false;
        // Machines without a graphics card draw slowly, and nobody sees what lies between the pictures.
        host.IsBlind = true;
        // Comes last, when the port and the other settings that the program starts with are in
        // place.
        host.World.Scenes.Open("Init");
    }

    public void Dispose()
    {
        // The client goes before the screen and the server it uses. The folder goes last, since
        // the server keeps its database there until it has ended.
        host.Dispose();
        screen.Dispose();
        Task.Run(async () => await server.DisposeAsync()).Wait();
        Directory.Delete(data, recursive: true);
    }

    [Fact]
    public void A_new_player_wins_a_battle_and_goes_on_to_the_next()
    {
        RunUntil(static () => PopupManager.Instance.exists("DialogConfirmLegal"), "Nobody shows the terms.");
        Run(20);
        Shoot("start-terms");
        Tap(PopupManager.Instance.get("DialogConfirmLegal")!.FindBelow("ButtonOk")!);
        // The town alone is not enough: while Splash still exists, the next tap would come too
        // early.
        RunUntil(static () => ScreenManager.Instance.exists("CityBuilding") && !ScreenManager.Instance.exists("Splash"), "The town never opens.");
        Run(10);
        Shoot("start-town");
        GoOn("CityBuilding", "BattleButton", "Map");
        GoOn("Map", "RegionPuddingMoor", "MapDetail");
        GoOn("MapDetail", "ButtonPlay", "CharacterSelection");
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        for (var i = 0; i < 2; i++) Tap(choice.ScrollList!.getAt(i)!);
        Run(20);
        Assert.Equal(2, choice.CountSelected);
        Shoot("way-team");
        GoOn("CharacterSelection", "Start", "UI");
        RunUntil(static () => Battle is { IsAllysTurn: true }, "The first turn never comes.");
        Shoot("battle-turn");

        // The battle stands while it is paused.
        Press(Key.Back);
        RunUntil(static () => PopupManager.Instance.exists("SettingsBattle"), "No pause.");
        Run(20);
        Shoot("battle-pause");
        Tap(PopupManager.Instance.get("SettingsBattle")!.FindBelow("ButtonResume")!);
        // The next wait looks for the same popup. If this one were still there, that wait would
        // end at once with the old popup.
        RunUntil(static () => !PopupManager.Instance.PopupsOpen, "The pause does not end.");

        // It stands still for its picture, too.
        Press(Key.Back);
        RunUntil(static () => PopupManager.Instance.exists("SettingsBattle"), "No second pause.");
        Run(20);
        Tap(PopupManager.Instance.get("SettingsBattle")!.FindBelow("ButtonPhotoMode")!);
        RunUntil(static () => PopupManager.Instance.exists("BattlePhoto"), "No photograph.");
        Run(10);
        Shoot("battle-photo");
        Tap(PopupManager.Instance.get("BattlePhoto")!.FindBelow("ButtonClose")!);
        RunUntil(static () => !PopupManager.Instance.PopupsOpen, "The photograph does not end.");

        // By hand through the first wave, then by itself.
        var turns = 0;
        // Each pass waits for a friend's turn, a later wave or a popup. If it is no friend's turn,
        // the wave is looked at again before anything is touched.
        while (Battle!.CurrentSceneConfig!.Wave == 0)
        {
            RunUntil(static () => Battle is { IsAllysTurn: true } or { CurrentSceneConfig.Wave: > 0 } || PopupManager.Instance.PopupsOpen, "No turn comes.");
            if (!Battle.IsAllysTurn) continue;
            PlayTurn(turns++);
        }
        // Without this, a first wave that ended with no turn played by hand would go unnoticed.
        Assert.True(turns > 0);
        RunUntil(static () => UIUtils.getAlpha(Button("Auto")) > 0, "The next wave never comes.");
        Run(10);
        Shoot("battle-wave");
        Tap(Button("Auto"));
        Tap(Button("Speed"));
        RunUntil(static () => PopupManager.Instance.exists("VictoryNavNew"), "The battle is not won.");
        Run(36);
        Shoot("battle-won");
        // The avatar sits for his pictures.
        host.IsBlind = false;
        // The frames of this wait are really drawn, as the host is not blind; the next Shoot ends
        // that.
        RunUntil(static () => PopupManager.Instance.get("VictoryNavNew")!.FindBelow("Body")!.ActiveSelf, "Nothing is counted.");
        Run(12);
        Shoot("battle-loot");
        Run(30);
        Shoot("battle-result");

        // The first victory brings the avatar to other levels.
        RunUntil(static () => PopupManager.Instance.exists("AvatarLevelUp"), "The new level is never celebrated.");
        host.IsBlind = false;
        Run(20);
        Shoot("battle-level");
        // Takes as many celebrations as come. The 30 frames after each tap give the popup time to
        // go before it is looked for again.
        for (; PopupManager.Instance.exists("AvatarLevelUp"); Run(30)) Tap(PopupManager.Instance.get("AvatarLevelUp")!.FindBelow("ButtonCollect")!);

        Assert.True(hits > 2);
        Tap(PopupManager.Instance.get("VictoryNavNew")!.FindBelow("ButtonNext")!);
        RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"), "No second team.");
        Run(30);
        Shoot("battle-team");
        // From here on only the way into the second battle is measured; the slow frames of the
        // first start would hide it.
        longestFrame = 0;
        host.IsBlind = false;
        Tap(ScreenManager.Instance.get("CharacterSelection")!.FindBelow("Start")!.GetBelow<PushButton>()!.Owner);
        RunUntil(static () => Battle is { CurrentState: > Scene.eGameState.E_INTRO }, "No second battle.");
        // Models are built elsewhere; here they are only set up, by code that is not optimised.
        Assert.InRange(longestFrame, 0, 200);
        Shoot("battle-second");

        // All of it was as plain as on a machine without a graphics card. This is what the best ones draw.
        LaunchSettings.Current.PictureQuality = 4;
        QualitySettingsManager.SharedInstance.SetPerformanceConfiguration(4, false, false);
        Run(20);
        Battle!.enableCameraShake();
        Run(8);
        Shoot("battle-finest");

        // Out of this one, but not by accident.
        Tap(Button("Settings"));
        Run(20);
        Tap(PopupManager.Instance.get("SettingsBattle")!.FindBelow("ButtonExitBattle")!);
        Run(20);
        Shoot("battle-leave");
        Tap(PopupManager.Instance.get("DialogConfirmBattleExit")!.FindBelow("ButtonYes")!);
        // The map may be there while the battle is still being taken down, so the unloader has to
        // be gone as well before Battle is expected to be null.
        RunUntil(static () => ScreenManager.Instance.exists("MapDetail") && !ScreenManager.Instance.exists("ScenarioUnloader"), "No way out.");
        Run(20);
        Shoot("battle-left");
        Assert.Null(Battle);
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        RunUntil(static () => ScreenManager.Instance.exists("CityBuilding"), "No way to the town.");
        host.IsBlind = false;
        Run(10);
        Shoot("town-finest");
        Assert.Equal([], problems);
    }

    /// <summary>From one screen to the next, by a button or by something that holds one.</summary>
    private void GoOn(string screen, string button, string next)
    {
        var way = ScreenManager.Instance.get(screen)!.FindBelow(button)!;
        // The tap goes to the centre of the button itself, which need not be the centre of the
        // thing that holds it.
        Tap(way.GetBelow<PushButton>()!.Owner);
        RunUntil(() => ScreenManager.Instance.exists(next), $"{button} does not lead to {next}.");
        Run(20);
        Shoot("way-" + next);
    }

    /// <summary>
    /// Asked anew at each use, because the second battle is another Scene and there is none outside
    /// a battle.
    /// </summary>
    private static Scene? Battle => Scene.Current;
    private static InputState Input => InputState.Current;
    private static SceneObject Button(string name) => ScreenUI.Open!.Owner.FindBelow(name)!;
    private static Vector2 Centre(SceneObject thing) => ((RectNode)thing.Node).WorldRect.Center;

    /// <summary>Touches a spell, and then somebody whom it can be for.</summary>
    private void PlayTurn(int turn)
    {
        var spell = Button("CreatureSpell1");
        Run(10);
        Input.Press(Centre(spell));
        Run(3);
        Input.Release(Centre(spell));
        Run(12);
        if (turn == 0)
        {
            Shoot("battle-spell");
            Assert.True(Button("InGameTooltip").ActiveSelf);
        }
        // Remembered before the touch: when one friend follows another, IsAllysTurn stays true and
        // only a change of attacker shows that the touch worked.
        var attacker = Battle!.GetThisTurnAttackerCreature();
        var target = Battle.Units(enemies: true).Find(static unit => !unit.IsDead)!;
        Input.Press(Place(target));
        Run(1);
        // Worked out again, since the camera or the enemy may have moved in the frame between.
        Input.Release(Place(target));
        for (var i = 0; i < 8 && turn == 0; i++)
        {
            Run(8);
            Shoot("battle-blow" + i);
        }
        // The next turn may belong to a friend.
        RunUntil(() => Battle is not { IsAllysTurn: true } || Battle.GetThisTurnAttackerCreature() != attacker, "The touch on an enemy does nothing.");
    }

    private Vector2 Place(Creature unit)
    {
        // Aims 0.7 above the creature's origin. The viewport gives fractions of the window: (0.5,
        // 0.5) in a window of 1000 by 500 becomes (500, 250).
        var seen = BattleCameraManager.SharedInstance.SceneCam!.WorldToViewport(unit.Node.Position + new Vector3(0, 0.7f, 0));
        return new Vector2(seen.X, seen.Y) * host.World.Window.Size;
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++) Frame();
    }

    private void Frame()
    {
        clock.Advance(FrameLength);
        var start = ThreadClock.Now;
        host.World.Loop.RunFrame();
        longestFrame = Math.Max(longestFrame, ThreadClock.Now - start);
        foreach (var unit in Battle?.Units(enemies: true) ?? [])
        {
            // A loss of 1 or more within one frame is one hit: from 50 to 42 counts, from 50 to
            // 49.5 does not. Small losses do not add up, because the entry is renewed every frame.
            if (lives.TryGetValue(unit, out var before) && before - unit.Life >= 1)
            {
                hits++;
                Assert.True(unit.Canvas!.Owner.GetBelow<CreatureDamagePoints>().Exists(), "A hit is seen, but not counted.");
            }
            lives[unit] = unit.Life;
        }
    }

    private void RunUntil(Func<bool> condition, string otherwise)
    {
        // When patience runs out, a picture of the stuck screen is taken first, then the test
        // fails with the logged problems in its message.
        if (Patience.Await(condition, () => Run(1))) return;
        Shoot("battle-stuck");
        Assert.Fail(otherwise + "\n" + string.Join('\n', problems));
    }

    private static void Press(Key key)
    {
        Input.PressKey(key);
        Input.ReleaseKey(key);
    }

    /// <summary>The real pointer is elsewhere, and a second frame would take it there.</summary>
    private void Tap(SceneObject thing)
    {
        Input.Press(Centre(thing));
        Run(1);
        Input.Release(Centre(thing));
        Run(2);
    }

    /// <summary>Draws some frames first: portraits and the scene behind a curtain come late.</summary>
    private void Shoot(string name)
    {
        host.IsBlind = false;
        // At least 3 frames, and up to 60 as long as the interface is incomplete. Frame is handed
        // on below, so that frames run for the picture are timed and searched for hits like
        // others.
        for (var frame = 0; frame < 3 || !host.Ui.IsComplete && frame < 60; frame++) Frame();
        host.Shoot(name, Frame);
        host.IsBlind = true;
    }
}
