using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Places;

/// <summary>Props as objects: "Scene/Props/NAME".</summary>
public sealed class PropLoader : IAssetLoader
{
    private const string Folder = PropBook.Folder + "/";

    public Type AssetType => typeof(ObjectTemplate);

    public Asset? Load(AssetStore store, string path)
    {
        if (!path.StartsWith(Folder, StringComparison.Ordinal) || store.Load<PropBook>(PropBook.Folder) is not { } book) return null;
        var name = path[Folder.Length..];
        if (!book.Has(name)) return null;
        var root = SceneObject.Inert(name);
        AddViews(store, root, book.Build(name, book.Paints));
        return new ObjectTemplate(root);
    }

    /// <summary>Adds one child for the solid parts and one for those that are seen from both sides.</summary>
    public static void AddViews(AssetStore store, SceneObject parent, Prop prop)
    {
        AddView(store, parent, "solid", prop.Solid, false);
        AddView(store, parent, "thin", prop.Thin, true);
    }

    public static void AddView(AssetStore store, SceneObject parent, string name, Surface surface, bool thin)
    {
        if (surface.Triangles.Count == 0) return;
        var view = SceneObject.Inert(name, parent: parent).Add<MeshView>();
        view.Owner.Layer = parent.Layer;
        view.Mesh = surface.ToMesh();
        view.SharedMaterial = new SurfaceMaterial(store.Load<ShaderProgram>("Shaders/Scenes/Scenes")) { Name = name, IsTwoSided = thin };
    }
}
