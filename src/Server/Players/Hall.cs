using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Arena;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Players;

/// <summary>A guild as a document. Its townsfolk live on between two looks at it: they bring cocoa, and others come to the door.</summary>
internal sealed class Hall(ServerPlayer player, JsonObject json)
{
    public const string Leader = "LEADER", Officer = "ADMIN", Member = "MEMBER";

    /// <summary>
    /// Experience that the townsfolk bring on a day, and sometimes one cup more. A guild
    /// that is played in reaches level 5 in a week, 12 in two months and 20 in half a year.
    /// </summary>
    private static readonly int[] Cocoa = [300, 100, 300, 300, 100];
    private const double ShareOfLastCup = 0.7;

    /// <summary>After it somebody is known well enough to help lead.</summary>
    private static readonly TimeSpan Probation = TimeSpan.FromDays(7);

    /// <summary>Minutes after the founding at which the first people knock. From then on one comes each day.</summary>
    private static readonly int[] FirstKnocks = [2, 10, 60];

    private readonly Rivals rivals = new(player);
    private Dictionary<long, long>? heard;

    /// <summary>Who looks at it.</summary>
    public ServerPlayer Player => player;

    public JsonObject Json => json;
    public string Id => json.Text("id");
    public string Name => Say("name");
    public bool IsPublic => json.Flag("public");
    public bool IsVisible => json.Flag("visible");
    public int MinLevel => json.At("gameData").Int("minLevel", 1);

    /// <summary>A group of leagues; below 1 for any.</summary>
    public int MinLeague => json.At("gameData").Int("minLeague", -1);

    /// <summary>By their ids, the player among them.</summary>
    public JsonObject Members => Group("members");

    /// <summary>Who has asked to come in, and when.</summary>
    public JsonObject Door => Group("door");

    public int Seats => Settings.Int("numMaxMembers");
    public bool IsFull => Members.Count >= Seats;
    public long XP => json.Long("xp");
    public int Level => player.Content.Table<TProgressionNode>().getLevelForXP(XP);

    private JsonNode? Settings => player.Content.Guilds.At("settings");
    public Lot Lot => player.People.Lot.Of("hall").Of(Id);
    public IEnumerable<Person> Townsfolk => Members.Select(member => player.People.Find(Number(member.Key))).OfType<Person>();

    /// <summary>The guild as each player sees it who belongs to it.</summary>
    public Hall[] Players => [.. Members.Select(member => player.Town.Find(Number(member.Key))).OfType<ServerPlayer>()
        .Select(member => member == player ? this : new Hall(member, json))];

    public bool HasRoomForOfficers => Members.Count(static member => member.Value.Text("role") == Officer) < Settings.Int("numOfficers");
    private DateTime Founded => new(json.Long("founded"), DateTimeKind.Utc);

    /// <summary>How far its people have come, on an average.</summary>
    public double Strength => Townsfolk.Select(person => person.Level(player.UtcNow)).DefaultIfEmpty(1).Average();

    public HallQuests Quests => field ??= new(player, this);
    public HallRaid Raid => field ??= new(player, this);
    public long LeaderId => Members.Where(static member => member.Value.Text("role") == Leader).Select(static member => Number(member.Key)).FirstOrDefault();

    /// <summary>He chooses quests and begins raids, and not the townsfolk.</summary>
    public bool IsLedByPlayer => player.Town.Find(LeaderId) is not null;

    /// <summary>He may decide for all.</summary>
    public bool IsLedBy(long uid) => MemberOf(uid).Text("role") is Leader or Officer;

    public JsonObject? MemberOf(long uid) => Members.Members(Text(uid));

    public void Add(long uid, DateTime at, string role = Member, long xp = 0)
    {
        Members[Text(uid)] = new JsonObject { ["role"] = role, ["joined"] = Milliseconds(at), ["xp"] = xp };
        Door.Remove(Text(uid));
        Change("MEMBERS");
    }

    /// <summary>The next question for news finds that this part of the guild is another one.</summary>
    public void Change(string part)
    {
        var versions = Group("versions");
        versions[part] = versions.Int(part) + 1;
    }

    public void AddXP(DateTime at, long uid, long xp)
    {
        var before = Level;
        json["xp"] = XP + xp;
        if (MemberOf(uid) is { } member) member["xp"] = member.Long("xp") + xp;
        Change("DETAIL");
        if (uid == player.Uid)
        {
            TellOthers(GuildMessages.INTERNAL_COMM_XP_UPDATED);
            return;
        }
        if (Level > before) Tell(at, uid, GuildMessages.GUILD_LEVEL_UP);
        Tell(at, uid, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_XP_UPDATED);
    }

