using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Stonewake.Game.Core;

/// <summary>What the client keeps on this device between two runs. The player's progress is not here but on the server.
/// Every change is on its way to the disk when its call returns.</summary>
public sealed class PersistenceManager
{
    /// <summary>Keys that begin so hold what is the player's: what he has made and done, seen and been told. All others are the device's.</summary>
    private static readonly string[] Personal =
    [
        "PVP_TEAM_", "SaveTeamBySku", "autofocus_", "BestTimeAt_", "lastPlayedMap", "AdvicesData", "TownSeenAtLevel", "UNLOCKED_", "InfoButtons",
        "showGlowGodAltar_", "newCreatures2", "NewRunes", "Seen", "MissionsShown", "Bubble", "Heroic", "Announcement", "LastAnnouncement",
        "MondayReset", "ShowRefresh", "TimeRefresh", "TriggeredLiveEventsShown", "LastBattlePassSku", "SpecialOffer", "HasSuccessfullPurchases",
        "IsFirstSkinPurchased", "LastGuildLevel", "GuildPlayers", "GuildRequests", "GuildQuests", "GuildChat", "guildInactivity", "ExpiredRaids",
        "lastChannelJoined", "TutorialSkippedAll", "TrackingGuildId", "TrackingAvatar"
    ];

    private readonly PreferenceStore store = World.Current.Preferences;
    private readonly Dictionary<string, List<string>> lists = [];

    public PersistenceManager() => KeepFirstDates();

    public static PersistenceManager Instance => SingletonManager.Get<PersistenceManager>();

    /// <summary>Called with the new battle speed.</summary>
    public event Action<int>? OnSpeedChanged;

    /// <summary>Called when one of the two volumes has changed.</summary>
    public event Action? OnVolumeChanged;

    // For this run only.
    public bool AutoButtonEnabled { get; set; }
    public bool ShowOOS { get; set; } = true;
    public bool FastBattle { get; set; }
    public bool CurrentRegionComplete { get; set; }
    public bool RemindConnectPopupShown { get; set; }
    public bool IsAutofocusDirty { get; set; }

    /// <summary>Whose teams and news lie here.</summary>
    private string LastPlayer { get => Text("lastPlayer"); set => Set("lastPlayer", value); }

    // Settings
    public float FXVolume { get => store.GetFloat("fxVolume", 1); set => SetVolume("fxVolume", value); }
    public float MusicVolume { get => store.GetFloat("musicVolume", 1); set => SetVolume("musicVolume", value); }
    public string ISOLanguage { get => Text("language") is { Length: > 0 } code ? code : DeviceLanguage(); set => Set("language", value); }
    public bool AcceptedLegal { get => Flag("legal"); set => Set("legal", value); }
    public bool FullScreen { get => Flag("fullScreen"); set => Set("fullScreen", value); }
    public bool Notifications { get => Flag("allowNotifications", true); set => Set("allowNotifications", value); }
    public bool SkipRuneUpgradeAnimations { get => Number("RuneUpgradeSkipAnimations") != 0; set => Set("RuneUpgradeSkipAnimations", value); }
    public string QualitySettingsPrefs { get => Text("QUALITY_PREFERENCES"); set => Set("QUALITY_PREFERENCES", value); }
    public string QualitySettingsBatteryPrefs { get => Text("QUALITY_BATTERY_PREFERENCES"); set => Set("QUALITY_BATTERY_PREFERENCES", value); }
    /// <summary>Which quality the speed of drawing promised when it was last asked.</summary>
    public int DrawingRating { get => Number("QUALITY_RATING", -1); set => Set("QUALITY_RATING", value); }
    public int PerformanceTestResult { get => Number("QUALITY_PERFORMANCE_TEST", -1); set => Set("QUALITY_PERFORMANCE_TEST", value); }

    public int SpeedSelected
    {
        get => Number("BattleSpeed", 1);
        set
        {
            if (value == SpeedSelected) return;
            Set("BattleSpeed", value);
            OnSpeedChanged?.Invoke(value);
        }
    }

