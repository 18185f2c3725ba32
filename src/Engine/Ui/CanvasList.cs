namespace Stonewake.Engine.Ui;

/// <summary>The running canvases from back to front.</summary>
public sealed class CanvasList
{
    private readonly List<UiCanvas> canvases = [];

    public IReadOnlyList<UiCanvas> Canvases => canvases;

    internal void Add(UiCanvas canvas)
    {
        canvases.Add(canvas);
        Sort();
    }

    internal void Remove(UiCanvas canvas) => canvases.Remove(canvas);

    /// <summary>Canvases of the same order keep the one in which they came.</summary>
    internal void Sort()
    {
        var sorted = canvases.OrderBy(canvas => canvas.SortOrder).ToArray();
        canvases.Clear();
        canvases.AddRange(sorted);
    }

    internal void FitAll()
    {
        foreach (var canvas in canvases) canvas.Fit();
    }
}
