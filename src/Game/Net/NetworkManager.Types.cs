namespace Stonewake.Game.Net;

/// <summary>Takes a reply: the decoded body, the request's address, the status. For a request that was given up the status is 499,
/// and false discards everything else that still waits.</summary>
public delegate bool OnResponse(string? body, string url, int status);

public partial class NetworkManager
{
    /// <summary>How an endpoint's packets are disguised; of two names the first is the request, the second the reply.</summary>
    public enum EPacketEncryption
    {
        E_ENCRYPTION_NONE, E_ENCRYPTION_SIMPLE, E_ENCRYPTION_AES, E_ENCRYPTION_GZIP,
        E_ENCRYPTION_NONE_SIMPLE, E_ENCRYPTION_NONE_AES, E_ENCRYPTION_NONE_GZIP,
        E_ENCRYPTION_SIMPLE_NONE, E_ENCRYPTION_SIMPLE_AES, E_ENCRYPTION_SIMPLE_GZIP,
        E_ENCRYPTION_AES_NONE, E_ENCRYPTION_AES_SIMPLE, E_ENCRYPTION_AES_GZIP,
        E_ENCRYPTION_GZIP_NONE, E_ENCRYPTION_GZIP_SIMPLE, E_ENCRYPTION_GZIP_AES,
    }

    public enum RequestDiscardedCause { ExceptionCaught, ServerUnreachable }

    /// <summary>What a registered path accepts and who takes it.</summary>
    public sealed class EntryPointProps
    {
        public EPacketEncryption m_eEncryptionType;

        /// <summary>By status. The first one also hears of requests that were given up.</summary>
        public readonly OrderedDictionary<int, OnResponse> m_kCallbacks = [];

        /// <summary>For a path that carries several commands.</summary>
        public readonly Dictionary<string, OnResponse> m_kCommandResponses = [];
    }

    /// <summary>Hears of every reply and of requests that were thrown away.</summary>
    public class NetworkResponseListenerBase
    {
        public virtual void OnResponseReceived(int status) { }
        public virtual void OnUnresolvedRequestDiscarded(string cause) { }
    }

    /// <param name="Asker">Hears of this packet alone, whatever the endpoint makes of the reply.</param>
    private sealed record Packet(int Id, string EndPoint, string Url, string? Body, IReadOnlyDictionary<string, string> Headers, OnResponse? Asker);

    private sealed record ExternalRequest(string Key, string Url, string Method, Action<string, int, string> Done);

    /// <summary>The status is -1 when no server answered, or none that could be read.</summary>
    internal sealed record Reply(int Status, byte[] Body, IReadOnlyDictionary<string, string>? Headers = null)
    {
        /// <summary>Why there is none.</summary>
        public string? Problem { get; init; }
    }
}
