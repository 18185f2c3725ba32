namespace Stonewake.Game.Platform.Ads;

/// <summary>Sets up the libraries that show ads, and knows whether one of them is showing one. Without a configuration there are none.</summary>
public sealed class MarketingManager : Component
{
    public enum EMarketingLib { E_MARKETING_LIB_ADCOLONY, E_MARKETING_LIB_APPLOVIN, E_MARKETING_LIB_CHARTBOOST, E_MARKETING_LIB_FLURRY }
    public enum EMarketingAdType { E_AD_TYPE_INTERSTITIAL, E_AD_TYPE_MORE_APPS, E_AD_TYPE_REGULAR_VIDEO, E_AD_TYPE_REWARDED_VIDEO, E_AD_TYPE_UNKNOWN }

    /// <summary>What a library needs in the store that the game comes from.</summary>
    /// <param name="Id">Application id or key, one for each of the <see cref="ZephraConstants.eAndroidMarkets"/>.</param>
    /// <param name="Key">Its signature, or whose ads they are.</param>
    /// <param name="Places">Where ads may be shown, if the library wants to know it at once.</param>
    public sealed record MarketingLibConfig(EMarketingLib Type, IReadOnlyList<string> Id, IReadOnlyList<string> Key, IReadOnlyList<AdPlace> Places)
    {
        /// <summary>Who plays, for the library that counts events; its keys are the game's version.</summary>
        public string User { get; init; } = "";
    }

    /// <summary>Hears what becomes of ads. The last parameter is the place.</summary>
    public interface MarketingListenerBase
    {
        void onDidCache(EMarketingLib library, EMarketingAdType type, string place);
        void onDidClose(EMarketingLib library, EMarketingAdType type, string place);
        void onDidClick(EMarketingLib library, EMarketingAdType type, string place);
        void onDidCompleteRewardedVideo(EMarketingLib library, int reward, string place);
        void onDidDismiss(EMarketingLib library, EMarketingAdType type, string place);
        void onDidDisplay(EMarketingLib library, EMarketingAdType type, string place);
        void onDidFail(EMarketingLib library, EMarketingAdType type, string place);
    }

    public static MarketingManager SharedInstance => GameContext.SharedInstance.AddMainComponent<MarketingManager>();

    public MarketingListenerBase? MarketingListener { get; set; }
    public bool IsShowingAd { get; set; }

    public void Initialise(IEnumerable<MarketingLibConfig> configs)
    {
        var market = (int)(ZephraSettings.Current?.m_iAndroidMarketSelected ?? 0);
        foreach (var config in configs)
        {
            AdWrapper? library = config.Type switch
            {
                EMarketingLib.E_MARKETING_LIB_ADCOLONY => AdColonyManager.SharedInstance,
                EMarketingLib.E_MARKETING_LIB_CHARTBOOST => ChartBoostManager.SharedInstance,
                EMarketingLib.E_MARKETING_LIB_FLURRY => FlurryManager.SharedInstance,
                _ => null,
            };
            if (library is FlurryManager counter) counter.User = config.User;
            if (library != null && market < config.Id.Count) library.Initialise(config.Id[market], config.Key.ElementAtOrDefault(market) ?? "", config.Places);
        }
    }
}
