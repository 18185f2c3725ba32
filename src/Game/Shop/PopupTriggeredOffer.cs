using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>
/// What is offered to this player for a while, group by group. Parameters: the key of
/// the offers and whether the game opened it by itself; or the key, a tab, and anything.
/// </summary>
public sealed class PopupTriggeredOffer : IPopup
{
    private const int MAX_TABS = 3;
    private const float PackWidth = 430, LonePack = 700, PackGap = 40, SmallestWidth = 860, TabWidth = 330;
    private const string Items = "UI/Popups/PopupTriggeredOffers Items/";

    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("Packs")] private SceneObject packs = null!;
    [Part("Title")] private TextView mGOTitle = null!;
    [Part("Header")] private OfferHeader header = null!;
    [Part("EmptyState")] private SceneObject empty = null!;

    [Part("Body")] private RectNode body = null!;

    private readonly List<TriggeredOfferPackDetail> mGOItems = [];
    private (string Key, string Group)[] tabs = [];
    private string mKey = "", title = "";
    private int mTabSelected;
    private bool mAuto;

    public override string NavBar => "PopupPointNavigationBar";

    /// <summary>The open one, under whichever name.</summary>
    public static PopupTriggeredOffer? Open =>
        ((string[])["TriggeredOffersTabbed", "TriggeredOffersStarterPacks"])
            .Select(static name => PopupManager.Instance.get<PopupTriggeredOffer>(name))
            .FirstOrDefault(static open => open != null);

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        mKey = parts[0];
        mAuto = parts.Length == 2 && Steps.IsSet(parts[1]);
        tabs = [.. ShopManager.Instance.firstSpecialOffersByKey(mKey).SelectMany(static key => key.Value.Keys.Select(group => (key.Key, group)))];
        mGOButtonGroup.SetActive(tabs.Length > 1);
        for (var i = 0; i < mGOButtonGroup.Node.Children.Count; i++)
        {
            var tab = mGOButtonGroup.Node.Children[i].Owner;
            tab.SetActive(i < tabs.Length);
            if (i < tabs.Length)
                UIUtils.setText(tab.FindBelow("Text"), TranslationsManager.Instance.get($"TID_OFFER_GROUP_{tabs[i].Group.ToUpperInvariant()}"));
        }
        empty.SetActive(tabs.Length == 0);
        var wanted = parts.Length > 2 && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var number)
            ? Math.Clamp(number, 0, Math.Max(0, tabs.Length - 1))
            : 0;
        if (tabs.Length > 1) new ButtonGroup((tab, _) => Show(tab), mGOButtonGroup, "", autoClickFirst: false).forceClick(wanted);
        else if (tabs.Length == 1) Show(0);
    }

    public override void translate()
    {
        UIUtils.setText(mGOTitle, TranslationsManager.Instance.get(title.Length > 0 ? title : "TID_TRIGGERED_OFFERS_TITLE"));
        mGOItems.ForEach(static pack => pack.translate());
    }

    /// <param name="sku">Of what was bought; empty if other packs change with it.</param>
    public void refresh(string sku)
    {
        foreach (var pack in mGOItems.Where(pack => sku.Length == 0 || pack.Sku == sku)) pack.refresh();
    }

    /// <summary>What is offered here may have lain there, too, and runes have filled the drawer.</summary>
    public override void shopClosed() => refresh("");

    /// <summary>The player has chosen the set of a rune pack.</summary>
    public void selectedRuneType(string offerIdx, string typeSku)
    {
        if (typeSku.Length > 0 && int.TryParse(offerIdx, CultureInfo.InvariantCulture, out var index)
            && mGOItems.ElementAtOrDefault(index) is TriggeredOfferRunePackDetail pack) pack.setSelectedState(typeSku);
    }

    /// <summary>Runes are shown one by one. False if it was no rune pack.</summary>
    public bool ShowRuneReward(string sku, TRewardPack rewards) =>
        mGOItems.Exists(pack => pack is TriggeredOfferRunePackDetail && pack.Sku == sku)
            && ManagerGameFlow.getThis().changeState(E_GATCHA_ITEM_REWARD, null, rewards.ToText());

    public void goToRunesLimitation()
    {
        if (PopupManager.Instance.get<IPopup>("TriggeredOffersPurchase").Exists(out var single)) single.forceClose();
        ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER_RUNE_LIMIT, null, mKey, mTabSelected.ToString(CultureInfo.InvariantCulture));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, () =>
    {
        if (ScreenManager.Instance.get<ScreenCityBuilding>(ScreenCityBuilding.NAME).Exists(out var town)) town.refreshTriggeredOffers();
        InboxManager.Instance.Timer.needCallInbox();
        InboxManager.Instance.Timer.callInbox();
        close();
    });

    /// <summary>For whoever may pay with Starmarbles.</summary>
    public static void ShowPurse(IPopup popup, ShopManager.TSpecialOffer? offer)
    {
        if (popup.Bar.Exists(out var bar) && bar.getAnchorPoint(INavBar.eItem.E_CURRENCY_HARD) == default
            && ShopManager.Instance.get(offer?.Sku ?? "") is { CurrencyType: Currency.eType.E_HARD })
            bar.setRightNavigationItems([INavBar.eItem.E_CURRENCY_HARD], true);
    }

    /// <summary>The popup is as wide as its packs, and one alone gets a stage of its own.</summary>
    private void FitPacks()
    {
        var width = mGOItems.Count == 1 ? LonePack : PackWidth;
        foreach (var pack in mGOItems) pack.RectNode.SizeDelta = pack.RectNode.SizeDelta with { X = width };
        body.SetSize(body.Rect.Size with { X = Math.Max(mGOItems.Count * (width + PackGap) + 2 * PackGap, Math.Max(SmallestWidth, tabs.Length * TabWidth)) });
    }

    private void Show(int tab)
    {
        if (tab == mTabSelected && mGOItems.Count > 0) return;
        mTabSelected = tab;
        mGOItems.ForEach(static pack => pack.Owner.DestroyNow());
        mGOItems.Clear();
        var (key, group) = tabs[tab];
        var shop = ShopManager.Instance;
        // What was bought or has run out since the popup opened is still shown, and says so.
        var offers = shop.getOffers(key, group).Take(MAX_TABS).ToArray();
        empty.SetActive(offers.Length == 0);
        ShowPurse(this, offers.FirstOrDefault());
        title = Array.Exists(offers, static offer => offer.Grouped) ? "TID_CHOOSE_OFFER_TITLE" : "TID_TRIGGERED_OFFERS_TITLE";
        if (key == "glyph")
            foreach (var tier in shop.getTiers(key, group).Take(MAX_TABS))
            {
                var pack = packs.Node.Make<TriggeredOfferRunePackDetail>(Items + "RuneOffer");
                pack.configure(group, tier.Key, mGOItems.Count);
                mGOItems.Add(pack);
            }
        else
            foreach (var offer in offers)
            {
                var pack = packs.Node.Make<TriggeredOfferPackDetail>(Items + (offer.Grouped ? "ChooseOffer" : "RegularOffer"));
                pack.configure(offer, key);
                mGOItems.Add(pack);
                if (!offer.Purchased)
                    TrackingStatesManager.Instance.TrackSpecialOffer(
                        mAuto ? TrackingStatesManager.Special_Offer_Action.Shown : TrackingStatesManager.Special_Offer_Action.Opened,
                        offer.Sku);
            }
        FitPacks();
        header.configure(offers.FirstOrDefault());
        translate();
    }
}

