/*
 * Runs scenery scripts without a window, from small templates written on the spot, and follows
 * their positions frame by frame. Each test has its own temporary asset folder, where "UI" is a
 * link to the real assets and Create writes and loads Thing.xml. What the engine logs is gathered
 * in `problems`, which has to be empty at the end.
 */
using Stonewake.Engine;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Graphics;

/// <summary>Things that move by themselves, as their templates set them up.</summary>
public sealed class MovingSceneryTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-scenery");
    private readonly HeadlessHost host;
    private readonly List<string> problems = [];

    public MovingSceneryTests()
    {
        Directory.CreateSymbolicLink(Path.Combine(folder.FullName, "UI"), Path.Combine(AssetFolder.Find().Root, "UI"));
        // Templates name their scripts only as text, so this makes sure that the assembly is
        // loaded before the host is built.
        _ = typeof(AnimatedBackground).Assembly;
        host = new HeadlessHost(new AssetFolder(folder.FullName));
        host.World.Log.Written += (_, message, _) => problems.Add(message);
    }

    /// <summary>
    /// Deleting recursively removes the link to "UI" but does not follow it, so the real assets
    /// stay.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void Walls_of_a_shaft_follow_each_other_for_ever()
    {
        var shaft = Create("""
            <Object name="Shaft">
              <Script class="GlyphDungeonAnimations" wall1="Wall1" wall2="Wall2" wheel1="Wheel" descentSpeed="3" wallTilingOffset="4" wallTilingThreshold="4" wheelSpeedModifier="10" />
              <Object name="Wall1" /><Object name="Wall2" /><Object name="Wheel" />
            </Object>
            """, null);
        Node first = shaft.FindChild("Wall1")!.Node, second = shaft.FindChild("Wall2")!.Node;
        var before = first.LocalPosition.Y;
        var rounds = 0;
        for (var i = 0; i < 300; i++)
        {
            host.RunFrame();
            Assert.Equal(4, MathF.Abs(first.LocalPosition.Y - second.LocalPosition.Y), 1e-3f);
            Assert.InRange(first.LocalPosition.Y, -4.1f, 4.1f);
            // A wall rises until it is put back below the other one, so each drop in height is one
            // round. Passing 4 while the other is near 0, it goes on near -4.
            if (first.LocalPosition.Y < before) rounds++;
            before = first.LocalPosition.Y;
        }
        Assert.InRange(rounds, 3, 4);
        Assert.NotEqual(Quaternion.Identity, shaft.FindChild("Wheel")!.Node.LocalRotation);
        Assert.Equal([], problems);
    }

    [Fact]
    public void Clouds_that_leave_the_picture_come_back_on_the_other_side()
    {
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        var sky = Create("""<Node name="Sky" size="1920 1080"><Script class="AnimatedBackground" Textures="UI/Art/Icons/Star, -4000, 2" /></Node>""",
            canvas.Node);
        var cloud = sky.Node.Children[0];
        var before = cloud.LocalPosition.X;
        // The cloud drifts to the left, so X falls until the frame in which it is put back on the
        // right. That ends the loop, with `before` still holding the last place on the way out.
        for (host.RunFrame(); cloud.LocalPosition.X <= before; host.RunFrame()) before = cloud.LocalPosition.X;
        // It was seen to its last point, and waits a whole screen away.
        Assert.InRange(before, -200, 100);
        Assert.InRange(cloud.LocalPosition.X, 3600, 3840);
        Assert.Equal([], problems);
    }

    private SceneObject Create(string text, Node? parent)
    {
        File.WriteAllText(Path.Combine(folder.FullName, "Thing.xml"), text);
        return host.World.Assets.Load<ObjectTemplate>("Thing")!.Create(parent);
    }
}
