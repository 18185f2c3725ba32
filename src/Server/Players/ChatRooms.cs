using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Players;

/// <summary>
/// What is said in the town. The townsfolk talk every few minutes, also while nobody
/// listens, and answer questions; they never sell or beg, and the screen says who they are.
/// </summary>
internal sealed class ChatRooms(ServerPlayer player)
{
    public const string Kind = "chat";

    private const string Bucket = "chat", General = "General", Activity = "GeneralActivity", Officers = "GuildOfficers", Guild = "Guild", Notices = "GuildActivity",
        Table = "Channel#";

    /// <summary>Lines of a room that are kept, and how many of what nobody heard are told.</summary>
    private const int MostLines = 200, MostMissed = 12;
    private const int LongestLine = 110;

    /// <summary>Lines after which people may say the same again.</summary>
    private const int Remembered = 30;

    /// <summary>Milliseconds between two exchanges, and before somebody answers.</summary>
    private const long Pause = 4 * 60_000, Thinking = 4_000, Reading = 9_000;

    /// <summary>So far from now nothing is said yet, unless the clock was ahead.</summary>
    private const long Soon = 60 * 60_000;

    private const double ShareOfMates = 0.3;

    /// <summary>People who are heard in a room within an evening.</summary>
    private const int Talkers = 14;

    private readonly ChatSessions sessions = new(player);

    private Lot Lot => player.People.Lot.Of("chat");

    /// <summary>The service's name for a room; empty if it is closed for the player.</summary>
    public string SessionOf(string alias) => alias switch
    {
        // What is said there stays in its language.
        General when player.Language is not ("" or "en") => $"{alias} {player.Language}",
        General or Activity => alias,
        Guild or Notices or Officers => player.Halls.Own is { } hall && (alias != Officers || hall.MemberOf(player.Uid).Text("role") is Hall.Leader or Hall.Officer)
            ? $"{alias} {hall.Id}"
            : "",
        _ => alias.StartsWith(Table, StringComparison.Ordinal)
            && int.TryParse(alias[Table.Length..], CultureInfo.InvariantCulture, out var number) && number is >= 0 and <= 999
            ? $"{Table}{number:000}"
            : "",
    };

    public bool IsOpen(string session) =>
        session.Length > 0 && (ChatSessions.IsOwn(session) ? sessions.IsOpen(session) : SessionOf(session.Split(' ')[0]) == session);

    /// <summary>Where the words of a bucket are kept; empty if there is no such bucket.</summary>
    public string RoomOf(string session, string bucket) =>
        ChatSessions.IsOwn(session) ? sessions.Has(session, bucket) ? LogOf(session, bucket) : "" : bucket == Bucket ? session : "";

    public static string LogOf(string session, string bucket) => $"{session}/{bucket}";

    public IEnumerable<JsonNode?> Lines(string session) => DocumentsOf(session).Find(Kind, session).Items("lines") ?? [];

    /// <summary>Who is there besides the player.</summary>
    public Person[] PeopleIn(string session)
    {
        var lot = Lot.Of(session).Of(player.Now / Pause / 5);
        if (IsOfNotices(session)) return [];
        if (IsPrivate(session)) return Company(session, player.Now);
        if (IsOfGuild(session))
        {
            // Whoever has just spoken is still there.
            var heard = Lines(session).Where(line => line.Long("at") > player.Now - 5 * Pause).Select(static line => line.Long("from")).ToHashSet();
            return [.. Company(session, player.Now).Where(mate => heard.Contains(mate.Uid) || lot.Of(mate.Uid).Share < ShareOfMates)];
        }
        var count = session.Split(' ')[0] == General ? 8 + lot.Below(12) : 2 + lot.Below(5);
        return [.. Enumerable.Range(0, count).Select(number => OfTheHour(session, number, player.Now)).Distinct()];
    }

    /// <summary>Somebody has spoken since the last look.</summary>
    public bool HasNews(string session) =>
        DocumentsOf(session).Find(Kind, session) is not { } room || IsAhead(room) || NextTalk(session, room.Long("until")) <= player.Now
            || room.Items("soon")?.Any(line => line.Long("at") <= player.Now) == true;

    /// <summary>The rooms of a guild that is no more. Another one may get its number.</summary>
    public static void Close(ServerPlayer player, string guild)
    {
        foreach (var alias in new[] { Guild, Notices, Officers }) player.Shared.Remove(Kind, $"{alias} {guild}");
    }

