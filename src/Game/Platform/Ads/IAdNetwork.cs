namespace Stonewake.Game.Platform.Ads;

/// <summary>A network that shows ads, on systems that have one. What becomes of an ad it tells the wrapper as an event, at any later time.</summary>
public interface IAdNetwork
{
    /// <param name="places">Those that are known from the start.</param>
    void Initialise(string id, string key, IReadOnlyList<string> places);
    void Cache(string place, MarketingManager.EMarketingAdType type);
    void Show(string place, MarketingManager.EMarketingAdType type);
}

/// <summary>This system has no ads: none is ever ready, so none is shown.</summary>
public sealed class NoAdNetwork : IAdNetwork
{
    public void Initialise(string id, string key, IReadOnlyList<string> places) { }
    public void Cache(string place, MarketingManager.EMarketingAdType type) { }
    public void Show(string place, MarketingManager.EMarketingAdType type) { }
}
