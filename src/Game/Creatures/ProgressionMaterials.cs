namespace Stonewake.Game.Creatures;

/// <summary>Does the player have enough creatures to feed another one?</summary>
public static class ProgressionMaterials
{
    private const int LastRank = RankManager.INFINITE_RANK_MIN - 1;
    private const int SkillUpMaterials = 3;

    /// <summary>Creatures that can feed a heroic star, and how many fail for want of rank or level.</summary>
    public readonly record struct HeroicMaterials(int Duplicates, int WithStars, List<string> Usable);

    extension(CreatureManager creatures)
    {
        public int numCreaturesByRank(int rank) => creatures.Obtained.items().Count(creature => creature.Rank == rank);
        public int numCreaturesByRankAvailable(string id, int rank) => creatures.Spare(id).Count(creature => creature.Rank == rank);
        public int numCreaturesByElement(string element) => creatures.Obtained.items().Count(creature => creature.Element == element);
        public int numCreaturesByElementAvailable(string id, string element) => creatures.Spare(id).Count(creature => creature.Element == element);

        /// <summary>A creature of rank 3 needs three others of rank 3; infinite ranks need one strong one.</summary>
        public bool enoughForRankUp(int rank) =>
            rank >= LastRank ? creatures.Obtained.items().Exists(creature => creature.Rank >= rank) : creatures.numCreaturesByRank(rank) > rank;

        public bool enoughForSkillUp(string element) => creatures.numCreaturesByElement(element) > SkillUpMaterials;

        /// <summary>Others of the same line that have come as far.</summary>
        public int getDuplicatesForInfiniteRankUp(string id)
        {
            if (creatures.get(id) is not { } creature) return 0;
            var line = creatures.LineOf(creature.Sku);
            return creatures.Obtained.items().Count(other => other.ID != id && other.Rank >= LastRank && line.Contains(other.Sku));
        }

        /// <summary>All shapes that descend from the same first one.</summary>
        public HashSet<string> LineOf(string sku)
        {
            var top = creatures.getTopParent(sku);
            return [.. creatures.getChilds(top, allChilds: true), top];
        }

        public HeroicMaterials getHeroicData(string id) =>
            creatures.HeroicMaterialsFrom(id, creatures.getFamilyTypeSkusForCreatureSku(creatures.get(id)?.Sku ?? ""));

        public HeroicMaterials getHeroicSpider(string id) => creatures.HeroicMaterialsFrom(id, creatures.getFamilyTypeSkusForSpiders());

        public bool canHeroic(string id)
        {
            if (creatures.get(id) is not { } creature || creature.HeroicRank >= Math.Min(creature.Rank, LastRank)) return false;
            if (RankManager.Instance.getRank(creature.HeroicRank + 1) is not { } rank || creature.Level < rank.MaxLevelByRank) return false;
            var materials = creatures.getHeroicData(id).Usable.Union(creatures.getHeroicSpider(id).Usable).Count();
            return creature.HeroicRank < materials
                && HeroicStarsManager.Instance.getAvailableItemsToUse(creature)
                    .Exists(static item => PlayerProfile.Instance.getCurrency(Currency.RewardTypeToCurrencyTypeEnums(item)) > 0);
        }

        public bool canBeUsedToHeroic(CreatureData creature, CreatureData material, int minLevel) =>
            material.Level >= minLevel && material.Rank >= creature.HeroicRank && (material.IsSpider || material.Family == creature.Family);

        /// <summary>Neither favourites nor fighters of the arena.</summary>
        private IEnumerable<CreatureData> Spare(string id) =>
            creatures.Obtained.items().Where(creature => creature.ID != id && !creature.IsFavorite && !PVPManager.IsPVPCreature(creature.ID));

        private HeroicMaterials HeroicMaterialsFrom(string id, List<string>? family)
        {
            if (creatures.get(id) is not { } creature || family is null) return new HeroicMaterials(0, 0, []);
            var duplicates = creatures.Obtained.items().FindAll(other => other.ID != id && family.Contains(other.Sku));
            var withStars = duplicates.FindAll(other => other.Rank > creature.HeroicRank);
            var level = RankManager.Instance.getRank(creature.HeroicRank + 1)?.MaxLevelByRank ?? int.MaxValue;
            return new HeroicMaterials(duplicates.Count, withStars.Count, [.. withStars.Where(other => other.Level >= level).Select(static other => other.ID)]);
        }
    }
}
