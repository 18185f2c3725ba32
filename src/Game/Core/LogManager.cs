using System.Globalization;

namespace Stonewake.Game.Core;

/// <summary>Tags of messages, so that the debug screen can show those of one part of the game.</summary>
public static class LogManager
{
    public const string RESOURCES_TAG = "Resources", TRANSLATIONS_TAG = "Translations", ACTIONS = "Actions", CACHE = "Cache",
        AUDIO_MANAGER_TAG = "AudioManager", CHAT_TAG = "Chat", SHOP = "Shop", REWARDS = "Reward", TUTORIAL = "Tutorial", GUILDS = "Guilds";

    private const string TXT_FOLDER = "TxtLogs";

    private static readonly PerWorld<int> TxtFileCounter = new(static () => 0);

    /// <summary>Keeps a text among the game's own files.</summary>
    /// <returns>Where; null if the disk refuses.</returns>
    public static string? logToText(string text)
    {
        var time = World.Current.Clock.UtcNow.ToString("dd-MM-yy_HH-mm-ss", CultureInfo.InvariantCulture);
        var file = $"{TXT_FOLDER}/{TXT_FOLDER}_{time}{TxtFileCounter.Value++}.txt";
        return FileUtils.WriteText(file, text) ? FileUtils.GetDeviceStoragePath(file) : null;
    }

    /// <summary>An action ended otherwise than the server says. Worth a line: it shows where the two rules differ.</summary>
    public static void logOoS<T>(string action, string value, T here, T there) =>
        Debug.TaggedLogWarning(ACTIONS, $"Out of step with the server after {action}: {value} is {here} here and {there} there.");
}
