namespace Stonewake.Game.Net;

/// <summary>A packet layer that never goes to the network: every packet is answered at once with what was said before.</summary>
public sealed class DummyNetworkManager : NetworkManager
{
    public sealed record ForcedResponse(int ResponseCode, string ResponseBody);

    private readonly Dictionary<string, ForcedResponse> m_ForcedResponses = [];
    private readonly ForcedResponse m_defaultResponse = new(200, "{}");

    /// <summary>Told the path after each answer.</summary>
    public Action<string>? OnResponseSent { get; set; }

    /// <param name="key">A path, a command of the game's path, or the name of a game action.</param>
    public void SetForcedResponse(string key, int responseCode, string responseJSON) => m_ForcedResponses[key] = new(responseCode, responseJSON);

    public void ResetResponses() => m_ForcedResponses.Clear();

    public override void UploadPacket(int packetId, string endPoint, string url,
        string? body, IReadOnlyDictionary<string, string> headers, OnResponse? asker = null)
    {
        var command = endPoint == GameSessionManager.GAME_END_POINT
            ? url.Split('&').Skip(1).Select(static part => part.Split('=')).FirstOrDefault(static part => part is ["cmd", _])?[1]
            : null;
        var answer = command == "actionList" ? ProcessActionList(body) : Forced(command ?? endPoint);
        FindCallback(endPoint, answer.ResponseCode)?.Invoke(answer.ResponseBody, url, answer.ResponseCode);
        asker?.Invoke(answer.ResponseBody, url, answer.ResponseCode);
        OnResponseSent?.Invoke(endPoint);
    }

    /// <summary>One result for each action of a batch.</summary>
    public ForcedResponse ProcessActionList(string? body)
    {
        var results = new JsonArray();
        foreach (var action in JsonReading.Parse(body).Items("args") ?? [])
        {
            if (action.Text("action") is not { Length: > 0 } name) continue;
            var answer = Forced(name);
            results.Add((JsonNode)new JsonObject { ["action"] = name, ["status"] = answer.ResponseCode, ["ares"] = answer.ResponseBody });
        }
        return new(200, new JsonObject { ["data"] = new JsonObject { ["res"] = results } }.ToJsonString());
    }

    private ForcedResponse Forced(string key) => m_ForcedResponses.GetValueOrDefault(key, m_defaultResponse);
}
