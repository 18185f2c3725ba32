using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Stonewake.Engine.Assets;

/// <summary>Keeps on disk what takes long to compute. A piece of work is found by all that it was computed from, so a change gives another one;
/// when there is too much, what nobody has asked for longest goes.</summary>
public sealed class WorkShelf(string folder, long mostBytes = 384 << 20)
{
    private const string Ending = ".work", Unfinished = ".part";

    private static readonly string program = typeof(WorkShelf).Module.ModuleVersionId.ToString("N");

    private readonly Lock gate = new();
    private long bytes = -1;

    /// <summary>None if it has to be computed, also where the file is damaged.</summary>
    public byte[]? Find(string source)
    {
        var file = FileOf(source);
        try
        {
            if (!File.Exists(file)) return null;
            var whole = File.ReadAllBytes(file);
            var work = whole.AsSpan(Math.Min(SHA256.HashSizeInBytes, whole.Length));
            if (!SHA256.HashData(work).AsSpan().SequenceEqual(whole.AsSpan(0, whole.Length - work.Length))) return null;
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return work.ToArray();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>A disk that doesn't take it costs only time at the next start.</summary>
    public void Keep(string source, ReadOnlySpan<byte> work)
    {
        var file = FileOf(source);
        var unfinished = $"{file}{Guid.NewGuid():N}{Unfinished}";
        try
        {
            Directory.CreateDirectory(folder);
            if (!SpareRoom.Has(folder, work.Length)) return;
            using (var stream = File.Create(unfinished))
            {
                stream.Write(SHA256.HashData(work));
                stream.Write(work);
            }
            File.Move(unfinished, file, overwrite: true);
            MakeRoom(work.Length);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            try { File.Delete(unfinished); }
            catch (Exception again) when (again is IOException or UnauthorizedAccessException) { }
        }
    }

    private void MakeRoom(int added)
    {
        lock (gate)
        {
            if (bytes >= 0 && (bytes += added) <= mostBytes) return;
            var files = new DirectoryInfo(folder).GetFiles().OrderBy(static file => file.LastWriteTimeUtc).ToArray();
            bytes = files.Sum(static file => file.Length);
            if (bytes <= mostBytes) return;
            // Some more than needed, so that the next one doesn't look through the folder again.
            foreach (var file in files)
            {
                if (bytes <= mostBytes * 3 / 4) return;
                file.Delete();
                bytes -= file.Length;
            }
        }
    }

    private string FileOf(string source) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(MemoryMarshal.AsBytes((program + source).AsSpan())), 0, 16) + Ending);
}
