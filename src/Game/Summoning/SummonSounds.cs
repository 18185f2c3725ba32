using static Stonewake.Game.Summoning.GatchaManager.eRewardSize;
using static Stonewake.Game.Summoning.ScreenGatchaListItem;

namespace Stonewake.Game.Summoning;

/// <summary>What is heard when a good comes and when it opens.</summary>
internal static class SummonSounds
{
    private const string Folder = "Audio/Sounds/Gacha/";

    /// <param name="size">None for cards and guests.</param>
    /// <param name="isPowered">It holds more than usual.</param>
    public static (string In, string Out) Of(eType type, GatchaManager.eRewardSize? size, bool isPowered)
    {
        var comes = (type, size) switch
        {
            (eType.E_CHEST, E_SMALL) => "090",
            (eType.E_CHEST, E_MEDIUM) => "091",
            (eType.E_CHEST, _) => "092",
            (eType.E_STONE_PART, E_SMALL) => "087",
            (eType.E_STONE_PART, E_MEDIUM) => "088",
            (eType.E_STONE_PART, E_FIRE) => "070",
            (eType.E_STONE_PART, E_WATER) => "071",
            (eType.E_STONE_PART, E_AIR) => "072",
            (eType.E_STONE_PART, E_EARTH) or (eType.E_JOKER_PART or eType.E_EXCLUSIVE_STONE_PART, _) => "073",
            (eType.E_STONE_PART, _) => "089",
            (eType.E_STONE, E_SMALL or E_MINORDARKLIGHT) => "029",
            (eType.E_STONE, E_MEDIUM) => "060",
            (eType.E_STONE, E_FIRE) => "063",
            (eType.E_STONE, E_WATER) => "066",
            (eType.E_STONE, E_AIR) => "067",
            (eType.E_STONE, E_BIG or E_DARKLIGHT or E_DARK) => "086",
            _ => "068",
        };
        var opens = (type, size) switch
        {
            (eType.E_CHEST, E_SMALL) => "083",
            (eType.E_CHEST, E_MEDIUM) => "084",
            (eType.E_CHEST, _) => "085",
            (_, null or E_SMALL or E_MINORDARKLIGHT) => isPowered ? "078" : "077",
            (_, E_BIG or E_DARK) => "082",
            _ => isPowered ? "080" : "079",
        };
        return (Folder + comes, Folder + opens);
    }
}
