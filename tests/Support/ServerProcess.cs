using System.Diagnostics;
using System.Globalization;
using Stonewake.Server;

namespace Stonewake.Tests;

/// <summary>The server as a program of its own, which can be killed.</summary>
public sealed class ServerProcess : IDisposable
{
    public const string Secret = "a secret of tests";

    private readonly Process process;
    private readonly Lock ending = new();

    /// <param name="largestFile">Kilobytes that a file may have, like on a disk that is full.</param>
    public ServerProcess(string dataFile, int port = 0, int largestFile = 0)
    {
        var limit = largestFile > 0 ? $"trap '' XFSZ; ulimit -f {largestFile}; " : "";
        process = Process.Start(new ProcessStartInfo("bash",
        [
            "-c", $"{limit}exec dotnet \"$0\" \"$1\" \"$2\" {port}", typeof(LocalServer).Assembly.Location, dataFile, AssetFolder.Find().Root
        ])
        {
            RedirectStandardOutput = true,

            // The runtime would need large files itself otherwise.
            Environment = { ["STONEWAKE_SECRET"] = Secret, ["DOTNET_EnableWriteXorExecute"] = "0" },
        })!;
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (!line.StartsWith("PORT ", StringComparison.Ordinal)) continue;
            Port = int.Parse(line.AsSpan(5), CultureInfo.InvariantCulture);
            _ = process.StandardOutput.ReadToEndAsync();
            return;
        }
        throw new InvalidOperationException("The server did not start.");
    }

    /// <summary>Begins the game of somebody who can scratch cards for ever.</summary>
    public static void Begin(string dataFile)
    {
        var server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = dataFile, AssetFolder = AssetFolder.Find().Root, Secret = Secret, NewPlayer = static account => account["profile"]!["hc"] = 10_000_000
        })).Result;
        using (var client = new WireClient(server.Port, Secret)) client.LogIn();
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
    }

    public int Port { get; }

    public TimeSpan ProcessorTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>Megabytes that it occupies now.</summary>
    public double Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1048576.0;
        }
    }

    /// <summary>At once, in the middle of whatever it does.</summary>
    public void Kill()
    {
        lock (ending)
        {
            process.Kill();
            process.WaitForExit();
        }
    }

    /// <summary>Somebody else may be killing it at this moment.</summary>
    public void Dispose()
    {
        lock (ending)
        {
            if (!process.HasExited) Kill();
            process.Dispose();
        }
    }
}
