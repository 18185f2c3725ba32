using Stonewake.Rules.Shops;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Shop;

public static class ShopActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionTransaction(Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionTransaction("", "", callbackWhenDone));

        public void addActionTransaction(string shopSku, string transactionId) =>
            flow.__postAction(new ManagerGameFlowActionGameActionTransaction(shopSku, transactionId, null));

        public void addActionShopPurchase(string purchaseSku) => flow.__postAction(new ManagerGameFlowActionGameActionShopPurchase(purchaseSku));
        public void addActionGuildShopPurchase(string purchaseSku) => flow.__postAction(new ManagerGameFlowActionGameActionGuildShopPurchase(purchaseSku));

        public void addActionSpecialoffersGet(Action? callbackWhenDone, bool comesFromLogin)
        {
            if (ShopManager.Instance.TriggeredOffersEnabled)
                flow.__postAction(new ManagerGameFlowActionGameActionSpecialoffersGet(callbackWhenDone, comesFromLogin));
        }

        public void addActionMagicalShopGet(Action? callbackWhenDone, bool blocking) =>
            flow.__postAction(new ManagerGameFlowActionGameActionMagicalShopGet(callbackWhenDone, blocking));

        public void addActionMagicalShopRefresh(Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionMagicalShopRefresh(callbackWhenDone));

        public void addactionMagicalShopPurchaseItem(int slot, TRewardPack rewards, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionMagicalShopPurchaseItem(slot, rewards, callbackWhenDone));

        public void addActionMagicalShopPurchaseSlot(Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionMagicalShopPurchaseSlot(callbackWhenDone));

        public void addActionBattlePassTierClaim(string tierSku, bool premium, Action? callbackWhenDone) =>
            flow.addActionBattlePassTierClaimAll(new Dictionary<string, bool[]> { [tierSku] = [!premium, premium] }, callbackWhenDone);

        public void addActionBattlePassTierClaimAll(IReadOnlyDictionary<string, bool[]> tiers, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionBattlePassClaim(tiers, callbackWhenDone));
    }
}

public class ManagerGameFlowActionGameActionShopPurchase(string shopSku,
    string actionName = "shop/purchase", IManagerGameFlowAction.eActionType type = E_SHOP_PURCHASE)
    : ManagerGameFlowActionGameAction(actionName, type, "shop purchase")
{
    private static readonly Currency.eType[] Compared = [Currency.eType.E_SOFT, Currency.eType.E_TICKETS, Currency.eType.E_ENERGY, Currency.eType.E_PVP_ENERGY];

    private double[] balances = [];
    private TRewardPack? mRewards;

    protected override bool MayCustomise => true;
    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        mRewards = ShopManager.Instance.applyRewardsFromShop(shopSku, false);
        balances = Array.ConvertAll(Compared, PlayerProfile.Instance.getCurrency);
    }

    protected override bool __check(JsonObject response) => __agrees(response, Compared, balances);

    protected override JsonObject getData()
    {
        var data = new JsonObject { ["itemSku"] = shopSku };
        if (mRewards?.getCreatureIDs() is { Count: > 0 } ids) data["creatureId"] = ids[^1].AsText();
        return data;
    }

    protected override void __replyToGameAction() => mRewards?.noteOutcome(ActionName, InboxTray.Letter.eSource.shp);

    protected override void __process(JsonObject? response)
    {
        if (shopSku == "creatureBox2") TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.NineCreatureBoxBought);
        MissionsManager.Instance.purchase(shopSku, 1, shop: true);
    }
}

public sealed class ManagerGameFlowActionGameActionGuildShopPurchase(string shopSku)
    : ManagerGameFlowActionGameActionShopPurchase(shopSku, "guild/shop/purchase", E_GUILD_SHOP_PURCHASE)
{
    public override bool SendNow => true;
    public override bool Block => true;
}

