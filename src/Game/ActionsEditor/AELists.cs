using Stonewake.Engine.Animation;

namespace Stonewake.Game.ActionsEditor;

/// <summary>What can be chosen in the editor: whatever the game's loaders would find.</summary>
public sealed class AELists
{
    /// <param name="Group">Heading below which it stands.</param>
    /// <param name="Name">What is seen.</param>
    /// <param name="Data">What is written if that is something else, or where the thing is.</param>
    public readonly record struct Item(string Group, string Name, string Data = "");

    private const string Effects = "Scene/Effects/", Flight = "Flight";

    private readonly Lazy<List<string>> effects = new(static () => FilesOf("Scene/Effects", "*.effect"));
    private readonly Lazy<List<string>> flights;
    private readonly Lazy<List<string>> sounds = new(static () => SoundsOf("spells")), knocks = new(static () => SoundsOf("Gacha"));
    private readonly Lazy<List<string>> moods = new(static () => FirstWords("Audio/Sounds/Voices.voices",
        static line => line.StartsWith("mood ", StringComparison.Ordinal), word: 1));

    public AELists() =>
        flights = new(() => [.. effects.Value.Where(static name => File.ReadLines(Folder.Root + Effects + name + ".effect")
            .Any(static line => line.StartsWith("flight", StringComparison.Ordinal)))
            .Select(static name => name + Flight)]);

    private static AELists Instance => SingletonManager.Get<AELists>();
    private static AssetFolder Folder => World.Current.Assets.Folder;

    public static IEnumerable<string> Elements =>
        Enumerable.Range(0, CreatureConfigurationsManager.Instance.CountElements).Select(CreatureConfigurationsManager.Instance.getElementNameAt);

    public static IEnumerable<Item> Particles => Instance.effects.Value.Select(static name => new Item("Effects", name, Effects));
    public static IEnumerable<Item> Flights => Instance.flights.Value.Select(static name => new Item("Effects", name, Effects));

    /// <summary>Creatures have a voice; what is opened has its knocks.</summary>
    public static IEnumerable<Item> SoundsFor(EditedModel? model) => (model switch
    {
        { HasElements: true } => Instance.moods.Value.Select(static mood => new Item("Model Sounds", mood, AESoundsController.Voice + mood)),
        { Kind: EditedModel.EKind.E_THING } => Instance.knocks.Value.Select(static name => new Item("Model Sounds", name, "Audio/Sounds/Gacha/" + name)),
        _ => []
    })
        .Concat(Instance.sounds.Value.Select(static name => new Item("Common Sounds", name, $"{Constants.Path.COMMON_SPELLS_AUDIO_RESOURCES_PATH}/{name}")));

    public static IEnumerable<Item> Paths =>
        ClipsOf(World.Current.Assets.Load<ObjectTemplate>("Scene/Projectiles/Paths")).Select(static name => new Item("Paths", name, "Scene/Projectiles/Paths"));

    public static IEnumerable<Item> Cameras => ClipsOf(CameraMovesLoader.Find("Battle"))
        .Select(static name => new Item("Of the battle", name, "Scene/Cameras/Battle"))
        .Concat(ClipsOf(CameraMovesLoader.Find(CameraMovesLoader.Generic)).Select(static name => new Item("Around the model", name)));

    /// <summary>The places of battles.</summary>
    public static IEnumerable<string> Scenes => FilesOf("Scene", "*_??.xml");

    /// <summary>"Mote_light_" is what "Mote" looks like for light; either can be chosen.</summary>
    public static IEnumerable<Item> Decorations => FilesOf("Scene/Decorations", "*.xml")
        .SelectMany(static name => name.EndsWith('_') ? [name[..name[..^1].LastIndexOf('_')], name] : new[] { name })
        .Distinct()
        .Select(static name => new Item("Common decorations", name, "Scene/Decorations/"));

    /// <summary>The lines of a text of the editor.</summary>
    public static string[] Lines(string name) => World.Current.Assets.LoadText("ActionsEditorRes/Text/" + name)
        ?.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        ?? [];

    /// <summary>"FireHit" becomes "{Element}Hit" if every element has such a thing.</summary>
    public static string ForAll(string name, string element)
    {
        var large = Capital(element);
        var forAll = name.Replace(large, "{Element}").Replace(element, "{element}");
        return forAll != name && Elements.All(other => Exists(forAll.Replace("{Element}", Capital(other)).Replace("{element}", other))) ? forAll : name;

        static string Capital(string word) => char.ToUpperInvariant(word[0]) + word[1..];
        static bool Exists(string name) =>
            Instance.effects.Value.Contains(name) || Instance.flights.Value.Contains(name) || Instance.sounds.Value.Contains(name);
    }

    private static IEnumerable<string> ClipsOf(ObjectTemplate? template) =>
        template == null || !template.Root.GetBelow<ClipPlayer>().Exists(out var player) ? [] : player.Clips.Select(static clip => clip.Name);

    private static List<string> FilesOf(string folder, string pattern) =>
        Directory.Exists(Folder.Root + folder)
            ? [.. Directory.GetFiles(Folder.Root + folder, pattern).Select(static file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)]
            : [];

    private static List<string> SoundsOf(string list) => FirstWords($"Audio/Sounds/{list}.sounds",
        static line => line.Length > 0 && char.IsAsciiLetterOrDigit(line[0]) && !line.StartsWith("group", StringComparison.Ordinal));

    private static List<string> FirstWords(string file, Func<string, bool> isWanted, int word = 0) =>
        File.Exists(Folder.Root + file)
            ? [.. File.ReadLines(Folder.Root + file).Where(isWanted).Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[word])]
            : [];
}
