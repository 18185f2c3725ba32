namespace Stonewake.Game.Shop;

/// <summary>The season's ladder of rewards, and a second one for those who have paid.</summary>
public sealed class BattlePassManager
{
    private ContentData<Dictionary<string, (string Free, string Premium)>> mTiers = null!;

    public static BattlePassManager Instance => SingletonManager.Get<BattlePassManager>();

    public void addContentCategories() => mTiers = GameContentManager.Instance.addContent(
        static (string category, ref Dictionary<string, (string, string)> content) => content =
            DefinitionsManager.SharedInstance.GetDefinitionsList(category).ToDictionary(static row => row.sku, static row => (row.Get("freeRewards"), row.Get("premiumRewards"))), "Content/battlePassSeasonsRewards");

    /// <summary>None for an unknown tier.</summary>
    public TRewardPack? GetTierRewards(string tierSku, bool premium) =>
        mTiers.Data.TryGetValue(tierSku, out var tier) ? RewardsParser.getRewards(premium ? tier.Premium : tier.Free) : null;
}
