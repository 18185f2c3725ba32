using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Tmds.DBus.Protocol;

namespace Stonewake.Engine.Desktop;

/// <summary>Keeps the screen bright while the player only looks on.</summary>
/// <param name="title">Some systems tell the player who does it.</param>
internal sealed partial class ScreenSleep(string title) : IDisposable
{
    private const string Service = "org.freedesktop.ScreenSaver";
    private const uint FromNowOn = 0x80000000, NeedsScreen = 2;

    private DBusConnection? bus;
    private Process? helper;

    public bool IsAllowed
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            if (OperatingSystem.IsWindows()) _ = SetState(value ? FromNowOn : FromNowOn | NeedsScreen);
            else if (value) Release();
            else if (OperatingSystem.IsMacOS()) helper = Process.Start("caffeinate", ["-d", "-w", Environment.ProcessId.ToString(CultureInfo.InvariantCulture)]);
            else if (DBusAddress.Session is { } address) _ = Ask(bus = new(address));
        }
    } = true;

    public void Dispose() => IsAllowed = true;

    private void Release()
    {
        // The wish ends with the connection.
        bus?.Dispose();
        helper?.Kill();
        helper?.Dispose();
        (bus, helper) = (null, null);
    }

    /// <summary>Desktops without such a service have no screen that goes dark by itself, or one that the player has set up himself.</summary>
    private async Task Ask(DBusConnection connection)
    {
        try
        {
            await connection.ConnectAsync().ConfigureAwait(false);
            await connection.CallMethodAsync(Wish(connection)).ConfigureAwait(false);
        }
        catch (Exception error) when (error is DBusExceptionBase or ObjectDisposedException) { }
    }

    private MessageBuffer Wish(DBusConnection connection)
    {
        using var message = connection.GetMessageWriter();
        message.WriteMethodCallHeader(Service, "/org/freedesktop/ScreenSaver", Service, "Inhibit", "ss");
        message.WriteString(title);
        message.WriteString(title);
        return message.CreateMessage();
    }

    [LibraryImport("kernel32.dll", EntryPoint = "SetThreadExecutionState")]
    private static partial uint SetState(uint state);
}
