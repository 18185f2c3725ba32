namespace Stonewake.Game.Battle.Scenes;

/// <summary>How content says when, where and how strongly an aura part works.</summary>
public sealed partial class SceneAurasManager
{
    public enum eActivation { E_ALWAYS, E_ALWAYS_WHEN_ALIVE, E_ONCE_PER_BATTLE, E_ONCE_PER_WAVE }

    /// <summary>What an aura part counts to grow with it.</summary>
    public enum eMultiplier
    {
        E_TAGGED_ALLIES, E_TAGGED_ENEMIES, E_BUFFED_ALLIES, E_BUFFED_ENEMIES, E_DEBUFFED_ALLIES, E_NOT_BUFFED_ALLIES, E_NOT_DEBUFFED_ALLIES,
        E_NOT_AFFECTED_ALLIES, E_DEBUFFED_ENEMIES, E_NOT_BUFFED_ENEMIES, E_NOT_DEBUFFED_ENEMIES, E_NOT_AFFECTED_ENEMIES, E_DEAD_ALLIES, E_DEAD_ENEMIES, E_NONE
    }

    /// <param name="param">Tags of the creatures that count.</param>
    public readonly record struct TMultiplier(eMultiplier multiplier, int ingredientIdx, string param = "");

    public const int LOCATION_PVE = 1, LOCATION_SPECIAL_DUNGEONS = 2, LOCATION_PVP = 4,
        LOCATION_RAIDS = 8, LOCATION_TOE = 16, LOCATION_TOT = 32, LOCATION_ALL = 63;

    public static eActivation activationStrToEnum(string? text) => text switch
    {
        "always_when_alive" => eActivation.E_ALWAYS_WHEN_ALIVE,
        "once_per_battle" => eActivation.E_ONCE_PER_BATTLE,
        "once_per_wave" => eActivation.E_ONCE_PER_WAVE,
        _ => eActivation.E_ALWAYS
    };

    public static eMultiplier multiplierStrToEnum(string? text) => text switch
    {
        "taggedAllies" => eMultiplier.E_TAGGED_ALLIES,
        "taggedEnemies" => eMultiplier.E_TAGGED_ENEMIES,
        "buffedAllies" => eMultiplier.E_BUFFED_ALLIES,
        "buffedEnemies" => eMultiplier.E_BUFFED_ENEMIES,
        "debuffedAllies" => eMultiplier.E_DEBUFFED_ALLIES,
        "debuffedEnemies" => eMultiplier.E_DEBUFFED_ENEMIES,
        "notBuffedAllies" => eMultiplier.E_NOT_BUFFED_ALLIES,
        "notBuffedEnemies" => eMultiplier.E_NOT_BUFFED_ENEMIES,
        "notDebuffedAllies" => eMultiplier.E_NOT_DEBUFFED_ALLIES,
        "notDebuffedEnemies" => eMultiplier.E_NOT_DEBUFFED_ENEMIES,
        "notAffectedAllies" => eMultiplier.E_NOT_AFFECTED_ALLIES,
        "notAffectedEnemies" => eMultiplier.E_NOT_AFFECTED_ENEMIES,
        "deadAllies" => eMultiplier.E_DEAD_ALLIES,
        "deadEnemies" => eMultiplier.E_DEAD_ENEMIES,
        _ => eMultiplier.E_NONE
    };

    /// <summary>The kinds of battle in which an aura part works; all of them when none is named.</summary>
    public static int locationStrToInt(string[] places) => places.Length == 0 ? LOCATION_ALL : places.Aggregate(0, (all, place) => all | place switch
    {
        "pve" => LOCATION_PVE,
        "special_dungeons" => LOCATION_SPECIAL_DUNGEONS,
        "pvp" => LOCATION_PVP,
        "raids" => LOCATION_RAIDS,
        "toe" => LOCATION_TOE,
        "tot" => LOCATION_TOT,
        _ => 0
    });
}
