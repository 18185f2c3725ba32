using System.Xml;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Assets;

/// <summary>Finds everything in templates that would be missing in the game without a word.</summary>
public static class TemplateCheck
{
    /// <summary>One line for each problem: the file, the line in it, and what is missing.</summary>
    /// <param name="ask">Says what else is wrong with a component: the engine knows neither texts nor pictures of the game.</param>
    public static List<string> Run(AssetStore store, Func<Component, IEnumerable<string>>? ask = null)
    {
        var problems = new SortedSet<string>(StringComparer.Ordinal);
        var files = new TemplateFiles(store.Folder);
        foreach (var file in Directory.EnumerateFiles(store.Folder.Root, "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(store.Folder.Root, file), null).Replace('\\', '/');
            try
            {
                if (files.IsTemplate(RootElement(file))) Check(store, files, path, ask, problems);
            }
            catch (Exception error) when (error is InvalidDataException or XmlException) { problems.Add($"{path}: {error.Message}"); }
        }
        return [.. problems];
    }

    private static void Check(AssetStore store, TemplateFiles files, string path, Func<Component, IEnumerable<string>>? ask, SortedSet<string> problems)
    {
        var reader = new TemplateReader(store, files, problem => problems.Add(problem));
        var root = reader.Build(files.File(path)!, Path.GetFileName(path));
        if (ask is null) return;
        foreach (var component in root.GetAllBelow<Component>())
            foreach (var problem in ask(component)) reader.Report(component, problem);
    }

    private static string RootElement(string file)
    {
        using var reader = XmlReader.Create(file);
        reader.MoveToContent();
        return reader.LocalName;
    }
}
