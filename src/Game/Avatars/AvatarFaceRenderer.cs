using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>Takes pictures of avatars, as the lists of the wardrobe show them: one after the other, each dressed for its own picture only.</summary>
public sealed class AvatarFaceRenderer : Component
{
    private const float Turned = 165;

    /// <summary>Twice as large as they are shown, which smooths their edges.</summary>
    private const float Finer = 2;
    private const int SmallestPicture = 128, LargestPicture = 512;

    private const int MostKept = 100;

    private readonly Queue<(TextureView Place, TAvatarData Face, bool IsNear)> waiting = new();
    private readonly List<(TextureView Place, string Look, PictureTarget Picture)> result = [];
    private AvatarSitting? sitting;
    private Routine? work;

    /// <summary>The picture appears in its place as soon as it is taken.</summary>
    /// <param name="isNear">Some hair may be cut off.</param>
    public void GenerateFace(TextureView place, TAvatarData faceInformation, bool isNear = false)
    {
        if (!World.Current.Assets.HasPictures || HasShown(place, LookOf(place, faceInformation, isNear))) return;
        waiting.Enqueue((place, faceInformation, isNear));
        Work();
    }

    /// <summary>Whoever sat when the place was hidden sits again.</summary>
    protected override void OnEnabled() => Work();

    protected override void OnDestroyed()
    {
        sitting?.End();
        result.ForEach(static taken => taken.Picture.Release());
    }

    private static int SizeOf(TextureView place) => (int)Math.Clamp(Finer * place.RectNode.Rect.Size.X, SmallestPicture, LargestPicture);

    private static string LookOf(TextureView place, TAvatarData face, bool isNear) =>
        $"{SizeOf(place)} {face.Genre} {face.Head} {face.Overhead} {face.SkinColor} {face.HairColor} {face.EyesColor} {face.SecondaryColor} {isNear}";

    /// <summary>Whoever was painted already is shown at once.</summary>
    private bool HasShown(TextureView place, string look)
    {
        if (result.Find(taken => taken.Look == look) is not { Picture: { } picture }) return false;
        if (place.Texture != picture) result.Add((place, look, picture));
        place.Texture = picture;
        return true;
    }

    private void Work()
    {
        if (waiting.Count > 0 && Owner.ActiveInTree && work is null or { IsDone: true }) work = Run(GenerateFaces());
    }

    private IEnumerator<Wait?> GenerateFaces()
    {
        sitting?.End();
        sitting = null;
        if (result.Count > MostKept) ReleaseOld();
        for (; waiting.TryPeek(out var next); waiting.Dequeue())
        {
            if (!next.Place.Exists()) continue;
            var (look, size) = (LookOf(next.Place, next.Face, next.IsNear), SizeOf(next.Place));
            if (HasShown(next.Place, look)) continue;
            // Built on other threads, or each picture would stop the game for a moment.
            var models = CharacterHelper.AvatarPieces(next.Face).Select(static piece => World.Current.Assets.LoadAsync<ObjectTemplate>(piece)).ToArray();
            while (!Array.TrueForAll(models, static model => model.IsDone)) yield return null;
            if (!next.Place.Exists() || CharacterHelper.CreateAvatarForCanvas(next.Face) is not { } made) continue;
            var picture = new PictureTarget(size, size);
            sitting = new AvatarSitting(made, isFighter: false, picture, Turned);
            sitting.HideRouser();
            for (var frame = 0; frame < AvatarSitting.PoseFrames; frame++)
            {
                sitting.WatchFace(next.IsNear);
                yield return null;
            }
            sitting.Take();
            sitting.End();
            sitting = null;
            result.Add((next.Place, look, picture));
            if (next.Place.Exists()) next.Place.Texture = picture;
            // Beside all that he has said, and not only where he spoke first.
            foreach (var (place, face, isNear) in waiting)
                if (place.Exists()) HasShown(place, LookOf(place, face, isNear));
        }
    }

    /// <summary>What was shown in earlier lists only.</summary>
    private void ReleaseOld()
    {
        var used = result.Where(static taken => taken.Place.Exists()).Select(static taken => taken.Picture).ToHashSet();
        foreach (var picture in result.Select(static taken => taken.Picture).Distinct().Where(picture => !used.Contains(picture))) picture.Release();
        result.RemoveAll(static taken => !taken.Place.Exists());
    }
}
