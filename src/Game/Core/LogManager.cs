namespace Stonewake.Game.Core;

/// <summary>Tags of messages, so that the debug screen can show those of one part of the game.</summary>
public static class LogManager
{
    public const string RESOURCES_TAG = "Resources", TRANSLATIONS_TAG = "Translations", ACTIONS = "Actions", CACHE = "Cache";

    /// <summary>An action ended otherwise than the server says. Worth a line: it shows where the two rules differ.</summary>
    public static void logOoS<T>(string action, string value, T here, T there) =>
        Debug.TaggedLogWarning(ACTIONS, $"Out of step with the server after {action}: {value} is {here} here and {there} there.");
}
