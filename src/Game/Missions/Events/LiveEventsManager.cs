using System.Globalization;

namespace Stonewake.Game.Missions.Events;

/// <summary>The events that the server has told of: when they run, and, once they were asked for, what they say and want.</summary>
public sealed class LiveEventsManager : Component
{
    private const string LIVE_EVENTS_GET_DETAIL = "/api/geventm/detail";

    public enum LiveEventState
    {
        /// <summary>Announced.</summary>
        E_TEASING,
        E_ACTIVE,
        /// <summary>Over, but it still pays.</summary>
        E_EXPIRED,
        E_DIED,
    }

    private readonly OrderedDictionary<long, LiveEvent> m_kLiveEvents = [];

    public static LiveEventsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<LiveEventsManager>();

    /// <summary>Hears of each event whose details have come.</summary>
    public event Action<LiveEvent>? onLiveEventDetails;

    /// <summary>There may be new ones.</summary>
    public event Action? LiveEventsTold;

    public LiveEvent? GetLiveEventByCode(long code) => m_kLiveEvents.GetValueOrDefault(code);
    public IEnumerable<LiveEvent> Of(LiveEventState state) => m_kLiveEvents.Values.Where(known => known.State == state);

    /// <param name="answered">Also hears of an answer that got lost; then it is false. Nobody is told after a logout.</param>
    public void GetLiveEventDetails(IReadOnlyCollection<LiveEvent> events, Action<bool> answered)
    {
        if (events.Count == 0 || !GameSessionManager.SharedInstance.IsLogged()) return;
        ServerManager.SharedInstance.Ask(LIVE_EVENTS_GET_DETAIL, null, [200, 500], (status, reply) =>
        {
            var told = status == 200 ? reply as JsonArray : null;
            foreach (var details in told ?? [])
            {
                if (GetLiveEventByCode(details.Long("code")) is not { } known) continue;
                known.ProcessLiveEventDetails(details);
                onLiveEventDetails?.Invoke(known);
            }
            answered(told is not null);
        }, new Dictionary<string, string> { ["codes"] = string.Join(',', events.Select(static one => one.Code.ToString(CultureInfo.InvariantCulture))) });
    }

    protected override void OnCreated() => CustomizerManager.SharedInstance.LiveEventsReceived += ProcessLiveEventsInfo;

    /// <summary>Those that are gone are left out. What an event changes in the content holds as long as it runs.</summary>
    private void ProcessLiveEventsInfo(JsonArray events)
    {
        foreach (var info in events)
        {
            if (!m_kLiveEvents.TryGetValue(info.Long("code"), out var told)) told = new LiveEvent(info.Long("code"));
            told.ProcessInfo(info);
            if (told.State == LiveEventState.E_DIED) continue;
            m_kLiveEvents[told.Code] = told;
            if (told.State != LiveEventState.E_ACTIVE) continue;
            foreach (var content in info.Items("content") ?? []) CustomizerManager.SharedInstance.AlterRulesFiles(content.At("rules"));
        }
        LiveEventsTold?.Invoke();
    }
}

/// <summary>Something that goes on for some days. Texts that the player's language does not have are English.</summary>
public sealed class LiveEvent(long code)
{
    private const string Fallback = "en";

    /// <summary>In seconds from now: when it begins, ends, and pays no more.</summary>
    internal static readonly string[] Moments = ["timeToStart", "timeToEnd", "timeToExpire"];

    public long Code => code;
    public string Name { get; private set; } = "";

    /// <summary>The smallest comes first.</summary>
    public int Priority { get; private set; } = -1;

    /// <summary>Content changes while it runs.</summary>
    public bool HasRules { get; private set; }
    public LiveEventsManager.LiveEventState State { get; internal set; } = LiveEventsManager.LiveEventState.E_DIED;

    /// <summary>By the device's clock, when it begins, ends, or pays no more; null when it is gone.</summary>
    public double? NextStep => State switch
    {
        LiveEventsManager.LiveEventState.E_TEASING => start,
        LiveEventsManager.LiveEventState.E_ACTIVE => end,
        LiveEventsManager.LiveEventState.E_EXPIRED => expire,
        _ => null,
    };

    public JsonNode? Details { get; private set; }
    public JsonObject Goals => Details.Members("goals") ?? [];
    public JsonObject? Progress => Details.Members("progressData");
    public bool canShowTime => Details.Flag("hasTimer", true) && Details.At("gameData").Flag("showRemainingTime", true);
    public string TypeName => Details.At("gameData").Text("eventType");

    public string DisplayName => In("eventDisplayName").AsText();
    public string getLocalizedImageTitle => In(Details.At("image"), "titles").AsText();
    public string getTeasingText => In("teasingText").AsText();

    /// <summary>Where its picture is; empty if it has none.</summary>
    public string Image => In("images").AsText() is { Length: > 0 } own ? own : Details.At("image").Text("url");

    /// <summary>In the order of the English ones.</summary>
    public IReadOnlyList<LiveEventTab> Tabs { get; private set; } = [];

    private double start, end, expire;

    public void ProcessInfo(JsonNode? info)
    {
        (Name, Priority, HasRules) = (info.Text("name"), info.Int("priority", -1), (info.Items("content") ?? []).Any(static content => content.Has("rules")));
        if (!Array.TrueForAll(Moments, info.Has)) return;
        var now = TimeUtils.NowUTCDouble;
        (start, end, expire) = (now + info.Long("timeToStart"), now + info.Long("timeToEnd"), now + info.Long("timeToExpire"));
        State = end <= now ? expire > now ? LiveEventsManager.LiveEventState.E_EXPIRED : LiveEventsManager.LiveEventState.E_DIED
            : start <= now ? LiveEventsManager.LiveEventState.E_ACTIVE : LiveEventsManager.LiveEventState.E_TEASING;
    }

    public void ProcessLiveEventDetails(JsonNode? details)
    {
        Details = details;
        Tabs = [.. (details.Members("tabs").Members(Fallback) ?? []).Select(tab => new LiveEventTab(tab.Key, () => In("tabs").At(tab.Key) ?? tab.Value))];
    }

    private JsonNode? In(string texts) => In(Details, texts);

    private static JsonNode? In(JsonNode? holder, string texts) =>
        holder.At(texts).At(TranslationsManager.Instance.ISO.ToString().ToLowerInvariant()) ?? holder.At(texts).At(Fallback);
}

/// <summary>A page of an event.</summary>
/// <param name="Words">In the player's language.</param>
public sealed record LiveEventTab(string Id, Func<JsonNode?> Words)
{
    public string Name => Words().Text("tabName");
    public string Title => Words().Text("title");
    public string Text => Words().Text("text");

    /// <summary>What one of its buttons is for; empty if it has no such button.</summary>
    public string Parameter(ePopupButtonAction action) =>
        (Words().Items("buttons") ?? []).LastOrDefault(button => Enum.TryParse<ePopupButtonAction>(button.Text("action"), out var told) && told == action).Text("param");
}