    // First steps and surveys
    public bool FirstLoad { get => Flag("firstLoad", true); set => Set("firstLoad", value); }
    public bool LoadingFunnelFreshInstall { get => Flag("LoadingFunnelFreshInstall", true); set => Set("LoadingFunnelFreshInstall", value); }
    public bool ShowTutorialSkippedAll { get => Flag("TutorialSkippedAll"); set => Set("TutorialSkippedAll", value); }
    public bool OBSurveyDisabled { get => Flag("OBSurveyDisabled"); set => Set("OBSurveyDisabled", value); }
    public int GPlayAutologinLogged { get => Number("GPlay.Autologin.Logged"); set => Set("GPlay.Autologin.Logged", value); }
    public string AdvicesData { get => Text("AdvicesData"); set => Set("AdvicesData", value); }
    public int LikeGameTimeStamp { get => Number("LikeGame_TimeStampNext"); set => Set("LikeGame_TimeStampNext", value); }
    public int LikeGameOpennings { get => Number("LikeGame_Opennings"); set => Set("LikeGame_Opennings", value); }
    public bool LikeGameEnabled { get => Flag("LikeGameEnabled", true); set => Set("LikeGameEnabled", value); }
    public bool LikeGameAvailable { get => Flag("LikeGameAvailable"); set => Set("LikeGameAvailable", value); }
    public DateTime LastTimeDailySurvey { get => Date("surveyDaily{0}_v2"); set => Set("surveyDaily{0}_v2", value); }

    /// <summary>Counts 0, 1, 2 and begins again.</summary>
    public int CanOpenOBSurvey { get => Number("CanOpenOBSurvey"); set => Set("CanOpenOBSurvey", value == 3 ? 0 : value); }

    // Battles and teams
    public string LastMapPlayed { get => Text("lastPlayedMap"); set => Set("lastPlayedMap", value); }
    public string SavedTeam1 => Text("SavedTeam1");
    public string Team0Name { get => Text("PVP_TEAM_0_NAME"); set => Set("PVP_TEAM_0_NAME", value); }
    public string Team1Name { get => Text("PVP_TEAM_1_NAME"); set => Set("PVP_TEAM_1_NAME", value); }
    public string Team2Name { get => Text("PVP_TEAM_2_NAME"); set => Set("PVP_TEAM_2_NAME", value); }
    public string Team3Name { get => Text("PVP_TEAM_3_NAME"); set => Set("PVP_TEAM_3_NAME", value); }
    public string PVPTeam0 { get => Text("PVP_TEAM_0"); set => Set("PVP_TEAM_0", value); }
    public string PVPTeam1 { get => Text("PVP_TEAM_1"); set => Set("PVP_TEAM_1", value); }
    public string PVPTeam2 { get => Text("PVP_TEAM_2"); set => Set("PVP_TEAM_2", value); }

    // What the player has seen already
    public bool ShowGlowGodAltar_LevelUp { get => Flag("showGlowGodAltar_LevelUp", true); set => Set("showGlowGodAltar_LevelUp", value); }
    public bool ShowGlowGodAltar_RankUp { get => Flag("showGlowGodAltar_RankUp", true); set => Set("showGlowGodAltar_RankUp", value); }
    public bool ShowGlowGodAltar_SkillUp { get => Flag("showGlowGodAltar_SkillUp", true); set => Set("showGlowGodAltar_SkillUp", value); }
    public bool ShowGlowGodAltar_Evolve { get => Flag("showGlowGodAltar_Evolve", true); set => Set("showGlowGodAltar_Evolve", value); }
    public bool ShowGlowGodAltar_Heroic { get => Flag("showGlowGodAltar_Heroic", true); set => Set("showGlowGodAltar_Heroic", value); }
    public string MissionsShown { get => Text("MissionsShown"); set => Set("MissionsShown", value); }
    public string BubbleMissionsShown { get => Text("BubbleMissionsShown"); set => Set("BubbleMissionsShown", value); }
    public bool BubbleTaskInfo { get => Flag("BubbleTaskInfo", true); set => Set("BubbleTaskInfo", value); }
    public string SeenCurrentBubbleMission { get => Text("SeenBubbleMisions"); set => Set("SeenBubbleMisions", value); }
    public bool SeenDailyMissions { get => Flag("SeenDailyMisions"); set => Set("SeenDailyMisions", value); }
    public bool HeroicDailyMissions { get => Flag("HeroicDailyMisions"); set => Set("HeroicDailyMisions", value); }
    public bool HeroicWeeklyMissions { get => Flag("HeroicWeeklyMisions"); set => Set("HeroicWeeklyMisions", value); }
    public bool AnnouncementExclusiveStone { get => Flag("AnnouncementExclusiveStone", true); set => Set("AnnouncementExclusiveStone", value); }
    public bool AnnouncementCOTMStone { get => Flag("AnnouncementCOTMStone"); set => Set("AnnouncementCOTMStone", value); }
    public int LastAnnouncementCOTMStoneSeen { get => Number("LastAnnouncementCOTMStoneSeen"); set => Set("LastAnnouncementCOTMStoneSeen", value); }
    public DateTime MondayExclusiveStoneReset { get => Date("MondayResetExclusiveStone{0}"); set => Set("MondayResetExclusiveStone{0}", value); }
    public string LastBattlePassSeasonSeen { get => Text("LastBattlePassSku"); set => Set("LastBattlePassSku", value); }
    public bool ShowNotifRefreshExpeditions { get => Flag("ShowRefreshExpeditions"); set => Set("ShowRefreshExpeditions", value); }
    public DateTime TimeRefreshExpeditions { get => Date("TimeRefreshExpeditions{0}"); set => Set("TimeRefreshExpeditions{0}", value); }

