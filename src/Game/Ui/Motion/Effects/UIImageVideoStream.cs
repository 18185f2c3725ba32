/*
 * Plays numbered sprites of a path while only a few are loaded. Configure sets the range and the
 * pace and requests the first picture, even before Play. OnFrame times that first load to decide
 * how many requests to keep queued; while playing, it hands the head of the queue to the listener
 * once it is loaded and the previous picture has had its time. Each picture shown releases the one
 * before it and requests another at the tail. Stop releases them all and tells the listener.
 */
namespace Stonewake.Game.Ui.Motion;

/// <summary>Hands out numbered pictures one after the other and loads those that come next meanwhile.</summary>
public sealed class UIImageVideoStream : Component
{
    public interface ChangeResourceImageListener
    {
        void onChangeResourceImage(Sprite picture);
        void onPlaybackFinished();
    }

    private const int EXTRA_BUFFER_IMAGES = 2;

    /// <summary>
    /// Requests in the order in which they will be shown, the next one at the head.
    /// </summary>
    private readonly Queue<(int Number, AssetRequest<Sprite> Request)> ahead = [];
    private ChangeResourceImageListener? listener;
    private string path = "";
    /// <summary>
    /// The delay is in milliseconds for each picture. The buffer is the wanted length of the queue,
    /// and 0 means that the first load has not been timed yet.
    /// </summary>
    private int first, last, delay, buffer;
    private int? shown;
    private float next, speed = 1;
    private bool playing, backwards;
    private DateTime since;

    public void Configure(string imagePath, int firstFrame, int lastFrame, int framesPerSecond)
    {
        (path, first, last, delay) = (imagePath, firstFrame, lastFrame, 1000 / Math.Clamp(framesPerSecond, 1, 1000));
        Begin();
    }

    public void SetListener(ChangeResourceImageListener newListener) => listener = newListener;

    /// <summary>How many numbers it goes on for each picture.</summary>
    public void SetPlaybackSpeed(float newSpeed) => speed = newSpeed;
    public void SetIsInRewindMode(bool rewinds) => backwards = rewinds;

    public int GetCurrentFrame() => shown ?? first;
    public int GetTotalFrames() => last - first;
    public bool GetPlaybackFinished() => !playing || shown == (backwards ? first : last);

    public void Play()
    {
        if (playing) return;
        playing = true;
        // After Configure the first picture is already queued. The queue is empty after Stop, and
        // then loading has to begin again.
        if (ahead.Count == 0) Begin();
    }

    /// <summary>Forgets its pictures; the next time it plays from the first one.</summary>
    public void Stop()
    {
        playing = backwards = false;
        Release(shown);
        while (ahead.TryDequeue(out var picture)) Release(picture.Number);
        shown = null;
        listener?.onPlaybackFinished();
    }

    protected override void OnFrame()
    {
        var now = World.Current.Clock.UtcNow;
        if (buffer == 0) Fill((now - since).TotalMilliseconds);
        if (!playing || shown is not null && (now - since).TotalMilliseconds < delay) return;
        // Reached only when the delay has passed, so the last picture also gets its full time
        // before Stop. If the next one is still loading, the present one stays.
        if (shown is not null && GetPlaybackFinished()) Stop();
        else if (ahead.TryPeek(out var picture) && picture.Request.IsDone) Show(picture.Number, picture.Request.Asset, now);
    }

    private void Begin()
    {
        (shown, next, buffer, since) = (null, first, 0, World.Current.Clock.UtcNow);
        Fetch();
    }

    /// <summary>The longer the first picture has taken, the more are kept ready.</summary>
    private void Fill(double taken)
    {
        if (!ahead.TryPeek(out var picture) || !picture.Request.IsDone) return;
        // With a delay of 41 ms, a first load of 100 ms gives 3 when rounded up, and so a buffer
        // of 5.
        buffer = EXTRA_BUFFER_IMAGES + Math.Clamp((int)Math.Ceiling(taken / delay), 1, last - first + 1);
        while (ahead.Count < buffer) Fetch();
    }

    private void Show(int number, Sprite? image, DateTime now)
    {
        // A picture that came late is shown for less time.
        since = shown is null ? now : since.AddMilliseconds(delay);
        // At a speed below 1 the same number comes several times in a row, and its picture must
        // not be released while it is still shown.
        if (shown != number) Release(shown);
        shown = number;
        ahead.Dequeue();
        Fetch();
        if (image.Exists()) listener?.onChangeResourceImage(image);
    }

    /// <summary>Long sequences would fill the memory.</summary>
    private void Release(int? number)
    {
        if (number is null) return;
        World.Current.Assets.Release<Sprite>(FrameImages.PathOf(path, number.Value));
        World.Current.Assets.Release<Texture>(FrameImages.PathOf(path, number.Value));
    }

    private void Fetch()
    {
        ahead.Enqueue(((int)next, ZephraUtils.LoadPrioAsync<Sprite>(FrameImages.PathOf(path, (int)next))));
        // The fraction is kept between calls: from 1, a speed of 0.5 requests 1, 1, 2, 2, and a
        // speed of 2 requests 1, 3, 5. At the end of the range the clamp repeats the last number.
        next = Math.Clamp(next + (backwards ? -speed : speed), first, last);
    }
}

internal static class FrameImages
{
    /// <summary>
    /// Pads to two digits: 7 becomes 07, while 123 stays as it is.
    /// </summary>
    public static string PathOf(string path, int number) => $"{path}{number:00}";
}