/// <summary>One pack alone. Parameters: the sku of its item, "," and the key of the offers.</summary>
public sealed class PopupTriggeredOfferPurchase : IPopup
{
    [Part("Anchor")] private RectNode mGOAnchor = null!;
    [Part("Header")] private OfferHeader header = null!;
    [Part("LimitationInfo")] private TextView mGOLimitationInfo = null!;

    private bool holdsRunes;

    public override string NavBar => "PopupPointNavigationBar";

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var sku, var key] || ShopManager.Instance.getSpecialOffer(key, sku) is not { } offer) return;
        var pack = mGOAnchor.Make<TriggeredOfferPackDetail>("UI/Popups/PopupTriggeredOffers Items/" + (offer.Grouped ? "ChooseOffer" : "RegularOffer"));
        pack.RectNode.SetSize(mGOAnchor.Rect.Size);
        pack.IsDetail = true;
        pack.configure(offer, key);
        header.configure(offer);
        PopupTriggeredOffer.ShowPurse(this, offer);
        holdsRunes = ShopManager.getShownRewards(ShopManager.Instance.get(sku)?.Rewards ?? "").Rewards
            .Any(static reward => reward.Type is TSingleReward.eRewardType.rune or TSingleReward.eRewardType.multiRune);
    }

    /// <summary>How full the drawer is matters to whom it will be fuller.</summary>
    public override void translate() => UIUtils.setText(mGOLimitationInfo, holdsRunes ? LimitationsManager.Instance.textFree(0) : "");

    public override void shopClosed() => translate();

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER, close);
}

/// <summary>Who takes one pack of these cannot have the others. Parameters: the key of the offers, ";" and the sku of the item.</summary>
public sealed class PopupTriggeredOffersChoosePackConfirm : IPopup
{
    [Part("Subtitle")] private TextView subtitle = null!;
    [Part("ButtonBuy")] private SceneObject buttonBuy = null!;

    private ShopManager.TSpecialOffer? mOffer;
    private ShopManager.TItem? mItem;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var key, var sku]) return;
        (mOffer, mItem) = (ShopManager.Instance.getSpecialOffer(key, sku), ShopManager.Instance.get(sku));
    }

    public override void translate()
    {
        if (mItem is null || mOffer is null) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(subtitle,
            texts.get(mOffer.Tier == 2 ? "TID_CHOOSE_OFFER_CONFIRMATION_SUBTITLE_HIGHLIGHTED" : "TID_CHOOSE_OFFER_CONFIRMATION_SUBTITLE_NOT_HIGHLIGHTED",
                texts.get(mItem.TIDTitle)));
        PopupShopPurchaseDetail.ShowPrice(buttonBuy, mItem);
    }

    /// <summary>It goes when the purchase has been granted.</summary>
    [Tap("ButtonBuy")] private void __buyPressed() => ShopManager.Instance.buy(mItem);
}

/// <summary>What a purchase has brought that leads to no place of its own. Parameters: the rewards as text, ";" and the state to go back to.</summary>
public sealed class PopupSingleLoot : IPopup
{
    [Part("LootLayout")] private RewardPanel loot = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private ManagerGameFlow.eGameState mBack = E_CITY_BUILDING;

    public override void configure(string parameters)
    {
        var end = parameters.LastIndexOf(';');
        if (end < 0) return;
        Enum.TryParse(parameters[(end + 1)..], out mBack);
        loot.show(TRewardPack.FromString(parameters[..end]));
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRaysHeroic", particles, "ui_godrays");
    }

    [Tap("ButtonCollect")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(mBack, close)) FlyingPrize.From(loot.Owner);
    }
}
