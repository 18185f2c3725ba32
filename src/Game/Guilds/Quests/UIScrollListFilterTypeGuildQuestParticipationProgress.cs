using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>Everybody who helped, below the tier in which he is. Before it has begun, the tiers alone.</summary>
/// <param name="percentage">The part of a quest for which these prizes hold; -1 where there is no such thing.</param>
internal sealed class UIScrollListFilterTypeGuildQuestParticipationProgress(IReadOnlyList<IHelperTier> tiers,
    IReadOnlyList<(string UserId, long Score)>? ranking, Func<int, int, int> tierOf, Func<IHelperTier, string> prizeOf, int percentage = -1)
    : IUIScrollListFilterType
{
    private const string Items = "UI/Popups/PopupGuildQuestDetail Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var helpers = (ranking ?? []).Index().ToLookup(helper => tierOf(helper.Index + 1, ranking!.Count));
        foreach (var (number, tier) in tiers.Index())
        {
            var divider = box.Content.Make<ParticipationDivider>(Items + "ParticipationDivider");
            divider.configure(tier, prizeOf(tier), percentage);
            box.add(divider.Owner);
            if (ranking is not null && !helpers.Contains(number)) box.add(box.Content.Make(Items + "ParticipationEmpty"));
            foreach (var (index, (user, score)) in helpers[number])
            {
                var row = box.Content.Make<ParticipationItem>(Items + "ParticipationItem");
                row.configure(index + 1, user, score, null);
                box.add(row.Owner);
            }
            yield return null;
        }
    }
}
