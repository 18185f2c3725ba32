using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <summary>A row of places among those who helped, which are paid alike.</summary>
public interface IHelperTier
{
    string Sku { get; }
    int Amount { get; }
    string Tid { get; }

    /// <summary>Six digits.</summary>
    string Color { get; }
}

/// <param name="Amount">From how many percent on a quest pays like this.</param>
[Table("guildsQuestLeaderboardProgressionDefinitions")]
public sealed record TPercentageComplete(string Sku, int Amount, string Tid);

/// <param name="Amount">The place.</param>
[Table("guildsQuestLeaderboardTopNumberDefinitions")]
public sealed record TTopNumber(string Sku, int Amount, string Tid, string Color = "") : IHelperTier;

/// <param name="Amount">Up to how many percent of all helpers.</param>
[Table("guildsQuestLeaderboardTopPercentageDefinitions")]
public sealed record TTopPercentage(string Sku, int Amount, string Tid, string Color = "") : IHelperTier;

[Table("guildsRaidLeaderboardTopNumberDefinitions")]
public sealed record RaidPlace(string Sku, string RaidRegion, int Amount, string Tid, string Rewards, string Color = "") : IHelperTier;

[Table("guildsRaidLeaderboardTopPercentageDefinitions")]
public sealed record RaidShare(string Sku, string RaidRegion, int Amount, string Tid, string Rewards, string Color = "") : IHelperTier;

public static class HelperTiers
{
    /// <summary>The tier in which a place is shown, and by which it is paid.</summary>
    /// <param name="tiers">Single places first, then shares.</param>
    /// <param name="places">How many of them are single places.</param>
    /// <returns>-1 for nobody's place.</returns>
    public static int Of(IReadOnlyList<IHelperTier> tiers, int places, int place, int total)
    {
        if (place < 1 || total < 1 || tiers.Count == 0) return -1;
        for (var tier = 0; tier < places; tier++)
            if (tiers[tier].Amount == place) return tier;
        for (var tier = places; tier < tiers.Count; tier++)
            if (tiers[tier].Amount >= place * 100 / total) return tier;
        return tiers.Count - 1;
    }

    /// <summary>The tables may have their rows in any order.</summary>
    private static IEnumerable<IHelperTier> Sorted(IEnumerable<IHelperTier> tiers) => tiers.OrderBy(static tier => tier.Amount);

    public static string RaidPrizeOf(IHelperTier tier) => tier is RaidPlace place ? place.Rewards : ((RaidShare)tier).Rewards;

    extension(DefinitionTables content)
    {
        public IReadOnlyList<IHelperTier> QuestTiers => [.. Sorted(content.Table<TTopNumber>()), .. Sorted(content.Table<TTopPercentage>())];

        public int getTier(int place, int total) => Of(content.QuestTiers, content.Table<TTopNumber>().Count, place, total);

        /// <summary>The first one even for a quest that has hardly begun.</summary>
        public TPercentageComplete getPercentageComplete(double percentage) =>
            content.Table<TPercentageComplete>().Where(bracket => bracket.Amount <= (int)percentage).MaxBy(static bracket => bracket.Amount)
            ?? content.Table<TPercentageComplete>().MinBy(static bracket => bracket.Amount)!;

        /// <summary>None where either single places or shares are missing: nobody would know what the others get.</summary>
        public IReadOnlyList<IHelperTier> RaidTiersOf(string region)
        {
            var places = content.Table<RaidPlace>().Where(tier => tier.RaidRegion == region).ToArray();
            var shares = content.Table<RaidShare>().Where(tier => tier.RaidRegion == region).ToArray();
            return places.Length > 0 && shares.Length > 0 ? [.. Sorted(places), .. Sorted(shares)] : [];
        }

        /// <summary>Shares are those of a full guild, so that it is no loss to have helped where few others did.</summary>
        public int RaidTierOf(string region, int place, int helpers, int seats) =>
            Of(content.RaidTiersOf(region), content.Table<RaidPlace>().Count(tier => tier.RaidRegion == region), place, Math.Max(helpers, seats));

        /// <summary>What a helper gets in the end; empty for nobody's place.</summary>
        public string RaidPrizeOf(string region, int place, int helpers, int seats) =>
            content.RaidTierOf(region, place, helpers, seats) is >= 0 and var tier ? RaidPrizeOf(content.RaidTiersOf(region)[tier]) : "";

        /// <summary>What a helper gets in the end.</summary>
        public string getRewards(GuildQuest quest, double percentage, int place, int total) =>
            content.getTier(place, total) is >= 0 and var tier ? quest.PrizeOf(content.getPercentageComplete(percentage).Sku, content.QuestTiers[tier].Sku) : "";
    }
}
