using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>What others do in the guild: news to read, and parts of it that have to be looked up again.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>Seconds that changes are gathered before the game asks for them.</summary>
    private const double Gathering = 5;

    private readonly List<Action> mReloads = [];
    private JsonObject? mKnownVersions;
    private double mLastReloadAdded;
    private long mNewestNews;
    private bool mUpdating;

    /// <summary>The newest first.</summary>
    public List<TFeedbackChatItem> FeedbackTexts { get; } = [];

    /// <summary>What others have changed is on its way.</summary>
    public bool UpdatingBackgroundInfo => mUpdating;

    /// <summary>Asks at once for everything that has changed: the player is about to look at it.</summary>
    public void updateData() => updateData(true);

    /// <summary>The open screen shows what is new.</summary>
    public static void handleGuildChangeState() => InHall(static hall => hall.refreshData(-1));

    private void updateData(bool now)
    {
        if (mReloads.Count == 0
            || !now
                && (World.Current.Clock.RealTime - mLastReloadAdded < Gathering
                    || !ScreenManager.Instance.exists("Guilds") && !ScreenManager.Instance.exists("CityBuilding"))) return;
        mUpdating = true;
        foreach (var reload in mReloads) reload();
        mReloads.Clear();
        __addActionType(E_NONE, done =>
        {
            mUpdating = false;
            done(null);
            handleGuildChangeState();
        });
    }

    /// <param name="takeOver">The game has looked at everything just now.</param>
    private void __questVersioning(bool takeOver) => __addActionType(E_GUILD_VERSIONING, done => Flow.addActionGuildVersioning(mNewestNews, reply =>
    {
        if (reply.Members("versions") is { } versions)
        {
            setVersions(versions, takeOver || mKnownVersions is null);
            ReadNews(reply.Items("news") ?? []);
            done(null);
        }
        else done(reply.Int("errorCode") == 405 ? eError.E_405_METHOD_NOT_ALLOWED : eError.E_SERVICE_UNAVAILABLE);
    }));

    private void setVersions(JsonObject versions, bool initialize)
    {
        if (!initialize)
        {
            Compare("DETAIL", __getGuildDetails);
            Compare("INCOMING", __getGuildRequests);
            Compare("MEMBERS", __getMemberDetails);
            Compare("QUESTS", __questState);
            Compare("RAIDS", raidStatus);
        }
        mKnownVersions = (JsonObject)versions.DeepClone();

        void Compare(string part, Action reload)
        {
            if (versions.Int(part) == mKnownVersions.Int(part) || mReloads.Contains(reload)) return;
            mReloads.Add(reload);
            mLastReloadAdded = World.Current.Clock.RealTime;
        }
    }

    private static void InHall(Action<ScreenGuildsMain> step)
    {
        if (ScreenManager.Instance.get("Guilds").Exists(out var hall)) step(hall.Get<ScreenGuildsMain>()!);
    }

    private void ReadNews(JsonArray news)
    {
        // The clock was set back: these are all that there are.
        if (news.Count > 0 && news[0].Long("at") < mNewestNews) FeedbackTexts.Clear();
        foreach (var line in news)
        {
            mNewestNews = line.Long("at");
            if (TFeedbackChatItem.Read(line.Text("text")) is { } item) FeedbackTexts.Insert(0, item);
        }
        if (news.Count > 0) InHall(static hall => hall.refreshActivityFeed());
    }
}
