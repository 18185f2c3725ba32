using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Models;

/// <summary>
/// Makes the objects of a model as the game looks for them: root, "Model" with its box, the template's name with the clips,
/// then "Armature" with the bones as nodes, beside it one object for each mesh.
/// </summary>
public static class ModelTemplate
{
    public static ObjectTemplate Make(AssetStore store, BuiltModel built)
    {
        var name = built.Recipe.FileName;
        var root = SceneObject.Inert(name);
        var model = SceneObject.Inert("Model", parent: root);
        var body = SceneObject.Inert(name, parent: model);
        var player = body.Add<ClipPlayer>();
        player.Clips = built.Clips;

        var armature = SceneObject.Inert("Armature", parent: body);
        var mirror = new Vector3(-1, 1, 1);
        var bones = new List<Node>();
        foreach (var bone in built.Skeleton.Bones)
        {
            var node = SceneObject.Inert(bone.Name, parent: bone.Parent < 0 ? armature : bones[bone.Parent].Owner).Node;
            node.LocalPosition = bone.Offset * mirror;
            bones.Add(node);
        }

        var toBones = built.Skeleton.Bones.Select(bone => Matrix4x4.CreateTranslation(-bone.Position * mirror)).ToArray();
        var meshes = built.Meshes.Select(data => (Data: data, Mesh: data.ToMesh(toBones))).ToArray();
        var bounds = meshes.Length == 0
            ? new Bounds(Vector3.UnitY, new Vector3(1, 2, 1))
            : meshes.Select(pair => pair.Mesh.Bounds).Aggregate((a, b) => a.With(b));
        foreach (var (data, mesh) in meshes)
        {
            var view = SceneObject.Inert(data.Name, parent: body).Add<SkinnedMeshView>();
            (view.Mesh, view.Bones) = (mesh, bones);
            view.SharedMaterial = ModelMaterials.Make(store, built.Recipe, data, new Vector2(bounds.Min.Y, bounds.Max.Y));
            view.ComponentEnabled = data.Role != MeshRole.EyesClosed;
            if (data.Only.Any(PersonFace.Knows))
            {
                var face = body.GetOrAdd<PersonFace>();
                face.Views.Add(view);
                face.Words.Add(string.Join(' ', data.Only));
            }
            else if (data.Only.Length == 1) view.OnlyLook = data.Only[0];
        }
        if (body.Get<PersonFace>() is { } moods) moods.Eyes.AddRange(body.GetAllBelow<SkinnedMeshView>().Where(view => view.Owner.Name.Contains("_eyeopen_")));
        var box = model.Add<BoxShape>();
        (box.Centre, box.Size) = (bounds.Centre, bounds.Size);
        SetLayer(model, Layers.Number("Models"));
        return new ObjectTemplate(root);
    }

    private static void SetLayer(SceneObject thing, int layer)
    {
        thing.Layer = layer;
        foreach (var child in thing.Node.Children) SetLayer(child.Owner, layer);
    }
}

/// <summary>Builds the model whose recipe lies at the path.</summary>
public sealed class ModelLoader : IAssetLoader
{
    public Type AssetType => typeof(ObjectTemplate);

    public Asset? Load(AssetStore store, string path) =>
        ModelRecipe.Load(store.Folder, path) is { } recipe
            ? ModelTemplate.Make(store, new ModelBuilder(store.Folder, coarse: !store.HasPictures, store.Shelf).Build(recipe))
            : null;
}
