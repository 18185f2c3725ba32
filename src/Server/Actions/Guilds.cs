using System.Text.Json.Nodes;
using Stonewake.Rules.Arena;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Actions;

/// <summary>Finding, founding and leaving a guild, and who does what in it.</summary>
internal static class Guilds
{
    private static readonly string[] Parts = ["DETAIL", "INCOMING", "MEMBERS", "QUESTS", "RAIDS", "BANK", "CHAT"];

    [PlayerRequest("/api/guild/settings")]
    public static Answer Settings(ServerPlayer player, JsonObject arguments) => Answer.Json(player.Content.Guilds.Members("settings")!);

    [GameAction("guild/configs")]
    public static JsonObject Configs(ServerPlayer player, JsonObject arguments)
    {
        var configs = (JsonObject)player.Content.Guilds.Members("configs")!.DeepClone();
        var kicks = RecentKicks(player);
        configs["cooldownStartRaidAfterJoinSeconds"] = player.Halls.RaidPause;
        configs["numRecentKicks"] = kicks.Count;
        if (kicks.Count > 0) configs["oldestKick"] = kicks[0].Long("at");
        return configs;
    }

    [PlayerRequest("/api/guild/detail")]
    public static Answer Detail(ServerPlayer player, JsonObject arguments) => player.Halls.Own is { } own ? Answer.Json(own.Describe()) : new(204);

    [PlayerRequest("/api/guild/create")]
    public static Answer Create(ServerPlayer player, JsonObject arguments)
    {
        if (Define(player, arguments) is not { } definition) return new(403);
        // Somebody who did not hear the answer asks again, and has paid once.
        if (player.Halls.Own is { } own)
            return own.Json.Text("name") == definition.Text("name") && RoleOf(player, own) == Hall.Leader ? Founded(own) : new(405);
        if (IsTaken(player, definition.Text("name"), "")) return new(409);
        var price = player.Content.Table<Prices>()[0].GuildCreation;
        if (ServerContent.Goods(price).Any(good => player.Purse.Count(good.Good) < good.Amount)) return new(403);
        player.Purse.Pay(price);
        player.Counting.Spent(price, "hc");
        return Founded(player.Halls.Found(definition));

        static Answer Founded(Hall hall) => new(201, new JsonObject { ["id"] = hall.Id }.ToJsonString());
    }

    [PlayerRequest("/api/guild/edit")]
    public static Answer Edit(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(405);
        if (own.Id != arguments.Text("id")) return new(404);
        if (RoleOf(player, own) != Hall.Leader || Define(player, arguments) is not { } definition) return new(401);
        if (IsTaken(player, definition.Text("name"), own.Id)) return new(409);
        // When the guild becomes open, all who asked to join are in.
        var (opens, welcome) = (definition.Flag("public") && !own.IsPublic, own.Json.Text("welcome"));
        foreach (var (key, value) in definition) own.Json[key] = value?.DeepClone();
        own.Change("DETAIL");
        if (definition.Text("welcome") != welcome) own.Change("CHAT");
        if (opens)
            foreach (var (uid, _) in own.Door.ToArray()) LetIn(player, own, uid);
        return Answer.Empty;
    }

    /// <summary>Nobody closes a guild over the heads of its people.</summary>
    [PlayerRequest("/api/guild/delete")]
    public static Answer Delete(ServerPlayer player, JsonObject arguments) => Leave(player, arguments);

