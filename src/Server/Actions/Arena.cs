using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Arena;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Contests against the teams of others, in seasons of a week.</summary>
internal static class Arena
{
    private const string State = "pvp";

    /// <summary>Of a contest's result, what moves the player's skill.</summary>
    private const double Learning = 60;

    /// <summary>As many contests begin gently, and as many opponents do not come again at once.</summary>
    private const int EasyContests = 3, Remembered = 6;

    /// <summary>The arena's part of the whole state.</summary>
    public static void AddTo(JsonObject whole, ServerPlayer player)
    {
        var state = Begin(player);
        var data = new JsonObject
        {
            ["defenders"] = Defenders(player), ["currentWinStreak"] = state.Int("currentWinStreak"),
            ["seasonWinStreak"] = state.Int("seasonWinStreak"), ["score"] = state.At("season").Long("score"),
        };
        if (state.Has("league")) data["currentLeague"] = state.Text("league");
        if (state.Remove("gaveUp")) data["gaveUp"] = true;
        whole["pvpData"] = data;
        whole["stats"] = new JsonObject
        {
            ["daysWithoutPvP"] = state.Has("played") ? Math.Max(0, (player.Now - state.Long("played")) / TimeSpan.MillisecondsPerDay) : 0,
            ["playedLeagues"] = state["leagues"]?.DeepClone() ?? new JsonArray(),
        };
    }

    [GameAction("pvp/info")]
    public static JsonObject Info(ServerPlayer player, JsonObject arguments)
    {
        var state = Begin(player);
        var reply = new JsonObject { ["currentSeason"] = Name(Period.WeekOf(player.UtcNow)), ["pendingSeasonRewards"] = Seasons.Pending(player, state) };
        if (state.Has("lastSeason")) reply["lastPlayedSeason"] = state.Text("lastSeason");
        return reply;
    }

    [GameAction("pvp/leaderboard/current")]
    public static JsonObject Current(ServerPlayer player, JsonObject arguments)
    {
        var (state, season) = (Begin(player), Period.WeekOf(player.UtcNow));
        return new()
        {
            ["leaderboard"] = state.Members("season") is { } own
                ? Rows(Seasons.Table(player, season, state.Text("league"), own, player.UtcNow))
                : new JsonArray(),
            ["validFor"] = Calendar.Until(season.End, player), ["score"] = (long)Skill(state),
        };
    }

    /// <summary>The four highest leagues are the best hundred.</summary>
    [GameAction("pvp/leaderboard/top")]
    public static JsonObject Top(ServerPlayer player, JsonObject arguments)
    {
        const int shown = 4;
        var (state, season, rivals) = (Begin(player), Period.WeekOf(player.UtcNow), new Rivals(player));
        var own = state.Members("season");
        var boards = new JsonObject();
        foreach (var league in rivals.Leagues.TakeLast(shown))
            boards[league.Sku] = Rows(Seasons.Table(player, season, league.Sku, state.Text("league") == league.Sku ? own : null, player.UtcNow));
        var reply = new JsonObject { ["leaderboard"] = boards, ["score"] = (long)Skill(state) };
        if (own is not null && rivals.Leagues[state.Text("league")] is { } mine)
            reply["rank"] = rivals.Leagues.Count(league => league.Sort > mine.Sort) * rivals.Settings.NumberOfUserInGroup
                + Seasons.PositionOf(player, Seasons.Table(player, season, mine.Sku, own, player.UtcNow));
        return reply;
    }

    /// <summary>The same opponent until he was fought: who leaves the screen passes nobody by for nothing.</summary>
    [GameAction("pvp/matchmaking/next")]
    public static JsonObject Next(ServerPlayer player, JsonObject arguments)
    {
        var state = Begin(player);
        var price = new Rivals(player).Settings.PassPointPrice;
        state.Remove("revenge");
        if (arguments.Flag("use") && PassPoints.Count(player, state) >= price)
        {
            PassPoints.Use(player, state, price);
            Meet(state, state.Long("opponent"));
            state.Remove("opponent");
        }
        if (player.People.Find(state.Long("opponent")) is not { } opponent) state["opponent"] = (opponent = Find(player, state)).Uid;
        return Describe(player, state, opponent);
    }

    /// <summary>Only against somebody who was here.</summary>
    [GameAction("pvp/revenge")]
    public static JsonObject Revenge(ServerPlayer player, JsonObject arguments)
    {
        var (state, uid) = (Begin(player), arguments.Long("enemyId"));
        if (player.People.Find(uid) is not { } opponent || !Visitors.CanBeRevenged(player, uid)) return [];
        state["revenge"] = uid;
        return Describe(player, state, opponent);
    }

    [GameAction("pvp/refill")]
    public static JsonObject Refill(ServerPlayer player, JsonObject arguments)
    {
        var settings = new Rivals(player).Settings;
        player.Spend("hc", settings.HCRefillPassPoint);
        PassPoints.Fill(player, Begin(player));
        return new() { ["passPoint"] = settings.MaxPassPoint };
    }

