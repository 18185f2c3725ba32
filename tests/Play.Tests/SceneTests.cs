/*
 * Renders sheets of clips, effects and arenas in a studio and checks them by numbers taken from
 * their pixels. Each sheet goes through Keep, which saves it as one PNG and returns its cells, and
 * the tests rely on the order of these cells. Difference tells whether something moves or appears,
 * while Mean and Ground measure brightness. The studio's messages are checked last, but for those
 * about a sound device.
 */
using Stonewake.Paint;

namespace Stonewake.Play.Tests;

/// <summary>Models, places and effects in a real window. The pictures are kept beside the tests, to be looked at.</summary>
public sealed class SceneTests : IDisposable
{
    private readonly VirtualScreen screen = new();
    private readonly Studio studio = new();

    /// <summary>
    /// Added before any sheet is made, so that shaders are loaded in their strict form.
    /// </summary>
    public SceneTests() => studio.World.Assets.Add(new StrictShaders());

    public void Dispose()
    {
        studio.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void Fighters_move_and_every_effect_is_seen()
    {
        // A clip takes five cells in a row, and its first and third are compared.
        var clips = Keep(studio.Clips("Creatures/Quadruped/EmberBadger1"), "clips");
        for (var first = 0; first < clips.Count; first += 5)
            Assert.True(Difference(clips[first].Picture, clips[first + 2].Picture) > 0.001, $"The clip {clips[first].Caption} stands still.");

        var effects = Keep(studio.Effects([]), "effects");
        // Cell 0 is the picture that all effects are compared with. Three moments of each effect
        // follow, at 1 to 3, 4 to 6 and so on, and it is enough if one of them differs.
        for (var first = 1; first < effects.Count; first += 3)
            Assert.True(Enumerable.Range(first, 3).Max(moment => Difference(effects[0].Picture, effects[moment].Picture)) > 0.01,
                $"Nothing is seen of the effect {effects[first].Caption}.");
        Assert.Equal([], studio.Messages.Where(static message => !message.Contains("sound device")));
    }

    [Fact]
    public void Arenas_have_light_and_depth()
    {
        var arenas = Keep(studio.Arenas(["PuddingMoor", "KettleCrags", "Hushwood", "GrumblesDream"]), "arenas");
        foreach (var (picture, name) in arenas)
        {
            // The sky, the land and the fighters differ, and nothing is black or burnt out.
            var rows = new[] { 0.05f, 0.4f, 0.95f }.Select(height => Mean(picture, (int)(height * picture.Height))).ToArray();
            // Means run from 0 for black to 255 for white.
            Assert.All(rows, row => Assert.InRange(row, 8, 245));
            Assert.True(rows.Max() - rows.Min() > 10, $"{name} looks the same everywhere.");
        }
        // Only some of the ground lies in the shade.
        studio.World.Service<RenderQuality>().Shadows = false;
        var sunny = Keep(studio.Arenas(["PuddingMoor"]), "sunny")[0].Picture;
        // With shadows the ground must be between 0.5 and 5 percent darker than without: less
        // would mean no shadows, more would mean that shade covers too much.
        Assert.InRange(Ground(arenas[0].Picture) / Ground(sunny), 0.95, 0.995);
        Assert.Equal([], studio.Messages.Where(static message => !message.Contains("sound device")));
    }

    private static IReadOnlyList<(Picture Picture, string Caption)> Keep(Sheet sheet, string name)
    {
        sheet.Save(Path.Combine(Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "Pictures")).FullName, name + ".png"));
        return sheet.Cells;
    }

    /// <summary>The part of all points that have clearly changed.</summary>
    private static double Difference(Picture first, Picture second)
    {
        // The changes of red, green and blue are added up: 10 + 10 + 5 = 25 counts, 8 + 8 + 8 = 24
        // does not.
        const int visible = 24;
        var changed = 0;
        for (var i = 0; i < first.Pixels.Length; i += 4)
            if (Math.Abs(first.Pixels[i] - second.Pixels[i]) + Math.Abs(first.Pixels[i + 1] - second.Pixels[i + 1])
                + Math.Abs(first.Pixels[i + 2] - second.Pixels[i + 2]) > visible) changed++;
        return changed / (first.Pixels.Length / 4.0);
    }

    /// <summary>Of the lower half: a single row may lie beside all shadows.</summary>
    private static double Ground(Picture picture) => Enumerable.Range(picture.Height / 2, picture.Height / 2).Average(row => Mean(picture, row));

    /// <summary>
    /// Averages red, green and blue over one row, counted from the top, and leaves alpha out. A row
    /// of points (30, 60, 90) gives 60.
    /// </summary>
    private static double Mean(Picture picture, int row)
    {
        var sum = 0;
        for (var i = row * picture.Width * 4; i < (row + 1) * picture.Width * 4; i += 4)
            sum += picture.Pixels[i] + picture.Pixels[i + 1] + picture.Pixels[i + 2];
        return sum / (picture.Width * 3.0);
    }
}
