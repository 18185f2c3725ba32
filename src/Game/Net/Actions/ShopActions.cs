/*
 * Covers spending and collecting: shop items, buildings, special offers, the magical shop, the
 * lottery and the battle pass. Where goods are granted in __applyAction, a pack is collected first
 * and the new balances are noted after it for __check, and getData can then name the ids the goods
 * received. The battle pass grants only in __replyToGameAction. Requests for offers change nothing
 * until __process hands the answer to its manager. No price is taken in these classes, so the
 * caller has to settle it before creating the action.
 */
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

public sealed class ManagerGameFlowActionGameActionShopPurchase(string shopSku) : ManagerGameFlowActionGameAction("shop/purchase", E_SHOP_PURCHASE, "shop purchase")
{
    /// <summary>
    /// Gives the order for balances too: the amount at an index belongs to the currency at the same
    /// index.
    /// </summary>
    private static readonly Currency.eType[] Compared = [Currency.eType.E_SOFT, Currency.eType.E_TICKETS, Currency.eType.E_ENERGY, Currency.eType.E_PVP_ENERGY];

    private double[] balances = [];
    private TRewardPack? mRewards;

    protected override bool MayCustomise => true;
    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        // Granted first and noted after, so that the balances contain the goods. The pack is kept
        // for its creature ids and for the outcome.
        mRewards = ShopManager.Instance.applyRewardsFromShop(shopSku, false);
        balances = Array.ConvertAll(Compared, PlayerProfile.Instance.getCurrency);
    }

    protected override bool __check(JsonObject response) => __agrees(response, Compared, balances);

    protected override JsonObject getData()
    {
        var data = new JsonObject { ["itemSku"] = shopSku };
        // Only the last id is sent: of 7, 8 and 9 the server gets 9. Without a pack or without
        // creatures the key is left out.
        if (mRewards?.getCreatureIDs() is { Count: > 0 } ids) data["creatureId"] = ids[^1].AsText();
        return data;
    }

    protected override void __replyToGameAction() => mRewards?.noteOutcome(ActionName, InboxTray.Letter.eSource.shp);

    /// <summary>
    /// Both counts wait for the server's answer, unlike the goods, which are granted at once. The
    /// answer's content is not read.
    /// </summary>
    protected override void __process(JsonObject? response)
    {
        if (shopSku == "creatureBox2") TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.NineCreatureBoxBought);
        MissionsManager.Instance.purchase(shopSku, 1, shop: true);
    }
}

/// <summary>Takes what a building of the town has made.</summary>
public abstract class BuildingAction(string name, IManagerGameFlowAction.eActionType type, string words, Currency.eType made, Action? callbackWhenDone) : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    /// <summary>
    /// What is held of the made currency after the collecting. This is the only balance that the
    /// answer is compared with.
    /// </summary>
    private double balance;

    protected override void __applyAction()
    {
        // Asks for the building's full maximum, however long it has been working. If no building
        // makes this currency the amount is 0.
        PlayerProfile.Instance.incCurrency(made, CurrenciesManager.Instance.BuildingOf(made)?.Max ?? 0);
        balance = PlayerProfile.Instance.getCurrency(made);
    }

    /// <summary>
    /// The field's name is derived from the currency, so a new kind of building needs no comparison
    /// of its own.
    /// </summary>
    protected override bool __check(JsonObject response) => __agrees(response, Currency.nameEnumToStr(made), balance);
}

/// <summary>
/// The currency given here selects the building, the balance and the compared field at once, so
/// these must not be set apart.
/// </summary>
public sealed class ManagerGameFlowActionGameActionCurrencyHC(Action? callbackWhenDone) : BuildingAction("currency/hc", E_CURRENCY_REFILL_HC, "refill HC building", Currency.eType.E_HARD, callbackWhenDone);
public sealed class ManagerGameFlowActionGameActionCurrencySC(Action? callbackWhenDone) : BuildingAction("currency/sc", E_CURRENCY_REFILL_SC, "refill SC building", Currency.eType.E_SOFT, callbackWhenDone);

/// <summary>Asks what is on offer for this player alone.</summary>
public sealed class ManagerGameFlowActionGameActionSpecialoffersGet(Action? callbackWhenDone, bool comesFromLogin) : ManagerGameFlowActionGameAction("specialoffers/get", E_SPECIAL_OFFERS_GET, "get special offers get", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool NeedToWaitProcessToReplayToGame => true;
    /// <summary>
    /// The server is told just one of two occasions: "GAME_ENTER" after the login, "SCHOOL" in any
    /// other case.
    /// </summary>
    protected override JsonObject getData() => new() { ["trigger"] = comesFromLogin ? "GAME_ENTER" : "SCHOOL" };

    protected override void __process(JsonObject? response)
    {
        // Without an answer the offers that are already there stay as they are.
        if (response is not null) ShopManager.Instance.addSpecialOffers(response);
    }
}

