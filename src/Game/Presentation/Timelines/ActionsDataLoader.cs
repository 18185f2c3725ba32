using Stonewake.Engine.Effects;
using Stonewake.Engine.Recipes;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// Reads the actions of models from files with the ending ".actions":
/// <code>
/// extends Scene/Actions/Reactions       // takes over other actions; those of the same name replace them
/// height 0.2                            // above the ground
/// action ACTION_ATTACK 1200             // its length in milliseconds, as all times; "game NAME" if it stands for another one, "chance .5" of a camera
/// clip attack from 300 for 900
/// hit at 714
/// show Hit at 594 on target
/// </code>
/// <see cref="ActionLines"/> knows the lines. Actions that look different for each element are written once, in a file that has "element" in place of
/// "fire"; there "{element}" stands for "fire" and "{Element}" for "Fire".
/// </summary>
public sealed class ActionsDataLoader : IAssetLoader
{
    private const string Ending = ".actions", AnyElement = "element";

    public Type AssetType => typeof(ActionsData);

    /// <summary>None if nobody has written them.</summary>
    public static ActionsData? Find(string path)
    {
        SingletonManager.Get<Registration>();
        return AddressablesManager.Instance.LoadAsset<ActionsData>(path);
    }

    /// <summary>Reads them on another thread, for the next one who asks.</summary>
    public static AssetRequest<ActionsData> Begin(string path)
    {
        SingletonManager.Get<Registration>();
        return World.Current.Assets.LoadAsync<ActionsData>(path);
    }

    public Asset? Load(AssetStore store, string path) => Read(store.Folder, path);

    /// <summary>As its file says now; none without one.</summary>
    internal static ActionsData? Read(AssetFolder folder, string path)
    {
        if (FileOf(folder, path) is not var (file, element)) return null;
        var data = Read(For(element, File.ReadAllText(file)), element == "" ? path : path[..^element.Length] + AnyElement, folder);
        data.Files.Insert(0, file);
        return data;
    }

    /// <summary>The file behind a path, and the element for which it is read if it is written for all of them; otherwise that is empty.</summary>
    internal static (string File, string Element)? FileOf(AssetFolder folder, string path)
    {
        if (folder.FileOf(path, Ending) is { } own) return (own, "");
        var word = path[(path.LastIndexOf('_') + 1)..];
        return !word.Contains('/') && folder.FileOf(path[..^word.Length] + AnyElement, Ending) is { } shared ? (shared, word) : null;
    }

    internal static string For(string element, string text) =>
        element == "" ? text : text.Replace("{element}", element).Replace("{Element}", char.ToUpperInvariant(element[0]) + element[1..]);

    public static ActionsData Read(string text, string path, AssetFolder folder)
    {
        var data = new ActionsData();
        var begun = 0;
        foreach (var line in RecipeLine.ReadAll(text, ActionLines.Words, path))
            switch (line.Kind)
            {
                case "extends":
                    if (!Read(folder, line.Name).Exists(out var others)) throw line.Error("there are no such actions");
                    data.Files.AddRange(others.Files);
                    foreach (var action in others.m_kCharacterActions)
                    {
                        action.IsInherited = true;
                        Add(data, action);
                    }
                    break;
                case "height":
                    data.m_fModelDefaultHeight = line.Parse(line.Name);
                    break;
                case "shadow":
                    (data.m_fModelShadowXScale, data.m_fModelShadowZScale) = (line.Parse(line.Names[0]), line.Parse(line.Names[^1]));
                    break;
                case "decoration":
                    var given = ActionLines.Given(line);
                    // Whoever wears it couldn't be shown with a wrong number.
                    foreach (var (key, value) in given)
                        if (Array.ConvertAll(value.AsText().Split(','), line.Parse).Length != (key == Constants.JSON.Keys.PIVOT_POSITION ? 3 : 1))
                            throw line.Error($"{key} has too many or too few numbers");
                    data.m_kCharacterDecorations.Add(new DecorationData(line.Name, line.Word("behaviour", ""),
                        line.Word("path", ""), line.Word("bone", ""), given.ToJsonString()));
                    break;
                case "action":
                    // Several names share what follows.
                    var length = (int)line.Parse(line.Names[^1]);
                    foreach (var name in line.Names[..^1])
                        Add(data, new CharacterAction(name)
                        {
                            m_strAssignedGameAction = line.Word("game", name), m_iNeutralActionTimeMS = length,
                            m_fCameraUseProbability = line.Number("chance", 0), Line = line.LineNumber
                        });
                    begun = line.Names.Length - 1;
                    break;
                default:
                    if (data.m_kCharacterActions.Count == 0) throw line.Error("this belongs to no action");
                    foreach (var action in data.m_kCharacterActions.TakeLast(begun))
                        action.AddTimeLineEvent(ActionLines.Read(line, action, effect => HitOf(folder, effect)));
                    break;
            }
        return data;
    }

    /// <summary>When an effect is felt, in milliseconds from its begin.</summary>
    internal static float HitOf(AssetFolder folder, string effect) => EffectLoader.HitOf(folder, effect) * 1000;

    private static void Add(ActionsData data, CharacterAction action)
    {
        data.DeleteAction(action.m_strActionName);
        data.AddAction(action);
    }

    private sealed class Registration
    {
        public Registration() => World.Current.Assets.Add(new ActionsDataLoader());
    }
}
