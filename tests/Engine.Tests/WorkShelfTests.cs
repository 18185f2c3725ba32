/*
 * Checks the shelf that keeps finished work as files. One test builds the same model without a
 * shelf, with an empty one, with a filled one and with a damaged file, and compares each result
 * with the first through Same. The other fills a small shelf beyond its limit and looks at what is
 * left.
 */
using Stonewake.Engine.Assets;
using Stonewake.Engine.Models;

namespace Stonewake.Engine.Tests;

/// <summary>What is kept for the next start is exactly what would be built again.</summary>
public sealed class WorkShelfTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-shelf-");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData("Scene/Creatures/Golem/KettleGolem1")]
    [InlineData("Scene/Avatar/Complements/Head/head_girl_01")]
    public void A_kept_model_is_the_one_that_was_built(string path)
    {
        var assets = AssetFolder.Find();
        var built = Build(null);
        Same(built, Build(new WorkShelf(folder.FullName)));
        var file = Assert.Single(folder.GetFiles());
        // A new shelf on the same folder knows only what the second build left on disk.
        Same(built, Build(new WorkShelf(folder.FullName)));

        // A power cut may leave a file of the right length that is empty.
        File.WriteAllBytes(file.FullName, new byte[file.Length]);
        // The length alone does not show that a file is whole; the content must be checked and the
        // model built again.
        Same(built, Build(new WorkShelf(folder.FullName)));

        BuiltModel Build(WorkShelf? shelf) => new ModelBuilder(assets, coarse: true, shelf).Build(ModelRecipe.Load(assets, path)!);
    }

    [Fact]
    public void What_is_unused_longest_makes_room()
    {
        var shelf = new WorkShelf(folder.FullName, mostBytes: 1000);
        for (var i = 0; i < 12; i++)
        {
            shelf.Keep($"work {i}", new byte[200]);
            // Making all files a minute older gives each step its own time without waiting for the
            // clock.
            foreach (var file in folder.GetFiles()) file.LastWriteTimeUtc -= TimeSpan.FromMinutes(1);
            // Finding work counts as using it, so work 0 stays although it is the oldest.
            Assert.NotNull(shelf.Find("work 0"));
        }
        Assert.InRange(folder.GetFiles().Sum(static file => file.Length), 200, 1000);
        Assert.Null(shelf.Find("work 1"));
        // The length is that of the bytes handed in, whatever else the file may hold.
        Assert.Equal(200, shelf.Find("work 11")!.Length);
    }

    private static void Same(BuiltModel expected, BuiltModel actual)
    {
        // Without a mesh the loop would compare nothing and pass.
        Assert.NotEmpty(expected.Meshes);
        foreach (var (one, other) in expected.Meshes.Zip(actual.Meshes, static (one, other) => (one, other)))
        {
            Assert.Equal((one.Name, one.Role, one.Part.Name, one.First.ToString(), string.Join(' ', one.Only)),
                (other.Name, other.Role, other.Part.Name, other.First.ToString(), string.Join(' ', other.Only)));
            Assert.True(one.Vertices.SequenceEqual(other.Vertices) && one.Triangles.SequenceEqual(other.Triangles), one.Name);
        }
        // Zip stops at the shorter list, so a missing or extra mesh shows only here.
        Assert.Equal(expected.Meshes.Count, actual.Meshes.Count);
    }
}
