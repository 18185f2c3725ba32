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
// Reading the tables has left much behind.
GC.Collect(2, GCCollectionMode.Aggressive);
Console.WriteLine($"PORT {server.Port}");
var end = new TaskCompletionSource();
Console.CancelKeyPress += (_, press) => { press.Cancel = true; end.TrySetResult(); };
AppDomain.CurrentDomain.ProcessExit += (_, _) => end.TrySetResult();
await end.Task;
return 0;
