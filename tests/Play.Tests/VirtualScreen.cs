using System.Diagnostics;
using System.Runtime.InteropServices;

// The window library knows one window at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Stonewake.Play.Tests;

/// <summary>
/// A screen for machines that have none, and a driver that forgives as little as the strictest. The native libraries read both from the environment.
/// </summary>
internal sealed partial class VirtualScreen : IDisposable
{
    private static readonly (string Name, string Value)[] Strictness =
        [("MESA_GL_VERSION_OVERRIDE", "3.3FC"), ("MESA_EXTENSION_OVERRIDE", "-GL_ARB_ES2_compatibility")];

    private readonly Process? server;

    public VirtualScreen()
    {
        if (OperatingSystem.IsLinux()) Array.ForEach(Strictness, static setting => _ = SetVariable(setting.Name, setting.Value, 1));
        Name = Environment.GetEnvironmentVariable("DISPLAY") ?? "";
        if (!OperatingSystem.IsLinux() || Name.Length > 0) return;
        server = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1920x1080x24 -nolisten tcp")
        {
            RedirectStandardOutput = true, RedirectStandardError = true
        })!;
        Name = ":" + server.StandardOutput.ReadLine();
        _ = SetVariable("DISPLAY", Name, 1);
    }

    /// <summary>For other programs: they see only what .NET itself knows of the environment.</summary>
    public string Name { get; }

    public void Dispose()
    {
        if (server is null) return;
        server.Kill();
        server.WaitForExit();
        server.Dispose();
        _ = RemoveVariable("DISPLAY");
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replace);

    [LibraryImport("libc", EntryPoint = "unsetenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int RemoveVariable(string name);
}
