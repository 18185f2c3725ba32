using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>The parts of the guild as the game knows them, each with a counter that the server has, too. What differs is looked up again.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>In the order in which they are compared.</summary>
    public enum eVersionType { E_DETAIL, E_INCOMING, E_MEMBERS, E_QUESTS, E_RAIDS, E_BANK, E_CHAT }

    /// <summary>Seconds that changes are gathered before the game asks for them.</summary>
    private const double Gathering = 5;

    private readonly Dictionary<eVersionType, int> mVersioning = [];

    /// <summary>How often the quests have gone on, by their slots.</summary>
    private readonly Dictionary<int, int> mVersioningMissions = [];

    private readonly List<Action> mCalls = [], mCallsAfterUpdating = [];
    private double mLastActionAdded;

    /// <summary>What others have changed is on its way.</summary>
    public bool UpdatingBackgroundInfo { get; private set; }

    /// <summary>The player has changed this part himself, or hears that somebody has.</summary>
    public void incVersioning(eVersionType type) => mVersioning[type] = __getVersioningValue(type) + 1;

    /// <summary>Asks at once for everything that has changed: the player is about to look at it.</summary>
    public void updateData() => Update(true);

    /// <summary>The open screen shows what is new.</summary>
    public static void handleGuildChangeState()
    {
        if (PopupManager.Instance.get<PopupGuildRaidDetail>("GuildRaidDetail").Exists(out var raid)) raid.refresh();
        InHall(static hall => hall.refreshData(-1));
    }

    private int __getVersioningValue(eVersionType type) => mVersioning.GetValueOrDefault(type);

    /// <summary>Each part is asked for once, whatever has happened to it.</summary>
    private void addAction(Action call)
    {
        if (mCalls.Contains(call)) return;
        mCalls.Add(call);
        mLastActionAdded = World.Current.Clock.RealTime;
    }

    private void Update(bool forceAndLock)
    {
        if (mCalls.Count == 0 || !forceAndLock && World.Current.Clock.RealTime - mLastActionAdded <= Gathering) return;
        UpdatingBackgroundInfo = true;
        // What is heard from now on is looked up, and shown, the next time.
        var shown = mCallsAfterUpdating.ToArray();
        mCallsAfterUpdating.Clear();
        foreach (var call in mCalls) call();
        mCalls.Clear();
        __addActionType(E_NONE, done =>
        {
            UpdatingBackgroundInfo = false;
            done(null);
            foreach (var show in shown) show();
        }, forceAndLock ? static () => { }
        : null);
    }

    /// <param name="initialize">The game has looked at everything just now.</param>
    private void __questVersioning(bool initialize) => __addActionType(E_GUILD_VERSIONING, done => Flow.addActionGuildVersioning("", reply =>
    {
        if (reply.Has("errorCode")) done(reply.Int("errorCode") == 405 ? eError.E_405_METHOD_NOT_ALLOWED : eError.E_SERVICE_UNAVAILABLE);
        else if (reply.Members("versions") is { } versions && reply.Members("questProgress") is { } progress)
        {
            setVersions(versions, progress, initialize);
            done(null);
        }
        else
        {
            Debug.TaggedLogError(LogManager.GUILDS, "The answer about the guild's versions has none.");
            done(eError.E_SERVICE_UNAVAILABLE);
        }
    }));

    private void setVersions(JsonObject versions, JsonObject questProgress, bool initialize)
    {
        if (initialize)
        {
            foreach (var type in Enum.GetValues<eVersionType>()) mVersioning[type] = Told(type);
            TakeProgress();
            return;
        }
        // All others live by what the members tell them.
        if (!ManagerChat.getThis().IsInRoom(ChatRoom.RoomType.OFFICERS)) return;
        Compare(eVersionType.E_DETAIL, __getGuildDetails);
        Compare(eVersionType.E_INCOMING, __getGuildRequests);
        Compare(eVersionType.E_MEMBERS, __getMemberDetails);
        // One of these at a time: the next answer tells of the others again.
        if (Compare(eVersionType.E_QUESTS, __questStateAndProgress) || Compare(eVersionType.E_RAIDS, raidStatus)
            || Compare(eVersionType.E_BANK, __getGuildDetails) || Compare(eVersionType.E_CHAT, null)) return;
        if (questProgress.Select(static slot => int.TryParse(slot.Key, out var number) ? number : 0).Union(mVersioningMissions.Keys)
            .Any(slot => questProgress.Int($"{slot}") != mVersioningMissions.GetValueOrDefault(slot)))
        {
            addAction(__questStateAndProgress);
            // Otherwise the next answer would differ again, and each one after it.
            TakeProgress();
        }

        void TakeProgress()
        {
            mVersioningMissions.Clear();
            foreach (var (slot, _) in questProgress)
                if (int.TryParse(slot, out var number)) mVersioningMissions[number] = questProgress.Int(slot);
        }

        int Told(eVersionType type) => versions.Int(type.ToString()[2..]);

        bool Compare(eVersionType type, Action? reload)
        {
            if (Told(type) == __getVersioningValue(type)) return false;
            mVersioning[type] = Told(type);
            if (reload is not null) addAction(reload);
            return true;
        }
    }

    private static void InHall(Action<ScreenGuildsMain> step)
    {
        if (ScreenManager.Instance.get<ScreenGuildsMain>("Guilds").Exists(out var hall)) step(hall);
    }
}
