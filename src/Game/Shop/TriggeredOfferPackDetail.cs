using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>One offer with all that it holds.</summary>
public partial class TriggeredOfferPackDetail : Component
{
    [Part("PackNameText")] private TextView packName = null!;
    [Part("PackArt")] private ImageView art = null!;
    [Part("PackDesc1")] private TextView description = null!;
    [Part("RewardsInline")] private SceneObject rewardsInline = null!;
    [Part("PackLimit")] private TextView limit = null!;
    [Part("Discount")] private TextView discount = null!;
    [Part("ButtonBuy")] private PushButton buttonBuy = null!;
    [Part("PurchasedFeedback")] private SceneObject purchased = null!;
    [Part("ExpiredFeedback")] private SceneObject expired = null!;
    [Part("NotificationNew")] private SceneObject isNew = null!;
    [Part("Notification2Days")] private SceneObject lastDays = null!;
    [Part("ButtonInfo")] private SceneObject info = null!;
    [Part("ButtonMoreInfo")] private SceneObject moreInfo = null!;
    [Part("ScrollIndicator")] private SceneObject scrollIndicator = null!;
    [Part("ButtonGoToShop")] private SceneObject goToShop = null!;
    [Part("LaceL")] private ImageView laceL = null!;
    [Part("LaceR")] private ImageView laceR = null!;

    private static readonly string[] tierColors = ["5b5b5b", "ff8a00", "9a54b4"];

    protected ShopManager.TSpecialOffer? mOffer { get; set; }
    protected string mCurrentKey { get; private set; } = "";
    protected ShopManager.TItem? mItem => mOffer is null ? null : ShopManager.Instance.get(mOffer.Sku);

    /// <summary>It is large enough to say what each thing in it is for. Otherwise a popup of its own does that.</summary>
    public bool IsDetail { get; set; }

    /// <summary>Tells the price as long as nothing is chosen.</summary>
    protected virtual ShopManager.TItem? Example => null;

    /// <summary>Of the item that it sells; empty as long as nothing is chosen.</summary>
    public string Sku => mItem?.Sku ?? "";

    public void configure(ShopManager.TSpecialOffer offer, string currentKey)
    {
        (mOffer, mCurrentKey) = (offer, currentKey);
        TooltipManager.Instance.remove(moreInfo);
        if (!IsDetail) TooltipManager.Instance.add(moreInfo, null, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.REWARDS_DESC_LIST, TooltipManager.eOffsetType.E_NONE, null, offer.Sku);
        translate();
    }

    /// <summary>Something was bought.</summary>
    public void refresh()
    {
        if (mOffer is not null) mOffer = ShopManager.Instance.getSpecialOffer(mCurrentKey, mOffer.Sku);
        translate();
    }

