using System.IO.Compression;
using System.Text;
using Stonewake.Rules.Wire;
using static Stonewake.Game.Net.NetworkManager;
using static Stonewake.Game.Net.NetworkManager.EPacketEncryption;

namespace Stonewake.Game.Net;

/// <summary>Disguises request bodies and reads reply bodies.</summary>
internal static class PacketTransforms
{
    private enum Way { Plain, Scrambled, Aes, Gzip }

    /// <summary>None for an empty body: the packet then has none.</summary>
    public static byte[]? Encrypt(string? body, EPacketEncryption encryption, AESEncryptionVault vault, string userId) => string.IsNullOrEmpty(body)
        ? null
        : Ways(encryption).Request switch
        {
            Way.Scrambled => Encoding.UTF8.GetBytes(CharacterScramble.SimpleStringEncrypt(body, userId)),
            Way.Aes => Encoding.UTF8.GetBytes(vault.Encrypt(body)),
            Way.Gzip => Zip(body),
            _ => Encoding.UTF8.GetBytes(body),
        };

    /// <summary>None for an empty reply and for the page of a web server or proxy that stepped in between.</summary>
    public static string? Decrypt(Reply reply, EPacketEncryption encryption, AESEncryptionVault vault, string userId)
    {
        if (reply.Body.Length == 0) return null;
        var text = Read(reply);
        if (IsHTMLEnclosed(text)) return null;
        return Ways(encryption).Reply switch
        {
            Way.Scrambled => CharacterScramble.SimpleStringEncrypt(text, userId),
            Way.Aes => vault.Decrypt(text),
            _ => text,
        };
    }

    /// <summary>The text as it came.</summary>
    public static string Read(Reply reply) => Encoding.UTF8.GetString(reply.Body);

    public static bool IsHTMLEnclosed(string text)
    {
        var content = text.AsSpan().Trim();
        return content.Length > 0 && content[0] == '<' && content[^1] == '>';
    }

    private static (Way Request, Way Reply) Ways(EPacketEncryption encryption) => encryption switch
    {
        E_ENCRYPTION_SIMPLE => (Way.Scrambled, Way.Scrambled),
        E_ENCRYPTION_AES => (Way.Aes, Way.Aes),
        E_ENCRYPTION_GZIP or E_ENCRYPTION_GZIP_NONE => (Way.Gzip, Way.Plain),
        E_ENCRYPTION_NONE_SIMPLE => (Way.Plain, Way.Scrambled),
        E_ENCRYPTION_NONE_AES => (Way.Plain, Way.Aes),
        E_ENCRYPTION_SIMPLE_NONE or E_ENCRYPTION_SIMPLE_GZIP => (Way.Scrambled, Way.Plain),
        E_ENCRYPTION_SIMPLE_AES => (Way.Scrambled, Way.Aes),
        E_ENCRYPTION_AES_NONE or E_ENCRYPTION_AES_GZIP => (Way.Aes, Way.Plain),
        E_ENCRYPTION_AES_SIMPLE => (Way.Aes, Way.Scrambled),
        E_ENCRYPTION_GZIP_SIMPLE => (Way.Gzip, Way.Scrambled),
        E_ENCRYPTION_GZIP_AES => (Way.Gzip, Way.Aes),
        _ => (Way.Plain, Way.Plain),
    };

    private static byte[] Zip(string text)
    {
        using var target = new MemoryStream();
        using (var zip = new GZipStream(target, CompressionLevel.Optimal)) zip.Write(Encoding.UTF8.GetBytes(text));
        return target.ToArray();
    }

    public static byte[] UnZip(byte[] bytes)
    {
        using var target = new MemoryStream();
        using (var zip = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress)) zip.CopyTo(target);
        return target.ToArray();
    }
}
