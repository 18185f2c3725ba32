using Stonewake.Engine.Scenes;

namespace Stonewake.Game.Assets;

/// <summary>Why an address could not be loaded.</summary>
public sealed record AddressablesError(AddressablesError.EType Type, AssetBundlesManager.EResult AssetBundlesError = default)
{
    public enum EType { Error_Manager_Not_initialized, Error_Invalid_Scene, Error_Asset_Bundles }

    public override string ToString() => $"Error type: {Type}{(Type == EType.Error_Asset_Bundles ? $" AssetBundlesError: {AssetBundlesError}" : "")}";
}

/// <summary>An asset on its way.</summary>
/// <param name="load">None if it could not begin.</param>
public sealed class AddressablesOp<T>(IPending? load, Func<T?> get, AddressablesError? error = null) : IPending where T : Asset
{
    public bool IsDone => load is not { IsDone: false };

    /// <summary>1 only when it is done.</summary>
    public float Progress => Math.Min(AllowSceneActivation ? 1 : 0.9f, IsDone ? 1 : load switch
    {
        AssetBundlesOpRequest bundles => Math.Min(bundles.Progress, 0.99f),
        SceneRequest scene => scene.Progress,
        _ => 0,
    });

    /// <summary>As long as it is false, a scene that has come doesn't open.</summary>
    public bool AllowSceneActivation
    {
        get;
        set
        {
            field = value;
            if (load is AssetBundlesOpRequest bundles) bundles.AllowSceneActivation = value;
            if (load is SceneRequest scene) scene.AllowActivation = value;
        }
    } = true;

    /// <summary>None while it is on its way, and none for what the program itself has.</summary>
    public AddressablesError? Error =>
        load is AssetBundlesOpRequest { Result: not (AssetBundlesManager.EResult.None or AssetBundlesManager.EResult.Success) and var result }
            ? new(AddressablesError.EType.Error_Asset_Bundles, result)
            : error;

    /// <summary>Called once, at once if it is done.</summary>
    public Action<AddressablesOp<T>>? OnDone
    {
        set
        {
            if (value is null) return;
            if (IsDone) value(this);
            else AssetBundlesManager.Instance.Await(load!, () => value(this));
        }
    }

    /// <summary>Reading it early finishes the load at once, if its file is there.</summary>
    public T? GetAsset() => get();

    public void Cancel() => (load as AssetBundlesOpRequest)?.Cancel();
}
