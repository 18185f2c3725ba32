using System.Collections.Concurrent;

namespace Stonewake.Game.Platform;

/// <summary>Turns errors that nobody has caught into reports. One that comes again in every frame is told once a minute.</summary>
public sealed class LogCallbackHandler
{
    private const int MostRemembered = 100;
    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    /// <summary>Any thread may have them.</summary>
    private readonly ConcurrentQueue<(string Message, string Stack)> errors = new();
    private readonly Dictionary<string, DateTime> told = [];

    public LogCallbackHandler() => World.Current.Log.Written += HandleLog;

    public static LogCallbackHandler Instance => SingletonManager.Get<LogCallbackHandler>();

    public void update()
    {
        if (errors.IsEmpty) return;
        while (errors.TryDequeue(out var error))
        {
            var now = World.Current.Clock.UtcNow;
            if (told.TryGetValue(error.Message, out var last) && now >= last && now - last < Pause) continue;
            if (told.Count == MostRemembered) told.Clear();
            told[error.Message] = now;
            ManagerGameFlow.getThis().sendExceptionErrorToServer(new() { ["message"] = error.Message, ["stackTrace"] = error.Stack });
        }
    }

    private void HandleLog(LogKind kind, string message, string stack)
    {
        if (kind == LogKind.Exception && errors.Count < MostRemembered) errors.Enqueue((message, stack));
    }
}
