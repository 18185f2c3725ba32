using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Actions;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Players;

/// <summary>The beast that a guild fights, or has fought last. What the others do to it follows from the clock.</summary>
internal sealed class HallRaid(ServerPlayer player, Hall hall)
{
    /// <summary>The part of its life that others take in the whole time, and what they add for each battle of the player.</summary>
    private const double PartOfOthers = 0.7, PartPerBattle = 0.02;

    private const string Source = "rds";

    /// <summary>The longest lists that the game can report of a battle; longer ones are cut off.</summary>
    private const int MostFighters = 5, MostWaves = 20, MostSpells = 10, MostTurns = 100;

    /// <summary>Where townsfolk lead, a raid begins so often.</summary>
    private static readonly TimeSpan Rhythm = TimeSpan.FromDays(4);

    /// <summary>A battle that runs at the end may be fought out.</summary>
    private TimeSpan Grace => Span("raidBattleGracePeriodSeconds");

    /// <summary>So long a prize waits to be fetched.</summary>
    private TimeSpan Rewardable => Span("timeRewardableAfterExpiredSeconds");

    private TimeSpan Span(string key) => TimeSpan.FromSeconds(player.Content.Guilds.At("configs").Int(key));

    private JsonObject Json => hall.Group("raid");
    private RaidRegion Region => player.Content.Table<RaidRegion>()[Json.Text("sku")]!;
    private DateTime Start => new(Json.Long("startedAt"), DateTimeKind.Utc);
    private JsonObject? Battle => Own.Members("battle");

    /// <summary>What the player has done in it.</summary>
    private JsonObject Own => hall.PartIn(Json);

    /// <summary>The life that all players have taken from the beast, and their battles.</summary>
    private long Taken => Hall.Sum(Json, static part => part.Long("damage"));
    private long Battles => Hall.Sum(Json, static part => part.Long("battles"));

    /// <summary>All damage that the player's teams have done.</summary>
    private long Score => Own.Long(Own.Has("score") ? "score" : "damage");

    /// <summary>How often the creatures were rested since it began.</summary>
    private int Today => Region.Roster > 0 ? (int)((player.UtcNow - Start).TotalSeconds / Region.Roster) : 0;
    private int Tries => Own.Int("day") == Today ? Own.Int("tries") : 0;

    public string Id => Json.Text("id");
    public bool IsOver => Id.Length == 0 || player.UtcNow >= End;

    /// <summary>The player has begun a battle that was not paid yet.</summary>
    public bool HasBattle => Battle is not null;

    /// <summary>The player is in a battle that still counts.</summary>
    public bool IsFought => Battle is not null && player.UtcNow <= End + Grace;

    /// <summary>The last one has begun so short a time ago that there can be no other yet.</summary>
    public bool IsResting => Id.Length > 0 && player.UtcNow < Start.AddSeconds(Region.Cooldown);

    private bool HasOthers => hall.Townsfolk.Any();
    private DateTime Deadline => Start + Time;

    /// <summary>Where content doesn't say how long a raid may take, it lasts until townsfolk would begin the next one.</summary>
    private TimeSpan Time => Region.Duration > 0 ? TimeSpan.FromSeconds(Region.Duration) : Rhythm;
    private long Life => Region.Life > 0 ? Region.Life : Math.Max(1, Json.Long("life"));

    /// <summary>Nothing is left of the beast.</summary>
    private bool IsWon => Damage >= Life;

    /// <summary>When nothing is left of the beast, or of the time.</summary>
    private DateTime End
    {
        get
        {
            if (Json.Has("fallen")) return new(Json.Long("fallen"), DateTimeKind.Utc);
            if (!HasOthers) return Taken < Life ? Deadline : Start;
            var wanted = (1 - (double)Taken / Life - PartPerBattle * Battles) / PartOfOthers;
            return Start + Time * Math.Clamp(wanted, 0, 1);
        }
    }

    /// <summary>What all have done by now.</summary>
    public long Damage
    {
        get
        {
            if (Json.Has("fallen")) return Life;
            if (!HasOthers) return Taken;
            var at = player.UtcNow < End ? player.UtcNow : End;
            var others = PartOfOthers * Math.Max(0, (at - Start).TotalSeconds) / Time.TotalSeconds + PartPerBattle * Battles;
            return Math.Min(Life, Taken + (long)Math.Round(others * Life));
        }
    }

