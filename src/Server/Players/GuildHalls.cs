using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Actions;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Players;

/// <summary>The guilds of the town. Those that no player ever belonged to follow from their lot and the clock; the others are written down.</summary>
internal sealed class GuildHalls(ServerPlayer player)
{
    private const string Kind = "guild", State = "guildLife";
    private const int Largest = 30, Smallest = 6, FirstOwnId = 101;

    /// <summary>Experience that a guild gains in a day.</summary>
    private const int Growth = 1070;

    private const int Guilds = 24;

    /// <summary>Minutes until a guild has read a letter.</summary>
    private const double QuickestAnswer = 1, SlowestAnswer = 9;

    /// <summary>So many of the people may belong to a guild of the town. Later ones are free.</summary>
    public const int Townsfolk = Guilds * Largest;

    /// <summary>Who has played longest comes first.</summary>
    private readonly Lazy<Person[]> mates = new(() => [.. Enumerable.Range(0, Townsfolk)
        .Select(number => player.People[number])
        .OrderByDescending(person => person.DaysPlayed(player.People.Since))]);

    /// <summary>What the player has to do with guilds, wherever he is.</summary>
    public JsonObject Life => player.State(State);

    /// <summary>The player's guild as it is now; none if he has none.</summary>
    public Hall? Own
    {
        get
        {
            SettleRequest();
            return Life.Text("guild") is { Length: > 0 } id ? Open(id) : null;
        }
    }

    /// <summary>One that is written down.</summary>
    public Hall? Open(string id)
    {
        if (player.Shared.Find(Kind, id) is null) return null;
        var hall = new Hall(player, player.Shared.Change(Kind, id));
        hall.LiveUntil(player.UtcNow);
        return hall;
    }

    /// <summary>Any guild as it is now. Those that are written down live on with each look, and what has happened there is written, too.</summary>
    public Hall? Find(string id) =>
        player.Shared.Find(Kind, id) is not null ? Open(id) : Hall.Number(id) is > 0 and var number && number <= Guilds ? Make((int)number - 1) : null;

    /// <summary>Seconds from the player's coming until he may fight in the raids of his guild.</summary>
    public long RaidPause => Life.Long("raidPause");

    /// <summary>What the player does may count for quests of his guild.</summary>
    /// <param name="restarts">It has to be done anew.</param>
    /// <param name="fits">Asks more of a goal than that it waits for this.</param>
    public void Count(in Progress progress, bool restarts = false, Func<MissionGoal, bool>? fits = null)
    {
        if (Life.Text("guild") is { Length: > 0 } id && player.Shared.Find(Kind, id).Members("quests") is { Count: > 0 })
            new Hall(player, player.Shared.Change(Kind, id)).Quests.Count(progress, restarts, fits);
    }

    public IEnumerable<Hall> All =>
        Enumerable.Range(1, Guilds).Select(static number => Text(number))
            .Union(player.Shared.All(Kind).Select(static hall => hall.Key)).Select(Find).OfType<Hall>();

    public Hall Found(JsonObject definition)
    {
        var id = Text(Math.Max(FirstOwnId, 1 + player.Shared.All(Kind).Select(static hall => Hall.Number(hall.Key)).DefaultIfEmpty().Max()));
        definition["id"] = id;
        definition["founded"] = player.UtcNow.Ticks;
        player.Shared.Put(Kind, id, definition);
        var hall = new Hall(player, definition);
        Enter(hall, Hall.Leader);
        // A new guild gets two members beside its leader.
        for (var friend = 0; friend < 2; friend++)
            if (hall.FindNewcomer(player.UtcNow) is { } person)
            {
                hall.Add(person.Uid, player.UtcNow);
                // The founder speaks first.
                hall.Welcome(player.UtcNow.AddSeconds(10 * (friend + 1)), person);
            }
        hall.BeginAt(player.UtcNow);
        return hall;
    }

    /// <summary>The player becomes one of them.</summary>
    public void Enter(Hall hall, string role = Hall.Member)
    {
        if (player.Shared.Find(Kind, hall.Id) is null)
        {
            player.Shared.Put(Kind, hall.Id, hall.Json);
            hall.BeginAt(player.UtcNow.AddDays(-1));
            hall.LiveUntil(player.UtcNow);
        }
        hall.Add(player.Uid, player.UtcNow, role);
        hall.Quests.LiveUntil(player.UtcNow, player.UtcNow);
        hall.Quests.Welcome();
        hall.Raid.LiveUntil(player.UtcNow);
        // Who comes from another guild has to wait before the first raid.
        var pause = player.Content.Guilds.At("configs").Long("cooldownStartRaidAfterJoinSeconds");
        Life["raidPause"] = Life.Has("left") && player.Now - Life.Long("left") < pause * 1000 ? pause : 0;
        Withdraw();
        Life["guild"] = hall.Id;
        player.State("player")["guildId"] = hall.Id;
        player.Counting.Add(MissionCounters.JoinGuild());
    }

    public void Leave(Hall hall)
    {
        Missions.Keep(player);
        hall.Quests.SayGoodbye();
        hall.Raid.SendUnclaimed();
        hall.Members.Remove(Text(player.Uid));
        hall.Change("MEMBERS");
        if (hall.Members.Count == 0)
        {
            player.Shared.Remove(Kind, hall.Id);
            ChatRooms.Close(player, hall.Id);
        }
        hall.TellOthers(GuildMessages.INTERNAL_COMM_MEMBER_UPDATED, Text(player.Uid), GuildMessages.INTERNAL_COMM_MEMBER_UPDATED_KICK);
        Life["left"] = player.Now;
        Life.Remove("guild");
        Life.Remove("request");
        player.State("player")["guildId"] = "";
    }

