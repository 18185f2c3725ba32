namespace Stonewake.Game.Summoning;

/// <summary>What the summoning goods are called, and where their pictures are.</summary>
public sealed partial class GatchaManager
{
    private const string Objects = "Scene/Objects/", Info = "UI/Assets/Tutorials/Gacha Info/";

    public const string JokerRewardImagePath = Info + "content-soulstone-joker", JokerPlacesImagePath = Info + "soulstone-joker-places";

    /// <summary>How ids of texts name a size.</summary>
    internal static string IdOf(eRewardSize size) => size switch
    {
        eRewardSize.E_DARKLIGHT => "LIGHT_DARK",
        eRewardSize.E_MINORDARKLIGHT => "MINOR_LIGHT_DARK",
        _ => size.ToString()[2..],
    };

    public static string getGatchaChestTIDForSize(eRewardSize size, bool plural) => size == eRewardSize.E_DARK
        ? plural ? "TID_DARK_CHEST_PLURAL" : "TID_DARK_CHEST_SINGULAR"
        : $"TID_{IdOf(size)}_CHEST_TITLE" + Many(plural);

    public static string getGatchaStoneTIDForSize(eRewardSize size, bool plural) => $"TID_{IdOf(size)}_STONE_TITLE" + Many(plural);
    public static string getGatchaStonePartTIDForSize(eRewardSize size) => $"TID_{IdOf(size)}_STONE_PART_TITLE";
    public static string getGatchaJokerTIDForType(eJokerType type) => $"TID_JOKER_{(int)type + 1}_TITLE";
    public static string getGatchaJokerPartTIDForType(eJokerType type) => $"TID_JOKER_PART_{(int)type + 1}_TITLE";
    public static string getKeysTID(eRewardSize size, bool singular) => $"TID_KEY_{IdOf(size)}_{(singular ? "SINGULAR" : "PLURAL")}";

    public static string getKeysImagePath(eRewardSize size) => "UI/Assets/Currencies/chest-key-" + size switch
    {
        eRewardSize.E_SMALL => "l1",
        eRewardSize.E_MEDIUM => "l2",
        eRewardSize.E_BIG => "l3",
        _ => "dark",
    };

    /// <summary>Empty for an unknown sku, like the next four.</summary>
    public static string getGatchaStoneTextureForSku(string sku) => PictureOf(Instance.getStone(sku));
    public static string getGatchaStonePartTextureForSku(string sku) => PictureOf(Instance.getStonePart(sku));
    public static string getGatchaChestTextureForSku(string sku) => PictureOf(Instance.getChest(sku));
    public static string getGatchaJokerTextureForSku(string sku) => Instance.getJoker(sku) is { } joker ? $"{Objects}{joker.Prefab}/UI/thumb" : "";
    public static string getGatchaJokerPartTextureForSku(string sku) => Instance.getJokerPart(sku) is { } part ? $"{Objects}{part.Prefab}/UI/thumb" : "";

    /// <summary>A picture of what sleeps in a stone; no picture has the folder's name.</summary>
    public static string getStoneRewardImagePath(eRewardSize size) => Info + size switch
    {
        eRewardSize.E_SMALL => "content-soulstone-minor",
        eRewardSize.E_BIG => "content-soulstone-legendary",
        eRewardSize.E_MINORDARKLIGHT => "content-soulstone-minorDarkLight",
        eRewardSize.E_DARK => "",
        _ => "content-soulstone-epic",
    };

    /// <summary>The same of where it is found.</summary>
    public static string getStonePlacesImagePath(eRewardSize size) => Info + size switch
    {
        eRewardSize.E_SMALL => "soulstone-minor-places",
        eRewardSize.E_MEDIUM => "soulstone-epic-places",
        eRewardSize.E_BIG or eRewardSize.E_DARKLIGHT or eRewardSize.E_MINORDARKLIGHT => "soulstone-legendary-places",
        eRewardSize.E_DARK => "",
        _ => "soulstone-elemental-places",
    };

    private static string PictureOf(TGood? good) => good is null ? "" : $"{Objects}{good.Prefab}/UI/{good.Icon}";
    private static string Many(bool plural) => plural ? "_PLURAL" : "";
}