/// <summary>The offer of the magical shop, now or after a paid change.</summary>
public sealed class ManagerGameFlowActionGameActionMagicalShopGet(Action? callbackWhenDone, bool blocking) : ManagerGameFlowActionGameAction("magicalshop/get", E_MAGICAL_SHOP_GET, "magical shop get", callbackWhenDone)
{
    /// <summary>
    /// One flag sets both properties, so a request is either sent now and blocking, or neither of
    /// the two.
    /// </summary>
    public override bool SendNow => blocking;
    public override bool Block => blocking;
    protected override void __process(JsonObject? response) => MagicalShopManager.Instance.setOffer(response);
}

/// <summary>
/// Its answer replaces the offer in the same way as that of the plain request, but it is always
/// sent now and always blocks.
/// </summary>
public sealed class ManagerGameFlowActionGameActionMagicalShopRefresh(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("magicalshop/refresh", E_MAGICAL_SHOP_REFRESH, "magical shop refresh", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;
    protected override void __process(JsonObject? response) => MagicalShopManager.Instance.setOffer(response);
}

/// <summary>The price is paid. The goods are granted before the server hears of it, so that it learns their id.</summary>
/// <param name="slot">Counted from 0.</param>
public sealed class ManagerGameFlowActionGameActionMagicalShopPurchaseItem(int slot, TRewardPack rewards, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("magicalshop/purchaseitem", E_MAGICAL_SHOP_PURCHASE_ITEM, "magical shop purchase item", callbackWhenDone)
{
    /// <summary>
    /// A copy, so that joining and collecting here leave the pack in the shop's offer alone. The
    /// ids given to new runes and creatures are therefore read from this copy.
    /// </summary>
    private readonly TRewardPack mRewards = rewards.getCloned();

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        // Joined before the loop below, which counts what is left in the pack.
        mRewards.joinRewards();
        mRewards.trackRewards(InboxTray.Letter.eSource.mshp, TrackingStatesManager.eWhere.Magical_Shop, null);
        mRewards.collectRewards(TrackingStatesManager.eWhere.Magical_Shop, InboxTray.Letter.eSource.mshp, false);
        // Both mission calls run once for each reward in the pack, so a pack with two rewards
        // counts as two purchases.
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
        // The server counts slots from 1, the device from 0: slot 0 is sent as 1.
        var data = new JsonObject { ["slot"] = slot + 1 };
        // Takes the first rune id or, without runes, the first creature id: no runes and creatures
        // 41 and 42 give 41. It is cloned because a JSON node can have only one parent. Goods
        // without an id leave the key out.
        if (mRewards.getRuneIDs().Concat(mRewards.getCreatureIDs()).FirstOrDefault() is { } id) data["nextEntityId"] = id.DeepClone();
        return data;
    }
}

public sealed class ManagerGameFlowActionGameActionMagicalShopPurchaseSlot(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("magicalshop/purchaseslot", E_MAGICAL_SHOP_PURCHASE_SLOT, "magical shop purchase slot", callbackWhenDone)
{
    /// <summary>
    /// The slot is opened on the device at once. The request carries no data of its own, so the
    /// server learns only that one more was bought.
    /// </summary>
    protected override void __applyAction() => MagicalShopManager.Instance.incSlots();
}

/// <summary>Draws a scratch card. The callback gets its sku.</summary>
public sealed class ManagerGameFlowActionGameActionLotteryStart(bool isFree, Action<string>? callbackWhenDone) : ManagerGameFlowActionGameAction("lottery/start", E_LOTTERY_START, "get lottery start")
{
    /// <summary>
    /// Drawn when the object is created, which uses up a roll even if the action is never sent.
    /// Kept in a field, so that the server and the callback get the same card.
    /// </summary>
    private readonly string mSku = LotteryRewardsManager.Instance.getLotteryRewardSkuAt(RandomMD5.Instance.nextInt(LotteryRewardsManager.Instance.CountLotteryRewards));

    public override bool SendNow => true;
    protected override void __applyAction() => MissionsManager.Instance.useLottery(isFree);
    protected override JsonObject getData() => new() { ["lotterySku"] = mSku, ["isFree"] = isFree };
    /// <summary>
    /// The base gets no callback, as this one needs the sku. It is the device's own draw and not a
    /// value from the answer.
    /// </summary>
    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mSku);
}

/// <summary>Grants the prize of the card at once.</summary>
public sealed class ManagerGameFlowActionGameActionLotteryEnd(TSingleReward.eRewardType reward, int amount, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("lottery/end", E_LOTTERY_END, "get lottery end", callbackWhenDone)
{
    /// <summary>
    /// The order of the balances. Unlike a shop purchase, this also compares hard currency.
    /// </summary>
    private static readonly Currency.eType[] Compared = [Currency.eType.E_HARD, Currency.eType.E_SOFT, Currency.eType.E_TICKETS, Currency.eType.E_ENERGY];

    private double[] balances = [];
    private int mBooks;
    /// <summary>
    /// Renewed after the prize was collected, together with the balances and the books, so that all
    /// of them describe the same moment.
    /// </summary>
    private HeldGoods goods = new();

    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        var pack = new TRewardPack();
        pack.addReward(TSingleReward.createReward(reward, amount));
        pack.trackRewards(InboxTray.Letter.eSource.dlo, TrackingStatesManager.eWhere.Lottery, null);
        pack.collectRewards(TrackingStatesManager.eWhere.Lottery, InboxTray.Letter.eSource.dlo, false);
        // Has to follow the collecting, or the prize itself would show up as a difference from the
        // server.
        balances = Array.ConvertAll(Compared, PlayerProfile.Instance.getCurrency);
        (mBooks, goods) = (EvolveItemsManager.Instance.ObtainedBook, new());
        // The wait runs to the next natural day by the server's time, so the device's clock does
        // not decide it. It starts with each prize, as this action does not know whether the card
        // was free.
        FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_LOTTERY, TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1));
    }

    /// <summary>
    /// The single &amp; lets every comparison run, even after one has failed.
    /// </summary>
    protected override bool __check(JsonObject response) => __agrees(response, Compared, balances) & __agrees(response, "book", mBooks) & __agrees(response.Members("potions"), goods.Count)
        & __agrees(response.Members("gatchas"), goods.Count);

    protected override JsonObject getData() => new() { ["reward"] = reward.ToString(), ["amount"] = amount };
}

