namespace Stonewake.Play.Tests;

internal static class ProblemLog
{
    /// <summary>Warnings and errors of a game in a window, but for the sound device that test machines lack.</summary>
    public static EngineLog Into(List<string> problems)
    {
        var log = new EngineLog();
        log.Written += (kind, message, _) =>
        {
            if (kind != LogKind.Info && !message.Contains("no sound device")) problems.Add(message);
        };
        return log;
    }
}
