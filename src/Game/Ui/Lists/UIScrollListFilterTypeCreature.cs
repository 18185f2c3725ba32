/*
 * Fills a scroll box with one light holder for each creature that passes the filters, and lends a
 * real card only to holders that are enabled. Fill works step by step and sets up each holder
 * while it is still inactive. An enabled holder takes a card through TakeCard and gives it back
 * through GiveBack when disabled, so all holders of a list share its pool. Glow, newness and state
 * are kept in the holder, because its card may serve another creature the next moment.
 */
using Stonewake.Game.City;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Decides which creatures may be seen or used somewhere.</summary>
public interface ICreatureFilter
{
    bool isValid(CreatureData? creature);
}

/// <summary>A list of creatures: the player's own, or all kinds that there are.</summary>
public abstract class UIScrollListFilterTypeCreature(bool blockOnMission, bool inverse, bool onlyObtained, CreatureStats.eMode mode,
    UIScrollListFilterTypeCreature.eScreenFilter screen, List<string>? excluded, ICreatureFilter? levelFilter) : IUIScrollListFilterType
{
    /// <summary>
    /// The number of each value is its index into FilterNames, so a value added, removed or moved
    /// here needs the same change there. TEAM_SELECTION is 6, for example, and finds "pve". The
    /// first three screens share one name and with it one filter.
    /// </summary>
    public enum eScreenFilter
    {
        CHARACTER_MANAGEMENT, CHARACTER_COMPARE, RUNES, GOD_ALTAR_SKILL_UP, GOD_ALTAR_RANK_UP, GOD_ALTAR_HEROIC, TEAM_SELECTION, TEAM_SELECTION_GUILDS,
        TEAM_SELECTION_PVP, SET_DEFENSE, COLLECTION, SELL_CREATURES, SKIN_MANAGEMENT_OBTAINED, SKIN_MANAGEMENT_ALL, GOD_ALTAR_RANK_UP_INFINITE, LAND_EXPEDITION,
    }

    /// <summary>The name under which the player's own filter is kept, for each screen.</summary>
    private static readonly string[] FilterNames =
    [
        "TeamManagement", "TeamManagement", "TeamManagement", "SkillUp", "RankUp", "Heroic", "pve", "guilds", "pvp", "SetDefense", "Collection", "SellCreatures", "", "", "RankUpInfinite", "LandExpedition",
    ];

    /// <summary>
    /// Hidden cards that no holder uses. Some may have been destroyed while waiting, so they are
    /// taken only through TakeCard.
    /// </summary>
    private readonly Stack<SceneObject> pool = new();

    public string FilterName => FilterNames[(int)screen];
    public CreatureStats.eMode Mode => mode;

    /// <summary>What is given away here must be neither a favourite nor a fighter of the arena.</summary>
    private bool GivesAway => screen is eScreenFilter.GOD_ALTAR_SKILL_UP or eScreenFilter.GOD_ALTAR_RANK_UP or eScreenFilter.GOD_ALTAR_HEROIC or eScreenFilter.SELL_CREATURES or eScreenFilter.GOD_ALTAR_RANK_UP_INFINITE;

    public bool ShowShirt => screen == eScreenFilter.SKIN_MANAGEMENT_OBTAINED && onlyObtained;

    protected virtual List<string> getIDs => onlyObtained ? CreatureManager.Instance.SorteredObtainedSkus : CreatureManager.Instance.SorteredBasicSkus;
    protected List<string> WorstFirst => onlyObtained ? CreatureManager.Instance.SorteredObtainedSkusBlockedLast : CreatureManager.Instance.SorteredBasicSkus;

    /// <summary>
    /// Without a level filter or a list of exclusions the creature passes, since null differs from
    /// both false and true. Exclusion goes by ID, not by Sku.
    /// </summary>
    protected virtual bool showID(CreatureData creature) =>
        (screen is not (eScreenFilter.TEAM_SELECTION_PVP or eScreenFilter.SET_DEFENSE) || creature.UseInPVP) && (screen != eScreenFilter.COLLECTION || creature.UseInMenagerie)
        && levelFilter?.isValid(creature) != false && excluded?.Contains(creature.ID) != true;

    protected virtual bool isDisabledSku(CreatureData creature) => false;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (!World.Current.Assets.Load<ObjectTemplate>(ListCreatureCircularCard.Template).Exists(out var template)) yield break;
        var size = ((RectNode)template.Root.Node).SizeDelta;
        var wanted = FilterName.Length > 0 ? UIManager.Instance.CreatureFilter(FilterName) : null;
        var ids = getIDs;
        if (inverse) ids.Reverse();
        foreach (var id in ids)
        {
            if (CreatureManager.Instance.get(id) is not { } creature || !showID(creature) || wanted?.isValid(creature) == false) continue;
            var element = new SceneObject("Circular_" + id, box.Content, rect: true);
            ((RectNode)element.Node).SizeDelta = size;
            // Must come before the holder is added: a holder enabled before configure would ask a
            // list that is still null for its card.
            element.SetActive(false);
            var holder = element.Add<TCreatureFilterHolder>();
            holder.configure(this, creature);
            box.add(element);
            if (IsBlocked(creature)) holder.State = EScrollListElementState.E_DISABLED;
            // Pauses after each creature added, which spreads the making of a long list; creatures
            // that were skipped cost no pause.
            yield return null;
        }
    }

    private bool IsBlocked(CreatureData creature)
    {
        if (isDisabledSku(creature)) return true;
        // In a list of all kinds only the codex decides from here on; missions, favourites and the
        // arena do not count.
        if (!onlyObtained) return !CreatureManager.Instance.Codex.creatureInCollection(creature.Sku);
        // Read as two separate reasons, since && binds tighter than ||: being on a mission, where
        // the list asks for that, or being a favourite or PVP creature on a screen that gives
        // creatures away.
        return blockOnMission && ManagerQuests.getThis().isOnMission(creature.ID) || GivesAway && (creature.IsFavorite || PVPManager.IsPVPCreature(creature.ID));
    }

    /// <summary>A card that has gone out of view serves the next creature.</summary>
    internal SceneObject? TakeCard(Node place)
    {
        while (pool.TryPop(out var card))
        {
            // A card can be destroyed while it lies in the pool; it is dropped and the next one
            // tried.
            if (!card.Exists()) continue;
            card.Node.SetParent(place, keepWorld: false);
            card.SetActive(true);
            return card;
        }
        return World.Current.Assets.Load<ObjectTemplate>(ListCreatureCircularCard.Template).Exists(out var template) ? template.Create(place) : null;
    }

    internal void GiveBack(SceneObject card)
    {
        card.SetActive(false);
        // Moves the card out of the holder, so that it no longer depends on it. When the box is
        // already gone the card stays where it is.
        if (Box.Exists() && Box.Content.Exists()) card.Node.SetParent(Box.Node, keepWorld: false);
        pool.Push(card);
    }
}