    /// <summary>To the guild's bank, or from there.</summary>
    public void AddOrders(int amount)
    {
        json["orders"] = Math.Max(0, json.Long("orders") + amount);
        Change("BANK");
        TellOthers(GuildMessages.INTERNAL_COMM_GUILD_UPDATED);
    }

    /// <summary>The games of other players look again. The player's own game may have told them before the server knew.</summary>
    public void TellOthers(params IEnumerable<string> command)
    {
        if (Players.Any(member => member.Player != player)) Tell(player.UtcNow, player.Uid, GuildMessages.INTERNAL_COMM, command);
    }

    /// <summary>Townsfolk tell what they do as any game does. The player's own game speaks for him.</summary>
    /// <param name="by">Who tells it; 0 for the leader.</param>
    public void Tell(DateTime at, long by, string kind, params IEnumerable<string> parameters)
    {
        if (by == 0) by = LeaderId;
        ChatRooms.Post(player, Id, Milliseconds(at), by, player.People.Find(by)?.Name ?? (player.Town.Find(by) ?? player).Name,
            GuildMessages.Write(kind, parameters));
    }

    /// <summary>Somebody new says that he is there.</summary>
    public void Welcome(DateTime at, Person person)
    {
        Tell(at, person.Uid, GuildMessages.USER_JOINS, person.Name);
        Tell(at, person.Uid, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_MEMBER_UPDATED, Text(person.Uid),
            GuildMessages.INTERNAL_COMM_MEMBER_UPDATED_JOIN);
    }

    /// <summary>Once the guild kept its news itself, and coded the names in them.</summary>
    private void PostOldNews()
    {
        if (json["news"] is not JsonArray news) return;
        json.Remove("news");
        foreach (var line in news)
            if (GuildMessages.Read(line.Text("text"), out var kind, out var parameters))
                ChatRooms.Post(player, Id, line.Long("at"), line.Long("by"), "",
                    GuildMessages.Write(kind, kind == GuildMessages.QUEST_ENDED ? [line.Text("at")] : parameters.Select(Uri.UnescapeDataString)));
    }

    /// <summary>What has happened since the last look.</summary>
    public void LiveUntil(DateTime now)
    {
        PostOldNews();
        foreach (var member in Players) member.Quests.ReadOldCounts();
        if (json.Long("until") - now.Ticks > TimeSpan.TicksPerDay) ForgetFuture(now);
        var last = new DateTime(json.Long("until", now.Ticks), DateTimeKind.Utc);
        if (now <= last) return;
        json["until"] = now.Ticks;
        for (var day = last.Date; day <= now; day = day.AddDays(1)) BringCocoa(day, now);
        if (json.Has("founded")) Knock(now);
        // Somebody else may only look in.
        if (Players is not [var first, ..] players) return;
        first.Quests.LiveUntil(last, now);
        first.Raid.LiveUntil(now);
        if (!IsLedByPlayer)
            foreach (var member in players) member.AskToLead(now);
    }

    /// <summary>A moment that a document holds, and that cannot be later than now.</summary>
    internal static void Bring(JsonObject json, string key, long now)
    {
        if (json.Long(key) > now) json[key] = now;
    }

    /// <summary>The clock was ahead for days and is right again: whatever has happened meanwhile has just happened.</summary>
    private void ForgetFuture(DateTime now)
    {
        var moment = Milliseconds(now);
        foreach (var (_, member) in Members)
            foreach (var key in new[] { "joined", "ledUntil" }) Bring((JsonObject)member!, key, moment);
        foreach (var uid in Door.Select(static asked => asked.Key).ToArray()) Bring(Door, uid, moment);
        if (json.Has("founded"))
        {
            Bring(json, "founded", now.Ticks);
            while (json.Int("knocks") is > 0 and var knocks && KnockAt(Founded, knocks - 1) > now) json["knocks"] = knocks - 1;
        }
        Quests.ForgetFuture(now);
        Raid.ForgetFuture(now);
        BeginAt(now);
    }

