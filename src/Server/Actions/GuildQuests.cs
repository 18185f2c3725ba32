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

    [GameAction("quest/purchase")]
    public static JsonObject Choose(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || !own.IsLedBy(player.Uid) || player.Content.Quest(arguments.Int("questDefinitionId")) is not { } quest)
            return Refuse(405);
        if (own.Quests.IsOpen(quest.Type)) return Refuse(409);
        if (own.Quests.FreePlace is not { } place) return Refuse(412);
        if (!own.Quests.Allows(quest, player.UtcNow) || !Pay(player, quest.Purchase)) return Refuse(417);
        var chosen = own.Quests.Choose(quest, place, player.Uid, player.UtcNow);
        return new() { ["questId"] = chosen.Text("id"), ["slot"] = place };
    }

    [GameAction("quest/contribute")]
    public static JsonObject Contribute(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || own.Quests.Find(arguments.Text("questId")) is not { } quest
            || own.Quests.DefinitionOf(quest) is not { } definition) return Refuse(405);
        if (quest.Text("status") != HallQuests.Pending) return Refuse(quest.Text("status") == HallQuests.Started ? 409 : 410);
        var (amount, currency) = (arguments.Int("amount"), definition.Activation.Currency);
        if (amount < 1 || arguments.Text("currency") != currency || player.Purse.Count(currency) < amount) return Refuse(405);
        var taken = own.Quests.Contribute(quest, amount);
        Pay(player, new(currency, taken));
        return new() { ["contribution"] = taken, ["currentStatus"] = quest.Text("status") };
    }

    [GameAction("quest/cancel")]
    public static JsonObject Cancel(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || !own.IsLedBy(player.Uid) || own.Quests.Find(arguments.Text("questId")) is not { } quest
            || own.Quests.DefinitionOf(quest) is not { } definition) return Refuse(405);
        if (quest.Text("status") != HallQuests.Pending) return Refuse(quest.Text("status") == HallQuests.Started ? 409 : 410);
        if (!Pay(player, definition.Cancel)) return Refuse(405);
        own.Quests.Close(quest, HallQuests.Cancelled, player.UtcNow);
        return new() { ["questId"] = quest.Text("id") };
    }

    /// <summary>"missionId" is the number of a goal and of a step in it: "2_0".</summary>
    [GameAction("quest/mission/grant")]
    public static JsonObject Claim(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || own.Quests.Find(arguments.Text("questId")) is not { } quest
            || arguments.Text("missionId").Split('_') is not [var objective, var step]) return Refuse(405);
        return Pay(player, "quest/mission/grant", own.Quests.Claim(quest, (int)Hall.Number(objective), (int)Hall.Number(step)));
    }

    [GameAction("quest/ranking/collect")]
    public static JsonObject ClaimPlace(ServerPlayer player, JsonObject arguments)
    {
        if (player.Halls.Own is not { } own || own.Quests.Find(arguments.Text("questId")) is not { } quest) return Refuse(405);
        return Pay(player, "quest/ranking/collect", own.Quests.ClaimPlace(quest));
    }

    private static JsonObject Pay(ServerPlayer player, string action, string rewards)
    {
        if (rewards.Length == 0) return Refuse(405);
        Claims.Open(player, action, rewards, "qst");
        return new() { ["rewards"] = rewards };
    }

    private static bool Pay(ServerPlayer player, QuestPrice price)
    {
        if (player.Purse.Count(price.Currency) < price.Amount) return false;
        player.Purse.Take(price.Currency, price.Amount);
        player.Counting.Spent($"{price.Currency}:{price.Amount}", price.Currency);
        return true;
    }

    internal static JsonObject Refuse(int code) => new() { ["errorCode"] = code };
}
