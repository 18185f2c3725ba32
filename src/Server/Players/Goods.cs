using Stonewake.Rules.Economy;

namespace Stonewake.Server.Players;

/// <summary>Where the player's state keeps a good: a group of its profile and a key in it.</summary>
internal static class Goods
{
    /// <summary>None for goods that are no balance, like creatures, and for those whose content nobody has written yet.</summary>
    public static (string Group, string Key)? Find(string good, string sku, ServerContent content)
    {
        if (GoodNames.Balances.Contains(good) || good == "rankingPoint") return ("", GoodNames.KeyOf(good));
        if (good is "book" or "lightBook" or "darkBook") return ("", good + "s");
        if (GoodNames.IsHeroic(good)) return ("heroic", good);
        if (good.EndsWith("Key", StringComparison.Ordinal)) return ("keys", good);
        var (group, found) = Kept(good, sku, content);
        return found.Length > 0 ? (group, found) : null;
    }

    private static (string Group, string Sku) Kept(string good, string sku, ServerContent content)
    {
        if (good == "evolutionItem") return ("evolveItems", sku);
        if (good == "guildPotion") return ("guildPotions", sku);
        if (Split(good, "EvolutionItem") is { } item)
        {
            var size = item.StartsWith("small", StringComparison.Ordinal) ? "small" : "big";
            return ("evolveItems", content.Row("evolveItems", ("size", size), ("type", item[size.Length..].ToLowerInvariant()))?.sku ?? "");
        }
        if (good.EndsWith("GuildXpPotion", StringComparison.Ordinal)) return ("guildPotions", content.Row("guildsXpPotions", ("name", good))?.sku ?? "");
        if (Split(good, "Potion") is { } potion) return ("potions", content.Row("xpPotions", ("type", potion))?.sku ?? "");
        if (Split(good, "GatchaChest") is { } chest) return ("gatchas", content.Row("gatchaItem", ("chestType", chest))?.sku ?? "");
        if (Split(good, "GatchaStone") is { } stone) return ("gatchas", content.Row("gatchaCreature", ("stoneType", stone))?.sku ?? "");
        if (Split(good, "GatchaStonePart") is { } part) return ("gatchaCreatureParts", content.Row("gatchaCreaturePart", ("stonePartType", part))?.sku ?? "");
        if (Split(good, "JokerGatcha") is not null) return ("joker", content.Row("jokerGatcha", ("currency", good))?.sku ?? "");
        if (Split(good, "JokerGatchaPart") is not null) return ("jokerParts", content.Row("jokerGatcha", ("currency", good[..^"Part".Length]))?.sku ?? "");
        if (content.Row("exclusiveStone", ("currency", good)) is { } exclusive) return ("exclusiveStones", exclusive.sku);
        return ("exclusiveStoneParts", content.Row("exclusiveStone", ("currencyPart", good))?.sku ?? "");
    }

    private static string? Split(string good, string ending) => good.EndsWith(ending, StringComparison.Ordinal) ? good[..^ending.Length] : null;
}