    /// <summary>When each member of a guild was last heard there.</summary>
    public static Dictionary<long, long> LastWords(ServerPlayer player, string guild) => new[] { Guild, Notices }
        .SelectMany(alias => player.Shared.Find(Kind, $"{alias} {guild}").Items("lines") ?? [])
        .GroupBy(static line => line.Long("from"))
        .ToDictionary(static lines => lines.Key, static lines => lines.Max(static line => line.Long("at")));

    /// <summary>What the games of townsfolk tell the others of their guild.</summary>
    public static void Post(ServerPlayer player, string guild, long at, long from, string name, string text) =>
        AddLater(player.Shared.Change(Kind, $"{Notices} {guild}"), from, name, text, at);

    public void LiveUntilNow(string session)
    {
        var room = Room(session);
        if (IsAhead(room))
        {
            Hall.Bring(room, "until", player.Now);
            foreach (var line in (room.Items("lines") ?? []).Concat(room.Items("soon") ?? [])) Hall.Bring((JsonObject)line!, "at", player.Now);
        }
        var until = Math.Max(room.Long("until"), player.Now - MostMissed * Pause);
        for (var next = NextTalk(session, until); next <= player.Now; next = NextTalk(session, next))
        {
            Answer(room, next);
            if (session == Activity) Boast(room, next);
            else Chatter(room, session, next);
            room["until"] = next;
        }
        Answer(room, player.Now);
    }

    /// <summary>What somebody was about to say until a moment is said before whatever comes after it.</summary>
    private static void Answer(JsonObject room, long until)
    {
        if (room["soon"] is not JsonArray soon) return;
        foreach (var line in soon.Where(line => line.Long("at") <= until).OrderBy(static line => line.Long("at")).ToArray())
        {
            soon.Remove(line);
            Add(room, line.Long("from"), line.Text("name"), line.Text("text"), line.Long("at"));
        }
    }

    public void Say(string session, string name, string text)
    {
        text = text.Trim();
        if (text.Length is 0 or > LongestLine || name.Length is 0 or > 40) return;
        LiveUntilNow(session);
        var room = Room(session);
        Add(room, player.Uid, name, text, player.Now);
        if (session == Activity || IsOfNotices(session) || (IsPrivate(session) || IsOfGuild(session)) && Company(session, player.Now).Length == 0) return;

        // Only some lines are answered.
        var lot = Lot.Of(session).Of(player.Now);
        var heard = (room.Items("lines") ?? []).TakeLast(Remembered).Concat(room.Items("soon") ?? []).Select(static line => line.Text("text")).ToHashSet();
        var answers = new ChatAnswers(player.Content, player.Speech, heard).To(text, lot).ToArray();
        foreach (var (number, answer) in answers.Index())
        {
            var person = Somebody(session, lot.Of(number), player.Now);
            AddLater(room, person.Uid, person.Name, answer, player.Now + Thinking + number * Reading + lot.Of("time").Of(number).Below(4000));
        }
    }

    /// <summary>The clock was ahead and is right again.</summary>
    private bool IsAhead(JsonObject room) =>
        room.Long("until") - player.Now > Soon || room.Items("soon")?.Any(line => line.Long("at") - player.Now > Soon) == true;

    /// <summary>Rooms that a player has opened himself are his own.</summary>
    private Documents DocumentsOf(string session) => ChatSessions.IsOwn(session) ? player.Documents : player.Shared;

    private JsonObject Room(string session) => DocumentsOf(session).Change(Kind, session);

    /// <summary>Townsfolk begin no private talk: there they only answer the player.</summary>
    private static bool IsPrivate(string session) => session.StartsWith(ChatSessions.Private, StringComparison.Ordinal);

    private static bool IsOfGuild(string session) => session.StartsWith(Guild, StringComparison.Ordinal) && !IsOfNotices(session);

    /// <summary>There the games of a guild's members speak, and nobody else.</summary>
    public static bool IsOfNotices(string session) => session.StartsWith(Notices, StringComparison.Ordinal);

    /// <summary>Irregular, but always the same.</summary>
    private long NextTalk(string session, long after)
    {
        if (IsPrivate(session) || IsOfNotices(session)) return long.MaxValue;
        for (var slot = after / Pause; ; slot++)
            if (slot * Pause + (long)(Lot.Of(session).Of("time").Of(slot).Share * Pause) is var moment && moment > after) return moment;
    }

