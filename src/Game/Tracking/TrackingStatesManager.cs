/*
 * Opens and closes the tracking session and provides the sending that the event methods build on.
 * TrackStartSessionEvent begins once mTrackingSessionCanStart is set and raises mCanTrack, which
 * the event methods check; TrackEndSessionEvent and forget lower it. Send fetches an event by name
 * from the TrackingManager, fills it and passes it on, without checking mCanTrack itself. The
 * counters in mPersistedData are loaded by setTrackingValues, raised and reported by
 * incPersistedValue, and compared with the state of the game by update.
 */
using System.Globalization;

namespace Stonewake.Game.Tracking;

/// <summary>The catalogue of tracked events. Nothing is sent before a tracking session has started, and none starts without the player's yes.</summary>
public sealed partial class TrackingStatesManager
{
    /// <summary>
    /// Compared for equality with the counter after it is raised, so each is told at the moment it
    /// is reached.
    /// </summary>
    private const int BattlesToTell = 80, SummonsToTell = 20;

    /// <summary>
    /// Indexed by the number of the ePersistedValue member; Count itself is outside the array.
    /// </summary>
    private readonly int[] mPersistedData = new int[(int)ePersistedValue.Count];
    /// <summary>
    /// The first says that a session is running, the second that one may begin, and the third that
    /// the server's counters have arrived, without which update must not judge what is new.
    /// </summary>
    private bool mCanTrack, mTrackingSessionCanStart, mHasPersistedData;

    public static TrackingStatesManager Instance => SingletonManager.Get<TrackingStatesManager>();

    /// <summary>
    /// Asks first whether the manager exists, so that a query from elsewhere does not reach for
    /// Instance too early.
    /// </summary>
    public static bool CanTrack => SingletonManager.Instance.isManagerAdded<TrackingStatesManager>() && Instance.mCanTrack;
    public static bool TrackingSessionCanStart { get => Instance.mTrackingSessionCanStart; set => Instance.mTrackingSessionCanStart = value; }

    public DateTime FirstSessionStarts { get; private set; }
    public DateTime SessionStarts { get; private set; }

    /// <summary>The player has paid with real money in this run.</summary>
    public bool UserPaidInThisSession { get; set; }

    private static JsonObject? Account => ServerManager.SharedInstance.GetServerAuthBConfig();
    private static (string, object?) Lvl => ("Lvl", AvatarManager.Instance.Level);
    private static (string, object?) XP => ("XP", (int)AvatarManager.Instance.XP);
    private static string LevelText => Text(AvatarManager.Instance.Level);

    /// <summary>None if the server has not told it.</summary>
    private static (string, object?) User_Country => ("User_Country", Account.Text("country") is { Length: > 0 } country ? country : null);

    /// <summary>How the record knows the player.</summary>
    public static TrackingConfig GetGameTrackingConfig(ZephraSettings? settings, out bool trackingEnabled)
    {
        // Without settings the caller gets a default configuration with tracking enabled. With
        // them, the server's metricsEnabled decides, and true is the fallback.
        trackingEnabled = true;
        if (settings is null) return new();
        var session = GameSessionManager.SharedInstance;
        var config = Account.Members("config");
        trackingEnabled = config.Flag("metricsEnabled", true);
        return new()
        {
            m_eTrackPlatform = ETrackPlatform.E_TRACK_PLATFORM_ONLINE,
            m_strJSONConfigFilePath = "Tracking/TrackingEvents",
            m_strStartSessionEventName = "01_START_SESSION",
            m_strEndSessionEventName = "02_END_SESSION",
            m_strMergeAccountEventName = "MERGE_ACCOUNTS",
            m_strClientVersion = settings.GetClientBuildVersion(),
            m_strTrackingID = session.GetUID(),
            m_strUserIDOptional = session.GetDeviceMarketingID() is { Length: > 0 } id ? id : "NotAvailable",
            m_iSessionNumber = session.GetSessionID(),
            m_iMaxCachedLoggedDays = 2,
            m_bPaymentsWhiteListed = config.Flag("paymentsWhiteListed"),
        };
    }

