using Stonewake.Rules.Definitions;
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Tests.Missions;

/// <summary>Whatever a mission can ask for has its text, and each of these texts belongs to something that can be asked for.</summary>
[Trait("Checks", "Content")]
public sealed class MissionTextTests
{
    private const string Kettle = "special_dungeon_region_0001", Anywhere = "category=pve region=* location=|dungeon|specialDungeon",
        Somewhere = $"category=pve region=region_0000|region_0001|region_0002|region_0003|region_0004|{Kettle}|region_0000;region_0001",
        Glyph = "category=rune_type_0001 rarity=|rune_rarity_0001",
        Dropped = "category=|rune_type_0001 rarity=|rune_rarity_0001 class=|rune_shape_0001 subStat=|attack%",
        Whom = "class=|attacker house=|magic_house_0000";

    /// <summary>In the campaign and outside: a whole region, single levels, and the last one, behind which there are no higher ones.</summary>
    private static readonly string[] Places =
    [
        "region=region_0000 dungeon=*|difficulty_level_0001|difficulty_level_0001;difficulty_level_0004 higherDifficulty=|true",
        "region=region_0004 dungeon=difficulty_level_1223 higherDifficulty=true",
        $"region={Kettle} dungeon=*|sd_difficulty_0000 higherDifficulty=|true",
        $"region={Kettle} dungeon=sd_difficulty_0007 higherDifficulty=true",
    ];

    private static readonly string[] Prefixes = ["TID_MISSION_", "TID_HAVE_CREATURES_"],
        Others = ["TID_MISSION_BTN_TITLE", "TID_MISSION_COMPLETED", "TID_MISSION_STEPS", "TID_MISSION_CREATURE", "TID_MISSION_CREATURES"];

    /// <summary>Kinds of goals with the values that change their texts.</summary>
    private static readonly string[] Kinds =
    [
        "rename", "selectHouse", "joinGuild", "dailyConnection", "dailyConnectionInEvent", "completeAllDaily", "completeAllInEvent", "completeAllDailyXTimes",
        "reachLevel category=avatar|rune|toe level=3", "upgrade category=rune|spell|allSpells",
        "win category=pvp", $"win {Anywhere}", $"win {Somewhere}", .. At("win category=pve"),
        "fight category=pvp", $"fight {Anywhere}", $"fight {Somewhere}", .. At("fight category=pve"),
        "winWithXCreatures numCreatures=1|2 category=pvp", $"winWithXCreatures numCreatures=1|2 {Anywhere}", $"winWithXCreatures numCreatures=1|2 {Somewhere}",
        "winStreak category=pvp", $"winStreak {Anywhere}", $"winStreak {Somewhere}",
        "killCreature category=pvp", $"killCreature creatureType=|beast {Anywhere}", $"killCreature {Somewhere}",
        "killCreatureDungeon region=*", .. At("killCreatureDungeon"),
        "reachDungeon location=dungeon region=region_0000 level=2", $"reachDungeon location=specialDungeon region={Kettle} level=2",
        "completeRegion region=region_0000 difficulty=easy|medium|hard",

        "summonCreature category=|fire level=|3", "summonCreatureBySku category=*|smallStone item=*|creature_0001",
        "obtainCreature category=|fire", .. At("obtainCreatureDungeon item=creature_0001"),
        $"evolveCreature category=|fire {Whom}", $"upgradeCreatureSpell element=|fire {Whom}",
        "rankUpCreature category=|fire level=*|3", "rankUpCreatureDistinctElement level=3", "reachCreatureLevel level=10 rank=|3",
        "useItemInSameCreature class=|big",

        $"equipRune {Glyph} subStat=|attack% element=|fire class=|attacker",
        "obtainRune category=|rune_type_0001 class=|rune_rarity_0001", "get category=rune item=*|rune_01_1_1",
        $"obtainRuneDungeon {Glyph} class=|rune_shape_0001 subStat=|attack% region=*", "obtainRuneDungeon subStat=attack% region=*",
        .. At($"obtainRuneDungeon {Dropped}"),
        "upgradeRune level=|3", $"upgradeRune {Glyph} level=|3", "completeRuneSet category=|rune_type_0001 class=|attacker", "sellGlyph", $"sellGlyph {Glyph}",
        "creaturesGlyphs numGlyphs=3 category=|rune_type_0001 rarity=|rune_rarity_0001 class=|hex|oneOfEach item=|attacker subStat=|attack% level=|3",

        "obtainCurrency category=sc", .. At("obtainCurrencyDungeon category=sc"),
        "spendCurrency category=instantTicket|reputationPoint|smallKey|mediumKey|bigKey|darkKey|hc|sc",
        "spendCurrencyDungeon class=pvpEnergy category=pvp", $"spendCurrencyDungeon class=energy {Anywhere}",
        .. At("spendCurrencyDungeon class=energy category=pve"),
        "purchaseShop item=*|shop_free_daily", "purchaseMagicalShopCounter", "purchaseMagicalShop item=*|smallPotion",
        "useItem category=lottery class=|free|paid", "useItem category=potion class=|big|medium|small",
        "useGatcha category=*|chest|stone", "useGatcha category=chest item=chest_small",
    ];

    /// <summary>The words for all that can be asked for.</summary>
    internal static IEnumerable<string> Types => Kinds.Select(static kind => kind.Split(' ')[0]);