/// <summary>Claims tiers of the battle pass.</summary>
/// <param name="tiers">For each tier whether its regular and its premium reward are claimed.</param>
public sealed class ManagerGameFlowActionGameActionBattlePassClaim(IReadOnlyDictionary<string, bool[]> tiers, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("battlePass/collect", E_BATTLEPASS_CLAIM, "battlePass/collect", callbackWhenDone)
{
    protected override bool IsPrecious => true;

    /// <summary>
    /// Index 0 stands for the regular reward and index 1 for the premium one, so each array needs
    /// two entries. Tier "a" with true, false and tier "b" with true, true give (a, regular), (b,
    /// regular), (b, premium). The query runs anew at each use, so the tiers must not change
    /// between the request and the grant.
    /// </summary>
    private IEnumerable<(string Sku, bool Premium)> Claims => tiers.SelectMany(static tier => new[] { (tier.Key, false), (tier.Key, true) }.Where(claim => tier.Value[claim.Item2 ? 1 : 0]));

    protected override JsonObject getData() => new() { ["claim"] = new JsonArray([.. Claims.Select(static claim => new JsonObject { ["sku"] = claim.Sku, ["premium"] = claim.Premium })]) };

    /// <summary>
    /// The grant comes here and not in __applyAction, so the rewards follow the claim and no
    /// balances are noted for comparison.
    /// </summary>
    protected override void __replyToGameAction()
    {
        foreach (var (sku, premium) in Claims)
        {
            // A claim without rewards is passed over and the others still go on, though the
            // request names it too.
            if (BattlePassManager.Instance.GetTierRewards(sku, premium) is not { } rewards) continue;
            rewards.trackRewards(InboxTray.Letter.eSource.bpass, TrackingStatesManager.eWhere.Battlepass, null);
            rewards.collectRewards(TrackingStatesManager.eWhere.Battlepass, InboxTray.Letter.eSource.bpass, false);
            rewards.noteOutcome(ActionName, InboxTray.Letter.eSource.bpass);
        }
        // Last, so that what the base sets off finds all the claimed rewards already granted.
        base.__replyToGameAction();
    }
}