    /// <summary>From here on everything is recorded.</summary>
    public void TrackStartSessionEvent()
    {
        // The start event is fetched before any state changes. If it can't be had, mCanTrack stays
        // false and a later call can try again; if a session is already running, the call does
        // nothing.
        if (mCanTrack || !mTrackingSessionCanStart || TrackingManager.SharedInstance.GetNewTrackingEvent("01_START_SESSION", true) is not { } start) return;
        mCanTrack = true;
        incPersistedValue(ePersistedValue.totalSessions);
        var (kept, knowsAvatar) = (PersistenceManager.Instance, AvatarManager.Instance.isAvatarConfigured);
        SessionStarts = TimeUtils.Now;
        // Set only on a first load, so in later runs FirstSessionStarts keeps its default value.
        if (kept.FirstLoad) FirstSessionStarts = SessionStarts;
        // At this point the avatar or the guild may not be known yet, so the values kept from
        // earlier stand in. If those are missing too, null leaves the event's own definition in
        // force.
        Send(start,
            ("Game_Language", TranslationsManager.Instance.ISO),
            ("Global_Playtime", Account.Int("totalTimePlayedSeconds")),
            User_Country,
            knowsAvatar ? XP : ("XP", kept.hasTrackingAvatarXP ? kept.trackingAvatarXP : null),
            knowsAvatar ? Lvl : ("Lvl", kept.hasTrackingAvatarLevel ? kept.trackingAvatarLevel : null),
            ("Guild_Id", Number(ManagerGuilds.getThis().UniverseGuildId) ?? (kept.hasTrackingGuildId ? kept.trackingGuildId : (int?)null)));
    }

    public void TrackEndSessionEvent()
    {
        if (!mCanTrack) return;
        // Has to run while mCanTrack is still true, because TrackMainTutoFailedStep sends nothing
        // afterwards.
        if (SingletonManager.Instance.isManagerAdded<TutorialManager>()) TutorialManager.Instance.TrackFailedStep();
        var kept = PersistenceManager.Instance;
        kept.FirstLoad = false;
        // Lowered before the last event, which still goes out because Send does not look at the
        // flag. A second call ends at the check above.
        mCanTrack = false;
        Send("02_END_SESSION",
            ("Game_Completed", LevelManager.Instance.PlayedAllLevels),
            ("Global_Playtime", (int)(TimeUtils.Now - SessionStarts).TotalSeconds + Account.Int("totalTimePlayedSeconds")),
            ("Last_Map", kept.LastMapPlayed),
            ("Max_Map", LevelManager.Instance.HighestPlayedLevel),
            ("Pack_Collection", __getPersistedValueInt(ePersistedValue.Pack_Collection)),
            ("Player_Coins", Held(Currency.eType.E_ENERGY)),
            ("Player_First_Connection", TimeUtils.getTimeStampUtc(Account.Number("playerSince") / 1000)),
            ("Player_Last_Connection", TimeUtils.getTimeStampUtc(Account.Number("lastPlayed") / 1000)),
            XP, Lvl);
    }

    /// <summary>The player does not want to be recorded, or not any more.</summary>
    public void forget()
    {
        // Both flags fall, so a new session needs a new permission first. The counters are cleared
        // and logs not yet sent are discarded with them.
        mCanTrack = mTrackingSessionCanStart = false;
        Array.Clear(mPersistedData);
        TrackingManager.SharedInstance.DiscardAllCurrentTrackingLogs();
    }

