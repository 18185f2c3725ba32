using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Dungeons;

/// <summary>What the twin towers give beside the prizes of their battles: some of it once a month, some a few times.</summary>
public sealed class RewardsManager
{
    private readonly Dictionary<string, int> given = [];

    public static RewardsManager Instance => SingletonManager.Get<RewardsManager>();

    public int getTimesGiven(string specialRewardSku) => given.GetValueOrDefault(specialRewardSku);

    /// <summary>The one that the button of a level shows: what can be found most often.</summary>
    public TowerPrize? getSpecialReward(string difficultyLevelSku) => Of(difficultyLevelSku).MaxBy(static prize => prize.TimeGiven);

    /// <summary>What there still is this month.</summary>
    public IEnumerable<TowerPrize> getRewardsList(string difficultyLevelSku) => Of(difficultyLevelSku).Where(prize => getTimesGiven(prize.Sku) < prize.TimeGiven);

    /// <summary>Everything that this can be.</summary>
    public TRewardPack getRewards(string difficultyLevelSku) =>
        new(getRewardsList(difficultyLevelSku).SelectMany(static prize => RewardsParser.getRewards(prize.Rewards, new RewardsParser.Option_All()).Rewards));

    /// <summary>The player has won the level. Who gets nothing can try again.</summary>
    public TRewardPack collect(TowerPrize prize)
    {
        var rolled = RewardsParser.getRewards(prize.Rewards);
        rolled.autoSellRunes();
        if (rolled.Count > 0) given[prize.Sku] = getTimesGiven(prize.Sku) + 1;
        return rolled;
    }

    /// <param name="monthly">What the player has done this month.</param>
    public void loadPersistence(JsonNode? monthly)
    {
        reset();
        foreach (var (_, region) in monthly.At("progress").At("obtainReward").At("pve").Members("specialDungeon") ?? [])
            foreach (var (sku, times) in region as JsonObject ?? []) given[sku] = times.AsInt();
    }

    public void reset() => given.Clear();

    private static IEnumerable<TowerPrize> Of(string difficultyLevelSku) => DefinitionsManager.SharedInstance.Table<TowerPrize>().Where(prize => prize.DifficultyLevel == difficultyLevelSku);
}
