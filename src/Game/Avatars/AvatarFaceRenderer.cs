using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>Takes pictures of avatars, as the lists of the wardrobe show them: one after the other, each dressed for its own picture only.</summary>
public sealed class AvatarFaceRenderer : Component
{
    private const float FieldOfView = 20, Middle = 1.62f, Distance = 4.4f, NearDistance = 3.3f, Turned = 165;

    /// <summary>Larger than they are shown, which smooths their edges.</summary>
    private const int PictureSize = 256;

    /// <summary>Frames that a pose needs.</summary>
    private const int Sitting = 2;

    /// <summary>Where nobody else looks.</summary>
    private static readonly Vector3 Studio = new(0, -1200, 0);

    private readonly Queue<(TextureView Place, TAvatarData Face, bool IsNear)> waiting = new();
    private readonly List<(TextureView Place, PictureTarget Picture)> result = [];
    private bool isWorking;

    /// <summary>The picture appears in its place as soon as it is taken.</summary>
    /// <param name="isNear">Some hair may be cut off.</param>
    public void GenerateFace(TextureView place, TAvatarData faceInformation, bool isNear = false)
    {
        if (!World.Current.Assets.HasPictures) return;
        waiting.Enqueue((place, faceInformation, isNear));
        if (!isWorking) Run(GenerateFaces());
    }

    protected override void OnDestroyed() => Release(static _ => true);

    private IEnumerator<Wait?> GenerateFaces()
    {
        isWorking = true;
        // What was shown in an earlier list.
        Release(static place => !place.Exists());
        while (waiting.TryDequeue(out var next))
        {
            if (!next.Place.Exists()) continue;
            var made = CharacterHelper.CreateAvatarForCanvas(next.Face);
            if (made is null) continue;
            var model = made.ModelRoot!;
            model.Node.Position = Studio;
            model.Node.LocalAngles = new Vector3(0, Turned, 0);
            made.showPart(AnimatorManager.ePartToShow.E_ALL & ~AnimatorManager.ePartToShow.E_WEAPON);
            foreach (var lid in model.GetAllBelow<CharacterEyeLid>()) lid.Hold(open: true);
            ActionsManager.SharedInstance.PlayAction(model, null, "ACTION_IDLE", false, 1, 0);
            var camera = new SceneObject("Face Camera").Add<ViewCamera>();
            var picture = new PictureTarget(PictureSize, PictureSize);
            (camera.Clear, camera.Background, camera.Target, camera.OnlyBelow, camera.FieldOfView) = (ClearMode.Colour, Colour.Clear, picture, model, FieldOfView);
            var middle = Studio + Vector3.UnitY * Middle;
            camera.Node.Position = middle - Vector3.UnitZ * (next.IsNear ? NearDistance : Distance);
            camera.Node.LookAt(middle);
            for (var frame = 0; frame < Sitting; frame++)
            {
                made.update();
                yield return null;
            }
            camera.Owner.Destroy();
            made.destroy();
            result.Add((next.Place, picture));
            if (next.Place.Exists()) next.Place.Texture = picture;
        }
        isWorking = false;
    }

    private void Release(Func<TextureView, bool> isOld)
    {
        foreach (var (_, picture) in result.Where(taken => isOld(taken.Place))) picture.Release();
        result.RemoveAll(taken => isOld(taken.Place));
    }
}
