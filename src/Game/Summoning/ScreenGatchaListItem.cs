using Stonewake.Engine.Ui;

namespace Stonewake.Game.Summoning;

/// <summary>One good of the Waking Ring: how many there are, or what one costs.</summary>
public sealed class ScreenGatchaListItem : IScrollBoxItem
{
    public enum eType { E_CHEST, E_STONE, E_STONE_PART, E_JOKER, E_JOKER_PART, E_EXCLUSIVE_STONE, E_EXCLUSIVE_STONE_PART }

    private const float FadedAlpha = 0.55f;

    /// <summary>Whose keys the pictures show, from left to right.</summary>
    private static readonly GatchaManager.eRewardSize[] KeySizes =
        [GatchaManager.eRewardSize.E_SMALL, GatchaManager.eRewardSize.E_MEDIUM, GatchaManager.eRewardSize.E_BIG, GatchaManager.eRewardSize.E_DARK];

    [Part("ActiveFX")] private SceneObject glow = null!;
    [Part("FXRays")] private SceneObject rays = null!;
    [Part("ItemThumbImage")] private ImageView thumb = null!;
    [Part("ItemName")] private TextView title = null!;
    [Part("ObjectPriceKeys")] private SceneObject keys = null!;
    [Part("ObjectPrice")] private SceneObject priceBlock = null!;
    [Part("RawImage")] private ImageView priceIcon = null!;
    [Part("Price")] private TextView price = null!;
    [Part("ObjectAmount")] private SceneObject badge = null!;
    [Part("Amount")] private TextView amount = null!;

    private (long FreeIn, bool IsFree) shown;

    public SummonGood Good { get; private set; } = null!;
    public override string Id => Good.Sku;

    public bool ItemEnabled
    {
        set
        {
            glow.SetActive(value);
            rays.SetActive(value);
        }
    }

    public void configure(SummonGood good)
    {
        Good = good;
        thumb.Sprite = World.Current.Assets.Load<Sprite>(good.Picture);
        ItemEnabled = false;
        RefreshData();
    }

    /// <summary>The next free one comes nearer, also while another good stands in the ring.</summary>
    protected override void OnFrame()
    {
        if (Good is not null && shown != (Good.FreeIn, Good.IsFree)) RefreshData();
    }

    public override void RefreshData()
    {
        shown = (Good.FreeIn, Good.IsFree);
        var available = Good.Available;
        badge.SetActive(available > 0 || Good.HasKeys);
        UIUtils.setText(amount, UIUtils.getNotificationStringFromAmount(available));
        keys.SetActive(Good.Keys.Count > 0);
        foreach (var (picture, size) in keys.Node.Children.Zip(KeySizes)) picture.Owner.SetActive(Good.Keys.ContainsKey(size));
        thumb.Colour = Good.IsInUse ? Colour.White : Theme.Current.ColourOf("steel.dark");
        UIUtils.setAlpha(thumb.Owner, badge.ActiveSelf || Good.Price is not null || Good.Held > 0 ? 1 : FadedAlpha);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(title, TranslationsManager.Instance.get(Good.NameTID));
        var (cost, isFree) = (Good.Held == 0 ? Good.Price : null, Good.NextOpening == eOpenType.E_FREE);
        UIUtils.setText(price, isFree ? TranslationsManager.Instance.get("TID_FREE")
            : Good.Needed > 1 ? $"{(Good.Held > 999 ? "999+" : Good.Held)}/{Good.Needed}"
            : cost is { } known ? UIUtils.formatWhole(known.Amount)
            : Good.FreeIn > 0 && Good.Held == 0 ? TimeUtils.getShortTime(Good.FreeIn) : "");
        priceIcon.Owner.SetActive(cost is not null && !isFree);
        if (cost is { } asked) priceIcon.Sprite = World.Current.Assets.Load<Sprite>(Currency.getTexture(asked.Type));
        priceBlock.SetActive(price.Text.Length > 0);
    }
}