    private void Chatter(JsonObject room, string session, long at)
    {
        // Nobody talks to himself, or before there was a guild.
        if (IsOfGuild(session) && Company(session, at).Length < 2) return;
        var lot = Lot.Of(session).Of(at);
        var talks = player.Speech.Lines.Items("talks")!;
        // None comes again before all others have been heard.
        var (round, number) = Math.DivRem(at / Pause, talks.Count);
        var talk = (JsonArray)talks.OrderBy(talk => Lot.Of(session).Of(round).Of(talk!.GetElementIndex()).Seed).ElementAt((int)number)!;
        var before = -1;
        foreach (var (place, line) in talk.Index())
        {
            // Nobody answers his own question.
            var speaker = Somebody(session, lot.Of(place % 2), at);
            if (speaker.Uid == before) speaker = SomebodyElse(session, lot.Of("other").Of(place), at, before);
            before = speaker.Uid;
            AddLater(room, speaker.Uid, speaker.Name, line.AsText(), at + place * Reading);
        }
    }

    /// <summary>Coded, so that everybody reads it in his own language.</summary>
    private void Boast(JsonObject room, long at)
    {
        var (lot, person) = (Lot.Of("boast").Of(at), Somebody(Activity, Lot.Of(at), at));
        var natural = player.Content.Creatures.Where(static row => row.Playable && row.Rank == 4).ToArray();
        var kind = lot.Below(4);
        Add(room, person.Uid, person.Name,
            kind < 2 && natural.Length > 0
                ? $"[@CHAT_MESSAGE_{kind}@]{person.Name}=+=+={lot.Of("who").Any(natural).Sku}"
                : $"[@CHAT_MESSAGE_{(kind == 2 ? 3 : 5)}@]{person.Name}",
            at);
    }

    private Person Somebody(string session, Lot lot, long at) =>
        Company(session, at) is { Length: > 0 } company ? lot.Any(company) : OfTheHour(session, lot.Below(Talkers), at);

    private Person SomebodyElse(string session, Lot lot, long at, long uid)
    {
        var people = Company(session, at) is { Length: > 0 } company ? company : Enumerable.Range(0, Talkers).Select(number => OfTheHour(session, number, at));
        return lot.Any(people.Where(person => person.Uid != uid).ToArray());
    }

    private static bool IsOfficer(JsonNode? member) => member.Text("role") is Hall.Leader or Hall.Officer;

    /// <summary>Who belonged to a room that is not for everybody.</summary>
    private Person[] Company(string session, long at) =>
        IsPrivate(session) ? sessions.Guests(session.Split('/')[0])
        : IsOfGuild(session) && player.Halls.Own is { } hall
            ? [.. hall.Members
                .Where(member => member.Value.Long("joined") <= at && (!session.StartsWith(Officers, StringComparison.Ordinal) || IsOfficer(member.Value)))
                .Select(member => player.People.Find(long.Parse(member.Key, CultureInfo.InvariantCulture)))
                .OfType<Person>()]
            : [];

    /// <summary>Names come again within an evening.</summary>
    private Person OfTheHour(string session, int number, long at) => player.People[Lot.Of(session).Of(at / Pause / 20).Of(number).Below(player.People.Count)];

    /// <summary>Nobody hears it before its time.</summary>
    private static void AddLater(JsonObject room, long from, string name, string text, long at)
    {
        var soon = room.EnsureItems("soon");
        soon.Add((JsonNode)new JsonObject { ["at"] = at, ["from"] = from, ["name"] = name, ["text"] = text });
        while (soon.Count > MostLines) soon.RemoveAt(0);
    }

    private static void Add(JsonObject room, long from, string name, string text, long at)
    {
        var lines = room.EnsureItems("lines");
        // Whoever comes later looks once.
        if (CommandIn(text) is { } command)
            foreach (var old in lines.Where(line => CommandIn(line.Text("text")) == command).ToArray()) lines.Remove(old);
        var id = room.Int("next", 1);
        room["next"] = id + 1;
        lines.Add((JsonNode)new JsonObject { ["id"] = id, ["from"] = from, ["name"] = name, ["text"] = text, ["at"] = at });
        while (lines.Count > MostLines) lines.RemoveAt(0);

        static string? CommandIn(string text) =>
            GuildMessages.Read(text, out var kind, out var parameters) && kind == GuildMessages.INTERNAL_COMM ? parameters.FirstOrDefault() : null;
    }
}
