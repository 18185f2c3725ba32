using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Runes;
using Stonewake.Server.Actions;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Players;

/// <summary>A player as the server knows him: his documents and what can be done with them.</summary>
internal sealed class ServerPlayer
{
    /// <summary>Creatures or runes that one reward may hold. No content comes near it.</summary>
    private const int MostAtOnce = 100;

    /// <summary>Clients count on in 32 bits from the highest id that they have.</summary>
    private const int HighestId = 1_000_000_000;

    private readonly ServerSettings settings;
    private readonly Database database;
    private readonly Lazy<DateTime> created;
    private readonly Lazy<People> people;

    public ServerPlayer(long uid, Town town, Database database, ServerContent content, ServerSettings settings)
    {
        (this.settings, this.database) = (settings, database);
        Uid = uid;
        Town = town;
        Content = content;
        Documents = new Documents(database, uid);
        Regeneration = new Regeneration(Documents, content, () => settings.Now);
        Purse = new Purse(Documents, content, Regeneration, settings.Log);
        Counting = new Counting(this);
        Halls = new GuildHalls(this);
        created = new(() => DateTimeOffset.FromUnixTimeMilliseconds((long)database.Value("SELECT created FROM account WHERE uid = $0", uid)!).UtcDateTime);
        people = new(() => new People(content, new DateTimeOffset(Created).ToUnixTimeMilliseconds() + uid, Created));
    }

    public long Uid { get; }
    public Town Town { get; }
    public Documents Documents { get; }
    public ServerContent Content { get; }
    public Regeneration Regeneration { get; }
    public Purse Purse { get; }
    public Counting Counting { get; }
    public GuildHalls Halls { get; }

    /// <summary>What is the same for all players of this server: guilds, and what is said in the town.</summary>
    public Documents Shared => Town.First.Documents;

    public People People => Town.First.people.Value;

    /// <summary>When the account began.</summary>
    public DateTime Created => created.Value;

    /// <summary>Where clients reach this server.</summary>
    public string Address => settings.Address;

    /// <summary>Milliseconds since 1970.</summary>
    public long Now => settings.Now;
    public DateTime UtcNow => settings.UtcNow;

    /// <summary>When the server heard of him last.</summary>
    public DateTime LastSeen =>
        DateTimeOffset.FromUnixTimeMilliseconds((long)database.Value("SELECT lastSeen FROM account WHERE uid = $0", Uid)!).UtcDateTime;

    public string Name => Documents.Find("state", "player").Text("name");
    public int Level => Documents.Find("state", "profile").Int("level", 1);

    /// <summary>How somebody else looks, one of the townsfolk or another player.</summary>
    public JsonNode? LookOf(long uid) =>
        uid == Uid ? null : (People.Find(uid)?.Look ?? Town.Find(uid)?.Documents.Find("state", "avatar"))?.DeepClone();

    /// <summary>The code of what he reads.</summary>
    public string Language => State("player").Text("language");
    public TownSpeech Speech => Content.Speech(Language);
    public string Say(string english) => Content.Texts.Say(Language, english);

    /// <summary>A group of the state, for changing.</summary>
    public JsonObject State(string group) => Documents.Change("state", group);

    /// <summary>A list inside a group, made when it is missing.</summary>
    public JsonArray List(string group, string key) => State(group).EnsureItems(key);

    /// <summary>Notes something in such a list; false if it stood there already.</summary>
    public bool Once(string group, string key, string sku)
    {
        var list = List(group, key);
        if (list.Any(entry => entry.AsText() == sku)) return false;
        list.Add(sku);
        return true;
    }

    public void Log(string message) => settings.Log(message);

    /// <summary>What comes with a level is there.</summary>
    public bool HasFeature(string feature) =>
        !Content.Table<TFeatureUnlock>().Any(row => row.Feature == feature && row.UnlockAt > Level);

