namespace Stonewake.Game.Core;

/// <summary>Messages with a tag, from any thread. They go to the log, and the last ones stay for the debug screen.</summary>
public sealed class Debug
{
    public sealed record TMessage(string Tag, object Object);

    private const int MAX_MESSAGES = 100;

    private readonly Lock gate = new();
    private readonly Queue<TMessage> mMessages = new();
    private readonly List<string> mTags = [];

    private static Debug Instance => World.Current.Service<Debug>();

    public static void TaggedLog(string tag, object message) => Write(tag, message, World.Current.Log.Info);
    public static void TaggedLogWarning(string tag, object message) => Write(tag, message, World.Current.Log.Warning);
    public static void TaggedLogError(string tag, object message) => Write(tag, message, World.Current.Log.Error);

    public static List<TMessage> getMessagesByTag(string tag) => getAllMessages().FindAll(message => message.Tag == tag);

    public static List<TMessage> getAllMessages()
    {
        lock (Instance.gate) return [.. Instance.mMessages];
    }

    public static IReadOnlyList<string> getAllTags()
    {
        lock (Instance.gate) return [.. Instance.mTags];
    }

    private static void Write(string tag, object message, Action<string> log)
    {
        var kept = Instance;
        lock (kept.gate)
        {
            if (!kept.mTags.Contains(tag)) kept.mTags.Add(tag);
            kept.mMessages.Enqueue(new TMessage(tag, message));
            if (kept.mMessages.Count > MAX_MESSAGES) kept.mMessages.Dequeue();
        }
        log($"[{tag}] {message}");
    }
}
