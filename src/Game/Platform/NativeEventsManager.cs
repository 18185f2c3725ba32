using System.Collections.Frozen;

namespace Stonewake.Game.Platform;

/// <summary>Marks who hears one family of the platform's events: a static method of a static class in the owner's folder. It gets the whole text.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class NativeEventAttribute(string type) : Attribute
{
    public string Type => type;
}

/// <summary>
/// Hears everything that the platform tells at its own time: {"EVENT_TYPE": ..., "EVENT_NAME":
/// ..., "EVENT_PARAMS": {...}}. The type says whom it concerns; what concerns nobody is dropped.
/// </summary>
public static class NativeEventsManager
{
    private static readonly Lazy<FrozenDictionary<string, Action<string>>> Owners =
        new(static () => Marked.Methods<NativeEventAttribute, Action<string>>()
            .ToFrozenDictionary(static owner => owner.Mark.Type, static owner => owner.Call));

    public static void onNativeEvent(string strJSONEvent)
    {
        if (Owners.Value.TryGetValue(JsonReading.Parse(strJSONEvent).Text("EVENT_TYPE"), out var owner)) owner(strJSONEvent);
    }
}
