/*
 * Builds lists of creature ids in the orders that screens need. The compare methods only chain
 * sort keys; the properties choose the source, which is all templates, those without awakened
 * forms or the creatures the player owns, and Keys runs the sort into a new list. The lists of
 * owned creatures go through Sort, which also writes the order back to the collection, so reading
 * one of those properties changes state.
 */
namespace Stonewake.Game.Creatures;

/// <summary>The orders in which screens list creatures.</summary>
public static class CreatureOrders
{
    /// <summary>
    /// The position is the sorting place: fire is 1 and dark is 6. The empty entry at 0 makes this
    /// array differ by one from the element indexes in CreatureNames, so the two can't be swapped.
    /// </summary>
    private static readonly string[] Elements = ["", "fire", "water", "air", "earth", "light", "dark"];

    /// <summary>The best first.</summary>
    private static IOrderedEnumerable<CreatureData> skuCompare(IEnumerable<CreatureData> creatures) => creatures
        .OrderByDescending(static creature => creature.IsFavorite)
        .ThenByDescending(static creature => creature.Rank)
        .ThenByDescending(static creature => creature.Level)
        .ThenBy(ElementPlace).ThenByDescending(static creature => creature.Sku, StringComparer.InvariantCulture);

    /// <summary>What the player would miss least comes first; favourites, fighters of the arena and fodder for heroic stars come last.</summary>
    private static IOrderedEnumerable<CreatureData> skuCompareBlockedLast(IEnumerable<CreatureData> creatures) => creatures
        .OrderBy(static creature => creature.IsFavorite).ThenBy(static creature => PVPManager.IsPVPCreature(creature.ID))
        .ThenBy(static creature => creature.Rank).ThenBy(static creature => creature.Level).ThenBy(ElementPlace)
        .ThenBy(static creature => creature.IsSpider).ThenByDescending(static creature => creature.Sku, StringComparer.InvariantCulture);

    /// <summary>
    /// Leaves out level and element, so creatures of equal rank stay together by sku however far
    /// they have grown.
    /// </summary>
    private static IOrderedEnumerable<CreatureData> skuCompareRankAndSku(IEnumerable<CreatureData> creatures) => creatures
        .OrderByDescending(static creature => creature.IsFavorite).ThenByDescending(static creature => creature.Rank)
        .ThenByDescending(static creature => creature.Sku, StringComparer.InvariantCulture);

    extension(CreatureManager creatures)
    {
        public List<string> SorteredSkus => Keys(skuCompare(creatures.Templates.Creatures.Values));
        public List<string> SorteredSkusByRankAndSku => Keys(skuCompareRankAndSku(creatures.Templates.Creatures.Values));

        // Basic: without awakened forms.
        public List<string> SorteredBasicSkus => Keys(skuCompare(creatures.Basic()));
        public List<string> SorteredBasicSkusByRankAndSku => Keys(skuCompareRankAndSku(creatures.Basic()));

        // Descending by place, so dark (6) comes first and creatures without a known element (0)
        // last. Favourites get no precedence here.
        public List<string> SorteredSkusByElementAndSku => Keys(creatures.Basic()
            .OrderByDescending(ElementPlace)
            .ThenByDescending(static creature => creature.Rank)
            .ThenByDescending(static creature => creature.Sku, StringComparer.InvariantCulture));

        /// <summary>For paging through the collection: from the lowest rank up.</summary>
        public List<string> SorteredBasicSkusByRankAndSkuElement(string element) =>
            Keys(skuCompareRankAndSku(creatures.Basic().Where(creature => creature.Element == element && creature.UseInMenagerie)).Reverse());

        // The player's creatures stay in the order in which they were listed last.
        public List<string> SorteredObtainedSkus => creatures.Sort(skuCompare);
        public List<string> SorteredObtainedSkusBlockedLast => creatures.Sort(skuCompareBlockedLast);
        public List<string> SorteredObtainedSkusByRankAndSku => creatures.Sort(skuCompareRankAndSku);

        private List<string> Sort(Func<IEnumerable<CreatureData>, IOrderedEnumerable<CreatureData>> order)
        {
            // Keys copies the ids into a list before the collection is reordered, so the lazy
            // query is finished by the time its source changes. LINQ sorts are stable, so
            // creatures equal in each key keep their earlier order.
            var ids = Keys(order(creatures.Obtained.items()));
            creatures.Obtained.Sort(ids);
            return ids;
        }

        // The sku ending in a lower-case "b" is what marks an awakened form.
        private IEnumerable<CreatureData> Basic() => creatures.Templates.Creatures.Values.Where(static creature => !creature.Sku.EndsWith('b'));
    }

    /// <summary>
    /// Gives IDs, though the properties that use it speak of skus. For owned creatures the ID is
    /// also what Obtained.Sort is given.
    /// </summary>
    private static List<string> Keys(IEnumerable<CreatureData> creatures) => [.. creatures.Select(static creature => creature.ID)];

    /// <summary>
    /// IndexOf gives -1 for an element not in the list; Max lifts that to 0, the place of the empty
    /// element.
    /// </summary>
    private static int ElementPlace(CreatureData creature) => Math.Max(Array.IndexOf(Elements, creature.Element), 0);
}
