using Stonewake.Rules.Altar;
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Creatures;

/// <summary>The tables by which creatures grow.</summary>
public sealed class RankManager
{
    public const int INFINITE_RANK_MIN = RankTable.INFINITE_RANK_MIN;
    public const int INFINITE_RANK_LEVEL_MAX = RankTable.INFINITE_RANK_LEVEL_MAX;

    /// <summary>Percent that each infinite rank adds, by the rank with which a creature is found.</summary>
    public sealed record TRankMultiplier(double HPMultiplier, double DefMultiplier, double AttackMultiplier, string PriceText)
    {
        private TRewardPack? price;

        public TRewardPack Price => price ??= RewardsParser.getRewards(PriceText, new RewardsParser.Option_All());

        public double this[GrowingStat stat] => stat switch { GrowingStat.Hp => HPMultiplier, GrowingStat.Attack => AttackMultiplier, _ => DefMultiplier };
    }

    private ContentData<RankTable> mRanks = null!;
    private ContentData<Dictionary<int, TRankMultiplier>> mRankMultipliers = null!;

    public static RankManager Instance => SingletonManager.Get<RankManager>();

    public RankTable Table => mRanks.Data;
    public int CountRanks => Table.CountRanks;
    public TRank? getRank(int rank) => Table.getRank(rank);

    public TRewardPack? getPriceForInfinite(int baseRank) => mRankMultipliers.Data.GetValueOrDefault(baseRank)?.Price;

    /// <summary>Growth that the infinite ranks add; 1 below them.</summary>
    public double getInfiniteMultiplier(GrowingStat stat, int baseRank, int currentRank) =>
        currentRank < INFINITE_RANK_MIN || !mRankMultipliers.Data.TryGetValue(baseRank, out var step)
            ? 1
            : MathF.Pow((float)(step[stat] * 0.01 + 1), currentRank + 1 - INFINITE_RANK_MIN);

    public void addContentCategories()
    {
        mRanks = GameContentManager.Instance.addContent<RankTable>(FillRanks, "Content/rankUpConstantsDefinitions", "Content/xpNeededDefinitions");
        mRankMultipliers = GameContentManager.Instance.addContent<Dictionary<int, TRankMultiplier>>(FillMultipliers, "Content/infiniteRankUpDefinitions");
    }

    private static void FillRanks(string category, ref RankTable content) =>
        content = new RankTable(DefinitionsManager.SharedInstance.GetDefinitionsList(category));

    private static void FillMultipliers(string category, ref Dictionary<int, TRankMultiplier> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<InfiniteRank>(category))
            content[row.Rank] = new TRankMultiplier(row.HpMultiplier, row.DefMultiplier, row.AtkMultiplier, row.Price);
    }
}