/// <summary>The place of one creature in a list. It has a card only while it is in view.</summary>
public sealed class TCreatureFilterHolder : IScrollBoxItem
{
    private UIScrollListFilterTypeCreature list = null!;
    private ListCreatureCircularCard? card;
    private bool glows, isNew;

    public CreatureData Creature { get; private set; } = null!;
    public override string Id => Creature.ID;

    /// <summary>Marks a creature that was chosen.</summary>
    public bool GlowEnabled
    {
        get => glows;
        set
        {
            glows = value;
            if (card.Exists()) card.GlowEnabled = value;
        }
    }

    public override SceneObject? getObject() => card.Exists() ? card.Owner : null;

    public void configure(UIScrollListFilterTypeCreature parent, CreatureData creature) => (list, Creature) = (parent, creature);

    public void highlightAsNew()
    {
        // Remembered even without a card, and left alone by resetState, so that each card taken
        // later is marked as well.
        isNew = true;
        if (card.Exists()) card.highlightAsNew();
    }

    public override void resetState()
    {
        base.resetState();
        GlowEnabled = false;
    }

    public override void RefreshData()
    {
        if (!card.Exists()) return;
        var isPvp = PVPManager.IsPVPCreature(Id);
        // The PVP mark takes the place of the favourite mark, so a creature that is both shows
        // only the first.
        card.setUp(Id, list.Mode, Creature, Creature.IsFavorite && !isPvp, isPvp, showShirt: list.ShowShirt && Creature.SkinSku.Length > 0);
        card.State = State;
        card.GlowEnabled = glows;
        if (isNew) card.highlightAsNew();
    }

    protected override void OnEnabled()
    {
        // A card from the pool still shows its last creature, so RefreshData has to follow. If no
        // card could be made, it returns at once.
        if (list.TakeCard(Node).Exists(out var taken)) card = taken.Get<ListCreatureCircularCard>();
        RefreshData();
    }

    protected override void OnDisabled()
    {
        if (card.Exists()) list.GiveBack(card.Owner);
        // Forgotten at once, because the next holder may take this card and a late change from
        // here would show on the wrong creature.
        card = null;
    }

    protected override void __setActive() => Pass();
    protected override void __setNormal() => Pass();
    protected override void __setDisabled() => Pass();

    private void Pass()
    {
        if (card.Exists()) card.State = State;
    }
}
