using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Dungeons;

/// <summary>What dungeons give beside the prizes of their battles: some of it once a month, some a few times.</summary>
public sealed class RewardsManager
{
    private readonly Dictionary<string, int> given = [];
    private readonly Dictionary<(string DifficultyLevel, TSingleReward.eRewardType Part), int> mCreaturePartsGiven = [];

    public static RewardsManager Instance => SingletonManager.Get<RewardsManager>();

    public int getTimesGiven(string specialRewardSku) => given.GetValueOrDefault(specialRewardSku);

    /// <summary>The one that the button of a level shows: what can be found most often.</summary>
    public TSpecialReward? getLootAmounts(string difficultyLevelSku) => Of(difficultyLevelSku).MaxBy(static prize => prize.TimeGiven);

    /// <summary>What there still is this month.</summary>
    public IEnumerable<TSpecialReward> getRewardsList(string difficultyLevelSku) =>
        Of(difficultyLevelSku).Where(prize => getTimesGiven(prize.Sku) < prize.TimeGiven);

    /// <summary>Everything that a level can give, also what it has given this month.</summary>
    public TRewardPack getRewards(string difficultyLevelSku) =>
        new(Of(difficultyLevelSku).SelectMany(static prize => RewardsParser.getRewards(prize.Rewards, new RewardsParser.Option_All()).Rewards));

    /// <summary>The kinds of creature parts that a level may have, with those that the player has found there this month.</summary>
    public IEnumerable<TSingleReward> getCreatureParts(string difficultyLevelSku) =>
        Of(difficultyLevelSku)
            .SelectMany(static prize => RewardsParser.getRewards(prize.Rewards, new RewardsParser.Option_All()).Rewards)
            .Select(static reward => reward.Type)
            .Where(IsCreaturePart)
            .Distinct()
            .Select(part => TSingleReward.createReward(part, mCreaturePartsGiven.GetValueOrDefault((difficultyLevelSku, part)))!);

    /// <summary>The player has won the level. Who gets nothing can try again.</summary>
    public TRewardPack collect(TSpecialReward prize)
    {
        var rolled = RewardsParser.getRewards(prize.Rewards);
        rolled.autoSellRunes();
        if (rolled.Count > 0) given[prize.Sku] = getTimesGiven(prize.Sku) + 1;
        foreach (var part in rolled.Rewards) addCreaturePart(prize.DifficultyLevel, part.Type, (int)part.Amount);
        return rolled;
    }

    /// <param name="monthly">What the player has done this month.</param>
    public void loadPersistence(JsonNode? monthly)
    {
        reset();
        SpecialDungeonManager.Instance.loadMonthly(monthly);
        foreach (var (_, region) in monthly.At("progress").At("obtainReward").At("pve").Members("specialDungeon") ?? [])
            foreach (var (sku, times) in region as JsonObject ?? []) given[sku] = times.AsInt();
        foreach (var (_, region) in monthly.At("progress").At("obtainCreaturePart").At("pve").Members("specialDungeon") ?? [])
            foreach (var (level, parts) in region as JsonObject ?? [])
                foreach (var (part, amount) in parts as JsonObject ?? []) addCreaturePart(level, TSingleReward.strToEnum(part), amount.AsInt());
    }

    public void reset()
    {
        given.Clear();
        mCreaturePartsGiven.Clear();
    }

    private void addCreaturePart(string difficultyLevelSku, TSingleReward.eRewardType part, int amount)
    {
        if (IsCreaturePart(part)) mCreaturePartsGiven[(difficultyLevelSku, part)] = mCreaturePartsGiven.GetValueOrDefault((difficultyLevelSku, part)) + amount;
    }

    private static bool IsCreaturePart(TSingleReward.eRewardType type) =>
        type is >= TSingleReward.eRewardType.creaturePart1 and <= TSingleReward.eRewardType.creaturePartX;

    private static IEnumerable<TSpecialReward> Of(string difficultyLevelSku) =>
        DefinitionsManager.SharedInstance.Table<TSpecialReward>().Where(prize => prize.DifficultyLevel == difficultyLevelSku);
}
