using System.Globalization;

namespace Stonewake.Game.Missions;

/// <summary>When a place opens to which no way leads yet.</summary>
internal static class ClosedPlaces
{
    /// <param name="shortcut">As content names the way.</param>
    public static string Reason(string shortcut) => OpensAt(shortcut) is { Length: > 0 } level ? level
        : TranslationsManager.Instance.get(shortcut.Contains("region") ? "TID_REGION_LOCKED" : "TID_SPECIAL_DUNGEON_CLOSED");

    /// <summary>Empty if it isn't the player's level that keeps it closed.</summary>
    public static string OpensAt(string shortcut)
    {
        var level = AvatarManager.Instance.unlockLevel(shortcut switch
        {
            "arena" => "arena",
            "glyphs" => "runes",
            "guilds" or "guilds:quest" or "guilds:raid" => "guilds",
            "shop:magical" => "magicalShop",
            "shop:heroic" => "GroupHeroicDungeon",
            "battle:dragonmist" => "SpecialDungeons",
            "battle:toElementalTower" => "GroupElementalTower",
            "battle:toAmber" => "GroupAmberDungeon",
            "battle:toTwinTowers" => "GroupTwinTowers",
            _ => "",
        });
        return level > AvatarManager.Instance.Level ? TranslationsManager.Instance.get("TID_UNLOCK_AT_LEVEL", level.ToString(CultureInfo.InvariantCulture)) : "";
    }
}
