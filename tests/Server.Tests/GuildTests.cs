using Stonewake.Rules.Guilds;
using Stonewake.Rules.Missions;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Tests;

/// <summary>A guild and its people, day after day.</summary>
public sealed class GuildTests : IDisposable
{
    private const long Uid = 1001;

    private static readonly ServerContent Content = new(PlayedGame.Assets.Root, static message => Assert.Fail(message));

    private readonly MovedClock clock = new();
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-guild");
    private readonly Database database;
    private readonly ServerSettings settings;
    private ServerPlayer player;

    public GuildTests()
    {
        database = DatabaseFile.Open(Path.Combine(folder.FullName, "player"), clock.Now.UtcDateTime, static _ => { }).Database;
        settings = new ServerSettings { DataFile = "", AssetFolder = PlayedGame.Assets.Root, Secret = "", Clock = clock, HasRichPlayers = true };
        database.Execute("INSERT INTO account (uid, platform, created, new) VALUES ($0, '', $1, 1)", Uid, settings.Now);
        player = new Town(database, Content, settings).First;
        player.Begin();
    }

    public void Dispose()
    {
        Content.Customise([]);
        database.Dispose();
        folder.Delete(recursive: true);
    }

    private Hall Own => player.Halls.Own!;

    [Theory]
    [InlineData(7, 5)]
    [InlineData(60, 12)]
    [InlineData(182, 20)]
    public void A_guild_grows_whether_somebody_looks_or_not(int days, int level)
    {
        Found();
        clock.Now += TimeSpan.FromDays(days);
        Assert.InRange(Own.Level, level - 1, level);
        Assert.InRange(Own.Members.Count, Math.Min(30, days / 2), 30);
    }

    /// <summary>He was one of them before the task began.</summary>
    [Fact]
    public void A_task_that_asks_for_a_guild_is_paid_after_leaving_it()
    {
        Found();
        var tasks = player.State("bubbles");
        tasks["completedTasks"] = new JsonObject { ["bubble_chapter_04"] = new JsonArray("bubble_task_04_02") };
        player.Halls.Leave(Own);
        Missions.ClaimTask(player, new() { ["task"] = "bubble_task_04_03" });
        Assert.Contains("bubble_task_04_03", tasks.Members("completedTasks").Items("bubble_chapter_04")!.Select(static task => task.AsText()));
    }

    /// <summary>Guilds once kept their news themselves.</summary>
    [Fact]
    public void Old_news_is_still_read_and_of_each_command_only_the_newest()
    {
        Found();
        Own.Json["news"] = new JsonArray(new JsonObject { ["at"] = player.Now - 1000, ["by"] = 0, ["text"] = "GUILD_MESSAGE_5|*|*|Salt%7CPepper" });
        clock.Now += TimeSpan.FromDays(3);
        var rooms = new ChatRooms(player);
        var room = rooms.SessionOf("GuildActivity");
        rooms.LiveUntilNow(room);
        var lines = rooms.Lines(room).Select(static line => line.Text("text")).ToArray();
        Assert.Equal(GuildMessages.Write(GuildMessages.USER_JOINS, "Salt|Pepper"), lines[0]);
        Assert.Contains(lines, static line => line.StartsWith(GuildMessages.Write(GuildMessages.USER_CONTRIBUTES), StringComparison.Ordinal));
        Assert.Single(lines, GuildMessages.Write(GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_XP_UPDATED));
    }

    [Fact]
    public void Who_has_the_catalogue_hears_only_what_has_changed()
    {
        var all = Deltas([], 0);
        Assert.Equal((Content.Quests.Count, 0, 0), Counts(all));
        var codes = Content.Quests.Select(static quest => quest.Code).ToArray();
        Assert.Equal((0, 0, 0), Counts(Deltas(codes, all.Long("timestamp"))));
        Assert.Equal((1, codes.Length - 1, 1), Counts(Deltas([.. codes.Skip(1), 999], 1)));

        JsonNode Deltas(int[] known, long timestamp) => JsonNode.Parse(GuildQuests.Catalogue(player,
            new() { ["ids"] = new JsonArray([.. known.Select(static code => JsonValue.Create(code))]), ["timestamp"] = timestamp }).Body)!;
        static (int, int, int) Counts(JsonNode deltas) => (deltas.Items("add")!.Count, deltas.Items("update")!.Count, deltas.Items("remove")!.Count);
    }

