/*
 * Takes a picture of one frame by letting a coroutine on a passing object read the window at the
 * frame's end, then saves it as a PNG and hands it back.
 */
using Stonewake.Engine.Desktop;

namespace Stonewake.Play.Tests;

internal static class PictureKeeping
{
    private sealed class Reader : Component;

    /// <summary>Keeps the next frame beside the tests, to be looked at.</summary>
    /// <param name="frame">Runs one.</param>
    public static Picture Shoot(this DesktopHost host, string name, Action frame)
    {
        Picture? picture = null;
        var reader = new SceneObject("reader");
        reader.Add<Reader>().Run(Read());
        // The coroutine fills the picture during this call, so the action has to run a frame to
        // its end, or there is nothing to write.
        frame();
        reader.DestroyNow();
        host.ReportRefusals();
        var folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "Pictures")).FullName;
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), PngFile.Write(picture!));
        return picture!;

        IEnumerator<Wait?> Read()
        {
            yield return Wait.EndOfFrame;
            picture = host.World.Service<GraphicsDevice>().Backend!.Read(null);
        }
    }
}
