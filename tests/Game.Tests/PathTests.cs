using System.Text.RegularExpressions;
using Stonewake.Engine;

namespace Stonewake.Game.Tests;

public sealed partial class PathTests
{
    /// <summary>A path in the code is a file, a folder, the begin of some files' names, or in the list of pictures, there often for any folder.</summary>
    [Fact]
    public void Paths_in_the_code_lead_somewhere()
    {
        var assets = new HeadlessHost().World.Assets;
        var root = assets.Folder.Root;
        var files = Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(root, file).Replace('\\', '/')).Order(StringComparer.Ordinal).ToArray();
        var listed = assets.LoadText("UI/Pictures")!;
        var missing = new SortedSet<string>();
        foreach (var source in new[] { "Game", "Rules/Economy" }.SelectMany(part => Directory.EnumerateFiles(Path.Combine(root, "../src", part),
            "*.cs", SearchOption.AllDirectories)))
            foreach (Match match in PathText().Matches(File.ReadAllText(source)))
            {
                var path = match.Groups[1].Value;
                var next = Array.BinarySearch(files, path, StringComparer.Ordinal) is var at && at < 0 ? ~at : at;
                // Sounds stand in the texts of their folders.
                if (path.StartsWith("Audio/", StringComparison.Ordinal)) continue;
                var exists = next < files.Length && files[next].StartsWith(path, StringComparison.Ordinal)
                    || listed.Contains(path) || Path.GetFileName(path) is { Length: > 0 } name && listed.Contains("*/" + name) || assets.Load<Texture>(path) != null || assets.Load<ObjectTemplate>(path) != null;
                if (!exists) missing.Add($"{Path.GetFileName(source)}: {path}");
            }
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [GeneratedRegex("""
        "((?:UI|Scene|Audio|Shaders|Materials)/[^"{]+)
        """)]
    private static partial Regex PathText();
}
