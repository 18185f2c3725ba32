using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Gifts that wait in the player's inbox.</summary>
internal static class Letters
{
    private const string Kind = "letter";
    private const int LongestWay = 366;
    private static readonly TimeSpan Valid = TimeSpan.FromDays(30);

    /// <param name="inDays">It arrives later; nobody sees it before.</param>
    public static void Add(ServerPlayer player, string source, string good, int amount, int inDays = 0)
    {
        var arrives = player.Now + inDays * TimeSpan.MillisecondsPerDay;
        var counter = player.State("letters");
        var number = counter.Int("last") + 1;
        counter["last"] = number;
        player.Documents.Put(Kind, "gift#" + number.ToString(CultureInfo.InvariantCulture), new()
        {
            ["src"] = source, ["type"] = good, ["qty"] = amount, ["creation"] = arrives, ["validUntil"] = arrives + (long)Valid.TotalMilliseconds,
        });
    }

    [GameAction("inbox/getall")]
    public static JsonObject All(ServerPlayer player, JsonObject arguments)
    {
        var letters = new JsonArray();
        foreach (var (id, letter) in player.Documents.All(Kind))
        {
            if (letter.Long("validUntil") < player.Now)
            {
                player.Documents.Remove(Kind, id);
                continue;
            }
            if (!HasArrived(player, letter)) continue;
            var shown = (JsonObject)letter.DeepClone();
            shown["id"] = id;
            letters.Add((JsonNode)shown);
        }
        return new() { ["inbox"] = letters };
    }

    [GameAction("inbox/collect")]
    public static JsonObject? Collect(ServerPlayer player, JsonObject arguments)
    {
        var id = arguments.Text("id");
        if (player.Documents.Find(Kind, id) is not { } letter || !HasArrived(player, letter)) return null;
        player.Documents.Remove(Kind, id);
        Claims.Open(player, "inbox/collect", $"{letter.Text("type")}:{letter.Int("qty").ToString(CultureInfo.InvariantCulture)}");
        return null;
    }

    private static bool HasArrived(ServerPlayer player, JsonObject letter) => Calendar.Left(letter.Long("creation"), player, LongestWay) == 0;
}
