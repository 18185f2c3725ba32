using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Presentation;

/// <summary>Models inside the interface.</summary>
public sealed class CanvasTests
{
    private readonly TestGame game = new();

    private Canvas3DCreature Show(string sku)
    {
        var canvas = new SceneObject("canvas", rect: true).Add<Canvas3DCreature>();
        canvas.configureScene(CreatureManager.Instance.cloneFromBase(sku)!, "CharacterViewer",
            0, CreatureHolder.eMode.E_CHARACTER_VIEWER_SCREEN, withPlatform: false);
        return canvas;
    }

    [Fact]
    public void A_creature_is_loaded_and_then_finished_by_its_screen()
    {
        var canvas = Show("creature_0002");
        Assert.False(canvas.Initialized);
        game.RunUntil(() => canvas.Initialized);
        canvas.configure();
        Assert.True(canvas.Loaded);
        Assert.Equal(canvas.Layer, Stonewake.Engine.Graphics.Layers.Name(canvas.Prefab!.Layer));
        canvas.deallocate();
        game.Host.RunFrame();
        Assert.True(canvas.Prefab == null);
    }

    [Fact]
    public void Who_comes_again_at_once_has_ground_under_the_feet()
    {
        var canvas = new SceneObject("canvas", rect: true).Add<Canvas3DCreature>();
        for (var i = 0; i < 2; i++)
        {
            canvas.configureScene(CreatureManager.Instance.cloneFromBase("creature_0002")!, "CharacterSelection",
                0, CreatureHolder.eMode.E_CHARACTER_SELECTION_POPUP, withPlatform: true);
            game.RunUntil(() => canvas.Prefab != null);
        }
        Assert.Equal(["Model", "Plane(Clone)", "Platform(Clone)"], canvas.Prefab!.Node.Children.Select(static part => part.Owner.Name));
    }

    [Fact]
    public void Canvases_have_layers_of_their_own_and_give_them_back()
    {
        var canvases = Enumerable.Range(0, 5).Select(_ => Show("creature_0002")).ToList();
        Assert.Equal(["Canvas3D", "Canvas3Db", "Canvas3Dc", "Canvas3Dd", "Canvas3De"], canvases.Select(static canvas => canvas.Layer));
        canvases[1].Owner.DestroyNow();
        Assert.Equal("Canvas3Db", Show("creature_0002").Layer);
    }

    [Fact]
    public void The_town_does_not_stay_behind_the_next_place_when_it_is_left_while_it_loads()
    {
        var canvas = new SceneObject("canvas", rect: true).Add<Canvas3DCityBuilding>();
        canvas.configureScene(0);
        canvas.Owner.DestroyNow();
        game.RunUntil(static () => !World.Current.Assets.IsLoading);
        for (var frame = 0; frame < 3; frame++) game.Host.RunFrame();
        Assert.False(World.Current.Scenes.IsLoaded("CityBuilding"));
    }

    [Theory]
    [InlineData(100, 112.5f)]
    [InlineData(-30, 337.5f)]
    public void A_model_with_slots_comes_to_rest_in_the_middle_of_one(float left, float rests)
    {
        var model = new SceneObject("model");
        model.Node.LocalAngles = new(0, left, 0);
        var touch = new SceneObject("quad").Add<TactileController>();
        touch.configure(model, true, false, 0, 0);
        touch.setIntertiaToSlots(8);
        game.Host.RunSeconds(0.5);
        Assert.Equal(rests, (model.Node.LocalAngles.Y + 360) % 360, 0.1f);
    }

    [Fact]
    public void The_same_hand_turns_a_model_as_far_however_many_pictures_there_are()
    {
        var quad = new SceneObject("quad", rect: true);
        UIManager.Instance.addElementToLayer(quad, UIManager.eUILayer.E_NORMAL_UI, false);
        quad.Add<TouchArea>();
        var turned = Fling(30);
        Assert.InRange(turned, 90, 180);
        Assert.Equal(turned, Fling(60), 5f);
        Assert.Equal(turned, Fling(144), 5f);

        float Fling(int pictures)
        {
            var (model, pointer, begin) = (new SceneObject("model"), InputState.Current, ((RectNode)quad.Node).WorldRect.Center);
            quad.GetOrAdd<TactileController>().configure(model, true, false, 0, 0);
            pointer.Press(begin);
            game.Host.RunFrame(1.0 / pictures);
            for (var i = 1; i <= pictures / 10; i++)
            {
                pointer.Move(begin - new Vector2(1000f * i / pictures, 0));
                game.Host.RunFrame(1.0 / pictures);
            }
            pointer.Release(pointer.Position);
            for (var i = 0; i < 2 * pictures; i++) game.Host.RunFrame(1.0 / pictures);
            return (model.Node.LocalAngles.Y + 360) % 360;
        }
    }