    // Features whose opening the player has been told of
    public int TownSeenAtLevel { get => Number("TownSeenAtLevel"); set => Set("TownSeenAtLevel", value); }
    public bool UnlockedArena { get => Flag("UNLOCKED_ARENA"); set => Set("UNLOCKED_ARENA", value); }
    public bool UnlockedGuilds { get => Flag("UNLOCKED_GUILDS"); set => Set("UNLOCKED_GUILDS", value); }
    public bool UnlockedToT { get => Flag("UNLOCKED_TOT"); set => Set("UNLOCKED_TOT", value); }
    public bool UnlockedToE { get => Flag("UNLOCKED_TOE"); set => Set("UNLOCKED_TOE", value); }
    public bool UnlockedMagicalShop { get => Flag("UNLOCKED_MAGICAL_SHOP"); set => Set("UNLOCKED_MAGICAL_SHOP", value); }
    public bool UnlockedHeroicIsland { get => Flag("UNLOCKED_HEROIC"); set => Set("UNLOCKED_HEROIC", value); }
    public bool UnlockedAmberDungeon { get => Flag("UNLOCKED_AMBER"); set => Set("UNLOCKED_AMBER", value); }
    public bool UnlockedWiki { get => Flag("UNLOCKED_WIKI"); set => Set("UNLOCKED_WIKI", value); }
    public bool UnlockedAutofocus { get => Flag("UNLOCKED_AUTOFOCUS"); set => Set("UNLOCKED_AUTOFOCUS", value); }
    public bool UnlockedLandExpedtions { get => Flag("UNLOCKED_LAND_EXPEDITIONS"); set => Set("UNLOCKED_LAND_EXPEDITIONS", value); }

    // Shop
    public bool HasSuccessfullPurchases { get => Flag("HasSuccessfullPurchases"); set => Set("HasSuccessfullPurchases", value); }
    public int SCEarned { get => Number("SCEarned"); set => Set("SCEarned", value); }
    public int HCEarned { get => Number("HCEarned"); set => Set("HCEarned", value); }
    public bool IsPayer { get => Flag("IsPayer"); set => Set("IsPayer", value); }
    public string PromotionSku { get => Text("PromotionSku"); set => Set("PromotionSku", value); }
    public bool LegalPopupSpecialOffersAccepted { get => Flag("LegalPopupSpecialOffersAccept", true); set => Set("LegalPopupSpecialOffersAccept", value); }
    public bool IsFirstSkinPurchased { get => Flag("IsFirstSkinPurchased", true); set => Set("IsFirstSkinPurchased", value); }

    // Guild and chat
    public int LastGuildLevel { get => Number("LastGuildLevel", -1); set => Set("LastGuildLevel", value); }

    /// <summary>The guild whose end was announced, and for within how many days.</summary>
    public string guildInactivityKey { get => Text("guildInactivityKey"); set => Set("guildInactivityKey", value); }
    public int guildInactivityValue { get => Number("guildInactivityValue"); set => Set("guildInactivityValue", value); }
    public bool SeenGuildChatNewMessages { get => Flag("SeenGuildChatMessages", true); set => Set("SeenGuildChatMessages", value); }
    public DateTime LastTimeSeenGuildChatMessages { get => Date("GuildChatMessages{0}"); set => Set("GuildChatMessages{0}", value); }
    public string LastChannelJoined { get => Text("lastChannelJoined"); set => Set("lastChannelJoined", value); }

