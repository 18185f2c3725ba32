namespace Stonewake.Game.Presentation.Timelines;

/// <summary>The templates of effects. A place may have its own variant in a folder of its name: "Effects/Hushwood/Fire" before "Effects/Fire".</summary>
public sealed class EffectTemplates
{
    private readonly HashSet<string> missing = [];

    private static AssetStore Assets => World.Current.Assets;

    /// <summary>What is there already is answered at once, so that a blow is seen when it lands.</summary>
    public static void Load(string path, Action<ObjectTemplate?> show)
    {
        var variant = VariantOf(path);
        if (!GlobalConfiguration.USE_ASYNC_RESOURCE_LOADER || IsReady(variant) && IsReady(path))
        {
            var template = variant == "" ? null : Assets.Load<ObjectTemplate>(variant);
            Answer(template.Exists() ? template : Assets.Load<ObjectTemplate>(path));
        }
        else ResourceLoader.getThis().LoadAsyncWithCallback<ObjectTemplate>(variant == "" ? path : variant, Answer, path);

        void Answer(ObjectTemplate? template)
        {
            if (template == null && SingletonManager.Get<EffectTemplates>().missing.Add(path)) World.Current.Log.Error($"There is no effect {path}.");
            show(template);
        }
    }

    /// <summary>Begins to load what will be needed soon.</summary>
    public static void Prepare(string path)
    {
        if (VariantOf(path) is { Length: > 0 } variant) Assets.LoadAsync<ObjectTemplate>(variant);
        Assets.LoadAsync<ObjectTemplate>(path);
    }

    private static bool IsReady(string path) => path == "" || Assets.IsLoaded<ObjectTemplate>(path);

    /// <summary>Empty outside the places of battles.</summary>
    private static string VariantOf(string path)
    {
        var place = "";
        foreach (var scene in World.Current.Scenes.Loaded)
        {
            if (scene.Name is Constants.Scenes.ACTIONS_EDITOR or Constants.Scenes.MAIN) continue;
            var end = scene.Name.LastIndexOf('_');
            place = end < 0 ? scene.Name : scene.Name[..end];
            if (end >= 0) break;
        }
        return place == "" ? "" : path.Insert(path.LastIndexOf('/') + 1, place + "/");
    }
}
