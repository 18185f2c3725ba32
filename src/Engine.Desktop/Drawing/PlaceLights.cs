using Stonewake.Engine.Places;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>The light of each place that is seen. Players soon come back to the town, so the light of places that were seen last waits for them.</summary>
internal sealed class PlaceLights(TextureStore textures, PictureTools tools) : IDisposable
{
    private const int MostWaiting = 2;

    /// <summary>A place that nobody keeps any more must not stay for its light's sake.</summary>
    private sealed record Entry(WeakReference<Place> Place, PlaceLight Light, int Coarseness)
    {
        public long LastSeen { get; set; }
    }

    private readonly List<Entry> entries = [];
    private long frame;

    public PlaceLight Of(Place place, int coarseness)
    {
        var entry = entries.Find(entry => entry.Place.TryGetTarget(out var known) && ReferenceEquals(known, place));
        if (entry is not null && entry.Coarseness != coarseness)
        {
            // The player has chosen another quality.
            entry.Light.Dispose();
            entries.Remove(entry);
            entry = null;
        }
        if (entry is null) entries.Add(entry = new Entry(new(place), new PlaceLight(place, textures, tools, coarseness), coarseness));
        entry.LastSeen = frame;
        return entry.Light;
    }

    /// <summary>Frees what nobody comes back to; called once a frame.</summary>
    /// <param name="shown">Places that stand in the scene.</param>
    public void Sweep(IReadOnlyCollection<PlaceView> shown)
    {
        frame++;
        var waiting = entries.OrderByDescending(static entry => entry.LastSeen)
            .Where(entry => !entry.Place.TryGetTarget(out var place) || shown.All(view => !ReferenceEquals(view.Place, place))).ToArray();
        for (var i = 0; i < waiting.Length; i++)
        {
            if (i < MostWaiting && waiting[i].Place.TryGetTarget(out var place) && !place.WasDestroyed) continue;
            waiting[i].Light.Dispose();
            entries.Remove(waiting[i]);
        }
    }

    public void Dispose()
    {
        foreach (var entry in entries) entry.Light.Dispose();
        entries.Clear();
    }
}
