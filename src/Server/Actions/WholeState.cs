using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Everything that the client learns of the player at login, and the clock.</summary>
internal static class WholeState
{
    [GameAction("universe")]
    public static JsonObject Universe(ServerPlayer player, JsonObject arguments)
    {
        var seeds = player.State("seeds");
        // A seed that came again would let a restart repeat its rolls.
        seeds["startingSeed"] = NewSeed();
        seeds["towerOfEternitySeed"] = NewSeed();

        Avatars.Introduce(player);
        Calendar.Begin(player);
        Campaign.FillGaps(player);
        Season.Now(player);
        Arena.GiveUp(player);
        Battles.Settle(player);
        Claims.SettleAll(player);
        Lottery.Settle(player);
        Events.Settle(player);
        player.Halls.Settle();
        var whole = new JsonObject
        {
            ["creatures"] = new JsonArray(player.Documents.All("creature").Select(creature => creature.Value.DeepClone()).ToArray()),
            ["creaturesDistribution"] = new JsonObject { ["favourites"] = Copy(player, "collection", "favourites") ?? new JsonArray() },
            ["historicCreatures"] = Copy(player, "collection", "words") ?? new JsonArray(),
            ["runes"] = new JsonArray(player.Documents.All("rune")
                .OrderBy(static rune => rune.Value.Int("place"))
                .Select(rune => rune.Value.DeepClone())
                .ToArray()),
            ["startingSeed"] = seeds.Text("startingSeed"),
            ["tutorial"] = Copy(player, "tutorial", "groups") ?? new JsonArray(),
            ["exclusiveTickets"] = ExclusiveTickets(player),
            ["profile"] = Profile(player),
            ["avatar"] = player.Documents.Find("state", "avatar")?.DeepClone(),
            ["rngStatus"] = player.Documents.Find("state", "summons")?.DeepClone() ?? new JsonObject(),
            ["chatPreferences"] = new JsonObject { ["mutedRooms"] = Copy(player, "player", "mutedRooms") ?? new JsonArray() },
            ["limitedPurchasesGrantedAt"] = Shop.Limits(player).DeepClone(),
            ["outing"] = Outings.Status(player),
        };
        var pve = (JsonObject)player.State("pve").DeepClone();
        pve["towerOfEternitySeed"] = seeds.Text("towerOfEternitySeed");
        whole["pve"] = pve;
        foreach (var (reset, _) in Calendar.TakeResets(player)) whole[reset] = true;
        foreach (var (key, value) in player.State("player"))
            if (key is "name" or "guildId" or "kickedFromGuild" or "premium") whole[key] = value?.DeepClone();
        Missions.AddTo(whole, player);
        Arena.AddTo(whole, player);
        return whole;
    }

    [GameAction("time/sync")]
    public static JsonObject TimeSync(ServerPlayer player, JsonObject arguments)
    {
        var reply = Profile(player);
        reply["playerOffsetSeconds"] = 0;
        reply["serverEpochSeconds"] = player.Now / 1000;
        return reply;
    }

    [GameAction("noop")]
    public static JsonObject Nothing(ServerPlayer player, JsonObject arguments) => [];

    private static JsonObject Profile(ServerPlayer player)
    {
        var (energy, pvpEnergy) = (player.Regeneration.NextIn("energy"), player.Regeneration.NextIn("pvpEnergy"));
        var profile = (JsonObject)player.State("profile").DeepClone();
        if (energy is not null) profile["energyNextRefillIn"] = energy;
        if (pvpEnergy is not null) profile["pvpEnergyNextRefillIn"] = pvpEnergy;
        (profile["hcFullAt"], profile["scFullAt"]) = (City.FullIn(player, "hc"), City.FullIn(player, "sc"));
        profile["freebies"] = Freebies.Remaining(player);
        profile["ticketsStatus"] = InstantLimits.Status(player);
        profile["monthlies"] = Monthlies.Status(player);
        return profile;
    }

    private static JsonObject ExclusiveTickets(ServerPlayer player)
    {
        var nextIn = player.Regeneration.NextIn("exclusiveTicket");
        var tickets = new JsonObject { ["value"] = player.Purse.Count("exclusiveTicket") };
        if (nextIn is not null) tickets["nextRefillIn"] = nextIn;
        return tickets;
    }

    private static JsonNode? Copy(ServerPlayer player, string group, string key) => player.Documents.Find("state", group).At(key)?.DeepClone();

    private static long NewSeed() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) & long.MaxValue;
}
