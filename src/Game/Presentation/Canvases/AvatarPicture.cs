using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>A portrait of the player's avatar as it is dressed now. The model is there only until the picture is taken.</summary>
public sealed class AvatarPicture : Component
{
    private const float Margin = 1.08f, SittingTime = 0.3f, Smoothing = 2, Turned = 160;

    private PictureTarget? picture;
    private AvatarSitting? sitting;

    /// <summary>Not before it is seen: what is hidden meanwhile would stop halfway.</summary>
    protected override void OnFirstFrame()
    {
        if (World.Current.Assets.HasPictures) Run(Take());
    }

    protected override void OnDestroyed()
    {
        sitting?.End();
        if (picture != null) picture.Release();
    }

    private IEnumerator<Wait?> Take()
    {
        // The place of the picture is known after the first layout.
        yield return null;
        // Built on other threads, or the picture would stop the game for a moment.
        var pieces = CharacterHelper.AvatarPieces().Select(static piece => World.Current.Assets.LoadAsync<ObjectTemplate>(piece)).ToArray();
        while (!Array.TrueForAll(pieces, static piece => piece.IsDone)) yield return null;
        // Larger than it is shown, which smooths its edges.
        var size = Smoothing * RectNode.Rect.Size * World.Current.Window.Size.X / UIManager.REFERENCE_RESOLUTION.X;
        picture = new PictureTarget(Math.Max(1, (int)size.X), Math.Max(1, (int)size.Y));
        sitting = new AvatarSitting(CharacterHelper.CreateAvatar(), isFighter: true, picture, Turned);
        Owner.GetOrAdd<TextureView>().Texture = picture;
        for (var end = World.Current.Clock.RealTime + SittingTime; World.Current.Clock.RealTime < end;)
        {
            sitting.WatchAll(Margin);
            yield return null;
        }
        sitting.End();
        sitting = null;
    }
}