    /// <summary>A screen with a creature on it, and a place for particles.</summary>
    private sealed class Sheet : UIBase
    {
        protected override void Remove() { }
    }

    private static Sheet Open(SceneObject window)
    {
        var sheet = new SceneObject("sheet", window.Node, rect: true).Add<Sheet>();
        _ = new SceneObject("ParticlesHolder", sheet.Node, rect: true);
        ParticlesHolder.Attach(sheet);
        return sheet;
    }

    [Fact]
    public void Only_the_front_screen_shows_its_particles()
    {
        GlobalConfiguration.MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI = -1;
        var window = new SceneObject("window", rect: true);
        var screen = Open(window);
        var holder = ParticlesHolder.SharedInstance!;
        SceneObject below = new("below"), above = new("above");
        holder.RegistryUIParticleToCurrentUIBase(below);

        var popup = Open(window);
        holder.RegistryUIParticleToCurrentUIBase(above);
        // The screen had just opened itself.
        var late = new SceneObject("late", screen.Node);
        holder.RegistryUIParticleToCurrentUIBase(late);
        Assert.Equal((false, true, false), (below.ActiveSelf, above.ActiveSelf, late.ActiveSelf));
        Assert.Equal(popup.Node, holder.Node.Parent!.Parent);

        ParticlesHolder.Release(popup);
        popup.Owner.DestroyNow();
        Assert.True(below.ActiveSelf && late.ActiveSelf);
        Assert.Equal(screen.Node, holder.Node.Parent!.Parent);
        ParticlesHolder.Release(screen);
        Assert.True(ParticlesHolder.SharedInstance == null);
    }

    [Fact]
    public void Particles_are_drawn_as_wide_as_a_window_that_was_resized()
    {
        var rig = new SceneObject("Rig", new SceneObject("Scene Cameras").Node);
        var camera = new SceneObject("Camera", rig.Node).Add<ViewCamera>();
        new SceneObject("particles", new SceneObject("window", rect: true).Node, rect: true).Add<Canvas3DParticles>().configureScene("Rig");
        ((NoWindow)game.World.Window).Size = new(1000, 1000);
        game.Host.RunFrame();
        Assert.Equal(camera.Target!.Height, camera.Target.Width);
    }

    [Fact]
    public void A_creature_is_drawn_as_finely_as_a_window_that_was_made_larger()
    {
        var canvas = Show("creature_0002");
        game.RunUntil(() => canvas.Initialized);
        var before = canvas.Camera!.Target!.Width;
        ((NoWindow)game.World.Window).Size *= 2;
        game.Host.RunFrame();
        Assert.Equal(2 * before, canvas.Camera.Target.Width);
    }

    [Fact]
    public void A_creature_is_lifted_out_of_its_screen_and_put_back()
    {
        var window = new SceneObject("window", rect: true);
        var sheet = new SceneObject("sheet", window.Node, rect: true).Add<Sheet>();
        var effect = sheet.Owner.Add<CreatureCanvas3DExtractFX>();
        var canvas = new SceneObject("creature", sheet.Node, rect: true).Add<CreatureCanvas3D>();
        canvas.setUp(CreatureManager.Instance.cloneFromBase("creature_0002")!);
        var picture = canvas.Get<Canvas3D>()!.RenderTexture!;

        effect.__putOnFront();
        game.Host.RunSeconds(0.3);
        Assert.Equal((window.Node, 1.5f), (picture.Node.Parent, picture.Node.LocalScale.X));
        effect.__beginRestore();
        game.Host.RunSeconds(0.3);
        Assert.Equal((canvas.Node, 1f), (picture.Node.Parent, picture.Node.LocalScale.X));
        Assert.Equal(["sheet"], window.Node.Children.Select(static child => child.Owner.Name));
    }
}
