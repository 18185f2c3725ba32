using System.Globalization;
using static Stonewake.Game.Shop.ShopManager.TItem.eType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Shop;

/// <summary>Everything that is bought comes this way: game currency is spent at once, real money goes to the platform's store.</summary>
public sealed partial class ShopManager
{
    private const string RESOURCE_AUDIO_PURCHASE_COINS = "Audio/Sounds/UI/purchase_coins";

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
                if (!mScreenLogin.Exists()) mScreenLogin = ScreenManager.Instance.enqueue("LoginGuilds", "", UIManager.eUILayer.E_BLOCKER_UI).Exists(out var cover) ? cover.Get<ScreenLogin>() : null;
                if (mScreenLogin.Exists()) mScreenLogin.setLocked(true, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
            }
            else if (!value && mBlocked && mScreenLogin.Exists()) mScreenLogin.setLocked(false, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
            mBlocked = value;
        }
    }

    /// <summary>The store has told its prices.</summary>
    public static bool isShopReady() => false;

    public void buy(TItem? item)
    {
        if (item is null || Blocked) return;
        if (item.CurrencyType != Currency.eType.E_REAL)
        {
            inGameBuy(item);
            return;
        }
        PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_SHOP_NOT_AVAILABLE, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    private void inGameBuy(TItem item)
    {
        LastPurchaseSku = item.Sku;
        ManagerGameFlow.getThis().spend(item.Sku, () => __inGameBuyDone(item), null, [new(item.CurrencyType, item.Price)]);
    }

    /// <summary>The price is paid.</summary>
    private static void __inGameBuyDone(TItem item)
    {
        var left = (int)PlayerProfile.Instance.getCurrency(item.CurrencyType);
        TrackingStatesManager.Instance.TrackStwkEcoSpent(item.CurrencyType, PlaceOf(item), item.Sku, left + (int)item.Price, left);
        if (item.Type is E_CREATURE or E_CREATURE_EVENT)
            foreach (var reward in RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()).Rewards)
                TrackingStatesManager.Instance.TrackStwkMonster((reward as TSingleReward_Sku)?.Sku ?? "", reward is TSingleReward_Creature ? eNewCreature.New_Parts : eNewCreature.New_Parts_Special, "");
        if (item.ShopType == EShopType.E_GUILDS) ManagerGameFlow.getThis().addActionGuildShopPurchase(item.Sku);
        else ManagerGameFlow.getThis().addActionShopPurchase(item.Sku);
        TrackingStatesManager.Instance.TrackCustomPlayerIAPSecondaryStore(item.Sku);
        GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_PURCHASE_COINS);
    }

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

    /// <summary>Grants what an item holds and shows it; none for an item that nobody sells.</summary>
    /// <param name="addPendingTransaction">It was paid in the platform's store.</param>
    public TRewardPack? applyRewardsFromShop(string sku, bool addPendingTransaction)
    {
        if (get(sku) is not { } item) return null;
        var rewards = RewardsParser.getRewards(item.Rewards);
        var runes = rewards.OnlyRunes();
        var where = isSpecialOffer(sku) ? eWhere.Special_Offer : PlaceOf(item);
        rewards.trackRewards(InboxTray.Letter.eSource.shp, where, null);
        rewards.collectRunes(where, InboxTray.Letter.eSource.shp, false);
        rewards.joinRewards();
        rewards.collectRewards(where, InboxTray.Letter.eSource.shp, false);
        rewards.addReward(runes);
        item.setTimer();
        __setSpecialOfferPurchased(sku);
        Show(rewards);
        return rewards;
    }

    /// <summary>To whatever view the purchase was made in.</summary>
    private static void Show(TRewardPack rewards)
    {
        if (ScreenManager.Instance.get(ScreenShop.NAME).Exists(out var shop)) shop.Get<ScreenShop>()!.refresh();
        if (PopupManager.Instance.get("ShopPurchaseCreature").Exists(out var guest)) guest.Get<PopupShopPurchaseCreature>()!.purchaseDone();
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
}
