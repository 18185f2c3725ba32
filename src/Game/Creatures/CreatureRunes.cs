/*
 * Keeps runes as skus in the slots of RuneHoles, where "" marks a free slot, and looks the runes
 * up in RuneManager whenever something is counted or summed. Nothing is cached, so a change to a
 * slot shows in the next bonus or stat. Adding by id fills a slot and then informs the managers;
 * the overload that takes a rune changes only the slot. Sets are counted by rune type, once over
 * all runes and once over the dark ones, and both counts go through the same helpers.
 */
using Stonewake.Rules.Runes;
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Creatures;

/// <summary>The runes engraved on a creature and the bonuses of their sets.</summary>
public static class CreatureRunes
{
    private const int SetSize = 3;

    extension(CreatureData creature)
    {
        public int CountRuneSlots => creature.RuneHoles.Count;
        public int CountEquippedRunes => creature.RuneHoles.Count(static slot => !slot.IsFree);
        // An index outside the slots, negative ones included, gives null.
        public TRuneSlot? getRuneSlotAt(int index) => creature.RuneHoles.ElementAtOrDefault(index);
        public bool hasRune(string runeId) => creature.RuneHoles.Exists(slot => slot.RuneSku == runeId);

        /// <summary>A free slot gives "".</summary>
        public List<string> getRunes() => creature.RuneHoles.ConvertAll(static slot => slot.RuneSku);
        public List<string> getNonEmptyRunes() => creature.getRunes().FindAll(static rune => rune != "");

        // The index counts only slots of this shape: with shapes A, B, A, index 1 of A is the
        // third slot.
        public TRuneSlot? getRuneOfShape(string shape, int index) => creature.RuneHoles.Where(slot => slot.RuneShapeSku == shape).ElementAtOrDefault(index);
        public string getRuneByShapeAndPosition(string shape, int index) => creature.getRuneOfShape(shape, index)?.RuneSku ?? "";

        public int countRunesByShape(string shape) => creature.EngravedRunes().Count(rune => rune.ShapeSku == shape);
        public int countRunesByType(string type) => creature.EngravedRunes().Count(rune => rune.TypeSku == type);
        public int countRunesByTypeAndDark(string type) => creature.EngravedRunes().Count(rune => rune.TypeSku == type && rune.IsDark);
        // Runes whose type the manager doesn't know are passed over.
        public bool hasRuneType(List<string> icons) =>
            creature.EngravedRunes().Any(rune => RuneManager.Instance.getType(rune.TypeSku) is { } type && icons.Contains(type.IconName));

        /// <summary>Engraves the rune in the place that is kept for it, or in the first free one of its shape.</summary>
        public void addRuneSku(string runeId)
        {
            // An unknown rune, or one that finds no slot, ends here before anybody is told.
            if (RuneManager.Instance.getRune(runeId) is not { } rune || !creature.addRuneSku(rune, runeId)) return;
            if (creature.IsOwned)
            {
                RuneManager.Instance.onRuneEngraved(runeId, creature.ID);
                // Place is a position among the slots of the rune's shape, not among all slots. It
                // must be looked up after the slot is filled, as the search goes by the sku in it.
                rune.Place = creature.PlacesFor(rune).FindIndex(slot => slot.RuneSku == runeId);
            }
            LimitationsManager.Instance.runesDirty();
        }

        /// <summary>Tells nobody. False if no slot takes the rune.</summary>
        public bool addRuneSku(TRune rune, string id)
        {
            var places = creature.PlacesFor(rune);
            // A Place of -1, or one beyond the list, finds nothing, and a kept slot that is taken
            // doesn't match either; both fall back to the first free slot of the shape.
            if ((places.ElementAtOrDefault(rune.Place) is { IsFree: true } kept ? kept : places.Find(static slot => slot.IsFree)) is not { } slot) return false;
            slot.RuneSku = id;
            return true;
        }

        public void removeRuneSku(string runeId)
        {
            // The loop doesn't stop at the first match, so each slot with this sku is emptied.
            // Testing IsFree first keeps an empty runeId from matching free slots.
            foreach (var slot in creature.RuneHoles)
            {
                if (slot.IsFree || slot.RuneSku != runeId) continue;
                slot.RuneSku = "";
                // With -1 no place is kept, and the next engraving takes the first free slot of
                // the shape.
                if (RuneManager.Instance.getRune(runeId) is { } rune) rune.Place = -1;
                RuneManager.Instance.onRuneUnengraved(runeId);
                LimitationsManager.Instance.runesDirty();
            }
        }

