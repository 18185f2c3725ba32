namespace Stonewake.Game.Collection;

/// <summary>Decides which creatures may be seen or used somewhere.</summary>
public interface ICreatureFilter
{
    bool isValid(CreatureData? creature);
}

/// <summary>A list of creatures: the player's own, or all kinds that there are.</summary>
/// <param name="blockOnMission">Creatures that are away are grey until they are back.</param>
public abstract class UIScrollListFilterTypeCreature(bool blockOnMission, bool inverse, bool onlyObtained, CreatureStats.eMode mode,
    UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) : IUIScrollListFilterType
{
    public enum eScreenFilter
    {
        CHARACTER_MANAGEMENT, CHARACTER_COMPARE, RUNES, GOD_ALTAR_SKILL_UP, GOD_ALTAR_RANK_UP, GOD_ALTAR_HEROIC, TEAM_SELECTION, TEAM_SELECTION_GUILDS,
        TEAM_SELECTION_PVP, SET_DEFENSE, COLLECTION, SELL_CREATURES, SKIN_MANAGEMENT_OBTAINED,
        SKIN_MANAGEMENT_ALL, GOD_ALTAR_RANK_UP_INFINITE, LAND_EXPEDITION, OUTING,
    }

    /// <summary>The name under which the player's own filter is kept, for each screen.</summary>
    private static readonly string[] FilterNames =
    [
        "TeamManagement", "TeamManagement", "TeamManagement", "SkillUp", "RankUp", "Heroic", "pve", "guilds",
        "pvp", "SetDefense", "Collection", "SellCreatures", "", "", "RankUpInfinite", "LandExpedition", "pve",
    ];

    /// <summary>Cards that are out of view, by their templates.</summary>
    private readonly Dictionary<UIUtils.CardType, Stack<SceneObject>> mPooledObjects = [];
    private readonly List<TCreatureFilterHolder> mOnMission = [];

    public string FilterName => FilterNames[(int)screen];
    public CreatureStats.eMode Mode { get; set; } = mode;

    /// <summary>What is given away here must be neither a favourite nor a fighter of the arena.</summary>
    public bool BlockDefenders => screen is eScreenFilter.GOD_ALTAR_SKILL_UP or eScreenFilter.GOD_ALTAR_RANK_UP
        or eScreenFilter.GOD_ALTAR_HEROIC or eScreenFilter.SELL_CREATURES or eScreenFilter.GOD_ALTAR_RANK_UP_INFINITE;

    public bool BlockFavourites => BlockDefenders;

    /// <summary>Who is at sea can't be given away or sent out, but fights, wears glyphs and shows himself as ever.</summary>
    public bool BlockLandExpedition => BlockDefenders || screen is eScreenFilter.LAND_EXPEDITION or eScreenFilter.OUTING;

    public bool InPVP => screen is eScreenFilter.TEAM_SELECTION_PVP or eScreenFilter.SET_DEFENSE;
    public bool InMenagerie => screen == eScreenFilter.COLLECTION;
    public bool ShowShirt => screen == eScreenFilter.SKIN_MANAGEMENT_OBTAINED && onlyObtained;

    protected virtual List<string> getIDs => onlyObtained ? CreatureManager.Instance.SorteredObtainedSkus : CreatureManager.Instance.SorteredBasicSkus;
    protected List<string> WorstFirst => onlyObtained ? CreatureManager.Instance.SorteredObtainedSkusBlockedLast : CreatureManager.Instance.SorteredBasicSkus;

    protected virtual bool showID(CreatureData creature) =>
        (!InPVP || creature.UseInPVP) && (!InMenagerie || creature.UseInMenagerie)
            && levelFilter?.isValid(creature) != false && excluded?.Contains(creature.ID) != true;

    protected virtual ObjectTemplate? CardFor(CreatureData creature) => creature.CircularPrefab;

    /// <summary>What this list alone says of a creature.</summary>
    public virtual void Complete(ListCreatureCircularCard card, CreatureData creature) { }

    protected virtual bool isDisabledSku(CreatureData creature) => false;

    /// <summary>Whether the player's own filter lets it through.</summary>
    public bool IsWanted(CreatureData creature) => FilterName.Length == 0 || UIManager.Instance.CreatureFilter(FilterName)?.isValid(creature) != false;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        mOnMission.Clear();
        if (!World.Current.Assets.Load<ObjectTemplate>(ListCreatureCircularCard.Template).Exists(out var template)) yield break;
        var size = ((RectNode)template.Root.Node).SizeDelta;
        var ids = getIDs;
        if (inverse) ids.Reverse();
        CreatureData[] shown = [.. ids.Select(CreatureManager.Instance.get).OfType<CreatureData>().Where(creature => IsWanted(creature) && showID(creature))];
        box.setPrecalculatedSize(box.calculateSize(shown.Length, size));
        CreatureData? before = null;
        foreach (var creature in shown)
        {
            if (before is not null) Divide(box, before, creature);
            before = creature;
            var element = new SceneObject("Circular_" + creature.ID, box.Content, rect: true);
            ((RectNode)element.Node).SizeDelta = size;
            element.SetActive(false);
            var holder = element.Add<TCreatureFilterHolder>();
            holder.configure(this, creature);
            box.add(element);
            if (IsBlocked(creature, holder)) holder.State = EScrollListElementState.E_DISABLED;
            yield return null;
        }
        if (before is not null) End(box);
    }

    /// <summary>May put something between two neighbours.</summary>
    protected virtual void Divide(ScrollBox box, CreatureData before, CreatureData next) { }

    /// <summary>May put something behind the last one.</summary>
    protected virtual void End(ScrollBox box) { }

    /// <summary>Who has come back can be chosen again, unless he is or something else speaks against it.</summary>
    public override void update()
    {
        for (var i = mOnMission.Count - 1; i >= 0; i--)
        {
            if (mOnMission[i].Exists(out var holder) && ManagerQuests.getThis().isOnMission(holder.Id)) continue;
            mOnMission.RemoveAt(i);
            if (holder.Exists() && holder.State != EScrollListElementState.E_ACTIVE)
                holder.State = IsBlocked(holder.Creature, holder) ? EScrollListElementState.E_DISABLED : EScrollListElementState.E_NORMAL;
        }
    }

    /// <summary>True if the player's filter leaves any of the creatures that are listed.</summary>
    public override bool reorder(ScrollBox box)
    {
        box.readjustPositions(true);
        box.resetPosition(true);
        return ItemsOf(box).Any(item => item is not TCreatureFilterHolder holder || IsWanted(holder.Creature));
    }

    /// <summary>The player's own filter no longer lets it through: the others close up, and the screen looks whether anybody is left.</summary>
    internal void Leave(TCreatureFilterHolder holder)
    {
        if (Box.Exists()) Box.remove(holder.Owner, instant: false);
        CallbackWhenLoaded?.Invoke();
    }

    /// <summary>What the player owns he has met.</summary>
    public bool HasMet(CreatureData creature) => onlyObtained || CreatureManager.Instance.Codex.creatureInCollection(creature.Sku);

    internal bool IsBlocked(CreatureData creature, TCreatureFilterHolder holder)
    {
        if (!onlyObtained) return isDisabledSku(creature) || !HasMet(creature);
        if (blockOnMission && ManagerQuests.getThis().isOnMission(creature.ID))
        {
            if (!mOnMission.Contains(holder)) mOnMission.Add(holder);
            return true;
        }
        return isDisabledSku(creature) || IsHeldAtSea(creature)
            || BlockDefenders && PVPManager.IsPVPCreature(creature.ID) || BlockFavourites && creature.IsFavorite;
    }

    internal bool IsHeldAtSea(CreatureData creature) => BlockLandExpedition && LandExpeditionsManager.Instance.IsCreatureBlocked(creature.ID);

    /// <summary>A card that has gone out of view serves the next creature.</summary>
    internal SceneObject? TakeCard(CreatureData creature, Node place)
    {
        var pool = PoolFor(creature);
        while (pool.TryPop(out var card))
        {
            if (!card.Exists()) continue;
            card.Node.SetParent(place, keepWorld: false);
            card.SetActive(true);
            return card;
        }
        return CardFor(creature).Exists(out var template) ? template.Create(place) : null;
    }

    internal void GiveBack(CreatureData creature, SceneObject card)
    {
        card.SetActive(false);
        if (Box.Exists() && Box.Content.Exists()) card.Node.SetParent(Box.Node, keepWorld: false);
        PoolFor(creature).Push(card);
    }

    private Stack<SceneObject> PoolFor(CreatureData creature) =>
        mPooledObjects.TryGetValue(creature.CardType, out var pool) ? pool : mPooledObjects[creature.CardType] = new Stack<SceneObject>();
}

