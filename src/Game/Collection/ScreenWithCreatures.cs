using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>One of the player's creatures on its stand, and below it all of them to choose from.</summary>
public abstract class ScreenWithCreatures : IScreen
{
    [Part("CreatureHolderAnchor")] private SceneObject mGOCreatureHolderAnchor = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject mGOAnchorFilter = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomCenter = null!;

    private string unmarked = "";
    private bool mFirstAdded, opened;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mCreatureHolder.IsFullyLoaded;
    public override Action? BackCallback => mFilter.Shown ? mFilter.Hide : __back;
    public override Action? HomeCallback => __home;

    protected CreatureHolder mCreatureHolder { get; private set; } = null!;
    protected CreatureListFilter mFilter { get; private set; } = null!;
    protected UIScrollList? mScrollList { get; private set; }

    /// <summary>For whom the list is.</summary>
    protected abstract UIScrollListFilterTypeCreature.eScreenFilter ListKind { get; }

    /// <summary>The places for runes stand around the creature.</summary>
    protected abstract bool ShowsRunes { get; }

    /// <summary>Tells of the creature that has just come.</summary>
    protected abstract void ShowCreature(CreatureData creature);

    protected abstract void __back();

    /// <param name="parameters">The id of a creature of the player. Else the first of the list is shown.</param>
    public override void configure(string parameters)
    {
        mCreatureHolder = mGOCreatureHolderAnchor.Node.Make<CreatureHolder>(CreatureHolder.Template);
        mCreatureHolder.setParentAndProcess(mGOCreatureHolderAnchor.Node);
        mFilter = mGOAnchorFilter.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        mFilter.configure(reorder, "TeamManagement", showNotification: true, showDuplicates: true, newCreatures: CreatureManager.Instance.Obtained.NewCreatures);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        if (CreatureManager.Instance.isObtained(parameters)) __addCreature(parameters);
    }

    public override void update()
    {
        if (mScrollList is not { } list) return;
        if (!mFirstAdded && list.FirstHolder.Exists(out var first) && first.Get<TCreatureFilterHolder>().Exists(out var holder)) __addCreature(holder.Id);
        if (unmarked.Length == 0 || !list.existsElement(unmarked)) return;
        if (!opened) list.CenterAt(unmarked);
        (opened, mFirstAdded) = (true, true);
        Mark(unmarked, true);
        unmarked = "";
    }

    protected void __addCreature(string id)
    {
        if (CreatureManager.Instance.get(id) is not { } creature) return;
        Mark(mCreatureHolder.ID, false);
        mCreatureHolder.unSetUp(false);
        mCreatureHolder.setUp(CreatureHolder.eMode.E_CHARACTER_MANAGEMENT_SCREEN, id, null, ShowsRunes, "CharacterManagement");
        (unmarked, mFirstAdded) = (id, true);
        CreatureManager.Instance.Obtained.creatureViewed(id);
        if (mScrollList?.getElement(id).Exists(out var card) == true && card.Get<ListCreatureCircularCard>().Exists(out var shown)) shown.stopHightlight();
        mFilter.__creatureChanged(creature);
        ShowCreature(creature);
    }

    /// <summary>What the cards show has changed, or their order.</summary>
    protected void RefillList()
    {
        unmarked = mCreatureHolder.ID;
        mScrollList?.refillCurrent();
    }

    /// <summary>A filter that shows nobody would only puzzle the next time.</summary>
    protected void clearEmptyFilter()
    {
        if (!mFilter.HasElements(mScrollList)) mFilter.clearFilter();
    }

    protected virtual void __home()
    {
        clearEmptyFilter();
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    }

    private void reorder(ICreatureFilter filter)
    {
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomCenter, false, true, false,
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, ListKind, null, mFilter.RestrictionLevelFilter));
        mScrollList.setCallbackTapElement(onTappedElement);
        mScrollList.setCallbackLoaded(__loadedList);
        (mFirstAdded, unmarked) = (false, "");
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
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) __addCreature(card.Sku);
    }

    private void Mark(string id, bool chosen)
    {
        if (id.Length == 0 || mScrollList is not { } list || !list.getHolderElement(id).Exists(out var element) || !element.Get<TCreatureFilterHolder>().Exists(out var holder)) return;
        holder.State = chosen ? EScrollListElementState.E_ACTIVE : EScrollListElementState.E_NORMAL;
        holder.GlowEnabled = chosen;
    }
}
