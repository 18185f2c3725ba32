using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>What can be done about a raid, in the hall and where one looks at it.</summary>
internal static class Raiding
{
    private const string Warning = "UI/Assets/Icons/warning-big";

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    /// <summary>Leads to the choice of a team, or says why there is no battle.</summary>
    public static void Fight(DungeonContent.TRegion region)
    {
        if (RaidsManager.Instance.getRaidInstanceByRegionId(region.Sku) is not { } raid || region.Levels.FirstOrDefault() is not { } level) return;
        if (!raid.hasAllowedCreatures())
            UIUtils.showGuildConfirmationPopup("TID_EVENT_ERROR_TITLE", "TID_GUILDS_RAID_LIST_EMPTY_STATE", Warning, null, null);
        else if (raid.IsOver) Wait("TID_GUILDS_RAID_FINISHED", "TID_GUILDS_RAID_FINISHED_DESC_LAST_BATTLE", () => raid.GraceTimeLeft);
        else if (Guilds.JoinToRaidTime >= 1) Wait("TID_EVENT_ERROR_TITLE", "TID_GUILDS_RAID_NO_AVAILABLE_TIME", static () => (long)Guilds.JoinToRaidTime);
        else ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION, FadeBlocker.FADE_BASIC, null, level.Sku, level.DifficultyLevels[0], raid.RaidId, "True", "False");
    }

    /// <summary>Orders come out of the guild's bank.</summary>
    public static void activateRaid(DungeonContent.TRegion region)
    {
        if (Guilds.IsBlocked || DefinitionsManager.SharedInstance.Table<RaidRegion>()[region.Sku] is not { } row) return;
        var price = RewardsParser.getRewards(row.Price);
        if (!price.hasEnough()) Refuse(E_412_PRECONDITION_FAILED);
        else UIUtils.showGuildConfirmationPopup("TID_GUILDS_RAID_ACTIVATE",
            TranslationsManager.Instance.get("TID_GUILDS_RAID_ACTIVATE_DESC", TranslationsManager.Instance.get(RaidTexts.Boss(region)?.NameTID ?? "")),
            Warning, () => Guilds.kickoff(region.Sku, price.getRewardAt(0)?.Amount ?? 0,
                static () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_RAID_ACTIVATED",
                    "TID_GUILDS_RAID_ACTIVATED_DESC", "UI/Assets/Icons/call-green", null, null),
                Refuse),
            null, price.getRewardAt(0));
    }

    private static void Refuse(ManagerGuilds.eError error)
    {
        var (title, body) = error switch
        {
            E_409_CONFLICT or E_429_TOO_MANY_REQUESTS => ("TID_GUILDS_ERROR_CAN_NOT_BE_ACTIVATED", "TID_GUILDS_ERROR_CAN_NOT_BE_ACTIVATED_DESC"),
            E_412_PRECONDITION_FAILED => ("TID_GUILDS_ERROR_NOT_ENOUGH_RESOURCES", "TID_GUILDS_ERROR_NOT_ENOUGH_RESOURCES_DESC"),
            _ => ("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE", QuestFailure.General),
        };
        UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/cross-red", null, null);
    }

    private static void Wait(string title, string body, Func<long> secondsLeft)
    {
        if (UIUtils.showGuildConfirmationPopup(title, body, Warning, null, null).Exists(out var dialog))
            dialog.Get<PopupDialogGuildsConfirmation>()!.setTimer(secondsLeft);
    }
}
