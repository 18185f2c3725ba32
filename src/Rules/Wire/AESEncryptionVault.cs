using System.Security.Cryptography;
using System.Text;

namespace Stonewake.Rules.Wire;

/// <summary>AES with key and vector from one shared secret. It hides packets from curious eyes; it proves nothing.</summary>
public sealed class AESEncryptionVault(string pass)
{
    private readonly byte[] key = MD5Hash(pass);

    public static byte[] MD5Hash(string text) => MD5.HashData(Encoding.UTF8.GetBytes(text));

    public string Encrypt(string text)
    {
        using var crypto = Cipher();
        return Convert.ToBase64String(crypto.EncryptCbc(Encoding.UTF8.GetBytes(text), key));
    }

    /// <summary>A text that was not encrypted comes back as it is.</summary>
    public string Decrypt(string text)
    {
        try
        {
            using var crypto = Cipher();
            return Encoding.UTF8.GetString(crypto.DecryptCbc(Convert.FromBase64String(text), key));
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return text;
        }
    }

    private Aes Cipher()
    {
        var crypto = Aes.Create();
        crypto.Key = key;
        return crypto;
    }
}