    /// <summary>Fills an empty account from the template.</summary>
    public void Begin()
    {
        var template = Content.NewAccount;
        settings.NewPlayer?.Invoke(template);
        foreach (var creature in template.Items("creatures")!) AddCreature(creature.Text("sku"), 0, creature as JsonObject);
        foreach (var (group, value) in template)
            if (group is not ("creatures" or "names")) Documents.Put("state", group, (JsonObject)value!.DeepClone());
        if (settings.HasRichPlayers) RichPlayer.Fill(this);
    }

    /// <summary>The same account, as if nobody had ever played it. The next login sees all of it.</summary>
    public void BeginAgain()
    {
        Halls.LeaveForGood();
        Documents.RemoveAll();
        database.Execute("UPDATE account SET created = $1, new = 1, played = 0 WHERE uid = $0", Uid, Now);
        Begin();
        SkipTime(TimeSpan.Zero);
    }

    /// <summary>A fresh look at somebody's documents; none for an unknown account. What is not saved is forgotten.</summary>
    public ServerPlayer? Another(long uid) => new Town(database, Content, settings).Find(uid);

    /// <summary>It is later now, for good: what the player has may not lie in the future when the server starts again.</summary>
    public void SkipTime(TimeSpan time)
    {
        settings.Skipped += time;
        State("clock")["skipped"] = (long)settings.Skipped.TotalSeconds;
    }

    /// <summary>Adds a creature under the wanted id, or under the next free one when that is 0 or taken.</summary>
    public string AddCreature(string sku, long wantedId, JsonObject? like = null)
    {
        var id = FreeId("creature", wantedId);
        var creature = (JsonObject?)like?.DeepClone() ?? new JsonObject { ["rank"] = Content.Creature(sku)?.Rank ?? 1, ["level"] = 1, ["xp"] = 0 };
        creature["id"] = long.Parse(id, CultureInfo.InvariantCulture);
        creature["sku"] = sku;
        Documents.Put("creature", id, creature);
        Remember(sku);
        return id;
    }

    /// <summary>The creature becomes another one and keeps what the player made of it.</summary>
    public void BecomeCreature(JsonObject creature, string sku)
    {
        if (Content.Creature(sku) is null)
        {
            Log($"The creature {sku} is unknown, so nobody becomes it.");
            return;
        }
        creature["sku"] = sku;
        Remember(sku);
    }

    /// <summary>A creature that leaves takes its runes along.</summary>
    public void RemoveCreature(string id)
    {
        Missions.Keep(this);
        if (!Documents.Remove("creature", id)) return;
        foreach (var (runeId, rune) in Documents.All("rune"))
            if (rune.Text("creature") == id) Documents.Remove("rune", runeId);

        // Its id will be given to another creature.
        foreach (var ids in new[] { List("collection", "favourites"), List("outing", "team") })
            if (ids.FirstOrDefault(known => known.AsText() == id) is { } gone) ids.Remove(gone);
        Halls.Own?.Raid.Forget(id);
    }

    /// <summary>The level rises with an action of the client's own.</summary>
    public void AddAvatarXP(long xp)
    {
        var profile = State("profile");
        if (xp > 0 && profile.Int("level", 1) < Content.Table<TAvatarProgressionNode>().Count) profile["xp"] = profile.Number("xp") + xp;
    }

    /// <param name="stats">Rolled if nobody has done so.</param>
    public string AddRune(string sku, long wantedId, JsonNode? seed, JsonNode? stats)
    {
        var id = FreeId("rune", wantedId);
        Documents.Put("rune", id, new()
        {
            ["id"] = long.Parse(id, CultureInfo.InvariantCulture),
            ["sku"] = sku,
            ["seed"] = seed?.DeepClone() ?? Random.Shared.NextInt64(10_000_000),
            ["level"] = 1,
            ["stats"] = stats?.DeepClone() ?? (Content.Rune(sku) is { } rune ? Content.RollStats(rune, Random.Shared.Next) : new JsonObject()),
        });
        return id;
    }

