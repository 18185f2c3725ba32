using System.Security.Cryptography;

namespace Stonewake.Server.Storage;

/// <summary>A file that only takes up room. On a full disk it makes way for what the player does next.</summary>
internal sealed class Reserve(string file)
{
    private const int Size = 1024 * 1024;

    public bool IsThere => File.Exists(file);

    public bool Take()
    {
        if (IsThere) return true;
        try
        {
            // Some file systems store nothing for empty bytes.
            File.WriteAllBytes(file + ".new", RandomNumberGenerator.GetBytes(Size));
            File.Move(file + ".new", file);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Leftover.Delete(file + ".new");
            return false;
        }
    }

    public bool GiveUp()
    {
        if (!IsThere) return false;
        File.Delete(file);
        return true;
    }
}
