using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>What others do in the guild: news to read, and parts of it that have to be looked up again.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>A line of news.</summary>
    public sealed record TFeedbackChatItem(string Type, IReadOnlyList<string> Parameters)
    {
        private const string Texts = "TID_GUILDS_ACTIVITY_FEED_";

        /// <summary>None for a text that is no news.</summary>
        public static TFeedbackChatItem? Read(string text) => GuildMessages.Read(text, out var type, out var parameters) ? new(type, parameters) : null;

        public string getText() => Type switch
        {
            GuildMessages.GUILD_CREATED => Say("GUILD_CREATED"),
            GuildMessages.GUILD_LEVEL_UP => Say("GUILD_LEVEL_UP"),
            GuildMessages.USER_PROMOTED => TranslationsManager.Instance.get(Texts + "USER_PROMOTED", Parameters[0],
                TranslationsManager.Instance.get(getRoleTID(Enum.TryParse<eUserRoleType>(Parameters[1], out var role) ? role : eUserRoleType.MEMBER))),
            GuildMessages.USER_LEAVES => Say("USER_LEFT"),
            GuildMessages.USER_JOINS => Say("USER_JOIN"),
            GuildMessages.USER_CONTRIBUTES => Say("GUILD_XP_POTION"),
            GuildMessages.QUEST_STARTED => Say("QUEST_STARTED"),
            _ => Say("QUEST_ENDED"),
        };

        private string Say(string id) => TranslationsManager.Instance.get(Texts + id, [.. Parameters.Take(1)]);
    }

    /// <summary>Seconds that changes are gathered before the game asks for them.</summary>
    private const double Gathering = 5;

    private readonly List<Action> mReloads = [];
    private JsonObject? mVersioning;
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
            setVersions(versions, takeOver || mVersioning is null);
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
        mVersioning = (JsonObject)versions.DeepClone();

        void Compare(string part, Action reload)
        {
            if (versions.Int(part) == mVersioning.Int(part) || mReloads.Contains(reload)) return;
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