    public virtual void translate()
    {
        if (mItem is not { } item || mOffer is not { } offer)
        {
            discount.Owner.Node.Parent!.Owner.SetActive(false);
            info.SetActive(false);
            if (Example is { } one) PopupShopPurchaseDetail.ShowPrice(buttonBuy.Owner, one);
            return;
        }
        var texts = TranslationsManager.Instance;
        UIUtils.setText(packName, texts.get(item.TIDTitle));
        UIUtils.setText(description, string.Join('\n', new[] { item.TIDDescription, item.TIDDescription3 }
            .Where(static tid => tid.Length > 0)
            .Select(tid => __parseDesc(texts.get(tid), item.Rewards))));
        laceL.Colour = laceR.Colour = UIUtils.hexStrtoColor(tierColors[Math.Clamp(offer.Tier, 1, tierColors.Length) - 1], false);
        if (World.Current.Assets.Load<Sprite>(item.Image).Exists(out var picture)) art.Sprite = picture;
        UIUtils.setText(limit, offer.Limit - offer.PurchasedTimes is > 0 and var left
            ? texts.get("TID_TRIGGERED_LIMITED_PURCHASE", left.ToString(CultureInfo.InvariantCulture))
            : "");
        discount.Owner.Node.Parent!.Owner.SetActive(offer.Discount.Length > 0 && offer.IsOpen);
        UIUtils.setText(discount, texts.get("TID_PERCENTAGE", offer.Discount));
        rewardsInline.Node.DestroyChildren();
        // Runes are many and alike until somebody looks closely.
        var rewards = IsDetail ? RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_Expanded()) : ShopManager.getShownRewards(item.Rewards);
        rewards.sortRewards();
        foreach (var reward in rewards.Rewards)
        {
            var row = rewardsInline.Node.Make(IsDetail ? "UI/Prefabs/Rewards/RewardExplained" : "UI/Prefabs/Rewards/RewardInlineDesc");
            Reward.configureExternalText(row, reward,
                reward is TSingleReward_Rune rune ? rune.TIDFULL : reward.IsDaily ? reward.translatedText() : reward.AmountTID);
            if (IsDetail) UIUtils.setText(row.FindBelow("Description"), reward.Description);
        }
        PopupShopPurchaseDetail.ShowPrice(buttonBuy.Owner, item);
        Mark(offer);
    }

    protected virtual void buyPressed() => ShopManager.Instance.buy(mItem);

    [Tap("ButtonBuy")]
    private void __buy()
    {
        if (mItem is { HasRoom: false } && PopupTriggeredOffer.Open.Exists(out var offers)) offers.goToRunesLimitation();
        else buyPressed();
    }

    [Tap("ButtonGoToShop")] private void __goToShopPressed() => ManagerGameFlow.getThis().openShop("TriggeredOffer", "");
    [Tap("ButtonInfo")] private void __openDetailPressed() => ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER_PURCHASE, null, Sku, mCurrentKey);

    protected override void OnFrame()
    {
        scrollIndicator.SetActive(moreInfo.Get<ScrollView>()!.VisibleShare.Y < 1);
        if (mOffer is { } offer && expired.ActiveSelf != (offer.Expired && !offer.Purchased)) Mark(offer);
    }

    private void Mark(ShopManager.TSpecialOffer offer)
    {
        buttonBuy.Owner.SetActive(offer.IsOpen);
        purchased.SetActive(offer.Purchased);
        expired.SetActive(!offer.Purchased && !offer.IsOpen);
        isNew.SetActive(offer.IsNew);
        lastDays.SetActive(offer.IsInLastDays && offer.IsOpen);
        info.SetActive(!IsDetail);
        goToShop.SetActive(!offer.IsOpen);
    }

    /// <summary>"#hc#" is how much of that good is in it.</summary>
    private static string __parseDesc(string text, string rewards) => Placeholder().Replace(text, found =>
        RewardsParser.maxAmountByRewardTypeExpanded(rewards, TSingleReward.strToEnum(found.Value.Trim('#'))).ToString(CultureInfo.InvariantCulture));

    [GeneratedRegex("#[a-zA-Z0-9]*#")] private static partial Regex Placeholder();
}

/// <summary>One of several packs of which the player can have only one.</summary>
public sealed class TrigggerOfferPackChooseX2 : TriggeredOfferPackDetail
{
    protected override void buyPressed() =>
        PopupManager.Instance.enqueue("TriggeredOffersChoosePackConfirm",
            "TriggeredOffersChoosePackConfirm", $"{mCurrentKey};{Sku}", UIManager.eUILayer.E_NORMAL_UI);
}

/// <summary>Runes of one tier. The player chooses their set first.</summary>
public sealed class TriggeredOfferRunePackDetail : TriggeredOfferPackDetail
{
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;
    [Part("SelectedState")] private SceneObject mGOSelectedState = null!;
    [Part("LimitationAmount")] private TextView mGOLimitationInfo = null!;
    /// <summary>Other sets of the tier can still be bought.</summary>
    [Part("BoughtOfTier")] private SceneObject boughtOfTier = null!;

    private string group = "";
    private int mTier, mOfferIdx;

    private IEnumerable<ShopManager.TSpecialOffer> Tier =>
        ShopManager.Instance.getTiers("glyph", group).FirstOrDefault(tier => tier.Key == mTier) ?? Enumerable.Empty<ShopManager.TSpecialOffer>();

    protected override ShopManager.TItem? Example => ShopManager.Instance.get(Tier.FirstOrDefault()?.Sku ?? "");

    /// <param name="idx">Its place among the packs of the popup.</param>
    public void configure(string offerGroup, int tier, int idx)
    {
        (group, mTier, mOfferIdx) = (offerGroup, tier, idx);
        translate();
    }

