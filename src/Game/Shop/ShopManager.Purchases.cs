using Stonewake.Rules.Shops;
using static Stonewake.Game.Shop.ShopManager.TItem.eType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Shop;

/// <summary>Everything that is bought comes this way: game currency is spent at once, real money goes to the platform's store.</summary>
public sealed partial class ShopManager
{
    private const string RESOURCE_AUDIO_PURCHASE_COINS = "Audio/Sounds/UI/purchase_coins";

    private StoreListener? mStoreListener;
    private TRewardPack? mPendingTransactionsRewards;
    private ScreenLogin? mScreenLogin;
    private bool mBlocked;

    /// <summary>Of the purchase that was begun last.</summary>
    public string LastPurchaseSku { get; private set; } = "";

    /// <summary>What came without a purchase and has not been taken yet.</summary>
    public TRewardPack? PendingTransactions => mPendingTransactionsRewards;

    /// <summary>A purchase in the store is under way, and the shop sells nothing else.</summary>
    public bool Blocked
    {
        get => mBlocked;
        set
        {
            if (value && !mBlocked && ScreenManager.Instance.exists("Shop"))
            {
                if (!mScreenLogin.Exists())
                    mScreenLogin = ScreenManager.Instance.enqueue("LoginGuilds", "", UIManager.eUILayer.E_BLOCKER_UI).Exists(out var cover)
                        ? cover.Get<ScreenLogin>()
                        : null;
                if (mScreenLogin.Exists()) mScreenLogin.setLocked(true, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
            }
            else if (!value && mBlocked && mScreenLogin.Exists()) mScreenLogin.setLocked(false, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
            mBlocked = value;
        }
    }

    /// <summary>The store has told its prices.</summary>
    public static bool isShopReady() => StoreManager.SharedInstance.IsShopReady();

    public void buy(TItem? item)
    {
        if (item is null || Blocked) return;
        if (!item.HasRoom)
        {
            UIUtils.showFeedbackText("TID_GLYPH_ADVICE_FULL_GLYPH_DESC");
            return;
        }
        if (item.CurrencyType != Currency.eType.E_REAL)
        {
            inGameBuy(item);
            return;
        }
        Blocked = true;
        if (isShopReady() && realBuy(item.Sku)) return;
        PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_SHOP_NOT_AVAILABLE, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        Blocked = false;
    }

    /// <summary>True if the platform's store has taken over.</summary>
    public bool realBuy(string sku)
    {
        if (!StoreManager.SharedInstance.CanMakePayments() || get(sku) is not { CurrencyType: Currency.eType.E_REAL }) return false;
        LastPurchaseSku = sku;
        TrackingStatesManager.Instance.TrackIAPFunnel(eIAPStep.Started, sku);
        StoreManager.SharedInstance.RequestProduct(sku);
        return true;
    }

    private void inGameBuy(TItem item)
    {
        LastPurchaseSku = item.Sku;
        ManagerGameFlow.getThis().spend(item.Sku, () => __inGameBuyDone(item), null, [new(item.CurrencyType, item.Price)]);
    }

    /// <summary>The price is paid.</summary>
    private static void __inGameBuyDone(TItem item)
    {
        TrackingStatesManager.Instance.TrackPaid(item.CurrencyType, PlaceOf(item), item.Sku, (int)item.Price);
        if (item.Type is E_CREATURE or E_CREATURE_EVENT)
            foreach (var reward in RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()).Rewards)
                TrackingStatesManager.Instance.TrackStwkMonster((reward as TSingleReward_Sku)?.Sku ?? "",
                    reward is TSingleReward_Creature ? eNewCreature.New_Parts : eNewCreature.New_Parts_Special, "");
        if (item.ShopType == EShopType.E_GUILDS) ManagerGameFlow.getThis().addActionGuildShopPurchase(item.Sku);
        else ManagerGameFlow.getThis().addActionShopPurchase(item.Sku);
        TrackingStatesManager.Instance.TrackCustomPlayerIAPSecondaryStore(item.Sku);
        GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_PURCHASE_COINS);
    }

    /// <summary>Where a price was paid.</summary>
    private static eWhere PlaceOf(TItem item) => item switch
    {
        { Type: E_CREATURE or E_CREATURE_EVENT } => eWhere.Creatures_Shop,
        { CurrencyType: Currency.eType.E_REPUTATION_POINT } => eWhere.Reputation_shop,
        { Type: E_HC_PACK or E_SC_PACK } => eWhere.Currencies_Shop,
        { Type: E_SPECIAL_OFFER or E_SPECIAL_PACK } => eWhere.Special,
        { ShopType: EShopType.E_PVP or EShopType.E_GUILDS } => eWhere.Guild_Shop,
        { ShopType: EShopType.E_HEROIC } => eWhere.Heroic_Shop,
        _ => eWhere.Packs,
    };

    /// <summary>Where its goods have come from.</summary>
    private eWhere SourceOf(TItem item) => item switch
    {
        { CurrencyType: Currency.eType.E_REPUTATION_POINT } => eWhere.Reputation_shop,
        { CurrencyType: >= Currency.eType.E_CREATURE_PART_1_STAR and <= Currency.eType.E_CREATURE_PART_SPECIAL } => eWhere.Creatures_Shop,
        _ when isSpecialOffer(item.Sku) => eWhere.Special_Offer,
        { ShopType: EShopType.E_GUILDS } => eWhere.Guild_Shop,
        { ShopType: EShopType.E_HEROIC } => eWhere.Heroic_Shop,
        _ => eWhere.Currencies_Shop,
    };

