using static Stonewake.Server.Tests.WireTests;

namespace Stonewake.Server.Tests;

public sealed class CrashTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-crash-").FullName;

    private string DataFile => Path.Combine(folder, "player.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_killed_server_forgets_nothing_that_it_has_answered_and_does_nothing_twice()
    {
        var random = new Random(5);
        ServerProcess.Begin(DataFile);
        var server = new ServerProcess(DataFile);
        try
        {
            using var client = new WireClient(server.Port, ServerProcess.Secret);
            client.LogIn();
            var money = client.Money();
            for (var round = 0; round < 6; round++)
            {
                using var end = new Timer(_ => server.Kill(), null, random.Next(20, 120), Timeout.Infinite);
                string packet;
                // The last one may have been stored, or not.
                for (packet = client.Batch(Win(Few)); Reached(client, packet); packet = client.Batch(Win(Few))) money += Few;
                server.Dispose();
                server = new ServerProcess(DataFile);
                client.Port = server.Port;
                Assert.Equal(200, client.Send(packet).Status);
                Assert.Equal(money += Few, client.Money());
            }
        }
        finally
        {
            server.Dispose();
        }
    }

    [Fact]
    public void On_a_full_disk_the_server_confirms_nothing_that_it_could_not_store()
    {
        // No limit binds a program there.
        if (OperatingSystem.IsWindows()) return;
        ServerProcess.Begin(DataFile);
        var (begun, won) = (0, 0);
        using (var full = new ServerProcess(DataFile, largestFile: 600))
        using (var client = new WireClient(full.Port, ServerProcess.Secret))
        {
            client.LogIn();
            begun = won = client.Money();
            var player = $"?uid={client.Identity.Uid}&token={client.Identity.Token}";
            client.Post("/api/privacy/set", player + "&tracking=1", "");
            string packet;
            // Only long answers fill it: those to old packets give their room back.
            while (client.Send(packet = client.Batch([.. Win(Few), ("universe", [])])).Status == 200)
                Assert.True((won += Few) < 1_000_000, "The disk is never full here.");
            Assert.True(won > begun + 2 * Few, "The disk was full before anything was played.");
            // The client keeps it and tries again.
            Assert.Equal(507, client.Send(packet).Status);
            // Something small may still find room, but not for ever.
            var report = $"{player}&code={new string('x', 6000)}";
            Assert.Contains(503, Enumerable.Range(0, 200).Select(_ => client.Post("/api/report/send", report, "").Status));
        }

        using var server = new ServerProcess(DataFile);
        using var later = new WireClient(server.Port, ServerProcess.Secret);
        later.LogIn();
        Assert.Equal(won, later.Money());
    }

    private static bool Reached(WireClient client, string packet)
    {
        try { return client.Send(packet).Status == 200; }
        catch (HttpRequestException) { return false; }
        catch (IOException) { return false; }
    }
}
