using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>A portrait of the player's avatar as it is dressed now. The model is there only until the picture is taken.</summary>
public sealed class AvatarPicture : Component
{
    private const float Margin = 1.1f, SittingTime = 0.3f, Smoothing = 2, Turned = 160;

    /// <summary>Small pictures are made from larger ones, or thin trims would break into pieces. Large ones would take too long.</summary>
    private const int LargestStudio = 640;

    private PictureTarget? picture, studio;
    private AvatarSitting? sitting;

    /// <summary>Without the rouser, which would stand beside it.</summary>
    [TemplateField] public bool IsFace { get; set; }

    /// <summary>Not before it is seen: what is hidden meanwhile would stop halfway.</summary>
    protected override void OnFirstFrame()
    {
        if (World.Current.Assets.HasPictures) Run(Take());
    }

    protected override void OnDestroyed()
    {
        Leave();
        if (picture != null) picture.Release();
    }

    private void Leave()
    {
        sitting?.End();
        if (studio.Exists(out var used)) World.Current.Service<GraphicsDevice>().GiveBack(used);
        (sitting, studio) = (null, null);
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
        var finer = Math.Clamp(LargestStudio / picture.Height, 1, 2);
        var device = World.Current.Service<GraphicsDevice>();
        studio = device.TakeTarget(finer * picture.Width, finer * picture.Height);
        sitting = new AvatarSitting(CharacterHelper.CreateAvatar(), isFighter: true, studio, Turned);
        if (IsFace) sitting.HideRouser();
        var end = World.Current.Clock.RealTime + SittingTime;
        for (var frame = 0; frame < AvatarSitting.PoseFrames || World.Current.Clock.RealTime < end; frame++)
        {
            if (IsFace) sitting.WatchFace(isNear: true);
            else sitting.WatchAll(Margin);
            yield return null;
            sitting.Take();
            device.Pass(studio, picture);
            // Nothing is in it before.
            Owner.GetOrAdd<TextureView>().Texture = picture;
        }
        Leave();
    }
}
