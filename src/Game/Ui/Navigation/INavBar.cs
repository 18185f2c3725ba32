using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Navigation;

/// <summary>The title of a screen or popup, the way back, and the currencies that matter there.</summary>
public abstract class INavBar : Component
{
    public enum eItem
    {
        E_SHOP, E_CURRENCY_SOFT, E_CURRENCY_HARD, E_CURRENCY_BUDDY_POINTS, E_CURRENCY_ENERGY, E_CURRENCY_TICKETS, E_CURRENCY_PVP_ENERGY,
        E_CURRENCY_GUILD_COINS, E_CURRENCY_REPUTATION_POINTS, E_CURRENCY_CRIMSON_STONE, E_CURRENCY_ESSENCE, E_CURRENCY_SKIN_CELL, E_CURRENCY_MAP_DETAIL,
        E_CURRENCY_AMBER, E_HOME, E_BACK_BUTTON, E_CLOSE_BUTTON,
    }

    private readonly List<(eItem Kind, SceneObject Item)> mItems = [];
    private string mTitleTID = "";

    [Part("Title")] private TextView? title = null;
    [Part("RightItems")] private SceneObject? right = null;
    [Part("LeftItems")] private SceneObject? left = null;
    [Part("LayoutItems")] private SceneObject? layout = null;
    private bool isCovered;

    /// <summary>A screen's bar leads back, a popup's bar closes it.</summary>
    public abstract bool IsScreen { get; }

    public bool HasTitle => title.Exists();

    /// <summary>In units from the left edge; null without a title.</summary>
    public float? EndOfTitle => !title.Exists() ? null
        : Get<AvatarNameField>().Exists(out var name) ? (name.Last.WorldRect.X + name.Last.WorldRect.Width) / name.Last.WorldScale.X
        : title.RectNode.WorldRect.X / title.Node.WorldScale.X + Math.Min(title.PreferredWidth, title.RectNode.Rect.Width);

    /// <summary>The player has given himself another name, and the server has not answered yet.</summary>
    public bool ChangingName => Get<AvatarNameField>().Exists(out var name) && name.IsWaiting;

    /// <summary>From the right edge inwards. Counters that cannot be touched only show what the player has.</summary>
    public void setRightNavigationItems(IEnumerable<eItem> items, bool touchable) => Add(items, right, touchable, inwards: true);
    public void setLeftNavigationItems(IEnumerable<eItem> items) => Add(items, left, touchable: true);
    /// <summary>They stand as they are given.</summary>
    public void setLayoutItems(IEnumerable<eItem> items, bool touchable)
    {
        if (layout == null) return;
        foreach (var kind in items)
            if (TemplateOf(kind, touchable: true) is { Length: > 0 } path) mItems.Add((kind, layout.Node.Make(path)));
    }

    public void clearRightNavigationItems() => mItems.RemoveAll(entry =>
    {
        if (entry.Item.Exists() && !UIUtils.is1stChildOf2nd(entry.Item, right)) return false;
        if (entry.Item.Exists()) entry.Item.DestroyNow();
        return true;
    });

    public void setTitleTID(string tid)
    {
        mTitleTID = tid;
        translate();
    }

    public void translate()
    {
        if (mTitleTID.Length > 0) UIUtils.setText(title, TranslationsManager.Instance.get(mTitleTID));
    }

    public void setBackButtonMode(IBackButton.eType type)
    {
        if (BackButton().Exists(out var button)) button.setMode(type);
    }

    public void back()
    {
        if (BackButton().Exists(out var button)) button.back();
    }

    /// <summary>Where an item stands in the world.</summary>
    public Vector3 getAnchorPoint(eItem item) => Find(item).Exists(out var found) ? found.Node.Position : default;

    public void hightlightSoftCurrency(float time, float delay, float timeBetweenFades) => Highlight(eItem.E_CURRENCY_SOFT, time, delay, timeBetweenFades);
    public void hightlightHardCurrency(float time, float delay, float timeBetweenFades) => Highlight(eItem.E_CURRENCY_HARD, time, delay, timeBetweenFades);

    /// <summary>A popup with a bar of its own hides the counters below it, which would shine through.</summary>
    protected override void OnFrame()
    {
        if (isCovered == (PopupManager.Instance.Bar.Exists(out var above) && above != this)) return;
        isCovered = !isCovered;
        foreach (var counters in new[] { right, layout }) UIUtils.setAlpha(counters, isCovered ? 0 : 1);
    }

