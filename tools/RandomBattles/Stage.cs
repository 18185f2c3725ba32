using Stonewake.Engine;
using Stonewake.Engine.Input;
using Stonewake.Paint;

namespace Stonewake.RandomBattles;

/// <summary>The real places, models and cameras, though nobody sees them.</summary>
internal sealed class Stage
{
    private readonly World world;

    public Stage(World world)
    {
        this.world = world;
        var cameras = world.Assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindBelow("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        world.Scenes.Keep(cameras);
    }

    public IBattleView View { get; } = new PlainBattleView();

    /// <summary>What came a frame later would make another battle.</summary>
    public void Await()
    {
        while (world.Assets.IsLoading) Thread.Sleep(1);
    }

    /// <summary>Whoever has won against a boss touches what it has guarded.</summary>
    public static void OpenTrunk(Scene battle)
    {
        if (battle.CurrentState != Scene.eGameState.E_WON_AND_WAIT_INTERACTION) return;
        if (battle.mGOObject.Exists(out var trunk) && trunk.Owner.ActiveSelf) Touch(trunk.Owner);
    }

    /// <summary>One after the other: what nobody has seen yet would wait and touch somebody in the next battle.</summary>
    public static void Touch(SceneObject thing)
    {
        if (InputState.Current.IsHeld) return;
        var box = thing.GetBelow<BoxShape>();
        if (box == null || BattleCameraManager.SharedInstance.Eye is not { } camera) return;
        var place = camera.WorldToScreen(box.WorldBounds.Centre);
        InputState.Current.Press(new(place.X, place.Y));
        InputState.Current.Release(new(place.X, place.Y));
    }
}
