namespace Stonewake.Game.Core;

public static class ZephraUtils
{
    private sealed class Priorities
    {
        public int Most = 512, Next = 512;
    }

    private static Priorities Current => World.Current.Service<Priorities>();

    /// <summary>Earlier requests go first, until the count begins again.</summary>
    public static int GetPriorityForAsyncTask()
    {
        var current = Current;
        var priority = current.Next--;
        if (current.Next < 1) current.Next = current.Most;
        return priority;
    }

    public static void SetMaxPriorityForAsyncTasks(int most) => (Current.Most, Current.Next) = (most, most);

    public static AssetRequest<T> LoadPrioAsync<T>(string path) where T : Asset => World.Current.Assets.LoadAsync<T>(path, GetPriorityForAsyncTask());

    /// <summary>Moves an object and everything below it to a layer.</summary>
    public static void SetLayer(SceneObject? thing, int layer)
    {
        if (thing == null) return;
        thing.Layer = layer;
        foreach (var child in thing.Node.Children) SetLayer(child.Owner, layer);
    }
}