    private void Highlight(eItem item, float time, float delay, float timeBetweenFades)
    {
        if (Find(item).Exists(out var found) && found.Get<ICurrency>().Exists(out var counter)) Run(counter.highlightValue(time, delay, timeBetweenFades));
    }

    private SceneObject? Find(eItem item) => mItems.Find(entry => entry.Kind == item && entry.Item.Exists()).Item;

    private IBackButton? BackButton() =>
        mItems.Select(static entry => entry.Item.Exists() ? entry.Item.Get<IBackButton>() : null).FirstOrDefault(static button => button != null);

    private void Add(IEnumerable<eItem> items, SceneObject? anchor, bool touchable, bool inwards = false)
    {
        if (anchor == null) return;
        foreach (var kind in inwards ? items.Reverse() : items)
            if (TemplateOf(kind, touchable) is { Length: > 0 } path) mItems.Add((kind, anchor.Node.Make(path)));
        foreach (var (_, item) in mItems.Where(entry => UIUtils.is1stChildOf2nd(entry.Item, anchor)).OrderBy(static entry => PlaceOf(entry.Kind)).ToArray())
            item.Node.SiblingIndex = int.MaxValue;
    }

    /// <summary>
    /// All bars but the town's have the same order from left to right, whatever they are given: the
    /// way back, what the screen itself spends, the two great currencies, the ways out.
    /// </summary>
    private static int PlaceOf(eItem item) => item switch
    {
        eItem.E_BACK_BUTTON or eItem.E_CLOSE_BUTTON => 0,
        eItem.E_CURRENCY_SOFT => 2,
        eItem.E_CURRENCY_HARD => 3,
        eItem.E_SHOP => 4,
        eItem.E_HOME => 5,
        _ => 1,
    };

    private string TemplateOf(eItem item, bool touchable) => item switch
    {
        eItem.E_SHOP => touchable ? Currency.get2DShopAsset() : "",
        eItem.E_HOME => touchable ? "UI/Prefabs/Currencies/Home" : "",
        eItem.E_BACK_BUTTON => IsScreen ? "UI/Prefabs/Navigation/ButtonsBackClose/BackButton" : "",
        eItem.E_CLOSE_BUTTON => IsScreen ? "" : "UI/Prefabs/Navigation/ButtonsBackClose/ButtonClosePopup",
        _ => touchable ? Currency.get2DAsset(CurrencyOf(item)) : Currency.get2DAssetNoTouchable(CurrencyOf(item)),
    };

    private static Currency.eType CurrencyOf(eItem item) => item switch
    {
        eItem.E_CURRENCY_SOFT => Currency.eType.E_SOFT,
        eItem.E_CURRENCY_HARD => Currency.eType.E_HARD,
        eItem.E_CURRENCY_BUDDY_POINTS => Currency.eType.E_BUDDY_POINTS,
        eItem.E_CURRENCY_ENERGY => Currency.eType.E_ENERGY,
        eItem.E_CURRENCY_TICKETS => Currency.eType.E_TICKETS,
        eItem.E_CURRENCY_PVP_ENERGY => PVPManager.Instance.IsEnabled ? Currency.eType.E_PVP_ENERGY : Currency.eType.E_NONE,
        eItem.E_CURRENCY_GUILD_COINS => Currency.eType.E_GUILD_COIN,
        eItem.E_CURRENCY_REPUTATION_POINTS => Currency.eType.E_REPUTATION_POINT,
        eItem.E_CURRENCY_CRIMSON_STONE => Currency.eType.E_CRIMSON_STONE,
        eItem.E_CURRENCY_ESSENCE => Currency.eType.E_ESSENCE,
        eItem.E_CURRENCY_SKIN_CELL => Currency.eType.E_SKIN_CELL,
        eItem.E_CURRENCY_MAP_DETAIL => Currency.eType.E_MAP_DETAIL,
        eItem.E_CURRENCY_AMBER => Currency.eType.E_AMBER,
        _ => Currency.eType.E_NONE,
    };
}

public sealed class ScreenNavigationBar : INavBar
{
    public override bool IsScreen => true;
}

public sealed class PopupNavigationBar : INavBar
{
    public override bool IsScreen => false;
}
