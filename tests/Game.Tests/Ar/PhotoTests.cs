using Stonewake.Engine.Input;
using Stonewake.Engine.Places;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Ar;

public sealed class PhotoTests
{
    /// <summary>A disk on which one file is slow.</summary>
    private sealed class SlowFile<T>(string slow) : IAssetLoader, IDisposable where T : Asset
    {
        private readonly ManualResetEventSlim hasCome = new();
        public Type AssetType => typeof(T);

        public Asset? Load(AssetStore store, string path)
        {
            if (path == slow) hasCome.Wait();
            return null;
        }

        public void Dispose() => hasCome.Set();
    }

    private static string[] Kept(PlayedGame game) =>
        Directory.Exists(Path.Combine(game.Folder, "Pictures", "Stonewake")) ? Directory.GetFiles(Path.Combine(game.Folder, "Pictures", "Stonewake")) : [];

    /// <summary>From the book to where the creature can be placed.</summary>
    private static void GoToPlaces(PlayedGame game, string creature = "creature_0003")
    {
        GoToPage(game, creature);
        game.Tap("ButtonAR");
        game.RunUntil(() => game.Find("ButtonDetected").Exists());
    }

    private static void GoToPage(PlayedGame game, string creature = "creature_0003")
    {
        game.LogIn();
        game.Go(E_CHARACTER_MANAGEMENT);
        game.Go(E_CHARACTER_COLLECTION);
        game.Go(E_CREATURE_VIEWER, creature);
    }

