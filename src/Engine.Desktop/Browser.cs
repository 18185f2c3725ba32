using System.ComponentModel;
using System.Diagnostics;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>The player's own program for web pages.</summary>
internal static class Browser
{
    /// <summary>Whoever looks for a browser and finds none says so within this time; one that was found stays open.</summary>
    private static readonly TimeSpan Search = TimeSpan.FromSeconds(5);

    public static async Task Open(Uri page, Device device)
    {
        if (!await Open(page).ConfigureAwait(false)) device.UnopenedAddresses.Enqueue(page);
    }

    private static async Task<bool> Open(Uri page)
    {
        try
        {
            using var program = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
            // Some systems hand the page to a program that is open already.
            if (program is null) return true;
            using var end = new CancellationTokenSource(Search);
            await program.WaitForExitAsync(end.Token).ConfigureAwait(false);
            return program.ExitCode == 0;
        }
        catch (OperationCanceledException)
        {
            return true;
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException)
        {
            return false;
        }
    }
}
