using System.Globalization;

namespace Stonewake.Game.Platform;

/// <summary>The trace of what client and server told each other. It leaves the device only as part of an error report.</summary>
public sealed class ExceptionManager : Component
{
    public const string SEND_REPORT = "/api/report/send";

    /// <summary>Older records are dropped, or a long session would keep every reply in memory.</summary>
    private const int MaxRecords = 200;

    private readonly Queue<JsonObject> m_kMessagingTraceArray = new();
    private readonly Dictionary<string, string> customKeys = [];

    public static ExceptionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ExceptionManager>();

    public void AddMessage(JsonNode? message, bool isResponseFromServer, string? command) =>
        Add(message, isResponseFromServer ? "server" : "client", command, isResponseFromServer ? "200" : "", false);

    public void AddCrashMessage(JsonNode? message) => Add(message, "client", null, "405", true);

    /// <summary>Only if the player has allowed it.</summary>
    public void FlushToServer(int responseCode)
    {
        if (!GDPRManager.MayRecord) return;
        NetworkManager.SharedInstance.RegistryEndPoint(SEND_REPORT,
            NetworkManager.EPacketEncryption.E_ENCRYPTION_GZIP, [200, .. NetworkManager.Refusals], static (_, _, _) => false);
        var trace = new JsonArray(m_kMessagingTraceArray.Select(record => record.DeepClone()).ToArray());
        var parameters = ServerManager.AsPlayer(new Dictionary<string, string> { ["code"] = responseCode.ToString(CultureInfo.InvariantCulture) });
        ServerManager.SharedInstance.SendCommand(SEND_REPORT, parameters, null, trace.ToJsonString());
    }

    /// <summary>Reports of crashes tell what each key was last.</summary>
    public void SetCustomKey(string key, string value) => customKeys[key] = value;

    public void CleanMemoryTrace() => m_kMessagingTraceArray.Clear();

    private void Add(JsonNode? message, string type, string? command, string code, bool crash)
    {
        var body = new JsonObject { ["data"] = message?.DeepClone() };
        if (!string.IsNullOrEmpty(command)) body["cmd"] = command;
        var record = new JsonObject
        {
            ["timestamp"] = ServerManager.SharedInstance.GetCurrentTimeMillis().ToString(CultureInfo.InvariantCulture),
            ["service"] = "game",
            ["type"] = type,
            ["body"] = body,
        };
        if (code.Length > 0) record["code"] = code;
        record["crash"] = crash;
        if (crash)
            foreach (var (key, value) in customKeys) record[key] = value;
        if (m_kMessagingTraceArray.Count == MaxRecords) m_kMessagingTraceArray.Dequeue();
        m_kMessagingTraceArray.Enqueue(record);
    }
}