    /// <summary>Where townsfolk lead, whoever stays and brings cocoa becomes an officer.</summary>
    private void AskToLead(DateTime now)
    {
        if (MemberOf(player.Uid) is not { } own || own.Text("role") != Member || own.Long("xp") == 0
            || Milliseconds(now - Probation) < Math.Max(own.Long("joined"), own.Long("ledUntil")) || !HasRoomForOfficers) return;
        own["role"] = Officer;
        Change("MEMBERS");
        Tell(now, LeaderId, GuildMessages.USER_PROMOTED, player.Name, Officer);
        Tell(now, LeaderId, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_MEMBER_UPDATED, Text(player.Uid),
            GuildMessages.INTERNAL_COMM_MEMBER_UPDATED_PROMOTE, Officer);
    }

    /// <summary>What has been drunk by now was drunk by others.</summary>
    public void BeginAt(DateTime now)
    {
        json["until"] = now.Ticks;
        (json["cocoaOf"], json["cups"]) = (Day(now), Cups(now.Date).Count(cup => cup.At <= now));
    }

    /// <summary>As the game reads a guild.</summary>
    public JsonObject Describe()
    {
        var data = (JsonObject)json["gameData"]!.DeepClone();
        data["xp"] = XP;
        data["activity"] = Activity;
        data["bank"] = new JsonObject { ["battleCommand"] = json.Long("orders") };
        return new()
        {
            ["id"] = Id, ["name"] = Name, ["description"] = Say("description"),
            ["public"] = IsPublic, ["visible"] = IsVisible, ["locked"] = !IsVisible,
            ["memberCount"] = Members.Count, ["maxMemberCount"] = Seats, ["gameData"] = data,
            ["chat"] = new JsonObject { ["chatWelcomeMessage"] = json.Text("welcome"), ["chatRoom"] = "guild-" + Id, ["chatFeed"] = "officers-" + Id },
        };
    }

    /// <summary>In the language of who looks, unless a player has written it.</summary>
    private string Say(string key) =>
        json.Has("founded") ? json.Text(key) : player.Say(player.Content.Guilds.Items("halls")![(int)Number(Id) - 1].Text(key));

    public JsonArray DescribeMembers()
    {
        var all = new JsonArray();
        foreach (var (uid, member) in Members)
        {
            var data = DescribeSomebody(uid);
            (data["role"], data["xp"]) = (member.Text("role"), member.Long("xp"));
            all.Add((JsonNode)new JsonObject
            {
                ["uid"] = uid, ["joinedAt"] = member.Long("joined"), ["lastLogin"] = data.Long("lastLogin"), ["gameData"] = data,
            });
        }
        return all;
    }

    public JsonArray DescribeDoor()
    {
        var all = new JsonArray();
        foreach (var (uid, asked) in Door)
        {
            var data = DescribeSomebody(uid);
            (data["userId"], data["sentAt"]) = (uid, asked.AsLong());
            all.Add((JsonNode)data);
        }
        return all;
    }

    /// <summary>One of the townsfolk or a player.</summary>
    private JsonObject DescribeSomebody(string uid)
    {
        var now = player.UtcNow;
        if (player.People.Find(Number(uid)) is { } person)
            return new()
            {
                ["name"] = person.Name, ["level"] = person.Level(now), ["league"] = LeagueOf(person, now).Sort,
                ["lastLogin"] = SecondsSince(LastSeen(person, now), now), ["look"] = player.LookOf(person.Uid),
            };
        var somebody = player.Town.Find(Number(uid)) ?? player;
        return new()
        {
            ["name"] = somebody.Name, ["level"] = somebody.Level,
            ["league"] = player.Content.Table<TPVPLeague>()[somebody.Documents.Find("state", "pvp").Text("league")]?.Sort ?? -1,
            ["lastLogin"] = somebody == player ? 0 : SecondsSince(somebody.LastSeen, now),
            ["look"] = player.LookOf(somebody.Uid),
        };
    }

    /// <summary>Whoever has joined, or has said or told something, was there, too.</summary>
    private DateTime LastSeen(Person person, DateTime now)
    {
        heard ??= ChatRooms.LastWords(player, Id);
        var met = Math.Max(heard.GetValueOrDefault(person.Uid), MemberOf(person.Uid).Long("joined"));
        var (seen, then) = (person.LastSeen(now), DateTimeOffset.FromUnixTimeMilliseconds(met).UtcDateTime);
        return then > now ? now : then > seen ? then : seen;
    }

