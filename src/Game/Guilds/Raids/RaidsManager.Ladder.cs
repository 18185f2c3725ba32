using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>What a battle pays for the damage that it has done to the beast.</summary>
public sealed partial class RaidsManager
{
    public sealed record TLadderReward(long MinDamage, string Rewards);

    private ContentData<ILookup<string, TLadderReward>> mLadderRewards = null!;

    /// <summary>Everything that places in a raid can bring.</summary>
    public static TRewardPack getAllRewards(string raidSku)
    {
        var rewards = RewardsParser.getRewards(string.Join(';', DefinitionsManager.SharedInstance.RaidTiersOf(raidSku).Select(HelperTiers.RaidPrizeOf)),
            new RewardsParser.Option_All());
        rewards.joinRewards();
        return rewards;
    }

    /// <summary>What a place pays, if it stays the same until the end.</summary>
    /// <param name="helpers">Shares are those of a full guild, if there are fewer.</param>
    public static TRewardPack getVisualRewards(string raidSku, int position, int helpers)
    {
        var rewards = RewardsParser.getRewards(DefinitionsManager.SharedInstance.RaidPrizeOf(raidSku, position, helpers,
            ManagerGuilds.getThis().MaxMemberCount), new RewardsParser.Option_All());
        rewards.joinRewards();
        return rewards;
    }

    /// <summary>Rungs from the lowest on.</summary>
    public IEnumerable<TLadderReward> getLadder(string difficultyLevelSku) => mLadderRewards.Data[difficultyLevelSku];

    /// <summary>Null below the first rung.</summary>
    public TRewardPack? getRewardForDifficultyLevelSkuAndDamage(string difficultyLevelSku, long damage) =>
        getLadder(difficultyLevelSku).LastOrDefault(rung => rung.MinDamage <= damage) is { } reached
            ? RewardsParser.getRewards(reached.Rewards, new RewardsParser.Option_All())
            : null;

    /// <summary>The rung reached and the next one, as the damage from which they count: 0 below the first, -1 above the last.</summary>
    public bool tryGetMinDamageForDifficultyLevelSkuAndDamage(string difficultyLevelSku, long damage, out long minDamage, out long maxDamage)
    {
        var rungs = getLadder(difficultyLevelSku).Select(static rung => rung.MinDamage).ToArray();
        minDamage = rungs.LastOrDefault(rung => rung <= damage);
        maxDamage = rungs.Append(-1).First(rung => rung > damage || rung < 0);
        return rungs.Length > 0;
    }

    /// <summary>-1 beyond the last rung.</summary>
    public long getMinDamageAtPositionForDifficultyLevel(string difficultyLevelSku, int position) =>
        getLadder(difficultyLevelSku).ElementAtOrDefault(position)?.MinDamage ?? -1;

    private static void FillLadder(string category, ref ILookup<string, TLadderReward> content) =>
        content = DefinitionsManager.SharedInstance.Records<RaidRung>(category)
            .OrderBy(static row => row.MinDamage).ToLookup(static row => row.LevelDifficulty, static row => new TLadderReward(row.MinDamage, row.Reward));
}
