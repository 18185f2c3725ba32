using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>The drawer: first the sets, then the runes of one set, by shape.</summary>
public sealed class ScreenCharacterRunesLeftPanel : Component
{
    [Part("ListFilter")] private SceneObject mGOListTypesPanel = null!;
    [Part("ListRunes")] private SceneObject mGOListRunesPanel = null!;
    [Part("ListName")] private TextView mGOListRunesPanelTitle = null!;
    [Part("SetBonus")] private SceneObject setBonus = null!;
    [Part("ButtonInfo")] private SceneObject mGOButtonInfo = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;
    [Part("Tabs")] private RuneShapeTabs tabs = null!;

    private UIScrollList? mFilterList, mRunesList;
    private Action<string>? mCallbackWhenRuneSelected;
    private Action? goneBack;
    private TRuneType? mRuneTypeSelected;
    private string mLastRuneSkuSelected = "", mShownShape = "";
    private bool isSetShown;

    public bool Filtered => mRuneTypeSelected is not null;

    public void configure(Action<string> callbackWhenRuneSelected, Action goneBack)
    {
        (mCallbackWhenRuneSelected, this.goneBack) = (callbackWhenRuneSelected, goneBack);
        tabs.configure(__selected, (type, shape) => shape == tabs.Shape ? 0 : RuneManager.Instance.countNewRunes(type, shape));
        reload();
    }

    /// <summary>A set of which nothing is left in the drawer makes room for the others.</summary>
    public void reload()
    {
        if (mRuneTypeSelected is { } type && RuneManager.Instance.countOfTypeNotEngraved(type.Sku) == 0) mRuneTypeSelected = null;
        mGOListTypesPanel.SetActive(!Filtered);
        mGOListRunesPanel.SetActive(Filtered);
        if (Filtered) tabs.show(mRuneTypeSelected!.Sku);
        else if (mFilterList is not null)
            foreach (var set in mGOListTypesPanel.GetAllBelow<ScreenCharacterRunesListRuneFilterItem>()) set.configure(set.RuneType!, checkAvailable: true);
        else
        {
            mFilterList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, mGOListTypesPanel,
                false, false, false, "", "Filter", UIScrollListFilterClass.idRuneSets());
            mFilterList.setCallbackTapElement(__clickedFilter);
        }
    }

    public void translate()
    {
        mFilterList?.translate();
        if (mRuneTypeSelected is not { } type) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOListRunesPanelTitle, texts.get(type.Name));
        RuneStat.Fill(setBonus, type.ComboBonus, type.ComboBonusValue);
        TooltipManager.Instance.remove(mGOButtonInfo);
        TooltipManager.Instance.add(mGOButtonInfo, mGOTooltipAnchor, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.GLYPH_BONUS, default(Vector3),
            texts.get("TID_SET_BONUS"), texts.get(type.Name + "_DESC"), "-1", texts.get("TID_DARK_GLYPH_BONUS"), texts.get(type.Name + "_EXTRA_BONUS_DESC"));
    }

    public void unselectAll() => Select("");

    public SceneObject? getFirstListItem(bool filter) => Owner.GetAllBelow<IScrollBoxItem>(inactive: false)
        .Where(item => filter ? item is ScreenCharacterRunesListRuneFilterItem && RuneManager.Instance.countOfTypeNotEngraved(item.Id) > 0 : item is ListRuneItem)
        .Select(static item => item.Owner)
        .FirstOrDefault();

    public SceneObject? getEngravableRune(CreatureData creature) => Owner.GetAllBelow<ListRuneItem>(inactive: false)
        .Where(item => RuneManager.Instance.getRune(item.RuneId) is { } rune && HasPlace(creature, rune.ShapeSku))
        .Select(static item => item.Owner)
        .FirstOrDefault();

    public SceneObject? getEngravableRuneType(CreatureData creature)
    {
        var set = Owner.GetAllBelow<ScreenCharacterRunesListRuneFilterItem>()
            .Find(set => RuneManager.Instance.getObtainedByTypeAndShape(set.Id).Exists(rune => HasPlace(creature, rune.ShapeSku)));
        if (!set.Exists()) return null;
        // It may lie further down. Once it was shown the player can look around.
        if (!set.Owner.ActiveInTree && !isSetShown && (mFilterList?.Box).Exists(out var box)) box.showElement(set.Owner);
        isSetShown = true;
        return set.Owner.ActiveInTree ? set.Owner : null;
    }

    /// <summary>Turns to a shape that the creature has room for.</summary>
    public void changeToEngravableTab(CreatureData creature)
    {
        if (Filtered) tabs.showFirst(shape => HasPlace(creature, shape));
    }

    private static bool HasPlace(CreatureData creature, string shape) => creature.countRunesByShape(shape) < ScreenCharacterRunes.PlacesOfShape;

    private void __clickedFilter(SceneObject row)
    {
        if (!row.Get<ScreenCharacterRunesListRuneFilterItem>().Exists(out var item)
            || item.RuneType is not { } type || RuneManager.Instance.countOfTypeNotEngraved(type.Sku) == 0) return;
        (mRuneTypeSelected, mShownShape) = (type, "");
        tabs.reset();
        reload();
        translate();
    }

    private void __selected(string shape)
    {
        if (shape == mShownShape)
        {
            mRunesList!.refillCurrent();
            return;
        }
        mShownShape = shape;
        mRunesList?.clean();
        mRunesList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, mGOListRunesPanel, true, false,
            false, "", "Runes", UIScrollListFilterClass.idRuneType(mRuneTypeSelected!.Sku, shape));
        mRunesList.setCallbackTapElement(__clickedFiltered);
        var type = mRuneTypeSelected.Sku;
        mRunesList.setCallbackLoaded(() =>
        {
            Select(mLastRuneSkuSelected);
            // New glyphs lose their mark once they have been seen.
            RuneManager.Instance.runesViewed(RuneManager.Instance.getObtainedByTypeAndShape(type, shape).Select(static rune => rune.ID));
        });
    }

    private void __clickedFiltered(SceneObject element)
    {
        if (!element.Get<ListRuneItem>().Exists(out var item)) return;
        Select(item.RuneId);
        mCallbackWhenRuneSelected?.Invoke(item.RuneId);
    }

    private void Select(string runeId)
    {
        mLastRuneSkuSelected = runeId;
        for (var i = 0; i < (mRunesList?.Count ?? 0); i++)
            if (mRunesList!.getHolderAt(i)!.Get<ListRuneItem>().Exists(out var item)) item.Selected = item.RuneId == runeId;
    }

    [Tap("ButtonBack")]
    private void __backPressed()
    {
        goneBack?.Invoke();
        if (mRuneTypeSelected is { } type) RuneManager.Instance.runesViewed(RuneManager.Instance.getObtainedByTypeAndShape(type.Sku).Select(static rune => rune.ID));
        mRuneTypeSelected = null;
        reload();
    }
}

