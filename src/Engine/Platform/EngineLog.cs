using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Platform;

public enum LogKind { Info, Warning, Error, Exception }

/// <summary>One line for each thing worth knowing. Any thread may write.</summary>
public sealed class EngineLog(TextWriter? output = null)
{
    private readonly Lock gate = new();

    /// <summary>Kind, message, and the stack of an exception. May come from any thread.</summary>
    public event Action<LogKind, string, string>? Written;

    public void Info(string message) => Write(LogKind.Info, message);
    public void Warning(string message) => Write(LogKind.Warning, message);
    public void Error(string message) => Write(LogKind.Error, message);

    public void Exception(Exception error, Component? source = null)
    {
        var place = source is null ? "" : $"{source.Owner.Name} ({source.GetType().Name}): ";
        Write(LogKind.Exception, $"{place}{error.GetType().Name}: {error.Message}", error.StackTrace ?? "");
    }

    private void Write(LogKind kind, string message, string stack = "")
    {
        lock (gate)
        {
            output?.WriteLine($"{kind}: {message}");
            if (stack.Length > 0) output?.WriteLine(stack);
        }
        Written?.Invoke(kind, message, stack);
    }
}
