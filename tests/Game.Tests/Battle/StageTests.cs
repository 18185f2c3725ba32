using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Tests.Battle;

/// <summary>A battle with a picture: a place, cameras and a player who touches units.</summary>
public sealed class StageTests
{
    private readonly TestGame game = new();
    private readonly Scene scene;

    private sealed class Screen : IBattleView
    {
        public readonly List<string> Flags = [];
        public int Choices;

        public bool IsCovered => false;
        public void showWaveFlag(float seconds, string title, int wave, int waves, Colour colour) => Flags.Add($"{title} {wave}/{waves}");
        public void setVisibility(bool visible, bool fullUI) { }
        public void ShowSettingsButton(bool visible) { }
        public void setLevelInfoVisible(bool visible) { }
        public void configureSpells(Creature unit, Avatar? avatar) { }
        public void configureBossSpells(Creature boss, List<Creature> minions) { }
        public void OnSpellSelected() => Choices++;
        public void setFlag(int wave, int waves) { }
        public void MarkUnits(Creature? acting, Creature? wanted) { }
        // The camera waits for a boss to enter.
        public IAppearance? Summon(Scene scene, bool allies, bool afterBoss) =>
            scene.IsBossWave ? SummonAnimation.GetSummonAnimation(scene, afterBoss, allies) : null;

        public void onMusicEvent(string name, string argument) { }
    }

    private readonly Screen screen = new();

    public StageTests()
    {
        var cameras = game.World.Assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindBelow("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        game.World.Scenes.Keep(cameras);
        scene = new Scene(screen);
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0000", "creature_0106", "creature_0330"]);
        Assert.True(Patience.Await(() => game.World.Assets.IsLoaded<ObjectTemplate>("Scene/PuddingMoor_01")));
    }

    private void Touch(Vector2 at)
    {
        InputState.Current.Press(at);
        game.Host.RunFrame();
        scene.update();
        InputState.Current.Release(at);
        game.Host.RunFrame();
    }

    private void RunUntil(Scene.eGameState state) => Assert.True(game.Host.RunUntil(() =>
    {
        scene.update();
        return scene.CurrentState == state;
    }, 2000), $"{scene.CurrentState} goes on for ever.");

    /// <summary>It would be seen behind the town.</summary>
    [Fact]
    public void Nothing_of_a_place_stays_after_the_battle()
    {
        // The first place opens before the other one comes.
        game.Host.RunFrame();
        scene.loadLevel("sd_level_0032", "sd_difficulty_0032", ["creature_0000", "creature_0106", "creature_0330"]);
        Assert.True(Patience.Await(() => game.World.Assets.IsLoaded<ObjectTemplate>("Scene/HoneyglassMine_01")));
        RunUntil(E_WAIT_FOR_SELECTION);
        Assert.Equal("HoneyglassMine_01", game.World.ActiveScene.Name);
        scene.destroy();
        game.Host.RunFrame();
        Assert.Empty(game.World.ActiveScene.Roots);
    }

    [Fact]
    public void Everybody_stands_in_the_picture_and_can_be_touched()
    {
        RunUntil(E_WAIT_FOR_SELECTION);
        game.Host.RunFrame();
        Assert.Equal(["Nettle Lane 1/2"], screen.Flags);
        Assert.Equal("PuddingMoor_01", game.World.ActiveScene.Name);
        var camera = BattleCameraManager.SharedInstance.SceneCam!;
        foreach (var unit in scene.Units(true).Concat(scene.Units(false)))
        {
            var seen = camera.WorldToViewport(unit.Model!.Node.Position);
            Assert.True(seen.X is > 0 and < 1 && seen.Y is > 0 and < 1, $"{unit.CreatureSku} at {unit.Model.Node.Position} is seen at {seen}.");
            Assert.Equal(unit.IsEnemy, seen.X > 0.5f);
        }

        // Nobody can touch what is hidden.
        var target = scene.Units(true).Find(unit => !unit.hasInvisible())!;
        var life = target.Life;
        scene.GetThisTurnAttackerCreature()!.Effects.RemoveAll(ISpellIngredient.eType.E_BLIND);
        var body = target.Model!.FindChild("Model")!;
        if (body.Get<BoxShape>() == null) body.Add<BoxShape>();
        body.Layer = Layers.Number("Models");
        Touch(Vector2.Zero);
        Assert.Equal(E_WAIT_FOR_SELECTION, scene.CurrentState);
        // A large friend before it does not catch the touch.
        foreach (var other in scene.Units(true).FindAll(unit => unit != target)) other.Model!.FindChild("Model")!.Get<BoxShape>()!.Size *= 4;
        var at = camera.WorldToScreen(body.Get<BoxShape>()!.WorldBounds.Centre);
        Touch(new Vector2(at.X, at.Y));
        Assert.Equal(target, scene.GetThisTurnTargetCreature());
        RunUntil(E_END_OF_TURN);
        Assert.True(target.Life < life);
    }

    /// <summary>The signs for aiming would stand over them in the enemies' turns, too.</summary>
    [Fact]
    public void What_enemies_choose_is_not_shown()
    {
        Assert.True(game.Host.RunUntil(() =>
        {
            scene.update();
            if (scene.CurrentState == E_WAIT_FOR_SELECTION) scene.Tap(scene.Units(true).Find(static unit => !unit.IsDead)!);
            return scene.CurrentState == E_END_OF_TURN && scene.GetThisTurnAttackerCreature()!.IsEnemy;
        }, 8000));
        Assert.Equal(0, screen.Choices);
    }

    /// <summary>Where a leader stands is marked on the enemies' side only, and a boss decides the fight.</summary>
    [Theory]
    [InlineData("normal", true)]
    [InlineData("miniBoss", true)]
    [InlineData("boss", false)]
    public void Whoever_wakes_on_the_players_side_stands_there_and_can_be_touched(string type, bool changes)
    {
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0000", "creature_0106"],
            enemies: $"sku:creature_0106,level:5,type:{type};sku:creature_0000,level:5,xHp:100,xAttack:0.1");
        scene.AutoMode = true;
        RunUntil(E_DO_ATTACK);
        var fallen = scene.Units(true)[0];
        fallen.markNecro(true);
        fallen.die();
        RunUntil(E_END_OF_TURN);
        RunUntil(E_DO_ATTACK);
        game.Host.RunSeconds(2);
        Assert.Equal((changes, !changes), (scene.Units(false).Contains(fallen), fallen.IsDead));
        Assert.True(fallen.Model.Exists(out var model) && model.FindChild("Model")!.Get<BoxShape>()!.ComponentEnabled == changes);
    }

