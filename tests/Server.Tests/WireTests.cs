/*
 * Plays packets of actions against a running server and checks that each action counts at most
 * once and that false or broken ones do no harm. Client.Batch makes a packet as text and
 * Client.Send posts it, so a test can keep the text, send it again, or change it on the way.
 * Client.Do asks for a single action and hands back its answer. Most tests read money or goods
 * first, act, and compare with what the server says afterwards. Win supplies the usual pair of
 * actions, the start and the end of a scratch card, and other tests of the assembly can use it
 * with Few and Many.
 */
using Microsoft.Data.Sqlite;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Shops;

namespace Stonewake.Server.Tests;

public sealed class WireTests() : ServerTest(static settings => settings with { HasTestAccounts = true })
{
    private const string Level = "difficulty_level_0000", Rune = "rune_01_1_1";

    // Sorted upwards, so that the first is the smallest prize and the last the greatest. Static
    // fields are set in the order in which they are written: this one must stay above Few and
    // Many, which read it.
    private static readonly int[] Prizes =
        [.. PlayedGame.Rows<TLotteryReward>().SelectMany(static card => card.Cells).Where(static cell => cell.Good == "sc").Select(static cell => cell.Amount).Order()];

    /// <summary>What scratch cards bring in Clinks.</summary>
    internal static readonly int Few = Prizes[0], Many = Prizes[^1];

    /// <summary>Scratches a card on which this stands.</summary>
    internal static (string, JsonObject)[] Win(int amount) =>
    [
        ("lottery/start", new() { ["lotterySku"] = PlayedGame.Rows<TLotteryReward>().First(card => card.CanWin("sc", amount)).Sku }),
        ("lottery/end", new() { ["reward"] = "sc", ["amount"] = amount }),
    ];

    // The packet is made once and its text sent twice. The whole answer must be the same the
    // second time, and the money must have grown by Few + Many, not by twice that.
    [Fact]
    public void A_packet_that_comes_again_gets_the_same_answer_and_changes_nothing()
    {
        var money = Client.Money();
        var packet = Client.Batch([.. Win(Few), .. Win(Many)]);
        var first = Client.Send(packet);
        Assert.Equal(first, Client.Send(packet));
        Assert.Equal(money + Few + Many, Client.Money());
    }

    [Fact]
    public void Actions_that_the_server_has_had_already_are_not_done_again_in_another_packet()
    {
        var money = Client.Money();
        var packet = Client.Batch(Win(Few));
        Client.Send(packet);
        // The client has given the packet up and puts the action before newer ones, under the same packet id.
        var again = (JsonObject)JsonNode.Parse(packet)!;
        // Goes through a copy, because the loop adds to the very array that it reads, and a
        // collection that changes while it is enumerated throws.
        foreach (var action in again["args"]!.DeepClone().AsArray())
        {
            // A JSON node can have only one parent, so it has to be cloned once more before it may
            // go into the other array.
            var newer = action!.DeepClone();
            // A card takes two actions. If they are numbered 7 and 8, the copies become 9 and 10,
            // which the server has not seen yet.
            newer["aid"] = newer.Int("aid") + 2;
            again["args"]!.AsArray().Add(newer);
        }
        var results = JsonNode.Parse(Client.Send(again.ToJsonString()).Body).At("data").Items("res")!;
        // Four answers for four actions. The two old ones repeat what they said the first time,
        // money and money + Few; the new start still finds money + Few, and only the new end adds
        // a second Few.
        Assert.Equal([money, money + Few, money + Few, money + 2 * Few], results.Select(result => result.At("ares").Int("sc")));
    }

    [Fact]
    public void Packets_that_overtake_each_other_all_count_once()
    {
        var money = Client.Money();
        // Both packets are made before either is sent, so the first one is truly the older when it
        // arrives after the second. Each then comes once more.
        var (first, second) = (Client.Batch(Win(Few)), Client.Batch(Win(Many)));
        foreach (var packet in new[] { second, first, second, first }) Assert.Equal(200, Client.Send(packet).Status);
        Assert.Equal(money + Few + Many, Client.Money());
    }

