namespace Stonewake.Game.Presentation.Canvases;

/// <summary>An avatar that sits for its picture, where nobody else looks.</summary>
internal sealed class AvatarSitting
{
    /// <summary>Frames that a pose needs.</summary>
    public const int PoseFrames = 2;

    private const float FieldOfView = 20, Far = 100;
    private const float FaceHeight = 1.62f, FaceDistance = 4.4f, NearDistance = 3.3f;

    private static readonly Vector3 UnderGround = new(0, -1000, 0);

    private readonly AnimatorManager avatar;
    private readonly ViewCamera camera;
    private readonly Vector3 studio;
    private readonly string layer = "";

    /// <param name="isFighter">He can hide under the ground. A model for the interface is
    /// only drawn well in the middle of the world, and hides in a layer of its own.</param>
    public AvatarSitting(AnimatorManager avatar, bool isFighter, PictureTarget picture, float turned)
    {
        (this.avatar, camera) = (avatar, new SceneObject("Avatar Camera").Add<ViewCamera>());
        var model = avatar.ModelRoot!;
        if (isFighter)
        {
            studio = UnderGround;
            // These would lift the avatar up again, into the middle of the battle.
            foreach (var modifier in model.GetAllBelow<CharacterHeightModifier>()) World.Current.DestroyNow(modifier);
        }
        else
        {
            layer = Canvas3DLayers.UnusedLayer();
            UIUtils.setLayer(model, layer);
            camera.LayerMask = Layers.Mask(layer);
        }
        model.Node.Position = studio;
        model.Node.LocalAngles = new Vector3(0, turned, 0);
        (camera.Clear, camera.Background, camera.Target, camera.OnlyBelow) = (ClearMode.Colour, Colour.Clear, picture, model);
        (camera.FieldOfView, camera.Far) = (FieldOfView, Far);
        // Frames that wait for the interface draw nothing, and the picture would stay empty.
        camera.ComponentEnabled = false;
        foreach (var lid in model.GetAllBelow<CharacterEyeLid>()) lid.Hold(open: true);
        ActionsManager.SharedInstance.PlayAction(model, null, "ACTION_IDLE", false, 1, 0);
    }

    /// <summary>Once a frame, as long as it sits.</summary>
    /// <param name="height">Of the middle of the picture.</param>
    private void Watch(float height, float distance)
    {
        var middle = studio + Vector3.UnitY * height;
        camera.Node.Position = middle - Vector3.UnitZ * distance;
        camera.Node.LookAt(middle);
        avatar.update();
    }

    /// <param name="isNear">Some hair may be cut off.</param>
    public void WatchFace(bool isNear) => Watch(FaceHeight, isNear ? NearDistance : FaceDistance);

    /// <summary>Shows all of it.</summary>
    /// <param name="margin">How much higher than the avatar the picture is.</param>
    public void WatchAll(float margin)
    {
        // Hair, hats and the rouser are pieces of their own.
        var pieces = avatar.ModelRoot!.GetAllBelow<BoxShape>().Select(static piece => piece.WorldBounds).ToArray();
        var box = pieces.Length > 0 ? pieces.Aggregate(static (all, piece) => all.With(piece)) : new Bounds(studio + Vector3.UnitY, new Vector3(1, 2, 1));
        Watch(box.Centre.Y - studio.Y, box.Size.Y * margin / (2 * MathF.Tan(FieldOfView * MathF.PI / 360)) + box.Size.Z / 2);
    }

    /// <summary>Draws the picture now.</summary>
    public void Take() => camera.DrawNow();

    public void HideRouser() => avatar.showPart(AnimatorManager.ePartToShow.E_ALL & ~AnimatorManager.ePartToShow.E_WEAPON);

    public void End()
    {
        if (layer != "") Canvas3DLayers.UnuseLayer(layer);
        camera.Owner.Destroy();
        avatar.destroy();
    }
}
