namespace Stonewake.Game.Core;

public static class ZephraUtils
{
    private static readonly PerWorld<(int Most, int Next)> priorities = new(static () => (512, 512));

    /// <summary>Earlier requests go first, until the count begins again.</summary>
    public static int GetPriorityForAsyncTask()
    {
        ref var current = ref priorities.Value;
        var priority = current.Next--;
        if (current.Next < 1) current.Next = current.Most;
        return priority;
    }

    public static int MaxPriorityForAsyncTasks => priorities.Value.Most;
    public static void SetMaxPriorityForAsyncTasks(int most) => priorities.Value = (most, most);

    public static AssetRequest<T> LoadPrioAsync<T>(string path) where T : Asset => World.Current.Assets.LoadAsync<T>(path, GetPriorityForAsyncTask());

    /// <summary>The names from the root down to the object, each after a "/".</summary>
    public static string GetSceneObjectPath(SceneObject thing) =>
        (thing.Node.Parent == null ? "" : GetSceneObjectPath(thing.Node.Parent.Owner)) + "/" + thing.Name;

    /// <param name="milliseconds">Since 1970.</param>
    /// <returns>On the player's own clock.</returns>
    public static DateTime UnixTimeStampToDateTime(double milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds).ToLocalTime();

    /// <summary>Moves an object and everything below it to a layer.</summary>
    public static void SetLayer(SceneObject? thing, int layer)
    {
        if (thing == null) return;
        thing.Layer = layer;
        foreach (var child in thing.Node.Children) SetLayer(child.Owner, layer);
    }
}
