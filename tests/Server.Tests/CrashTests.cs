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
        var server = new ServerProcess(DataFile);
        using var client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        var money = client.Money();
        for (var round = 0; round < 6; round++)
        {
            using var end = new Timer(_ => server.Kill(), null, random.Next(20, 120), Timeout.Infinite);
            string packet;
            // The last one may have been stored, or not.
            for (packet = client.Batch(WireTests.Win(1)); Reached(client, packet); packet = client.Batch(WireTests.Win(1))) money++;
            server.Dispose();
            server = new ServerProcess(DataFile);
            client.Port = server.Port;
            Assert.Equal(200, client.Send(packet).Status);
            Assert.Equal(++money, client.Money());
        }
        server.Dispose();
    }

    [Fact]
    public void On_a_full_disk_the_server_confirms_nothing_that_it_could_not_store()
    {
        using (var first = new ServerProcess(DataFile))
        using (var client = new WireClient(first.Port, ServerProcess.Secret)) client.LogIn();

        var won = 0;
        using (var full = new ServerProcess(DataFile, largestFile: 600))
        using (var client = new WireClient(full.Port, ServerProcess.Secret))
        {
            client.LogIn();
            won = client.Money();
            while (client.Send(client.Batch(WireTests.Win(1))).Status == 200) won++;
            Assert.True(won > 310, "The disk was full before anything was played.");
            Assert.Equal(500, client.Post("/api/auth/b", "", """{"platformUserId":"another device"}""").Status);
        }

        using var server = new ServerProcess(DataFile);
        using var later = new WireClient(server.Port, ServerProcess.Secret);
        later.LogIn();
        Assert.Equal(won, later.Money());
    }

    [Fact]
    public void A_damaged_file_is_replaced_by_the_copy_of_the_day()
    {
        var money = 0;
        for (var run = 0; run < 2; run++)
        {
            using var server = new ServerProcess(DataFile);
            using var client = new WireClient(server.Port, ServerProcess.Secret);
            client.LogIn();
            if (run == 0) client.Send(client.Batch(WireTests.Win(50)));
            money = client.Money();
        }
        foreach (var part in new[] { "-wal", "-shm" }) File.Delete(DataFile + part);
        using (var file = File.OpenWrite(DataFile)) file.Write(new byte[8192]);

        using var again = new ServerProcess(DataFile);
        using var player = new WireClient(again.Port, ServerProcess.Secret);
        player.LogIn();
        Assert.Equal(money, player.Money());
        Assert.Contains(Directory.GetFiles(folder), file => file.Contains(".damaged-"));
    }

    private static bool Reached(WireClient client, string packet)
    {
        try { return client.Send(packet).Status == 200; }
        catch (HttpRequestException) { return false; }
        catch (IOException) { return false; }
    }
}