    [GameAction("pvp/defenders")]
    public static JsonObject? Defend(ServerPlayer player, JsonObject arguments)
    {
        var team = Own(player, arguments.Items("defenders"));
        if (team.Length > 0) Begin(player)["defenders"] = new JsonArray([.. team]);
        return null;
    }

    /// <summary>A team with somebody else's creatures begins nothing, so nothing comes of it.</summary>
    [GameAction("pvp/battle/start")]
    public static JsonObject Start(ServerPlayer player, JsonObject arguments)
    {
        var state = Begin(player);
        var opponent = player.People.Find(state.Long(state.Has("revenge") ? "revenge" : "opponent"));
        if (opponent is null || Own(player, arguments.Items("attackingCreatures")).Length == 0) return [];
        var price = new Rivals(player).Settings.PVPBattleEnergyPrice;
        player.Purse.Take("pvpEnergy", price);
        Seasons.TakePart(player, state);
        state["battle"] = new JsonObject
        {
            ["season"] = Name(Period.WeekOf(player.UtcNow)), ["opponent"] = opponent.Uid, ["skill"] = Rivals.SkillOf(opponent, player.UtcNow)
        };
        if (state.Has("revenge")) Visitors.Revenged(player, opponent.Uid);
        player.Counting.Add(MissionCounters.incByDungeon_PVP_WinFight("fight"));
        player.Counting.Add(MissionCounters.incByDungeon_PVP_SpendCurrencyDungeon("pvpEnergy", price));
        return new() { ["pvpEnergy"] = player.Purse.Count("pvpEnergy") };
    }

    /// <summary>The end of the battle says the same.</summary>
    [GameAction("pvp/reward/winstreak")]
    public static JsonObject Streak(ServerPlayer player, JsonObject arguments) => [];

    /// <summary>A contest that was begun and never ended is lost: nobody saves a run by closing the program.</summary>
    public static void GiveUp(ServerPlayer player)
    {
        if (!player.State(State).Has("battle")) return;
        End(player, []);
        player.State(State)["gaveUp"] = true;
    }

    [GameAction("pvp/battle/end")]
    public static JsonObject End(ServerPlayer player, JsonObject arguments)
    {
        var state = Begin(player);
        if (state.Members("battle") is not { } battle) return [];
        var (won, skill, rivals) = (arguments.Flag("success"), Skill(state), new Rivals(player));
        state.Remove("battle");
        state.Remove("revenge");
        Meet(state, battle.Long("opponent"));
        if (state.Long("opponent") == battle.Long("opponent")) state.Remove("opponent");
        state["contests"] = state.Int("contests") + 1;
        state["played"] = player.Now;

        var difference = (int)(battle.Number("skill") - skill);
        var expected = 1 / (1 + 0.5 * Math.Pow(10, difference / 400.0));
        state["skill"] = Math.Max(0, skill + Learning * ((won ? 1 : 0) - expected));
        var row = TPVPRewards.Of(player.Content.Table<TPVPRewards>(), difference)!;
        var points = (int)ServerContent.Goods(won ? row.VictoryPoints : row.DefeatPoints)
            .Where(static good => good.Good == "rankingPoint")
            .Sum(static good => good.Amount);
        Seasons.Count(state, battle.Text("season"), battle.Text("opponent"), won, points);
        state["seasonWinStreak"] = won ? state.Int("seasonWinStreak") + 1 : 0;
        state["currentWinStreak"] = won ? state.Int("currentWinStreak") + 1 : 0;
        CountMissions(player, state, arguments, won);

        var streak = state.Int("seasonWinStreak");
        Claims.Open(player, "pvp/battle/end",
            Join(won ? row.VictoryPoints : "", won ? row.VictoryRewards : row.DefeatRewards,
                player.Content.Table<TPVPWinStreakBonus>()[0].getBonusRewardByWinStreak(streak)),
            "btl");
        Claims.Open(player, "pvp/battle/end", rivals.Leagues[state.Text("league")]?.rewardByWinStreak(streak) ?? "", "wst");
        return new()
        {
            ["league"] = state.Text("league"), ["rankingDifference"] = difference, ["scoreDelta"] = (int)(Skill(state) - skill), ["rankingDelta"] = points
        };
    }

    [GameAction("pvp/reward/apply")]
    public static JsonObject Apply(ServerPlayer player, JsonObject arguments)
    {
        var state = Begin(player);
        Seasons.Collect(player, state, arguments.Text("seasonId"));
        return state.Has("league") ? new() { ["league"] = state.Text("league") } : [];
    }

    [GameAction("pvp/historic")]
    public static JsonObject Historic(ServerPlayer player, JsonObject arguments)
    {
        Begin(player);
        return new() { ["battleLog"] = Visitors.Log(player) };
    }

    public static string Name(Period season) => season.Number.ToString(CultureInfo.InvariantCulture);

    public static double Skill(JsonObject state) => state.Number("skill", Rivals.FirstSkill);

    /// <summary>Creatures that are gone have left the home team.</summary>
    public static JsonArray Defenders(ServerPlayer player) => new([.. Own(player, player.State(State).Items("defenders"))]);

