namespace Stonewake.Game.Collection;

public static class CreatureLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>The player's creatures.</summary>
        public static UIScrollListFilterClass idObtainedAll(bool blockOnMission, bool inverse, CreatureStats.eMode mode,
            UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) =>
            new(new UIScrollListFilterTypeCreatureAll(blockOnMission, inverse, onlyObtained: true, mode, screen, excluded, levelFilter));

        /// <summary>Material of one element.</summary>
        public static UIScrollListFilterClass idObtainedCreatureElement(string element, bool blockOnMission, bool inverse,
            CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded) =>
            new(new UIScrollListFilterTypeCreatureElement(element, blockOnMission, inverse, onlyObtained: true, mode, screen, excluded));

        /// <summary>Material of one rank.</summary>
        public static UIScrollListFilterClass idObtainedCreatureRank(int rank, bool blockOnMission, bool inverse, CreatureStats.eMode mode,
            UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) =>
            new(new UIScrollListFilterTypeCreatureRank(rank, blockOnMission, inverse, onlyObtained: true, mode, screen, excluded, levelFilter));

        /// <summary>All kinds of creatures, by element and rank.</summary>
        public static UIScrollListFilterClass idCollection() => new(new UIScrollListFilterTypeCreatureCollection());
    }

    extension(UIScrollList list)
    {
        /// <summary>Shows on a creature's card whether it is chosen. Whoever no longer is may be grey for another reason.</summary>
        public void Mark(string id, bool isChosen)
        {
            if (!list.getHolderElement(id).Exists(out var element) || !element.Get<TCreatureFilterHolder>().Exists(out var holder)) return;
            if (isChosen) (holder.State, holder.GlowEnabled) = (EScrollListElementState.E_ACTIVE, true);
            else holder.resetState();
        }
    }
}

/// <summary>All creatures that the screen wants.</summary>
public sealed class UIScrollListFilterTypeCreatureAll(bool blockOnMission, bool inverse, bool onlyObtained, CreatureStats.eMode mode,
    UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, onlyObtained, mode, screen, excluded, levelFilter);

/// <summary>Creatures of one element, those first that the player would miss least.</summary>
public sealed class UIScrollListFilterTypeCreatureElement(string element, bool blockOnMission, bool inverse,
    bool onlyObtained, CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, onlyObtained, mode, screen, excluded, null)
{
    protected override List<string> getIDs => WorstFirst;
    protected override bool showID(CreatureData creature) => base.showID(creature) && creature.Element == element;
}

/// <summary>Creatures of one rank, those first that the player would miss least. From the highest ordinary rank on they are all alike.</summary>
public sealed class UIScrollListFilterTypeCreatureRank(int rank, bool blockOnMission, bool inverse, bool onlyObtained,
    CreatureStats.eMode mode, UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, onlyObtained, mode, screen, excluded, levelFilter)
{
    private const int Highest = RankManager.INFINITE_RANK_MIN - 1;

    protected override List<string> getIDs => WorstFirst;
    protected override bool showID(CreatureData creature) => base.showID(creature) && (rank < Highest ? creature.Rank == rank : creature.Rank >= Highest);
}

public sealed class UIScrollListFilterTypeCreatureClass(string kind, CreatureStats.eMode mode)
    : UIScrollListFilterTypeCreature(false, false, false, mode, eScreenFilter.CHARACTER_MANAGEMENT, null, null)
{
    protected override bool showID(CreatureData creature) => base.showID(creature) && creature.Class == kind;
}

/// <summary>Creatures of the magic house with this number; none if there is no such house.</summary>
public sealed class UIScrollListFilterTypeCreatureMagicHouse(int magicHouse, bool blockOnMission, bool inverse, bool onlyObtained, CreatureStats.eMode mode)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, onlyObtained, mode, eScreenFilter.CHARACTER_MANAGEMENT, null, null)
{
    protected override bool showID(CreatureData creature) =>
        base.showID(creature) && MagicHouseManager.Instance.getMagicHouseAt(magicHouse)?.Sku == creature.MagicHouseSku;
}

public sealed class UIScrollListFilterTypeCreatureObtainedFavs(bool blockOnMission, bool inverse, CreatureStats.eMode mode)
    : UIScrollListFilterTypeCreature(blockOnMission, inverse, true, mode, eScreenFilter.CHARACTER_MANAGEMENT, null, null)
{
    protected override bool showID(CreatureData creature) => base.showID(creature) && creature.IsFavorite;
}

/// <summary>Everybody there is, those in grey whom the player has not met. A line stands between two elements as long as no filter is chosen.</summary>
public sealed class UIScrollListFilterTypeCreatureCollection()
    : UIScrollListFilterTypeCreature(blockOnMission: false, inverse: true,
        onlyObtained: false, CreatureStats.eMode.E_NONE, eScreenFilter.COLLECTION, null, null)
{
    protected override List<string> getIDs => CreatureManager.Instance.SorteredSkusByElementAndSku;

    private bool IsFiltered => UIManager.Instance.CreatureFilter(FilterName) is CreatureListFilterComponent { AllFilters.Count: > 0 };

    protected override void Divide(ScrollBox box, CreatureData before, CreatureData next)
    {
        if (before.Element != next.Element && !IsFiltered) AddDivider(box, next.Element);
    }

    /// <summary>What was filtered ends with some room.</summary>
    protected override void End(ScrollBox box)
    {
        if (IsFiltered) AddDivider(box, "");
    }

    private static void AddDivider(ScrollBox box, string element)
    {
        var divider = box.Content.Make<CollectionScrollBoxDivider>("UI/Screens/ScreenCharacterCollection Items/ElementDivider");
        divider.configure(element, box);
        divider.Paint();
        box.add(divider.Owner);
        box.addDivider(divider);
    }
}
