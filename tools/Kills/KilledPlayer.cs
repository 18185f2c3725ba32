using Stonewake.Tests;

namespace Stonewake.Kills;

/// <summary>Somebody whose server dies at any moment, and who keeps accounts of what it has confirmed.</summary>
public sealed class KilledPlayer : IDisposable
{
    private const int Card = 400, Price = 800;

    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-kills-").FullName;
    private readonly Random random;
    private readonly WireClient client;
    private ServerProcess server;
    private (int Coins, int Stones) owned;

    public KilledPlayer(Random random)
    {
        this.random = random;
        ServerProcess.Begin(Path.Combine(folder, "player.db"));
        server = Start();
        client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        owned = Look();
    }

    public int Confirmed { get; private set; }

    /// <summary>Kills that left a packet without an answer.</summary>
    public int Open { get; private set; }

    /// <summary>What is wrong after the next start, or nothing.</summary>
    public string PlayUntilKilled()
    {
        var after = owned;
        string? packet = null;
        using (new Timer(_ => server.Kill(), null, random.Next(0, 250), Timeout.Infinite))
        {
            try
            {
                // A new session on some days, and the kill may fall into it.
                if (random.Next(2) == 0) client.LogIn();
                while (true)
                {
                    packet = null;
                    var buys = owned.Coins >= Price && random.Next(2) == 0;
                    after = buys ? (owned.Coins - Price, owned.Stones + 1) : (owned.Coins + Card, owned.Stones);
                    packet = client.Batch(buys ? [("shop/purchase", new() { ["itemSku"] = "shop_pebble" })] :
                    [
                        ("lottery/start", new() { ["lotterySku"] = "lottery_0007" }),
                        ("lottery/end", new() { ["reward"] = "sc", ["amount"] = Card }),
                    ]);
                    if (client.Send(packet) is { Status: not 200 } refused) return $"a packet was answered with {refused.Status}";
                    owned = after;
                    Confirmed++;
                }
            }
            catch (Exception error) when (error is HttpRequestException or IOException) { }
        }
        server.Dispose();
        server = Start();
        client.Port = server.Port;
        if (packet is not null)
        {
            Open++;
            // Some clients come back with it, and it must count once; others start anew.
            if (random.Next(2) == 0 && client.Send(packet).Status == 200) owned = after;
        }
        client.LogIn();
        var found = Look();
        var fault = found == owned || packet is not null && found == after ? "" : $"{found} in place of {owned}{(packet is null ? "" : $" or {after}")}";
        owned = found;
        return fault;
    }

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private ServerProcess Start() => new(Path.Combine(folder, "player.db"));

    private (int Coins, int Stones) Look()
    {
        var whole = client.Do("universe");
        return (client.Money(), whole.At("profile").At("gatchas").Int("gatcha_stone_small"));
    }
}
