using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>The book of all creatures.</summary>
public sealed class ScreenCharacterCollection : IScreen
{
    private const string FilterName = "Collection", Management = "CharacterManagement";

    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject filterAnchor = null!;
    [Part("removeFilters")] private SceneObject mGORemoveFilters = null!;
    [Part("ListTotal")] private SceneObject mGOListTotal = null!;
    [Part("Number")] private TextView number = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;

    private UIScrollList? mScrollList;
    private ButtonGroup mButtonGroup = null!;
    private CreatureListFilter mFilter = null!;
    private string shownElement = "";
    private float shownFrom = -1;
    private bool mListLoadedOnce, isOld;

    public override string GetName() => "CharacterCollection";
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mListLoadedOnce;
    public override Action? BackCallback => mFilter.Shown ? mFilter.Hide : __back;
    public override Action? HomeCallback => __back;

    public override void configure(string parameters)
    {
        __setTitleTID("TID_HEROES_SCREEN_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        mGOListTotal.SetActive(false);
        mButtonGroup = new ButtonGroup(__setTab, mGOButtonGroup, "", autoClickFirst: false, ButtonGroup.OnlyElements);
        // Until everybody is there, no element could be found.
        mGOButtonGroup.SetActive(false);
        mFilter = filterAnchor.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilterCollection");
        mFilter.configure(reorder, FilterName, __filterClicked, showNotification: true,
            showDuplicates: true, newCreatures: CreatureManager.Instance.Obtained.NewCreatures);
        mFilter.SetVisibility(showRank: false, showElement: true, showFavorite: false);
    }

    public override void translate() => mScrollList?.translate();

    /// <summary>Somebody may have been bought on a page of the book. The list fills when it is seen again, and stays where it was.</summary>
    public override void shopClosed() => isOld = true;

    /// <summary>The tab of the element that is seen first is the chosen one.</summary>
    public override void update()
    {
        if (isOld) mScrollList?.refillCurrent();
        isOld = false;
        if (mScrollList is not { Loaded: true } list || !list.Box.Exists(out var box) || box.ScrollPosition == shownFrom) return;
        var first = box.Objects.Where(static thing => thing.ActiveSelf)
            .Select(static thing => thing.Get<TCreatureFilterHolder>())
            .FirstOrDefault(static holder => holder != null);
        if (first == null) return;
        shownFrom = box.ScrollPosition;
        if (first.Creature.Element == shownElement) return;
        shownElement = first.Creature.Element;
        mButtonGroup.setActive(mButtonGroup.Buttons.FindIndex(button => ElementOf(button) == shownElement));
    }

    private void reorder(ICreatureFilter filter)
    {
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, false, false, UIScrollListFilterClass.idCollection());
        mScrollList.setCallbackTapElement(__select);
        mScrollList.setCallbackTapDisabledElement(__select);
        mScrollList.setCallbackLoaded(__listLoaded);
    }

    private void __listLoaded()
    {
        CreatureData[] shown = [.. mScrollList!.Box!.Objects.Select(static thing => thing.Get<TCreatureFilterHolder>())
            .Where(static holder => holder != null)
            .Select(static holder => holder!.Creature)];
        var met = shown.Count(static creature => CreatureManager.Instance.Codex.creatureInCollection(creature.Sku));
        UIUtils.setText(number, string.Create(CultureInfo.InvariantCulture, $"<color=gold>{met}</color> / {shown.Length}"));
        mGOListTotal.SetActive(true);
        mGOEmptyState.SetActive(shown.Length == 0);
        var isFiltered = !mFilter.emptyFilter();
        mGOButtonGroup.SetActive(!isFiltered);
        mGORemoveFilters.SetActive(isFiltered);
        (mListLoadedOnce, shownFrom, shownElement) = (true, -1, "");
    }

    private void __setTab(int tab, bool forced)
    {
        var element = ElementOf(mButtonGroup.Buttons[tab]);
        if (mScrollList is not { } list || !list.Box.Exists(out var box)) return;
        if (box.hasDivider(element)) box.goToDivider(element);
        else box.ScrollPosition = 0;
        // At the end of the list several elements are seen; the one that was asked for stays marked.
        (shownFrom, shownElement) = (box.ScrollPosition, element);
    }

    private void __filterClicked()
    {
        if (mScrollList is not null) mFilter.filterPressed();
        else UIUtils.showFeedbackText("TID_LIST_NOT_LOADED");
    }

    [Tap("removeFilters")] private void __removeFilters() => mFilter.clearPressed();

    private void __select(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) ManagerGameFlow.getThis().changeState(E_CREATURE_VIEWER, null, card.Sku);
    }

    private void __back() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
    {
        CreatureListFilter.clearFilterByName(FilterName);
        if (ScreenManager.Instance.exists(Management)) CreatureManager.Instance.Obtained.creaturesViewed();
        Steps.Close(Management);
        close();
    });

    private static string ElementOf(SceneObject button) => button.Name["Button".Length..].ToLowerInvariant();
}

/// <summary>Stands before the creatures of an element.</summary>
public sealed class CollectionScrollBoxDivider : ScrollBoxDivider
{
    [Part("Line")] private ImageView line = null!;
    [Part("Disc")] private ImageView disc = null!;
    [Part("Icon")] private ImageView icon = null!;

    public void Paint()
    {
        // The list decides on the alpha of the whole divider.
        foreach (var part in new[] { line, disc, icon }) part.Owner.SetActive(Data.Length > 0);
        if (Data.Length == 0) return;
        (line.Sprite, disc.Sprite, icon.Sprite) = (Load("UI/Art/Frames/Pip@" + Data),
            Load("UI/Art/Frames/Round@" + Data), Load("UI/Assets/Icons/icon-" + Data));
    }

    /// <summary>The window may get another shape.</summary>
    protected override void OnFrame()
    {
        if (Owner.GetAbove<ScrollBox>().Exists(out var box) && box.OriginalArea.Y != RectNode.Rect.Size.Y) configure(Data, box);
    }

    private static Sprite? Load(string path) => World.Current.Assets.Load<Sprite>(path);
}
