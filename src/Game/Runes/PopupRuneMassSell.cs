using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Runes.PopupRuneMassSell.eMode;

namespace Stonewake.Game.Runes;

/// <summary>
/// Sells many free runes of one set at once. Its parameters are where the player comes from and what that place has to remember, with "," between them.
/// </summary>
public sealed class PopupRuneMassSell : IPopup
{
    public enum eMode
    {
        E_MAP, E_MAP_SD, E_CHARACTER_RUNES, E_SCREEN_GATCHA, E_GUILDS_MAIN, E_MAGICAL_SHOP,
        E_GUILD_SHOP, E_INSTANT_TICKETS, E_TRIGGERED_OFFERS, E_SELL_CREATURE,
        E_AFK_REWARDS, E_VICTORY, E_VICTORY_SD, E_FAILURE_NAV,
    }

    /// <summary>Runes of a higher rarity are only sold after a question.</summary>
    private const int HighestUnasked = 3;

    [Part("RuneTypeSelection")] private SceneObject typeList = null!;
    [Part("RuneTypeSelected")] private SceneObject typeRunes = null!;
    [Part("SetIcon")] private ImageView categoryLogo = null!;
    [Part("SetName")] private TextView title = null!;
    [Part("Tabs")] private RuneShapeTabs tabs = null!;
    [Part("RuneInfo")] private RuneInfo info = null!;
    [Part("SelectedCheck")] private SceneObject mGOSelectedCheck = null!;
    [Part("TextInfoCentral")] private SceneObject mGOTextInfoCentral = null!;
    [Part("SelectedRunes")] private TextView selectedRunes = null!;
    [Part("AmountText")] private TextView amountText = null!;
    [Part("ButtonSell")] private PushButton sell = null!;
    [Part("ButtonClear")] private PushButton clear = null!;
    [Part("FreeRunes")] private TextView freeRunes = null!;

