using Stonewake.Engine.Time;

namespace Stonewake.Engine.Assets;

/// <summary>An asset on its way. Reading it early finishes the load at once.</summary>
public sealed class AssetRequest<T> : IPending where T : Asset
{
    private readonly AssetStore store;
    private readonly Task<Asset?> work;
    private readonly string path;

    internal AssetRequest(AssetStore store, string path, Task<Asset?> work) => (this.store, this.path, this.work) = (store, path, work);

    public bool IsDone => work.IsCompleted;
    public T? Asset => store.Load<T>(path);
}