    public void ForgetFuture(DateTime now)
    {
        Hall.Bring(Json, "startedAt", now.Ticks);
        Hall.Bring(Json, "fallen", now.Ticks);
    }

    /// <summary>Who leads himself begins himself. Townsfolk begin one every few days, and another one as soon as the bank pays for it.</summary>
    public void LiveUntil(DateTime now)
    {
        if (Id.Length > 0 && IsOver && !Json.Flag("over"))
        {
            Json["over"] = true;
            hall.Change("RAIDS");
            TellAll(End);
        }
        // Nobody can fetch a prize from a beast that is still awake.
        if (Id.Length > 0 && now > End + (IsWon ? Rewardable : Grace))
            foreach (var member in hall.Players) member.Raid.PayPlace();
        if (hall.IsLedByPlayer) return;
        // The guild chooses a raid that fits the player's level, is offered, and whose beast it knows.
        RaidRegion[] known = [.. player.Content.Table<RaidRegion>().Where(static region => region is { InGame: true, Life: > 0 })];
        if (known.Length == 0) return;
        var region = known[Math.Min(player.Level switch { < 25 => 0, < 40 => 1, _ => 2 }, known.Length - 1)];
        if (Id.Length == 0) BeginForOthers(region, now);
        else if (now >= Start + Rhythm) BeginForOthers(region, Start + Rhythm * Math.Floor((now - Start) / Rhythm));
        // Whoever is still at it when the beast falls fights to the end.
        else if (!hall.Players.Any(member => hall.IsLedBy(member.Player.Uid) || member.Raid.IsFought)
            && IsOver && !IsResting && hall.Json.Long("orders") >= PriceOf(region).Orders)
        {
            hall.AddOrders(-PriceOf(region).Orders);
            BeginForOthers(region, now);
        }
    }

    private void BeginForOthers(RaidRegion region, DateTime at)
    {
        Begin(region, at);
        TellAll(at);
    }

    /// <summary>As the game of whoever did it would.</summary>
    private void TellAll(DateTime at) => hall.Tell(at, 0, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COMM_RAID_UPDATED);

    /// <summary>What a battle that was cut off and the player's place have earned comes by letter.</summary>
    public void SendUnclaimed()
    {
        SettleBattle();
        if (Id.Length > 0) PayPlace();
    }

    private void PayPlace() => Pay(ClaimPlace());

    /// <summary>What its beginning costs the guild's bank, and whoever begins it.</summary>
    public static (int Orders, SimpleReward[] Goods) PriceOf(RaidRegion region)
    {
        var price = ServerContent.Goods(region.Price).ToLookup(static good => good.Good == "battleCommand");
        return (price[true].Sum(static good => good.Amount), [.. price[false]]);
    }

    /// <param name="life">Of the beast, if content doesn't say it.</param>
    public void Begin(RaidRegion region, DateTime at, long life = 0)
    {
        foreach (var member in hall.Players) member.Raid.SendUnclaimed();
        var number = Json.Int("number") + 1;
        hall.Json["raid"] = new JsonObject { ["id"] = $"{hall.Id}-{number}", ["number"] = number, ["sku"] = region.Sku, ["startedAt"] = at.Ticks };
        if (region.Life == 0) hall.Json["raid"]!["life"] = life;
        hall.Change("RAIDS");
    }

    /// <returns>0, or why not: no try left, or somebody who is not rested.</returns>
    public int BeginBattle(IReadOnlyList<string> team)
    {
        SettleBattle();
        if (Region.HasLimit && Tries >= Region.Attempts) return 429;
        if (player.Now - hall.MemberOf(player.Uid).Long("joined") < player.Halls.RaidPause * 1000) return 425;
        if (team.Any(id => Creatures.At(id) is { } used && used.Number("hp") <= 0)) return 417;
        (Own["tries"], Own["day"]) = (Tries + 1, Today);
        hall.Change("RAIDS");
        Own["battle"] = new JsonObject { ["day"] = Today, ["team"] = new JsonArray([.. team.Take(MostFighters).Select(static id => JsonValue.Create(id))]) };
        return 0;
    }

