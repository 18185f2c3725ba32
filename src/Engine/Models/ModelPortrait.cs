using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Models;

/// <summary>A model's picture for cards and lists. The window paints it when it is first shown.</summary>
public sealed class ModelPortrait(string model, bool isGrey, ModelPortrait.Shots shot = ModelPortrait.Shots.Whole) : Texture
{
    /// <summary>People who speak are seen from the head to the waist, with the mouth shut or open.</summary>
    public enum Shots { Whole, Listening, Speaking }

    public const int Size = 256, LargeSize = 768;

    public override int Width => Height;
    public override int Height => shot == Shots.Whole ? Size : LargeSize;
    public Shots Shot => shot;

    /// <summary>Path of the model.</summary>
    public string Model => model;
    public bool IsGrey => isGrey;

    /// <summary>It should be seen, and is still being painted.</summary>
    public bool IsAwaited { get; set; }
}

/// <summary>
/// Knows the paths at which the game asks for portraits: beside each creature's model and each piece of the avatar, and by the name of a person.
/// </summary>
public sealed class PortraitLoader : IAssetLoader
{
    /// <summary>Behind the name of a person for the picture with an open mouth.</summary>
    public const string Speaking = "_speaks";

    private const string Creatures = "Scene/Creatures/", People = "Scene/People/",
        Speakers = "UI/Assets/UI Art Resources/Portraits/", Pieces = "Scene/Avatar/Complements/";

    public Type AssetType => typeof(Texture);

    public Asset? Load(AssetStore store, string path)
    {
        if (path.StartsWith(Speakers, StringComparison.Ordinal))
        {
            var person = path[Speakers.Length..].ToLowerInvariant();
            return person.EndsWith(Speaking, StringComparison.Ordinal)
                ? Find(store, People + person[..^Speaking.Length], false, ModelPortrait.Shots.Speaking)
                : Find(store, People + person, false, ModelPortrait.Shots.Listening);
        }
        if (path.StartsWith(Pieces, StringComparison.Ordinal))
            return path.Split('/') is [.., var piece, "UI", var look] && look.Split('-') is [_, var genre, var number, ..]
                ? Find(store, $"{Pieces}{piece}/{piece.ToLowerInvariant()}_{genre}_{number}", false)
                : null;
        var name = path.IndexOf("/UI/transparent_", StringComparison.Ordinal);
        if (name < 0 || !path.StartsWith(Creatures, StringComparison.Ordinal) || !Directory.Exists(store.Folder.Root + Creatures)) return null;
        var isGrey = path.EndsWith("_disabled_", StringComparison.Ordinal);
        // Models are sorted by their kind of body.
        foreach (var folder in Directory.EnumerateDirectories(store.Folder.Root + Creatures))
            if (Find(store, $"{Creatures}{Path.GetFileName(folder)}/{path[Creatures.Length..name]}", isGrey) is { } portrait) return portrait;
        return null;
    }

    private static ModelPortrait? Find(AssetStore store, string model, bool isGrey, ModelPortrait.Shots shot = ModelPortrait.Shots.Whole) =>
        store.Folder.FileOf(model, ModelRecipe.FileEnding) is null ? null : new ModelPortrait(model, isGrey, shot);
}
