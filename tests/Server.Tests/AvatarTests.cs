namespace Stonewake.Server.Tests;

/// <summary>What the server sells in the Wakers' School, whatever a client asks for.</summary>
public sealed class AvatarTests : ServerTest
{
    [Fact]
    public void Nobody_begins_without_a_name_and_a_face_or_takes_a_name_that_does_not_fit()
    {
        var whole = Client.Do("universe");
        Assert.InRange(whole.Text("name").Length, 2, 15);
        Assert.All(["genre", "head", "overHead", "hairColor", "eyesColor", "skinColor", "secondaryColor"],
            key => Assert.NotEqual("", whole.At("avatar").Text(key)));
        Assert.All(["", "A", "Sixteen-letters!", "Pi\np"], name => Assert.True(Client.Do("profile/name", new() { ["name"] = name }).Flag("unavailable")));
        Client.Do("profile/name", new() { ["name"] = "Wick" });
        var again = Client.Do("universe");
        Assert.Equal(("Wick", whole.At("avatar")!.ToJsonString()), (again.Text("name"), again.At("avatar")!.ToJsonString()));
    }

    /// <summary>A new player has 50 Naplings, 300 Clinks, no Knack and no house; a house costs 100 when it is not the first.</summary>
    [Fact]
    public void What_cannot_be_bought_changes_nothing_and_costs_nothing()
    {
        Refused("avatar/buyspell", "sku", "node_anima_1_1_a");
        Refused("avatar/sethouse", "magicHouse", "magic_house_9999");
        Client.Do("avatar/sethouse", new() { ["magicHouse"] = "magic_house_0000" });
        Refused("avatar/sethouse", "magicHouse", "magic_house_0001");
        Refused("avatar/buyspell", "sku", "node_anima_1_1_a");

        // Each comes with a Knack.
        Client.Do("avatar/levelup", new() { ["level"] = 3 });
        Assert.All(["node_nowhere", "node_anima_1_1_b", "node_anima_2_1_a", "node_materia_1_1_a"], node => Refused("avatar/buyspell", "sku", node));

        void Refused(string action, string key, string value)
        {
            var before = State();
            Client.Do(action, new() { [key] = value, ["initHouse"] = true });
            Assert.Equal(before, State());
        }

        string State()
        {
            var whole = Client.Do("universe");
            return $"{whole.At("avatar")!.ToJsonString()} {whole.At("profile").Int("hc")} {whole.At("profile").Int("sc")} {whole.At("profile").Int("spellPoint")}";
        }
    }
}
