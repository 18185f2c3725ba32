using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Listen;

// Renders sounds and music into WAV files in the current folder, and says how loud they are.
// Usage: dotnet run --project tools/Listen -- Audio/Sounds/Hits/hit-tin Audio/Sounds/Voices/DewBlob1/happy Audio/Music/battle/wave1
// "session" plays the game for some minutes and records what a player hears; "fights" fights at each speed and counts what stays silent.
var store = new AssetStore(AssetFolder.Find(), new EngineLog(Console.Error));
foreach (var path in args)
{
    if (path == "session")
    {
        Write("session.wav", Session.Record());
        continue;
    }
    if (path == "fights")
    {
        foreach (var fight in Fights.Record()) Write($"fight-x{fight.Speed}.wav", fight.Samples);
        continue;
    }
    if (store.Load<SoundClip>(path) is not { } clip)
    {
        Console.WriteLine($"{path}: there is no such sound");
        continue;
    }
    await clip.Prepare();
    var file = path[(path.IndexOf('/') + 1)..].Replace('/', '-') + ".wav";
    Write(file, clip.Samples);
}

static void Write(string file, ReadOnlySpan<short> samples)
{
    File.WriteAllBytes(file, [.. Head(samples.Length * sizeof(short)), .. MemoryMarshal.AsBytes(samples)]);
    Console.WriteLine(FormattableString.Invariant($"{file}: {samples.Length / 2.0 / SoundMixer.Rate:0.00} s, {Describe(samples)}"));
}

static string Describe(ReadOnlySpan<short> samples)
{
    var (left, right, peak) = (new float[samples.Length / 2], new float[samples.Length / 2], 0f);
    for (var i = 0; i < left.Length; i++)
    {
        (left[i], right[i]) = (samples[2 * i] / 32768f, samples[2 * i + 1] / 32768f);
        peak = MathF.Max(peak, MathF.Max(MathF.Abs(left[i]), MathF.Abs(right[i])));
    }
    return FormattableString.Invariant(
        $"loudest {Loudness.OfSound(left, right):0.0} dB, mean {Loudness.OfMusic(left, right):0.0} dB, peak {Wave.Decibels(peak):0.0} dB");
}

static byte[] Head(int bytes)
{
    var head = new byte[44];
    "RIFF\0\0\0\0WAVEfmt "u8.CopyTo(head);
    BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(4), bytes + 36);
    BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(16), 16);
    BinaryPrimitives.WriteInt16LittleEndian(head.AsSpan(20), 1);
    BinaryPrimitives.WriteInt16LittleEndian(head.AsSpan(22), 2);
    BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(24), SoundMixer.Rate);
    BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(28), SoundMixer.Rate * 4);
    BinaryPrimitives.WriteInt16LittleEndian(head.AsSpan(32), 4);
    BinaryPrimitives.WriteInt16LittleEndian(head.AsSpan(34), 16);
    "data"u8.CopyTo(head.AsSpan(36));
    BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(40), bytes);
    return head;
}
