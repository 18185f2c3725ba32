using System.Text.Json.Nodes;

namespace Stonewake.Rules.Json;

/// <summary>Parts of a document for changing, made when they are missing.</summary>
public static class JsonWriting
{
    public static JsonObject EnsureMembers(this JsonObject node, string key)
    {
        if (node[key] is JsonObject members) return members;
        node[key] = members = [];
        return members;
    }

    public static JsonArray EnsureItems(this JsonObject node, string key)
    {
        if (node[key] is JsonArray items) return items;
        node[key] = items = [];
        return items;
    }
}
