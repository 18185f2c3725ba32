using System.Runtime.CompilerServices;
using Microsoft.Data.Sqlite;

namespace Stonewake.Server.Tests;

/// <summary>The game asks for a price before it tells the server. Whoever tells it all the same gets nothing that he can't pay.</summary>
public sealed class PriceTests : ServerTest
{
    private const string Nimbling = "creature_0275";

    private static readonly string[] Goods =
        ["sc", "hc", "energy", "pvpEnergy", "instantTicket", "spellPoint", "passPoint", "crimsonStone", "essence", "skinCell", "books", "reputationPoint"];

    /// <summary>Costs nothing, and lets the rest cost something.</summary>
    private static readonly (string Action, string Arguments)[] Before =
    [
        ("cheat/give", """{"prize":"runePattern:pattern_rune_dark:1"}"""), ("creature/rune/couple", """{"creatureId":"1","runeId":"1"}"""),
        ("magicalshop/get", "{}"), ("pvp/info", "{}"), ("pvp/matchmaking/next", "{}"), ("expeditions/reroll", """{"slotId":"1"}"""),
        ("rng/previsualize", "{}"), ("gatcha/exclusive/next", """{"exclusiveSKU":"exclusive_stone_month"}"""), ("universe", "{}"),
    ];

    private static readonly (string Action, string Arguments)[] Taking =
    [
        ("creature/potion/consume", """{"creatureId":"2","sku":"potion_small","quantity":1}"""),
        ("creature/rankup", """{"rankedCreature":"2","otherCreatures":["3","4"]}"""),
        ("creature/skillup", """{"skilledUpCreature":"2","spell":"creature_spell_2751","otherCreatures":["5"]}"""),
        ("creature/heroic", """{"rankedCreature":"2","stat":"attack","otherCreatures":["6"]}"""),
        ("creature/boost", """{"rankedCreature":"1","sacrifiedCreature":"7"}"""),
        ("creature/retryevolve", """{"oldCreature":"2"}"""),
        ("creature/evolve", """{"oldCreature":"2","newCreature":"creature_0276"}"""),
        ("rune/upgrade/single", """{"id":"1"}"""),
        ("rune/upgrade/repeat", """{"id":"1","times":2}"""),
        ("creature/rune/decouple", """{"runeId":"1"}"""),
        ("shop/purchase", """{"itemSku":"shop_pebble"}"""),
        ("magicalshop/purchaseitem", """{"slot":1}"""),
        ("magicalshop/purchaseslot", "{}"),
        ("magicalshop/refresh", "{}"),
        ("lottery/start", """{"lotterySku":"lottery_0001"}"""),
        ("gatcha/stone", """{"gatchaSKU":"gatcha_stone_small"}"""),
        ("gatcha/stone", """{"gatchaSKU":"gatcha_stone_medium"}"""),
        ("gatcha/joker", """{"jokerSKU":"joker_01","useParts":true}"""),
        ("gatcha/chest", """{"size":"small"}"""),
        ("gatcha/exclusive/open", """{"exclusiveSKU":"exclusive_stone_month","useParts":true}"""),
        ("dungeon/start", """{"dungeonDifficultyLevel":"difficulty_level_0000"}"""),
        ("dungeon/start", """{"dungeonDifficultyLevel":"difficulty_level_0000","retry":true}"""),
        ("dungeon/special/start", """{"dungeonLevel":"sd_level_0000"}"""),
        ("dungeon/thelastone/start", "{}"),
        ("dungeon/instant", """{"dungeonDifficultyLevel":"difficulty_level_0000","tickets":1}"""),
        ("dungeon/unlocktickets", """{"difficulty":"easy"}"""),
        ("pvp/battle/start", """{"attackingCreatures":["1"]}"""),
        ("pvp/refill", "{}"),
        ("skin/purchase", """{"skin":"skin_0000_festival"}"""),
        ("avatar/buyspell", """{"sku":"node_anima_1_1_b"}"""),
        ("avatar/removelastspell", "{}"),
        ("avatar/sethouse", """{"magicHouse":"magic_house_0001"}"""),
        ("expeditions/reroll", """{"slotId":"1"}"""),
    ];

    private readonly StrongBox<int> amount;

    public PriceTests() : this(new(500_000)) { }

    private PriceTests(StrongBox<int> amount) : base(settings => settings with
    {
        HasCheats = true,
        HasTestAccounts = true,
        NewPlayer = account => Furnish(account, amount.Value)
    }) => this.amount = amount;

    [Fact]
    public void Nobody_gets_what_he_cannot_pay()
    {
        foreach (var (action, arguments) in Before) Do(action, arguments);
        None("These take nothing", taking => !Changes(taking));

        amount.Value = 0;
        Client.Post("/fakeAuth", "?platformUserId=poor", "");
        Client.LogIn("poor");
        foreach (var (action, arguments) in Before) Do(action, arguments);
        None("These are done for nothing", Changes);

        static void None(string words, Func<(string Action, string Arguments), bool> wrong)
        {
            var found = Taking.Where(wrong).ToArray();
            Assert.True(found.Length == 0, $"{words}: {string.Join(", ", found)}");
        }
    }

    private static void Furnish(JsonObject account, int amount)
    {
        PlayedGame.LeaveOutLessons(account);
        account["creatures"] = new JsonArray([.. Enumerable.Range(0, 20).Select(static _ => new JsonObject
        {
            ["sku"] = Nimbling, ["rank"] = 2, ["level"] = 15, ["xp"] = 0
        })]);
        account["pve"]!["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels()]);
        account["avatar"] = new JsonObject { ["magicHouse"] = "magic_house_0000", ["progressionNodes"] = new JsonArray("node_anima_1_1_a") };
        var profile = account["profile"]!.AsObject();
        foreach (var good in Goods) profile[good] = amount;
        profile["expeditionXP"] = 100_000;
        profile["heroic"]!["heroicATK"] = amount;
        // Everything else that belongs to a price.
        profile["keys"] = new JsonObject { ["smallKey"] = amount };
        profile["potions"] = new JsonObject { ["potion_small"] = amount };
        profile["jokerParts"] = new JsonObject { ["joker_01"] = amount };
        profile["exclusiveStoneParts"] = new JsonObject { ["exclusive_stone_month"] = amount };
        profile["evolveItems"] = new JsonObject(EvolveItems.Select(sku => KeyValuePair.Create<string, JsonNode?>(sku, amount)));
    }

    private static IEnumerable<string> EvolveItems =>
        System.Xml.Linq.XDocument.Load(Path.Combine(PlayedGame.Assets.Root, "Content", "evolveItemsDefinitions.xml")).Root!.Elements()
            .Select(static row => row.Attribute("sku")!.Value);

    private bool Changes((string Action, string Arguments) taking)
    {
        var before = Stored();
        Do(taking.Action, taking.Arguments);
        return Stored() != before;
    }

    private JsonNode? Do(string action, string arguments) => Client.Do(action, JsonNode.Parse(arguments)!.AsObject());

    /// <summary>All that the server has of this player.</summary>
    private string Stored()
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(Folder, "player.db")};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "SELECT group_concat(kind || id || json, char(10) ORDER BY kind, id) FROM document WHERE uid = $uid";
        command.Parameters.AddWithValue("$uid", Client.Identity.Uid);
        return (string)command.ExecuteScalar()!;
    }
}
