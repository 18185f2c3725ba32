namespace Stonewake.Game.Assets;

/// <summary>Loads in the background and calls back in a later frame.</summary>
public sealed class ResourceLoader : Component
{
    public static ResourceLoader getThis() => GameContext.Manager<ResourceLoader>("ResourceLoader");

    /// <summary>The callback gets null if neither path names anything.</summary>
    public void LoadAsyncWithCallback<T>(string path, Action<T?> callback, string? secondaryPath = null) where T : Asset =>
        Run(Load(path, callback, secondaryPath));

    /// <summary>Calls back once, when all have been loaded or are known to be missing.</summary>
    public void LoadAsyncWithCallback<T>(IReadOnlyList<string> paths, Action<T?[]> callback) where T : Asset => Run(Load(paths, callback));

    private static IEnumerator<Wait?> Load<T>(string path, Action<T?> callback, string? secondaryPath) where T : Asset
    {
        var request = ZephraUtils.LoadPrioAsync<T>(path);
        yield return Wait.For(request);
        if (request.Asset == null && secondaryPath is not null)
        {
            request = ZephraUtils.LoadPrioAsync<T>(secondaryPath);
            yield return Wait.For(request);
        }
        callback(request.Asset);
    }

    private static IEnumerator<Wait?> Load<T>(IReadOnlyList<string> paths, Action<T?[]> callback) where T : Asset
    {
        var requests = paths.Select(ZephraUtils.LoadPrioAsync<T>).ToArray();
        foreach (var request in requests) yield return Wait.For(request);
        callback(Array.ConvertAll(requests, request => request.Asset));
    }
}