/// <summary>The place of one creature in a list. It has a card only while it is in view.</summary>
public sealed class TCreatureFilterHolder : IScrollBoxItem
{
    private UIScrollListFilterTypeCreature mParent = null!;
    private ListCreatureCircularCard? mGO;
    private bool mGlowEnabled, mNew, wasFavourite;
    private Colour mGlowColor = Colour.White;

    public CreatureData Creature { get; private set; } = null!;
    public override string Id => Creature.ID;

    /// <summary>Marks a creature that was chosen.</summary>
    public bool GlowEnabled
    {
        get => mGlowEnabled;
        set
        {
            mGlowEnabled = value;
            if (mGO.Exists()) mGO.GlowEnabled = value;
        }
    }

    /// <summary>Tints the mark; white leaves it as it is.</summary>
    public Colour GlowColor
    {
        get => mGlowColor;
        set
        {
            mGlowColor = value;
            if (mGO.Exists()) mGO.GlowColor = value;
        }
    }

    public override SceneObject? getObject() => mGO.Exists() ? mGO.Owner : null;

    public void configure(UIScrollListFilterTypeCreature parent, CreatureData creature) => (mParent, Creature, wasFavourite) = (parent, creature, creature.IsFavorite);

    public void highlightAsNew()
    {
        mNew = true;
        if (mGO.Exists()) mGO.highlightAsNew();
    }