/// <summary>A tab for each shape of rune, with how many of a set lie in the drawer.</summary>
public sealed class RuneShapeTabs : Component
{
    private static readonly string[] Shapes = ["rune_shape_0001", "rune_shape_0003", "rune_shape_0002"];

    [Part("TabHex")] private CheckToggle hex = null!;
    [Part("TabSquare")] private CheckToggle square = null!;
    [Part("TabLeaf")] private CheckToggle leaf = null!;

    private Action<string> chosen = null!;
    private Func<string, string, int> marked = null!;
    private string typeSku = "";
    private int selected;

    public string Shape => Shapes[selected];
    private CheckToggle[] Tabs => [hex, square, leaf];

    /// <param name="chosen">Gets the shape whose runes are to be shown.</param>
    /// <param name="marked">The number on the badge, for a set and a shape.</param>
    public void configure(Action<string> chosen, Func<string, string, int> marked)
    {
        (this.chosen, this.marked) = (chosen, marked);
        for (var i = 0; i < Tabs.Length; i++)
        {
            var tab = i;
            Tabs[i].Changed += _ =>
            {
                if (tab != selected && Count(tab) > 0) Select(tab);
                else Tabs[tab].SetSilently(tab == selected);
            };
        }
    }

    public void reset() => selected = 0;

    /// <summary>Stays at its shape as long as there are runes of it.</summary>
    public void show(string typeSku)
    {
        this.typeSku = typeSku;
        Select(Count(selected) > 0 ? selected : Math.Max(0, Array.FindIndex([0, 1, 2], tab => Count(tab) > 0)));
    }

    /// <summary>Turns to the first shape that is wanted and that there are runes of.</summary>
    public void showFirst(Predicate<string> isWanted)
    {
        var tab = Array.FindIndex([0, 1, 2], tab => Count(tab) > 0 && isWanted(Shapes[tab]));
        if (tab >= 0) Select(tab);
    }

    public void mark()
    {
        for (var i = 0; i < Tabs.Length; i++)
            if (Tabs[i].Owner.GetBelow<NotificationGlobe>().Exists(out var badge)) badge.Show(marked(typeSku, Shapes[i]));
    }

    private int Count(int tab) => RuneManager.Instance.getObtainedByTypeAndShape(typeSku, Shapes[tab]).Count;

    private void Select(int tab)
    {
        if (Count(tab) > 0) selected = tab;
        for (var i = 0; i < Tabs.Length; i++)
        {
            Tabs[i].SetSilently(i == selected);
            UIUtils.setText(Tabs[i].Owner.FindBelow("AmountObtained"), Count(i).ToString(CultureInfo.InvariantCulture));
            UIUtils.setAlpha(Tabs[i].Owner, Count(i) > 0 ? 1 : 0.5f);
        }
        mark();
        chosen(Shape);
    }
}
