using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>What a guild undertakes together. What is refused costs nothing.</summary>
internal static class GuildQuests
{
    /// <summary>Whoever has another catalogue gets all of it, and hears what is no longer there.</summary>
    [PlayerRequest("/api/questm/deltas")]
    public static Answer Catalogue(ServerPlayer player, JsonObject arguments)
    {
        var known = (arguments.Items("ids") ?? []).Select(static code => code.AsInt()).ToHashSet();
        var isNew = arguments.Long("timestamp") != player.Content.QuestVersion;
        var quests = player.Content.Quests.ToLookup(quest => known.Contains(quest.Code), static quest => quest.Definition.DeepClone());
        return Answer.Json(new JsonObject
        {
            ["timestamp"] = player.Content.QuestVersion, ["add"] = new JsonArray([.. quests[false]]),
            ["update"] = new JsonArray(isNew ? [.. quests[true]] : []),
            ["remove"] = new JsonArray([.. known.Where(code => player.Content.Quest(code) is null).Select(static code => JsonValue.Create(code))]),
        });
    }

    [PlayerRequest("/api/questm/statuses")]
    public static Answer Statuses(ServerPlayer player, JsonObject arguments) => player.Halls.Own is { } own ? Answer.Json(own.Quests.DescribeByCode()) : new(404);

    [GameAction("quest/state")]
    public static JsonObject State(ServerPlayer player, JsonObject arguments) => player.Halls.Own is { } own ? own.Quests.Describe() : Refuse(405);

    [GameAction("quest/progress")]
    public static JsonObject Progress(ServerPlayer player, JsonObject arguments) =>
        Find(player, arguments) is (var own, var quest, var definition) ? own.Quests.DescribeProgress(quest, definition) : Refuse(405);

    [GameAction("quest/contributions")]
    public static JsonObject Contributions(ServerPlayer player, JsonObject arguments) =>
        Find(player, arguments) is (var own, var quest, var definition)
            ? new() { ["contributions"] = own.Quests.DescribeContributions(quest, definition) }
            : Refuse(405);

    [GameAction("quest/finished")]
    public static JsonObject Finished(ServerPlayer player, JsonObject arguments) =>
        player.Halls.Own is { } own ? own.Quests.DescribeFinished() : Refuse(405);

    [GameAction("quest/purchase")]
    public static JsonObject Choose(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || !own.IsLedBy(player.Uid) || player.Content.Quest(arguments.Int("questDefinitionId")) is not { } quest)
            return Refuse(405);
        if (own.Quests.IsOpen(quest.Type)) return Refuse(409);
        if (own.Quests.FreePlace is not { } place) return Refuse(412);
        if (!own.Quests.Allows(quest, player.UtcNow) || !Pay(player, quest.PurchasePrice)) return Refuse(417);
        var chosen = own.Quests.Choose(quest, place, player.Uid, player.UtcNow);
        return new() { ["questId"] = chosen.Text("id"), ["slot"] = place };
    }

    /// <summary>Nothing is taken of somebody who comes too late.</summary>
    [GameAction("quest/contribute")]
    public static JsonObject Contribute(ServerPlayer player, JsonObject arguments)
    {
        if (Find(player, arguments) is not (var own, var quest, var definition)) return Refuse(405);
        if (quest.Text("status") != HallQuests.Pending)
            return new()
            {
                ["contribution"] = 0, ["currentStatus"] = quest.Text("status") is HallQuests.Cancelled or HallQuests.Expired ? HallQuests.Cancelled : HallQuests.Started
            };
        var (amount, currency) = (arguments.Int("amount"), definition.ActivationPrice.Currency);
        if (amount < 1 || arguments.Text("currency") != currency || player.Purse.Count(currency) < amount) return Refuse(405);
        // Paid before the quest begins, so that it does not count for it.
        var taken = Math.Clamp(own.Quests.Missing(quest, player.UtcNow), 0, amount);
        Pay(player, new(currency, taken));
        own.Quests.Contribute(quest, taken);
        return new() { ["contribution"] = taken, ["currentStatus"] = quest.Text("status") };
    }

    [GameAction("quest/cancel")]
    public static JsonObject Cancel(ServerPlayer player, JsonObject arguments)
    {
        if (Find(player, arguments) is not (var own, var quest, var definition) || !own.IsLedBy(player.Uid)) return Refuse(405);
        if (quest.Text("status") != HallQuests.Pending) return Refuse(quest.Text("status") == HallQuests.Started ? 409 : 410);
        if (!Pay(player, definition.CancelPrice)) return Refuse(405);
        own.Quests.Close(quest, HallQuests.Cancelled, player.UtcNow);
        return new() { ["questId"] = quest.Text("id") };
    }

    /// <summary>"missionId" is a goal, and "amount" says which step of it.</summary>
    [GameAction("quest/mission/grant")]
    public static JsonObject Claim(ServerPlayer player, JsonObject arguments) => Find(player, arguments) is (var own, var quest, _)
        ? Pay(player, "quest/mission/grant", own.Quests.Claim(quest, arguments.Text("missionId"), arguments.Long("amount")))
        : Refuse(405);

    [GameAction("quest/mission/grantremaining")]
    public static JsonObject ClaimRemaining(ServerPlayer player, JsonObject arguments) =>
        ClaimAll(player, "quest/mission/grantremaining", arguments, static (quests, quest) => quests.ClaimRemaining(quest));

    [GameAction("quest/ranking/collect")]
    public static JsonObject ClaimPlaces(ServerPlayer player, JsonObject arguments) =>
        ClaimAll(player, "quest/ranking/collect", arguments, static (quests, quest) => quests.ClaimPlace(quest));

    private static JsonObject ClaimAll(ServerPlayer player, string action, JsonObject arguments, Func<HallQuests, JsonObject, string> claim) =>
        player.Halls.Own is { } own
            ? Pay(player, action, string.Join(';', (arguments.Items("questIds") ?? [])
                .Select(id => own.Quests.Find(id.AsText()) is { } quest ? claim(own.Quests, quest) : "")
                .Where(static rewards => rewards.Length > 0)))
            : Refuse(405);

    /// <summary>The quest of the player's guild that a request is about.</summary>
    private static (Hall Own, JsonObject Quest, GuildQuest Definition)? Find(ServerPlayer player, JsonObject arguments) =>
        player.Halls.Own is { } own && own.Quests.Find(arguments.Text("questId")) is { } quest && own.Quests.DefinitionOf(quest) is { } definition
            ? (own, quest, definition)
            : null;

    /// <summary>The game counts and grants the same, and says what came out.</summary>
    private static JsonObject Pay(ServerPlayer player, string action, string rewards)
    {
        if (rewards.Length == 0) return Refuse(405);
        Claims.Open(player, action, rewards, "qst");
        return new() { ["granted"] = true };
    }

    private static bool Pay(ServerPlayer player, QuestPrice price)
    {
        if (player.Purse.Count(price.Currency) < price.Amount) return false;
        player.Spend(price.Currency, price.Amount);
        return true;
    }

    internal static JsonObject Refuse(int code) => new() { ["errorCode"] = code };
}
