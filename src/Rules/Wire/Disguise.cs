namespace Stonewake.Rules.Wire;

/// <summary>Which addresses encrypt their packets. Client and server must agree on it.</summary>
public static class Disguise
{
    private static readonly string[] Encrypted =
    [
        "/api/auth/", "/api/merge/", "/api/iap/processPending", "/api/season/getUserData", "/api/expeditions/status", "/api/halvern/", "/api/loading/step",
    ];

    private static readonly string[] Zipped = ["/api/report/send", "/api/sessionTracking/collect"];

    /// <summary>Their requests are long.</summary>
    public static bool IsZipped(string path) => Array.IndexOf(Zipped, path) >= 0;

    public static bool IsEncrypted(string path) => Array.Exists(Encrypted, beginning => path.StartsWith(beginning, StringComparison.Ordinal));
}