    private JsonArray Team => new([.. (Battle.Items("team") ?? [])
        .Select(id => player.Documents.Find("creature", id.AsText())?.DeepClone()).OfType<JsonObject>()]);

    /// <summary>What is left of the creatures that have fought, by their ids. Those who are not here are rested.</summary>
    private JsonObject Creatures
    {
        get
        {
            if (Own.Members("creatures") is { } all && Own.Int("rested") == Today) return all;
            var rested = new JsonObject();
            (Own["creatures"], Own["rested"]) = (rested, Today);
            return rested;
        }
    }

    /// <summary>Somebody new who gets the id of a creature that has left is rested.</summary>
    public void Forget(string creature)
    {
        if (Id.Length > 0) Own.Members("creatures")?.Remove(creature);
    }

    /// <summary>It goes home as it is. Whoever stays to a bad end is not fit for another battle.</summary>
    public void Escape(string creature, double life, double speed, JsonArray? cooldowns)
    {
        if (Battle?["team"] is not JsonArray team || team.FirstOrDefault(id => id.AsText() == creature) is not { } gone) return;
        team.Remove(gone);
        if (Battle.Int("day") == Today)
            Creatures[creature] = new JsonObject { ["hp"] = (long)Math.Max(0, life), ["speedBar"] = speed, ["cooldowns"] = Turns(cooldowns) };
    }

    /// <summary>The beast goes on with its spells where it has stopped.</summary>
    public void Remember(int wave, JsonArray? cooldowns)
    {
        if (cooldowns is null || wave is < 0 or >= MostWaves) return;
        Json.EnsureMembers("cooldowns")[Text(wave)] = Turns(cooldowns);
    }

    private static JsonArray Turns(JsonArray? cooldowns) =>
        new([.. (cooldowns ?? []).Take(MostSpells).Select(static turns => JsonValue.Create(Math.Clamp(turns.AsInt(), 0, MostTurns)))]);

    /// <param name="damage">What the team has done since the last report.</param>
    /// <param name="taken">The life that the beast has lost by it.</param>
    /// <returns>False if there is no such battle any more.</returns>
    public bool Hit(long damage, long taken)
    {
        if (!IsFought || Battle is not { } battle) return false;
        var wasWon = IsWon;
        battle["damage"] = battle.Long("damage") + Math.Max(0, damage);
        Own["score"] = Score + Math.Max(0, damage);
        Own["damage"] = Own.Long("damage") + Math.Clamp(taken, 0, Life - Damage);
        // The last blow ends it now, and not when the others would have come to it.
        if (!wasWon && IsWon) Json["fallen"] = player.UtcNow.Ticks;
        return true;
    }

    /// <returns>What the battle pays.</returns>
    public string EndBattle()
    {
        if (Battle is not { } battle) return "";
        Own.Remove("battle");
        if (!IsWon && battle.Int("day") == Today)
            foreach (var id in battle.Items("team") ?? []) Creatures[id.AsText()] = new JsonObject { ["hp"] = 0, ["cooldowns"] = Turns(null) };
        Own["battles"] = Own.Int("battles") + 1;
        hall.Change("RAIDS");
        var difficulty = player.Content.Table<RaidLevel>().First(level => level.Region == Region.Sku).DifficultyLevel;
        return player.Content.Table<RaidRung>()
            .Where(rung => rung.LevelDifficulty == difficulty && rung.MinDamage <= battle.Long("damage"))
            .MaxBy(static rung => rung.MinDamage)
            ?.Reward
            ?? "";
    }

    /// <summary>What the player's place pays when it is over; empty if he gets nothing, or has it.</summary>
    private string PlacePrize
    {
        get
        {
            if (!IsOver || Own.Flag("rewarded")) return "";
            var ranking = Ranking;
            return player.Content.Tables.RaidPrizeOf(Region.Sku, 1 + ranking.FindIndex(helper => helper.Uid == player.Uid), ranking.Count, hall.Seats);
        }
    }

