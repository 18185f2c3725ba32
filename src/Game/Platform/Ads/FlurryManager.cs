using System.Text.Json;

namespace Stonewake.Game.Platform.Ads;

/// <summary>A service that counts events and shows ads, on systems that have one.</summary>
public interface IFlurry : IAdNetwork
{
    void Flurry_Initialise(string apiKey, string appVersion, string userID);
    void Flurry_StartSession();
    void Flurry_SetUserID(string userID);
    void Flurry_EndSession();

    /// <param name="parameters">A JSON object; empty without any.</param>
    /// <param name="timed">The event lasts until <see cref="Flurry_EndTimedEvent"/>.</param>
    FlurryManager.FlurryEventRecordStatus Flurry_LogEvent(string name, string parameters, bool timed);
    void Flurry_EndTimedEvent(string name, string parameters);
}

/// <summary>Keeps the service's session. Until somebody configures it every request is ignored.</summary>
public sealed class FlurryManager() : AdWrapper(MarketingManager.EMarketingLib.E_MARKETING_LIB_FLURRY, "FlurryOn", "adSpace")
{
    private const string Unknown = "UNKNOWN";

    public enum FlurryEventRecordStatus
    {
        FlurryEventFailed, FlurryEventRecorded, FlurryEventUniqueCountExceeded, FlurryEventParamsCountExceeded,
        FlurryEventLogCountExceeded, FlurryEventLoggingDelayed, FlurryEventAnalyticsDisabled,
    }

    private bool isOpen, isOpening;

    /// <summary>Who plays when the service starts.</summary>
    public string User { get; set; } = "";

    public static FlurryManager SharedInstance => GameContext.SharedInstance.AddMainComponent<FlurryManager>();

    public string GetFlurrySessionID { get; private set; } = Unknown;
    public bool CheckFlurrySessionOpened => isOpen;

    private IFlurry? Service => CheckIfInitialised ? Network as IFlurry : null;

    public void StartSession(string userID)
    {
        if (Service is not { } service) return;
        if (!isOpen && !isOpening)
        {
            isOpening = true;
            service.Flurry_StartSession();
        }
        if (userID.Length > 0) service.Flurry_SetUserID(userID);
    }

    public void EndSession()
    {
        if (!isOpen) return;
        Service?.Flurry_EndSession();
        (isOpen, GetFlurrySessionID) = (false, Unknown);
    }

    public FlurryEventRecordStatus LogEvent(string name, IReadOnlyDictionary<string, string?>? parameters, bool timed) =>
        Service?.Flurry_LogEvent(name, Text(parameters), timed) ?? FlurryEventRecordStatus.FlurryEventFailed;

    public void EndTimedEvent(string name, IReadOnlyDictionary<string, string?>? parameters) => Service?.Flurry_EndTimedEvent(name, Text(parameters));

    public void CacheInterstitial(string adSpace)
    {
        if (CheckIfInitialised) Cache(adSpace, MarketingManager.EMarketingAdType.E_AD_TYPE_INTERSTITIAL, isNew: true);
    }

    public void ShowInterstitial(string adSpace) => Show(adSpace, MarketingManager.EMarketingAdType.E_AD_TYPE_INTERSTITIAL);

    protected override MarketingManager.EMarketingAdType TypeOf(string place, MarketingManager.EMarketingAdType told) =>
        MarketingManager.EMarketingAdType.E_AD_TYPE_INTERSTITIAL;

    protected override void Start(string id, string key)
    {
        if (Network is IFlurry service) service.Flurry_Initialise(id, key, User);
    }

    protected override bool Heard(string name, JsonNode? parameters)
    {
        if (name is not ("SessionOpened" or "SessionFailed")) return false;
        (isOpen, isOpening) = (name == "SessionOpened", false);
        GetFlurrySessionID = isOpen ? parameters.Text("sessionID") : Unknown;
        return true;
    }

    private static string Text(IReadOnlyDictionary<string, string?>? parameters) => parameters is null ? "" : JsonSerializer.Serialize(parameters);
}
