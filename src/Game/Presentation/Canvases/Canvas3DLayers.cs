namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Keeps the models of several canvases out of each other's pictures.</summary>
internal static class Canvas3DLayers
{
    private const string Last = "Canvas3De";

    private static readonly string[] All = ["Canvas3D", "Canvas3Db", "Canvas3Dc", "Canvas3Dd"];

    private static readonly PerWorld<List<string>> untaken = new(static () => [.. All]);

    /// <summary>When all are taken the others share one.</summary>
    public static string UnusedLayer()
    {
        var free = untaken.Value;
        if (free.Count == 0) return Last;
        var layer = free.Min(StringComparer.Ordinal)!;
        free.Remove(layer);
        return layer;
    }

    public static void UnuseLayer(string layer)
    {
        var free = untaken.Value;
        if (All.Contains(layer) && !free.Contains(layer)) free.Add(layer);
    }
}