    /// <summary>Shows what waits for the player, as often as he asks. Whatever is drawn stays the same.</summary>
    public JsonObject Offer()
    {
        if (!IsWon || PlacePrize is not { Length: > 0 } formula) return [];
        if (Own["prize"] is not JsonArray) Own["prize"] = SummonRolls.Goods(player, formula);
        return new()
        {
            ["rewards"] = Own["prize"]!.DeepClone(), ["raid"] = new JsonObject { ["raidSku"] = Region.Sku, ["raidId"] = Id }, ["leaderboard"] = Leaderboard,
        };
    }

    /// <returns>The formula of the prize; empty if there is none, or none any more.</returns>
    public string ClaimPlace()
    {
        var prize = PlacePrize;
        if (IsOver) Own["rewarded"] = true;
        Own.Remove("prize");
        return prize;
    }

    /// <summary>A raid that the player is done with is told of as well: it says when there can be another one.</summary>
    public JsonObject Describe()
    {
        if (Id.Length == 0) return [];
        var now = player.UtcNow;
        var raid = new JsonObject
        {
            ["raidId"] = Id, ["raidSku"] = Region.Sku, ["totalDamageDealt"] = Damage, ["startedAt"] = Start.Ticks,
            ["timeActive"] = (long)(now - Start).TotalMilliseconds, ["timeToExpire"] = (long)(Deadline - now).TotalMilliseconds,
        };
        if (IsWon) raid["timeSinceFinish"] = (long)(now - End).TotalMilliseconds;
        var status = new JsonObject
        {
            // That the time of a beast has run out is told first.
            ["raid"] = raid, ["attempts"] = Tries, ["rewarded"] = IsWon && Own.Flag("rewarded"), ["creatures"] = Creatures.DeepClone(),
        };
        if (Json.Members("cooldowns") is { } cooldowns) status["bossCooldownsPerWave"] = cooldowns.DeepClone();
        return status;
    }

    /// <summary>How far all are, and who is at it now.</summary>
    public JsonObject DescribeProgress()
    {
        var now = player.UtcNow;
        return new()
        {
            ["raid"] = new JsonObject { ["totalDamageDealt"] = Damage }, ["leaderboard"] = Leaderboard,
            ["attacks"] = new JsonArray([.. hall.Townsfolk.Where(person => !IsOver && person.IsThere(now)).Select(person => new JsonObject
            {
                ["userId"] = Text(person.Uid), ["attackers"] = person.Team(person.DaysPlayed(now)).Creatures,
            }).Concat(hall.Players.Where(member => member != hall && member.Raid.IsFought).Select(static member => new JsonObject
            {
                ["userId"] = Text(member.Player.Uid), ["attackers"] = member.Raid.Team,
            }))]),
        };
    }

    /// <summary>After a report; with the moment of the last blow if there was one.</summary>
    public JsonObject DescribeDamage()
    {
        var reply = new JsonObject { ["totalDamageDealt"] = Damage };
        if (IsWon) reply["finishedAt"] = Text(new DateTimeOffset(End, TimeSpan.Zero).ToUnixTimeMilliseconds());
        return reply;
    }

    private JsonArray Leaderboard => new([.. Ranking.Select(static helper => new JsonObject { ["uid"] = Text(helper.Uid), ["score"] = helper.Score })]);

    private List<(long Uid, long Score)> Ranking
    {
        get
        {
            var lot = hall.Lot.Of("raid").Of(Json.Int("number"));
            var people = hall.Townsfolk.Select(person => (person.Uid, Part: person.Zeal * (0.3 + lot.Of((int)person.Uid).Share))).ToArray();
            var (parts, others) = (people.Sum(static person => person.Part), Damage - Taken);
            return [.. people.Select(person => ((long)person.Uid, (long)Math.Round(others * person.Part / parts)))
                .Concat(hall.Players.Select(static member => (member.Player.Uid, member.Raid.Score)))
                .Where(static helper => helper.Item2 > 0)
                .OrderByDescending(static helper => helper.Item2)
                // As the game does, for which ids are texts.
                .ThenBy(static helper => Text(helper.Item1), StringComparer.Ordinal)];
        }
    }

    /// <summary>The game was closed in the middle of a battle.</summary>
    public void SettleBattle() => Pay(EndBattle());

    private void Pay(string rewards)
    {
        if (rewards.Length > 0) Claims.Roll(player, rewards, Source, byLetter: true);
    }
}
