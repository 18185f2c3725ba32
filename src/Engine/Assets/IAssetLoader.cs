namespace Stonewake.Engine.Assets;

/// <summary>Makes assets of one type. Called from worker threads too, so it keeps no state of its own that is not guarded.</summary>
public interface IAssetLoader
{
    Type AssetType { get; }

    /// <summary>None if there is no such file. A damaged file throws with its place.</summary>
    Asset? Load(AssetStore store, string path);
}

public sealed class TextLoader : IAssetLoader
{
    public Type AssetType => typeof(TextAsset);

    public Asset? Load(AssetStore store, string path) =>
        store.Folder.FileOf(path, ".txt", ".xml", ".json", ".csv", ".html", "") is { } file ? new TextAsset(File.ReadAllText(file)) : null;
}