    public static long Number(string uid) => long.TryParse(uid, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private int Activity => Townsfolk.Select(static person => person.Zeal).DefaultIfEmpty(1).Average() switch { < 0.78 => 2, < 0.88 => 3, _ => 4 };

    private void BringCocoa(DateTime day, DateTime now)
    {
        if (json.Long("cocoaOf") != Day(day)) (json["cocoaOf"], json["cups"]) = (Day(day), 0);
        foreach (var (at, by, xp) in Cups(day).Skip(json.Int("cups")).TakeWhile(cup => cup.At <= now).ToArray())
        {
            json["cups"] = json.Int("cups") + 1;
            Tell(at, by.Uid, GuildMessages.USER_CONTRIBUTES, by.Name);
            AddXP(at, by.Uid, xp);
        }
    }

    /// <summary>Whoever plays that day takes turns.</summary>
    private IEnumerable<(DateTime At, Person By, int XP)> Cups(DateTime day)
    {
        var visits = Townsfolk.SelectMany(person => person.Visits(day, day.AddDays(1)).Select(visit => (visit.Begin, Person: person)))
            .OrderBy(static visit => visit.Begin)
            .ToArray();
        if (visits.Length == 0) return Townsfolk.Take(1).SelectMany(person => Cocoa.Select(xp => (day.AddHours(20), person, xp)));
        var count = Lot.Of(Day(day)).Share < ShareOfLastCup ? Cocoa.Length : Cocoa.Length - 1;
        return Enumerable.Range(0, count).Select(cup => (visits[cup * visits.Length / count].Begin.AddMinutes(2),
            visits[cup * visits.Length / count].Person, Cocoa[cup]));
    }

    /// <summary>People come one after the other, whether they find an open door, somebody who lets them in, or neither.</summary>
    private void Knock(DateTime now)
    {
        for (var knock = json.Int("knocks"); KnockAt(Founded, knock) is var at && at <= now; knock++)
        {
            json["knocks"] = knock + 1;
            if (!IsVisible || Members.Count + Door.Count >= Seats
                || Door.Count >= Settings.Int("guildRequestsSoftLimit") || FindNewcomer(at) is not { } person) continue;
            if (IsPublic)
            {
                Add(person.Uid, at);
                Welcome(at, person);
            }
            else
            {
                Door[Text(person.Uid)] = Milliseconds(at);
                Change("INCOMING");
                Tell(at, person.Uid, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_INCOMING_UPDATED);
            }
        }
    }

    private DateTime KnockAt(DateTime founded, int knock) =>
        knock < FirstKnocks.Length
            ? founded.AddMinutes(FirstKnocks[knock])
            : founded.Date.AddDays(knock - FirstKnocks.Length + 1).AddHours(9 + 13 * Lot.Of("knock").Of(knock).Share);

    /// <summary>Somebody without a guild who meets the conditions. Nobody comes twice.</summary>
    public Person? FindNewcomer(DateTime at)
    {
        const int patience = 500;
        var free = player.People.Count - GuildHalls.Townsfolk;
        for (var tries = 0; tries < patience; tries++)
        {
            var number = json.Int("seen");
            json["seen"] = number + 1;
            var person = player.People[GuildHalls.Townsfolk + (int)((Lot.Of("newcomers").Seed % (ulong)free + (ulong)number) % (ulong)free)];
            if (person.Level(at) >= MinLevel && LeagueOf(person, at).Group >= MinLeague && MemberOf(person.Uid) is null) return person;
        }
        return null;
    }

    /// <summary>A part of the document, made when it is missing.</summary>
    public JsonObject Group(string name) => json.EnsureMembers(name);

    /// <summary>What the player has done of something that all share, and has had for it. Whoever came first has it beside the rest, as when he was
    /// alone.</summary>
    public JsonObject PartIn(JsonObject whole) =>
        player == player.Town.First ? whole : whole.EnsureMembers("others").EnsureMembers(Text(player.Uid));

    /// <summary>What all players have done, also those who have left.</summary>
    public static long Sum(JsonObject whole, Func<JsonNode?, long> part) => part(whole) + (whole.Members("others") ?? []).Sum(other => part(other.Value));

    private TPVPLeague LeagueOf(Person person, DateTime at) => rivals.Leagues[rivals.LeagueOf(Rivals.SkillOf(person, at))];

    private static long Day(DateTime moment) => moment.Ticks / TimeSpan.TicksPerDay;
    private static long SecondsSince(DateTime moment, DateTime now) => Math.Max(0, (long)(now - moment).TotalSeconds);
    private static long Milliseconds(DateTime moment) => new DateTimeOffset(moment, TimeSpan.Zero).ToUnixTimeMilliseconds();
}
