using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>Takes pictures of avatars, as the lists of the wardrobe show them: one after the other, each dressed for its own picture only.</summary>
public sealed class AvatarFaceRenderer : Component
{
    private const float Middle = 1.62f, Distance = 4.4f, NearDistance = 3.3f, Turned = 165;

    /// <summary>Larger than they are shown, which smooths their edges.</summary>
    private const int PictureSize = 256;

    /// <summary>Frames that a pose needs.</summary>
    private const int SittingFrames = 2;

    private readonly Queue<(TextureView Place, TAvatarData Face, bool IsNear)> waiting = new();
    private readonly List<(TextureView Place, PictureTarget Picture)> result = [];
    private AvatarSitting? sitting;
    private bool isWorking;

    /// <summary>The picture appears in its place as soon as it is taken.</summary>
    /// <param name="isNear">Some hair may be cut off.</param>
    public void GenerateFace(TextureView place, TAvatarData faceInformation, bool isNear = false)
    {
        if (!World.Current.Assets.HasPictures) return;
        waiting.Enqueue((place, faceInformation, isNear));
        if (!isWorking) Run(GenerateFaces());
    }

    protected override void OnDestroyed()
    {
        sitting?.End();
        Release(static _ => true);
    }

    private IEnumerator<Wait?> GenerateFaces()
    {
        isWorking = true;
        // What was shown in an earlier list.
        Release(static place => !place.Exists());
        while (waiting.TryDequeue(out var next))
        {
            if (!next.Place.Exists()) continue;
            // Built on other threads, or each picture would stop the game for a moment.
            var models = CharacterHelper.AvatarPieces(next.Face).Select(static piece => World.Current.Assets.LoadAsync<ObjectTemplate>(piece)).ToArray();
            while (!Array.TrueForAll(models, static model => model.IsDone)) yield return null;
            if (!next.Place.Exists() || CharacterHelper.CreateAvatarForCanvas(next.Face) is not { } made) continue;
            made.showPart(AnimatorManager.ePartToShow.E_ALL & ~AnimatorManager.ePartToShow.E_WEAPON);
            var picture = new PictureTarget(PictureSize, PictureSize);
            result.Add((next.Place, picture));
            sitting = new AvatarSitting(made, isFighter: false, picture, Turned);
            for (var frame = 0; frame < SittingFrames; frame++)
            {
                sitting.Watch(Middle, next.IsNear ? NearDistance : Distance);
                yield return null;
            }
            sitting.End();
            sitting = null;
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
