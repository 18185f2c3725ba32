using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>All creatures of the player to choose from, at the foot of a screen that shows some of them.</summary>
public abstract class ScreenWithCreatureList : IScreen
{
    /// <summary>Under this name the list goes along from screen to screen.</summary>
    private const string ListName = "ObtainedAll";

    private static readonly string[] Sharing = ["CharacterManagement", "CharacterRunes", "CharacterCompare"];

    [Part("AnchorCreatureListFilter")] private SceneObject mGOAnchorFilter = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomCenter = null!;

    private readonly HashSet<string> unmarked = [];
    private bool opened, staysThere;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => mFilter.Shown ? mFilter.Hide : __back;
    public override Action? HomeCallback => __home;

    protected CreatureListFilter mFilter { get; private set; } = null!;
    protected UIScrollList? mScrollList { get; private set; }

    /// <summary>For whom the list is.</summary>
    protected abstract UIScrollListFilterTypeCreature.eScreenFilter ListKind { get; }

    /// <summary>The filter offers the relatives of who is shown.</summary>
    protected virtual bool FilterLeads => true;

    /// <summary>Here the player looks after his creatures, and from here he goes to the other screens. Its filter tells of new ones whom it hides.</summary>
    private bool IsFirst => ListKind == UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT;

    /// <summary>The creatures that the screen shows now.</summary>
    protected abstract IEnumerable<string> Chosen { get; }

    protected abstract void Tapped(string id);
    protected abstract void __back();

    public override void configure(string parameters)
    {
        mFilter = mGOAnchorFilter.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        mFilter.configure(reorder, "TeamManagement", showNotification: IsFirst,
            showDuplicates: FilterLeads, newCreatures: IsFirst ? CreatureManager.Instance.Obtained.NewCreatures : null);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
    }

    public override void update()
    {
        if (mScrollList is not { } list) return;
        foreach (var id in unmarked.Where(list.existsElement).ToArray())
        {
            if (!opened && !staysThere && !list.getElement(id).Exists()) BringIntoView(list, id);
            opened = true;
            list.Mark(id, true);
            unmarked.Remove(id);
        }
    }

    /// <summary>The player has seen it; the list marks it as soon as it is there.</summary>
    /// <param name="leadsFilter">The filter offers its relatives.</param>
    protected void Choose(CreatureData creature, bool leadsFilter = true)
    {
        unmarked.Add(creature.ID);
        CreatureManager.Instance.Obtained.creatureViewed(creature.ID);
        if (mScrollList?.getElement(creature.ID).Exists(out var card) == true && card.Get<ListCreatureCircularCard>().Exists(out var shown))
            shown.stopHightlight();
        if (leadsFilter) mFilter.__creatureChanged(creature);
    }

    protected void Leave(string id)
    {
        unmarked.Remove(id);
        mScrollList?.Mark(id, false);
    }

    /// <summary>What the cards show has changed, or their order.</summary>
    protected void RefillList()
    {
        unmarked.UnionWith(Chosen);
        mScrollList?.refillCurrent();
    }

    public override void shopClosed() => RefillList();

    protected void clearEmptyFilter() => mFilter.ForgetIfEmpty(mScrollList);

    protected virtual void __home()
    {
        clearEmptyFilter();
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    }

    protected virtual void reorder(ICreatureFilter filter)
    {
        mScrollList?.clean();
        var shown = IsFirst ? CreatureStats.eMode.E_CLASS_LEVEL : CreatureStats.eMode.E_ELEMENT_LEVEL;
        foreach (var name in Sharing)
            if (ScreenManager.Instance.get<ScreenWithCreatureList>(name).Exists(out var other) && other != this) other.HandOn();
        // Who has just been looked up in the row, to be compared or dressed, still stands there.
        staysThere = !IsFirst && UIManager.Instance.CreatureListManager.loadElements(ListName) is not null;
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomCenter, false, true, false, "Filter", "Box", ListName,
            UIScrollListFilterClass.idObtainedAll(true, false, shown, ListKind, null, mFilter.RestrictionLevelFilter));
        // It has been taken along. Whoever leaves while it fills again hands nothing on.
        UIManager.Instance.CreatureListManager.clear();
        // One that has come along shows there what it showed before.
        if (mScrollList.Filter is { mFilterType: UIScrollListFilterTypeCreature content } && content.Mode != shown)
        {
            content.Mode = shown;
            foreach (var element in mScrollList.Box!.Objects) element.Get<IScrollBoxItem>()!.RefreshData();
        }
        mScrollList.setCallbackTapElement(onTappedElement);
        mScrollList.setCallbackTapDisabledElement(onTappedDisabledElement);
        mScrollList.setCallbackLoaded(__loadedList);
        unmarked.Clear();
        unmarked.UnionWith(Chosen);
    }

    /// <summary>The next screen goes on with this list, where it stands.</summary>
    private void HandOn()
    {
        if (mScrollList is not { Loaded: true } list || !list.Box.Exists(out var box)) return;
        UIManager.Instance.CreatureListManager.storeElements(ListName, list.FilterObject, box.Content.Owner, box.Objects);
        list.clean();
        mScrollList = null;
    }

    private static void BringIntoView(UIScrollList list, string id)
    {
        list.CenterAt(id);
        UIManager.Instance.CreatureListManager.storePosition(ListName, list.Box!.Content.AnchoredPosition);
    }

    private void __loadedList()
    {
        var isEmpty = !mFilter.HasElements(mScrollList);
        mFilter.Empty = isEmpty;
        for (var i = 0; i < mScrollList!.Count; i++)
            if (mScrollList.getHolderAt(i)!.Get<TCreatureFilterHolder>().Exists(out var holder)) holder.highlightAsNew();
        if (opened || !isEmpty || mFilter.emptyFilter()) return;
        UIUtils.showFeedbackText("TID_FILTER_EMPTY");
        mFilter.clearPressed();
    }

    private void onTappedElement(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) Tapped(card.Sku);
    }

    private static void onTappedDisabledElement(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card) && Whereabouts.Tell(card.Sku) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
    }
}
