using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop.Audio;

/// <summary>Brings what the mixer makes to the loudspeakers, from a thread of its own: neither a slow frame nor a slow device is heard or felt.</summary>
internal sealed class SoundOutput : IDisposable
{
    /// <summary>The device holds two of these: 64 ms, so that between 32 and 64 are always ready.</summary>
    private const int Samples = 1536;

    private static readonly string[] Systems = ["libasound.so.2", "libpulse.so.0", "libjack.so.0"];

    private readonly SoundMixer mixer;
    private readonly EngineLog log;
    private readonly Thread thread;
    private volatile bool ended, silent;

    public SoundOutput(SoundMixer mixer, EngineLog log)
    {
        (this.mixer, this.log) = (mixer, log);
        thread = new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    /// <summary>All sounds stand still and go on later where they were.</summary>
    public bool IsSilent { set => silent = value; }

    public void Dispose()
    {
        ended = true;
        // Where the system's sound server has ended, the device never closes.
        thread.Join(1000);
    }

    private void Run()
    {
        // Without one of them the library below plays to nobody, and says nothing.
        if (OperatingSystem.IsLinux() && !Array.Exists(Systems, static system => NativeLibrary.TryLoad(system, out _)))
        {
            log.Warning($"There is no sound library ({string.Join(" or ", Systems)}): the game goes on without sound.");
            return;
        }
        HushSystem();
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (!Raylib.IsAudioDeviceReady())
        {
            log.Warning("There is no sound device: the game goes on without sound.");
            return;
        }
        Raylib.SetAudioStreamBufferSizeDefault(Samples);
        var stream = Raylib.LoadAudioStream(SoundMixer.Rate, 32, 2);
        Raylib.PlayAudioStream(stream);
        mixer.IsHeard = true;
        Play(stream);
        mixer.IsHeard = false;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }

    /// <summary>The system's sound library floods the terminal when it finds no device. One line in the log is enough.</summary>
    private static unsafe void HushSystem()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)
            || !NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler)) return;
        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);
    }

    /// <summary>What the library hands over beyond these is left on the stack, and cleared by itself.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    private unsafe void Play(AudioStream stream)
    {
        var samples = new float[2 * Samples];
        while (!ended)
        {
            if (silent || !Raylib.IsAudioStreamProcessed(stream))
            {
                Thread.Sleep(5);
                continue;
            }
            mixer.Mix(samples);
            fixed (float* first = samples) Raylib.UpdateAudioStream(stream, first, Samples);
        }
    }
}
