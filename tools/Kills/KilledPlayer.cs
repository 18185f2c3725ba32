using Stonewake.Rules.Guilds;
using Stonewake.Tests;

namespace Stonewake.Kills;

/// <summary>Somebody whose server dies at any moment, and who keeps accounts of what it has confirmed.</summary>
public sealed class KilledPlayer : IDisposable
{
    private const int Card = 400, Price = 800, MostGiven = 2000;

    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-kills-").FullName;
    private readonly Random random;
    private readonly WireClient client;
    private ServerProcess server;
    /// <summary>A quest of his own guild, for which he gives a coin at a time; or the beast of a guild of townsfolk, which he fights.</summary>
    private readonly string quest = "", raid = "";
    private (int Coins, int Stones, int Given, int Damage) owned;
    private readonly bool isFighting;

    public KilledPlayer(Random random)
    {
        this.random = random;
        ServerProcess.Begin(Path.Combine(folder, "player.db"));
        server = Start();
        client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        if (random.Next(2) == 0)
        {
            Ask("/api/guild/create", new()
            {
                ["name"] = "Nine Lives", ["desc"] = "We come back.", ["public"] = true,
                ["gameData"] = new JsonObject
                {
                    ["emblemShape"] = First<TGuildEmblemShape>(), ["emblemPattern"] = First<TGuildEmblemPattern>(), ["emblemLogo"] = First<TGuildEmblemLogo>(),
                    ["emblemBackgroundColor"] = First<TGuildEmblemBackgroundColor>(), ["emblemPatternColor"] = First<TGuildEmblemPatternColor>(),
                    ["emblemLogoColor"] = First<TGuildEmblemLogoColor>(),
                },
            });
            quest = client.Do("quest/purchase", new() { ["questDefinitionId"] = 101 }).Text("questId");
        }
        else
        {
            var guild = Ask("/api/guild/search", new() { ["name"] = "kettles", ["max"] = 1 }).Items("guilds")![0].Text("id");
            Ask("/api/guild/join", new() { ["guildId"] = guild });
            raid = client.Do("raid/status").At("raid").Text("raidId");
        }
        if (quest.Length + raid.Length == 0) throw new InvalidOperationException("The guild has nothing to do.");
        owned = Look();
        isFighting = raid.Length > 0 && !client.Do("raid/battle/start", new() { ["raidId"] = raid, ["attackingCreatures"] = new JsonArray() }).Has("errorCode");

        static string First<T>() where T : class, IEmblemPart => PlayedGame.Rows<T>()[0].Sku;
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
                    (after, var deeds) = Choose();
                    packet = client.Batch(deeds);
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

    /// <summary>What he has afterwards, and how he comes to it.</summary>
    private ((int, int, int, int) After, (string, JsonObject)[] Deeds) Choose()
    {
        var (coins, stones, given, damage) = owned;
        switch (random.Next(3))
        {
            case 0 when coins >= Price && !isFighting: return ((coins - Price, stones + 1, given, damage), [("shop/purchase", new() { ["itemSku"] = "shop_pebble" })]);
            case 1 when isFighting:
                return ((coins, stones, given, damage + 1), [("raid/battle/sync", new() { ["raidId"] = raid, ["damageDealt"] = 1, ["effectiveDamageDealt"] = 1 })]);
            case 1 when quest.Length > 0 && coins > 0 && given < MostGiven:
                return ((coins - 1, stones, given + 1, damage), [("quest/contribute", new() { ["questId"] = quest, ["amount"] = 1, ["currency"] = "sc" })]);
        }
        return ((coins + Card, stones, given, damage),
        [
            ("lottery/start", new() { ["lotterySku"] = "lottery_0007" }),
            ("lottery/end", new() { ["reward"] = "sc", ["amount"] = Card }),
        ]);
    }

    private JsonNode? Ask(string path, JsonObject question) => JsonNode.Parse(client.Post(path,
        FormattableString.Invariant($"?uid={client.Identity.Uid}&token={client.Identity.Token}"), question.ToJsonString()).Body);

    private (int Coins, int Stones, int Given, int Damage) Look()
    {
        var uid = FormattableString.Invariant($"{client.Identity.Uid}");
        var given = quest.Length > 0 ? client.Do("quest/contributions", new() { ["questId"] = quest }).At("contributions").At(uid).Int("amount") : 0;
        var damage = raid.Length > 0
            ? client.Do("raid/battle/progress", new() { ["raidId"] = raid }).Items("leaderboard")!.FirstOrDefault(slot => slot.Text("uid") == uid).Int("score")
            : 0;
        // With the whole state come the stones. It would end the battle.
        var stones = isFighting ? 0 : client.Do("universe").At("profile").At("gatchas").Int("gatcha_stone_small");
        return (client.Money(), stones, given, damage);
    }
}
