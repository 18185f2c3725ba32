namespace Stonewake.Game.Rewards;

public abstract partial class TSingleReward
{
    /// <summary>Exactly the member's name; `none` for any other text and for the types that only packs make.</summary>
    public static eRewardType strToEnum(string? name) =>
        name is { Length: > 0 } && !char.IsAsciiDigit(name[0]) && name[0] != '-' && Enum.TryParse<eRewardType>(name, out var type)
            && type is not (eRewardType.creaturePartGeneric or eRewardType.multiRune) && type.ToString() == name
            ? type
            : eRewardType.none;

    /// <summary>Null for a type without a kind of its own.</summary>
    public static TSingleReward? createReward(eRewardType type, int amount) => type is eRewardType.creaturePartGeneric ? null : RewardKinds.Make(type, amount);

    public static TSingleReward? createReward(eRewardType type, int amount, string sku) => type switch
    {
        eRewardType.rune => new TSingleReward_Rune(amount, sku),
        eRewardType.evolutionItem => new TSingleReward_EvolutionItem(amount, sku),
        eRewardType.creature => new TSingleReward_Creature(amount, sku),
        eRewardType.guildPotion => new TSingleReward_PotionGuild(amount, sku),
        _ => createReward(type, amount),
    };

    public static TSingleReward? createReward(string name, int amount) => createReward(strToEnum(name), amount);
    public static TSingleReward? createReward(string name, int amount, string sku) => createReward(strToEnum(name), amount, sku);

    /// <summary>The rewards that one entry of a server's list describes.</summary>
    public static TRewardPack createRewards(string serverName, int amount, string sku, JsonNode? stats, string seed)
    {
        var pack = new TRewardPack();
        switch (serverName)
        {
            case "xp": break;
            case "creature" when sku.Length > 0:
                for (var i = 0; i < amount; i++) pack.addReward(new TSingleReward_Creature(1, sku));
                break;
            case "rune" when sku.Length > 0 && stats is not null:
                for (var i = 0; i < amount; i++)
                {
                    var rune = new TSingleReward_Rune(sku, stats);
                    if (long.TryParse(seed.Trim('"'), System.Globalization.CultureInfo.InvariantCulture, out var number)) rune.setSeed(number);
                    pack.addReward(rune);
                }
                break;
            case "evolutionItem" or "guildPotion" when sku.Length > 0: pack.addReward(createReward(serverName, amount, sku)); break;
            case "smallEvolutionItem":
                pack.addReward(new TSingleReward_EvolutionItem(amount, EvolveItemsManager.Instance.getSkuBySize(EvolveItemsManager.TEvolveItem.eSize.E_SMALL)));
                break;
            case "bigEvolutionItem":
                pack.addReward(new TSingleReward_EvolutionItem(amount, EvolveItemsManager.Instance.getSkuBySize(EvolveItemsManager.TEvolveItem.eSize.E_BIG)));
                break;
            case "potion" when sku.Length > 0:
                pack.addReward(createReward(eRewardType.smallPotion + (int)PotionsManager.Instance.getSizeForSku(sku), amount));
                break;
            case "gatchaChest": pack.addReward(OfSize(GatchaManager.Instance.getChest(sku)?.ChestType, "GatchaChest", amount)); break;
            case "gatchaStone": pack.addReward(OfSize(GatchaManager.Instance.getStone(sku)?.StoneType, "GatchaStone", amount)); break;
            case "gatchaStonePart": pack.addReward(OfSize(GatchaManager.Instance.getStonePart(sku)?.StonePartType, "GatchaStonePart", amount)); break;
            default: pack.addReward(createReward(serverName, amount)); break;
        }
        return pack;
    }

    public static eRewardType getRewardTypeFromJoker(GatchaManager.eJokerType rank, bool whole) =>
        (whole ? eRewardType.firstJokerGatcha : eRewardType.firstJokerGatchaPart) + (int)rank;

    public static eRewardType getRewardTypeFromExclusiveStone(GatchaManager.eExclusiveType kind, bool whole) =>
        eRewardType.exclusiveStone + 2 * (int)kind + (whole ? 0 : 1);

    public static eRewardType getRewardTypeFromStone(GatchaManager.eRewardSize size, bool whole) =>
        strToEnum(SizeName(size) + (whole ? "GatchaStone" : "GatchaStonePart"));

    public static eRewardType getRewardTypeFromKey(GatchaManager.eRewardSize size) => strToEnum(SizeName(size) + "Key");
    public static eRewardType getRewardTypeFromChest(GatchaManager.eRewardSize size) => strToEnum(SizeName(size) + "GatchaChest");
    public static eRewardType getRewardTypeFromPotionItem(PotionsManager.eSize size) => eRewardType.smallPotion + (int)size;
    public static eRewardType getRewardTypeFromEvolveItem(EvolveItemsManager.TEvolveItem.eType element, EvolveItemsManager.TEvolveItem.eSize size)
    {
        var name = element.ToString()[2..];
        return strToEnum($"{(size == EvolveItemsManager.TEvolveItem.eSize.E_SMALL ? "small" : "big")}{name[0]}{name[1..].ToLowerInvariant()}EvolutionItem");
    }

    /// <summary>`none` for currencies that are never shown as a good of the inventory.</summary>
    public static eRewardType getRewardTypeFromCurrency(Currency.eType currency) =>
        currency is Currency.eType.E_SPELL_POINTS or Currency.eType.E_PASS_POINT or Currency.eType.E_RANKING_POINT
            ? eRewardType.none
            : strToEnum(Currency.nameEnumToStr(currency));

    private static TSingleReward? OfSize(GatchaManager.eRewardSize? size, string good, int amount) =>
        size is { } known ? createReward(SizeName(known) + good, amount) : null;

    private static string SizeName(GatchaManager.eRewardSize size) => size switch
    {
        GatchaManager.eRewardSize.E_DARKLIGHT => "darkLight",
        GatchaManager.eRewardSize.E_MINORDARKLIGHT => "minorDarkLight",
        _ => size.ToString()[2..].ToLowerInvariant(),
    };
}
