namespace Stonewake.Game.Economy;

/// <summary>The templates that show a balance.</summary>
public sealed partial class Currency
{
    private const string Counters = "UI/Prefabs/Currencies/";

    /// <summary>The counter that can be touched; with a "*", also one that cannot.</summary>
    private static readonly Dictionary<eType, (string Counter, string Anchor)> Templates = new()
    {
        [eType.E_SOFT] = ("SC*", "CurrencySoftAnchor"),
        [eType.E_HARD] = ("HC*", "CurrencyHardAnchor"),
        [eType.E_BUDDY_POINTS] = ("Buddy", "CurrencyBuddyAnchor"),
        [eType.E_ENERGY] = ("Energy*", "CurrencyEnergyAnchor"),
        [eType.E_PVP_ENERGY] = ("PVPEnergy", "CurrencyEnergyAnchor"),
        [eType.E_TICKETS] = ("Tickets*", "CurrencyTicketsAnchor"),
        [eType.E_REPUTATION_POINT] = ("ReputationPoints*", ""),
        [eType.E_GUILD_COIN] = ("GuildCurrencyPoints*", "CurrencyGuildCoinAnchor"),
        [eType.E_CRIMSON_STONE] = ("CrimsonStone*", ""),
        [eType.E_ESSENCE] = ("Essence*", ""),
        [eType.E_SKIN_CELL] = ("SkinCell*", ""),
        [eType.E_AMBER] = ("Amber*", ""),
        [eType.E_MAP_DETAIL] = ("MapDetail", ""),
        [eType.E_BATTLE_TOKEN] = ("BattleToken*", ""),
        [eType.E_BATTLE_PASS] = ("BattleToken", ""),
    };

    public static string get2DShopAsset() => Counters + "Shop";
    public static string get2DAsset(eType type) => Templates.TryGetValue(type, out var names) ? Counters + names.Counter.TrimEnd('*') : "";

    public static string get2DAssetNoTouchable(eType type) =>
        Templates.TryGetValue(type, out var names) && names.Counter.EndsWith('*') ? Counters + "ScrollList/" + names.Counter.TrimEnd('*') : "";

    /// <summary>What lies in a battle for the player to pick up.</summary>
    public static string get3DAsset(eType type) => type switch
    {
        eType.E_SOFT => Pickup("SoftCurrency"),
        eType.E_HARD => Pickup("HardCurrency"),
        eType.E_BUDDY_POINTS => Pickup("BuddyPoints"),
        eType.E_ENERGY or eType.E_PVP_ENERGY or eType.E_TICKETS or eType.E_GUILD_COIN => Pickup("Energy"),
        _ => "",
    };

    private static string Pickup(string name) => $"Scene/Rewards/{name}/{name}";

    /// <summary>Where screens that place counters themselves have one of this currency.</summary>
    public static string getAnchorName(eType type) => Templates.TryGetValue(type, out var names) ? names.Anchor : "";
}
