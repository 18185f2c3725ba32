namespace Stonewake.Server.Wire;

/// <summary>A request after its disguise was taken off.</summary>
internal sealed record Request(string Path, IReadOnlyDictionary<string, string> Query, string Body)
{
    public string Parameter(string name) => Query.GetValueOrDefault(name, "");
}

internal readonly record struct Answer(int Status, string Body)
{
    /// <summary>Accepted, with nothing to say.</summary>
    public static readonly Answer Empty = new(200, "{}");

    /// <summary>The client logs in again.</summary>
    public static readonly Answer SessionExpired = new(440, """{"error":{"response_code":0}}""");

    /// <summary>For requests whose client expects that they can fail.</summary>
    public static readonly Answer Failed = new(500, """{"error":{"response_code":0}}""");

    public static Answer Json(System.Text.Json.Nodes.JsonNode json) => new(200, json.ToJsonString());
}
