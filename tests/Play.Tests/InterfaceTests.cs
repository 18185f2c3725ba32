/*
 * Drives sample widgets, a texture view and large text through a real window and judges them by
 * the pixels that come out. The constructor opens a host on a virtual screen and puts a canvas
 * into it, on which Open and the tests place their objects. Input and changes only show after
 * frames have run, so Frames, Finish and Shoot step the game by hand before anything is compared.
 * Warnings and errors gather in problems, which the first test expects to be empty at its end.
 */
using System.Diagnostics;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Play.Tests;

/// <summary>The interface in a real window. Its pictures are kept beside the tests, to be looked at.</summary>
public sealed class InterfaceTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor's body, so the virtual screen is there before
    /// the host opens its window. Dispose goes the other way round.
    /// </summary>
    private readonly VirtualScreen screen = new();
    private readonly DesktopHost host;
    private readonly UiCanvas canvas;
    private readonly List<string> problems = [];

    public InterfaceTests()
    {
        var log = ProblemLog.Into(problems);
        // Templates name components of the game.
        _ = typeof(Game.Core.GameLoop).Assembly;
        host = new DesktopHost("Stonewake", AssetFolder.Find(), new PreferenceStore(null, log), log);
        canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
    }

    public void Dispose()
    {
        host.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void Screens_look_as_designed_and_cost_little()
    {
        var widgets = Open("UI/Samples/Widgets");
        var picture = Shoot("widgets");
        AssertColour(picture, widgets, "Enabled", new Vector2(0.1f, 0.5f), Theme.Current.ColourOf("gold"));
        AssertColour(picture, widgets, "Check", new Vector2(0.5f, 0.1f), Theme.Current.ColourOf("night.dark"));

        // A held button is drawn otherwise, and what is typed appears.
        var input = InputState.Current;
        var field = (RectNode)widgets.FindBelow("Field")!.Node;
        // Press and release are followed by frames before typing, so that the tap has given the
        // field its focus when the letters arrive.
        input.Press(field.WorldRect.Center);
        input.Release(field.WorldRect.Center);
        Frames(3);
        input.Type("Ash & Ember");
        Frames(2);
        Assert.Equal("Ash & Ember", widgets.FindBelow("Field")!.Get<TextField>()!.Text);
        // The button is pressed and not released, so it is still held when the next picture is
        // taken.
        input.Press(((RectNode)widgets.FindBelow("Enabled")!.Node).WorldRect.Center);
        Frames(8);
        Assert.NotEqual(Pixel(picture, widgets, "Enabled", new Vector2(0.5f, 0.88f)),
            Pixel(Shoot("widgets-held"), widgets, "Enabled", new Vector2(0.5f, 0.88f)));

        // A material turns it grey.
        var grey = host.World.Assets.Load<SurfaceMaterial>("Materials/UI/Default")!.Copy();
        // The first three columns hold the same weights, 0.31, 0.61 and 0.08. Red, green and blue
        // thus become one and the same mix, and as the weights add up to 1, white stays white.
        grey.Set("_ColorSpaceMtx", new Matrix4x4(0.31f, 0.31f, 0.31f, 0, 0.61f, 0.61f, 0.61f, 0, 0.08f, 0.08f, 0.08f, 0, 0, 0, 0, 1));
        widgets.FindBelow("Check")!.Get<ImageView>()!.Material = widgets.FindBelow("Enabled")!.Get<ImageView>()!.Material = grey;
        var seen = Pixel(Shoot("widgets-grey"), widgets, "Enabled", new Vector2(0.1f, 0.5f));
        Assert.Equal(seen.R, seen.B, 0.05f);
        // Black would be grey too, so the button must also be fairly bright.
        Assert.True(seen.R > 0.4f);

        Assert.InRange(host.Ui.Calls, 1, 20);
        Assert.InRange(PaintCost(widgets), 0, 3);
        widgets.DestroyNow();

        var portrait = new SceneObject("Portrait", canvas.Node, rect: true);
        var view = portrait.Add<TextureView>();
        Finish();
        // Taken before the view has a texture, as the picture to compare with.
        var empty = Pixel(Shoot("portrait"), canvas.Owner, "Portrait", new Vector2(0.5f, 0.5f));
        view.Texture = host.World.Assets.Load<Texture>("Scene/Creatures/EmberBadger1/UI/transparent_fire_");
        Finish();
        Assert.NotEqual(empty, Pixel(Shoot("portrait"), canvas.Owner, "Portrait", new Vector2(0.5f, 0.5f)));
        Assert.Equal([], problems);
    }

    /// <summary>When the store of painted letters is full, all are painted again, which lasts where other programs keep the processors busy.</summary>
    [Fact]
    public void No_frame_lacks_letters_that_were_there()
    {
        const string Letters = "A B C D E F G H I J K L M N O P Q R S T U V W X Y Z a b c d e f g h i j k l m n o p q r s t u v w x y z";
        const int Rounds = 12, Helpers = 64;
        // Pure blue has no red, so BrightPixels leaves this text out and counts the golden one
        // alone, however much the blue one changes.
        var other = Write("", new Colour(0, 0, 1, 1));
        Write("The same in every frame", Theme.Current.ColourOf("gold")).Size = 60;
        Finish();
        List<int> seen = [];
        host.World.Loop.Draw += () =>
        {
            // Held frames are left out of the count.
            if (!host.Ui.IsHeld) seen.Add(BrightPixels(host.World.Service<GraphicsDevice>().Backend!.Read(null)!));
        };
        Frames(1);
        for (var round = 0; round < Rounds; round++)
        {
            (other.Text, other.Size) = (Letters, 300 + round);
            // The size grows from 300 to 311 over the rounds, so each round asks for letters in a
            // size not used before.
            Frames(1);
            var isFree = new ManualResetEventSlim();
            // These tasks block threads of the pool until isFree is set, so other work for the
            // pool has to wait while frames go on, for at most 1.5 seconds.
            for (var i = 0; i < Helpers; i++) _ = Task.Run(isFree.Wait);
            var start = Stopwatch.GetTimestamp();
            while (!host.Ui.IsComplete && Stopwatch.GetElapsedTime(start).TotalSeconds < 1.5) Frames(1);
            isFree.Set();
            Finish();
        }
        // Without this, frames that all lack the text would be equal as well and pass.
        Assert.True(seen[0] > 1000);
        Assert.All(seen, count => Assert.Equal(seen[0], count));

        TextView Write(string text, Colour colour)
        {
            var view = new SceneObject("text", canvas.Node, rect: true).Add<TextView>();
            view.RectNode.SizeDelta = new Vector2(1900, 1000);
            (view.Text, view.Colour, view.Wraps, view.Smallest) = (text, colour, true, 0);
            return view;
        }

        static int BrightPixels(Picture picture)
        {
            var count = 0;
            // Looks at red only, the first of the four bytes of a point.
            for (var i = 0; i < picture.Pixels.Length; i += 4) if (picture.Pixels[i] > 128) count++;
            return count;
        }
    }

    private SceneObject Open(string path)
    {
        var made = host.World.Assets.Load<ObjectTemplate>(path)!.Create(canvas.Node);
        Finish();
        return made;
    }

    /// <summary>The first frames still paint the pictures.</summary>
    private void Finish()
    {
        // One frame runs before the first question, so that IsComplete is asked after the latest
        // changes have been through a frame.
        Frames(1);
        Patience.Await(() => host.Ui.IsComplete, () => Frames(1));
    }

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++) host.World.Loop.RunFrame();
    }

    /// <summary>While something is still being painted, the window shows the picture before.</summary>
    private Picture Shoot(string name)
    {
        var picture = host.Shoot(name, () => Frames(1));
        // Takes the picture anew with each further frame, so the one returned comes from the last
        // attempt.
        Patience.Await(() => host.Ui.IsComplete, () => picture = host.Shoot(name, () => Frames(1)));
        return picture;
    }

    /// <summary>The least of 40 frames in which everything is painted anew, in milliseconds: what other programs take does not count.</summary>
    private double PaintCost(SceneObject moving)
    {
        var costs = new List<double>();
        for (var i = 0; i < 40; i++)
        {
            // Steps of +1 and -1 change the place in each frame, and after 40 of them the object
            // is back where it began.
            moving.Node.LocalPosition += new Vector3(i % 2 == 0 ? 1 : -1, 0, 0);
            Frames(1);
            costs.Add(host.Ui.PaintTime.TotalMilliseconds);
        }
        return costs.Min();
    }

    /// <summary>
    /// The place is a fraction of the object's rectangle, counted from its lower left corner: (0.5,
    /// 0.88) is the middle near the upper edge.
    /// </summary>
    private static Colour Pixel(Picture picture, SceneObject root, string name, Vector2 place)
    {
        var area = ((RectNode)root.FindBelow(name)!.Node).WorldRect;
        var at = area.Min + area.Size * place;
        // World heights grow upwards, but the picture's rows start at the top. In a picture of 100
        // x 50, the point (10, 0) lies in row 49 and starts at byte (49 * 100 + 10) * 4 = 19640.
        var start = ((picture.Height - 1 - (int)at.Y) * picture.Width + (int)at.X) * 4;
        return Colour.FromBytes(picture.Pixels[start], picture.Pixels[start + 1], picture.Pixels[start + 2]);
    }

    private static void AssertColour(Picture picture, SceneObject root, string name, Vector2 place, Colour expected)
    {
        var seen = Pixel(picture, root, name, place);
        Assert.True((seen.ToVector() - expected.ToVector()).Length() < 0.2f, $"{name} is {seen} instead of {expected}");
    }
}