    /// <summary>Nobody knows the player any more. What all share is with whoever came first, so no guild is left without him.</summary>
    public void LeaveForGood()
    {
        Withdraw();
        if (player == player.Town.First)
            foreach (var other in player.Shared.All(Kind).Select(hall => Open(hall.Key)!.Players).SelectMany(static members => members).ToArray())
                other.Player.Halls.Leave(other);
        if (Own is not { } own) return;
        Leave(own);
        if (own.LeaderId != 0 || own.Members.Count == 0) return;
        var heir = own.Members.OrderByDescending(static member => member.Value.Text("role") == Hall.Officer)
            .ThenBy(static member => member.Value.Long("joined")).First();
        heir.Value!["role"] = Hall.Leader;
        own.Quests.ChangeLeader(player.UtcNow);
    }

    /// <summary>Writes a letter to a guild that wants to be asked.</summary>
    public void Ask(Hall hall)
    {
        var minutes = QuickestAnswer + Random.Shared.NextDouble() * (SlowestAnswer - QuickestAnswer);
        Life["request"] = new JsonObject
        {
            ["guildId"] = hall.Id, ["status"] = "PENDING", ["answer"] = player.Now + (long)TimeSpan.FromMinutes(minutes).TotalMilliseconds
        };
        if (!hall.IsLedByPlayer) return;
        hall.Door[Text(player.Uid)] = player.Now;
        hall.Change("INCOMING");
    }

    /// <summary>Takes such a letter back.</summary>
    public void Withdraw()
    {
        if (Open(Life.Members("request").Text("guildId")) is { } hall && hall.Door.Remove(Text(player.Uid))) hall.Change("INCOMING");
        Life.Remove("request");
    }

    /// <summary>The game begins anew: a letter may have been answered meanwhile, and a battle was cut off.</summary>
    public void Settle() => Own?.Raid.SettleBattle();

    /// <summary>Townsfolk answer within ten minutes, and always kindly.</summary>
    public void SettleRequest()
    {
        if (Life.Members("request") is not { } request || request.Text("status") != "PENDING"
            || Calendar.Left(request, "answer", player, SlowestAnswer / (24 * 60)) > 0) return;
        if (Life.Text("guild").Length > 0 || Find(request.Text("guildId")) is not { IsFull: false } hall)
        {
            request["status"] = "REJECTED";
            return;
        }
        // A player who leads answers himself.
        if (!hall.IsLedByPlayer) LetIn(hall);
        else if (!hall.Door.ContainsKey(Text(player.Uid))) request["status"] = "REJECTED";
    }

    /// <summary>A guild has said yes.</summary>
    public void LetIn(Hall hall)
    {
        Enter(hall);
        // The player may be away. Whoever has let him in says it.
        hall.Tell(player.UtcNow, hall.LeaderId, GuildMessages.USER_JOINS, player.Name);
        Life["request"] = new JsonObject { ["guildId"] = hall.Id, ["status"] = "ACCEPTED" };
    }

    private Hall Make(int number)
    {
        var (lot, since) = (player.People.Lot.Of("guild").Of(number), player.People.Since);
        // The first ones are full of old hands, the last ones of beginners.
        var share = 1 - (number + lot.Of("age").Share) / Guilds;
        // Where anybody may walk in there is a free chair.
        var people =
            Enumerable.Range(0, Smallest + lot.Of("size").Below(Largest - Smallest + number % 2)).Select(place => mates.Value[number * Largest + place])
                .ToArray();
        var xp = (long)(Growth * (3 + 150 * share * share + Math.Max(0, (player.UtcNow - since).TotalDays)));
        var json = new JsonObject
        {
            ["id"] = Text(number + 1), ["public"] = number % 2 == 0, ["visible"] = true, ["xp"] = xp,
            ["gameData"] = new JsonObject
            {
                ["minLevel"] = number % 2 == 0 ? 1 : Math.Max(1, people.Min(person => person.Level(since)) / 5 * 5), ["minLeague"] = -1,
                ["emblemShape"] = Any<TGuildEmblemShape>(), ["emblemPattern"] = Any<TGuildEmblemPattern>(), ["emblemLogo"] = Any<TGuildEmblemLogo>(),
                // Three colours, never two of them the same.
                ["emblemBackgroundColor"] = Next<TGuildEmblemBackgroundColor>(0),
                ["emblemPatternColor"] = Next<TGuildEmblemPatternColor>(3), ["emblemLogoColor"] = Next<TGuildEmblemLogoColor>(7),
            },
        };
        var (hall, zeal) = (new Hall(player, json), people.Sum(static person => person.Zeal));
        foreach (var (place, person) in people.OrderByDescending(static person => person.Zeal).Index())
            hall.Add(person.Uid, since.AddDays(-3 - 100 * person.Taste.Of("guild").Share),
                place == 0 ? Hall.Leader : place <= people.Length / 8 ? Hall.Officer : Hall.Member, (long)(xp * person.Zeal / zeal));
        return hall;

        string Any<T>() where T : class, IEmblemPart => lot.Of(typeof(T).Name).Any(player.Content.Table<T>()).Sku;
        string Next<T>(int step) where T : class, IEmblemPart =>
            player.Content.Table<T>() is var colours ? colours[(lot.Of("colour").Below(colours.Count) + step) % colours.Count].Sku : "";
    }
}
