namespace Stonewake.Game.Core;

/// <summary>The last messages that parts of the game left under a tag, for the debug screen.</summary>
public sealed class Debug
{
    public sealed record TMessage(string Tag, object Object);

    private const int MAX_MESSAGES = 100;

    private readonly Queue<TMessage> mMessages = new();
    private readonly List<string> mTags = [];

    private static Debug Instance => World.Current.Service<Debug>();

    public static void TaggedLog(string tag, object message)
    {
        var log = Instance;
        if (!log.mTags.Contains(tag)) log.mTags.Add(tag);
        log.mMessages.Enqueue(new TMessage(tag, message));
        if (log.mMessages.Count > MAX_MESSAGES) log.mMessages.Dequeue();
    }

    public static List<TMessage> getAllMessages() => [.. Instance.mMessages];
    public static List<TMessage> getMessagesByTag(string tag) => [.. Instance.mMessages.Where(message => message.Tag == tag)];
    public static IReadOnlyList<string> getAllTags() => Instance.mTags;
}