    public void refreshPortrait() => RefreshData();
    public void refreshShirt() => RefreshData();

    public override void resetState()
    {
        base.resetState();
        GlowEnabled = false;
        if (mParent.IsBlocked(Creature, this)) State = EScrollListElementState.E_DISABLED;
    }

    public override void RefreshData()
    {
        if (!mGO.Exists()) return;
        var isPvp = PVPManager.IsPVPCreature(Id);
        mGO.setUp(Id, mParent.Mode, Creature, Creature.IsFavorite && !isPvp, isPvp,
            showShirt: mParent.ShowShirt && Creature.SkinSku.Length > 0, showLandExpeditionIcon: mParent.IsHeldAtSea(Creature));
        mParent.Complete(mGO, Creature);
        mGO.State = State;
        if (!mParent.HasMet(Creature)) mGO.IsUnmet = true;
        (mGO.GlowColor, mGO.GlowEnabled) = (mGlowColor, mGlowEnabled);
        if (mNew) mGO.highlightAsNew();
        // The player may have chosen another filter since the list was filled.
        var visible = mParent.IsWanted(Creature);
        UIUtils.setGOVisible(mGO.Owner, visible);
    }

    /// <summary>A look at somebody may have made him a favourite. While it lasts the player may change his mind.</summary>
    protected override void OnFrame()
    {
        if (!mGO.Exists() || wasFavourite == Creature.IsFavorite || PopupManager.Instance.exists("CharacterDetail")) return;
        wasFavourite = Creature.IsFavorite;
        if (State != EScrollListElementState.E_ACTIVE) resetState();
        if (mParent.IsWanted(Creature)) RefreshData();
        else mParent.Leave(this);
    }

    protected override void OnEnabled()
    {
        if (mParent.TakeCard(Creature, Node).Exists(out var taken)) mGO = taken.Get<ListCreatureCircularCard>();
        RefreshData();
    }

    protected override void OnDisabled()
    {
        if (mGO.Exists()) mParent.GiveBack(Creature, mGO.Owner);
        mGO = null;
    }

    protected override void __setActive() => Pass();
    protected override void __setNormal() => Pass();
    protected override void __setDisabled() => Pass();

    private void Pass()
    {
        if (mGO.Exists()) mGO.State = State;
    }
}
