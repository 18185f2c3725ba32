using System.Collections.Concurrent;

namespace Stonewake.Engine.Platform;

/// <summary>Texts from outside for a named method of a named object. Only registered handlers are ever called, on the main thread.</summary>
public sealed class MessageInbox
{
    private readonly ConcurrentQueue<(string Target, string Method, string Text)> waiting = new();
    private readonly Dictionary<(string, string), Action<string>> handlers = [];

    public void Register(string target, string method, Action<string> handler) => handlers[(target, method)] = handler;
    public void Unregister(string target, string method) => handlers.Remove((target, method));

    public void Post(string target, string method, string text) => waiting.Enqueue((target, method, text));

    internal void Deliver()
    {
        while (waiting.TryDequeue(out var message))
            if (handlers.TryGetValue((message.Target, message.Method), out var handler)) handler(message.Text);
    }
}
