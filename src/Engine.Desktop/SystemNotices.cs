using System.Diagnostics;

namespace Stonewake.Engine.Desktop;

/// <summary>The short texts that the system shows in a corner of the screen.</summary>
internal static class SystemNotices
{
    private const string Program = "notify-send";

    /// <summary>Only Linux desktops have a program for it. Null elsewhere.</summary>
    public static Action<string>? Find(string title)
    {
        var folders = OperatingSystem.IsLinux() ? (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':', StringSplitOptions.RemoveEmptyEntries) : [];
        var program = folders.Select(static folder => Path.Combine(folder, Program)).FirstOrDefault(File.Exists);
        // "--" keeps a text that begins with a dash from becoming an option.
        return program is null ? null : text => Process.Start(program, ["--app-name=" + title, "--", title, text])?.Dispose();
    }
}
