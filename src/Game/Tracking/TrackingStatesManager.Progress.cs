namespace Stonewake.Game.Tracking;

/// <summary>The player's way through map, tutorial, missions and seasons, and the avatar.</summary>
public sealed partial class TrackingStatesManager
{
    public enum eMapSource { Dungeon, Main }
    public enum eMapStep { Map, Dungeon, Special_Map }
    public enum eMissionAction { Completed, Reward }
    public enum eMissionSector { daily_mission, live_event, achievements }
    public enum Popup_Context { Active, Future }
    public enum eBubbleAction { Start, End, Reward }
    public enum eBattlePassAction { collect }
    public enum eBattlePassStatus { premium, premium_plus, non_premium }
    public enum eBattlePassSection { premium, non_premium }
    public enum eBattlePassReward { currency }
    public enum eLandExpeditionAction { Start, Collect, Reroll }
    public enum eSkillAction { add, remove }
    public enum eAvatar_Part { Hair, Head, Gender, Second_Color, Hair_Color, Skin_Color }
    public enum eARContext { Menagerie, PvP }
    public enum eARStep { AR_Start, Surf_Detected, Scale_Set, AR_Stop }

    /// <summary>Where the map was opened from.</summary>
    public eMapSource MapSource { get; set; } = eMapSource.Main;

    public void TrackStwkMapFunnel(eMapStep step, string regionSku) { }
    public void TrackStwkLimitations(string regionSku) { }

    // How long the player did one thing, in seconds.
    public void TrackCustomPlayerMode(string difficultyLevelSku, int seconds) { }
    public void TrackCustomPlayerMode(int seconds) { }
    public void TrackCustomPlayerMode(int currentStep, int totalSteps, int seconds) { }
    public void TrackCustomPlayerMode_Building(int seconds) { }
    public void TrackCustomPlayerMode_Settings(int seconds) { }

    public void TrackUniverse() { }
    public void TrackStwkLoading() { }
    public void TrackStwkLoading(string stepName, bool isFirstStep) { }
    public void TrackMainTutoStep(string step, int totalSeconds, int stepMs, int clicks, bool skipped) { }
    public void TrackSideTutoStep(string step, int totalSeconds, int stepMs, int clicks) { }
    public void TrackMainTutoFailedStep(string step, int totalSeconds, int stepMs, int clicks) { }

    public void TrackAchievement(eMissionAction action, string sku, string group, int level) { }
    public void TrackMission(eMissionAction action, string sku, string group, int level) { }
    public void TrackLiveEvent(eMissionAction action, string missionSku) { }
    public void TrackGameReward(string missionSku, string missionType, int missionLevel, eMissionSector sector) { }
    public void TrackLivePopup(Popup_Context context) { }
    public void TrackLivePopup(Popup_Context context, bool expired, int eventId, string missionName, int tabId) { }
    public void TrackBubbleTask(eBubbleAction action, string chapterId, string taskId, string missionId, string gaugeId) { }
    public void TrackBattlePass(eBattlePassAction action, eBattlePassStatus status, string tierId, string seasonId, eBattlePassSection section, eBattlePassReward reward) { }
    public void TrackLandExpeditions(string expeditionId, eLandExpeditionAction action, string expeditionSku, int level, string requirements, int rerollPrice, string slotId, bool goldenChance) { }

    public void TrackLevelUp() { }
    public void TrackAvatarLevelUp() { }
    public void TrackAvatarSkill(eSkillAction action) { }
    public void TrackAvatarSetHouse(bool isFree) { }
    public void TrackAvatarCustom(eAvatar_Part part, string partType) { }
    public void TrackAR(eARStep step) { }

    // Once in a player's life.
    public void TrackTutorialComplete() { }
    public void TrackAchievementUnlocked_FirstRegion() { }
    public void TrackAchievementUnlocked_SecondRegion() { }
    public void TrackAchievementUnlocked_FirstPVP() { }
    public void TrackUAAF80Battles() { }
    public void TrackUAFB80Battles() { }
    public void TrackUAAF20Summons() { }
    public void TrackUAFB20Summons() { }
    public void TrackUAAFCreatureBox9() { }
    public void TrackUAFBCreatureBox9() { }
}
