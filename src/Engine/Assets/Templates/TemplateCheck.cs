using System.Xml;

namespace Stonewake.Engine.Assets;

/// <summary>Finds everything in templates that would be missing in the game without a word.</summary>
public static class TemplateCheck
{
    /// <summary>One line for each problem: the file, the line in it, and what is missing.</summary>
    public static List<string> Run(AssetStore store)
    {
        var problems = new SortedSet<string>(StringComparer.Ordinal);
        var files = new TemplateFiles(store.Folder);
        foreach (var file in Directory.EnumerateFiles(store.Folder.Root, "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(store.Folder.Root, file), null).Replace('\\', '/');
            try
            {
                if (files.IsTemplate(RootElement(file))) Check(store, files, path, problems);
            }
            catch (Exception error) when (error is InvalidDataException or XmlException) { problems.Add($"{path}: {error.Message}"); }
        }
        return [.. problems];
    }

    private static void Check(AssetStore store, TemplateFiles files, string path, SortedSet<string> problems)
    {
        new TemplateReader(store, files, problem => problems.Add(problem)).Build(files.File(path)!, Path.GetFileName(path));
    }

    private static string RootElement(string file)
    {
        using var reader = XmlReader.Create(file);
        reader.MoveToContent();
        return reader.LocalName;
    }
}