        /// <summary>The runes move over; the other creature keeps no slots.</summary>
        public void cloneHoles(CreatureData from)
        {
            // The list itself changes hands, and the new one given to the other creature keeps the
            // two from sharing slots. Slots that this creature had before are dropped, so from
            // must be a different creature.
            creature.RuneHoles = from.RuneHoles;
            from.RuneHoles = [];
        }

        /// <summary>Sets with at least three runes give a bonus, dark runes a second one. "" for none.</summary>
        public string FirstBonusSku => creature.TypesWithSet(creature.countRunesByType).FirstOrDefault("");
        // Looks for a second type, so six runes of one type give "" here although getBonus lists
        // their bonus twice.
        public string SecondBonusSku => creature.TypesWithSet(creature.countRunesByType).ElementAtOrDefault(1) ?? "";
        public string FirstExtraBonusSku => creature.TypesWithSet(creature.countRunesByTypeAndDark).FirstOrDefault("");
        // Skips the type of FirstBonusSku, whether or not that set has enough dark runes. With
        // three plain runes of A and three dark ones of B, this gives B.
        public string SecondExtraBonusSku => creature.FirstBonusSku is { Length: > 0 } first
            ? creature.TypesWithSet(creature.countRunesByTypeAndDark).FirstOrDefault(type => type != first, "")
            : "";

        /// <summary>The bonuses of up to two sets. Six runes of one set give its bonus twice.</summary>
        public List<(float Value, string Stat)> getBonus() => SetBonuses(creature, creature.countRunesByType, static type => type.ComboBonusValue);
        public List<(float Value, string Stat)> getExtraBonus() => SetBonuses(creature, creature.countRunesByTypeAndDark, static type => type.ExtraBonusValue);

        // A stat without a name gives 0; otherwise the "%" at the end chooses between the share
        // and the flat amount.
        public float getStatIncrement(eStatType stat, bool percentage) =>
            CreatureData.enumToStrType(stat) is { Length: > 0 } name ? creature.getStatIncrement(percentage ? name + "%" : name) : 0;

        /// <summary>What the runes add to a stat; "attack%" asks for the share.</summary>
        public float getStatIncrement(string stat)
        {
            if (creature.CountEquippedRunes == 0) return 0;
            var sum = SetIncrement(creature, stat, creature.countRunesByType, static type => type.ComboBonusValue)
                + SetIncrement(creature, stat, creature.countRunesByTypeAndDark, static type => type.ExtraBonusValue);
            // Set bonuses are added once above, while main and secondary values are added for each
            // rune.
            foreach (var rune in creature.EngravedRunes()) sum += rune.getMainStatValue(stat) + rune.getSecStatValue(stat);
            return sum;
        }

        private List<TRuneSlot> PlacesFor(TRune rune) => creature.RuneHoles.FindAll(slot => slot.RuneShapeSku == rune.ShapeSku);

        // OfType drops the nulls that come from skus without a known rune, so all counts and sums
        // see real runes only.
        private IEnumerable<TRune> EngravedRunes() => creature.RuneHoles.Select(static slot => RuneManager.Instance.getRune(slot.RuneSku)).OfType<TRune>();

        // Count decides what makes a set, so the same filter serves for all runes and for dark
        // ones. Distinct keeps a type from being listed once per rune.
        private IEnumerable<string> TypesWithSet(Func<string, int> count) =>
            creature.EngravedRunes().Select(static rune => rune.TypeSku).Distinct().Where(type => count(type) >= SetSize);
    }

    private static List<(float, string)> SetBonuses(CreatureData creature, Func<string, int> count, Func<TRuneType, float> value)
    {
        var found = new List<(float, string)>();
        foreach (var sku in creature.TypesWithSet(count))
        {
            if (RuneManager.Instance.getType(sku) is not { } type) continue;
            // Whole-number division: 3 to 5 runes add one entry, 6 add two.
            for (var set = 0; set < count(sku) / SetSize; set++) found.Add((value(type), type.ComboBonus));
        }
        return found;
    }

    /// <summary>Of several sets for the same stat only the first counts.</summary>
    private static float SetIncrement(CreatureData creature, string stat, Func<string, int> count, Func<TRuneType, float> value)
    {
        // Returns at the first rune whose type boosts this stat, so a set isn't added again for
        // each of its runes. The division drops the rest: 2 runes give 0, 7 give twice the value.
        foreach (var rune in creature.EngravedRunes())
            if (RuneManager.Instance.getType(rune.TypeSku) is { } type && type.ComboBonus == stat) return count(rune.TypeSku) / SetSize * value(type);
        return 0;
    }
}
