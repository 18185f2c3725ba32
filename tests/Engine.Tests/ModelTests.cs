using Stonewake.Engine.Assets;
using Stonewake.Engine.Models;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Tests;

public sealed class ModelTests
{
    private readonly HeadlessHost host = new(pictures: true);

    [Fact]
    public void Every_model_recipe_builds()
    {
        var faults = new List<string>();
        host.World.Log.Written += (_, message, _) => { lock (faults) faults.Add(message); };
        var root = host.World.Assets.Folder.Root;
        var paths = Directory.GetFiles(root + "Scene", "*" + ModelRecipe.FileEnding, SearchOption.AllDirectories)
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null)).ToArray();
        Parallel.ForEach(paths, path =>
        {
            var template = host.World.Assets.Load<ObjectTemplate>(path);
            if (template == null) lock (faults) faults.Add(path);
        });
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(paths.Length > 100);
    }

    [Theory]
    [InlineData("ball Root size .5 .5 .5", "ball Root size .5 .5 .5 blend .4")]
    [InlineData("ball Root size .58 .1 .58")]
    public void A_soft_body_has_no_hole(params string[] lines)
    {
        var corners = Build(lines).Meshes.Single().Triangles.ToArray();
        var sides = corners.Select((corner, i) => (From: corner, To: corners[i % 3 == 2 ? i - 2 : i + 1])).ToHashSet();
        Assert.DoesNotContain(sides, side => !sides.Contains((side.To, side.From)));
    }

    [Fact]
    public void Eyes_lie_on_the_head_below_a_flat_hat()
    {
        var model = Build("ball Root size .3 .3 .3", "ball Root at 0 .3 0 size .6 .03 .6", "ball Root at 0 .4 0 size .2 .2 .2", "eyes Root on .5 .3 1");
        foreach (var vertex in model.Meshes.Single(mesh => mesh.Role == MeshRole.EyesOpen).Vertices) Assert.InRange(vertex.Position.Z, .1f, .4f);
    }

    private static BuiltModel Build(params string[] lines)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-model-");
        try
        {
            File.WriteAllLines(Path.Combine(folder.FullName, "Made" + ModelRecipe.FileEnding), ["plan blob", .. lines]);
            var assets = new AssetFolder(folder.FullName, AssetFolder.Find());
            return new ModelBuilder(assets).Build(ModelRecipe.Load(assets, "Made")!);
        }
        finally { folder.Delete(recursive: true); }
    }

    [Fact]
    public void People_wear_one_mouth_at_a_time()
    {
        foreach (var name in new[] { "tansy", "osric" })
        {
            var face = host.World.Assets.Load<ObjectTemplate>("Scene/People/" + name)!.Create().GetBelow<PersonFace>()!;
            var seen = new HashSet<string>();
            foreach (var mood in Enum.GetValues<PersonFace.Moods>())
                foreach (var speaks in new[] { false, true })
                {
                    (face.Mood, face.Speaks) = (mood, speaks);
                    seen.Add(Assert.Single(face.Words.Where((words, i) => words.Contains(' ') && face.Views[i].IsRunning)));
                }
            Assert.Equal(6, seen.Count);
        }
    }
}