    [Fact]
    public void Whoever_is_a_turnip_when_the_next_wave_comes_is_himself_again()
    {
        scene.AutoMode = true;
        RunUntil(E_DO_ATTACK);
        var friend = scene.Units(false)[0];
        friend.addActiveIngredient(TestBattle.Effect("polymorph turns:9,animation:morph_turnip"));
        friend.setPolymorph("morph_turnip");
        scene.Units(true).ForEach(static enemy => enemy.setLife(0));
        Assert.True(game.Host.RunUntil(() =>
        {
            scene.update();
            return scene.CurrentSceneConfig!.Wave == 1;
        }, 2000));
        RunUntil(E_DO_ATTACK);
        Assert.True(friend.Exists() && friend.Model.Exists(out var model) && model.ActiveInTree);
        Assert.Equal("creature_0000", friend.CreatureSku);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_falls_or_freezes_beside_his_victim_is_seen_on_his_way_home(bool freezes)
    {
        RunUntil(E_WAIT_FOR_SELECTION);
        var friend = scene.Units(false)[0];
        var (model, body) = (friend.Model!.Node, friend.Anim!.Body!.Node);
        var home = model.Position;
        model.Position = scene.Units(true)[0].Model!.Node.Position;
        var (way, before, longest) = (Vector3.Distance(home, model.Position), body.Position, 0f);
        if (freezes) friend.addActiveIngredient(TestBattle.Effect("frost turns:1"));
        else friend.setLife(0);
        friend.StopActions();
        friend.IsPlayingAction = true;
        for (var i = 0; i < 60; i++)
        {
            game.Host.RunFrame();
            (longest, before) = (MathF.Max(longest, Vector3.Distance(body.Position, before)), body.Position);
        }
        Assert.Equal((home, home), (model.Position, body.Position));
        Assert.InRange(longest, 0, way / 2);
    }

    [Fact]
    public void A_critical_blow_is_seen_from_near()
    {
        RunUntil(E_WAIT_FOR_SELECTION);
        game.Host.RunFrame();
        var camera = BattleCameraManager.SharedInstance.SceneCam!;
        var (stand, target) = (camera.Node.Position, scene.Units(true)[0].Model!);
        float Distance() => (camera.Node.Position - target.Node.Position).Length();
        var far = Distance();

        AEEffectCamera.SetExtraFOV(4.18f);
        ActionsManager.SharedInstance.PlayAction(scene.Units(false)[0].Model, [target],
            "ACTION_ATTACK_SPELL", critical: true, 1, 0, killAllPreviousActions: true);
        game.Host.RunSeconds(0.9);
        Assert.True(Distance() < 0.8f * far);
        Assert.InRange(camera.FieldOfView, 20.8f, 22);
        game.Host.RunSeconds(1);
        Assert.Equal(stand, camera.Node.Position);
        Assert.Equal(25, camera.FieldOfView, 0.001f);
    }

    [Fact]
    public void A_boss_is_seen_nearer_as_long_as_the_window_is_narrow()
    {
        RunUntil(E_WAIT_FOR_SELECTION);
        var camera = BattleCameraManager.SharedInstance.SceneCam!;
        Resize(1440);
        scene.CurrentScenario!.playCameraAction(Scenario.eCameraType.E_CAMERA_BOSS_IN);
        game.Host.RunSeconds(1);
        // While he still enters.
        Resize(1920);
        game.Host.RunSeconds(5);
        Assert.Equal(25, camera.FieldOfView, 0.001f);
        Resize(1440);
        Assert.InRange(camera.FieldOfView, 25, 4 / 3f * 24);
        scene.destroy();
        game.Host.RunSeconds(0.1);
        Assert.Equal(4 / 3f * 25, camera.FieldOfView, 0.001f);

        void Resize(int width)
        {
            ((NoWindow)game.World.Window).Size = new Vector2(width, 1080);
            game.Host.RunSeconds(0.1);
        }
    }

    [Fact]
    public void A_boss_leaves_a_trunk_that_waits_for_a_touch()
    {
        // There is no server that could hear of it.
        LevelManager.Instance.getDifficultyLevel("difficulty_level_0021")!.Rewards = "";
        scene.loadLevel("level_0008", "difficulty_level_0021", ["creature_0000", "creature_0106", "creature_0330"]);
        Assert.True(Patience.Await(() => game.World.Assets.IsLoaded<ObjectTemplate>("Scene/PuddingMoor_03")));
        RunUntil(E_WAIT_FOR_SELECTION);
        var trunk = scene.mGOObject!.Owner;
        Assert.False(trunk.ActiveSelf);
        Scene.TEnd? end = null;
        scene.Ended += how => end = how;
        foreach (var enemy in scene.Units(enemies: true)) enemy.die();
        RunUntil(E_WON_AND_WAIT_INTERACTION);
        Assert.True(game.Host.RunUntil(() =>
        {
            scene.update();
            return trunk.ActiveSelf;
        }, 500));
        var seen = BattleCameraManager.SharedInstance.SceneCam!.WorldToViewport(trunk.Node.Position);
        Assert.True(seen.X is > 0 and < 1 && seen.Y is > 0 and < 1, $"The trunk is seen at {seen}.");
        Assert.Equal("The trunk is yours. Tap it!", ObjectSearch.FindAll<FloatingFeedbackText>().Single().Owner.FindBelow("Text")!.Get<TextView>()!.Text);

        foreach (var opens in new[] { false, true })
        {
            game.Host.RunUntil(() =>
            {
                scene.update();
                return false;
            }, 600);
            Assert.Null(end);
            var place = BattleCameraManager.SharedInstance.SceneCam!.WorldToScreen(trunk.GetBelow<BoxShape>()!.WorldBounds.Centre);
            Touch(opens ? new Vector2(place.X, place.Y) : Vector2.Zero);
            game.Host.RunUntil(() =>
            {
                scene.update();
                return end is not null;
            }, 200);
            Assert.Equal(opens, end is { Victory: true });
        }
    }
}
