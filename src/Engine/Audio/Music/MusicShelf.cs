using System.Buffers;
using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Audio.Music;

/// <summary>Keeps one rendered piece on disk, from where it is played. A changed score or synthesiser gives another file.</summary>
internal sealed class MusicShelf(string? folder, string name, string source)
{
    /// <summary>Raised when the synthesiser sounds different.</summary>
    private const string Version = "2";
    private const string Ending = ".pcm";

    private readonly string file = Path.Combine(folder ?? "",
        $"{name}-{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(Version + source)), 0, 6)}{Ending}");

    /// <param name="length">Of all samples; a shorter file was never finished.</param>
    public ReadOnlyMemory<short>? Find(int length)
    {
        try
        {
            if (folder is null || !File.Exists(file) || new FileInfo(file).Length != length * (long)sizeof(short)) return null;
            return new MappedSamples(file, length).Memory;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>None if the disk does not take it.</summary>
    public ReadOnlyMemory<short>? Keep(short[] samples)
    {
        if (folder is null) return null;
        var unfinished = file + ".part";
        try
        {
            Directory.CreateDirectory(folder);
            foreach (var old in Directory.GetFiles(folder, $"{name}-*")) Delete(old);
            if (!SpareRoom.Has(folder, samples.Length * (long)sizeof(short))) return null;
            using (var stream = File.Create(unfinished))
            {
                stream.Write(MemoryMarshal.AsBytes<short>(samples));
                // After a loss of power a file can have its length without what was in it.
                stream.Flush(flushToDisk: true);
            }
            File.Move(unfinished, file, overwrite: true);
            return Find(samples.Length);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // On a full disk half a piece would take the room that the player's game needs.
            Delete(unfinished);
            return null;
        }
    }

    /// <summary>Another program may hold it, and the next start clears it up.</summary>
    private static void Delete(string leftover)
    {
        try { File.Delete(leftover); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>Lets the system read the file piece by piece as it is played, and drop it again.</summary>
    private sealed unsafe class MappedSamples : MemoryManager<short>
    {
        private readonly MemoryMappedFile file;
        private readonly MemoryMappedViewAccessor view;
        private readonly int length;

        public MappedSamples(string path, int length)
        {
            file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
            view = file.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
            this.length = length;
        }

        private short* First => (short*)(view.SafeMemoryMappedViewHandle.DangerousGetHandle() + (nint)view.PointerOffset);

        public override Span<short> GetSpan() => new(First, length);
        public override MemoryHandle Pin(int elementIndex = 0) => new(First + elementIndex, default, this);
        public override void Unpin() { }

        protected override void Dispose(bool disposing)
        {
            view.Dispose();
            file.Dispose();
        }
    }
}
