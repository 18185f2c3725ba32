using ICSharpCode.SharpZipLib;
using ICSharpCode.SharpZipLib.Zip;

namespace Stonewake.Game.Content;

/// <summary>Zip archives that a password protects.</summary>
public static class ZLibManager
{
    /// <summary>No entry of the game is larger. A file that claims more is damaged or hostile.</summary>
    private const int LargestEntry = 64 << 20;

    /// <summary>Every entry by its name. Null if the archive is damaged or has another password: half an archive is worth nothing.</summary>
    public static Dictionary<string, byte[]>? OpenZipFile(string file, string password)
    {
        try
        {
            using var zip = new ZipFile(file) { Password = password };
            return zip.Cast<ZipEntry>().Where(entry => entry.IsFile).ToDictionary(entry => entry.Name, entry => Read(zip, entry));
        }
        catch (Exception error) when (IsFault(error))
        {
            World.Current.Log.Error($"{Path.GetFileName(file)} cannot be read: {error.Message}");
            return null;
        }
    }

    /// <summary>The archive appears under its name only when it is complete.</summary>
    public static bool CreateZipFile(string file, string password, IReadOnlyDictionary<string, byte[]> entries)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using (var zip = new ZipOutputStream(File.Create(file + ".new")) { Password = password })
            {
                foreach (var (name, bytes) in entries)
                {
                    // The same contents make the same file, whenever they are packed.
                    zip.PutNextEntry(new ZipEntry(name) { Size = bytes.Length, AESKeySize = password.Length > 0 ? 256 : 0, DateTime = new(1980, 1, 1) });
                    zip.Write(bytes);
                    zip.CloseEntry();
                }
            }
            File.Move(file + ".new", file, overwrite: true);
            return true;
        }
        catch (Exception error) when (IsFault(error))
        {
            World.Current.Log.Error($"{Path.GetFileName(file)} cannot be written: {error.Message}");
            return false;
        }
    }

    /// <summary>Unpacks an archive below a folder. An entry that would land outside makes the whole archive unusable.</summary>
    public static bool Unpack(string file, string folder, string password = "")
    {
        if (OpenZipFile(file, password) is not { } entries) return false;
        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        var targets = entries.ToDictionary(entry => Path.GetFullPath(Path.Combine(root, entry.Key)), entry => entry.Value);
        if (!targets.Keys.All(target => target.StartsWith(root, StringComparison.Ordinal)))
        {
            World.Current.Log.Error($"{Path.GetFileName(file)} names files outside of its folder and is not used.");
            return false;
        }
        try
        {
            foreach (var (target, bytes) in targets)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                File.WriteAllBytes(target, bytes);
            }
            return true;
        }
        catch (Exception error) when (IsFault(error))
        {
            World.Current.Log.Error($"{Path.GetFileName(file)} cannot be unpacked: {error.Message}");
            return false;
        }
    }

    private static byte[] Read(ZipFile zip, ZipEntry entry)
    {
        if (entry.Size is < 0 or > LargestEntry) throw new InvalidDataException($"{entry.Name} has no size that can be true.");
        using var source = zip.GetInputStream(entry);
        var bytes = new byte[entry.Size];
        source.ReadExactly(bytes);
        // Entries with a password have a check of their own.
        if (entry.AESKeySize == 0 && entry.HasCrc && entry.Crc != StringUtils.CRC32(bytes)) throw new InvalidDataException($"{entry.Name} is damaged.");
        return bytes;
    }

    /// <summary>Some damage leads the unpacker beyond its own tables.</summary>
    private static bool IsFault(Exception error) =>
        error is SharpZipBaseException or IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or IndexOutOfRangeException;
}