    [PlayerRequest("/api/guild/lock")]
    public static Answer Lock(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(404);
        if (RoleOf(player, own) != Hall.Leader) return new(401);
        own.Json["visible"] = !own.IsVisible;
        own.Change("DETAIL");
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/search")]
    public static Answer Search(ServerPlayer player, JsonObject arguments)
    {
        var name = arguments.Text("name").Trim();
        return List(player.Halls.All.Where(hall => hall.IsVisible && name.Length > 0
            && hall.Name.Contains(name, StringComparison.OrdinalIgnoreCase)),
            arguments);
    }

    /// <summary>Others each time, but always such that fit.</summary>
    [PlayerRequest("/api/guild/suggest")]
    public static Answer Suggest(ServerPlayer player, JsonObject arguments)
    {
        var (life, level) = (player.Halls.Life, player.Level);
        var round = life.Int("suggested");
        life["suggested"] = round + 1;
        var fitting = player.Halls.All.Where(hall => hall is { IsVisible: true, IsFull: false } && hall.Id != player.Halls.Own?.Id
            && hall.MinLevel <= level && hall.MinLeague <= LeagueGroupOf(player))
            .OrderBy(hall => Math.Abs(hall.Strength - level))
            .ToArray();
        return List(fitting.Length == 0 ? [] : fitting.Skip(round * arguments.Int("max") % fitting.Length).Concat(fitting).DistinctBy(static hall => hall.Id),
            arguments);
    }

    [PlayerRequest("/api/guild/join")]
    public static Answer Join(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is { } own) return own.Id == arguments.Text("guildId") ? Joined(own) : new(405);
        if (player.Halls.Find(arguments.Text("guildId")) is not { } hall) return new(404);
        if (Refusal(player, hall) is { } refusal) return refusal;
        if (!hall.IsPublic) return new(417);
        player.Halls.Enter(hall);
        return Joined(hall);

        static Answer Joined(Hall hall) => new JsonObject { ["guildId"] = hall.Id };
    }

    [PlayerRequest("/api/guild/member/details")]
    public static Answer Members(ServerPlayer player, JsonObject arguments) =>
        player.Halls.Own is { } own ? Answer.Json(new JsonObject { ["guildId"] = own.Id, ["members"] = own.DescribeMembers() }) : new(405);

