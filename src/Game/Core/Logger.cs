namespace Stonewake.Game.Core;

/// <summary>Takes the messages of a part of the game that others may want to silence or to collect.</summary>
public class Logger
{
    protected virtual bool CanLog => true;

    public void Log(string message)
    {
        if (CanLog) ExtendedLog(message);
    }

    public void LogWarning(string message)
    {
        if (CanLog) ExtendedLogWarning(message);
    }

    public void LogError(string message)
    {
        if (CanLog) ExtendedLogError(message);
    }

    protected virtual void ExtendedLog(string message) { }
    protected virtual void ExtendedLogWarning(string message) { }
    protected virtual void ExtendedLogError(string message) { }
}

/// <summary>Into the program's log and the debug screen.</summary>
/// <param name="prefix">The tag of its messages.</param>
public sealed class ConsoleLogger(string prefix) : Logger
{
    protected override void ExtendedLog(string message) => Debug.TaggedLog(prefix, message);
    protected override void ExtendedLogWarning(string message) => Debug.TaggedLogWarning(prefix, message);
    protected override void ExtendedLogError(string message) => Debug.TaggedLogError(prefix, message);
}

/// <summary>Drops everything.</summary>
public sealed class DummyLogger : Logger
{
    protected override bool CanLog => false;
}
