using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Stonewake.Server;

// Runs the game server alone: DATAFILE ASSETFOLDER [PORT]. The shared secret comes from STONEWAKE_SECRET.
if (args.Length < 2)
{
    Console.Error.WriteLine("Usage: Server DATAFILE ASSETFOLDER [PORT]");
    return 2;
}
await using var server = await LocalServer.Start(new ServerSettings
{
    DataFile = args[0],
    AssetFolder = args[1],
    Port = args.Length > 2 ? int.Parse(args[2], System.Globalization.CultureInfo.InvariantCulture) : 0,
    Secret = Environment.GetEnvironmentVariable("STONEWAKE_SECRET") ?? RandomNumberGenerator.GetHexString(17),
    Log = Console.WriteLine,
});
// Reading the tables leaves much garbage behind.
GC.Collect(2, GCCollectionMode.Aggressive);
Console.WriteLine($"PORT {server.Port}");
var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.TrySetResult();
}
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
await end.Task;
return 0;
