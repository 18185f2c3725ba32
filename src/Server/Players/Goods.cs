using Stonewake.Rules.Economy;
using Stonewake.Rules.Summoning;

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
            return ("evolveItems",
                content.Table<EvolutionItem>().FirstOrDefault(row => row.Size == size && row.Type == item[size.Length..].ToLowerInvariant())?.Sku ?? "");
        }
        if (good.EndsWith("GuildXpPotion", StringComparison.Ordinal))
            return ("guildPotions", content.Table<GuildPotion>().FirstOrDefault(row => row.Name == good)?.Sku ?? "");
        if (Split(good, "Potion") is { } potion) return ("potions", content.Table<Potion>().FirstOrDefault(row => row.Type == potion)?.Sku ?? "");
        if (Split(good, "GatchaChest") is { } chest) return ("gatchas", content.Table<Trunk>().FirstOrDefault(row => row.ChestType == chest)?.Sku ?? "");
        if (Split(good, "GatchaStone") is { } stone) return ("gatchas", content.Table<Napstone>().FirstOrDefault(row => row.StoneType == stone)?.Sku ?? "");
        if (Split(good, "GatchaStonePart") is { } part)
            return ("gatchaCreatureParts", content.Table<NapstoneChip>().FirstOrDefault(row => row.StonePartType == part)?.Sku ?? "");
        if (Split(good, "JokerGatcha") is not null) return ("joker", content.Table<CallingCard>().FirstOrDefault(row => row.Currency == good)?.Sku ?? "");
        if (Split(good, "JokerGatchaPart") is not null)
            return ("jokerParts", content.Table<CallingCard>().FirstOrDefault(row => row.Currency == good[..^"Part".Length])?.Sku ?? "");
        if (content.Table<TExclusiveStone>().FirstOrDefault(row => row.Currency == good) is { } exclusive) return ("exclusiveStones", exclusive.Sku);
        return ("exclusiveStoneParts", content.Table<TExclusiveStone>().FirstOrDefault(row => row.CurrencyPart == good)?.Sku ?? "");
    }

    private static string? Split(string good, string ending) => good.EndsWith(ending, StringComparison.Ordinal) ? good[..^ending.Length] : null;
}
