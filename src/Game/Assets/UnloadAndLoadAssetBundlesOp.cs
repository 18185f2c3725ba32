namespace Stonewake.Game.Assets;

/// <summary>Puts some bundles in the place of others. What has not been downloaded is left out.</summary>
public sealed class UnloadAndLoadAssetBundlesOp : IPending
{
    private readonly AssetBundlesOpRequest? request;
    private bool isCancelled;

    /// <param name="onUnloadDone">Told before the others are loaded.</param>
    public UnloadAndLoadAssetBundlesOp(IEnumerable<string> idsToUnload, IEnumerable<string> idsToLoad, Action? onUnloadDone = null)
    {
        var bundles = AssetBundlesManager.Instance;
        foreach (var id in idsToUnload) bundles.UnloadAssetBundle(id);
        onUnloadDone?.Invoke();
        if (idsToLoad.Where(id => bundles.IsAssetBundleAvailable(id)).ToArray() is { Length: > 0 } ids) request = bundles.LoadAssetBundleList(ids);
    }

    /// <summary>The same for two groups of the catalog. What both have stays.</summary>
    public static UnloadAndLoadAssetBundlesOp OfGroups(string groupToUnload, string groupToLoad, Action? onUnloadDone = null)
    {
        var groups = AssetBundlesManager.Instance.Catalog.Groups;
        var (old, next) = (groups.GetValueOrDefault(groupToUnload, []), groups.GetValueOrDefault(groupToLoad, []));
        return new(old.Except(next), next.Except(old), onUnloadDone);
    }

    public bool IsDone => !isCancelled && request is not { IsDone: false };
    public float Progress => request?.Progress ?? 1;

    /// <summary>It never ends then, and what is under way comes all the same.</summary>
    public void Cancel() => isCancelled = true;
}
