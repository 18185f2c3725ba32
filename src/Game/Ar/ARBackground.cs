using Stonewake.Engine.Places;

namespace Stonewake.Game.Ar;

/// <summary>
/// What the device's eye sees behind the content: the place, as large as it is among the content, or the player's picture, which fills the window.
/// </summary>
public class ARBackground : Component
{
    private const string Aside = "UI";

    /// <summary>In a picture nothing is far away.</summary>
    private static readonly Air ClearAir = new() { Fog = new Vector3(1000, 2000, 0), Mist = new Vector3(0, 1, 0) };

    private ViewCamera? eye, behind;
    private SpriteView? picture;
    private SceneObject? place;
    private AssetRequest<Place>? loading;
    private object? shown;

    /// <summary>All of it can be seen.</summary>
    public virtual bool IsReady => loading is null && shown is not null;

    protected override void OnCreated() => eye = Get<ViewCamera>();

    protected override void OnFrame()
    {
        var stages = ARStages.Instance;
        object wanted = stages.Chosen is { } chosen ? chosen : stages.OwnPicture!;
        if (wanted != shown)
        {
            shown = wanted;
            loading = stages.Chosen is { } next ? World.Current.Assets.LoadAsync<Place>(next.m_strGameSceneSelected) : null;
            if (loading is null) ShowPicture(stages.OwnPicture!);
        }
        if (loading is not { IsDone: true }) return;
        if (loading.Asset.Exists(out var loaded)) ShowPlace(loaded);
        loading = null;
    }

    protected override void OnLateFrame()
    {
        if (!ARKitManager.SharedInstance.Session.Exists(out var session) || !eye.Exists()) return;
        (eye.Node.Position, eye.Node.Rotation, eye.FieldOfView) = (session.Position, session.Rotation, ARSession.FieldOfView);
        if (place.Exists() && ARKitManager.SharedInstance.CameraScaler.Exists(out var scaler))
            place.Node.Place(scaler.ToContent(Vector3.Zero), Quaternion.Identity, new Vector3(ARSession.PlaceScale / scaler.m_CameraScale));
        if (picture.Exists() && picture.Sprite.Exists(out var sprite))
            picture.Node.LocalScale = new Vector3(2 * MathF.Max(1 / sprite.Bounds.Size.Y, BattleCameraManager.ScreenShape / sprite.Bounds.Size.X));
    }

    protected override void OnDestroyed()
    {
        if (place.Exists()) place.Destroy();
        if (behind.Exists()) behind.Owner.Destroy();
    }

    private void ShowPlace(Place loaded)
    {
        Clean();
        place = PlaceView.Show(loaded).Owner;
        ShowSky(true);
    }

    /// <summary>A camera of its own draws it before the content.</summary>
    private void ShowPicture(Picture own)
    {
        Clean();
        behind = new SceneObject("ARPicture").Add<ViewCamera>();
        (behind.IsOrthographic, behind.OrthographicSize, behind.Depth) = (true, 1, -1);
        (behind.Clear, behind.Background, behind.OnlyBelow) = (ClearMode.Colour, Colour.Black, behind.Owner);
        picture = new SceneObject("Picture", behind.Node) { Layer = Layers.Number(Aside) }.Add<SpriteView>();
        picture.Node.LocalPosition = new Vector3(0, 0, 2);
        picture.Sprite = new Sprite(own, new Rect(0, 0, own.Width, own.Height));
        place = PlaceView.Show(new Place { Air = ClearAir }).Owner;
        ShowSky(false);
    }

    private void Clean()
    {
        if (place.Exists()) place.DestroyNow();
        if (behind.Exists()) behind.Owner.DestroyNow();
    }

    private static void ShowSky(bool shown)
    {
        if (ARKitManager.SharedInstance.GetSceneContentCamera().Exists(out var camera)) camera.Clear = shown ? ClearMode.Sky : ClearMode.DepthOnly;
    }
}
