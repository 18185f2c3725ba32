namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Keeps the models of several canvases out of each other's pictures.</summary>
internal static class Canvas3DLayers
{
    private const string Last = "Canvas3De";

    private static readonly string[] All = ["Canvas3D", "Canvas3Db", "Canvas3Dc", "Canvas3Dd"];

    private sealed class Free : List<string>
    {
        public Free() => AddRange(All);
    }

    /// <summary>When all are taken the others share one.</summary>
    public static string Take()
    {
        var free = SingletonManager.Get<Free>();
        if (free.Count == 0) return Last;
        var layer = free.Min(StringComparer.Ordinal)!;
        free.Remove(layer);
        return layer;
    }

    public static void GiveBack(string layer)
    {
        var free = SingletonManager.Get<Free>();
        if (All.Contains(layer) && !free.Contains(layer)) free.Add(layer);
    }
}
