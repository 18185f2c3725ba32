using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>A portrait of the player's avatar as it is dressed now. The model is there only until the picture is taken.</summary>
public sealed class AvatarPicture : Component
{
    private const float FieldOfView = 20, Margin = 1.08f, Sitting = 0.3f, Smoothing = 2;

    /// <summary>Where nobody else looks.</summary>
    private static readonly Vector3 Studio = new(0, -1000, 0);

    private PictureTarget? picture;

    protected override void OnCreated()
    {
        if (World.Current.Assets.HasPictures) Run(Take());
    }

    protected override void OnDestroyed()
    {
        if (picture != null) picture.Release();
    }

    private IEnumerator<Wait?> Take()
    {
        // The place of the picture is known after the first layout.
        yield return null;
        var made = CharacterHelper.CreateAvatar();
        var model = made.ModelRoot!;
        var camera = new SceneObject("Avatar Camera").Add<ViewCamera>();
        model.Node.Position = Studio;
        model.Node.LocalAngles = new Vector3(0, 160, 0);
        // Larger than it is shown, which smooths its edges.
        var size = Smoothing * RectNode.Rect.Size * World.Current.Window.Size.X / UIManager.REFERENCE_RESOLUTION.X;
        picture = new PictureTarget(Math.Max(1, (int)size.X), Math.Max(1, (int)size.Y));
        (camera.Clear, camera.Background, camera.Target, camera.OnlyBelow) = (ClearMode.Colour, Colour.Clear, picture, model);
        (camera.FieldOfView, camera.Far) = (FieldOfView, 100);
        foreach (var lid in model.GetAllBelow<CharacterEyeLid>()) lid.Hold(open: true);
        ActionsManager.SharedInstance.PlayAction(model, null, "ACTION_IDLE", false, 1, 0);
        Owner.GetOrAdd<TextureView>().Texture = picture;
        for (var end = World.Current.Clock.RealTime + Sitting; World.Current.Clock.RealTime < end;)
        {
            var box = model.GetBelow<BoxShape>().Exists(out var shape) ? shape.WorldBounds : new Bounds(Studio + Vector3.UnitY, new Vector3(1, 2, 1));
            var middle = box.Centre with { Z = Studio.Z };
            camera.Node.Position = middle - Vector3.UnitZ * (box.Size.Y * Margin / (2 * MathF.Tan(FieldOfView * MathF.PI / 360)) + box.Size.Z / 2);
            camera.Node.LookAt(middle);
            made.update();
            yield return null;
        }
        camera.Owner.Destroy();
        made.destroy();
    }
}
