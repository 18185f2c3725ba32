namespace Stonewake.Engine.Assets;

/// <summary>Loads templates and scenes. What is wrong in a file is logged with its place, and the rest of it is still there.</summary>
public sealed class TemplateLoader : IAssetLoader
{
    private TemplateFiles? files;

    public Type AssetType => typeof(ObjectTemplate);

    public Asset? Load(AssetStore store, string path)
    {
        files ??= new TemplateFiles(store.Folder);
        return files.File(path) is { } file ? new ObjectTemplate(new TemplateReader(store, files, store.Log.Error).Build(file, Path.GetFileName(path))) : null;
    }
}
