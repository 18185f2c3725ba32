using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Who the player is: name, country, looks, level and the spells of the avatar.</summary>
internal static class Avatars
{
    private const int ShortestName = 2, LongestName = 15;

    private static readonly string[] Genres = ["boy", "girl"];

    // What a look is made of, and the tables of the choices.
    private static readonly (string Key, string Table)[] Pieces = [("head", "avatarHeads"), ("overHead", "avatarHairs")];
    private static readonly (string Key, string Table)[] Colours =
        [("hairColor", "avatarHairColors"), ("eyesColor", "avatarEyesColors"), ("skinColor", "avatarSkinColors"), ("secondaryColor", "avatarSecondaryColors")];

    [GameAction("profile/location")]
    [GameAction("profile/language")]
    public static JsonObject? Keep(ServerPlayer player, JsonObject arguments)
    {
        foreach (var (key, value) in arguments)
            if (key is "country" or "language") player.State("player")[key] = value?.DeepClone();
        return null;
    }

    /// <summary>Nobody begins without a name and a face.</summary>
    public static void Introduce(ServerPlayer player)
    {
        var (who, avatar) = (player.State("player"), player.State("avatar"));
        if (who.Text("name") == "") who["name"] = Any(player.Content.NewAccount.Items("names")!).AsText();
        if (avatar.Has("genre")) return;
        avatar["genre"] = Any(Genres);
        foreach (var (key, table) in Pieces) avatar[key] = Any(player.Content.Rows(table).Where(row => row.Get("genre") == avatar.Text("genre"))).Get("model");
        foreach (var (key, table) in Colours) avatar[key] = Any(player.Content.Rows(table)).Get("avatarColor");
    }

    [GameAction("profile/name")]
    public static JsonObject Name(ServerPlayer player, JsonObject arguments)
    {
        var name = arguments.Text("name");
        if (name.Length is < ShortestName or > LongestName || name.Any(char.IsControl)) return new() { ["unavailable"] = true };
        player.State("player")["name"] = name;
        return [];
    }

    [GameAction("profile/avatar")]
    public static JsonObject? Looks(ServerPlayer player, JsonObject arguments)
    {
        foreach (var key in Pieces.Concat(Colours).Select(static look => look.Key).Append("genre"))
            if (arguments.At("avatar").Has(key)) player.State("avatar")[key] = arguments.At("avatar").Text(key);
        return null;
    }

    [GameAction("avatar/levelup")]
    public static JsonObject? LevelUp(ServerPlayer player, JsonObject arguments)
    {
        var (profile, level) = (player.State("profile"), arguments.Int("level"));
        if (level <= profile.Int("level", 1) || level > player.Content.Rows("avatarProgression").Count()) return null;
        // The experience behind it comes with the action that earned it, which may follow.
        profile["level"] = level;
        // There is nothing to learn for any more.
        if (level == player.Content.Rows("avatarProgression").Count()) profile["xp"] = player.Content.Rows("avatarProgression").Last().GetAsDouble("xpNeeded");
        Claims.Open(player, "avatar/levelup", player.Content.Rows("avatarProgression").ElementAtOrDefault(level - 1)?.Get("rewards") ?? "");
        player.Purse.Set("energy", Math.Max(player.Purse.Count("energy"), player.Regeneration.Cap("energy")));
        return null;
    }

    [GameAction("avatar/buyspell")]
    public static JsonObject? BuySpell(ServerPlayer player, JsonObject arguments)
    {
        var (sku, price) = (arguments.Text("sku"), Price(player, "spellPointPerNode"));
        if (!Tree(player).CanBuy(sku, player.State("avatar").Text("magicHouse")) || player.Purse.Count("spellPoint") < price) return null;
        player.Purse.Take("spellPoint", price);
        player.List("avatar", "progressionNodes").Add(sku);
        return null;
    }

    [GameAction("avatar/removelastspell")]
    public static JsonObject? RemoveLastSpell(ServerPlayer player, JsonObject arguments)
    {
        var last = Tree(player).Last();
        var price = Price(player, "scRemoveNode") * last.Count;
        if (player.Purse.Count("sc") < price) return null;
        player.Purse.Take("sc", price);
        Refund(player, last);
        return null;
    }

    /// <summary>The first house is free.</summary>
    [GameAction("avatar/sethouse")]
    public static JsonObject? SetHouse(ServerPlayer player, JsonObject arguments)
    {
        var (avatar, wanted) = (player.State("avatar"), arguments.Text("magicHouse"));
        var before = avatar.Text("magicHouse");
        var price = before == "" ? 0 : Price(player, "hcChangeHouse");
        if (wanted == before || player.Content.Row("magicHouses", wanted) is null || player.Purse.Count("hc") < price) return null;
        player.Purse.Take("hc", price);
        Refund(player, [.. Nodes(player).Where(node => node.MagicHouseSku == before).Select(static node => node.Sku)]);
        avatar["magicHouse"] = wanted;
        player.Counting.Add(MissionCounters.SelectHouse());
        return null;
    }

    /// <summary>Takes nodes off and gives their points back.</summary>
    private static void Refund(ServerPlayer player, List<string> skus)
    {
        var removed = player.List("avatar", "progressionNodes").RemoveAll(node => skus.Contains(node.AsText()));
        player.Purse.Add("spellPoint", Price(player, "spellPointPerNode") * removed);
    }

    private static SpellTree Tree(ServerPlayer player) => new(Nodes(player), [.. (player.State("avatar").Items("progressionNodes") ?? []).Select(static node => node.AsText())]);
    private static IEnumerable<SpellNode> Nodes(ServerPlayer player) => player.Content.Rows("avatarNodes").Select(static row => new SpellNode(row));
    private static int Price(ServerPlayer player, string column) => player.Content.Rows("avatarProgressionPrices").FirstOrDefault()?.GetAsInt(column) ?? 0;

    private static T Any<T>(IEnumerable<T> choices) => Random.Shared.GetItems(choices.ToArray(), 1)[0];
}
