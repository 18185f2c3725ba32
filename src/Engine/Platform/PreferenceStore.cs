using System.Globalization;
using System.Text.Json;

namespace Stonewake.Engine.Platform;

/// <summary>Small settings of this device: a text key and an integer, a number or a text. Saving replaces the file as a whole,
/// so a crash or a full disk leaves the old one.</summary>
public sealed class PreferenceStore
{
    /// <summary>How the systems say that another program keeps a file to itself: the first two are Windows, then Linux and macOS.</summary>
    private static readonly int[] held = [unchecked((int)0x80070020), unchecked((int)0x80070021), 11, 35];

    private string? file;
    private readonly EngineLog log;
    private readonly Dictionary<string, object> values = [];
    private volatile bool changed;
    private Task<bool> saving = Task.FromResult(true);
    private KeyValuePair<string, object>[]? waiting;

    /// <summary>Without a file the values live as long as the program.</summary>
    public PreferenceStore(string? file, EngineLog log)
    {
        this.file = file;
        this.log = log;
        if (file is not null && Path.Exists(file)) Read(file);
    }

    /// <summary>As they are now.</summary>
    public IReadOnlyList<string> Keys => [.. values.Keys];

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => values.GetValueOrDefault(key) is int value ? value : otherwise;
    public float GetFloat(string key, float otherwise = 0) => values.GetValueOrDefault(key) is float value ? value : otherwise;
    public string GetText(string key, string otherwise = "") => values.GetValueOrDefault(key) is string value ? value : otherwise;

    public void SetInt(string key, int value) => Set(key, value);
    public void SetFloat(string key, float value) => Set(key, value);
    public void SetText(string key, string value) => Set(key, value);

    public void Delete(string key) => changed |= values.Remove(key);

    /// <summary>From now on its value lies under another key.</summary>
    public void Move(string key, string next)
    {
        if (values.Remove(key, out var value)) (values[next], changed) = (value, true);
    }

    /// <summary>Writes all values in the background, so that no frame waits for the disk. The task says whether they are there;
    /// if the disk refuses, the log does too.</summary>
    public Task<bool> Save()
    {
        if (file is null || !changed) return saving;
        changed = false;
        // One that still waits takes the newer values along, and tells the same of both.
        if (Interlocked.Exchange(ref waiting, values.ToArray()) is null)
            saving = saving.ContinueWith(_ => Write(file, Interlocked.Exchange(ref waiting, null)!), TaskScheduler.Default);
        return saving;
    }

    private bool Write(string path, KeyValuePair<string, object>[] state)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            var next = path + ".new";
            using (var stream = File.Create(next))
            {
                using (var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true }))
                {
                    json.WriteStartObject();
                    foreach (var (key, value) in state) json.WriteString(key, Text(value));
                    json.WriteEndObject();
                }
                stream.Flush(flushToDisk: true);
            }
            Insist(() => File.Move(next, path, overwrite: true));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Error($"The preferences could not be saved: {error.Message}");
            changed = true;
            return false;
        }
    }

    private void Set(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value)) return;
        values[key] = value;
        changed = true;
    }

    private void Read(string path)
    {
        try
        {
            byte[] bytes = [];
            Insist(() => bytes = File.ReadAllBytes(path));
            try { Take(bytes); }
            catch (Exception error) when (IsDamage(error))
            {
                values.Clear();
                ReadLines(bytes);
                log.Error($"The preferences in {Path.GetFileName(path)} are damaged, and {values.Count} of them could be read: {error.Message}");
                // The file stays until the next one replaces it: the program may end before that.
                File.Copy(path, path + ".damaged", overwrite: true);
                changed = true;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Error($"The preferences in {Path.GetFileName(path)} cannot be read, so the game starts with new ones: {error.Message}");
            if (!held.Contains(error.HResult) && MakesWay(path)) return;
            // The player's own are still in there, for the next start. What the game begins with now must not take their place.
            log.Error("They stay as they are, and what changes now is not kept.");
            (file, saving) = (null, Task.FromResult(false));
        }
    }

    private static bool MakesWay(string path)
    {
        try
        {
            if (Directory.Exists(path)) Directory.Move(path, path + ".damaged");
            else File.Move(path, path + ".damaged", overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
    }

    /// <summary>Other programs hold a file for a moment, above all on Windows: they look through whatever is new.</summary>
    private static void Insist(Action work)
    {
        for (var left = 20; ; left--)
        {
            try
            {
                work();
                return;
            }
            // Windows also refuses to replace a file that is held.
            catch (Exception error) when (left > 0 && (held.Contains(error.HResult) || OperatingSystem.IsWindows() && error is UnauthorizedAccessException))
            {
                Thread.Sleep(50);
            }
        }
    }

    private void Take(ReadOnlyMemory<byte> text)
    {
        using var json = JsonDocument.Parse(text);
        foreach (var entry in json.RootElement.EnumerateObject())
            if (entry.Value.ValueKind == JsonValueKind.String && Value(entry.Value.GetString()!) is { } value) values[entry.Name] = value;
    }

    /// <summary>Each line has one entry. A damaged one takes no other with it.</summary>
    private void ReadLines(byte[] text)
    {
        for (var begin = 0; begin < text.Length;)
        {
            var length = text.AsSpan(begin).IndexOf((byte)'\n') is >= 0 and var found ? found : text.Length - begin;
            try { Take((byte[])[(byte)'{', .. text.AsSpan(begin, length).Trim(" \t\r,"u8), (byte)'}']); }
            catch (Exception error) when (IsDamage(error)) { }
            begin += length + 1;
        }
    }

    private static bool IsDamage(Exception error) => error is JsonException or InvalidOperationException;

    private static string Text(object value) => value switch
    {
        int number => "i" + number.ToString(CultureInfo.InvariantCulture),
        float number => "f" + number.ToString("R", CultureInfo.InvariantCulture),
        _ => "s" + value,
    };

    private static object? Value(string text) => text.Length == 0 ? null : text[0] switch
    {
        'i' when int.TryParse(text.AsSpan(1), CultureInfo.InvariantCulture, out var number) => number,
        'f' when float.TryParse(text.AsSpan(1), CultureInfo.InvariantCulture, out var number) => number,
        's' => text[1..],
        _ => null,
    };
}
