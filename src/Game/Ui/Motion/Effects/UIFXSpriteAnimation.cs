/*
 * Shows a sequence of sprites on the owner's image or raw image, in one of two ways. The
 * FrameAnimation classes hold their sprites in a list and work out the picture from the time since
 * a start mark, so a slow frame skips pictures instead of delaying them. The streaming class keeps
 * no time itself: at creation it adds a UIImageVideoStream to its owner, configures it and becomes
 * its listener, and afterwards it only plays or stops it. Both ways are started and stopped by
 * name through execute.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Motion;

/// <summary>Shows pictures one after the other on its image or raw image, from its trigger on until it is over or its second name is called.</summary>
public abstract class FrameAnimation : LoopingTrigger
{
    /// <summary>
    /// Null while stopped, otherwise the real time at which the first picture is due. That moment
    /// lies in the future while the delay runs.
    /// </summary>
    private double? began;

    [TemplateField] public int FPS { get; set; } = 24;

    /// <summary>The name that holds the picture which is just shown.</summary>
    [TemplateField] public string StopTrigger { get; set; } = "";

    protected abstract IReadOnlyList<Sprite> Pictures { get; }

    public float Duration => FPS > 0 ? Pictures.Count / (float)FPS : 0;
    /// <summary>
    /// Only the end is compared, so this is already true during the delay. With Loop it stays true
    /// until stop is called.
    /// </summary>
    public bool UpdatingAnimation => began is { } start && (Loop || World.Current.Clock.RealTime < start + Duration);

    public override void execute(string trigger)
    {
        if (trigger == Trigger) began = World.Current.Clock.RealTime + Delay;
        else if (trigger == StopTrigger) stop();
    }

    public override void stop() => began = null;

    protected override void Build(VisualFXManager fxs) { }

    protected override void OnFrame()
    {
        var passed = World.Current.Clock.RealTime - began;
        // While stopped, passed is null, and during the delay it is negative. The pattern turns
        // both away.
        if (passed is not >= 0 || Pictures.Count == 0) return;
        var frame = (int)(passed.Value * FPS);
        // With 12 pictures at 24 FPS, 0.75 seconds give frame 18: a loop shows index 6, a single
        // run holds the last one, index 11.
        Owner.Show(Pictures[Loop ? frame % Pictures.Count : Math.Min(frame, Pictures.Count - 1)]);
    }
}

/// <summary>Plays the pictures of its list.</summary>
public sealed class UIFXSpriteAnimationPreloaded : FrameAnimation
{
    [TemplateField] public List<Sprite> Sprites { get; set; } = [];

    protected override IReadOnlyList<Sprite> Pictures => Sprites;
}

/// <summary>Plays the numbered pictures of a path ("Path01" to "Path12") and keeps them all.</summary>
public sealed class UIFXSpriteAnimation : FrameAnimation
{
    private readonly List<Sprite> pictures = [];

    [TemplateField] public string Path { get; set; } = "";
    [TemplateField] public int From { get; set; } = 1;
    [TemplateField] public int To { get; set; }

    protected override IReadOnlyList<Sprite> Pictures => pictures;

    protected override void OnCreated()
    {
        // Numbers above 99 are not tried. A missing picture is left out and the later ones move
        // up, so gaps shorten the animation.
        for (var i = From; i <= Math.Min(To, 99); i++)
            if (World.Current.Assets.Load<Sprite>(FrameImages.PathOf(Path, i)).Exists(out var picture)) pictures.Add(picture);
    }
}

/// <summary>Plays the numbered pictures of a path of any length: only a few of them are in memory at a time.</summary>
public sealed class UIFXSpriteAnimationStreaming : IUIFXTrigger, UIImageVideoStream.ChangeResourceImageListener
{
    private UIImageVideoStream? mImageVideoStream;

    [TemplateField] public string Path { get; set; } = "";
    [TemplateField] public int From { get; set; } = 1;
    [TemplateField] public int To { get; set; }
    [TemplateField] public int FPS { get; set; } = 24;
    [TemplateField] public string StopTrigger { get; set; } = "";

    /// <summary>
    /// Counts the steps between the pictures, not the pictures: 1 to 25 at 24 FPS is one second.
    /// </summary>
    public float Duration => FPS > 0 ? (To - From) / (float)FPS : 0;
    public bool UpdatingAnimation => mImageVideoStream.Exists() && !mImageVideoStream.GetPlaybackFinished();

    public override void execute(string trigger)
    {
        // There is no stream before OnCreated, so a trigger that comes earlier is dropped.
        if (mImageVideoStream == null) return;
        if (trigger == Trigger) mImageVideoStream.Play();
        else if (trigger == StopTrigger) stop();
    }

    public override void stop()
    {
        if (mImageVideoStream.Exists()) mImageVideoStream.Stop();
    }

    public void onChangeResourceImage(Sprite picture)
    {
        // The view is hidden at creation and after each playback, so an arriving picture has to
        // switch it on again.
        Show(true);
        Owner.Show(picture);
    }

    public void onPlaybackFinished() => Show(false);

    protected override void Build(VisualFXManager fxs) { }

    protected override void OnCreated()
    {
        mImageVideoStream = Owner.Add<UIImageVideoStream>();
        mImageVideoStream.Configure(Path, From, To, FPS);
        mImageVideoStream.SetListener(this);
        Show(false);
    }

    private void Show(bool shown)
    {
        if (Get<Graphic>().Exists(out var view)) view.ComponentEnabled = shown;
    }
}

file static class PictureViews
{
    public static void Show(this SceneObject target, Sprite picture)
    {
        if (target.Get<ImageView>().Exists(out var image)) image.Sprite = picture;
        else if (target.Get<TextureView>().Exists(out var view)) view.Texture = picture.Texture;
    }
}
