using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Collection;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What else the player does with his creatures, and what he and others think of them.</summary>
internal static class Collection
{
    [GameAction("creature/favourite")]
    public static JsonObject Favourite(ServerPlayer player, JsonObject arguments)
    {
        var (id, favourites) = (arguments.Text("id"), player.List("collection", "favourites"));
        var known = favourites.FirstOrDefault(entry => entry.AsText() == id);
        if (known is null && player.Documents.Find("creature", id) is null) return [];
        if (known is null) favourites.Add(id);
        else favourites.Remove(known);
        return new() { ["favourite"] = known is null };
    }

    [GameAction("creature/sell")]
    public static JsonObject? Sell(ServerPlayer player, JsonObject arguments)
    {
        foreach (var id in arguments.Items("creatureIds") ?? [])
        {
            // Somebody has to stay.
            if (player.Creature(id.AsText()) is not { } creature || player.Documents.All("creature").Count() < 2) continue;
            if (player.Content.Creature(creature.Text("sku")) is { } row)
                Claims.Roll(player, player.Content.Table<CreatureSale>().FirstOrDefault(sale => sale.Element == row.Element && sale.Rank == row.Rank)?.Reward ?? "");
            player.RemoveCreature(id.AsText());
        }
        return null;
    }

    [GameAction("skin/purchase")]
    public static JsonObject? BuySkin(ServerPlayer player, JsonObject arguments)
    {
        var (sku, owned) = (arguments.Text("skin"), player.List("profile", "skins"));
        if (player.Content.Table<Skin>()[sku] is not { } skin || owned.Any(entry => entry.AsText() == sku)) return null;
        player.Purse.Pay(skin.Price);
        owned.Add(sku);
        return null;
    }

    [GameAction("skin/dress")]
    [GameAction("skin/undress")]
    public static JsonObject? Dress(ServerPlayer player, JsonObject arguments)
    {
        foreach (var id in arguments.Items("creatureIds") ?? [])
            if (player.Creature(id.AsText()) is { } creature) creature["skin"] = arguments.Text("skin");
        return null;
    }

    [GameAction("wiki/getall")]
    public static JsonObject AllOpinions(ServerPlayer player, JsonObject arguments) =>
        new() { ["entries"] = new JsonObject(player.Content.Table<CreatureRow>().Select(row => KeyValuePair.Create<string, JsonNode?>(row.Sku, Opinion(player, row.Sku)))) };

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
        for (var star = 1; star <= 5; star++) rating[star.ToString(CultureInfo.InvariantCulture)] = star * star * (3 + seed / star % 7) + (own.Int("score") == star ? 1 : 0);
        var likes = new JsonObject();
        foreach (var field in player.Content.Table<WikiField>())
        {
            var name = field.Field;
            likes[name] = (seed + field.Sku.Length * 13 + name.Length * 7) % 60 + ((own.Items("likes") ?? []).Any(like => like.AsText() == name) ? 1 : 0);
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
}
