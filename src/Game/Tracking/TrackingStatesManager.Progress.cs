/*
 * Turns the player's progress into named events, from loading and map over tutorial, missions and
 * seasons to the avatar and the AR view. A typical method checks mCanTrack, gathers values from
 * its arguments and the game's managers, and hands them to Send, or to SendBoth where the event
 * has a second name. TrackGameReward asks ManagerVEXO.CanTrack instead. Loading and AR steps keep
 * their clocks in fields between calls, so the opening step has to come first. The milestones at
 * the end are driven by update and incPersistedValue.
 */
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

    /// <summary>
    /// These hold moments, not durations; a duration is the difference between now and the stored
    /// moment. The loading pair is taken from TimeUtils.Now and the AR one from TimeUtils.NowUTC,
    /// so they must not be mixed in one subtraction.
    /// </summary>
    private DateTime mLoadingTimeSinceStart, mLoadingTimeSinceLastStep, mARLastStep;
    private bool mARSurfaceDetected;

    /// <summary>Where the map was opened from.</summary>
    public eMapSource MapSource { get; set; } = eMapSource.Main;

    public void TrackStwkMapFunnel(eMapStep step, string regionSku)
    {
        // An empty region goes out as "N/A", because Send would leave a null out. The source is
        // whatever MapSource holds at this moment, so it has to be set before the call.
        if (mCanTrack) Send("STWK_MAP_FUNNEL", ("Map_Step", step), ("Region_Name", NotEmpty(regionSku) ?? "N/A"), ("Source", MapSource));
    }

    public void TrackStwkLimitations(string regionSku)
    {
        if (mCanTrack) Send("STWK_LIMITATIONS", ("Region_Name", regionSku));
    }

    public void TrackUniverse()
    {
        // The guild id is kept as text. If it does not parse as an int, -1 is sent, so the
        // parameter is present either way.
        if (mCanTrack) Send("STWK_UNIVERSE", Lvl, XP, ("Guild_Id", Number(ManagerGuilds.getThis().UniverseGuildId) ?? -1), User_Country);
    }

    /// <summary>The player has accepted the terms.</summary>
    public void TrackStwkLoading() => TrackStwkLoading("ToS", isFirstStep: false);

    /// <summary>The time runs whether or not somebody records it.</summary>
    public void TrackStwkLoading(string stepName, bool isFirstStep)
    {
        // One reading of the clock serves both durations and the start of the next step, so no
        // time is lost or counted twice between steps.
        var now = TimeUtils.Now;
        // Both clocks start together, so the first step reports 0 and 0. A sequence has to open
        // with isFirstStep true; otherwise the differences would count from DateTime's default
        // value.
        if (isFirstStep) mLoadingTimeSinceStart = mLoadingTimeSinceLastStep = now;
        // Has to come before the last-step clock moves on. The step is in milliseconds and the
        // total in whole seconds, both cut off, not rounded: steps at 0 s, 1.5 s and 4 s report 0
        // and 0, then 1500 and 1, then 2500 and 4.
        var (step, total) = ((int)(now - mLoadingTimeSinceLastStep).TotalMilliseconds, (int)(now - mLoadingTimeSinceStart).TotalSeconds);
        mLoadingTimeSinceLastStep = now;
        if (mCanTrack)
            Send("STWK_LOADING", ("Step_Duration", step), ("Total_Duration", total),
                ("Step_Name", stepName), ("First_Load", PersistenceManager.Instance.FirstLoad));
    }

    public void TrackMainTutoStep(string step, int totalSeconds, int stepMs, int clicks, bool skipped)
    {
        if (mCanTrack)
            Send("STWK_MAIN_TUTO_STEP", ("Tuto_Step", step), ("Total_Duration", totalSeconds),
                ("Step_Duration", stepMs), ("Clicks_Counter", clicks), ("Skipped_Step", skipped));
    }

    public void TrackSideTutoStep(string step, int totalSeconds, int stepMs, int clicks)
    {
        if (mCanTrack)
            Send("STWK_SIDE_TUTO_STEP", ("Tuto_Step", step), ("Total_Duration", totalSeconds), ("Step_Duration", stepMs), ("Clicks_Counter", clicks));
    }

    /// <summary>The player leaves in the middle of the first lessons.</summary>
    public void TrackMainTutoFailedStep(string step, int totalSeconds, int stepMs, int clicks)
    {
        // Once the main tutorial is complete nothing is sent, whatever step the caller names. The
        // method also needs mCanTrack, which is why TrackEndSessionEvent has the TutorialManager
        // report its failed step before it clears that flag.
        if (mCanTrack && !TutorialManager.Instance.IsMainTutorialComplete())
            Send("STWK_MAIN_TUTO_FAILED_STEP", ("Tuto_Step", step), ("Total_Duration", totalSeconds), ("Step_Duration", stepMs), ("Clicks_Counter", clicks));
    }

    public void TrackAchievement(eMissionAction action, string sku, string group, int level) =>
        TrackMission("STWK_ACHIEVEMENTS", eMissionSector.achievements, action, sku, group, level);

    public void TrackMission(eMissionAction action, string sku, string group, int level) =>
        TrackMission("STWK_MISSION", eMissionSector.daily_mission, action, sku, group, level);

    /// <summary>
    /// Common path of achievements and daily missions, which differ in event name and sector. The
    /// sector is not part of the first event; it is carried by the reward event that follows when
    /// the action is Reward.
    /// </summary>
    private void TrackMission(string name, eMissionSector sector, eMissionAction action, string sku, string group, int level)
    {
        if (!mCanTrack) return;
        Send(name, ("Mission_Action", action), ("Mission_SKU", sku), ("Mission_Type", group), ("Mission_Level", level), Lvl);
        if (action == eMissionAction.Reward) TrackGameReward(sku, group, level, sector);
    }

    /// <param name="missionSku">Begins with the event's number.</param>
    public void TrackLiveEvent(eMissionAction action, string missionSku)
    {
        // The sku must split at '#' into exactly three pieces, the first a whole number that names
        // a known live event. "42#a#b" looks up event 42, while "42#a" or "x#a#b" sends nothing.
        if (!mCanTrack || missionSku.Split('#') is not [var number, _, _] || !long.TryParse(number, out var code)
            || ManagerLiveEvents.getThis().getEvent(code) is not { } live) return;
        Send("STWK_LIVE_EVENT", ("Mission_Action", action), ("Mission_SKU", missionSku), ("Mission_Type", live.Name));
        // There is no level to report for a live event, so -1 is passed, and the event's name
        // takes the place of the mission group.
        if (action == eMissionAction.Reward) TrackGameReward(missionSku, live.Name, -1, eMissionSector.live_event);
    }

    public void TrackGameReward(string missionSku, string missionType, int missionLevel, eMissionSector sector)
    {
        // Asks for the player-id service's own permission. TrackMission and TrackLiveEvent get
        // here only after their mCanTrack check, so a reward reported through them needs both.
        if (ManagerVEXO.CanTrack)
            Send("custom.game.reward", Lvl, ("Mission_SKU", missionSku), ("Mission_Type", missionType),
                ("Mission_Level", missionLevel), ("Mission_Action", eMissionAction.Reward), ("Mission_Sector", sector));
    }

    public void TrackLivePopup(Popup_Context context)
    {
        if (mCanTrack) Send("STWK_LIVE_POPUP", ("Popup_Context", context));
    }

    /// <summary>
    /// Sends the same event as the short overload with more detail. Parameters that the short one
    /// does not set keep the values of the event's definition.
    /// </summary>
    public void TrackLivePopup(Popup_Context context, bool expired, int eventId, string missionName, int tabId)
    {
        if (mCanTrack)
            Send("STWK_LIVE_POPUP", ("Popup_Context", context), ("Expired", expired),
                ("Event_Identifier", eventId), ("Mission_Type", missionName), ("Tab_ID", tabId));
    }

    public void TrackBubbleTask(eBubbleAction action, string chapterId, string taskId, string missionId, string gaugeId)
    {
        // An empty id becomes null through NotEmpty and is then skipped by Send, so it is never
        // recorded as an empty text.
        if (mCanTrack) SendBoth("STWK_BUBBLE_TASK", "custom.game.bubble_task",
            Lvl, ("Bubble_action", action), ("Chapter_id", NotEmpty(chapterId)), ("Task_id", NotEmpty(taskId)),
            ("Mission_id", NotEmpty(missionId)), ("Gauge_id", NotEmpty(gaugeId)));
    }

    public void TrackBattlePass(eBattlePassAction action, eBattlePassStatus status,
        string tierId, string seasonId, eBattlePassSection section, eBattlePassReward reward)
    {
        if (mCanTrack) SendBoth("STWK_BATTLE_PASS", "custom.game.battle_pass",
            ("Bp_action", action), ("Bp_status", status), ("Bp_section", section), ("Reward", reward),
            Lvl, ("Tier_id", NotEmpty(tierId)), ("Bp_season", NotEmpty(seasonId)));
    }

    public void TrackLandExpeditions(string expeditionId, eLandExpeditionAction action, string expeditionSku,
        int level, string requirements, int rerollPrice, string slotId, bool goldenChance)
    {
        if (mCanTrack) SendBoth("STWK_EXPEDITION", "custom.game.expedition",
            ("Exped_id", expeditionId), ("Exped_action", action), ("Exped_sku", expeditionSku),
            ("Exped_level", level), ("Requirements", NotEmpty(requirements)),
            ("Reroll_price", rerollPrice), ("Slot_id", NotEmpty(slotId)), ("Golden_bonus", goldenChance), Lvl);
    }

    public void TrackLevelUp()
    {
        if (!mCanTrack) return;
        // The two events carry the same values but name the session counter differently, which is
        // why SendBoth does not fit here.
        Tell("STWK_LEVELUP", "Session_nb");
        Tell("custom.game.levelup", "sessionCount");

        // The balances are read anew for each of the two events and show what the player holds at
        // that moment. Without a guild, or with a guild id that is not a number, Guild_Id is null
        // and left out.
        void Tell(string name, string sessions) => Send(name,
            Lvl, (sessions, __getPersistedValueInt(ePersistedValue.totalSessions)), ("SC_Left", Held(Currency.eType.E_SOFT)),
            ("HC_Left", Held(Currency.eType.E_HARD)), ("NRG_Left", Held(Currency.eType.E_ENERGY)),
            ("PVP_NRG_Left", Held(Currency.eType.E_PVP_ENERGY)), ("Guild_Id", ManagerGuilds.getThis().Guild is { } guild ? Number(guild.m_strID) : null),
            ("Instant_Ticket_Left", Held(Currency.eType.E_TICKETS)),
            ("Books_Left", EvolveItemsManager.Instance.ObtainedBook),
            ("Guild_coins_Left", Held(Currency.eType.E_GUILD_COIN)), ("Essence_Left", Held(Currency.eType.E_ESSENCE)),
            ("Reputation_pts_Left", Held(Currency.eType.E_REPUTATION_POINT)));
    }

    public void TrackAvatarLevelUp()
    {
        // An empty house is recorded as "NONE", since a null would make the parameter disappear
        // from the event.
        if (mCanTrack) Send("STWK_AVATAR_LVL_UP", ("House", NotEmpty(AvatarManager.Instance.HouseSku) ?? "NONE"), SpellPoints, Lvl);
    }

    public void TrackAvatarSkill(eSkillAction action)
    {
        if (!mCanTrack) return;
        var (avatar, skills) = (AvatarManager.Instance, new List<string>());
        // Positions count from 1 and are looked up as the text "column,row". Positions without a
        // node are skipped, but a node with nothing obtained still appears: A at 1,1 with 2
        // obtained and B at 2,1 with 0 give "A:2,B:0".
        for (var column = 1; column <= avatar.MaxCol; column++)
            for (var row = 1; row <= avatar.MaxRow; row++)
                if (avatar.getMainNodeAtPosition($"{column},{row}") is { } node) skills.Add($"{node.Sku}:{avatar.countObtained(column, row)}");
        Send("STWK_AVATAR_SKILL", ("Skill_Name", string.Join(',', skills)), Lvl, SpellPoints, ("Skill_Action", action));
    }

    public void TrackAvatarSetHouse(bool isFree)
    {
        if (mCanTrack) Send("STWK_AVATAR_HOUSE", ("House", AvatarManager.Instance.HouseSku), Lvl, ("Free_Change", isFree));
    }

    public void TrackAvatarCustom(eAvatar_Part part, string partType)
    {
        if (mCanTrack) Send("STWK_AVATAR_CUSTOM", ("Avatar_Part", part), ("Avatar_Part_Type", partType));
    }

    public void TrackAR(eARStep step)
    {
        if (!mCanTrack) return;
        // The clock is set at AR_Start alone, so later steps report the seconds since the start: a
        // start at 0, a surface at 4 and a scale at 9 send 0, 4 and 9.
        if (step == eARStep.AR_Start) mARLastStep = TimeUtils.NowUTC;
        // The or-assignment keeps the flag up once a surface has been found, so later steps carry
        // it too, not just Surf_Detected itself.
        mARSurfaceDetected |= step == eARStep.Surf_Detected;
        // The context is not passed in but read from the scene: no current scene counts as the
        // menagerie, any other case as PvP.
        Send("STWK_AR", ("AR_Context", Scene.Current is null ? eARContext.Menagerie : eARContext.PvP), ("AR_Step", step),
            ("Step_Duration", (int)(TimeUtils.NowUTC - mARLastStep).TotalSeconds), ("First", mARSurfaceDetected));
    }

    // Once in a player's life.
    public void TrackTutorialComplete() => TrackOnce(ePersistedValue.AFTutorialCompletion, "tutorial_completion", "content_id", "[Main]");

    /// <summary>
    /// Called from update when region_0000 has been won on easy. The regions count from 0 in the
    /// game's data and from 1 in the event, so region_0001 belongs to the second one.
    /// </summary>
    public void TrackAchievementUnlocked_FirstRegion() =>
        TrackOnce(ePersistedValue.AFAchievementUnlocked_Region1, "first_region", "description", "Region_1_Done");

    public void TrackAchievementUnlocked_SecondRegion() =>
        TrackOnce(ePersistedValue.AFAchievementUnlocked_Region2, "second_region", "description", "Region_2_Done");

    /// <summary>
    /// Called from update, which takes the existence of a current leaderboard as the sign that the
    /// arena has been entered.
    /// </summary>
    public void TrackAchievementUnlocked_FirstPVP() =>
        TrackOnce(ePersistedValue.AFAchievementUnlocked_FirstPVP, "first_pvp", "description", "First_PvP_Battle");

    /// <summary>
    /// incPersistedValue calls these in AF and FB pairs, when BattlesPlayed reaches 80,
    /// CreaturesSummoned 20 and NineCreatureBoxBought 1. They touch no counter themselves, so a
    /// further call would send the event again.
    /// </summary>
    public void TrackUAAF80Battles() => TrackAF("80_battles", "description", "80_Battles");
    public void TrackUAFB80Battles() => TrackFB("80_battles", "description", "80_Battles");
    public void TrackUAAF20Summons() => TrackAF("20_summons", "description", "20_Summons");
    public void TrackUAFB20Summons() => TrackFB("20_summons", "description", "20_Summons");
    public void TrackUAAFCreatureBox9() => TrackAF("first_creatbox9", "description", "First_CreatBox9");
    public void TrackUAFBCreatureBox9() => TrackFB("first_creatbox9", "description", "First_CreatBox9");

    private static (string, object?) SpellPoints => ("Skills_Points_Balance", Held(Currency.eType.E_SPELL_POINTS));

    /// <summary>
    /// Does not check whether the milestone was told before; update does so by testing the counter
    /// for zero. Raising the counter here is what makes that test fail from then on.
    /// </summary>
    private void TrackOnce(ePersistedValue counter, string name, string parameter, string value)
    {
        if (!mCanTrack) return;
        incPersistedValue(counter);
        TrackAF(name, parameter, value);
        TrackFB(name, parameter, value);
    }

    private void TrackAF(string name, string parameter, string value)
    {
        // The prefix goes on both the event and its parameter: "first_pvp" with "description" is
        // sent as af_first_pvp with af_description.
        if (mCanTrack) Send("af_" + name, ("af_" + parameter, value));
    }

    private void TrackFB(string name, string parameter, string value)
    {
        // Unlike the af_ form this one adds the profile id, whose parameter name takes no prefix.
        if (mCanTrack) Send("fb_" + name, ("fb_" + parameter, value), ("VEXOProfileID", VEXOManager.SharedInstance.GetProfileID()));
    }
}
