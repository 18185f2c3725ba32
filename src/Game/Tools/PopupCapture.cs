/*
 * Drives the shared CinematicScreenShoter from a popup: the fields set its resolution, rate and
 * frame, and update shows its progress. The popup also registers Write as the camera's Listener,
 * which draws a picture off screen and stores it as a PNG file. Because the camera object is
 * shared, OnDestroyed stops a running capture and resets the animation objects, and brings back
 * the veil that update keeps hidden.
 */
using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Chooses the moments of a series of pictures, and writes them into the folder of the developer's game.</summary>
public sealed class PopupCapture : PopupInGameEditor
{
    private const int UsualRate = 30, HighestRate = 240;

    /// <summary>The picture has to be seen.</summary>
    private const float Lowered = 335;

    [Part("Body")] private RectNode body = null!;
    [Part("Resolution")] private Dropdown resolution = null!;
    [Part("Rate")] private TextField rate = null!;
    [Part("Frame")] private ValueSlider frame = null!;
    [Part("Marks")] private TextView marks = null!;
    [Part("Take")] private PushButton take = null!;

    private static CinematicScreenShoter Camera => CinematicScreenShoter.SharedInstance;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        resolution.Changed += static value => Camera.SetCurrentResolution((CinematicScreenShoter.ECaptureResolution)value);
        // The handler has only just been attached and has not heard of the value the dropdown
        // starts with, so that value is passed on by hand.
        Camera.SetCurrentResolution((CinematicScreenShoter.ECaptureResolution)resolution.Value);
        rate.Ended += _ => Collect();
        frame.WholeNumbers = true;
        frame.Changed += static value => Camera.SetCurrentFrame((int)value);
        Camera.Listener = Write;
        body.AnchoredPosition = new Vector2(0, -Lowered);
        Collect();
    }

    public override void update()
    {
        base.update();
        PopupManager.Instance.veilVisible(false);
        // Set silently, or the slider would report the change and send the frame back to the
        // camera that is counting.
        if (Camera.IsCapturing) frame.SetSilently(Camera.CurrentFrame);
        UIUtils.setText(take.Owner.FindBelow("Text"), Camera.IsCapturing ? "Stop" : "Take");
        UIUtils.setText(marks,
            string.Create(CultureInfo.InvariantCulture,
                $"{Camera.CurrentFrame} of {Camera.TotalFrames}, pictures from {Camera.GetMarkInit} to {Camera.GetMarkEnd}"));
    }

    protected override void OnDestroyed()
    {
        PopupManager.Instance.veilVisible(true);
        Camera.StopCapture();
        Camera.ResetCurrentAnimationObjects();
    }

    [Tap("From")] private void From() => Camera.MarkTimeLineStart();
    [Tap("To")] private void To() => Camera.MarkTimeLineEnd();

    /// <summary>What moves now, from this moment on.</summary>
    [Tap("Collect")]
    private void Collect()
    {
        // The rate is held between 1 and 240: "500" gives 240 and "0" gives 1, while an empty text
        // or "12.5" is no whole number and gives 30.
        Camera.SetCurrentFPS(int.TryParse(rate.Text, CultureInfo.InvariantCulture, out var wanted) ? Math.Clamp(wanted, 1, HighestRate) : UsualRate);
        frame.Largest = Camera.TotalFrames;
        frame.SetSilently(0);
    }

    [Tap("Take")]
    private void Take()
    {
        if (Camera.IsCapturing)
        {
            Camera.StopCapture();
            return;
        }
        // A target of the wanted size is tried out before the series starts, so a size the machine
        // can't draw ends in a message and not in the middle of the capture. No backend counts as
        // not fitting.
        var probe = new PictureTarget(Camera.Resolution.Width, Camera.Resolution.Height);
        var fits = World.Current.Service<GraphicsDevice>().Backend?.CanDraw(probe) == true;
        probe.Release();
        if (fits) Camera.ProcessCapture();
        else setAction("This machine cannot draw pictures of that size");
    }

    private void Write(int width, int height, string directory, string name, ViewCamera camera)
    {
        var drawing = World.Current.Service<GraphicsDevice>().Backend!;
        var target = new PictureTarget(width, height);
        try
        {
            camera.Target = target;
            drawing.Draw(camera);
            // Taken off the target before the file is written. The finally block does it again for
            // the case that Draw throws.
            camera.Target = null;
            var folder = Directory.CreateDirectory(Path.Combine(World.Current.Device.DataFolder, "Pictures", directory)).FullName;
            File.WriteAllBytes(Path.Combine(folder, name + ".png"), PngFile.Write(drawing.Read(target)!));
            setAction(Path.Combine("Pictures", directory, name + ".png"));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Ends the whole series, since a full disk or a forbidden folder would most likely
            // fail for the next picture too. Other exceptions go on to the caller after the
            // clean-up.
            Camera.StopCapture();
            setAction(error.Message);
        }
        finally
        {
            camera.Target = null;
            target.Release();
        }
    }
}
