using static Stonewake.Game.Platform.Ads.MarketingManager;
using static Stonewake.Game.Platform.Ads.MarketingManager.EMarketingAdType;

namespace Stonewake.Game.Platform.Ads;

/// <summary>One kind of ad at one place of the game.</summary>
public sealed class AdPlace(string name, EMarketingAdType type)
{
    public string Name => name;
    public EMarketingAdType Type => type;

    /// <summary>The network has something for it.</summary>
    public bool IsAvailable { get; set; } = true;
    public bool IsCached { get; set; }

    /// <summary>It is shown as soon as it is there.</summary>
    public bool IsWanted { get; set; }
}

/// <summary>Asks a network for ads and shows them, one at a time, when they have come.</summary>
public abstract class AdWrapper(EMarketingLib library, string eventPrefix, string placeKey) : Component
{
    private readonly List<AdPlace> places = [];

    /// <summary>Whoever brings the network to a system sets it before the first use.</summary>
    public IAdNetwork Network { get; set; } = new NoAdNetwork();

    public bool CheckIfInitialised { get; private set; }

    private static MarketingManager Marketing => MarketingManager.SharedInstance;

    public virtual void Initialise(string id, string key, IReadOnlyList<AdPlace> known)
    {
        places.AddRange(known);
        Start(id, key);
        CheckIfInitialised = true;
    }

    public AdPlace? Find(string name, EMarketingAdType type) => places.Find(place => place.Name == name && place.Type == type);

    /// <summary>Something that the network has told.</summary>
    public void OnNativeEvent(string json)
    {
        if (JsonReading.Parse(json) is not { } told || !told.Text("EVENT_NAME").StartsWith(eventPrefix, StringComparison.Ordinal)) return;
        var (name, parameters) = (told.Text("EVENT_NAME")[eventPrefix.Length..], told.At("EVENT_PARAMS"));
        var (place, type) = (parameters.Text(placeKey), (EMarketingAdType)parameters.Int("adType"));
        if (Heard(name, parameters)) return;
        // Whatever ends an ad lets the next one begin.
        if (name is "DidClick" or "DidClose" or "VideoFinished" or "DidDismiss" or "DidCompleteRewardedVideo") Marketing.IsShowingAd = false;
        if (name == "DidCache")
        {
            type = TypeOf(place, type);
            if (Find(place, type) is { } cached) cached.IsCached = true;
        }
        if (name == "DidAvailable")
            foreach (var known in places.Where(known => known.Name == place)) known.IsAvailable = parameters.Flag("available");
        if (Marketing.MarketingListener is not { } listener) return;
        switch (name)
        {
            case "DidCache": listener.onDidCache(library, type, place); break;
            case "DidClick": listener.onDidClick(library, type, place); break;
            case "DidClose" or "VideoFinished": listener.onDidClose(library, type, place); break;
            case "DidDismiss": listener.onDidDismiss(library, type, place); break;
            case "DidDisplay": listener.onDidDisplay(library, type, place); break;
            case "DidFail": listener.onDidFail(library, type, place); break;
            case "DidCompleteRewardedVideo":
                listener.onDidCompleteRewardedVideo(library, parameters.Int("reward", parameters.Int("rewardAmount")), parameters.Text("rewardName", place));
                break;
        }
    }

    protected virtual void Start(string id, string key) => Network.Initialise(id, key, [.. places.Select(static place => place.Name)]);

    /// <summary>Events that are not about ads.</summary>
    protected virtual bool Heard(string name, JsonNode? parameters) => false;

    /// <summary>Of an ad that has come. Where a place has only one kind, what the network says of it does not matter.</summary>
    protected virtual EMarketingAdType TypeOf(string place, EMarketingAdType told) => told;

    /// <param name="isNew">The place may be one that nobody has named before.</param>
    protected void Cache(string name, EMarketingAdType type, bool isNew)
    {
        // A new place may show every kind of ad.
        if (isNew && Find(name, type) is null) places.AddRange(Enum.GetValues<EMarketingAdType>().Select(kind => new AdPlace(name, kind)));
        if (Find(name, type) is { IsCached: false, IsAvailable: true }) Network.Cache(name, type);
    }

    protected void Show(string name, EMarketingAdType type)
    {
        if (Find(name, type) is not { } place || !place.IsAvailable && !place.IsCached) return;
        if (!place.IsCached)
        {
            place.IsWanted = true;
            Network.Cache(name, type);
            return;
        }
        place.IsCached = place.IsWanted = false;
        Marketing.IsShowingAd = true;
        Network.Show(name, type);
    }

    protected override void OnFrame()
    {
        if (CheckIfInitialised && !Marketing.IsShowingAd && places.Find(static place => place is { IsCached: true, IsWanted: true }) is { } next)
            Show(next.Name, next.Type);
    }
}

public sealed class ChartBoostManager() : AdWrapper(EMarketingLib.E_MARKETING_LIB_CHARTBOOST, "ChartBoostOn", "location")
{
    public static ChartBoostManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ChartBoostManager>();

    public void CacheInterstitial(string location) => Cache(location, E_AD_TYPE_INTERSTITIAL, isNew: true);
    public void CacheMoreApps(string location) => Cache(location, E_AD_TYPE_MORE_APPS, isNew: true);
    public void CacheRewardedVideo(string location) => Cache(location, E_AD_TYPE_REWARDED_VIDEO, isNew: true);
    public void ShowInterstitial(string location) => Show(location, E_AD_TYPE_INTERSTITIAL);
    public void ShowMoreApps(string location) => Show(location, E_AD_TYPE_MORE_APPS);
    public void ShowRewardedVideo(string location) => Show(location, E_AD_TYPE_REWARDED_VIDEO);
}

/// <summary>Its zones are known from the start, and each has one kind of video.</summary>
public sealed class AdColonyManager() : AdWrapper(EMarketingLib.E_MARKETING_LIB_ADCOLONY, "AdColonyOn", "zoneID")
{
    public static AdColonyManager SharedInstance => GameContext.SharedInstance.AddMainComponent<AdColonyManager>();

    /// <summary>The network tells which zones have something.</summary>
    public override void Initialise(string id, string key, IReadOnlyList<AdPlace> known)
    {
        foreach (var zone in known) zone.IsAvailable = false;
        base.Initialise(id, key, known);
    }

    public void CacheVideoAd(string zone) => Cache(zone, TypeOf(zone), isNew: false);
    public void ShowVideoAd(string zone) => Show(zone, TypeOf(zone));

    protected override EMarketingAdType TypeOf(string place, EMarketingAdType told) => TypeOf(place);
    private EMarketingAdType TypeOf(string zone) => Find(zone, E_AD_TYPE_REWARDED_VIDEO) is null ? E_AD_TYPE_REGULAR_VIDEO : E_AD_TYPE_REWARDED_VIDEO;
}

internal static class AdEvents
{
    [NativeEvent("EventTypeChartBoost")] private static void onNativeEventChartBoost(string text) => ChartBoostManager.SharedInstance.OnNativeEvent(text);
    [NativeEvent("EventTypeAdColony")] private static void onNativeEventAdColony(string text) => AdColonyManager.SharedInstance.OnNativeEvent(text);
    [NativeEvent("EventTypeFlurry")] private static void onNativeEventFlurry(string text) => FlurryManager.SharedInstance.OnNativeEvent(text);
}