    [PlayerRequest("/api/guild/member/leave")]
    public static Answer Leave(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is { } own)
        {
            if (RoleOf(player, own) == Hall.Leader && own.Members.Count > 1) return new(405);
            player.Halls.Leave(own);
        }
        return Answer.Json(new JsonObject { ["timeLeft"] = 0 });
    }

    [PlayerRequest("/api/guild/member/kick")]
    public static Answer Kick(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(405);
        var (uid, kicks) = (arguments.Text("memberId"), RecentKicks(player));
        if (kicks.Any(kick => kick.Text("uid") == uid)) return Answer.Empty;
        if (own.Members.Members(uid) is not { } member || uid == Text(player.Uid)) return new(404);
        if (!IsAbove(RoleOf(player, own), member.Text("role"))) return new(401);
        if (kicks.Count >= player.Content.Guilds.At("settings").Int("maxKicksPerDay")) return new(429);
        kicks.Add((JsonNode)new JsonObject { ["at"] = player.Now, ["uid"] = uid });
        if (Array.Find(own.Players, member => Text(member.Player.Uid) == uid) is { } other)
        {
            other.Player.Halls.Leave(other);
            other.Player.State("player")["kickedFromGuild"] = true;
        }
        own.Members.Remove(uid);
        own.Change("MEMBERS");
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/requests/incoming")]
    public static Answer Incoming(ServerPlayer player, JsonObject arguments) =>
        player.Halls.Own is { } own ? Answer.Json(new JsonObject { ["users"] = own.DescribeDoor() }) : new(405);

    /// <summary>Somebody who was let in learns it here.</summary>
    [PlayerRequest("/api/guild/requests/outgoing")]
    public static Answer Outgoing(ServerPlayer player, JsonObject arguments)
    {
        player.Halls.SettleRequest();
        var requests = new JsonArray();
        if (player.Halls.Life.Members("request") is { } request)
            requests.Add((JsonNode)new JsonObject
            {
                ["guildId"] = request.Text("guildId"), ["status"] = request.Text("status"),
                ["timeleft"] = Math.Max(0, request.Long("answer") - player.Now), ["guild"] = player.Halls.Find(request.Text("guildId"))?.Describe(),
            });
        return Answer.Json(new JsonObject { ["reqStatuses"] = requests });
    }

    [PlayerRequest("/api/guild/requests/send")]
    public static Answer Send(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not null) return new(405);
        if (player.Halls.Find(arguments.Text("guildId")) is not { } hall) return new(404);
        if (player.Halls.Life.Members("request") is { } waiting && waiting.Text("status") == "PENDING")
            return waiting.Text("guildId") == hall.Id ? Answer.Empty : new(429);
        if (Refusal(player, hall) is { } refusal) return refusal;
        if (hall.IsPublic) return new(417);
        player.Halls.Ask(hall);
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/requests/cancel")]
    public static Answer Cancel(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not null) return new(401);
        player.Halls.Withdraw();
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/requests/accept")]
    public static Answer Accept(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(410);
        if (RoleOf(player, own) == Hall.Member) return new(401);
        if (own.Members.ContainsKey(arguments.Text("uIdReq"))) return Answer.Empty;
        if (!own.Door.ContainsKey(arguments.Text("uIdReq"))) return new(404);
        if (own.IsFull) return new(403);
        LetIn(player, own, arguments.Text("uIdReq"));
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/requests/reject")]
    public static Answer Reject(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(405);
        if (RoleOf(player, own) == Hall.Member) return new(401);
        own.Door.Remove(arguments.Text("uIdReq"));
        own.Change("INCOMING");
        return Answer.Empty;
    }

    [PlayerRequest("/api/guild/requests/rejectall")]
    public static Answer RejectAll(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own) return new(405);
        if (RoleOf(player, own) == Hall.Member) return new(401);
        own.Door.Clear();
        own.Change("INCOMING");
        return Answer.Empty;
    }

    [GameAction("guild/member/promote")]
    public static JsonObject Promote(ServerPlayer player, JsonObject arguments) => ChangeRole(player, arguments, Hall.Member, Hall.Officer);

    [GameAction("guild/member/demote")]
    public static JsonObject Demote(ServerPlayer player, JsonObject arguments) => ChangeRole(player, arguments, Hall.Officer, Hall.Member);

    [GameAction("guild/member/switchleader")]
    public static JsonObject SwitchLeader(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || RoleOf(player, own) != Hall.Leader) return Code(401);
        if (own.Members.Members(arguments.Text("userId")) is not { } member || arguments.Text("userId") == Text(player.Uid)) return Code(404);
        var old = own.MemberOf(player.Uid)!;
        (member["role"], old["role"], old["ledUntil"]) = (Hall.Leader, Hall.Member, player.Now);
        own.Quests.ChangeLeader(player.UtcNow);
        own.Change("MEMBERS");
        return Code(200);
    }

    /// <summary>A counter for each part of the guild.</summary>
    [GameAction("guild/versioning")]
    public static JsonObject Versions(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || arguments.Text("guildId", own.Id) != own.Id) return new() { ["errorCode"] = 405 };
        var (known, versions) = (own.Json.Members("versions"), new JsonObject());
        foreach (var part in Parts) versions[part] = known.Int(part);
        versions["QUESTS"] = own.Quests.Version;
        return new() { ["versions"] = versions, ["questProgress"] = own.Quests.Progress.DeepClone() };
    }

    /// <summary>Cocoa keeps a guild awake.</summary>
    [GameAction("guild/potion/consume")]
    public static JsonObject BringCocoa(ServerPlayer player, JsonObject arguments)
    {
        var (sku, amount) = (arguments.Text("sku"), arguments.Int("quantity"));
        if (player.Halls.Own is not { } own || player.Content.Table<GuildPotion>()[sku] is not { } cup
            || amount < 1 || player.Purse.Count("guildPotion", sku) < amount) return GuildQuests.Refuse(405);
        player.Purse.Take("guildPotion", amount, sku);
        own.AddXP(player.UtcNow, player.Uid, (long)cup.Xp * amount);
        return [];
    }

    [GameAction("guild/kickedacknowledge")]
    public static JsonObject Acknowledge(ServerPlayer player, JsonObject arguments)
    {
        player.State("player").Remove("kickedFromGuild");
        return [];
    }

    private static JsonObject ChangeRole(ServerPlayer player, JsonObject arguments, string from, string to)
    {
        if (player.Halls.Own is not { } own) return Code(401);
        if (own.Members.Members(arguments.Text("userId")) is not { } member) return Code(404);
        if (!IsAbove(RoleOf(player, own), member.Text("role"))) return Code(401);
        if (member.Text("role") != from || to == Hall.Officer && !own.HasRoomForOfficers) return Code(405);
        member["role"] = to;
        own.Change("MEMBERS");
        return Code(200);
    }

    private static JsonObject Code(int code) => new() { ["code"] = code, ["message"] = "" };

    private static void LetIn(ServerPlayer player, Hall own, string uid)
    {
        if (own.IsFull) return;
        if (player.Town.Find(Hall.Number(uid)) is { Halls: var halls }) halls.LetIn(halls.Open(own.Id)!);
        if (player.People.Find(Hall.Number(uid)) is not { } person) return;
        own.Add(person.Uid, player.UtcNow);
        own.Change("INCOMING");
        own.Welcome(player.UtcNow, person);
    }

    /// <summary>None if the guild would take the player.</summary>
    private static Answer? Refusal(ServerPlayer player, Hall hall)
    {
        if (!hall.IsVisible) return new(423);
        if (hall.IsFull) return new(429);
        return hall.MinLevel > player.Level || hall.MinLeague > LeagueGroupOf(player) ? new Answer(406) : default(Answer?);
    }

    private static int LeagueGroupOf(ServerPlayer player) => player.Content.Table<TPVPLeague>()[player.State("pvp").Text("league")]?.Group ?? 0;

    private static Answer List(IEnumerable<Hall> halls, JsonObject arguments) =>
        Answer.Json(new JsonObject
        {
            ["guilds"] = new JsonArray([.. halls.Take(Math.Max(0, arguments.Int("max"))).Select(static hall => hall.Describe())]), ["timeLeft"] = -1
        });

    private static string RoleOf(ServerPlayer player, Hall own) => own.MemberOf(player.Uid).Text("role", Hall.Member);
    private static bool IsAbove(string role, string other) => role == Hall.Leader && other != Hall.Leader || role == Hall.Officer && other == Hall.Member;

    private static bool IsTaken(ServerPlayer player, string name, string by) =>
        player.Halls.All.Any(hall => hall.Id != by && hall.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    private static JsonArray RecentKicks(ServerPlayer player)
    {
        var life = player.Halls.Life;
        var kicks = life.EnsureItems("kicks");
        while (kicks.Count > 0 && Math.Abs(player.Now - kicks[0].Long("at")) > TimeSpan.MillisecondsPerDay) kicks.RemoveAt(0);
        return kicks;
    }

    /// <summary>What a player writes about his guild; none if it breaks the rules.</summary>
    private static JsonObject? Define(ServerPlayer player, JsonObject arguments)
    {
        var (settings, rules, content) = (player.Content.Guilds.At("settings"), arguments.At("gameData"), player.Content);
        var (name, words, welcome) = (arguments.Text("name").Trim(), arguments.Text("desc"), arguments.Text("chatWelcomeMessage"));
        if (!Fits(name, "NameLength") || !Fits(words, "DescriptionLength") || welcome.Length > settings.Int("maxWelcomeMessageLength")) return null;
        var data = new JsonObject { ["minLevel"] = Math.Max(1, rules.Int("minLevel", 1)), ["minLeague"] = rules.Int("minLeague", -1) };
        if (rules.Has("country")) data["country"] = rules.Text("country");
        if (!Take<TGuildEmblemShape>("emblemShape") || !Take<TGuildEmblemPattern>("emblemPattern")
            || !Take<TGuildEmblemLogo>("emblemLogo") || !Take<TGuildEmblemBackgroundColor>("emblemBackgroundColor")
            || !Take<TGuildEmblemPatternColor>("emblemPatternColor") || !Take<TGuildEmblemLogoColor>("emblemLogoColor")) return null;
        return new()
        {
            ["name"] = name, ["description"] = words, ["public"] = arguments.Flag("public"),
            ["visible"] = arguments.Flag("visible", true), ["welcome"] = welcome, ["gameData"] = data
        };

        bool Fits(string text, string length) => text.Length >= settings.Int("min" + length) && text.Length <= settings.Int("max" + length);

        bool Take<T>(string key) where T : class
        {
            data[key] = rules.Text(key);
            return content.Table<T>()[rules.Text(key)] is not null;
        }
    }
}
