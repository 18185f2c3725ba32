namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Keeps the models of several canvases out of each other's pictures.</summary>
internal static class Canvas3DLayers
{
    private const string Last = "Canvas3De";

    private sealed class Free : List<string>
    {
        public Free() => AddRange(["Canvas3D", "Canvas3Db", "Canvas3Dc", "Canvas3Dd"]);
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
        if (layer is not ("" or Last)) SingletonManager.Get<Free>().Add(layer);
    }
}