    public void setSelectedState(string typeSku)
    {
        if (Tier.FirstOrDefault(offer => ShopManager.Instance.get(offer.Sku) is { } item
            && RewardsParser.countRunesByRuneTypeExpanded(item.Rewards, typeSku) > 0) is { } wanted) configure(wanted, "glyph");
    }

    public override void translate()
    {
        base.translate();
        mGOEmptyState.SetActive(mOffer is null);
        mGOSelectedState.SetActive(mOffer is not null);
        boughtOfTier.SetActive(Tier.Any(static offer => offer.Purchased));
        UIUtils.setText(mGOLimitationInfo, LimitationsManager.Instance.textFree(0));
    }

    protected override void buyPressed()
    {
        if (mOffer is null) UIUtils.showFeedbackText("TID_TIRGGERED_OFFERS_GLYPHS_SELECT_TYPE");
        else base.buyPressed();
    }

    [Tap("ButtonSelect")]
    private void __selectPressed() =>
        ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER_SELECT_RUNE_TYPE, null, mOfferIdx.ToString(CultureInfo.InvariantCulture));
}

/// <summary>A button of the town that is there as long as there are offers of its key.</summary>
public sealed class TriggeredOfferIcon : Component
{
    private const string Icons = "UI/Assets/Shop Art Resources/Triggered Offers/Icons/", ForAll = "appliesToAll";

    [Part("Text")] private TextView text = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("Notification2Days")] private SceneObject lastDays = null!;

    private ShopManager.TSpecialOffer? mOffer;

    /// <summary>Empty for the ordinary ones.</summary>
    [TemplateField] public string Key { get; set; } = "";
    [TemplateField] public string Popup { get; set; } = "TriggeredOffersTabbed";
    [TemplateField] public string TID { get; set; } = "";

    /// <summary>One of them is worth being shown without a tap.</summary>
    public bool AsksForPopup => Owner.ActiveSelf && ShopManager.Instance.AskingOffers.Contains(Key);

    /// <summary>The server has told what is offered now.</summary>
    /// <param name="hasRoom">Otherwise others take its place.</param>
    /// <returns>There is something.</returns>
    public bool refresh(bool hasRoom)
    {
        var offers = ShopManager.Instance.firstSpecialOffersByKey(Key).Values
            .SelectMany(static groups => groups.Values)
            .SelectMany(static group => group)
            .ToArray();
        Owner.SetActive(hasRoom && offers.Length > 0);
        if (!Owner.ActiveSelf) return false;
        // Those for everybody open by themselves unless one of them is shown anyway.
        if (Array.Exists(offers, static offer => offer.ShowPopup) != (Key == ForAll)) ShopManager.Instance.AskingOffers.Add(Key == "ziz" ? "starter" : Key);
        mOffer = offers.Where(static offer => offer.TimeLeftDouble > 0).MinBy(static offer => offer.TimeLeftDouble);
        if (mOffer is { Icon.Length: > 0 } next && World.Current.Assets.Load<Sprite>(Icons + next.Icon).Exists(out var picture)) icon.Sprite = picture;
        Write();
        return true;
    }

    /// <param name="auto">Nobody has tapped.</param>
    public void open(bool auto)
    {
        if (!ShopManager.isShopReady())
        {
            UIUtils.showFeedbackText("TID_SHOP_NOT_AVAILABLE_BODY");
            return;
        }
        ShopManager.Instance.SeenOffers.Add(Key);
        ShopManager.Instance.AskingOffers.Remove(Key);
        GameNotificationsManager.Instance.forceExecute();
        ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER, null, Popup, Key, auto.ToString());
    }

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += () => open(false);
    }

    /// <summary>What has run out makes room for others.</summary>
    protected override void OnFrame()
    {
        if (mOffer is { Expired: true } && ScreenCityBuilding.Open.Exists(out var town))
        {
            mOffer = null;
            town.refreshTriggeredOffers();
        }
        Write();
    }

    private void Write()
    {
        var words = mOffer is { Expired: false } ? TimeUtils.getShortTime((long)mOffer.TimeLeftDouble) : TranslationsManager.Instance.get(TID);
        if (text.Text != words) UIUtils.setText(text, words);
        lastDays.SetActive(mOffer is { IsInLastDays: true });
    }
}
