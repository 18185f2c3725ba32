using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Expeditions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>The boats of the Ferry Steps. Each makes one trip a day; at midnight there are new ones, and who is at sea stays there.</summary>
internal static class Expeditions
{
    private const string Group = "expeditions", Collected = "collected", Unstarted = "unstarted";

    private static readonly string[] Golden = ["rewardsMultiplier:1.5", "cooldownTimeMultiplier:-0.25", "bonusExpeditionChance:1"];

    [PlayerRequest("/api/expeditions/status", Failure = 500)]
    public static Answer Status(ServerPlayer player, JsonObject arguments)
    {
        var slots = Slots(player);
        return new JsonObject
        {
            ["xp"] = player.Purse.Count("expeditionXP"),
            ["secondsUntilRefresh"] = Math.Ceiling((Period.DayOf(player.UtcNow).End - player.UtcNow).TotalSeconds),
            ["slots"] = slots.DeepClone(),
        };
    }

    [GameAction("expeditions/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        var slots = Slots(player);
        if (slots.FirstOrDefault(slot => slot.At("expedition").Text("id") == arguments.Text("expeditionId")).At("expedition") is not JsonObject trip)
            return null;
        var (asked, ids) = (trip.At("requirements"), arguments.Text("creatureIds").Split(',', StringSplitOptions.RemoveEmptyEntries).Distinct().ToArray());
        if (trip.Text("status") == Unstarted && ids.Length == asked.Int("min_creatures") && ids.All(id => IsFit(player, id, asked))
            && ids.Count(id => StarsOf(player, id) >= asked.Int("min_nat_rank")) >= asked.Int("nat_rank_amount")
            && !ids.Any(id => Whereabouts.IsAway(player, id)))
        {
            (trip["status"], trip["start_time"]) = ("ongoing", player.Now / 1000 * 1000);
            trip["creatureIds"] = new JsonArray([.. ids.Select(static id => (JsonNode)long.Parse(id, CultureInfo.InvariantCulture))]);
        }
        return (JsonObject)trip.DeepClone();
    }

    [GameAction("expeditions/collect")]
    public static JsonObject? Collect(ServerPlayer player, JsonObject arguments)
    {
        var isPaid = false;
        foreach (var slot in Slots(player))
        {
            if (slot is null || slot.At("expedition") is not JsonObject trip || trip.Text("status") != "ongoing"
                || arguments.Items("slotIds")?.Any(id => id.AsText() == slot.Text("id")) != true) continue;
            var (kind, factor) = GoldenOf(player, trip);
            if (trip.Long("start_time") + Trip.TimeOf(trip.Long("completion_time"), kind == "cooldownTimeMultiplier" ? factor : 0) * 1000 > player.Now
                + Calendar.Tolerance) continue;
            trip["status"] = Collected;
            isPaid = true;
            if (kind == "bonusExpeditionChance") slot["isBetter"] = true;
            foreach (var prize in new PrizeEvaluation(new ServerDice(player.Content), PrizePurpose.Default).Evaluate(trip.Text("rewards"), player.Log))
            {
                var isMore = kind == (prize.Good == "expeditionXP" ? "expMultiplier" : "rewardsMultiplier");
                player.Grant([new JsonObject
                {
                    ["type"] = prize.Good, ["sku"] = prize.Sku,
                    ["quantity"] = isMore ? (int)MathF.Round(prize.Amount * factor, MidpointRounding.ToEven) : prize.Amount
                }]);
            }
        }
        return isPaid ? null : throw new NotCoveredException("No boat has come home.");
    }

    [GameAction("expeditions/reroll")]
    public static JsonObject? Reroll(ServerPlayer player, JsonObject arguments)
    {
        var slots = Slots(player);
        if (slots.FirstOrDefault(slot => slot.Text("id") == arguments.Text("slotId")) is not JsonObject slot) return null;
        var used = slot.Items("reroll_times")!;
        if (slot.At("expedition").Text("status") == Unstarted && used.Count < LevelOf(player).RerollPerSlot
            && player.Content.Table<RerollInfo>().OrderBy(static price => price.RerollTime).ElementAtOrDefault(used.Count) is { } price
            && player.Purse.Count("hc") >= price.Hc)
        {
            player.Spend("hc", price.Hc);
            used.Add(player.Now);
            slot["expedition"] = NewTrip(player, slots, slot);
        }
        return (JsonObject)slot.DeepClone();
    }

    public static bool IsAtSea(ServerPlayer player, string creature) =>
        player.List(Group, "slots")
            .Select(static slot => slot.At("expedition"))
            .Any(trip => trip.Text("status") == "ongoing" && trip.Items("creatureIds")!.Any(id => id.AsText() == creature));

    /// <summary>Before the first level there are no boats.</summary>
    private static ExpeditionsLevel LevelOf(ServerPlayer player) =>
        player.Content.Table<ExpeditionsLevel>().Where(level => level.ExpRequired <= player.Purse.Count("expeditionXP")).MaxBy(static level => level.ExpRequired)
        ?? new("", 0, 0, 0, 0);

    private static JsonArray Slots(ServerPlayer player)
    {
        var (slots, day) = (player.List(Group, "slots"), Period.DayOf(player.UtcNow).Number);
        for (var i = 0; i < LevelOf(player).SlotAmount; i++)
        {
            if (i == slots.Count) slots.Add(new JsonObject { ["id"] = (i + 1).ToString(CultureInfo.InvariantCulture) });
            var slot = (JsonObject)slots[i]!;
            // Whoever left while the clock was ahead would stay at sea until then.
            if (slot.At("expedition") is JsonObject { } trip && trip.Long("start_time") > player.Now + Calendar.Tolerance)
                trip["start_time"] = player.Now / 1000 * 1000;
            if (slot.Int("day") == day || slot.At("expedition").Text("status") == "ongoing") continue;
            (slot["day"], slot["reroll_times"]) = (day, new JsonArray());
            slot["expedition"] = NewTrip(player, slots, slot);
        }
        return slots;
    }

    private static JsonObject NewTrip(ServerPlayer player, JsonArray slots, JsonObject slot)
    {
        var state = player.State(Group);
        var number = state.Int("trips") + 1;
        state["trips"] = number;
        var lot = player.People.Lot.Of("ferry").Of(number);
        var level = LevelOf(player);
        int[] weights = [level.Common, level.Uncommon, level.Rare, level.Epic, level.Legendary, level.Dark];
        var (rarity, drawn) = (0, lot.Of("rarity").Below(weights.Sum()));
        while (drawn >= weights[rarity]) drawn -= weights[rarity++];
        if (slot.Remove("isBetter")) rarity = Math.Min(rarity + 1, weights.Length - 1);
        var trip = lot.Of("trip").Any(player.Content.Table<Trip>().Where(trip => trip.Rarity == Trip.Rarities[rarity]).ToArray());
        // At the highest level the ferry has nothing more to learn.
        var learns = player.Content.Table<ExpeditionsLevel>().Any(next => next.ExpRequired > level.ExpRequired);
        return new()
        {
            ["sku"] = trip.Sku,
            ["id"] = number.ToString(CultureInfo.InvariantCulture),
            ["status"] = Unstarted,
            ["start_time"] = 0,
            ["rarity"] = trip.Rarity,
            ["completion_time"] = trip.Hours * 3600,
            ["rewards"] = learns ? string.Create(CultureInfo.InvariantCulture, $"{trip.Rewards};expeditionXP:{trip.SeaLegs}") : trip.Rewards,
            ["creatureIds"] = new JsonArray(),
            ["golden_chance_rewards"] = lot.Of("golden").Any(learns ? [.. Golden, "expMultiplier:1.5"] : Golden),
            ["requirements"] = Requirements(player, trip, slots.Where(other => other != slot), lot),
        };
    }

    /// <summary>A boat asks for creatures that the player has, and for others than the other boats do if there are any.</summary>
    private static JsonObject Requirements(ServerPlayer player, Trip trip, IEnumerable<JsonNode?> otherSlots, Lot lot)
    {
        var wantedElsewhere = otherSlots.Select(static other => other.At("expedition").At("requirements"))
            .Select(static asked => (asked.Text("element"), asked.Text("role")))
            .ToHashSet();
        var crews = player.Documents.All("creature")
            .Select(entry => (Owned: entry.Value, Row: player.Content.Creature(entry.Value.Text("sku"))!))
            .Where(static creature => creature.Row is not null)
            .GroupBy(static creature => (creature.Row.Element, creature.Row.Class)).ToArray();
        var free = crews.Where(crew => !wantedElsewhere.Contains(crew.Key)).ToArray();
        if (free.Length == 0) free = crews;
        var most = free.Max(Seats);
        var chosen = lot.Of("crew").Any(free.Where(crew => Seats(crew) == most).ToArray());
        var crew = chosen.OrderByDescending(static creature => creature.Owned.Int("rank", 1))
            .ThenByDescending(static creature => creature.Owned.Int("level", 1))
            .Take(trip.Creatures)
            .ToArray();
        var tags = crew.SelectMany(static creature => creature.Row.CreatureTag.Split(',', StringSplitOptions.RemoveEmptyEntries)).Distinct().ToArray();
        var born = Math.Min(trip.NatRankAmount, crew.Length);
        var stars = born == 0 ? 0 : Math.Min(trip.MinNatRank, crew.Select(static creature => creature.Row.Rank).OrderDescending().ElementAt(born - 1));
        return new()
        {
            ["min_creatures"] = crew.Length,
            ["min_level"] = Math.Min(trip.MinLevel, crew.Min(static creature => creature.Owned.Int("level", 1))),
            ["min_rank"] = Math.Min(trip.MinRank, crew.Min(static creature => creature.Owned.Int("rank", 1))),
            ["min_nat_rank"] = stars,
            ["nat_rank_amount"] = stars > 1 ? born : 0,
            ["role"] = chosen.Key.Class,
            ["element"] = chosen.Key.Element,
            ["golden_chance_tags"] = tags.Length > 0 ? new JsonArray(lot.Of("tag").Any(tags)) : [],
        };

        int Seats<T>(IEnumerable<T> crew) => Math.Min(trip.Creatures, crew.Count());
    }

    private static bool IsFit(ServerPlayer player, string id, JsonNode? asked) =>
        player.Documents.Find("creature", id) is { } creature && player.Content.Creature(creature.Text("sku")) is { } row
            && row.Element == asked.Text("element") && row.Class == asked.Text("role")
        && creature.Int("level", 1) >= asked.Int("min_level") && creature.Int("rank", 1) >= asked.Int("min_rank");

    /// <summary>With how many it woke up.</summary>
    private static int StarsOf(ServerPlayer player, string id) => player.Content.Creature(player.Documents.Find("creature", id).Text("sku"))?.Rank ?? 0;

    /// <summary>A golden catch needs somebody aboard for each of its tags.</summary>
    private static (string Kind, float Factor) GoldenOf(ServerPlayer player, JsonNode trip)
    {
        var tags = trip.At("requirements").Items("golden_chance_tags") ?? [];
        var aboard = (trip.Items("creatureIds") ?? [])
            .Select(id => player.Documents.Find("creature", id.AsText()))
            .SelectMany(creature => player.Content.Creature(creature.Text("sku"))?.CreatureTag.Split(',') ?? [])
            .ToHashSet();
        return trip.Items("creatureIds") is { Count: > 0 } && tags.All(tag => aboard.Contains(tag.AsText())) && trip.Text("golden_chance_rewards").Split(':') is [var kind, var factor]
            ? (kind, float.Parse(factor, CultureInfo.InvariantCulture))
            : ("", 0);
    }
}