    private readonly List<string> mSelectedRunes = [];
    private UIScrollList? mFilterList, mList;
    private TRuneType? mRuneType;
    private string mShownShape = "";
    private eMode mMode = E_CHARACTER_RUNES;
    private string[] context = [];

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT];
    public override bool IsFullyLoaded => mList?.Loaded != false;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static RuneManager Runes => RuneManager.Instance;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (Enum.TryParse<eMode>(parts[0], out var mode) && Enum.IsDefined(mode)) (mMode, context) = (mode, parts[1..]);
        tabs.configure(__selected, (type, shape) => mSelectedRunes.Count(id => Runes.getRune(id)?.ShapeSku == shape));
        ShowSets();
    }

    public override void translate()
    {
        freeRunes.Text = LimitationsManager.Instance.textFree(0);
        mFilterList?.translate();
        if (mRuneType is { } type) title.Text = TranslationsManager.Instance.get(type.Name + "_MAYUS");
        __setRightPanel();
    }

    /// <summary>Chooses these runes, too.</summary>
    public void addToFilter(IEnumerable<string> ids)
    {
        mSelectedRunes.AddRange(ids.Where(Runes.Obtained.ContainsKey).Except(mSelectedRunes).ToArray());
        Refresh();
    }

    public override void forceClose() => new RuneSaleWays(context, () =>
    {
        // The question that has led here is answered.
        PopupManager.Instance.closeStartingWith("DialogRunesLimitation");
        close();
    }).Take(mMode);

    private void ShowSets()
    {
        mRuneType = null;
        mSelectedRunes.Clear();
        typeList.SetActive(true);
        typeRunes.SetActive(false);
        mFilterList?.clean();
        mFilterList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, typeList, true, true, false, "", "Box", UIScrollListFilterClass.idRuneSets());
        mFilterList.setCallbackTapElement(__clickedFilter);
        translate();
    }

    private void __clickedFilter(SceneObject row)
    {
        if (!row.Get<ScreenCharacterRunesListRuneFilterItem>().Exists(out var item)
            || item.RuneType is not { } type || Runes.countOfTypeNotEngraved(type.Sku) == 0) return;
        (mRuneType, mShownShape) = (type, "");
        typeList.SetActive(false);
        typeRunes.SetActive(true);
        categoryLogo.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-glyph-" + type.IconName);
        tabs.reset();
        Refresh();
    }

    /// <summary>Something was chosen or sold. A set that is sold out makes room for the others.</summary>
    private void Refresh()
    {
        if (mRuneType is not { } type || Runes.countOfTypeNotEngraved(type.Sku) == 0)
        {
            ShowSets();
            return;
        }
        Tell("");
        tabs.show(type.Sku);
        translate();
    }

    private void __selected(string shape)
    {
        if (shape == mShownShape)
        {
            mList!.refillCurrent();
            return;
        }
        mShownShape = shape;
        mList?.clean();
        mList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, typeRunes, true, false, false,
            "", "Runes", UIScrollListFilterClass.idRuneType(mRuneType!.Sku, shape, mSelectedRunes));
        mList.setCallbackTapElement(__clickedFiltered);
    }

    private void __clickedFiltered(SceneObject element)
    {
        if (!element.Get<ListRuneItem>().Exists(out var item)) return;
        if (!mSelectedRunes.Remove(item.RuneId)) mSelectedRunes.Add(item.RuneId);
        item.SelectedSell = mSelectedRunes.Contains(item.RuneId);
        for (var i = 0; i < mList!.Count; i++)
            if (mList.getHolderAt(i)!.Get<ListRuneItem>().Exists(out var other)) other.Selected = other == item;
        Tell(item.RuneId);
        tabs.mark();
        __setRightPanel();
    }

    private void Tell(string runeId)
    {
        info.setRuneSku(runeId);
        info.Visible = runeId.Length > 0;
        mGOSelectedCheck.SetActive(mSelectedRunes.Contains(runeId));
        mGOTextInfoCentral.SetActive(runeId.Length == 0);
    }

    private void __setRightPanel()
    {
        selectedRunes.Text = TranslationsManager.Instance.get("TID_SELL_RUNES_POPUP_TOTAL_RUNES", mSelectedRunes.Count.ToString(CultureInfo.InvariantCulture));
        amountText.Text = UIUtils.formatWhole(mSelectedRunes.Sum(Runes.getSCPriceForSellingRune));
        UIUtils.setUsable(sell, mSelectedRunes.Count > 0);
        UIUtils.setUsable(clear, mSelectedRunes.Count > 0);
    }

    [Tap("ButtonClear")]
    private void __clearPressed()
    {
        mSelectedRunes.Clear();
        Refresh();
    }

    [Tap("ButtonFastSelect")]
    private void __fastSelectPressed() => Flow.changeState(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL_SELECT, null, mRuneType!.Sku);

    [Tap("ButtonBack")]
    private void __selectedBackPressed()
    {
        if (mSelectedRunes.Count == 0) ShowSets();
        else Flow.openConfirmPopup(ShowSets, null, "TID_SELL_RUNES_BACK_CONFIRM_BODY", "TID_SELL_RUNES_BACK_CONFIRM_TITLE");
    }

    [Tap("ButtonSell")]
    private void __sellPressed()
    {
        string[] ids = [.. mSelectedRunes.Where(static id => Runes.Obtained.ContainsKey(id) && !Runes.isRuneEngraved(id))];
        if (ids.Length == 0) return;
        if (!ids.Any(static id => Runes.getRarity(Runes.getRune(id)!.RaritySku)?.SortingOrder > HighestUnasked)) Flow.addActionRuneSell(ids, __sellDone);
        else if (PopupManager.Instance.enqueue("DialogConfirmRuneSell", "DialogConfirmRuneSell",
            $"{E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL};{string.Join(';', ids)}", UIManager.eUILayer.E_NORMAL_UI).Exists(out var question))
            question.Get<PopupDialogConfirmRuneSell>()!.setCallbackWhenDone(__sellDone);
    }

    private void __sellDone()
    {
        mSelectedRunes.Clear();
        Refresh();
    }
}