    /// <summary>A game may be open for days.</summary>
    [Fact]
    public void Answers_that_nobody_asks_for_again_take_no_room()
    {
        // The first filling may make the database grow. The second, just as large, may add a
        // twentieth at most: from 100 pages to no more than 105.
        var room = Fill();
        Assert.InRange(Fill(), 0, room * 21 / 20);

        long Fill()
        {
            Client.Send(Client.Batch([.. Enumerable.Repeat(("time/sync", new JsonObject()), 500)]));
            // Without pooling the connection lets go of the file as soon as it is disposed, and
            // does not hold it open while the server works on.
            using var database = new SqliteConnection($"Data Source={Path.Combine(Folder, "player.db")};Pooling=False");
            database.Open();
            using var query = database.CreateCommand();
            // SQLite keeps the pages of deleted rows in the file for later use, so the size of the
            // file alone would not show that room was freed. Free pages are therefore taken off.
            query.CommandText = "SELECT page_count - freelist_count FROM pragma_page_count, pragma_freelist_count";
            return (long)query.ExecuteScalar()!;
        }
    }

    // SID stands for the session of the logged-in client and is filled in by the test. So the
    // bodies that carry it are not turned away for a strange session, but reach the reading of the
    // packet and its actions.
    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("[]")]
    [InlineData("null")]
    [InlineData("""{"sid":SID}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":7}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":[null,[],"x",{"aid":"x"}]}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":[{"aid":1,"action":"creature/sell","args":{"creatureIds":{"a":1}}}]}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":[{"aid":1,"action":"rune/upgrade/single","args":{"id":[],"debug2":"x"}},{"aid":2,"action":"no/such/thing","args":null}]}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":[{"aid":1,"action":"lottery/end","args":{"reward":"sc","amount":1e300}}]}""")]
    [InlineData("""{"sid":SID,"pid":1,"args":[{"aid":1,"action":"lottery/end","args":{"reward":"sc' --","amount":-50}}]}""")]
    public void An_unreadable_packet_does_no_harm(string body)
    {
        var money = Client.Money();
        // An empty batch is never sent; it only shows which session id the client uses now.
        var sid = JsonNode.Parse(Client.Batch()).Text("sid");
        // Either the packet is answered or the session is refused, but the server must not fail
        // with an error of its own.
        Assert.Contains(Client.Send(body.Replace("SID", sid)).Status, new[] { 200, 440 });
        Client.LogIn();
        // The player may not lose anything, as he would by a prize of -50. A gain is let through
        // here.
        Assert.InRange(Client.Money(), money, int.MaxValue);
        // The three creatures are those of a new player. They must all be there still, also after
        // the sale whose creatureIds is an object and not a list.
        Assert.Equal(3, Client.Do("universe").Items("creatures")!.Count);
    }

    // The second client logs in as the same player, which ends the session of the first. From then
    // on the same kind of packet gets 440 from the first and 200 from the second.
    [Fact]
    public void Nobody_speaks_for_the_player_without_his_newest_session()
    {
        Assert.Equal(440, Client.Game("actionList", Client.Batch(Win(Few)), "00000000000000000000000000000000").Status);
        using var other = new WireClient(Client.Port, ServerProcess.Secret);
        other.LogIn();
        Assert.Equal(440, Client.Send(Client.Batch(Win(Few))).Status);
        Assert.Equal(200, other.Send(other.Batch(Win(Few))).Status);
    }

    [Fact]
    public void Goods_that_the_client_never_named_come_with_the_next_login()
    {
        Client.Do("shop/purchase", new() { ["itemSku"] = "shop_basket_tea" });
        Client.LogIn();
        var tea = Tea();
        Assert.True(tea is ( > 0, > 0));
        // Asked a second time, the profile must show the same numbers: the goods are handed over
        // once and not at each reading.
        Assert.Equal(tea, Tea());

        (int Medium, int Big) Tea()
        {
            var potions = Client.Do("universe").At("profile").At("potions");
            return (potions.Int("potion_medium"), potions.Int("potion_big"));
        }
    }

    // Claims three times: before any battle, after three won ones, and once again. The first and
    // last claim must change nothing, and the middle one pays only where isDone says that three
    // victories are enough.
    [Theory]
    [InlineData("daily/grant", "daily_win_0001", true)]
    [InlineData("daily/grant", "daily_win_0002", false)]
    [InlineData("daily/grant", "daily_all_0001", false)]
    [InlineData("achievement/grant", "achv_alone_0_0001", true)]
    [InlineData("bubbles/task/claim", "bubble_task_01_01", true)]
    [InlineData("bubbles/task/claim", "bubble_task_01_02", false)]
    public void A_mission_pays_once_when_it_is_done(string action, string mission, bool isDone)
    {
        Client.Do("bubbles/status");
        var before = Goods();
        Claim();
        Assert.Equal(before, Goods());
        for (var i = 0; i < 3; i++)
        {
            Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = Level });
            Client.Do("dungeon/end", new() { ["dungeonDifficultyLevel"] = Level, ["success"] = true, ["creatures"] = new JsonArray("1", "2") });
        }
        // Taken anew, because the battles themselves may have brought something that must not pass
        // for the reward.
        before = Goods();
        Claim();
        var after = Goods();
        Assert.Equal(isDone, after > before);
        Claim();
        Assert.Equal(after, Goods());

        void Claim() => Client.Do(action, new() { [action.StartsWith("bubbles", StringComparison.Ordinal) ? "task" : "sku"] = mission });

        // Logs in first, so that the numbers are what the server has kept. Gems and small potions
        // go into one sum, so a reward of either kind shows as a rise.
        int Goods()
        {
            Client.LogIn();
            var profile = Client.Do("universe").At("profile");
            return profile.Int("hc") + profile.At("potions").Int("potion_small");
        }
    }

    // Unknown paths are not errors to the client, even with doubled slashes and a query.
    [Fact]
    public void A_path_that_nobody_answers_says_that_there_is_nothing()
    {
        Assert.Equal((200, "{}"), Client.Post("/api/loading/progress", "", ""));
        Assert.Equal((204, ""), Client.Post("//api//customizer/applies", "?uid=1", ""));
    }

    // Here the second client is another player, so the first one's session lives on. His packet,
    // sent again after that login, must still be known as an old one and pay nothing more.
    [Fact]
    public void Another_player_on_the_same_server_takes_no_answers_away()
    {
        var money = Client.Money();
        var packet = Client.Batch(Win(Few));
        Client.Send(packet);
        using (var other = new WireClient(Client.Port, ServerProcess.Secret))
        {
            other.Post("/fakeAuth", "?platformUserId=another", "");
            other.LogIn("another");
        }
        Client.Send(packet);
        Assert.Equal(money + Few, Client.Money());
    }

    [Theory]
    [InlineData("dungeon/instant", """{"dungeonDifficultyLevel":"LEVEL","difficulty":"easy","tickets":-1000}""")]
    [InlineData("rune/upgrade/single", """{"id":"1","times":-1000}""")]
    [InlineData("dungeon/end",
        """{"dungeonDifficultyLevel":"LEVEL","success":false,"rewards":[{"type":"rune","sku":"RUNE","quantity":2000000000,"sold":true},{"type":"creature","sku":"nobody","quantity":5},{"type":"xp","quantity":9223372036854775807},{"type":"xp","quantity":9223372036854775807}],"creatures":[1]}""")]
    [InlineData("dungeon/end",
        """{"dungeonDifficultyLevel":"LEVEL","success":false,"rewards":[{"type":"creature","sku":"creature_0000","quantity":2000000000}],"creatures":[1]}""")]
    public void Amounts_that_cannot_be_true_make_nobody_rich_and_stop_nothing(string action, string arguments)
    {
        Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = Level });
        // Wins the rune with id 1, which the row for rune/upgrade/single then names.
        Client.Do("dungeon/end",
            (JsonObject)JsonNode.Parse(
                """{"dungeonDifficultyLevel":"LEVEL","success":true,"rewards":[{"type":"rune","sku":"RUNE","id":1}]}""".Replace("LEVEL", Level)
                    .Replace("RUNE", Rune))!);
        // A second battle is begun, so that the rows with dungeon/end have one to end.
        Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = Level });
        var before = Client.Do("time/sync");
        Client.Do(action, (JsonObject)JsonNode.Parse(arguments.Replace("LEVEL", Level).Replace("RUNE", Rune))!);
        var whole = Client.Do("universe");
        // The lower bound catches amounts that went below zero, by -1000 tickets or by an
        // overflow: two xp rewards of 9223372036854775807 each are already more than a long can
        // hold.
        foreach (var good in new[] { "sc", "hc", "energy", "instantTicket" }) Assert.InRange(whole.At("profile").Number(good), 0, before.Number(good) + 1000);
        Assert.InRange(whole.Items("creatures")!.Count, 3, 200);
        Assert.DoesNotContain(whole.Items("creatures")!, creature => creature.Text("sku") == "nobody");
    }

    // The end of the battle is sent twice with 100 Clinks each time, so a row that pays expects
    // 100 and not 200. Where nothing is paid, the level may not be listed among the player's
    // levels either.
    [Theory]
    [InlineData("difficulty_level_0000", true, 100)]
    [InlineData("difficulty_level_0000", false, 0)]         // nobody has begun it
    [InlineData("difficulty_level_0003", true, 0)]          // behind a level that is not won
    [InlineData("difficulty_level_0001", true, 0)]          // harder than the player may go
    [InlineData("difficulty_level_0300", true, 0)]          // in a region that is closed
    public void A_battle_pays_once_and_only_where_the_player_may_fight(string level, bool begins, int paid)
    {
        var money = Client.Money();
        if (begins) Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = level });
        for (var time = 0; time < 2; time++)
            Client.Do("dungeon/end", new()
            {
                ["dungeonDifficultyLevel"] = level, ["success"] = true, ["rewards"] = new JsonArray(new JsonObject { ["type"] = "sc", ["quantity"] = 100 })
            });
        Assert.Equal((money + paid, paid > 0), (Client.Money(), Client.Do("universe").At("pve").Items("dungeonsDifficultyLevels")!.Count > 0));
    }

    [Fact]
    public void A_battle_that_ended_with_the_program_gives_its_price_back_once()
    {
        var before = Energy();
        Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = Level });
        // Asks by time/sync, because Energy reads the universe, and that is what gives the price
        // of an unfinished battle back.
        Assert.True(Client.Do("time/sync").Int("energy") < before);
        // Two readings in a row: the price comes back with the first, and the second must not add
        // it again.
        Assert.Equal((before, before), (Energy(), Energy()));
        Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = Level });
        Client.Do("dungeon/end", new() { ["dungeonDifficultyLevel"] = Level, ["success"] = false });
        // This battle was ended properly, though lost, so its price stays paid.
        Assert.True(Energy() < before);

        int Energy() => Client.Do("universe").At("profile").Int("energy");
    }

    [Fact]
    public void A_purchase_counts_once_and_only_for_something_that_is_sold()
    {
        var (uid, token) = Client.Identity;
        JsonNode? Ask(string path, JsonObject body) => JsonNode.Parse(Client.Post(path, $"?uid={uid}&token={token}", body.ToJsonString()).Body);
        // What is given as of is hung directly on the token and spoils it. Without a signature of
        // its own the call uses the one that belongs to the order.
        int Apply(JsonNode? order, string of = "", string? signature = null) => Client.Post("/api/googlePayment/apply",
            $"?uid={uid}&token={token}{of}&signature={signature ?? order.Text("signature")}", order.Text("purchaseData")).Status;
        JsonNode? Order(string product) => Ask("/api/store/order", new() { ["productId"] = product });
        const string Marbles = "com.norvane.stonewake.hc2";
        var money = Ask("/api/store/products", []).Number("money");
        var (order, dear, second) = (Order(Marbles), Order("com.norvane.stonewake.hc5"), Order(Marbles));
        // The calls run from left to right and build on each other: a spoiled token, the signature
        // of another order, an order too dear, the purchase itself, the same order again, and a
        // second order after the first was paid.
        Assert.Equal([440, 404, 402, 200, 409, 402],
        [
            Apply(order, "another"), Apply(order, "", second.Text("signature")), Apply(dear), Apply(order), Apply(order), Apply(second)
        ]);
        Assert.Equal("", Order("shop_basket_tea").Text("signature"));
        Assert.Equal(money - PlayedGame.Rows<ShopItem>()[Marbles]!.Price, Ask("/api/store/products", []).Number("money"), 3);
        // Assert.Single also fails if there are two, so neither the refused orders nor the
        // repeated one left a transaction.
        Assert.Equal(Marbles, Assert.Single(Client.Do("transaction").Items("txs")!).Text("productId"));
    }
}