    // Tracking
    public bool TrackingSentMarketingId { get => Flag("TrackingSentMarketingId"); set => Set("TrackingSentMarketingId", value); }
    public int trackingGuildId { get => Number("TrackingGuildId"); set => Set("TrackingGuildId", value); }
    public int trackingAvatarXP { get => Number("TrackingAvatarXP"); set => Set("TrackingAvatarXP", value); }
    public int trackingAvatarLevel { get => Number("TrackingAvatarLevel"); set => Set("TrackingAvatarLevel", value); }
    public bool hasTrackingGuildId => store.Has("TrackingGuildId");
    public bool hasTrackingAvatarXP => store.Has("TrackingAvatarXP");
    public bool hasTrackingAvatarLevel => store.Has("TrackingAvatarLevel");

    // Lists of ids. Each is read once and then kept; setting it to null reads it again.
    public List<string>? NewCreatures { get => [.. List("newCreatures2")]; set => Set("newCreatures2", value ?? []); }
    public List<string>? NewRunes { get => [.. List("NewRunes")]; set => Set("NewRunes", value ?? []); }
    public List<string>? InfoButtons { get => List(); set => Set(value); }
    public List<string>? SeenEvents { get => List(); set => Set(value); }
    public List<string>? SeenSkins { get => List(); set => Set(value); }
    public List<string>? SeenRaids { get => List(); set => Set(value); }
    public List<string>? ExpiredRaids { get => List(); set => Set(value); }
    public List<string>? GuildPlayers { get => List(); set => Set(value); }
    public List<string>? GuildRequests { get => List(); set => Set(value); }
    public List<string>? GuildQuests { get => List(); set => Set(value); }
    public List<string>? TriggeredLiveEvents { get => List("TriggeredLiveEventsShown"); set => Set("TriggeredLiveEventsShown", value ?? []); }

    public void addInfoButton(string id) => Add("InfoButtons", id);
    public void addSeenEvent(string id) => Add("SeenEvents", id);
    public void addSeenSkin(string id) => Add("SeenSkins", id);
    public void addExpiredRaidInstance(string id) => Add("ExpiredRaids", id);

    public void addSeenBubbleMission(string id)
    {
        if (id != SeenCurrentBubbleMission) SeenCurrentBubbleMission = id;
    }

    public void cleanRunes()
    {
        store.Delete("NewRunes");
        store.Save();
    }

    // Maps
    public void setTeamByLevelSku(string? levelSku, string? team)
    {
        if (!string.IsNullOrEmpty(levelSku) && team is not null) SetEntry("SaveTeamBySku", levelSku, team);
    }

    public string getTeamByLevelSku(string? levelSku) => Entries("SaveTeamBySku").GetValueOrDefault(levelSku ?? "", "");

    /// <summary>By their levels, in the order in which those were new to the player.</summary>
    public IEnumerable<KeyValuePair<string, string>> Teams => Entries("SaveTeamBySku");

    public int getSpecialOffer(string key) => (int)NumberIn("SpecialOffer", key, 0);
    public void incSpecialOffer(string key) => SetNumberIn("SpecialOffer", key, getSpecialOffer(key) + 1);
    public long getTimestampForRoomName(string room) => NumberIn("ChatRoomTimestamps", room, -1);
    public void setTimestampForRoomName(string room, long timestamp) => SetNumberIn("ChatRoomTimestamps", room, timestamp);

    /// <summary>The creatures of a remembered focus, or null.</summary>
    public string? GetAutofocusID(string id) => store.Has(id) ? Text(id) : null;

    public void SetAutofocusID(string id, string creatureSkus)
    {
        Set(id, creatureSkus);
        IsAutofocusDirty = true;
    }

    public int loadID(IDManager.eKeyType kind) => Number("id_" + kind, -1);
    public void saveID(IDManager.eKeyType kind, int id) => Set("id_" + kind, id);

    /// <summary>Whoever comes back finds what he has left here, and nothing of others. Whoever begins anew finds nothing.</summary>
    public void setPlayer(string player, bool isNew)
    {
        var last = LastPlayer.Length > 0 ? LastPlayer : player;
        if (isNew || last != player)
        {
            foreach (var key in store.Keys.Where(static key => Array.Exists(Personal, begin => key.StartsWith(begin, StringComparison.Ordinal))))
                store.Move(key, $"{last}/{key}");
            foreach (var key in store.Keys.Where(key => key.StartsWith(player + "/", StringComparison.Ordinal)))
                if (isNew) store.Delete(key);
                else store.Move(key, key[(player.Length + 1)..]);
            lists.Clear();
        }
        LastPlayer = player;
        KeepFirstDates();
    }

