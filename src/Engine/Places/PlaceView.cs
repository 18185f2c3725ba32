using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Places;

/// <summary>Shows a place below its object and lends its light, sky and air to everything around it.</summary>
public sealed class PlaceView : Component
{
    /// <summary>Set it before the object is active for the first time.</summary>
    [TemplateField] public Place Place { get; set; } = new();

    /// <summary>A place by itself, at the root of the active scene.</summary>
    public static PlaceView Show(Place place)
    {
        var holder = new SceneObject(place.Name);
        holder.SetActive(false);
        var view = holder.Add<PlaceView>();
        view.Place = place;
        holder.SetActive(true);
        return view;
    }

    protected internal override void OnCreated()
    {
        if (Place.Parts == null) return;
        foreach (var part in Place.Parts.Node.Children) part.Owner.Copy(Node).Name = part.Owner.Name;
    }

    protected internal override void OnEnabled() => Owner.World!.Service<SceneViews>().Places.Add(this);
    protected internal override void OnDisabled() => Owner.World!.Service<SceneViews>().Places.Remove(this);
}
