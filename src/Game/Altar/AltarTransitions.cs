using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Altar;

/// <summary>The altar, the choice of helpers for each rite, and the result.</summary>
internal static class AltarTransitions
{
    [From(E_GOD_ALTAR)]
    private static Outcome Altar(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_GOD_ALTAR_LEVEL_UP => ToPopup(to, "GodAltarLevelUp", to.mParam1),
        E_GOD_ALTAR_RANK_UP => ToPopup(to, "GodAltarUpgrade", $"{to.mParam1};{to.mParam2}"),
        E_GOD_ALTAR_SKILL_UP => ToPopup(to, "GodAltarUpgrade", $"{to.mParam1};{to.mParam2};{to.mParam3}"),
        E_GOD_ALTAR_UPGRADE_REROLL => ToPopup(to, "GodAltarUpgradeReroll", to.mParam1),
        E_GOD_ALTAR_RESULT => ToResult(to, $"{to.mParam1},{to.mParam2},{to.mParam3}"),
        E_GOD_ALTAR_INFO => ToInfo(to),
        E_GOD_ALTAR_HEROIC_SELECT_STAT => ToPopup(to, "HeroicSelectStat", to.mParam1),
        E_GOD_ALTAR_HEROIC => ToPopup(to, "HeroicUpgrade", $"{to.mParam1};{to.mParam2}"),
        E_GOD_ALTAR_HEROIC_BONUSES => ToPopup(to, "HeroicBonuses", to.mParam1),
        E_CHARACTER_MANAGEMENT => ToScreen(to, "CharacterManagement", to.mParam1),
        E_CREATURE_VIEWER => ToPopup(to, "CharacterViewer", $"{Here},{to.mParam1}"),
        E_INVENTORY => ToPopup(to, "Inventory", Here),
        _ => Reject,
    };

    [From(E_GOD_ALTAR_INFO, E_GOD_ALTAR_LEVEL_UP, E_GOD_ALTAR_HEROIC_BONUSES)]
    private static Outcome Popups(TTransition to) => to.mTo is E_GOD_ALTAR ? Back(to) : Reject;

    [From(E_GOD_ALTAR_RANK_UP)]
    private static Outcome RankUp(TTransition to) => to.mTo switch
    {
        E_GOD_ALTAR => Back(to),
        E_GOD_ALTAR_RESULT => ToResult(to, $"{to.mParam1},{to.mParam2}"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_GOD_ALTAR_SKILL_UP)]
    private static Outcome SkillUp(TTransition to) => to.mTo switch
    {
        E_GOD_ALTAR => Back(to),
        E_GOD_ALTAR_RESULT => ToResult(to, $"{to.mParam1},{to.mParam2};{to.mParam3}"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_GOD_ALTAR_UPGRADE_REROLL)]
    private static Outcome Reroll(TTransition to) => to.mTo switch
    {
        E_GOD_ALTAR => Back(to),
        E_GOD_ALTAR_RESULT => ToResult(to, $"{to.mParam1},{to.mParam2},{to.mParam3}"),
        _ => Reject,
    };

    [From(E_GOD_ALTAR_RESULT)]
    private static Outcome Result(TTransition to) => to.mTo is E_GOD_ALTAR ? ToScreen(to, "GodAltar", $"{to.mParam1},{to.mParam2}") : Reject;

    [From(E_GOD_ALTAR_HEROIC_SELECT_STAT)]
    private static Outcome HeroicStat(TTransition to) => to.mTo switch
    {
        E_GOD_ALTAR => Back(to),
        E_GOD_ALTAR_HEROIC => ToPopup(to, "HeroicUpgrade", $"{to.mParam1};{to.mParam2}"),
        _ => Reject,
    };

    [From(E_GOD_ALTAR_HEROIC)]
    private static Outcome Heroic(TTransition to) => to.mTo switch
    {
        E_GOD_ALTAR_HEROIC_SELECT_STAT => Back(to),
        E_GOD_ALTAR_RESULT => ToResult(to, $"{to.mParam1},{to.mParam2}").Then(ClosePopups),
        E_GOD_ALTAR => Back(to, "HeroicSelectStat"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    private static Outcome ToResult(TTransition to, string parameters) => ToScreen(to, "GodAltarResult", parameters);

    private static Outcome ToInfo(TTransition to) => to.mParam2 switch
    {
        "E_LEVEL_UP" => ToPopup(to, "GodAltarInfoLevelUp", to.mParam1),
        "E_RANK_UP" => ToPopup(to, "GodAltarInfoRankUp", to.mParam1),
        "E_SKILL_UP" => ToPopup(to, "GodAltarInfoSkillUp", to.mParam1),
        "E_EVOLVE" => ToPopup(to, "GodAltarInfoEvolve", to.mParam1),
        "E_HEROIC" => ToPopup(to, "HeroicInfo", to.mParam1),
        // Nothing would open, and nothing could lead back.
        _ => Reject,
    };

    /// <summary>With the player's first creature, as lists show them; for a rite with the first one that still has something of it.</summary>
    /// <param name="parameter">The rite.</param>
    [Shortcut("godAltar", "TID_SHORTCUT_CREATURES")]
    private static Destination? ToAltar(string parameter)
    {
        if (CreatureManager.Instance.SorteredObtainedSkus is not [var first, ..] own) return null;
        if (parameter == "") return new(E_GOD_ALTAR, "GodAltar", first);
        var rite = ScreenGodAltar.RiteOf(parameter);
        return new(E_GOD_ALTAR, "GodAltar", $"{own.Find(id => CreatureManager.Instance.get(id)?.IsAtMost(rite) == false) ?? first},{parameter}");
    }
}
