using System.Text.RegularExpressions;
using Stonewake.Engine;
using Stonewake.Engine.Audio;

namespace Stonewake.Game.Tests.Audio;

/// <summary>Whoever names a sound or music gets it. What is missing is told with the place that wants it.</summary>
[Trait("Checks", "Content")]
public sealed partial class SoundPathTests
{
    private const string Interface = "Audio/Sounds/UIFXs/";
    private static readonly string[] Elements = ["fire", "water", "air", "earth", "light", "dark"];

    private readonly AssetStore assets = new HeadlessHost().World.Assets;
    private readonly SortedSet<string> missing = [];

    private IEnumerable<(string Name, string Text)> Files(string folder, string pattern) =>
        Directory.EnumerateFiles(Path.Combine(assets.Folder.Root, folder), pattern, SearchOption.AllDirectories)
            .Select(static file => (Path.GetFileName(file), File.ReadAllText(file)));

    private void Want(string path, string who)
    {
        if (assets.Load<SoundClip>(path) == null) missing.Add($"{who}: {path}");
    }

    [Fact]
    public void Every_sound_that_somebody_names_exists()
    {
        foreach (var (file, text) in Files("../src/Game", "*.cs"))
        {
            foreach (Match name in InterfaceSound().Matches(text))
                Want((name.Groups[1].Value == "SFX" ? Interface : "Audio/Sounds/UI/") + name.Groups[2].Value, file);
            foreach (Match path in WholePath().Matches(text)) Want(path.Groups[1].Value, file);
        }
        foreach (var (file, text) in Files("", "*.xml"))
        {
            foreach (Match name in WidgetSound().Matches(text))
                if (name.Groups[1].Value is not ("" or "null") && !name.Groups[1].Value.Contains('{')) Want(Interface + name.Groups[1].Value, file);
            foreach (Match hit in HitSound().Matches(text)) Want("Audio/Sounds/Hits/" + hit.Groups[1].Value, file);
        }
        foreach (var (file, text) in Files("Scene", "*.actions"))
            foreach (Match sound in ActionSound().Matches(text))
                foreach (var element in Elements)
                {
                    var name = sound.Groups[2].Value.Replace("{element}", element);
                    Want(sound.Groups[1].Value == "voice" ? "Audio/Sounds/Voices/EmberBadger1/" + name
                        : name.Contains('/') ? name
                        : "Audio/Sounds/spells/" + name,
                        file);
                }
        // Whoever wears an outfit keeps his voice.
        foreach (var model in Directory.EnumerateFiles(Path.Combine(assets.Folder.Root, "Scene/Creatures"), "*.creature", SearchOption.AllDirectories)
            .Where(static model => !File.Exists(model[..^"1.creature".Length] + ".part")))
            Want($"Audio/Sounds/Voices/{Path.GetFileNameWithoutExtension(model)}/hello", "a creature");
        foreach (var line in assets.LoadText("Audio/Sounds/audioSFXs")!
            .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Skip(1))
            Want(line.StartsWith("Audio/", StringComparison.Ordinal) ? line : Interface + line, "the list of sounds");
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    /// <summary>A sound that nobody plays is none.</summary>
    [Fact]
    public void Every_sound_of_the_interface_is_played_by_somebody()
    {
        var all = string.Concat(Files("../src/Game", "*.cs")
            .Concat(Files("UI", "*.xml"))
            .Where(static file => file.Name != "GameAudioManager.cs")
            .Select(static file => file.Text));
        string[] standard = ["click_in", "click_disabled"];
        foreach (var name in assets.LoadText("Audio/Sounds/audioSFXs")!
            .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Skip(1).Except(standard))
            if (!name.StartsWith("Audio/", StringComparison.Ordinal) && !all.Contains($"{name}\"", StringComparison.Ordinal)
                && !all.Contains($"|{name}}}\"", StringComparison.Ordinal)) missing.Add(name);
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [Fact]
    public void Every_screen_has_its_music()
    {
        var screens = Files("UI", "*.xml").SelectMany(static file => ScreenMusicName().Matches(file.Text)).Select(static name => name.Groups[1].Value);
        foreach (var name in screens.Distinct())
            if (name is { Length: > 0 }
                && assets.Load<ObjectTemplate>(name is "Silence" or "SplashAudio" or "Audio"
                    ? "Audio/Music/Menus/" + name
                    : $"Audio/Scenes/{name}/Audio") == null) missing.Add(name);
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [GeneratedRegex("""MENUS_(SFX|UI_AUDIO)_FOLDER \+ "([^"]+)""")]
    private static partial Regex InterfaceSound();

    [GeneratedRegex("""
        "(Audio/Sounds/[^"{]+/[^"{/]+)"
        """)]
    private static partial Regex WholePath();

    [GeneratedRegex("""(?:SFXId(?:In|Out)|\bsound)="([^"]*)""")]
    private static partial Regex WidgetSound();

    [GeneratedRegex("""hitSound="([^"]+)""")]
    private static partial Regex HitSound();

    [GeneratedRegex("""^(sound|voice) (\S+)""", RegexOptions.Multiline)]
    private static partial Regex ActionSound();

    [GeneratedRegex("""mAudioObjectName="([^"]*)""")]
    private static partial Regex ScreenMusicName();
}
