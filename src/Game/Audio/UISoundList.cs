namespace Stonewake.Game.Audio;

/// <summary>The names of the interface's sounds, one a line in Audio/Sounds/audioSFXs. Others look them up by a part of the name.</summary>
public sealed class UISoundList
{
    public UISoundList()
    {
        var text = World.Current.Assets.LoadText("Audio/Sounds/audioSFXs");
        SOUNDS = text is null ? [] : text.Trim().Split('\n', StringSplitOptions.TrimEntries);
        SOUNDS_INTERNAL = Array.ConvertAll(SOUNDS, static sound => GlobalConstants.MENUS_SFX_FOLDER + sound);
    }

    public static UISoundList Instance => SingletonManager.Get<UISoundList>();

    public string[] SOUNDS { get; }

    /// <summary>The same as paths.</summary>
    public string[] SOUNDS_INTERNAL { get; }

    /// <summary>The first that contains the name; 0 if none does.</summary>
    public int getIndexFor(string? str) =>
        str is null ? 0 : Math.Max(0, Array.FindIndex(SOUNDS, sound => sound.Contains(str.Trim(), StringComparison.Ordinal)));

    public string getSoundPath(string? str) => getIndexFor(str) is > 0 and var index ? SOUNDS_INTERNAL[index] : "";
}
