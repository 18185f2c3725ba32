using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The Endless Stair. Content has its first steps; from there on it follows a rule.</summary>
internal static class Stair
{
    private const string Place = "toe_difficulty_level_000", Wave = "toe_wave_000";

    /// <summary>Steps of content, steps that the player sees before and behind his own, and the one from which on prizes stay as they are.</summary>
    private const int Written = 10, Seen = 2, RichestStep = 100;

    /// <summary>Each step is so much stronger than the one before, half of it in life and half in force.</summary>
    private const double Growth = 1.06;

    /// <summary>The life of a floor's boss beside that of the others.</summary>
    private const double BossLife = 2;

    /// <summary>The next step; the first one is 1.</summary>
    public static int Current(ServerPlayer player) => Math.Max(1, player.State("pve").Int("currentTowerOfEternityLevel"));

    [GameAction("dungeon/thelastone/status")]
    public static JsonObject Status(ServerPlayer player, JsonObject arguments)
    {
        var (current, steps) = (Current(player), new JsonObject());
        for (var step = Math.Max(1, current - Seen); step <= current + Seen; step++)
            steps[step.ToString(CultureInfo.InvariantCulture)] = new JsonObject
            {
                ["wave"] = Enemies(player, step), ["reward"] = $"victory[{Prizes(step)},xp:{Practice(step)}]"
            };
        return steps;
    }

    [GameAction("dungeon/thelastone/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        var place = PlaceOf(Current(player));
        Battles.Begin(player, arguments, player.Content.Table<SpecialFight>()[place], place, tellsDefeat: false);
        return null;
    }

    /// <summary>Only victories are told. The client names its prizes in a note.</summary>
    [GameAction("dungeon/thelastone/end")]
    public static JsonObject? Climb(ServerPlayer player, JsonObject arguments)
    {
        var (step, running, creatures) = (Current(player), player.State("battle"), arguments.Items("creatures") ?? []);
        if (running.Text("level") != PlaceOf(step)) return null;
        running.Remove("level");
        Battles.GiveXP(player, creatures, Practice(step));
        var place = player.Counting.Place(PlaceOf(step));
        Battles.Count(player, place, true, creatures.Count);
        player.State("pve")["currentTowerOfEternityLevel"] = step + 1;
        player.Counting.Add(MissionCounters.ReachTowerLevel(step + 1));
        Claims.Open(player, "dungeon/thelastone/end", Prizes(step).Replace(',', ';'), "btl", PlaceOf(step));
        return null;
    }

    /// <summary>The client has room for five steps, and the player stands on the third as soon as there are two behind him.</summary>
    private static string PlaceOf(int step) => Place + Math.Min(step - 1, Seen).ToString(CultureInfo.InvariantCulture);

    private static string Prizes(int step)
    {
        var rich = Math.Min(step, RichestStep) - 1;
        var marbles = step % Written == 0 ? ",hc:20" : "";
        return string.Create(CultureInfo.InvariantCulture, $"sc:{200 + 60 * rich},essence:{2 + rich / 11}{marbles}");
    }

    private static int Practice(int step) => 400 + 120 * (Math.Min(step, RichestStep) - 1);

    /// <summary>For this account a step is always the same.</summary>
    private static string Enemies(ServerPlayer player, int step)
    {
        var waves = player.Content.Table<SpecialWave>();
        if (step <= Written) return waves[Wave + (step - 1).ToString(CultureInfo.InvariantCulture)]?.Enemies ?? "";
        var written = Enumerable.Range(0, Written).SelectMany(place => (waves[Wave + place.ToString(CultureInfo.InvariantCulture)]?.Enemies ?? "").Split(';'))
            .ToArray();
        var last = written[^1].Split(',')
            .Select(static part => part.Split(':'))
            .Where(static part => part.Length == 2)
            .ToLookup(static part => part[0], static part => part[1]);
        var strength = Math.Pow(Growth, (step - Written) / 2.0);
        var look = LookOf(player.Content.Ranks, Math.Clamp((int)Of("rank"), 1, RankTable.INFINITE_RANK_MIN - 1), (int)Of("level"), strength);
        var lot = player.People.Lot.Of("stair").Of(step);
        var chosen = written.Select(static enemy => enemy.Split(',')[0]).Distinct().OrderBy(enemy => lot.Of(enemy).Seed).Take(3);
        return string.Join(';', chosen.Select((enemy, place) =>
        {
            var isBoss = step % Written == 0 && place == 1;
            var (hp, attack) = ((isBoss ? BossLife : 1) * Of("xHp") * strength / look.Worth.Hp, Of("xAttack") * strength / look.Worth.Attack);
            var defense = Of("xDefense") / look.Worth.Defense;
            return string.Create(CultureInfo.InvariantCulture, $"{enemy},level:{look.Level},rank:{look.Rank},xHp:{hp:0.##},xAttack:{attack:0.##},")
                + string.Create(CultureInfo.InvariantCulture, $"xDefense:{defense:0.##},xSpeed:0.95{(isBoss ? ",type:miniBoss,scale:1.3" : "")}");
        }));

        double Of(string part) => double.TryParse(last[part].FirstOrDefault(), CultureInfo.InvariantCulture, out var number) ? number : 1;
    }

    /// <summary>
    /// The stars and the level that say best how much stronger somebody is than on the last written step. What lies beyond them is left to the multipliers.
    /// </summary>
    private static (int Rank, int Level, Growth Worth) LookOf(RankTable ranks, int firstRank, int firstLevel, double strength)
    {
        return (from rank in Enumerable.Range(firstRank, RankTable.INFINITE_RANK_MIN - firstRank)
                from level in Enumerable.Range(1, ranks.getRank(rank)!.MaxLevelByRank)
                let worth = new Growth(Than(GrowingStat.Hp, rank, level), Than(GrowingStat.Attack, rank, level), Than(GrowingStat.Defense, rank, level))
                where worth.Attack < strength + 0.001
                orderby worth.Attack descending
                select (rank, level, worth)).First();

        float Than(GrowingStat stat, int rank, int level) =>
            ranks.RankFactor(stat, firstRank, rank) * ranks.LevelFactor(stat, rank, level) / ranks.LevelFactor(stat, firstRank, firstLevel);
    }
}
