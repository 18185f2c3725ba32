namespace Stonewake.Game.Rewards;

/// <summary>What the player held of the goods that are counted by their skus when an action was sent.</summary>
internal sealed class HeldGoods
{
    private readonly Dictionary<string, int> counts = new[]
    {
        Count(EvolveItemsManager.Instance.Skus, EvolveItemsManager.Instance.countObtainedItem),
        Count(PotionsManager.Instance.Skus, PotionsManager.Instance.countObtained),
        Count(GatchaManager.Instance.ChestsSkus, GatchaManager.Instance.countObtainedChest),
        Count(GatchaManager.Instance.StonesSkus, static sku => GatchaManager.Instance.countObtainedStone(sku, checkNotElemental: false)),
    }.SelectMany(static goods => goods).ToDictionary();

    public int Count(string sku) => counts.GetValueOrDefault(sku);

    private static IEnumerable<(string, int)> Count(IEnumerable<string> skus, Func<string, int> held) => skus.Select(sku => (sku, held(sku)));
}
