namespace Stonewake.Rules.Wire;

/// <summary>Ties a request to its session: whoever lacks token and secret cannot make one.</summary>
public static class RequestSignature
{
    /// <summary>The data are URL parameters in any order; the body is the plain one.</summary>
    public static string CreateSignature(string data, string body, string token, string secret)
    {
        var parts = data.Split('&');
        Array.Sort(parts, string.CompareOrdinal);
        return Convert.ToHexStringLower(AESEncryptionVault.MD5Hash(string.Join('&', parts) + body + token + secret));
    }
}
