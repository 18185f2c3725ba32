using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Stonewake.Rules.Json;

/// <summary>Forgiving reads: a number may come as text, a missing or unfit value gives the default.</summary>
public static class JsonReading
{
    /// <summary>None for a text that is no JSON. Of a key that stands twice the first one counts.</summary>
    public static JsonNode? Parse(string? text)
    {
        if (string.IsNullOrEmpty(text)) return null;
        try { return JsonNode.Parse(text, documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false }); }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { }
        try
        {
            using var document = JsonDocument.Parse(text);
            return Once(document.RootElement);
        }
        catch (JsonException) { return null; }
    }

    private static JsonNode? Once(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Object => new JsonObject(value.EnumerateObject().Select(static member => KeyValuePair.Create(KeyOf(member), member.Value))
            .DistinctBy(static member => member.Key)
            .Select(static member => KeyValuePair.Create(member.Key, Once(member.Value)))),
        JsonValueKind.Array => new JsonArray([.. value.EnumerateArray().Select(Once)]),
        _ => JsonNode.Parse(value.GetRawText()),
    };

    /// <summary>One that holds half a letter stays as it is written.</summary>
    private static string KeyOf(JsonProperty member)
    {
        try { return member.Name; }
        catch (InvalidOperationException) { return Encoding.UTF8.GetString(JsonMarshal.GetRawUtf8PropertyName(member)); }
    }

    public static JsonNode? At(this JsonNode? node, string key) => node is JsonObject members && members.TryGetPropertyValue(key, out var value) ? value : null;

    public static bool Has(this JsonNode? node, string key) => node is JsonObject members && members.ContainsKey(key);

    public static JsonObject? Members(this JsonNode? node, string key) => node.At(key) as JsonObject;

    public static JsonArray? Items(this JsonNode? node, string key) => node.At(key) as JsonArray;

    /// <summary>The text of a JSON string, the JSON text of anything else.</summary>
    public static string Text(this JsonNode? node, string key, string otherwise = "") => node.At(key).AsText(otherwise);

    public static int Int(this JsonNode? node, string key, int otherwise = 0) => node.At(key).AsInt(otherwise);
    public static long Long(this JsonNode? node, string key, long otherwise = 0) => node.At(key).AsLong(otherwise);
    public static double Number(this JsonNode? node, string key, double otherwise = 0) => node.At(key).AsNumber(otherwise);
    public static bool Flag(this JsonNode? node, string key, bool otherwise = false) => node.At(key).AsFlag(otherwise);

    public static string AsText(this JsonNode? node, string otherwise = "") => node switch
    {
        null => otherwise,
        JsonValue value when value.TryGetValue<string>(out var text) => text,
        _ => node.ToJsonString(),
    };

    public static int AsInt(this JsonNode? node, int otherwise = 0) => (int)Math.Clamp(node.AsLong(otherwise), int.MinValue, int.MaxValue);

    public static long AsLong(this JsonNode? node, long otherwise = 0)
    {
        if (node is not JsonValue value) return otherwise;
        if (value.TryGetValue<long>(out var whole)) return whole;
        if (value.TryGetValue<int>(out var small)) return small;
        return long.TryParse(node.AsText(), NumberStyles.Integer, CultureInfo.InvariantCulture, out whole) ? whole : ToLong(node.AsNumber(otherwise));
    }

    public static double AsNumber(this JsonNode? node, double otherwise = 0)
    {
        if (node is not JsonValue value) return otherwise;
        if (value.TryGetValue<double>(out var number)) return number;
        return double.TryParse(node.AsText(), NumberStyles.Float, CultureInfo.InvariantCulture, out number) && double.IsFinite(number) ? number : otherwise;
    }

    public static bool AsFlag(this JsonNode? node, bool otherwise = false) => node is JsonValue value
        ? value.TryGetValue<bool>(out var flag) || bool.TryParse(node.AsText(), out flag) ? flag : otherwise
        : otherwise;

    private static long ToLong(double number) => number >= long.MaxValue ? long.MaxValue : number <= long.MinValue ? long.MinValue : (long)number;
}
