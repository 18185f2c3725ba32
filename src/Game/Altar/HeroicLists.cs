using static Stonewake.Game.Collection.UIScrollListFilterTypeCreature;

namespace Stonewake.Game.Altar;

public static class HeroicLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Who can help this creature to its next heroic star.</summary>
        public static UIScrollListFilterClass idObtainedHeroic(string id, bool blockOnMission,
            bool inverse, CreatureStats.eMode mode, eScreenFilter screen, List<string>? excluded) =>
            new(new UIScrollListFilterTypeCreatureHeroic(id, blockOnMission, inverse, mode, screen, excluded));

        public static UIScrollListFilterClass idHeroicStats(string creatureId) => new(new UIScrollListFilterTypeHeroicStats(creatureId));

        /// <summary>The auras of a team, and whom each of them reaches.</summary>
        /// <param name="selectedId">Comes first; empty for nobody.</param>
        public static UIScrollListFilterClass idAffectations(string selectedId, IReadOnlyList<string> teamIds) =>
            new(new UIScrollListFilterTypeAffectations(selectedId, teamIds));

        public static UIScrollListFilterClass idAffectedByAura(string creatureId, IReadOnlyList<string> teamIds) =>
            new(new UIScrollListFilterTypeAffectedByAura(creatureId, teamIds));
    }
}

public sealed class UIScrollListFilterTypeCreatureHeroic(string creatureId, bool blockOnMission,
    bool inverse, CreatureStats.eMode mode, eScreenFilter screen, List<string>? excluded)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, onlyObtained: true, mode, screen, excluded, null)
{
    private readonly CreatureData? mData = CreatureManager.Instance.get(creatureId);

    protected override List<string> getIDs => WorstFirst;

    protected override bool showID(CreatureData creature) => base.showID(creature) && mData is not null
        && CreatureManager.Instance.canBeUsedToHeroic(mData, creature, RankManager.Instance.getRank(mData.HeroicRank + 1)?.MaxLevelByRank ?? int.MaxValue);
}

public sealed class UIScrollListFilterTypeHeroicStats(string creatureId) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (CreatureManager.Instance.get(creatureId) is not { } creature) yield break;
        for (var star = 1; star <= RankManager.Instance.CountRanks; star++)
        {
            var row = box.Content.Make<ListHeroicBonuses>("UI/Prefabs/Lists/ListHeroicBonuses");
            row.configure(creature, star);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeAffectations(string selectedId, IReadOnlyList<string> teamIds) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        string[] team = [.. teamIds.Prepend(selectedId).Where(static id => id.Length > 0).Distinct()];
        foreach (var id in team.Where(static id => CreatureManager.Instance.get(id) is { HeroicRank: > 0 }))
        {
            var row = box.Content.Make<ListHeroicAffectations>("UI/Prefabs/Lists/ListHeroicAffectations");
            row.configure(id, team, glow: id == selectedId);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeAffectedByAura(string creatureId, IReadOnlyList<string> teamIds) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (CreatureManager.Instance.get(creatureId) is not { HeroicRank: > 0 } creature
            || SpellManager.Instance.getCreatureAuraClonedConfigured(creature) is not { } aura) yield break;
        foreach (var id in aura.GetAffectedCreaturesByIds(creatureId, teamIds, includeSelfTargetForSpells: true))
        {
            if (!CreatureManager.Instance.getCircularCard(id).Exists(out var template)
                || !template.Create(box.Content).Get<ListCreatureCircularCard>().Exists(out var card)) continue;
            card.setUp(id, CreatureStats.eMode.E_CLASS_LEVEL);
            box.add(card.Owner);
            yield return null;
        }
    }
}