    [Fact]
    public void A_quest_is_paid_for_together_done_together_and_paid_once()
    {
        Found();
        var before = player.Purse.Count("sc");
        var quest = GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Text("questId");
        var definition = Content.Quest(101)!;
        Assert.Equal(409, GuildQuests.Choose(player, new() { ["questDefinitionId"] = 102 }).Int("errorCode"));
        Assert.Equal(412, GuildQuests.Choose(player, new() { ["questDefinitionId"] = 201 }).Int("errorCode"));
        Assert.Equal(before - definition.PurchasePrice.Amount, player.Purse.Count("sc"));

        // The others have put in half of it by then, and nobody pays for more than is wanted.
        clock.Now += TimeSpan.FromHours(6);
        var given = GuildQuests.Contribute(player, new() { ["questId"] = quest, ["amount"] = 3000, ["currency"] = "sc" });
        Assert.Equal(("STARTED", 1500), (given.Text("currentStatus"), given.Int("contribution")));
        Assert.Equal(before - definition.PurchasePrice.Amount - 1500, player.Purse.Count("sc"));

        Assert.Equal("", Opened(Claim));
        player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("fight", new("dungeon", "region_0000", "difficulty_level_0000")));
        for (var battle = 0; battle < 60; battle++)
            player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("win", new("dungeon", "region_0000", "difficulty_level_0000")));
        Assert.Equal(definition.Objectives[0].Steps[0].Rewards, Opened(Claim));
        Assert.Equal("", Opened(Claim));

        clock.Now += TimeSpan.FromDays(1);
        Assert.Contains("guildCoin", Opened(() => GuildQuests.ClaimPlaces(player, new() { ["questIds"] = new JsonArray(quest) })));
        Assert.Equal("", Opened(() => GuildQuests.ClaimPlaces(player, new() { ["questIds"] = new JsonArray(quest) })));

        // Two steps were never fetched: the player hears of them.
        Assert.DoesNotContain(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "qst");
        clock.Now += TimeSpan.FromDays(7);
        Assert.True(Claim().Has("errorCode"));
        Assert.Contains(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "qst");

        JsonObject Claim() => GuildQuests.Claim(player, new() { ["questId"] = quest, ["missionId"] = "0", ["amount"] = 15 });

        // What the game is to grant.
        string Opened(Func<JsonObject> claim)
        {
            var open = player.Documents.All("claim").Count();
            var isRefused = claim().Has("errorCode");
            Assert.Equal(isRefused, open == player.Documents.All("claim").Count());
            return isRefused ? "" : player.Documents.All("claim").Last().Value.Text("formula");
        }
    }

    /// <summary>Whatever somebody has done, his place is paid, and as its row says.</summary>
    [Fact]
    public void A_small_helper_may_win_a_creature()
    {
        const string Places = "guildsRaidLeaderboardTopPercentageDefinitions.xml";
        var assets = folder.CreateSubdirectory("assets");
        foreach (var part in new DirectoryInfo(PlayedGame.Assets.Root).GetDirectories())
            if (part.Name != "Content") Directory.CreateSymbolicLink(Path.Combine(assets.FullName, part.Name), part.FullName);
        var rows = assets.CreateSubdirectory("Content");
        foreach (var file in new DirectoryInfo(Path.Combine(PlayedGame.Assets.Root, "Content")).GetFiles())
            if (file.Name != Places) File.CreateSymbolicLink(Path.Combine(rows.FullName, file.Name), file.FullName);
            else
                File.WriteAllText(Path.Combine(rows.FullName, file.Name),
                    System.Text.RegularExpressions.Regex.Replace(File.ReadAllText(file.FullName), "rewards=\"[^\"]*\"", "rewards=\"creature:creature_0001;guildCoin:20\""));
        player = new Town(database, new ServerContent(assets.FullName, static message => Assert.Fail(message)), settings).First;
        player.Begin();
        Found();
        var raid = BeginRaid();
        GuildRaids.BeginBattle(player, raid);
        GuildRaids.Report(player, Hit(raid, 1));
        GuildRaids.EndBattle(player, []);
        // The last tenth of it is the others' work.
        Own.Group("raid")["damage"] = player.Content.Table<RaidRegion>()[0].Life / 2;
        Own.Group("raid")["score"] = 1;
        clock.Now += TimeSpan.FromDays(2.9);
        var offer = GuildRaids.Gather(player, []);
        Assert.Equal(["creature", "guildCoin"], offer.Items("rewards")!.Select(static good => good.Text("type")));
        Assert.Equal(offer.ToJsonString(), GuildRaids.Gather(player, []).ToJsonString());
    }

    /// <summary>Its companions may still stand when the beast of a guild of one falls.</summary>
    [Fact]
    public void A_battle_goes_on_after_the_last_blow()
    {
        Found();
        foreach (var uid in Own.Members.Select(static member => member.Key).Where(static uid => Hall.Number(uid) != Uid).ToArray()) Own.Members.Remove(uid);
        Own.Json["visible"] = false;
        var raid = BeginRaid();
        clock.Now += TimeSpan.FromDays(1);
        GuildRaids.BeginBattle(player, raid);
        var fallen = player.Now;
        for (var minutes = 0; minutes <= 4; minutes += 2)
        {
            Assert.Equal(fallen, GuildRaids.Report(player, Hit(raid, 10_000_000)).Long("finishedAt"));
            clock.Now += TimeSpan.FromMinutes(2);
        }
        Assert.Equal(410, GuildRaids.Report(player, Hit(raid, 1)).Int("errorCode"));
        Assert.Equal(player.Now - fallen, GuildRaids.Status(player, []).Members("raid").Long("timeSinceFinish"));
    }

    /// <summary>Before, everything that happened was written down, and each step that was paid.</summary>
    [Fact]
    public void A_quest_that_began_in_an_older_version_goes_on()
    {
        Found();
        var quest = GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Text("questId");
        GuildQuests.Contribute(player, new() { ["questId"] = quest, ["amount"] = 3000, ["currency"] = "sc" });
        var document = Own.Quests.Find(quest)!;
        document.Remove("counts");
        document["progress"] = JsonNode.Parse("""{"BY_DUNGEON":{"pve":{"dungeon":{"region_0000":{"difficulty_level_0000":{"win":36}}}}},"useItem":{"lottery":{"free":4}}}""");
        document["granted"] = new JsonArray("0_1");
        var progress = GuildQuests.Progress(player, new() { ["questId"] = quest });
        Assert.Equal("""{"0":36,"1":0,"2":4}""", progress["missionProgress"]!.ToJsonString());
        Assert.Equal("""{"0":35}""", progress["rewardedProgress"]!.ToJsonString());
        // The first step had been left out.
        Assert.Contains(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "qst" && letter.Value.Int("qty") == 4);
        player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("win", new("dungeon", "region_0000", "difficulty_level_0000")));
        Assert.Equal(37, GuildQuests.Progress(player, new() { ["questId"] = quest }).Members("missionProgress").Int("0"));
    }

    [Fact]
    public void Who_calls_a_quest_off_gets_back_what_he_had_put_in()
    {
        Found();
        var quest = GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Text("questId");
        GuildQuests.Contribute(player, new() { ["questId"] = quest, ["amount"] = 700, ["currency"] = "sc" });
        Assert.False(GuildQuests.Cancel(player, new() { ["questId"] = quest }).Has("errorCode"));
        Assert.Equal(410, GuildQuests.Cancel(player, new() { ["questId"] = quest }).Int("errorCode"));
        Assert.Contains(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "qst" && letter.Value.Int("qty") == 700);
        Assert.False(GuildQuests.Choose(player, new() { ["questDefinitionId"] = 102 }).Has("errorCode"));
    }

    /// <summary>What lies in a collection, steps that were reached, and the prizes for places in a quest and in a raid.</summary>
    [Fact]
    public void Who_leaves_gets_what_is_his_by_letter_and_once()
    {
        Found();
        var done = GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Text("questId");
        clock.Now += TimeSpan.FromDays(1);
        for (var battle = 0; battle < 60; battle++)
            player.Counting.Add(MissionCounters.incByDungeon_PVE_WinFight("win", new("dungeon", "region_0000", "difficulty_level_0000")));
        var raid = BeginRaid();
        GuildRaids.BeginBattle(player, raid);
        GuildRaids.Report(player, Hit(raid, 4000));
        GuildRaids.EndBattle(player, []);
        clock.Now += TimeSpan.FromDays(3);
        Assert.True(Own.Quests.Find(done).Has("finishedAt"));
        var open = GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Text("questId");
        GuildQuests.Contribute(player, new() { ["questId"] = open, ["amount"] = 1000, ["currency"] = "sc" });
        Assert.Empty(Letters("qst"));

        var guild = Own.Id;
        Guilds.SwitchLeader(player,
            new() { ["userId"] = Own.Members.Select(static member => member.Key).First(static uid => uid != Rules.Values.Writing.Text(Uid)) });
        Guilds.Leave(player, []);
        Assert.Contains(Letters("qst"), static letter => letter is { Good: "sc", Amount: 1000 });
        Assert.Contains(Letters("qst"), static letter => letter.Good == "guildCoin");
        Assert.Contains(Letters("rds"), static letter => letter.Good == "guildCoin");

        var all = player.Documents.All("letter").Count();
        Guilds.Join(player, new() { ["guildId"] = guild });
        Guilds.Leave(player, []);
        clock.Now += TimeSpan.FromDays(9);
        Guilds.Join(player, new() { ["guildId"] = guild });
        Assert.Equal(all, player.Documents.All("letter").Count());

        (string Good, int Amount)[] Letters(string source) => [.. player.Documents.All("letter")
            .Where(letter => letter.Value.Text("src") == source)
            .Select(static letter => (letter.Value.Text("type"), letter.Value.Int("qty")))];
    }

    /// <summary>Otherwise whoever hands his guild over and leaves would be paid for quests that nobody has seen.</summary>
    [Fact]
    public void A_new_leader_chooses_quests_from_now_on()
    {
        Found();
        clock.Now += TimeSpan.FromDays(12);
        Guilds.SwitchLeader(player,
            new() { ["userId"] = Own.Members.Select(static member => member.Key).First(static uid => uid != Rules.Values.Writing.Text(Uid)) });
        Assert.Empty(Own.Quests.Describe().Items("quests")!);
        clock.Now += TimeSpan.FromDays(1);
        Assert.NotEmpty(Own.Quests.Describe().Items("quests")!);
    }

    /// <summary>Whoever goes from guild to guild gets no more than somebody who stays.</summary>
    [Fact]
    public void Steps_that_were_reached_without_him_pay_a_newcomer_nothing()
    {
        var halls = player.Halls.All.Where(static hall => hall is { IsPublic: true, IsFull: false }).Select(static hall => hall.Id).ToArray();
        foreach (var hall in halls)
        {
            Guilds.Join(player, new() { ["guildId"] = hall });
            clock.Now += TimeSpan.FromDays(1);
            Guilds.Leave(player, []);
        }
        var letters = player.Documents.All("letter").Count();
        foreach (var hall in halls)
        {
            Guilds.Join(player, new() { ["guildId"] = hall });
            foreach (var quest in GuildQuests.State(player, []).Items("quests")!)
                foreach (var goal in Content.Quest(quest.Int("questDefinitionId"))!.Objectives)
                    foreach (var step in goal.Steps)
                        Assert.True(GuildQuests.Claim(player, new() { ["questId"] = quest.Text("questId"), ["missionId"] = goal.Id, ["amount"] = step.Amount })
                            .Has("errorCode"));
            Guilds.Leave(player, []);
        }
        Assert.Equal(letters, player.Documents.All("letter").Count());
    }

    [Fact]
    public void A_raid_is_paid_for_fought_and_rewarded_once()
    {
        Found();
        Assert.Equal(412, GuildRaids.Begin(player, new() { ["raidSku"] = "raid_region_0001" }).Int("errorCode"));
        Own.AddOrders(50);
        JsonObject raid = new() { ["raidId"] = GuildRaids.Begin(player, new() { ["raidSku"] = "raid_region_0001" }).Text("raidId") };
        Assert.Equal(409, GuildRaids.Begin(player, new() { ["raidSku"] = "raid_region_0001" }).Int("errorCode"));
        Assert.Equal(30, Own.Json.Long("orders"));

        clock.Now += TimeSpan.FromHours(1);
        var before = Own.Raid.Damage;
        Assert.InRange(before, 1, 10_000);
        Assert.False(GuildRaids.BeginBattle(player, raid).Has("errorCode"));
        for (var reports = 1; reports <= 2; reports++)
            Assert.Equal(before + reports * 2000, GuildRaids.Report(player, Hit(raid, 2000)).Long("totalDamageDealt"));
        GuildRaids.EndBattle(player, []);
        Assert.True(Claims.IsOpen(player, "raid/battle/end"));
        // One gets home with its wounds, the other nods off, and the next day both are rested.
        Assert.Equal(0, BeginWith(7, 8).Int("errorCode"));
        for (var i = 0; i < 2; i++) Assert.Equal(0, Escape().Int("errorCode"));
        GuildRaids.EndBattle(player, []);
        var creatures = GuildRaids.Status(player, []).Members("creatures");
        Assert.Equal((42, 3, 0), (creatures.At("7").Int("hp"), creatures.At("7").Items("cooldowns")![1].AsInt(), creatures.At("8").Int("hp", -1)));
        Assert.Equal(405, Escape().Int("errorCode"));
        Assert.Equal((417, 0), (BeginWith(8).Int("errorCode"), BeginWith(7).Int("errorCode")));
        for (var tries = 3; tries < 5; tries++) Assert.False(GuildRaids.BeginBattle(player, raid).Has("errorCode"));
        Assert.Equal(429, GuildRaids.BeginBattle(player, raid).Int("errorCode"));
        Assert.Empty(GuildRaids.Gather(player, []));

        clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, BeginWith(8).Int("errorCode"));
        var life = Content.Table<RaidRegion>()[0].Life;
        var last = GuildRaids.Report(player, Hit(raid, 10 * life));
        Assert.Equal((life, player.Now), (last.Long("totalDamageDealt"), last.Long("finishedAt")));
        GuildRaids.EndBattle(player, []);
        Assert.Equal(410, GuildRaids.BeginBattle(player, raid).Int("errorCode"));
        var progress = GuildRaids.Progress(player, raid);
        Assert.Equal((life, Rules.Values.Writing.Text(Uid)), (progress.Members("raid").Long("totalDamageDealt"), progress.Items("leaderboard")![0].Text("uid")));
        Assert.Contains(GuildRaids.Gather(player, []).Items("rewards")!, static good => good.Text("type") == "hc");
        Assert.False(GuildRaids.Status(player, []).Flag("rewarded"));
        Assert.Equal((0, 405), (Collect().Int("errorCode"), Collect().Int("errorCode")));
        Assert.True(GuildRaids.Status(player, []).Flag("rewarded") && Claims.IsOpen(player, "raid/reward/gather"));

        JsonObject Collect() => GuildRaids.Gather(player, new() { ["collect"] = true });
        JsonObject BeginWith(params int[] team) => GuildRaids.BeginBattle(player, new()
        {
            ["raidId"] = raid.Text("raidId"), ["attackingCreatures"] = new JsonArray([.. team.Select(static id => JsonValue.Create(id))])
        });
        JsonObject Escape() => GuildRaids.Escape(player, new()
        {
            ["raidId"] = raid.Text("raidId"), ["creatureEscaped"] = "7", ["success"] = true, ["hp"] = 42, ["cooldowns"] = new JsonArray(0, 3)
        });
    }

    /// <summary>Content may say neither how strong the beast is nor how much time there is, and ask for more than orders.</summary>
    [Fact]
    public void A_raid_needs_only_a_price()
    {
        Found();
        Content.Customise([new()
        {
            ["raidsDungeonRegionsDefinitions"] = new JsonObject
            {
                ["raid_region_0001"] = new JsonObject { ["life"] = "", ["duration"] = "", ["attempts"] = "", ["roster"] = "", ["price"] = "sc:1000;battleCommand:20" },
            },
        }]);
        Own.AddOrders(20);
        player.Purse.Set("sc", 999);
        Assert.Equal((412, 20), (Begin().Int("errorCode"), Own.Json.Int("orders")));
        player.Purse.Set("sc", 1500);
        JsonObject raid = new() { ["raidId"] = Begin().Text("raidId") };
        Assert.Equal((500, 0), (player.Purse.Count("sc"), Own.Json.Int("orders")));
        clock.Now += TimeSpan.FromHours(1);
        Assert.False(GuildRaids.BeginBattle(player, raid).Has("errorCode"));
        var last = GuildRaids.Report(player, Hit(raid, 5000));
        Assert.Equal((5000, true), (last.Long("totalDamageDealt"), last.Has("finishedAt")));

        JsonObject Begin() => GuildRaids.Begin(player, new() { ["raidSku"] = "raid_region_0001", ["totalBossHP"] = 5000 });
    }

    /// <summary>Time has run out: the place is paid all the same, and the game tells how it has ended.</summary>
    [Fact]
    public void A_beast_that_stays_awake_pays_by_letter()
    {
        Found();
        var raid = BeginRaid();
        GuildRaids.BeginBattle(player, raid);
        GuildRaids.Report(player, Hit(raid, 100));
        GuildRaids.EndBattle(player, []);
        clock.Now += TimeSpan.FromDays(3.1);
        for (var looks = 0; looks < 2; looks++) Assert.False(GuildRaids.Status(player, []).Flag("rewarded"));
        Assert.Empty(GuildRaids.Gather(player, []));
        Assert.Single(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "rds");
    }

    /// <summary>Once one damage was counted for both, since the battle began.</summary>
    [Fact]
    public void A_raid_that_an_earlier_program_has_stored_goes_on_and_pays()
    {
        Found();
        var raid = BeginRaid();
        var stored = (JsonObject)JsonNode.Parse("""
            { "number": 1, "sku": "raid_region_0001", "damage": 24126, "battles": 1, "tries": 2, "day": 0, "rested": 0, "cooldowns": { "0": [0, 2, 0] },
              "creatures": { "56": { "hp": 12.5, "cooldowns": [] } }, "battle": { "day": 0, "team": [105], "reported": 500, "damage": 500 } }
            """)!;
        (stored["id"], stored["startedAt"]) = (raid.Text("raidId"), clock.Now.UtcTicks);
        Own.Json["raid"] = stored;
        Assert.Equal(24126 + 1000, GuildRaids.Report(player, Hit(raid, 1000)).Long("totalDamageDealt") - Content.Table<RaidRegion>()[0].Life / 50, 1.0);
        GuildRaids.EndBattle(player, []);
        Assert.Equal(25126, GuildRaids.Progress(player, raid).Items("leaderboard")!.First(static slot => slot.Long("uid") == Uid).Long("score"));
        clock.Now += TimeSpan.FromDays(3.1);
        GuildRaids.Status(player, []);
        Assert.Contains(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "rds");
    }

    private JsonObject BeginRaid()
    {
        Own.AddOrders(50);
        return new() { ["raidId"] = GuildRaids.Begin(player, new() { ["raidSku"] = "raid_region_0001" }).Text("raidId") };
    }

    private static JsonObject Hit(JsonObject raid, long damage) =>
        new() { ["raidId"] = raid.Text("raidId"), ["damageDealt"] = damage, ["effectiveDamageDealt"] = damage };

    [Fact]
    public void Cocoa_is_drunk_once()
    {
        Found();
        var held = player.Purse.Count("guildPotion", "guild_potion_1");
        Guilds.BringCocoa(player, new() { ["sku"] = "guild_potion_1", ["quantity"] = 2 });
        Assert.Equal((200, held - 2), (Own.XP, player.Purse.Count("guildPotion", "guild_potion_1")));
        Guilds.BringCocoa(player, new() { ["sku"] = "guild_potion_1", ["quantity"] = 1_000_000 });
        Assert.Equal(200, Own.XP);
    }

    /// <summary>Where others lead there is always something to do.</summary>
    [Fact]
    public void Townsfolk_choose_quests_of_their_own()
    {
        JoinOpenGuild();
        Assert.NotEmpty(GuildQuests.State(player, []).Items("quests")!);
        Assert.Equal(405, GuildQuests.Choose(player, new() { ["questDefinitionId"] = 101 }).Int("errorCode"));
        clock.Now += TimeSpan.FromDays(100);
        Assert.InRange(GuildQuests.State(player, []).Items("quests")!.Count, 1, 30);
    }

    /// <summary>What they do for somebody who stays: they ask him to help lead. Until then they spend the orders that he brings.</summary>
    [Fact]
    public void Townsfolk_begin_raids_with_the_orders_of_the_player_and_make_him_an_officer()
    {
        JoinOpenGuild();
        var first = Own.Raid.Id;
        clock.Now += TimeSpan.FromDays(3);
        Assert.Equal(first, Own.Raid.Id);
        Own.AddOrders(50);
        clock.Now += TimeSpan.FromMinutes(1);
        Assert.NotEqual(first, Own.Raid.Id);
        Assert.InRange(Own.Json.Long("orders"), 0, 49);

        Guilds.BringCocoa(player, new() { ["sku"] = "guild_potion_1", ["quantity"] = 1 });
        Assert.False(Own.IsLedBy(Uid));
        clock.Now += TimeSpan.FromDays(5);
        Assert.True(Own.IsLedBy(Uid));
    }

    /// <summary>Another one would keep them from every raid that the player can see.</summary>
    [Fact]
    public void Townsfolk_begin_only_raids_that_are_offered()
    {
        const string usual = "raid_region_0002";
        Content.Customise([new() { ["raidsDungeonRegionsDefinitions"] = new JsonObject { [usual] = new JsonObject { ["inGame"] = "false" } } }]);
        JoinOpenGuild();
        Assert.NotEqual(usual, GuildRaids.Status(player, []).Members("raid").Text("raidSku"));
    }

    /// <summary>The machine's date was wrong while the player played, and is put right.</summary>
    [Theory]
    [InlineData(31)]
    [InlineData(366)]
    public void A_guild_and_its_room_live_on_when_the_clock_is_set_back(int days)
    {
        JoinOpenGuild();
        var rooms = new ChatRooms(player);
        var room = rooms.SessionOf("Guild");
        clock.Now += TimeSpan.FromDays(days);
        Look();
        clock.Now -= TimeSpan.FromDays(days);
        Look();
        var (xp, lines) = (Own.XP, rooms.Lines(room).Max(static line => line.Int("id")));
        clock.Now += TimeSpan.FromDays(1);
        Look();
        Assert.True(Own.XP > xp);
        Assert.True(rooms.Lines(room).Max(static line => line.Int("id")) > lines);

        void Look()
        {
            Assert.InRange(Own.Raid.Damage, 0, long.MaxValue);
            rooms.LiveUntilNow(room);
            Assert.All(rooms.Lines(room), line => Assert.InRange(line.Long("at"), 0, player.Now + 60_000));
        }
    }

    [Fact]
    public void A_new_guild_is_silent_until_there_are_people()
    {
        Found();
        var rooms = new ChatRooms(player);
        var room = rooms.SessionOf("Guild");
        var founded = player.Now;
        rooms.LiveUntilNow(room);
        Assert.Empty(rooms.Lines(room));
        clock.Now += TimeSpan.FromDays(10);
        rooms.LiveUntilNow(room);
        Assert.NotEmpty(rooms.Lines(room));
        Assert.All(rooms.Lines(room), line => Assert.True(line.Long("at") > founded && Own.Members.ContainsKey(Rules.Values.Writing.Text(line.Long("from")))));
        // Whoever has just spoken is there.
        Assert.Contains(rooms.PeopleIn(room), person => person.Uid == rooms.Lines(room).Last().Long("from"));
    }

    [Fact]
    public void Nobody_answers_with_what_somebody_has_just_said()
    {
        JoinOpenGuild();
        var rooms = new ChatRooms(player);
        var room = rooms.SessionOf("Guild");
        for (var i = 0; i < 12; i++)
        {
            rooms.Say(room, "Somebody", i % 2 == 0 ? "What a nice evening" : "It smells of soup here");
            clock.Now += TimeSpan.FromSeconds(40);
        }
        rooms.LiveUntilNow(room);
        var answers = rooms.Lines(room).Where(static line => line.Long("from") != Uid).Select(static line => line.Text("text")).ToArray();
        Assert.NotEmpty(answers);
        Assert.Equal(answers.Distinct(), answers);
        Assert.DoesNotContain(answers, answer => player.Speech.Lines.Items("shrugs")!.Any(shrug => shrug.AsText() == answer));
    }

    /// <summary>Whoever closes the game in the middle of a raid battle finds its team asleep, and its prize among the letters.</summary>
    [Fact]
    public void A_raid_battle_that_was_cut_off_is_settled_when_the_game_begins_anew()
    {
        JoinOpenGuild();
        JsonObject battle = new()
        {
            ["raidId"] = Own.Raid.Id, ["attackingCreatures"] = new JsonArray(7, 8), ["damageDealt"] = 4000, ["effectiveDamageDealt"] = 4000,
        };
        Assert.False(GuildRaids.BeginBattle(player, battle).Has("errorCode"));
        GuildRaids.Report(player, battle);
        WholeState.Universe(player, []);
        Assert.Equal(0, GuildRaids.Status(player, []).Members("creatures").At("7").Int("hp", -1));
        Assert.Contains(player.Documents.All("letter"), static letter => letter.Value.Text("src") == "rds");
    }

    /// <summary>Those who have come that far, and only after they have asked.</summary>
    [Fact]
    public void A_guild_asks_for_a_league_and_compares_its_times()
    {
        JsonObject board = new() { ["level"] = "sd_level_0016", ["guild"] = true };
        Assert.Equal(405, Boards.Level(player, board).Int("errorCode"));
        Found();
        Own.Json.Members("gameData")!["minLeague"] = 2;
        var rivals = new Rivals(player);
        for (var day = 0; day < 5; day++)
            Assert.InRange(rivals.Leagues[rivals.LeagueOf(Rivals.SkillOf(Own.FindNewcomer(clock.Now.UtcDateTime)!, clock.Now.UtcDateTime))].Group, 2, 99);
        Assert.Equal(200,
            Guilds.SwitchLeader(player,
                new() { ["userId"] = Own.Members.Select(static member => member.Key).First(static uid => uid != Rules.Values.Writing.Text(Uid)) }).Int("code"));
        JsonObject guild = new() { ["guildId"] = Own.Id };
        Guilds.Leave(player, []);
        Assert.Equal(406, Guilds.Join(player, guild).Status);
        player.State("pvp")["league"] = "pvp_league_0004";
        Assert.Equal(200, Guilds.Join(player, guild).Status);

        clock.Now += TimeSpan.FromDays(60);
        Boards.Note(player, player.Content.Table<Rules.Campaign.SpecialLevel>()["sd_level_0016"]!.DifficultyLevel, 5_000);
        var rows = Boards.Level(player, board).Items("topScores")!;
        Assert.Equal(Uid, rows[0].Long("uid"));
        Assert.InRange(rows.Count, 2, Own.Members.Count);
        Assert.All(rows, row => Assert.NotNull(Own.MemberOf(row.Long("uid"))));
    }

    /// <summary>Townsfolk are kind to everybody; a player reads the letter.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_leads_answers_letters_of_other_players(bool accepts)
    {
        Found();
        Own.Json["public"] = false;
        var other = SecondPlayer();
        Assert.Equal(200, Guilds.Send(other, new() { ["guildId"] = Own.Id }).Status);
        clock.Now += TimeSpan.FromHours(1);
        Assert.Null(other.Halls.Own);
        Assert.Contains($"\"userId\":\"{other.Uid}\"", Guilds.Incoming(player, []).Body);
        JsonObject letter = new() { ["uIdReq"] = $"{other.Uid}" };
        Assert.Equal(200, (accepts ? Guilds.Accept(player, letter) : Guilds.Reject(player, letter)).Status);
        Assert.Equal((accepts, accepts), (other.Halls.Own?.Id == Own.Id, Own.MemberOf(other.Uid) is not null));
        Assert.Contains(accepts ? "ACCEPTED" : "REJECTED", Guilds.Outgoing(other, []).Body);
    }

    /// <summary>He has never been there then, and no guild is without a leader.</summary>
    [Fact]
    public void Who_begins_anew_belongs_to_no_guild()
    {
        Found();
        var other = SecondPlayer();
        Assert.Equal(200, Guilds.Join(other, new() { ["guildId"] = Own.Id }).Status);
        Assert.Equal(200, Guilds.SwitchLeader(player, new() { ["userId"] = $"{other.Uid}" }).Int("code"));
        other.BeginAgain();
        Assert.Null(other.Halls.Own);
        Assert.Null(Own.MemberOf(other.Uid));
        Assert.NotNull(Own.MemberOf(Own.LeaderId));

        Assert.Equal(200, Guilds.Join(other, new() { ["guildId"] = Own.Id }).Status);
        player.BeginAgain();
        Assert.Null(other.Halls.Own);
        Assert.Equal("", other.State("player").Text("guildId"));
    }

    private ServerPlayer SecondPlayer()
    {
        database.Execute("INSERT INTO account (uid, platform, created, new) VALUES ($0, 'other', $1, 1)", Uid + 1, settings.Now);
        var other = player.Town.Find(Uid + 1)!;
        other.Begin();
        return other;
    }

    private void JoinOpenGuild() => Assert.Equal(200,
        Guilds.Join(player, new() { ["guildId"] = player.Halls.All.First(static hall => hall is { IsPublic: true, IsFull: false }).Id }).Status);

    [Fact]
    public void Nobody_in_the_guild_answers_himself()
    {
        Found();
        var rooms = new ChatRooms(player);
        var session = rooms.SessionOf("Guild");
        for (var hour = 0; hour < 20; hour++)
        {
            clock.Now += TimeSpan.FromHours(1);
            rooms.LiveUntilNow(session);
        }
        var lines = rooms.Lines(session).ToArray();
        Assert.NotEmpty(lines);
        // An answer comes some seconds later.
        Assert.All(lines.Zip(lines.Skip(1)).Where(static pair => pair.Second.Long("at") - pair.First.Long("at") < 10_000),
            static pair => Assert.NotEqual(pair.First.Long("from"), pair.Second.Long("from")));
    }

    private void Found() => Assert.Equal(201, Guilds.Create(player, new()
    {
        ["name"] = "Patient Kettles", ["desc"] = "We wait.", ["public"] = true, ["visible"] = true, ["chatWelcomeMessage"] = "",
        ["gameData"] = new JsonObject
        {
            ["minLevel"] = 1, ["emblemShape"] = First<Rules.Guilds.TGuildEmblemShape>(),
            ["emblemPattern"] = First<Rules.Guilds.TGuildEmblemPattern>(), ["emblemLogo"] = First<Rules.Guilds.TGuildEmblemLogo>(),
            ["emblemBackgroundColor"] = First<Rules.Guilds.TGuildEmblemBackgroundColor>(),
            ["emblemPatternColor"] = First<Rules.Guilds.TGuildEmblemPatternColor>(), ["emblemLogoColor"] = First<Rules.Guilds.TGuildEmblemLogoColor>(),
        },
    }).Status);

    private static string First<T>() where T : class, Rules.Guilds.IEmblemPart => Content.Table<T>()[0].Sku;
}
