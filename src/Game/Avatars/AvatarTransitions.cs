using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Avatars;

/// <summary>The avatar's screens replace one another; its popups lie over them.</summary>
internal static class AvatarTransitions
{
    [From(E_AVATAR)]
    private static Outcome Main(TTransition to) => to.mTo switch
    {
        E_AVATAR_PROGRESSION => ToScreen(to, "AvatarSkillEdit"),
        E_AVATAR_CUSTOMIZE => ToScreen(to, "AvatarCustomize"),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_AVATAR_CUSTOMIZE)]
    private static Outcome Looks(TTransition to) => to.mTo switch
    {
        E_AVATAR => ToScreen(to, "AvatarMain"),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_AVATAR_PROGRESSION)]
    private static Outcome Spells(TTransition to) => to.mTo switch
    {
        E_AVATAR => ToScreen(to, "AvatarMain"),
        E_AVATAR_PROGRESSION_PREVIEW => ToPopup(to, "SpellUpgradeDetail", to.mParam1),
        E_AVATAR_PROGRESSION_CHOOSE => ToPopup(to, "SpellUpgradeSelection", to.mParam1),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_AVATAR_PROGRESSION_PREVIEW, E_AVATAR_PROGRESSION_CHOOSE)]
    private static Outcome SpellPopups(TTransition to) => to.mTo is E_AVATAR_PROGRESSION ? Back(to) : Reject;

    [From(E_AVATAR_LEVEL_UP)]
    private static Outcome LevelUp(TTransition to) =>
        to.mTo is E_FAILURE_NAV or E_VICTORY or E_MISSIONS or E_EVENTS_DETAIL or E_BUBBLES_TASKS ? Back(to) : Reject;

    [Shortcut("avatar", "TID_CITY_SCHOOL_TITLE")]
    private static Destination? ToAvatar(string parameter) => new(E_AVATAR, "AvatarMain");
}
