namespace Stonewake.Game.Assets;

/// <summary>Holds one large object at a time and loads the next one without holding up a frame.</summary>
public sealed class LazyObjectLoader : Component
{
    public enum eStatus { E_WAITING_TO_LOAD, E_LOADING, E_LOADED }

    private SceneObject? mObject;
    private string mLastLoaded = "";
    private bool mUnloadPrevious;
    private eStatus mStatus;

    public static LazyObjectLoader getThis() => GameContext.Manager<LazyObjectLoader>("LazyObjectLoader");

    public bool CanUnload => mStatus != eStatus.E_LOADING;

    /// <summary>Does nothing while another object is loading, or if the wanted one is there and may stay.</summary>
    public void startLoading(string path, Action<SceneObject>? callbackWhenLoaded, bool unloadPrevious)
    {
        mUnloadPrevious = unloadPrevious;
        if (mObject.Exists() && path == mLastLoaded && !unloadPrevious) return;
        destroy();
        if (mStatus == eStatus.E_WAITING_TO_LOAD) Run(Load(path, callbackWhenLoaded));
    }

    public void destroy()
    {
        if (mStatus != eStatus.E_LOADED) return;
        ManagerMemory.getThis().dirtyCanvas();
        if (mUnloadPrevious && mObject.Exists()) mObject.Destroy();
        mStatus = eStatus.E_WAITING_TO_LOAD;
    }

    private IEnumerator<Wait?> Load(string path, Action<SceneObject>? callbackWhenLoaded)
    {
        mStatus = eStatus.E_LOADING;
        var request = ZephraUtils.LoadPrioAsync<ObjectTemplate>(path);
        yield return Wait.For(request);
        var template = request.Asset;
        if (template == null)
        {
            mStatus = eStatus.E_WAITING_TO_LOAD;
            mLastLoaded = "";
            yield break;
        }
        mLastLoaded = path;
        mStatus = eStatus.E_LOADED;
        mObject = template.Create();
        callbackWhenLoaded?.Invoke(mObject);
    }
}