/// <summary>Brings purchases and gifts that wait at the server.</summary>
public sealed class ManagerGameFlowActionGameActionTransaction(string shopSku, string transactionId, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("transaction", E_TRANSACTION, "get transaction", callbackWhenDone)
{
    public override bool Block => true;
    public override bool ShowSpinnerWhenBlocked => false;

    /// <summary>Recorded before the answer: if the program ends meanwhile, the next login brings the goods without a word of the purchase.</summary>
    protected override void __applyAction()
    {
        if (shopSku.Length == 0 || transactionId.Length == 0) return;
        TrackingStatesManager.Instance.TrackIAP(shopSku, transactionId);
        TrackingStatesManager.Instance.TrackCustomPlayerIAP(shopSku, transactionId);
    }

    protected override void __process(JsonObject? response)
    {
        ShopManager.Instance.Blocked = false;
        foreach (var entry in response.Items("txs") ?? [])
        {
            var source = entry.Text("source");
            if (source.Length > 0) Apply(entry!, source);
        }
        if (transactionId.Length > 0) CustomizerManager.SharedInstance.CheckIfCustomizerApplies();
    }

    /// <summary>A sash alone holds no goods.</summary>
    private void Note(TRewardPack? rewards)
    {
        if (rewards is { Count: > 0 }) rewards.noteOutcome(ActionName, InboxTray.Letter.eSource.shp);
    }

    /// <summary>An entry of a kind that nobody knows is left out; those behind it count all the same.</summary>
    private void Apply(JsonNode entry, string source)
    {
        var gift = source.StartsWith("reward/custo", StringComparison.Ordinal);
        if (source != "transaction" && !gift && source is not ("crm" or "crash/refund"))
            Debug.TaggedLogWarning(LogManager.SHOP, $"A transaction from {source} is not known.");
        else if (entry.Has("productId") && (gift || source == "transaction")) Note(ShopManager.Instance.applyRewardsFromShop(entry.Text("productId"), true));
        else if (source == "transaction")
        {
            PlayerProfile.Instance.incCurrency(Currency.eType.E_HARD, entry.Number("hc"));
            PlayerProfile.Instance.incCurrency(Currency.eType.E_SOFT, entry.Number("sc"));
        }
        else
        {
            var rewards = RewardsParser.JSONToList(entry);
            rewards.diffRewards();
            ShopManager.Instance.addPendingTransaction(rewards);
            ShopManager.Instance.joinPendingRewardsTransaction();
            if (gift) ShopManager.Instance.collectAndcleanPendingTransactions();
        }
    }
}

/// <summary>Asks what is on offer for this player alone.</summary>
public sealed class ManagerGameFlowActionGameActionSpecialoffersGet(Action? callbackWhenDone, bool comesFromLogin)
    : ManagerGameFlowActionGameAction("specialoffers/get", E_SPECIAL_OFFERS_GET, "get special offers get", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool NeedToWaitProcessToReplayToGame => true;
    protected override JsonObject getData() => new() { ["trigger"] = comesFromLogin ? "GAME_ENTER" : "SCHOOL" };

    protected override void __process(JsonObject? response)
    {
        if (response is not null) ShopManager.Instance.addSpecialOffers(response);
    }
}

/// <summary>The offer of the magical shop, now or after a paid change.</summary>
public sealed class ManagerGameFlowActionGameActionMagicalShopGet(Action? callbackWhenDone, bool blocking)
    : ManagerGameFlowActionGameAction("magicalshop/get", E_MAGICAL_SHOP_GET, "magical shop get", callbackWhenDone)
{
    public override bool SendNow => blocking;
    public override bool Block => blocking;
    protected override void __process(JsonObject? response) => MagicalShopManager.Instance.setOffer(response);
}

public sealed class ManagerGameFlowActionGameActionMagicalShopRefresh(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("magicalshop/refresh", E_MAGICAL_SHOP_REFRESH, "magical shop refresh", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;
    protected override void __process(JsonObject? response) => MagicalShopManager.Instance.setOffer(response);
}

/// <summary>The price is paid. The goods are granted before the server hears of it, so that it learns their id.</summary>
/// <param name="slot">Counted from 0.</param>
public sealed class ManagerGameFlowActionGameActionMagicalShopPurchaseItem(int slot, TRewardPack rewards, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("magicalshop/purchaseitem", E_MAGICAL_SHOP_PURCHASE_ITEM, "magical shop purchase item", callbackWhenDone)
{
    private readonly TRewardPack mRewards = rewards.getCloned();

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        mRewards.joinRewards();
        mRewards.trackRewards(InboxTray.Letter.eSource.mshp, TrackingStatesManager.eWhere.Magical_Shop, null);
        mRewards.collectRewards(TrackingStatesManager.eWhere.Magical_Shop, InboxTray.Letter.eSource.mshp, false);
        for (var i = 0; i < mRewards.Count; i++)
        {
            var reward = mRewards.getRewardAt(i)!;
            MissionsManager.Instance.purchase(reward.Type.ToString(), reward.Amount, shop: false);
            MissionsManager.Instance.purchaseCountPurchases();
        }
        MagicalShopManager.Instance.setSlotPurchased(slot);
    }

    protected override JsonObject getData()
    {
        var data = new JsonObject { ["slot"] = slot + 1 };
        if (mRewards.getRuneIDs().Concat(mRewards.getCreatureIDs()).FirstOrDefault() is { } id) data["nextEntityId"] = id.DeepClone();
        return data;
    }
}

public sealed class ManagerGameFlowActionGameActionMagicalShopPurchaseSlot(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("magicalshop/purchaseslot", E_MAGICAL_SHOP_PURCHASE_SLOT, "magical shop purchase slot", callbackWhenDone)
{
    protected override void __applyAction() => MagicalShopManager.Instance.incSlots();
}

/// <summary>Claims tiers of the battle pass.</summary>
/// <param name="tiers">For each tier whether its regular and its premium reward are claimed.</param>
public sealed class ManagerGameFlowActionGameActionBattlePassClaim(IReadOnlyDictionary<string, bool[]> tiers, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("battlePass/collect", E_BATTLEPASS_CLAIM, "battlePass/collect", callbackWhenDone)
{
    protected override bool IsPrecious => true;

    private IEnumerable<(string Sku, bool Premium)> Claims =>
        tiers.SelectMany(static tier => new[] { (tier.Key, false), (tier.Key, true) }.Where(claim => tier.Value[claim.Item2 ? 1 : 0]));

    protected override JsonObject getData() =>
        new() { ["claim"] = new JsonArray([.. Claims.Select(static claim => new JsonObject { ["sku"] = claim.Sku, ["premium"] = claim.Premium })]) };

    protected override void __replyToGameAction()
    {
        var status = !BattlePassManager.Instance.IsPremiumUnlocked() ? TrackingStatesManager.eBattlePassStatus.non_premium
            : BattlePassManager.Instance.SubscriptionType() == Sashes.TypeOf(Sashes.Premium) ? TrackingStatesManager.eBattlePassStatus.premium_plus
            : TrackingStatesManager.eBattlePassStatus.premium;
        foreach (var (sku, premium) in Claims)
        {
            TrackingStatesManager.Instance.TrackBattlePass(TrackingStatesManager.eBattlePassAction.collect,
                status, sku, BattlePassManager.Instance.CurrentSeasonSku(),
                premium ? TrackingStatesManager.eBattlePassSection.premium : TrackingStatesManager.eBattlePassSection.non_premium,
                TrackingStatesManager.eBattlePassReward.currency);
            if (BattlePassManager.Instance.GetTier(sku)?.DrawRewards(premium) is not { } rewards) continue;
            rewards.trackRewards(InboxTray.Letter.eSource.bpass, TrackingStatesManager.eWhere.Battlepass, null);
            rewards.collectRewards(TrackingStatesManager.eWhere.Battlepass, InboxTray.Letter.eSource.bpass, false);
            rewards.noteOutcome(ActionName, InboxTray.Letter.eSource.bpass);
        }
        base.__replyToGameAction();
    }
}
