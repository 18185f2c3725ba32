using Stonewake.Engine.Places;

namespace Stonewake.Game.Ar;

/// <summary>What the device's eye sees behind the content: the place, as large as it is among the content.</summary>
public class ARBackground : Component
{
    private ViewCamera? eye;
    private SceneObject? place;
    private AssetRequest<Place>? loading;
    private MarketingSceneData? shown;

    /// <summary>All of it can be seen.</summary>
    public virtual bool IsReady => loading is null && shown is not null;

    protected override void OnCreated() => eye = Get<ViewCamera>();

    protected override void OnFrame()
    {
        var wanted = ARStages.Instance.Chosen;
        if (wanted != shown) (shown, loading) = (wanted, World.Current.Assets.LoadAsync<Place>(wanted.m_strGameSceneSelected));
        if (loading is not { IsDone: true }) return;
        if (loading.Asset.Exists(out var loaded)) ShowPlace(loaded);
        loading = null;
    }

    protected override void OnLateFrame()
    {
        if (!ARKitManager.SharedInstance.Session.Exists(out var session) || !eye.Exists()) return;
        (eye.Node.Position, eye.Node.Rotation, eye.FieldOfView) = (session.Position, session.Rotation, session.FieldOfView);
        if (place.Exists() && ARKitManager.SharedInstance.CameraScaler.Exists(out var scaler))
            place.Node.Place(scaler.ToContent(Vector3.Zero), Quaternion.Identity, new Vector3(ARSession.PlaceScale / scaler.m_CameraScale));
    }

    protected override void OnDestroyed()
    {
        if (place.Exists()) place.Destroy();
    }

    private void ShowPlace(Place loaded)
    {
        if (place.Exists()) place.DestroyNow();
        place = PlaceView.Show(loaded).Owner;
        if (ARKitManager.SharedInstance.GetSceneContentCamera().Exists(out var camera)) camera.Clear = ClearMode.Sky;
    }
}
