using Stonewake.Engine.Animation;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Places;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Effects;

/// <summary>
/// Builds effects from their recipes. An effect that flies to its target comes in two templates: "Fire" is the blow, "FireFlight" what flies.
/// </summary>
public sealed class EffectLoader : IAssetLoader
{
    private const string Ending = ".effect", Flight = "Flight";

    public Type AssetType => typeof(ObjectTemplate);

    /// <summary>Seconds from the begin of the effect to the moment at which its target feels it; 0 for an unknown one.</summary>
    public static float HitOf(AssetFolder folder, string path)
    {
        if (folder.FileOf(path, Ending) is not { } file) return 0;
        var lines = PlaceWords.Read(File.ReadAllText(file), Path.GetFileName(file));
        return (lines.Find(line => line.Kind == "effect")?.Number("from", 0) ?? 0) - EndOfFlight(lines);
    }

    private static float EndOfFlight(List<RecipeLine> lines) =>
        lines.Find(line => line.Kind == "flight") is { } flight ? flight.Number("from", 0) + flight.Number("for", 0.4f) : 0;

    public Asset? Load(AssetStore store, string path)
    {
        var flying = path.EndsWith(Flight, StringComparison.Ordinal) && store.Folder.FileOf(path, Ending) is null;
        if (store.Folder.FileOf(flying ? path[..^Flight.Length] : path, Ending) is not { } file) return null;
        var lines = PlaceWords.Read(File.ReadAllText(file), Path.GetFileName(file));
        var start = EndOfFlight(lines);
        if (flying && start == 0) return null;

        var root = SceneObject.Inert(Path.GetFileName(path));
        var reader = new EffectReader(store, store.Load<PropBook>(PropBook.Folder)!.Paints);
        var clip = new FieldClip { Name = "play", Length = 1 };
        foreach (var line in lines)
        {
            if (line.Kind == "effect")
            {
                clip.Length = line.Number("for", 1) - start;
                var timing = root.Add<EffectTiming>();
                (timing.Length, timing.Hit) = (clip.Length, line.Number("from", 0) - start);
                continue;
            }
            if (line.Kind == "with")
            {
                if (ComponentTypes.Find(line.Name) is { } type) root.Add(type);
                continue;
            }
            var flies = line.Word("on", "") == "flight" || line.Kind == "ribbon" && !line.Has("path");
            if (flies != flying) continue;
            try
            {
                switch (line.Kind)
                {
                    case "flight": break;
                    case "emit" when flying: reader.AddEmitter(root, line).Duration = float.MaxValue; break;
                    case "emit": reader.AddEmitter(root, line, start); break;
                    case "ribbon" when flying: reader.AddTrail(root, line); break;
                    case "ribbon": reader.AddRibbon(root, line, start); break;
                    case "beam": reader.AddBeam(root, line, start); break;
                    case "solid": reader.AddSolids(root, line, start, clip); break;
                    case "flash": reader.AddFlash(root, line, start, clip); break;
                    case "shake": reader.AddShake(root, line, start, clip); break;
                    default: throw line.Error("unknown part of an effect");
                }
            }
            catch (FormatException error) when (error is not RecipeException) { throw line.Error(error.Message); }
        }
        if (clip.Tracks.Count > 0)
        {
            var player = root.Add<ClipPlayer>();
            (player.Clips, player.StartClip) = ([clip], clip.Name);
        }
        return new ObjectTemplate(root);
    }
}

/// <summary>How long an effect is shown, and when its target feels it.</summary>
public sealed class EffectTiming : Component
{
    [TemplateField] public float Length { get; set; }
    [TemplateField] public float Hit { get; set; }
}