    /// <summary>What happens once in a player's life is told when it is first seen.</summary>
    public void update()
    {
        // Waits for the server's counters: before they arrive all are zero, and milestones told
        // long ago would look new.
        if (!mCanTrack || !mHasPersistedData) return;
        // The counter is tested first, so the game's state is asked about only while the milestone
        // is still open. TrackTutorialComplete raises the counter and so closes it.
        if (IsNew(ePersistedValue.AFTutorialCompletion) && TutorialManager.Instance.IsMainTutorialComplete()) TrackTutorialComplete();
        if (IsNew(ePersistedValue.AFAchievementUnlocked_Region1) && IsWon("region_0000")) TrackAchievementUnlocked_FirstRegion();
        if (IsNew(ePersistedValue.AFAchievementUnlocked_Region2) && IsWon("region_0001")) TrackAchievementUnlocked_SecondRegion();
        if (IsNew(ePersistedValue.AFAchievementUnlocked_FirstPVP) && PVPManager.Instance.CurrentLeaderboard is not null) TrackAchievementUnlocked_FirstPVP();

        bool IsNew(ePersistedValue counter) => __getPersistedValueInt(counter) == 0;
        static bool IsWon(string region) =>
            LevelManager.Instance.getInGameRegion(region)?.hasPlayedAllLevelsOnDifficulty(DungeonContent.TLevel.eDifficultyLevel.E_EASY) == true;
    }

    /// <summary>Raises a counter that the server keeps.</summary>
    public void incPersistedValue(ePersistedValue name)
    {
        if (!GDPRManager.MayRecord) return;
        // Raised in memory first, then handed to the game flow as the new total, not as a step of
        // one.
        var value = ++mPersistedData[(int)name];
        ManagerGameFlow.getThis().addActionValuesTrackingSet(name.ToString(), Text(value));
        // Matches the exact value, which works because counters rise by one: going from 79 to 80
        // battles sends the pair, going from 80 to 81 does not.
        switch (name, value)
        {
            case (ePersistedValue.BattlesPlayed, BattlesToTell):
                TrackUAAF80Battles();
                TrackUAFB80Battles();
                break;
            case (ePersistedValue.CreaturesSummoned, SummonsToTell):
                TrackUAAF20Summons();
                TrackUAFB20Summons();
                break;
            case (ePersistedValue.NineCreatureBoxBought, 1):
                TrackUAAFCreatureBox9();
                TrackUAFBCreatureBox9();
                break;
        }
    }

    public int __getPersistedValueInt(ePersistedValue name) => mPersistedData[(int)name];
    public string __getPersistedValue(ePersistedValue name) => Text(__getPersistedValueInt(name));

    public void setTrackingValues(JsonObject? values)
    {
        // Null leaves the counters alone and does not mark them as arrived, so update goes on
        // waiting.
        if (values is null) return;
        // Values replace what is in memory, they are not added. Unknown names are skipped; the
        // range check is needed because TryParse also accepts "Count" and plain numbers such as
        // "99".
        foreach (var (name, value) in values)
            if (Enum.TryParse<ePersistedValue>(name, out var counter) && counter is >= 0 and < ePersistedValue.Count)
                mPersistedData[(int)counter] = value.AsInt();
        mHasPersistedData = true;
    }

    /// <summary>Values that are missing stay as the definition has them. Names of enumerations are texts.</summary>
    private static void Send(string name, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        // A name for which the TrackingManager gives no event is dropped without a word.
        if (TrackingManager.SharedInstance.GetNewTrackingEvent(name, true) is { } tracked) Send(tracked, values);
    }

    private static void Send(TrackingEvent tracked, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        // A parameter that the event refuses is logged and the rest goes on, so one bad value does
        // not cost the whole event.
        foreach (var (parameter, value) in values)
            if (value is not null
                && tracked.SetParameterValue(parameter, value is Enum ? value.ToString() : value) is not TrackingEvent.EParameterResult.E_PARAM_OK
                    and var result)
                World.Current.Log.Warning($"{tracked.Name} does not take {parameter}: {result}.");
        TrackingManager.SharedInstance.SendEvent(tracked);
    }

    /// <summary>The same under the name that the player-id service knows.</summary>
    private static void SendBoth(string name, string twin, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        // Each name gets an event of its own, filled from the same values, so both definitions
        // have to know all parameters to avoid a warning.
        Send(name, values);
        Send(twin, values);
    }

    private static int Held(Currency.eType currency) => (int)PlayerProfile.Instance.getCurrency(currency);
    /// <summary>
    /// Null for anything that is not an int: "17" gives 17, while "", "17a" and "3000000000", which
    /// is too large, give null. Callers then choose between leaving it out and -1.
    /// </summary>
    private static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
    private static string? NotEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;
}
