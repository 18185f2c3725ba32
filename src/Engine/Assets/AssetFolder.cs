namespace Stonewake.Engine.Assets;

/// <summary>The folder "assets" of the program. Paths inside it use "/" and cannot leave it.</summary>
/// <param name="others">Asked in this order for what the folder itself does not have.</param>
public sealed class AssetFolder(string root, params AssetFolder[] others)
{
    public string Root { get; } = Path.GetFullPath(root) + Path.DirectorySeparatorChar;

    /// <summary>Beside the program, or in the nearest folder above it.</summary>
    public static AssetFolder Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "assets", "Content"))) return new AssetFolder(Path.Combine(folder.FullName, "assets"));
        throw new DirectoryNotFoundException("The folder \"assets\" is neither beside the program nor above it.");
    }

    /// <summary>The file with the first of these endings that exists.</summary>
    public string? FileOf(string path, params ReadOnlySpan<string> endings)
    {
        foreach (var ending in endings)
        {
            var file = Path.GetFullPath(Path.Combine(Root, path + ending));
            if (file.StartsWith(Root, StringComparison.Ordinal) && File.Exists(file)) return file;
        }
        foreach (var other in others)
            if (other.FileOf(path, endings) is { } found) return found;
        return null;
    }
}