    private static void AssertAsBefore(PlayedGame game)
    {
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_CREATURE_VIEWER
            && !ScreenManager.Instance.exists("CharacterCollectionDetailAR"));
        game.Run(1);
        Assert.Equal((1, 0.005f), (game.World.Clock.TimeScale, game.World.Clock.FixedStep));
        Assert.True(ScreenManager.Instance.get("CharacterManagement")!.ActiveSelf);
        Assert.Equal(("MainCamera", false), (ViewCamera.Main!.Owner.Tag, game.World.Scenes.IsLoaded("ARCreatureCollection")));
        Assert.False(ARKitManager.SharedInstance.CheckIfInitialised());
        Assert.DoesNotContain(game.Messages,
            static message => message.StartsWith("Error", StringComparison.Ordinal) || message.StartsWith("Exception", StringComparison.Ordinal));
    }

    /// <summary>One is small, the other as high as a house.</summary>
    [Theory]
    [InlineData("creature_0003")]
    [InlineData("creature_0232")]
    public void A_guest_in_the_camera_view_cannot_become_taller_than_the_picture(string creature)
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game, creature);
        game.Tap("ButtonDetected");
        game.Run(0.5);
        var slider = game.Find("Slider")!.Get<ValueSlider>()!;
        slider.Share = 1;
        game.Run(0.5);
        var model = ObjectSearch.Find("Arena/Model/Anchor")!.GetBelow<BoxShape>()!.WorldBounds;
        Assert.InRange(ARKitManager.SharedInstance.GetSceneContentCamera()!.WorldToViewport(model.Centre with { Y = model.Max.Y }).Y, 0.5f, 1);
    }

    [Fact]
    public void A_creature_is_photographed_in_a_place_and_the_pictures_are_kept()
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game);
        game.Tap("ButtonDetected");
        game.Tap("ButtonGo");
        Assert.NotNull(ObjectSearch.Find("Arena/Model/Anchor")!.GetBelow<AEEventsController>(inactive: false));
        for (var i = 0; i < 2; i++)
        {
            game.RunUntil(() => game.Find("ButtonTakePhoto").Exists());
            game.Tap("ButtonTakePhoto");
            game.RunUntil(() => game.Find("ButtonShare").Exists());
            game.Run(1);
            game.Tap("ButtonShare");
            // Whoever is in a hurry gets it, too, and whoever presses on has it once.
            if (i > 0)
            {
                game.RunUntil(() => game.Text("Kept").Length > 0);
                game.Tap("ButtonShare");
                game.Run(1);
            }
            game.Press(Key.Back);
            Assert.Equal(E_CREATURE_VIEWER_AR, ManagerGameFlow.getThis().CurrentState);
        }
        game.RunUntil(() => Kept(game).Length >= 2);
        game.Run(0.2);
        Assert.Equal(2, Kept(game).Length);
        Assert.Empty(Directory.GetFiles(Path.Combine(game.Folder, "captures")));
        // Taps beside the creature are no place for it.
        game.Tap(game.World.Window.Size * new Vector2(0.5f, 0.8f));
        game.Tap("ButtonSelectSurface");
        game.RunUntil(() => game.Find("ButtonDetected").Exists());
        game.Press(Key.Back);
        AssertAsBefore(game);
    }

    [Fact]
    public void A_picture_that_could_not_be_kept_can_be_kept_later()
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game);
        game.Tap("ButtonDetected");
        game.Tap("ButtonGo");
        game.Tap("ButtonTakePhoto");
        game.RunUntil(() => game.Find("ButtonShare").Exists());
        game.Run(1);
        game.World.Device.PicturesFolder = game.DataFile;
        game.Tap("ButtonShare");
        game.RunUntil(static () => PopupManager.Instance.exists("DialogSystemMessage"));
        game.Run(1);
        game.Press(Key.Back);
        game.World.Device.PicturesFolder = Path.Combine(game.Folder, "Pictures");
        game.Tap("ButtonShare");
        game.RunUntil(() => Kept(game).Length == 1);
    }

    /// <summary>Whether a picture is taken or not.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_battle_stands_still_for_a_picture_and_goes_on(bool takes)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_MAP);
        game.Go(E_MAP_DETAIL, "region_0000");
        game.Go(E_TEAM_SELECTION, "level_0001", "difficulty_level_0000", "True", "False");
        game.Tap(game.Places().First().GetAllBelow<ListCreatureCircularCard>()[0].Owner);
        game.Tap("Start");
        game.RunUntil(
            static () => ScreenUI.Open is { } battle && battle.levelLoaded() && battle.GameScene.CanOpenSettings && ScreenManager.Instance.IAmIn("UI"));
        game.Tap("Settings");
        game.Tap("ButtonPhotoMode");
        game.Tap(game.World.Window.Size / 2);
        Assert.Equal((0.0001f, false, true), (game.World.Clock.TimeScale, IsSeen(), PhotoModeManager.IsPhotoModeActivated()));
        if (takes)
        {
            game.Tap("ButtonTakePhoto");
            game.RunUntil(() => game.Find("ButtonShare").Exists());
            game.Run(1);
            Assert.Equal((0.0001f, false), (game.World.Clock.TimeScale, IsSeen()));
        }
        game.Press(Key.Back);
        Assert.Equal((1, true, false), (game.World.Clock.TimeScale, IsSeen(), PhotoModeManager.IsPhotoModeActivated()));
        Assert.Equal(E_PLAYING, ManagerGameFlow.getThis().CurrentState);
        game.Tap("Settings");

        static bool IsSeen() => UIUtils.getAlpha(ScreenUI.Open!.Owner) == 1;
    }

    /// <summary>A rehearsal against the player's own defence, which can be moved to another place.</summary>
    private static void BeginContest(PlayedGame game)
    {
        game.LogIn();
        var home = CreatureManager.Instance.Obtained.Keys.Order().Take(2).ToList();
        PVPManager.Instance.setAttackTeamData(string.Join(',', home), PVPManager.DefenceTeam, "Home");
        ManagerGameFlow.getThis().addActionPVPDefenders(home, null);
        ManagerGameFlow.getThis().addActionPVPMatchmakingNext(false, null);
        game.Settle();
        game.Go(E_ARENA);
        while (PopupManager.Instance.PopupsOpen) game.Press(Key.Back);
        game.Tap("ButtonTestDefense");
        game.RunUntil(() => game.Places().First().Get<ScreenCharacterSelectionPVP>() is { IsFullyLoaded: true });
        game.Tap(game.Places().First().FindBelow("BottomCenter")!.GetBelow<ListCreatureCircularCard>()!.Owner);
        game.Tap("Start");
        if (PopupManager.Instance.PopupsOpen) game.Tap("ButtonYes");
        game.RunUntil(
            static () => ScreenUI.Open is { } battle && battle.levelLoaded() && battle.GameScene.CanOpenSettings && ScreenManager.Instance.IAmIn("UI"));
        game.RunUntil(() => game.Find("ButtonAROptions").Exists());
    }

    [Fact]
    public void A_contest_is_moved_photographed_and_brought_back()
    {
        using var game = new PlayedGame(rich: true);
        BeginContest(game);
        var arena = ObjectSearch.Find("Arena")!;
        var place = (arena.Node.LocalPosition, arena.Node.LocalRotation);

        game.Tap("ButtonAROptions");
        game.RunUntil(() => game.Find("ButtonDetected").Exists());
        game.Tap("ButtonDetected");
        // However large they become, all stay in the picture.
        game.Find("Slider")!.Get<ValueSlider>()!.Share = 1;
        game.Run(0.5);
        Assert.All(arena.GetAllBelow<BoxShape>().Where(static body => body.Owner.Name == "Model"), static body =>
            Assert.InRange(ARKitManager.SharedInstance.GetSceneContentCamera()!.WorldToViewport(body.WorldBounds.Centre).X, 0, 1));
        game.Tap("ButtonGo");
        Assert.Equal((true, 1f), (arena.ActiveInTree, game.World.Clock.TimeScale));
        Assert.Equal(ARKitManager.SharedInstance.GetSceneContentCamera(), BattleCameraManager.SharedInstance.Eye);
        game.Tap("ButtonAROptions");
        game.Tap("ButtonTakePhoto");
        game.RunUntil(() => game.Find("ButtonShare").Exists());
        game.Run(1);
        // Nobody else was there.
        Assert.Equal(0, UIUtils.getAlpha(PopupManager.Instance.get("PhotoPreview")!.FindBelow("PVPInfo")!));
        game.Press(Key.Back);
        game.Tap("ButtonAROptions");
        game.Tap("ButtonCloseAR");
        game.RunUntil(static () => !ARKitManager.SharedInstance.CheckIfInitialised());
        Assert.Equal((place, 1f, false), ((arena.Node.LocalPosition, arena.Node.LocalRotation), game.World.Clock.TimeScale, game.World.Device.CanSleep));
        Assert.Equal(BattleCameraManager.SharedInstance.SceneCam, BattleCameraManager.SharedInstance.Eye);
        Assert.Equal(ViewCamera.Main, BattleCameraManager.SharedInstance.SceneCam);
    }

    [Fact]
    public void A_contest_that_is_decided_while_it_is_moved_comes_to_its_result()
    {
        using var game = new PlayedGame(rich: true);
        BeginContest(game);
        var scene = ScreenUI.Open!.GameScene;
        ScreenUI.Open.AutoMode = true;
        // The button was pressed while the last blow fell.
        game.RunUntil(() => scene.IsAnyCreatureMoving && scene.GetThisTurnAttackerCreature() is { IsEnemy: false });
        foreach (var enemy in scene.mEnemiesMgr.Units) enemy.setLife(0);
        ARGameManager.SharedInstance.onPressedButtonAR();
        // The winners dance.
        game.RunUntil(() => scene.CurrentState is Scene.eGameState.E_WON_AND_WAIT_ANIMATIONS2 && game.Find("ButtonDetected").Exists());
        game.Press(Key.Back);
        game.RunUntil(static () => PopupManager.Instance.exists("VictoryLootPVP"));
    }

    [Theory]
    [InlineData]
    [InlineData("ButtonDetected")]
    [InlineData("ButtonDetected", "ButtonGo", "ButtonSelectSurface")]
    public void Escape_leads_back_from_everywhere(params string[] taps)
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game);
        foreach (var tap in taps) game.Tap(tap);
        game.RunUntil(() =>
        {
            if (ManagerGameFlow.getThis().CurrentState == E_CREATURE_VIEWER_AR) game.Press(Key.Back);
            return ManagerGameFlow.getThis().CurrentState != E_CREATURE_VIEWER_AR;
        });
        AssertAsBefore(game);
    }

    [Fact]
    public void A_place_that_loads_slowly_keeps_nobody()
    {
        using var game = new PlayedGame(rich: true);
        GoToPage(game);
        using (var place = new SlowFile<Place>(ARStages.Instance.Chosen!.m_strGameSceneSelected))
        {
            game.World.Assets.Add(place);
            game.Tap("ButtonAR");
            game.RunUntil(static () => ScreenManager.Instance.get("CharacterCollectionDetailAR")?.Get<IScreen>() is { IsFullyLoaded: true });
            Leave(game, () => game.Press(Key.Back));
        }
        AssertAsBefore(game);
    }

    [Fact]
    public void Whoever_leaves_while_the_stand_still_loads_is_not_led_back()
    {
        using var game = new PlayedGame(rich: true);
        GoToPage(game);
        using (var stand = new SlowFile<ObjectTemplate>("Scene/ARCreatureCollection"))
        {
            game.World.Assets.Add(stand);
            game.Tap("ButtonAR");
            game.Tap("ButtonClose");
        }
        Leave(game, static () => { });
        AssertAsBefore(game);
    }

    private static void Leave(PlayedGame game, Action press)
    {
        for (var second = 0; second < 10 && ManagerGameFlow.getThis().CurrentState == E_CREATURE_VIEWER_AR; second++)
        {
            press();
            for (var frame = 0; frame < 30; frame++) game.RunFrame();
        }
        Assert.Equal(E_CREATURE_VIEWER, ManagerGameFlow.getThis().CurrentState);
    }
}
