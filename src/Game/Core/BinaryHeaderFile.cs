using System.Text;

namespace Stonewake.Game.Core;

/// <summary>Many small files in one, with a second file that says where each of them lies: their number, then the name, offset and size of each.</summary>
public sealed class BinaryHeaderFile : IDisposable
{
    private readonly Dictionary<string, (long SeekPosition, long FileSize)> m_kFileHeaders = [];
    private readonly FileStream m_kDataFileFS;

    /// <exception cref="InvalidDataException">The files don't belong together, or one of them is damaged.</exception>
    public BinaryHeaderFile(string folder, string headerFile, string dataFile)
    {
        m_kDataFileFS = File.OpenRead(Path.Combine(folder, dataFile));
        try
        {
            using var header = new BinaryReader(File.OpenRead(Path.Combine(folder, headerFile)), Encoding.UTF8);
            for (var left = header.ReadInt32(); left > 0; left--)
            {
                var (name, offset, size) = (header.ReadString(), header.ReadInt64(), header.ReadInt64());
                if (offset < 0 || size < 0 || offset > m_kDataFileFS.Length - size) throw new InvalidDataException($"{name} lies outside of {dataFile}.");
                m_kFileHeaders[name] = (offset, size);
            }
        }
        catch (Exception error)
        {
            m_kDataFileFS.Dispose();
            if (error is EndOfStreamException) throw new InvalidDataException($"{headerFile} ends too early.", error);
            throw;
        }
    }

    public IReadOnlyCollection<string> GetFileNames() => m_kFileHeaders.Keys;

    /// <summary>Null if there is no file of that name.</summary>
    public byte[]? GetBinaryFile(string name)
    {
        if (!m_kFileHeaders.TryGetValue(name, out var file)) return null;
        var bytes = new byte[file.FileSize];
        m_kDataFileFS.Position = file.SeekPosition;
        m_kDataFileFS.ReadExactly(bytes);
        return bytes;
    }

    public void Dispose() => m_kDataFileFS.Dispose();
}
