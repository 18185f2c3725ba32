/*
 * Fills a scroll box with the prize tiers and, below each, the helpers whose place in the ranking
 * falls into it.
 */
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>Everybody who helped, below the tier in which he is. Before anybody has, the tiers alone.</summary>
internal sealed class UIScrollListFilterTypeHelpers(IReadOnlyList<IHelperTier> tiers,
    IReadOnlyList<(string UserId, long Score)> ranking, Func<int, int, int> tierOf, Func<IHelperTier, string> prizeOf)
    : IUIScrollListFilterType
{
    private const string Items = "UI/Popups/PopupGuildQuestDetail Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        // The place is the index plus 1, so the third entry is place 3; the ranking must therefore
        // arrive sorted. A tier without helpers yields an empty group, not an error.
        var helpers = ranking.Index().ToLookup(helper => tierOf(helper.Index + 1, ranking.Count));
        foreach (var (number, tier) in tiers.Index())
        {
            // Once somebody has helped, tiers without helpers are left out; with an empty ranking
            // they all appear.
            if (ranking.Count > 0 && !helpers.Contains(number)) continue;
            var divider = box.Content.Make<ParticipationDivider>(Items + "ParticipationDivider");
            divider.configure(tier, prizeOf(tier));
            box.add(divider.Owner);
            foreach (var (index, (user, score)) in helpers[number])
            {
                var row = box.Content.Make<HelperRow>(Items + "HelperRow");
                row.configure(index + 1, user, score, null);
                box.add(row.Owner);
            }
            yield return null;
        }
    }
}
