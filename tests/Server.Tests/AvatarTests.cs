namespace Stonewake.Server.Tests;

/// <summary>What the server sells in the Wakers' School, whatever a client asks for.</summary>
public sealed class AvatarTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-school-").FullName;
    private readonly LocalServer server;
    private readonly WireClient client;

    public AvatarTests()
    {
        server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = Path.Combine(folder, "player.db"), AssetFolder = PlayedGame.Assets.Root, Secret = ServerProcess.Secret
        })).Result;
        client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
    }

    public void Dispose()
    {
        client.Dispose();
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Nobody_begins_without_a_name_and_a_face_or_takes_a_name_that_does_not_fit()
    {
        var whole = client.Do("universe");
        Assert.InRange(whole.Text("name").Length, 2, 15);
        Assert.All(["genre", "head", "overHead", "hairColor", "eyesColor", "skinColor", "secondaryColor"],
            key => Assert.NotEqual("", whole.At("avatar").Text(key)));
        Assert.All(["", "A", "Sixteen-letters!", "Pi\np"], name => Assert.True(client.Do("profile/name", new() { ["name"] = name }).Flag("unavailable")));
        client.Do("profile/name", new() { ["name"] = "Wick" });
        var again = client.Do("universe");
        Assert.Equal(("Wick", whole.At("avatar")!.ToJsonString()), (again.Text("name"), again.At("avatar")!.ToJsonString()));
    }

    /// <summary>A new player has 50 Naplings, 300 Clinks, no Knack and no house; a house costs 100 when it is not the first.</summary>
    [Fact]
    public void What_cannot_be_bought_changes_nothing_and_costs_nothing()
    {
        Refused("avatar/buyspell", "sku", "node_anima_1_1_a");
        Refused("avatar/sethouse", "magicHouse", "magic_house_9999");
        client.Do("avatar/sethouse", new() { ["magicHouse"] = "magic_house_0000" });
        Refused("avatar/sethouse", "magicHouse", "magic_house_0001");
        Refused("avatar/buyspell", "sku", "node_anima_1_1_a");

        // Each comes with a Knack.
        client.Do("avatar/levelup", new() { ["level"] = 3 });
        Assert.All(["node_nowhere", "node_anima_1_1_b", "node_anima_2_1_a", "node_materia_1_1_a"], node => Refused("avatar/buyspell", "sku", node));

        void Refused(string action, string key, string value)
        {
            var before = State();
            client.Do(action, new() { [key] = value, ["initHouse"] = true });
            Assert.Equal(before, State());
        }

        string State()
        {
            var whole = client.Do("universe");
            return $"{whole.At("avatar")!.ToJsonString()} {whole.At("profile").Int("hc")} {whole.At("profile").Int("sc")} {whole.At("profile").Int("spellPoint")}";
        }
    }
}
