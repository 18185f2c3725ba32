using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Who the player is: name, country, looks, level and the spells of the avatar.</summary>
internal static class Avatars
{
    [GameAction("profile/location")]
    [GameAction("profile/language")]
    public static JsonObject? Keep(ServerPlayer player, JsonObject arguments)
    {
        foreach (var (key, value) in arguments)
            if (key is "country" or "language") player.State("player")[key] = value?.DeepClone();
        return null;
    }

    [GameAction("profile/name")]
    public static JsonObject Name(ServerPlayer player, JsonObject arguments)
    {
        player.State("player")["name"] = arguments.Text("name");
        return [];
    }

    [GameAction("profile/avatar")]
    public static JsonObject? Looks(ServerPlayer player, JsonObject arguments)
    {
        foreach (var (key, value) in arguments.Members("avatar") ?? [])
            if (key is not ("progressionNodes" or "magicHouse")) player.State("avatar")[key] = value?.DeepClone();
        return null;
    }

    [GameAction("avatar/levelup")]
    public static JsonObject? LevelUp(ServerPlayer player, JsonObject arguments)
    {
        var (profile, level) = (player.State("profile"), arguments.Int("level"));
        if (level <= profile.Int("level", 1) || level > player.Content.Rows("avatarProgression").Count()) return null;
        // The experience behind it comes with the action that earned it, which may follow.
        profile["level"] = level;
        Claims.Open(player, "avatar/levelup", player.Content.Rows("avatarProgression").ElementAtOrDefault(level - 1)?.Get("rewards") ?? "");
        player.Purse.Set("energy", Math.Max(player.Purse.Count("energy"), player.Regeneration.Cap("energy")));
        return null;
    }

    [GameAction("avatar/buyspell")]
    public static JsonObject? BuySpell(ServerPlayer player, JsonObject arguments)
    {
        var (sku, nodes) = (arguments.Text("sku"), player.List("avatar", "progressionNodes"));
        player.Purse.Take("spellPoint", Prices(player)?.GetAsInt("spellPointPerNode") ?? 0);
        if (player.Content.Row("avatarNodes", sku) is not null && !nodes.Any(node => node.AsText() == sku)) nodes.Add(sku);
        return null;
    }

    /// <summary>All spells that stand where the last one of the table stands.</summary>
    [GameAction("avatar/removelastspell")]
    public static JsonObject? RemoveLastSpell(ServerPlayer player, JsonObject arguments)
    {
        var bought = player.List("avatar", "progressionNodes").Select(node => node.AsText()).ToHashSet();
        var position = player.Content.Rows("avatarNodes").LastOrDefault(node => bought.Contains(node.sku))?.Get("position");
        var removed = Refund(player, node => node.Get("position") == position);
        player.Purse.Take("sc", (Prices(player)?.GetAsInt("scRemoveNode") ?? 0) * removed);
        return null;
    }

    [GameAction("avatar/sethouse")]
    public static JsonObject? SetHouse(ServerPlayer player, JsonObject arguments)
    {
        var avatar = player.State("avatar");
        var before = avatar.Text("magicHouse");
        Refund(player, node => node.Get("magicHouse") == before);
        if (!arguments.Flag("initHouse")) player.Purse.Take("hc", Prices(player)?.GetAsInt("hcChangeHouse") ?? 0);
        avatar["magicHouse"] = arguments.Text("magicHouse");
        player.Counting.Add(MissionCounters.SelectHouse());
        return null;
    }

    /// <summary>Takes nodes off and gives their points back.</summary>
    private static int Refund(ServerPlayer player, Func<DefinitionNode, bool> which)
    {
        var nodes = player.List("avatar", "progressionNodes");
        var removed = nodes.Where(node => player.Content.Row("avatarNodes", node.AsText()) is { } row && which(row)).ToArray();
        foreach (var node in removed) nodes.Remove(node);
        player.Purse.Add("spellPoint", (Prices(player)?.GetAsInt("spellPointPerNode") ?? 0) * removed.Length);
        return removed.Length;
    }

    private static DefinitionNode? Prices(ServerPlayer player) => player.Content.Rows("avatarProgressionPrices").FirstOrDefault();
}
