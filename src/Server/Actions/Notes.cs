using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What the client wants to find again at the next login: steps of the tutorial, counters, opinions about creatures.</summary>
internal static class Notes
{
    [GameAction("tutorial/module/completed")]
    public static JsonObject? CompleteModule(ServerPlayer player, JsonObject arguments)
    {
        Add(player, arguments.Text("module"));
        return null;
    }

    [GameAction("tutorial/module/delete")]
    public static JsonObject? DeleteModules(ServerPlayer player, JsonObject arguments)
    {
        var (groups, deleted) = (player.List("tutorial", "groups"), (arguments.Items("modules") ?? []).Select(static sku => sku.AsText()).ToHashSet());
        foreach (var group in groups.Where(group => deleted.Contains(group.AsText())).ToArray()) groups.Remove(group);
        return null;
    }

    /// <summary>The main groups; those that wait for an occasion are still told.</summary>
    [GameAction("tutorial/skip")]
    public static JsonObject? SkipTutorial(ServerPlayer player, JsonObject arguments)
    {
        foreach (var group in player.Content.Rows("tutorial").Select(static row => row.Get("group")).Distinct())
            if (!group.StartsWith("triggered_", StringComparison.Ordinal)) Add(player, group);
        return null;
    }

    [GameAction("values/get/tracking")]
    public static JsonObject Counters(ServerPlayer player, JsonObject arguments) => (JsonObject)player.State("counters").DeepClone();

    [GameAction("values/set/tracking")]
    public static JsonObject SetCounter(ServerPlayer player, JsonObject arguments) => Set(player, "counters", arguments);

    [GameAction("values/set/shared")]
    public static JsonObject SetShared(ServerPlayer player, JsonObject arguments) => Set(player, "shared", arguments);

    [GameAction("wiki/getall")]
    public static JsonObject AllOpinions(ServerPlayer player, JsonObject arguments) =>
        new() { ["entries"] = new JsonObject(player.Content.Creatures.Select(row => KeyValuePair.Create<string, JsonNode?>(row.sku, Opinion(player, row.sku)))) };

    [GameAction("wiki/get")]
    public static JsonObject OpinionOf(ServerPlayer player, JsonObject arguments) => Opinion(player, arguments.Text("sku"));

    [GameAction("wiki/vote/getall")]
    public static JsonObject Votes(ServerPlayer player, JsonObject arguments) => new() { ["votes"] = new JsonArray([.. player.State("votes").Select(vote => Vote(vote.Key, vote.Value))]) };

    [GameAction("wiki/vote/get")]
    public static JsonObject VotesFor(ServerPlayer player, JsonObject arguments) =>
        player.State("votes").Members(arguments.Text("sku")) is { } vote ? Vote(arguments.Text("sku"), vote) : [];

    [GameAction("wiki/vote/choice")]
    public static JsonObject Like(ServerPlayer player, JsonObject arguments) => SetVote(player, arguments, "likes");

    [GameAction("wiki/vote/star")]
    public static JsonObject Rate(ServerPlayer player, JsonObject arguments) => SetVote(player, arguments, "score");

    /// <summary>What the others think is made up from the sku, always the same; the player's own vote counts with it.</summary>
    private static JsonObject Opinion(ServerPlayer player, string sku)
    {
        var seed = sku.Aggregate(17, static (sum, letter) => unchecked(sum * 31 + letter)) & int.MaxValue;
        var own = player.Documents.Find("state", "votes").At(sku);
        var rating = new JsonObject();
        for (var star = 1; star <= 5; star++) rating[star.ToString(System.Globalization.CultureInfo.InvariantCulture)] = star * star * (3 + seed / star % 7) + (own.Int("score") == star ? 1 : 0);
        var likes = new JsonObject();
        foreach (var field in player.Content.Rows("wikiFields"))
        {
            var name = field.Get("field");
            likes[name] = (seed + field.sku.Length * 13 + name.Length * 7) % 60 + ((own.Items("likes") ?? []).Any(like => like.AsText() == name) ? 1 : 0);
        }
        return new() { ["rating"] = rating, ["likes"] = likes };
    }

    private static JsonObject Vote(string sku, JsonNode? vote)
    {
        var copy = (JsonObject)vote!.DeepClone();
        copy["sku"] = sku;
        return copy;
    }

    private static JsonObject SetVote(ServerPlayer player, JsonObject arguments, string part)
    {
        var votes = player.State("votes");
        if (votes[arguments.Text("sku")] is not JsonObject vote) votes[arguments.Text("sku")] = vote = [];
        vote[part] = arguments[part]?.DeepClone();
        return [];
    }

    private static JsonObject Set(ServerPlayer player, string group, JsonObject arguments)
    {
        player.State(group)[arguments.Text("key")] = arguments["value"]?.DeepClone();
        return [];
    }

    private static void Add(ServerPlayer player, string module)
    {
        var groups = player.List("tutorial", "groups");
        if (module.Length > 0 && !groups.Any(group => group.AsText() == module)) groups.Add(module);
    }
}