    /// <summary>Takes over goods as the client writes them: "type", "quantity", and "sku", "id", "seed" and "stats" where they have them.</summary>
    /// <param name="place">The battle that gave them.</param>
    public void Grant(JsonArray? rewards, BattlePlace? place = null)
    {
        foreach (var reward in rewards ?? [])
        {
            var (type, sku, amount) = (reward.Text("type"), reward.Text("sku"), reward.Int("quantity", 1));
            if (type.Length == 0 || amount < 1) continue;
            if (type == "creature" && Content.Creature(sku) is null || type == "rune" && Content.Rune(sku) is null)
            {
                Log($"The {type} {sku} is unknown and is dropped.");
                continue;
            }
            if (type is "creature" or "rune") amount = Math.Min(amount, MostAtOnce);
            Counting.Obtained(type, sku, amount, place);
            if (type == "creature")
                for (var i = 0; i < amount; i++) AddCreature(sku, i == 0 ? reward.Long("id") : 0);
            else if (type == "rune" && reward.Flag("sold")) Purse.Add("sc", RunePrice(sku));
            else if (type == "rune")
                for (var i = 0; i < amount; i++)
                    AddRune(sku, i == 0 ? reward.Long("id") : 0, i == 0 ? reward.At("seed") : null, i == 0 ? reward.At("stats") : null);
            else if (type == "xpAvatar") AddAvatarXP(amount);
            else if (type == "expeditionXP")
                Purse.Add(type, Math.Clamp((Content.Table<ExpeditionsLevel>().LastOrDefault()?.ExpRequired ?? 0) - Purse.Count(type), 0, amount));
            else if (type == "xpGuild") Halls.Own?.AddXP(UtcNow, Uid, amount);
            else if (type == "battleCommand") Halls.Own?.AddOrders(amount);
            else if (type != "xp") Purse.Add(type, amount, sku);
        }
    }

    /// <summary>Takes a price for which the client asks the player. Missions count what is spent.</summary>
    public void Spend(string good, int amount)
    {
        Purse.Take(good, amount);
        if (amount > 0 && MissionCounters.CountsSpending(good)) Counting.Add(MissionCounters.incSpendCurrency(good, amount));
    }

    /// <summary>What selling a rune gives.</summary>
    public int RunePrice(string sku) => Content.Rune(sku) is { } rune
        ? Content.Table<TRuneSell>().FirstOrDefault(sale => sale.RaritySku == rune.Rarity && sale.NumStars == rune.Stars)?.Clinks ?? 0
        : 0;

    public JsonObject? Creature(string id) => Documents.Find("creature", id) is null ? null : Documents.Change("creature", id);
    public JsonObject? Rune(string id) => Documents.Find("rune", id) is null ? null : Documents.Change("rune", id);

    private string FreeId(string kind, long wanted)
    {
        var text = wanted.ToString(CultureInfo.InvariantCulture);
        if (wanted is > 0 and < HighestId && Documents.Find(kind, text) is null) return text;
        return (Documents.All(kind).Select(entry => entry.Value.Long("id")).DefaultIfEmpty().Max() + 1).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>He has had this creature, and may have it still.</summary>
    public bool HasMet(string sku) => NumberOf(sku) is { } number && List("collection", "words") is var words
        && words.Count > number / 64 && (words[words.Count - 1 - number / 64].AsLong() >> number % 64 & 1) == 1;

    private static int? NumberOf(string sku) =>
        int.TryParse(new string([.. sku.Where(char.IsAsciiDigit)]), CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Marks the creature's number among those that the player has ever had: 64 to a word, the highest word first.</summary>
    private void Remember(string sku)
    {
        if (NumberOf(sku) is not { } number) return;
        var words = List("collection", "words");
        while (words.Count <= number / 64) words.Insert(0, 0L);
        var index = words.Count - 1 - number / 64;
        words[index] = words[index].AsLong() | 1L << number % 64;
    }
}
