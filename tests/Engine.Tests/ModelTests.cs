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