    /// <summary>What has happened until now, and the state that it has led to.</summary>
    private static JsonObject Begin(ServerPlayer player)
    {
        var state = player.State(State);
        Visitors.Come(player, state);
        Seasons.Close(player, state);
        return state;
    }

    private static JsonNode[] Own(ServerPlayer player, JsonArray? ids) =>
        [.. (ids ?? []).Where(id => player.Documents.Find("creature", id.AsText()) is not null).Take(4).Select(static id => JsonValue.Create(id.AsText()))];

    /// <summary>Somebody of like skill, rather from the player's own league than from another.</summary>
    private static Person Find(ServerPlayer player, JsonObject state)
    {
        const int choice = 5;
        const double otherLeague = 20;
        var (rivals, now) = (new Rivals(player), player.UtcNow);
        var league = rivals.Leagues[state.Text("league")]?.Sort ?? 0;
        var met = (state.Items("met") ?? []).Select(static uid => uid.AsLong()).ToHashSet();
        var near = rivals.In(Period.WeekOf(now))
            .SelectMany(static (people, number) => people.Select(person => (Person: person, League: number)))
            .Where(other => !met.Contains(other.Person.Uid))
            .OrderBy(other => Math.Abs(Rivals.SkillOf(other.Person, now) - Skill(state)) + otherLeague * Math.Abs(other.League - league))
            .Take(choice)
            .ToArray();
        return near[Random.Shared.Next(near.Length)].Person;
    }

    private static void Meet(JsonObject state, long uid)
    {
        var met = state.EnsureItems("met");
        met.Add(uid);
        while (met.Count > Remembered) met.RemoveAt(0);
    }

    private static JsonObject Describe(ServerPlayer player, JsonObject state, Person opponent)
    {
        var (now, season, rivals) = (player.UtcNow, Period.WeekOf(player.UtcNow), new Rivals(player));
        var (creatures, runes) = opponent.Team(state.Int("contests") < EasyContests ? 0 : opponent.DaysPlayed(now));
        return new()
        {
            ["passPoint"] = PassPoints.Count(player, state), ["time"] = PassPoints.Left(player, state),
            ["currentEnemy"] = new JsonObject
            {
                ["userId"] = opponent.Uid.ToString(CultureInfo.InvariantCulture), ["name"] = opponent.Name,
                ["level"] = opponent.Level(now), ["avatar"] = opponent.Avatar(opponent.Level(now)),
                ["league"] = rivals.Leagues[rivals.LeagueOf(Rivals.SkillOf(opponent, season.Begin))].Sku,
                ["ranking"] = rivals.StandingOf(opponent, season, now).Score,
                ["score"] = (int)Rivals.SkillOf(opponent, now), ["creatures"] = creatures, ["runes"] = runes,
            },
        };
    }

    private static void CountMissions(ServerPlayer player, JsonObject state, JsonObject arguments, bool won)
    {
        player.Counting.KilledInArena(arguments.Items("creaturesKilled"));
        if (!won)
        {
            player.Halls.Count(MissionCounters.incPVP("winStreak", 0), restarts: true);
            return;
        }
        player.Counting.Add(MissionCounters.incByDungeon_PVP_WinFight("win"));
        player.Counting.Add(MissionCounters.incPVP("winStreak", state.Int("currentWinStreak")));
        player.Counting.Add(MissionCounters.incWinWithXCreaturesPVPNode(arguments.Items("creatures")?.Count ?? 0));
    }

    private static JsonArray Rows(IEnumerable<Standing> table) => new([.. table.Select(static row => new JsonObject
    {
        ["uid"] = row.Uid.ToString(CultureInfo.InvariantCulture), ["name"] = row.Name,
        ["score"] = row.Score, ["wins"] = row.Wins, ["loses"] = row.Losses, ["level"] = row.Level,
    })]);

    private static string Join(params IEnumerable<string> formulas) => string.Join(';', formulas.Where(static formula => formula.Length > 0));
}

/// <summary>With these the player passes an opponent by. All come back together, a day after the first was used.</summary>
internal static class PassPoints
{
    public static int Count(ServerPlayer player, JsonObject state)
    {
        if (Left(player, state) == 0) Fill(player, state);
        return (int)player.Purse.Count("passPoint");
    }

    /// <summary>Milliseconds until they are back; 0 while none was used.</summary>
    public static long Left(ServerPlayer player, JsonObject state) => Calendar.Left(state, "passPointsAt", player, Period(player) / TimeSpan.FromDays(1));

    public static void Use(ServerPlayer player, JsonObject state, int price)
    {
        if (Left(player, state) == 0) state["passPointsAt"] = player.Now + (long)Period(player).TotalMilliseconds;
        player.Purse.Take("passPoint", price);
    }

    public static void Fill(ServerPlayer player, JsonObject state)
    {
        state.Remove("passPointsAt");
        player.Purse.Set("passPoint", new Rivals(player).Settings.MaxPassPoint);
    }

    private static TimeSpan Period(ServerPlayer player) => TimeSpan.FromSeconds(new Rivals(player).Settings.PassPointFullRefillTime);
}
