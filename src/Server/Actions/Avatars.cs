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

    private static readonly string[] LookKeys = ["genre", "head", "overHead", "hairColor", "eyesColor", "skinColor", "secondaryColor"];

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
        NewLook.Dress(avatar, player.Content, Any(Genres), static (_, count) => Random.Shared.Next(count));
    }

    [GameAction("profile/name")]
    public static JsonObject Name(ServerPlayer player, JsonObject arguments)
    {
        var name = arguments.Text("name");
        if (name.Length is < ShortestName or > LongestName || name.Any(char.IsControl)) return new() { ["unavailable"] = true };
        player.State("player")["name"] = name;
        player.Counting.Add(MissionCounters.Rename());
        return [];
    }

    [GameAction("profile/avatar")]
    public static JsonObject? Looks(ServerPlayer player, JsonObject arguments)
    {
        foreach (var key in LookKeys)
            if (arguments.At("avatar").Has(key)) player.State("avatar")[key] = arguments.At("avatar").Text(key);
        return null;
    }

    [GameAction("avatar/levelup")]
    public static JsonObject? LevelUp(ServerPlayer player, JsonObject arguments)
    {
        var (profile, levels, level) = (player.State("profile"), player.Content.Table<TAvatarProgressionNode>(), arguments.Int("level"));
        if (level <= profile.Int("level", 1) || level > levels.Count) return null;
        // The experience behind it comes with the action that earned it, which may follow.
        profile["level"] = level;
        player.Halls.Count(MissionCounters.ReachAvatarLevel());
        // At the highest level no more experience gathers.
        if (level == levels.Count) profile["xp"] = levels[level - 1].XPNeeded;
        Claims.Open(player, "avatar/levelup", levels[level - 1].Rewards);
        player.Purse.Set("energy", Math.Max(player.Purse.Count("energy"), player.Regeneration.Cap("energy")));
        return null;
    }

    [GameAction("avatar/buyspell")]
    public static JsonObject? BuySpell(ServerPlayer player, JsonObject arguments)
    {
        var (sku, price) = (arguments.Text("sku"), Prices(player).SpellPointPerNode);
        if (!Tree(player).CanBuy(sku, player.State("avatar").Text("magicHouse")) || player.Purse.Count("spellPoint") < price) return null;
        player.Purse.Take("spellPoint", price);
        player.List("avatar", "progressionNodes").Add(sku);
        return null;
    }

    [GameAction("avatar/removelastspell")]
    public static JsonObject? RemoveLastSpell(ServerPlayer player, JsonObject arguments)
    {
        var last = Tree(player).Last();
        var price = Prices(player).SCPerNodeRemove * last.Count;
        if (player.Purse.Count("sc") < price) return null;
        player.Spend("sc", price);
        Refund(player, last);
        return null;
    }

    /// <summary>The first house is free.</summary>
    [GameAction("avatar/sethouse")]
    public static JsonObject? SetHouse(ServerPlayer player, JsonObject arguments)
    {
        var (avatar, wanted) = (player.State("avatar"), arguments.Text("magicHouse"));
        var before = avatar.Text("magicHouse");
        var price = before == "" ? 0 : Prices(player).HCPerHouseChange;
        if (wanted == before || player.Content.Table<MagicHouse>()[wanted] is null || player.Purse.Count("hc") < price) return null;
        player.Spend("hc", price);
        Refund(player, [.. Nodes(player).Where(node => node.MagicHouse == before).Select(static node => node.Sku)]);
        avatar["magicHouse"] = wanted;
        player.Counting.Add(MissionCounters.SelectHouse());
        return null;
    }

    /// <summary>Takes nodes off and gives their points back.</summary>
    private static void Refund(ServerPlayer player, List<string> skus)
    {
        var removed = player.List("avatar", "progressionNodes").RemoveAll(node => skus.Contains(node.AsText()));
        player.Purse.Add("spellPoint", Prices(player).SpellPointPerNode * removed);
    }

    private static SpellTree Tree(ServerPlayer player) =>
        new(Nodes(player), [.. (player.State("avatar").Items("progressionNodes") ?? []).Select(static node => node.AsText())]);

    private static Table<ISpellNode> Nodes(ServerPlayer player) => player.Content.Table<ISpellNode>();

    /// <summary>Where content names none, all is free.</summary>
    private static TPrices Prices(ServerPlayer player) => player.Content.Table<TPrices>().FirstOrDefault() ?? new("", 0, 0, 0);

    private static T Any<T>(IEnumerable<T> choices) => Random.Shared.GetItems(choices.ToArray(), 1)[0];
}