    /// <summary>Ids end with what a goal says beside its kind, so no search finds all of them in the code.</summary>
    [Fact]
    public void Every_goal_has_its_text_and_every_text_its_goal()
    {
        _ = new TestGame();
        var content = DefinitionsManager.SharedInstance;
        var texts = TranslationFile.Read(ContentTexts.Instance.ProcessContentDeltasForFile("Languages/english")!);
        // An id without a text shows as itself.
        ContentTexts.Instance.Use(new Dictionary<string, string> { ["Languages/english"] = "" });
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);

        var goals = Kinds.SelectMany(Goals).ToLookup(static goal => MissionTexts.Of(goal, goal.Amount));
        Assert.All(goals.SelectMany(static text => text), goal => Assert.NotNull(MissionCount.Of(goal, content)));
        string[] faults =
        [
            .. goals.Where(text => !texts.ContainsKey(text.Key)).Select(static text => $"There is no text \"{text.Key}\" for {text.First()}"),
            .. texts.Keys.Where(id => Prefixes.Any(id.StartsWith) && !goals.Contains(id)).Except(Others).Select(static id => $"No goal asks for {id}."),
        ];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    /// <summary>A misspelt goal would only be missing in the game.</summary>
    [Fact]
    public void Whatever_content_asks_for_can_be_counted_and_said()
    {
        _ = new TestGame();
        var content = DefinitionsManager.SharedInstance;
        (string From, MissionGoal Goal)[] asked =
        [
            .. new IEnumerable<Mission>[] { content.Table<Achievement>(), content.Table<DailyMission>(), content.Table<BubbleMission>() }
                .SelectMany(static table => table).Select(static row => (row.Sku, row.Goal)),
            .. Read("events").Members("errands")!.Select(static errand => ("events.json, " + errand.Key, Once(errand.Value))),
            .. Read("quests").Items("quests")!.SelectMany(static quest => quest.At("goals").Members("objectives")!
                .Select(aim => ("quests.json, " + quest.Text("name"), Once(aim.Value)))),
        ];
        var faults = asked.Where(one => MissionCount.Of(one.Goal, content) is null || MissionTexts.Of(one.Goal, 2).Length == 0)
            .Select(static one => $"{one.From}: nobody can count or say {one.Goal}").ToArray();
        Assert.True(faults.Length == 0, string.Join('\n', faults));

        static JsonNode? Read(string name) => JsonNode.Parse(File.ReadAllText(Path.Combine(AssetFolder.Find().Root, "Server", name + ".json")));
        static MissionGoal Once(JsonNode? goal)
        {
            var once = (JsonObject)goal!.DeepClone();
            once["amount"] = 1;
            return MissionGoal.Read(once);
        }
    }

    [Theory]
    [InlineData("equipRune category=*")]
    [InlineData("obtainRuneDungeon region=*")]
    public void Nothing_is_said_where_no_words_fit(string kind)
    {
        _ = new TestGame();
        Assert.All(Goals(kind), static goal => Assert.Empty(MissionTexts.Of(goal, goal.Amount)));
    }

    /// <summary>Dungeons that are closed today are left out, unless there is nothing else to name.</summary>
    [Theory]
    [InlineData($"{Kettle};region_0001;{Kettle}", 4, "TID_MAP_NAME_SPECIAL_REGION_1 TID_REGION_0001")]
    [InlineData($"{Kettle};region_0001", 5, "TID_REGION_0001")]
    [InlineData(Kettle, 5, "TID_MAP_NAME_SPECIAL_REGION_1")]
    public void Regions_are_named_when_they_are_open(string regions, int day, string names)
    {
        _ = new TestGame(new DateTime(2027, 1, day, 12, 0, 0, DateTimeKind.Utc));
        var texts = TranslationsManager.Instance;
        Assert.Equal(texts.get("TID_MISSION_WIN_IN_X_Y_TIME", string.Join(", ", names.Split(' ').Select(id => texts.get(id))), "1"),
            MissionTexts.Of(Goals($"win category=pve region={regions}").First(), 1));
    }

    /// <summary>Whoever earned it on the first level would wait for it to count.</summary>
    [Theory]
    [InlineData("obtainCurrencyDungeon category=sc", "level 2 or higher")]
    [InlineData("obtainCreatureDungeon item=creature_0001", "level 2")]
    [InlineData("killCreatureDungeon", "level 2")]
    public void The_level_from_which_it_counts_is_said(string kind, string level)
    {
        _ = new TestGame();
        var goal = Goals($"{kind} location=specialDungeon region={Kettle} dungeon=sd_difficulty_0001 higherDifficulty=true").First();
        Assert.Contains(level, MissionTexts.Of(goal, 50));
    }

    private static IEnumerable<string> At(string kind) => Places.Select(place => $"{kind} {place}");

    /// <summary>With each choice of values, once and twice.</summary>
    private static IEnumerable<MissionGoal> Goals(string kind)
    {
        IEnumerable<(string, string)[]> goals = [[]];
        foreach (var field in $"type={kind} amount=1|2".Split(' ').Select(static field => field.Split('=')))
            goals = goals.SelectMany(_ => field[1].Split('|'), (goal, value) => ((string, string)[])[.. goal, (field[0], value)]);
        return goals.Select(static goal => DefinitionNode.Of("", goal).As<MissionGoal>());
    }
}
