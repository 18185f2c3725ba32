using System.Text.Json.Nodes;

namespace Stonewake.Server.Wire;

/// <summary>A request after its disguise was taken off.</summary>
internal sealed record Request(string Path, IReadOnlyDictionary<string, string> Query, string Body)
{
    public string Parameter(string name) => Query.GetValueOrDefault(name, "");
}

/// <summary>A status and a text. A JSON object or list is an answer too, with the status 200.</summary>
internal readonly record struct Answer(int Status, string Body = "{}")
{
    /// <summary>How many people are in the room that was asked for.</summary>
    public int? ConnectedUsers { get; init; }

    /// <summary>To be read in a browser.</summary>
    public bool IsPage { get; init; }

    /// <summary>Seconds for which the asker wants to wait for a better answer.</summary>
    public double Patience { get; init; }

    /// <summary>Accepted, with nothing to say.</summary>
    public static readonly Answer Empty = new(200);

    /// <summary>The client logs in again.</summary>
    public static readonly Answer SessionExpired = Error(440);

    /// <summary>The client sends the same again.</summary>
    public static readonly Answer NotStored = Error(507);

    /// <summary>For requests whose client expects that they can fail.</summary>
    public static readonly Answer Failed = Error(500);

    public static Answer Error(int status) => new(status, """{"error":{"response_code":0}}""");

    public static Answer Json(JsonNode json) => new(200, json.ToJsonString());

    public static implicit operator Answer(JsonNode json) => Json(json);
}
