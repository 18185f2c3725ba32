using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;

namespace Stonewake.Server.Players;

/// <summary>The content tables, and the templates that say how a new game begins and what the server tells its clients.</summary>
internal sealed class ServerContent
{
    private readonly DefinitionTables tables;
    private readonly string newAccount;
    private readonly string config;
    private readonly JsonNode? goods;
    private readonly string assetFolder;
    private readonly JsonNode chat;
    private readonly Dictionary<string, TownSpeech> speeches = [];
    private readonly Dictionary<MissionGoal, MissionCount?> counts = [];
    private readonly HashSet<DefinitionNode> customised = [];
    private string told = "";

    public ServerContent(string assetFolder, Action<string> log)
    {
        this.assetFolder = assetFolder;
        Texts = new ServerTexts(assetFolder);
        tables = DefinitionTables.ReadFolder(Path.Combine(assetFolder, "Content"), log);
        newAccount = Read("newAccount.json").ToJsonString();
        config = Read("config.json").ToJsonString();
        goods = Read("goods.json");
        People = Read("people.json");
        Guilds = Read("guilds.json");
        chat = Read("chat.json");
        var quests = Read("quests.json");
        foreach (var quest in quests.Items("quests")!.ToArray())
        {
            // Quests name one of the lists of prizes that they share.
            var list = quest.At("goals").Text("progression");
            if (quests.At("prizes").At(list) is not { } prizes)
            {
                log($"The guild quest \"{quest.Text("name")}\" is left out: quests.json has no prizes \"{list}\".");
                quests.Items("quests")!.Remove(quest);
                continue;
            }
            quest!["goals"]!["progression"] = prizes.DeepClone();
            foreach (var words in new[] { "eventDisplayName", "tabs" })
                if (quest.At(words).At(ServerTexts.English) is { } english) quest[words] = Texts.InAll(code => Texts.Say(code, english)!);
        }
        Quests = [.. quests.Items("quests")!.Select(static quest => new GuildQuest(quest!))];
        // Whoever forgets the date has changed them all the same.
        var content = BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(quests.ToJsonString())));
        var changed = DateTimeOffset.TryParse(quests.Text("changed"), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var date) ? date : DateTimeOffset.UnixEpoch;
        QuestVersion = changed.ToUnixTimeMilliseconds() + content % TimeSpan.MillisecondsPerDay;
        Road = new Road(People.Items("road")!);
        Ranks = RankTable.Read(tables, log);
        Events = new EventCalendar(Read("events.json"), tables, log);

        JsonNode Read(string name) => ServerFile.Read<JsonNode>(assetFolder, name);
    }

    public JsonObject NewAccount => (JsonObject)JsonNode.Parse(newAccount)!;
    public JsonObject Config => (JsonObject)JsonNode.Parse(config)!;

    /// <summary>What the magical shop may offer: "sku", "goods" and "price".</summary>
    public JsonArray Stall => goods.Items("stall") ?? [];

    /// <summary>Something for the notice board each month.</summary>
    public JsonArray News => goods.Items("news") ?? [];

    /// <summary>What this version of the game has that the one before had not.</summary>
    public (string Version, string Text)? Changes => goods.Members("changes") is { } changes ? (changes.Text("version"), changes.Text("text")) : null;

    /// <summary>The goods for a code; empty for a wrong one.</summary>
    public string Voucher(string code) => goods.Members("vouchers").Text(code);

    /// <summary>Names of townsfolk, and how they grow.</summary>
    public JsonNode People { get; }

    /// <summary>The guilds of the town, and what holds for all of them.</summary>
    public JsonNode Guilds { get; }

    public ServerTexts Texts { get; }

    /// <summary>What guilds can undertake.</summary>
    public IReadOnlyList<GuildQuest> Quests { get; }

    /// <summary>Another one wherever anything about a quest differs, and a later one after a day. Milliseconds since 1970.</summary>
    public long QuestVersion { get; }

    public GuildQuest? Quest(int code) => Quests.FirstOrDefault(quest => quest.Code == code);

    public Road Road { get; }
    public RankTable Ranks { get; }
    public EventCalendar Events { get; }

    /// <summary>In the player's language.</summary>
    public TownSpeech Speech(string code)
    {
        if (!speeches.TryGetValue(code, out var speech)) speeches[code] = speech = new(assetFolder, ServerTexts.NameOf(code), Texts.Say(code, chat)!);
        return speech;
    }

    public DefinitionTables Tables => tables;

    /// <summary>The content table of a record.</summary>
    public Table<T> Table<T>() where T : class => tables.Table<T>();

    /// <summary>Those that the game knows. It leaves out whom content has switched off.</summary>
    public IEnumerable<CreatureRow> Creatures => Table<CreatureRow>().Where(static row => row.IsEnabled);
    public CreatureRow? Creature(string sku) => Table<CreatureRow>()[sku] is { IsEnabled: true } row ? row : null;
    public RuneRow? Rune(string sku) => Table<RuneRow>()[sku];

    /// <summary>Lets the tables differ as the client was told: {table: {sku: {attribute: value}}}. What differed before does so no longer.</summary>
    public void Customise(IEnumerable<JsonObject> rules)
    {
        var wanted = string.Concat(rules.Select(static changes => changes.ToJsonString()));
        if (wanted == told) return;
        told = wanted;
        foreach (var row in customised) row.ResetToOriginalValues();
        customised.Clear();
        foreach (var (table, rows) in rules.SelectMany(static changes => changes))
            foreach (var (sku, values) in rows as JsonObject ?? [])
            {
                if (tables.GetDefinition(table, sku) is not { } row) continue;
                foreach (var (attribute, value) in values as JsonObject ?? [])
                    if (row.Has(attribute)) row.ChangeValueByCustomizer(attribute, value.AsText(), 0);
                    else row.AddValueByCustomizer(attribute, value.AsText(), 0);
                customised.Add(row);
            }
        tables.ForgetRecords();
    }

    /// <summary>None for a goal that cannot be counted.</summary>
    public MissionCount? CountOf(MissionGoal goal)
    {
        if (!counts.TryGetValue(goal, out var count)) counts[goal] = count = MissionCount.Of(goal, tables);
        return count;
    }

    /// <summary>How often a spell can grow.</summary>
    public int SkillUpsOf(string spell) =>
        Table<SpellRow>()[spell] is { } row && Table<SpellIngredientSkillUp>()[row.SpellUpgradeSku] is { } steps ? steps.Steps.Count : 0;

    /// <summary>The stats that a new rune gets.</summary>
    /// <param name="draw">0 to below its bound.</param>
    public JsonObject RollStats(RuneRow rune, Func<int, int> draw) => new(TRuneSecondaryStat.RollAll(Table<TRuneSecondaryStat>(), rune.Stars, rune.Rarity, draw)
        .GroupBy(static stat => stat.Stat, static stat => (JsonNode)stat.Value)
        .Select(static group => KeyValuePair.Create<string, JsonNode?>(group.Key, new JsonArray([.. group]))));

    /// <summary>The plain goods of a price or of a sure reward.</summary>
    public static IEnumerable<SimpleReward> Goods(string formula) => PrizeFormulaParser.Parse(formula).OfType<SimpleReward>();
}
