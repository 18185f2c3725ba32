using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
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
    private TimeSpan Grace => TimeSpan.FromSeconds(player.Content.Guilds.At("configs").Int("raidBattleGracePeriodSeconds"));

    private JsonObject Json => hall.Group("raid");
    private RaidRegion Region => player.Content.Table<RaidRegion>()[Json.Text("sku")]!;
    private DateTime Start => new(Json.Long("startedAt"), DateTimeKind.Utc);
    private JsonObject? Battle => Json.Members("battle");
    private long Own => Json.Long("damage");

    /// <summary>How often the creatures were rested since it began.</summary>
    private int Today => Region.Roster > 0 ? (int)((player.UtcNow - Start).TotalSeconds / Region.Roster) : 0;
    private int Tries => Json.Int("day") == Today ? Json.Int("tries") : 0;

    public string Id => Json.Text("id");
    public bool IsOver => Id.Length == 0 || player.UtcNow >= End;

    /// <summary>The player is in a battle that still counts.</summary>
    public bool IsFought => Battle is not null && player.UtcNow <= End + Grace;

    /// <summary>The last one has begun so short a time ago that there can be no other yet.</summary>
    public bool IsResting => Id.Length > 0 && player.UtcNow < Start.AddSeconds(Region.Cooldown);

    private bool HasOthers => hall.Townsfolk.Any();

    /// <summary>When nothing is left of the beast, or of the time.</summary>
    private DateTime End
    {
        get
        {
            if (!HasOthers) return Own < Region.Life ? Start.AddSeconds(Region.Duration) : Start;
            var wanted = (1 - (double)Own / Region.Life - PartPerBattle * Json.Int("battles")) / PartOfOthers;
            return Start.AddSeconds(Region.Duration * Math.Clamp(wanted, 0, 1));
        }
    }

    /// <summary>What all have done by now.</summary>
    public long Damage
    {
        get
        {
            if (!HasOthers) return Own;
            var at = player.UtcNow < End ? player.UtcNow : End;
            var others = PartOfOthers * Math.Max(0, (at - Start).TotalSeconds) / Region.Duration + PartPerBattle * Json.Int("battles");
            return Math.Min(Region.Life, Own + (long)Math.Round(others * Region.Life));
        }
    }

    public void ForgetFuture(DateTime now) => Hall.Bring(Json, "startedAt", now.Ticks);

    /// <summary>Who leads himself begins himself. Townsfolk begin one every few days, and another one as soon as the bank pays for it.</summary>
    public void LiveUntil(DateTime now)
    {
        if (hall.LeaderId == player.Uid) return;
        // The guild chooses a raid that fits the player's level.
        var region = player.Content.Table<RaidRegion>()[player.State("profile").Int("level", 1) switch { < 25 => 0, < 40 => 1, _ => 2 }];
        if (Id.Length == 0) Begin(region, now);
        else if (now >= Start + Rhythm) Begin(region, Start + Rhythm * Math.Floor((now - Start) / Rhythm));
        else if (!hall.IsLedBy(player.Uid) && IsOver && !IsResting && hall.Json.Long("orders") >= region.Orders)
        {
            hall.AddOrders(-region.Orders);
            Begin(region, now);
        }
    }

    /// <summary>What a battle that was cut off and the player's place have earned comes by letter.</summary>
    public void SendUnclaimed()
    {
        SettleBattle();
        if (Id.Length > 0) Pay(ClaimPlace());
    }

    public void Begin(RaidRegion region, DateTime at)
    {
        SendUnclaimed();
        var number = Json.Int("number") + 1;
        hall.Json["raid"] = new JsonObject { ["id"] = $"{hall.Id}-{number}", ["number"] = number, ["sku"] = region.Sku, ["startedAt"] = at.Ticks };
        hall.Change("RAIDS");
    }

    /// <returns>0, or why not: no try left, or somebody who is not rested.</returns>
    public int BeginBattle(IReadOnlyList<string> team)
    {
        SettleBattle();
        if (Region.HasLimit && Tries >= Region.Attempts) return 429;
        if (player.Now - hall.MemberOf(player.Uid).Long("joined") < player.Halls.RaidPause * 1000) return 425;
        if (team.Any(id => Creatures.At(id) is { } used && used.Number("hp") <= 0)) return 417;
        (Json["tries"], Json["day"]) = (Tries + 1, Today);
        Json["battle"] = new JsonObject { ["day"] = Today, ["team"] = new JsonArray([.. team.Take(MostFighters).Select(static id => JsonValue.Create(id))]) };
        return 0;
    }

    /// <summary>What is left of the creatures that have fought, by their ids. Those who are not here are rested.</summary>
    private JsonObject Creatures
    {
        get
        {
            if (Json.Members("creatures") is { } all && Json.Int("rested") == Today) return all;
            var rested = new JsonObject();
            (Json["creatures"], Json["rested"]) = (rested, Today);
            return rested;
        }
    }

    /// <summary>It goes home as it is. Whoever stays to a bad end is not fit for another battle.</summary>
    public void Escape(string creature, double life, JsonArray? cooldowns)
    {
        if (Battle?["team"] is not JsonArray team || team.FirstOrDefault(id => id.AsText() == creature) is not { } gone) return;
        team.Remove(gone);
        if (Battle.Int("day") == Today) Creatures[creature] = new JsonObject { ["hp"] = Math.Max(0, life), ["cooldowns"] = Turns(cooldowns) };
    }

    /// <summary>The beast goes on with its spells where it has stopped.</summary>
    public void Remember(int wave, JsonArray? cooldowns)
    {
        if (cooldowns is null || wave is < 0 or >= MostWaves) return;
        if (Json["cooldowns"] is not JsonObject all) Json["cooldowns"] = all = [];
        all[Text(wave)] = Turns(cooldowns);
    }

    private static JsonArray Turns(JsonArray? cooldowns) =>
        new([.. (cooldowns ?? []).Take(MostSpells).Select(static turns => JsonValue.Create(Math.Clamp(turns.AsInt(), 0, MostTurns)))]);

    /// <param name="damage">Since the battle began, so that a lost or doubled report changes nothing.</param>
    /// <returns>False if there is no such battle any more.</returns>
    public bool Hit(long damage)
    {
        if (!IsFought || Battle is not { } battle) return false;
        var more = Math.Clamp(damage - battle.Long("reported"), 0, Region.Life - Damage);
        battle["reported"] = Math.Max(damage, battle.Long("reported"));
        battle["damage"] = battle.Long("damage") + more;
        Json["damage"] = Own + more;
        return true;
    }

    /// <returns>What the battle pays.</returns>
    public (long Damage, string Rewards) EndBattle(bool won = false)
    {
        if (Battle is not { } battle) return (0, "");
        Json.Remove("battle");
        if (!won && battle.Int("day") == Today)
            foreach (var id in battle.Items("team") ?? []) Creatures[id.AsText()] = new JsonObject { ["hp"] = 0, ["cooldowns"] = Turns(null) };
        Json["battles"] = Json.Int("battles") + 1;
        hall.Change("RAIDS");
        var difficulty = player.Content.Table<RaidLevel>().First(level => level.Region == Region.Sku).DifficultyLevel;
        var damage = battle.Long("damage");
        return (damage,
            player.Content.Table<RaidRung>()
                .Where(rung => rung.LevelDifficulty == difficulty && rung.MinDamage <= damage)
                .MaxBy(static rung => rung.MinDamage)
                ?.Reward
                ?? "");
    }

    /// <summary>What the player's place pays when it is over; empty if he gets nothing, or has it.</summary>
    public string ClaimPlace()
    {
        if (!IsOver || Json.Flag("rewarded")) return "";
        SettleBattle();
        var ranking = Ranking;
        Json["rewarded"] = true;
        return player.Content.Tables.RaidPrizeOf(Region.Sku, 1 + ranking.FindIndex(helper => helper.Uid == player.Uid), ranking.Count, hall.Seats, Own);
    }

    public JsonObject Describe()
    {
        var status = new JsonObject { ["attempts"] = Id.Length > 0 ? Tries : 0 };
        if (Id.Length == 0) return status;
        var (now, end) = (player.UtcNow, End);
        status["raid"] = new JsonObject
        {
            ["raidId"] = Id, ["raidSku"] = Region.Sku, ["totalDamageDealt"] = Damage, ["startedAt"] = Start.Ticks,
            ["timeActive"] = (long)(now - Start).TotalMilliseconds, ["timeToExpire"] = (long)(end - now).TotalMilliseconds,
        };
        if (!IsOver)
            status["fighting"] = new JsonArray([.. hall.Townsfolk.Where(person => person.IsThere(now))
                .Select(static person => JsonValue.Create(Text(person.Uid)))]);
        status["rewarded"] = Json.Flag("rewarded");
        status["creatures"] = Creatures.DeepClone();
        if (Json.Members("cooldowns") is { } cooldowns) status["bossCooldownsPerWave"] = cooldowns.DeepClone();
        status["leaderboard"] = new JsonArray([.. Ranking.Select(static helper => new JsonObject { ["uid"] = Text(helper.Uid), ["score"] = helper.Score })]);
        return status;
    }

    private List<(long Uid, long Score)> Ranking
    {
        get
        {
            var lot = hall.Lot.Of("raid").Of(Json.Int("number"));
            var people = hall.Townsfolk.Select(person => (person.Uid, Part: person.Zeal * (0.3 + lot.Of((int)person.Uid).Share))).ToArray();
            var (parts, others) = (people.Sum(static person => person.Part), Damage - Own);
            return [.. people.Select(person => ((long)person.Uid, (long)Math.Round(others * person.Part / parts)))
                .Append((player.Uid, Own))
                .Where(static helper => helper.Item2 > 0)
                .OrderByDescending(static helper => helper.Item2).ThenBy(static helper => helper.Item1)];
        }
    }

    /// <summary>The game was closed in the middle of a battle.</summary>
    public void SettleBattle() => Pay(EndBattle().Rewards);

    private void Pay(string rewards)
    {
        if (rewards.Length > 0) Claims.Roll(player, rewards, Source, byLetter: true);
    }
}
