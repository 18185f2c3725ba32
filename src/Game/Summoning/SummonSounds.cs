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
        var (comes, opens) = (type, size) switch
        {
            (eType.E_CHEST, E_SMALL) => ("090", "083"),
            (eType.E_CHEST, E_MEDIUM) => ("091", "084"),
            (eType.E_CHEST, _) => ("092", "085"),
            (eType.E_STONE_PART, E_SMALL) => ("087", isPowered ? "078" : "077"),
            (eType.E_STONE_PART, E_MEDIUM) => ("088", isPowered ? "080" : "079"),
            (eType.E_STONE_PART, E_FIRE) => ("070", isPowered ? "065" : "064"),
            (eType.E_STONE_PART, E_WATER) => ("071", isPowered ? "065" : "064"),
            (eType.E_STONE_PART, E_AIR) => ("072", isPowered ? "065" : "064"),
            (eType.E_STONE_PART, E_EARTH) => ("073", isPowered ? "065" : "064"),
            (eType.E_STONE_PART, _) => ("089", "082"),
            (eType.E_STONE, E_SMALL or E_MINORDARKLIGHT) => ("029", isPowered ? "078" : "077"),
            (eType.E_STONE, E_MEDIUM) => ("060", isPowered ? "080" : "079"),
            (eType.E_STONE, E_FIRE) => ("063", isPowered ? "065" : "064"),
            (eType.E_STONE, E_WATER) => ("066", isPowered ? "065" : "064"),
            (eType.E_STONE, E_AIR) => ("067", isPowered ? "065" : "064"),
            (eType.E_STONE, E_EARTH) => ("068", isPowered ? "065" : "064"),
            (eType.E_STONE, _) => ("086", "082"),
            (eType.E_JOKER_PART or eType.E_EXCLUSIVE_STONE_PART, _) => ("073", isPowered ? "078" : "077"),
            _ => ("068", isPowered ? "078" : "077"),
        };
        return (Folder + comes, Folder + opens);
    }
}
