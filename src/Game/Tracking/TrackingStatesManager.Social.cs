namespace Stonewake.Game.Tracking;

/// <summary>Guilds and the arena, what the player agreed to, and the program itself.</summary>
public sealed partial class TrackingStatesManager
{
    public enum eGuildType { Private, Public }
    public enum eGuildAction { Request_Join, Request_Cancel, Join, Request_Accept, Request_Reject, Request_Reject_All, Fire_Member, Leave_Guild }
    public enum eGuildTab { Guild, Quests, Guild_Shop, Raids }
    public enum Quest_Action { Activate, Participate_Complete, Cancel, Complete }
    public enum PvP_Action { Test, Set }
    public enum PvP_Step { Start_Teams, View_Next, Start_Battle, Abandon }
    public enum stopCause { app_closed, no_activity, interrupt, app_crashed }
    public enum eConsentPopupDisplayFrom { Homepage, Settings_Page }
    public enum Survey_Action { Yes, No, Later }
    public enum ePopupType { news, _event, offer }
    public enum eDownloadStatus { Started, Completed, Fail }

    public void TrackGuildCreateEdit(bool create) { }
    public void TrackGuildRecruit(eGuildAction action) { }
    public void TrackGuildRecruit(eGuildAction action, string guildId) { }
    public void TrackGuildDelete(int guildId) { }
    public void TrackGuildLevelUp() { }
    public void TrackGuildXPAdd(string guildPotionSku, int amount) { }
    public void TrackQuestAction(Quest_Action action, string questInstanceId) { }
    public void TrackGuildTabs(eGuildTab tab) { }
    public void TrackRaidActivate(string raidSku, int battleCommands) { }

    public void TrackPVPDefense(PvP_Action action, bool changedTeam) { }
    public void TrackPVPMatchMaking(PvP_Step step, IReadOnlyList<string>? creatureIds) { }
    public void TrackPVPRanking(int scoreDelta, int rankingDelta) { }
    public void TrackPVPRankingAway() { }

    public void TrackMonsterRanked(string creatureSku) { }
    public void TrackChatUserReport() { }
    public void TrackSurvey(Survey_Action action) { }
    public void TrackRateUsPopup(bool shown) { }
    public void TrackPopupAction(string name, ePopupType type, string id, bool openAgain, bool redirect) { }
    public void TrackCustomPlayerInfo(bool forceSend) { }
    public void TrackCustomGameLegalpopup(int seconds) { }
    public void TrackConsentPopupDisplay(eConsentPopupDisplayFrom source) { }
    public void TrackConsentPopup(bool analytics, bool marketing, int seconds) { }

    public void TrackStartSessionEvent() { }
    public void TrackEndSessionEvent() { }
    public void TrackGameStart() { }
    public void TrackCustomMobileStart() { }
    public void TrackCustomMobileStop(stopCause cause) { }
    public void TrackOrphan(string oldUserId) { }
    public void TrackABTest() { }
    public void TrackMemoryWarning() { }
    public void TrackCustomPlayerContentDownload(eDownloadStatus status, int size) { }
}
