using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>Messages that the town shows by itself. A festival greets everybody with a basket.</summary>
internal static class Popups
{
    private const string Gift = "shop_festival_gift", State = "popups", Taken = "taken", Views = "views";

    /// <summary>None for small events, and none for who has taken the basket.</summary>
    public static JsonObject? Greet(ServerPlayer player, EventRun run)
    {
        if (!run.IsFestival || player.List(State, Taken).Any(code => code.AsLong() == run.Code)) return null;
        var texts = player.Content.Texts;
        var languages = texts.InAll(run.Event.Name);
        return new()
        {
            ["layout"] = 1, ["timesToShow"] = 1, ["hasCloseButton"] = false,
            ["languages"] = new JsonArray([.. languages.Select(static language => (JsonNode)language.Key)]),
            ["pictures"] = new JsonObject { [ServerTexts.English] = Pictures.AddressOf(player.Address, run.Event.Picture) },
            ["buttons"] = new JsonArray(new JsonObject { ["action"] = "REWARD" }),
            ["rewards"] = new JsonObject { ["products"] = new JsonObject { [Gift] = 1 } },
            ["texts"] = texts.InAll(code => new JsonObject
            {
                ["title"] = texts.Say(code, run.Event.Name), ["text"] = texts.Say(code, run.Event.Text), ["buttons"] = new JsonArray("")
            }),
        };
    }

    [PlayerRequest("/api/popup/accept", Failure = 500)]
    public static Answer Accept(ServerPlayer player, JsonObject arguments)
    {
        var (code, now) = (arguments.Long("code"), player.UtcNow);
        if (player.Content.Events.Around(now, player.Created).Any(run => run.IsFestival && run.Code == code && run.Begin <= now)
            && !player.List(State, Taken).Any(taken => taken.AsLong() == code))
        {
            player.List(State, Taken).Add((JsonNode)code);
            Shop.Give(player, Gift, "popup" + code.ToString(CultureInfo.InvariantCulture));
        }
        return new JsonObject();
    }

    [PlayerRequest("/api/popup/view", Failure = 500)]
    public static Answer View(ServerPlayer player, JsonObject arguments) => Count(player, arguments, static (known, _) => known + 1);

    /// <summary>Seen without a connection, and counted on the device.</summary>
    [PlayerRequest("/api/popup/syncViews", Failure = 500)]
    public static Answer Sync(ServerPlayer player, JsonObject arguments) => Count(player, arguments, Math.Max);

    [PlayerRequest("/api/popup/checkViews", Failure = 500)]
    public static Answer Check(ServerPlayer player, JsonObject arguments) => Count(player, arguments, static (known, _) => known);

    private static Answer Count(ServerPlayer player, JsonObject arguments, Func<int, int, int> count)
    {
        var (code, state) = (arguments.Long("code"), player.State(State));
        // Nobody can fill the memory with popups that never were.
        if (player.Content.Events.Find(code, player.Created) is null) return new JsonObject();
        var views = state.EnsureMembers(Views);
        var key = code.ToString(CultureInfo.InvariantCulture);
        var seen = count(views.Int(key), arguments.Int("timesViewed"));
        views[key] = seen;
        return new JsonObject { ["code"] = code, ["timesViewed"] = seen };
    }
}