    /// <summary>Grants what an item holds and shows it; none for an item that nobody sells.</summary>
    /// <param name="addPendingTransaction">It was paid in the platform's store.</param>
    public TRewardPack? applyRewardsFromShop(string sku, bool addPendingTransaction)
    {
        if (get(sku) is not { } item) return null;
        var rewards = item.Rewards.Length == 0 ? new() : RewardsParser.getRewards(item.Rewards);
        var runes = rewards.OnlyRunes();
        var where = SourceOf(item);
        rewards.trackRewards(InboxTray.Letter.eSource.shp, where, null);
        rewards.collectRunes(where, InboxTray.Letter.eSource.shp, false);
        rewards.joinRewards();
        rewards.collectRewards(where, InboxTray.Letter.eSource.shp, false);
        rewards.addReward(runes);
        item.setTimer();
        __setSpecialOfferPurchased(sku);
        BattlePassManager.Instance.OnStorePurchaseFinished(sku, true);
        Show(item, rewards);
        return rewards;
    }

    /// <summary>To whatever view the purchase was made in.</summary>
    private void Show(TItem item, TRewardPack rewards)
    {
        var showsRunes = false;
        if (ScreenManager.Instance.get<ScreenShop>(ScreenShop.NAME).Exists(out var shop)) shop.refresh();
        else if (PopupTriggeredOffer.Open.Exists(out var offers))
        {
            offers.refresh(getSpecialOfferInAll(item.Sku) is { Grouped: true } ? "" : item.Sku);
            Steps.Close("TriggeredOffersChoosePackConfirm");
            if (PopupManager.Instance.get<IPopup>("TriggeredOffersPurchase").Exists(out var single)) single.forceClose();
            showsRunes = offers.ShowRuneReward(item.Sku, rewards);
        }
        ManagerGuilds.handleQuestChangeState([]);
        if (showsRunes) return;
        if (PopupManager.Instance.get<PopupHeroicShopPurchaseDetail>("HeroicShopPurchaseDetail").Exists(out var dream)) dream.purchaseDone(rewards);
        else if (PopupManager.Instance.get<PopupGuildShopPurchaseDetail>("GuildShopPurchaseDetail").Exists(out var hall)) hall.purchaseDone(rewards);
        else if (PopupManager.Instance.get<PopupShopPurchaseCreature>("ShopPurchaseCreature").Exists(out var guest)) guest.purchaseDone();
        else if (PopupManager.Instance.get<PopupBattlePassPurchase>(PopupBattlePassPurchase.NAME).Exists(out var sashes)) sashes.OnPurchase();
        // The program had ended before it was there. A sash is worn, and the other window shows goods.
        else if (Sashes.TypeOf(item.Sku) is not null) PopupManager.Instance.open<PopupBattlePassCongratulations>();
        else PopupShopPurchaseParticlesFX.OpenDialog(rewards);
    }

    /// <summary>Joins what is given to the player with what waits already.</summary>
    public void addPendingTransaction(TRewardPack rewards)
    {
        if (mPendingTransactionsRewards is null) mPendingTransactionsRewards = rewards.getCloned();
        else mPendingTransactionsRewards.join(rewards);
    }

    public void joinPendingRewardsTransaction() => mPendingTransactionsRewards?.joinRewards();

    public void collectAndcleanPendingTransactions()
    {
        mPendingTransactionsRewards?.collectRewards(eWhere.CustomerSupport, InboxTray.Letter.eSource.norv, false);
        mPendingTransactionsRewards = null;
    }

    /// <summary>Once there is a player and there are things to buy.</summary>
    private void OpenStore()
    {
        if (mStoreListener is not null) return;
        mStoreListener = new(this);
        StoreManager.SharedInstance.AddListener(mStoreListener);
        GameContentManager.Instance.Reloaded += mStoreListener.TakePrices;
        StoreManager.SharedInstance.Initialise(RealShopSkus);
        if (ZephraSettings.Current?.GetStorePublicKey() is { Length: > 0 } key) StoreManager.SharedInstance.onReceivedPublicKey(key);
    }

    private sealed class StoreListener(ShopManager shop) : StoreManager.StoreListenerBase
    {
        /// <summary>The goods come with the action's reply, which also ends the wait.</summary>
        public override void onPurchaseCompleted(string sku, string strTransactionID, JsonObject? kReceiptJSON, string strPlatformOrderID)
        {
            TrackingStatesManager.Instance.TrackIAPFunnel(eIAPStep.Done, sku);
            PersistenceManager.Instance.HasSuccessfullPurchases = TrackingStatesManager.Instance.UserPaidInThisSession = true;
            MissionsManager.Instance.purchase(sku, 1, shop: true);
            ManagerGameFlow.getThis().addActionTransaction(sku, strTransactionID);
        }

        public override void onPurchaseCancelled(string sku, string strTransactionID) => End(eIAPStep.Abandoned);

        public override void onPurchaseFailed(string sku, string strTransactionID)
        {
            End(eIAPStep.Failure);
            UIUtils.showFeedbackText("TID_STORE_FAILED");
        }

        public override void onStoreIsReady()
        {
            shop.Blocked = false;
            TakePrices();
            if (ScreenManager.Instance.get<ScreenShop>(ScreenShop.NAME).Exists(out var open)) open.refresh();
        }

        public void TakePrices()
        {
            foreach (var sku in shop.RealShopSkus)
                if (StoreManager.SharedInstance.GetStoreProduct(sku) is { } product)
                    shop.setLocalizedPrice(sku, product.m_strCurrencyCode, product.m_fLocalisedPriceValue, product.m_strCurrencySymbol);
        }

        private void End(eIAPStep step)
        {
            shop.Blocked = false;
            TrackingStatesManager.Instance.TrackIAPFunnel(step, shop.LastPurchaseSku);
        }
    }
}
