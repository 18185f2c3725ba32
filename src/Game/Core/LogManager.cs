namespace Stonewake.Game.Core;

public static class LogManager
{
    /// <summary>An action ended otherwise than the server says. Worth a line: it shows where the two rules differ.</summary>
    public static void logOoS<T>(string action, string value, T expected, T found) =>
        World.Current.Log.Warning($"Out of step with the server after {action}: {value} should be {expected} and is {found}.");
}
