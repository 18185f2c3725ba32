using System.Globalization;

namespace Stonewake.Game.Missions;

/// <summary>When a place opens to which no way leads yet.</summary>
internal static class ClosedPlaces
{
    /// <param name="shortcut">As content names the way.</param>
    public static string Reason(string shortcut)
    {
        var level = AvatarManager.Instance.unlockLevel(shortcut switch
        {
            "arena" => "arena",
            "glyphs" => "runes",
            "guilds" => "guilds",
            "shop:magical" => "magicalShop",
            "battle:dragonmist" => "SpecialDungeons",
            _ => "",
        });
        var texts = TranslationsManager.Instance;
        return level > AvatarManager.Instance.Level ? texts.get("TID_UNLOCK_AT_LEVEL", level.ToString(CultureInfo.InvariantCulture))
            : texts.get(shortcut.Contains("region") ? "TID_REGION_LOCKED" : "TID_SPECIAL_DUNGEON_CLOSED");
    }
}