    public void resetSettings()
    {
        SpeedSelected = 1;
        MusicVolume = 1;
        FXVolume = 1;
    }

    private static string DeviceLanguage()
    {
        var code = TranslationsManager.convertISO(DeviceUtilsManager.SharedInstance.GetDeviceLanguage()).ToLowerInvariant();
        return TranslationsManager.isValid(code) ? code : "en";
    }

    private string Text(string key) => store.GetText(key);
    private int Number(string key, int otherwise = 0) => store.GetInt(key, otherwise);
    private bool Flag(string key, bool otherwise = false) => store.GetInt(key, otherwise ? 1 : 0) == 1;

    private void Set(string key, string value)
    {
        store.SetText(key, value);
        store.Save();
    }

    private void Set(string key, int value)
    {
        store.SetInt(key, value);
        store.Save();
    }

    private void Set(string key, bool value) => Set(key, value ? 1 : 0);

    private void SetVolume(string key, float value)
    {
        store.SetFloat(key, value);
        store.Save();
        OnVolumeChanged?.Invoke();
    }

    private static readonly string[] DateParts = ["Year", "Month", "Day", "Hour", "Minute", "Second", "Millisecond"];

    /// <summary>None if there is none, or one that no calendar has.</summary>
    private DateTime Date(string keys)
    {
        var parts = Array.ConvertAll(DateParts, part => Number(string.Format(keys, part)));
        try { return new DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5], parts[6]); }
        catch (ArgumentOutOfRangeException) { return default; }
    }

    private void Set(string keys, DateTime time)
    {
        Write(keys, time);
        store.Save();
    }

    /// <summary>What was before them is no news to whoever comes for the first time.</summary>
    private void KeepFirstDates()
    {
        KeepFirst("surveyDaily{0}_v2", TimeUtils.Local(World.Current.Clock.UtcNow));
        KeepFirst("MondayResetExclusiveStone{0}", TimeUtils.NowServer);
        KeepFirst("GuildChatMessages{0}", TimeUtils.NowServer);
        KeepFirst("TimeRefreshExpeditions{0}", TimeUtils.NowServer);
        store.Save();
    }

    private void KeepFirst(string keys, DateTime now)
    {
        if (Date(keys) == default) Write(keys, now);
    }

    private void Write(string keys, DateTime time)
    {
        int[] parts = [time.Year, time.Month, time.Day, time.Hour, time.Minute, time.Second, time.Millisecond];
        for (var i = 0; i < parts.Length; i++) store.SetInt(string.Format(keys, DateParts[i]), parts[i]);
    }

    private List<string> List([CallerMemberName] string key = "")
    {
        if (lists.TryGetValue(key, out var list)) return list;
        return lists[key] = Text(key) is { Length: > 0 } text ? [.. text.Split(',')] : [];
    }

    private void Set(List<string>? list, [CallerMemberName] string key = "")
    {
        if (list is null) lists.Remove(key);
        else Set(key, list);
    }

    private void Set(string key, List<string> list)
    {
        lists[key] = list;
        Set(key, string.Join(',', list));
    }

    private void Add(string key, string id)
    {
        var list = List(key);
        if (list.Contains(id)) return;
        list.Add(id);
        Set(key, list);
    }

    /// <summary>Entries as key=>value, joined with ";".</summary>
    private Dictionary<string, string> Entries(string key)
    {
        var entries = new Dictionary<string, string>();
        foreach (var entry in Text(key).Split(';'))
            if (entry.Split("=>", 2) is [{ Length: > 0 } name, { Length: > 0 } value]) entries[name] = value;
        return entries;
    }

    private void SetEntry(string key, string name, string value)
    {
        var entries = Entries(key);
        entries[name] = value;
        Set(key, string.Join(';', entries.Select(entry => entry.Key + "=>" + entry.Value)));
    }

    private JsonObject Json(string key)
    {
        try { return Text(key) is { Length: > 0 } text ? JsonNode.Parse(text) as JsonObject ?? [] : []; }
        catch (JsonException) { return []; }
    }

    private long NumberIn(string key, string name, long otherwise) =>
        Json(key)[name] is JsonValue value && value.TryGetValue(out long number) ? number : otherwise;

    private void SetNumberIn(string key, string name, long number)
    {
        var json = Json(key);
        json[name] = number;
        Set(key, json.ToJsonString());
    }
}
