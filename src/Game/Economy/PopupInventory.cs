using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The player's bag. Its parameter is the place to which it leads back.</summary>
public sealed class PopupInventory : IPopup
{
    private static readonly (string TID, Func<UIScrollListFilterClass[]> Lists)[] Tabs =
    [
        ("TID_SHOP_TAB3_NAME", static () => [UIScrollListFilterClass.idAllResources()]),
        ("TID_STONE_PLURAL", static () => [UIScrollListFilterClass.idAllStones()]),
        ("TID_INVENTORY_MATERIALS", static () => [UIScrollListFilterClass.idAllMaterials()]),
        ("TID_ALL", static () => [UIScrollListFilterClass.idAllResources(), UIScrollListFilterClass.idAllStones(), UIScrollListFilterClass.idAllMaterials()]),
    ];

    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("Detail")] private SceneObject detail = null!;
    [Part("ItemLabel")] private ImageView mItemLabel = null!;
    [Part("AmountText")] private TextView mAmountText = null!;
    [Part("ItemName")] private TextView mItemName = null!;
    [Part("Use")] private TextView use = null!;
    [Part("EmptyState")] private TextView mEmptyState = null!;
    [Part("ButtonFindMore")] private PushButton mButtonFindMore = null!;

    private ManagerGameFlow.eGameState mGameState = E_CITY_BUILDING;
    private ButtonGroup mButtonGroup = null!;
    private UIScrollList? mScrollList;
    private ItemInventory? selected;
    private int shown = -1, comesBack;

    public override bool IsFullyLoaded => mScrollList is { Loaded: true };

    public override void configure(string parameters)
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parameters.Split(';')[0], out var from)) mGameState = from;
        mButtonGroup = new ButtonGroup(__selectedTab, mGOButtonGroup, "", autoClickFirst: false);
        mButtonGroup.forceClick(Tabs.Length - 1);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mGameState, close);

    public override void update()
    {
        if (comesBack != InventoryLists.ComesBack) shopClosed();
    }

    /// <summary>Something was bought or has come back meanwhile. What was chosen stays so.</summary>
    public override void shopClosed()
    {
        var chosen = selected.Exists() ? selected.Id : "";
        mScrollList!.refillCurrent();
        Show(chosen);
    }

    private void __selectedTab(int tab, bool forced)
    {
        if (tab == shown && !forced) return;
        shown = tab;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true,
            center: false, canPick: false, "", "Items", scrollBar: true, Tabs[tab].Lists());
        mScrollList.setCallbackTapElement(__select);
        Show("");
    }

    /// <param name="chosen">If it is there; otherwise the first.</param>
    private void Show(string chosen)
    {
        comesBack = InventoryLists.ComesBack;
        var isEmpty = mScrollList!.Count == 0;
        UIUtils.setText(mEmptyState, TranslationsManager.Instance.get("TID_INVENTORY_NO_RESOURCES", TranslationsManager.Instance.get(Tabs[shown].TID)));
        mEmptyState.Owner.SetActive(isEmpty);
        detail.SetActive(!isEmpty);
        selected = null;
        if (!isEmpty) __select(mScrollList.getElement(chosen).Exists(out var again) ? again : mScrollList.getAt(0)!);
    }

    private void __select(SceneObject element)
    {
        if (!element.Get<ItemInventory>().Exists(out var item)) return;
        if (selected.Exists()) selected.glow(false);
        selected = item;
        item.glow(true);
        ItemInventory.Show(item.Good, mItemLabel);
        UIUtils.setText(mItemName, item.ItemName);
        UIUtils.setText(use, item.Good.Description);
        UIUtils.setText(mAmountText, UIUtils.formatNumber(item.Amount, UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, 2));
        mButtonFindMore.Interactable = TCurrencyShortcut.getCurrencyChortcutsByType(DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>(), item.RewardType)?.Ways.Any() == true;
    }

    [Tap("ButtonFindMore")]
    private void __openFindMore()
    {
        if (selected.Exists()) ManagerGameFlow.getThis().changeState(E_INVENTORY_FIND_MORE, null, $"{selected.ItemName};{selected.RewardType}");
    }
}
