using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>Builds the place whose recipe lies at the path: land, plants and buildings, water, and what moves in the air.</summary>
public sealed class PlaceLoader : IAssetLoader
{
    /// <summary>The part with the land, and all that is solid on it.</summary>
    public const string Ground = "Solid";

    private const string Ending = ".place";

    public Type AssetType => typeof(Place);

    public Asset? Load(AssetStore store, string path)
    {
        if (store.Folder.FileOf(path, Ending) is not { } file || store.Load<PropBook>(PropBook.Folder) is not { } book) return null;
        var builder = new PlaceBuilder(book, store.HasSmallPictures == true ? PlaceBuilder.FineSize / 2 : PlaceBuilder.FineSize, store.Shelf);
        var lines = Read(file);
        var place = store.HasPictures ? builder.Build(lines) : builder.ReadAir(lines);
        var root = place.Parts = SceneObject.Inert(Path.GetFileName(path));
        root.Layer = Layers.Number("Scene");
        foreach (var thing in builder.Apart) Stand(store, root, thing);
        if (!store.HasPictures) return place;
        PropLoader.AddView(store, root, Ground, builder.Solid, false);
        PropLoader.AddView(store, root, "Thin", builder.Thin, true);
        if (builder.Water is { } sheet)
        {
            PropLoader.AddView(store, root, "Water", sheet, true);
            builder.WaterLook!.Shader = store.Load<ShaderProgram>("Shaders/Scenes/Water");
            builder.WaterLook.IsTwoSided = true;
            root.FindChild("Water")!.Get<MeshView>()!.SharedMaterial = builder.WaterLook;
        }
        var air = SceneObject.Inert("Air", parent: root);
        var reader = new EffectReader(store, builder.Paints);
        foreach (var line in builder.Ambient)
        {
            var emitter = reader.AddEmitter(air, line);
            if (line.Word("on", "") is { Length: > 0 } owner) Join(emitter, root, owner);
            emitter.Owner.Layer = root.Layer;
            emitter.StartsFull = true;
            emitter.Carries = true;
        }
        return place;
    }

    /// <summary>What rises from a thing with a name moves with it, and can be stopped there.</summary>
    private static void Join(Emitter emitter, SceneObject root, string name)
    {
        var holder = root;
        foreach (var step in name.Split('/')) holder = holder.FindChild(step) ?? throw new FormatException($"{step} does not stand there");
        emitter.Node.SetParent(holder.Node);
    }

    private static void Stand(AssetStore store, SceneObject root, Standing thing)
    {
        var holder = root;
        foreach (var name in thing.Name.Split('/'))
        {
            holder = SceneObject.Inert(name, parent: holder);
            holder.Layer = root.Layer;
            if (holder.Node.Parent == root.Node) holder.Node.LocalPosition = thing.At;
        }
        PropLoader.AddView(store, holder, "solid", thing.Solid, false);
        PropLoader.AddView(store, holder, "thin", thing.Thin, true);
        var touch = SceneObject.Inert("Touch", parent: holder);
        touch.Layer = root.Layer;
        var box = touch.Add<BoxShape>();
        (box.Centre, box.Size) = (new Vector3(0, thing.Size.Y / 2, 0), thing.Size);
        foreach (var view in holder.GetAllBelow<MeshView>())
        {
            // Where something is to be seen, only that is hit. The view's own lists are gone once it is drawn.
            touch.Add<MeshShape>().Mesh = new Mesh { Positions = view.Mesh!.Positions, Triangles = view.Mesh.Triangles };
            box.ComponentEnabled = false;
        }
    }

    /// <summary>A place may begin with "extends NAME": then it is that place with other light, weather or things.</summary>
    private static List<RecipeLine> Read(string file)
    {
        const string extends = "extends ";
        var (text, name) = (File.ReadAllText(file), Path.GetFileName(file));
        if (!text.StartsWith(extends, StringComparison.Ordinal)) return PlaceWords.Read(text, name);
        var end = text.IndexOf('\n');
        // What is left of the first line keeps the numbers of the others.
        return [.. Read(Path.Combine(Path.GetDirectoryName(file)!, text[extends.Length..end].Trim() + Ending)), .. PlaceWords.Read(text[end..], name)];
    }
}
