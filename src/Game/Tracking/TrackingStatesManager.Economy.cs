/*
 * Reports currency movements, purchases, shop visits and offers, and what is done with creatures,
 * runes and skins. Methods look up the item concerned and send nothing if tracking is off or the
 * lookup fails; the two custom purchase events depend on ManagerVEXO.CanTrack, the others on
 * mCanTrack. Spending passes from the game's currency type through Tracked into one method that
 * works out the amounts. Purchase and offer counts are persisted, so whether a count is raised
 * before or after it is read decides what an event says.
 */
namespace Stonewake.Game.Tracking;

/// <summary>What is earned, spent and bought, and what becomes of creatures and runes.</summary>
public sealed partial class TrackingStatesManager
{
    /// <summary>
    /// Holds each sku once, in the order first shown: A, B, A is read back as "A,B". It grows until
    /// resetSkusShownOnShop is called.
    /// </summary>
    private readonly List<string> mSkusShownOnShop = [];

    /// <summary>Held for the shop.</summary>
    public string ShopComesFrom { get; set; } = "";
    public double TimeStampWhenEnterToShop { get; set; }

    public void addSkuShownOnShop(string sku)
    {
        if (!mSkusShownOnShop.Contains(sku)) mSkusShownOnShop.Add(sku);
    }

    public void resetSkusShownOnShop() => mSkusShownOnShop.Clear();
    public string getSkusShownOnShop() => string.Join(',', mSkusShownOnShop);

    /// <summary>
    /// Differs from the inbox method below only in the Gift_Box flag.
    /// </summary>
    public void TrackStwkEcoEarn(eCurrency currency, eWhere where, int amountBefore, int amountAfter) =>
        TrackEarning(currency, where, amountBefore, amountAfter, isLetter: false);

    public void TrackStwkEcoEarnInbox(eCurrency currency, eWhere where, int amountBefore, int amountAfter) =>
        TrackEarning(currency, where, amountBefore, amountAfter, isLetter: true);

    private void TrackEarning(eCurrency currency, eWhere where, int before, int after, bool isLetter)
    {
        // The delta has no sign: from 100 to 150 it is 50, with 150 as the balance.
        if (mCanTrack) SendBoth("STWK_ECO_EARN", "custom.gameplay.ecoearn",
            ("Currency", currency), ("Amount_Delta", Math.Abs(after - before)), ("Amount_Balance", after), ("Gift_Box", isLetter), ("Eco_Group", where), Lvl);
    }

    /// <param name="amountAfter">-1 if nobody knows it.</param>
    public void TrackStwkEcoSpent(eCurrency currency, eWhere where, string sku, int amountBefore, int amountAfter)
    {
        if (!mCanTrack) return;
        // An unknown balance after having nothing counts as 0, so the delta becomes 0 and not 1.
        var balance = amountAfter == -1 && amountBefore == 0 ? 0 : amountAfter;
        // Only the small soulstone and the small chest can be free, each with its own freebie
        // type. The answer is the one FreebiesManager gives at the moment of this call.
        var isFree = currency == eCurrency.Small_Soulstone && FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_STONE)
            || currency == eCurrency.Small_Chest && FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_CHEST);
        // What costs nothing was not among the player's things before.
        if (isFree) (amountBefore, balance) = (amountBefore + 1, balance + 1);
        // For a free item both amounts were raised by 1, which leaves the delta as it was: 3
        // before and 2 after are sent as a balance of 3 and a delta of 1.
        SendBoth("STWK_ECO_SPENT", "custom.gameplay.ecospent",
            ("Currency", currency), ("Amount_Delta", Math.Abs(amountBefore - balance)),
            ("Amount_Balance", balance), ("Eco_Group", where), ("Item", sku), ("Free_Item", isFree), Lvl);
    }

    /// <summary>
    /// Currencies that Tracked doesn't map are passed over without an event.
    /// </summary>
    public void TrackStwkEcoSpent(Currency.eType currency, eWhere where, string sku, int amountBefore, int amountAfter)
    {
        if (mCanTrack && Tracked(currency) is { } known) TrackStwkEcoSpent(known, where, sku, amountBefore, amountAfter);
    }

    /// <summary>A price that has just been taken.</summary>
    public void TrackPaid(Currency.eType currency, eWhere where, string sku, int price)
    {
        // The price is added back to rebuild the earlier amount: 70 left after paying 30 gives 100
        // before. Calling this ahead of the charge would shift both amounts by the price.
        var left = (int)PlayerProfile.Instance.getCurrency(currency);
        TrackStwkEcoSpent(currency, where, sku, left + price, left);
    }

    /// <summary>None for what nobody counts.</summary>
    private static eCurrency? Tracked(Currency.eType currency) => currency switch
    {
        Currency.eType.E_SOFT => eCurrency.SC,
        Currency.eType.E_HARD => eCurrency.HC,
        Currency.eType.E_PVP_ENERGY => eCurrency.PvE_NRG,
        Currency.eType.E_TICKETS => eCurrency.Instant_Tickets,
        Currency.eType.E_REPUTATION_POINT => eCurrency.Reputation_pts,
        Currency.eType.E_CREATURE_PART_1_STAR => eCurrency.Creature_Part_1,
        Currency.eType.E_CREATURE_PART_2_STAR => eCurrency.Creature_Part_2,
        Currency.eType.E_CREATURE_PART_3_STAR => eCurrency.Creature_Part_3,
        Currency.eType.E_CREATURE_PART_4_STAR => eCurrency.Creature_Part_4,
        Currency.eType.E_CREATURE_PART_SPECIAL => eCurrency.Creature_Part_Special,
        Currency.eType.E_GUILD_COIN => eCurrency.Guild_Coin,
        Currency.eType.E_ESSENCE => eCurrency.Essence,
        Currency.eType.E_RED_ENVELOPE => eCurrency.redEnvelope,
        _ => null,
    };

    /// <summary>A purchase with real money.</summary>
    public void TrackIAP(string sku, string transactionId)
    {
        if (!mCanTrack || ShopManager.Instance.get(sku) is not { } item) return;
        // If no event can be obtained, only this part is skipped and Pack_Collection stays as it
        // is; the purchase events below are still sent and the purchase is still counted.
        if (TrackingManager.SharedInstance.GetNewTrackingEvent("03_IAP", true) is { } bought)
        {
            incPersistedValue(ePersistedValue.Pack_Collection);
            Send(bought, ("Last_Map", PersistenceManager.Instance.LastMapPlayed),
                ("Money_Currency", item.CurrencyCode), ("Money_IAP", (float)item.Price), ("Object_ID", sku),
                ("PStore_Visits", __getPersistedValueInt(ePersistedValue.PStore_Visits)),
                ("Transaction_ID", transactionId), XP, ("Triggered", ShopManager.Instance.isSpecialOffer(sku)));
        }
        Tell("fb_Purchased", "af_purchase");
        // The total must be read before it is raised on the next line. The other way round it
        // would be at least 1 here, and the first purchase would never be told.
        if (__getPersistedValueInt(ePersistedValue.totalPSPurchases) == 0) Tell("fb_first_purchase", "af_first_purchase");
        incPersistedValue(ePersistedValue.totalPSPurchases);

        // Sends the same purchase under two event names, because each receiver has its own
        // parameter names. Only the first carries the profile id, and only the second a quantity.
        void Tell(string facebook, string appsFlyer)
        {
            Send(facebook, ("fb_def_logPurchase", item.LocalizedPriceNoSymbol),
                ("fb_def_currency", item.CurrencyCode), ("VEXOProfileID", VEXOManager.SharedInstance.GetProfileID()));
            Send(appsFlyer, ("af_def_logPurchase", item.LocalizedPriceNoSymbol), ("af_def_currency", item.CurrencyCode), ("af_quantity", 1));
        }
    }

    /// <summary>
    /// Reads the purchase total without raising it. The total includes this purchase only if
    /// TrackIAP has already run for it.
    /// </summary>
    public void TrackCustomPlayerIAP(string sku, string transactionId)
    {
        if (!ManagerVEXO.CanTrack || ShopManager.Instance.get(sku) is not { } item) return;
        // Both transaction fields carry the same id.
        Send("custom.player.iap",
            ("storeTransactionID", transactionId), ("halvernTransactionID", transactionId), ("itemID", sku),
            ("playerProgress", LevelText), ("promotionType", PromotionOf(sku)), ("moneyCurrency", item.CurrencyCode),
            ("moneyIAP", item.LocalizedPriceNoSymbol), ("totalPurchases", __getPersistedValueInt(ePersistedValue.totalPSPurchases)),
            ("totalStoreVisits", __getPersistedValueInt(ePersistedValue.Store_Visits)));
    }

    public void TrackIAPFunnel(eIAPStep step, string sku)
    {
        if (!mCanTrack || ShopManager.Instance.get(sku) is not { } item) return;
        Send("STWK_IAP_FUNNEL", ("IAP_Step", step), ("Payer", PersistenceManager.Instance.HasSuccessfullPurchases),
            ("Money_Currency", item.CurrencyCode), ("Money_IAP", (float)item.Price), ("Object_ID", sku), XP);
    }

    /// <summary>A purchase with the game's own money.</summary>
    public void TrackCustomPlayerIAPSecondaryStore(string sku)
    {
        // The event is asked for last, once tracking is allowed and the item is known. If it can't
        // be had, the purchase isn't counted either.
        if (!ManagerVEXO.CanTrack || ShopManager.Instance.get(sku) is not { } item
            || TrackingManager.SharedInstance.GetNewTrackingEvent("custom.player.iap.secondaryStore", true) is not { } bought) return;
        // Raised before the total is read below, so the first purchase reports 1.
        incPersistedValue(ePersistedValue.totalSSPurchases);
        // Red envelopes are taken out although Tracked knows them; they are then sent like a
        // currency without a mapping, with no name.
        var currency = item.CurrencyType == Currency.eType.E_RED_ENVELOPE ? null : Tracked(item.CurrencyType);
        Send(bought, ("itemID", sku), ("itemQuantity", 1), ("promotionType", PromotionOf(sku)),
            ("currency", currency?.ToString() ?? ""), ("moneyIAP", (float)item.Price), ("playerProgress", LevelText),
            ("totalPurchases", __getPersistedValueInt(ePersistedValue.totalSSPurchases)));
    }

    /// <summary>
    /// Without an offer the word "null" is sent as text, not a missing value.
    /// </summary>
    private static string PromotionOf(string sku) => ShopManager.Instance.isSpecialOffer(sku) ? "Exclusive_SpecialOffer" : "null";

    public void TrackShopEntry(string button)
    {
        // The "(Clone)" mark is cut from the button's name, so "Buy(Clone)" and "Buy" are counted
        // as one button.
        if (mCanTrack)
            SendBoth("STWK_SHOP_ENTRY", "custom.player.shopentry",
                ("Screen_Shop", UIManager.Instance.getTopElementName("")), ("Button", button.Replace("(Clone)", "")));
    }

    /// <summary>The player was short of something. Only what the shop has most of is counted.</summary>
    public void TrackNECAction(eNECAction action, Currency.eType missing, int amount, string screen)
    {
        if (!mCanTrack) return;
        eCurrency? currency = missing switch
        {
            Currency.eType.E_SOFT => eCurrency.SC,
            Currency.eType.E_HARD => eCurrency.HC,
            Currency.eType.E_ENERGY => eCurrency.PvE_NRG,
            _ => null
        };
        // Only the three currencies above lead to an event; for the others nothing is sent.
        if (currency is { } known) Send("STWK_NEC_POPUP", ("NEC_Action", action), ("Currency", known), ("Amount", amount), ("Screen", screen));
    }

    public void TrackSpecialOffer(Special_Offer_Action action, string offerSku)
    {
        if (!mCanTrack || TrackingManager.SharedInstance.GetNewTrackingEvent("STWK_SPECIAL_OFFER", true) is not { } offer) return;
        // Counted under the offer's sku and the action, such as "offer1_Shown", and before
        // sending, so the numbers in the event include this time.
        PersistenceManager.Instance.incSpecialOffer($"{offerSku}_{action}");
        Send(offer, ("Special_Offer_Action", action), ("Opened_nb", Times(Special_Offer_Action.Opened)),
            ("Shown_nb", Times(Special_Offer_Action.Shown)), ("Object_ID", offerSku));

        // The key must be built exactly as in the counting call above, or the counts read here
        // would belong to another entry.
        int Times(Special_Offer_Action what) => PersistenceManager.Instance.getSpecialOffer($"{offerSku}_{what}");
    }

    public void TrackLottery(eLotteryAction action, bool isPaid)
    {
        // An enum name can't contain a hyphen, so this one action gets its text by hand.
        if (mCanTrack) Send("STWK_LOTTERY", ("Lottery_Action", action == eLotteryAction.Re_Play ? "Re-Play" : action.ToString()), ("Lottery_paid", isPaid));
    }

    public void TrackDropRate()
    {
        if (mCanTrack) Send("STWK_DROP_RATE", ("User_Country", Account.Text("country")));
    }

    /// <param name="gatchaSku">The stone that it came from.</param>
    public void TrackStwkMonster(string creatureId, eNewCreature action, string gatchaSku)
    {
        // The creature's current rank and level are sent, so the lookup must still find it: report
        // a sold creature while CreatureManager still holds it.
        if (mCanTrack && CreatureManager.Instance.get(creatureId) is { } creature) TellOf(creature, action, creature.Rank, creature.Level, StoneOf(gatchaSku, action));
    }

    public void TrackStwkMonsterSold(string creatureId, eNewCreature action) => TrackStwkMonster(creatureId, action, "");

    public void TrackStwkMonsterLevelUp(string creatureId, eNewCreature action, int rank, int level)
    {
        // Rank and level come from the caller here, not from the creature, and no stone is named.
        if (mCanTrack && CreatureManager.Instance.get(creatureId) is { } creature) TellOf(creature, action, rank, level, null);
    }

    /// <summary>
    /// Builds the event for both methods above, so a parameter added here reaches gains, sales and
    /// level-ups alike.
    /// </summary>
    private static void TellOf(CreatureData creature, eNewCreature action, int rank, int level, string? stone) => SendBoth("STWK_MONSTER",
        "custom.gameplay.monster",
        ("Monster_Name", creature.TrackingName), ("Monster_Action", action),
        ("Monster_Purple_Stars", creature.HeroicRank), ("Monster_Heroic_stat", creature.HeroicStat),
        ("Monster_Level", level), ("Monster_Stars", rank), Lvl, ("Stone_Id", stone));

    private static string? StoneOf(string sku, eNewCreature action)
    {
        if (sku.Length == 0) return null;
        var stones = GatchaManager.Instance;
        // The first name found wins, in the order stone, stone part, joker, joker part, exclusive
        // stone. For an exclusive stone the action decides: New_Soulstone takes the name of the
        // whole stone, any other action that of its part. If none has a name, the sku itself is
        // sent, so an unknown stone can still be told apart.
        return NotEmpty(stones.getStone(sku)?.TrackingName) ?? NotEmpty(stones.getStonePart(sku)?.TrackingPartName)
            ?? NotEmpty(stones.getJoker(sku)?.TrackingName) ?? NotEmpty(stones.getJokerPart(sku)?.TrackingPartName)
            ?? NotEmpty(action == eNewCreature.New_Soulstone
                ? ExclusiveStonesManager.Instance.get(sku)?.TrackingName
                : ExclusiveStonesManager.Instance.get(sku)?.TrackingPartName)
            ?? sku;
    }

    public void TrackStwkAction(string runeSku, eRuneAction action)
    {
        // An upgrade is reported with the level it leads to: a rune at 4 is sent as 5. That holds
        // only if this is called before the rune's own level goes up.
        if (mCanTrack && RuneManager.Instance.getRune(runeSku) is { } rune) SendBoth("STWK_ACTION", "game.rune_action",
            ("Rune_Name", rune.TrackingName), ("Rune_Action", action), ("Rune_Level", rune.Level + (action == eRuneAction.Upgrade ? 1 : 0)), Lvl);
    }

    public void TrackSkinAction(eSkinAction action, string skinId)
    {
        // A skin can list several creatures, and the first one stands for it in the event. The
        // list needs at least one entry, as index 0 is read without a check.
        if (mCanTrack && SkinsManager.Instance.getSkin(skinId) is { } skin && CreatureManager.Instance.get(skin.CreatureSkus[0]) is { } creature)
            SendBoth("STWK_SKIN_ACTION", "custom.game.skin_action",
                ("skin_action", action), ("Monster_Name", creature.TrackingName), Lvl);
    }

    public static eCurrency getEvolutionItemCurrencyType(string sku)
    {
        // Every size other than E_BIG counts as small.
        var big = EvolveItemsManager.Instance.getSizeBySku(sku) == EvolveItemsManager.TEvolveItem.eSize.E_BIG;
        // A type without a case of its own ends up as water, so a newly added type would be
        // counted there until it gets a line here.
        return EvolveItemsManager.Instance.getTypeBySku(sku) switch
        {
            EvolveItemsManager.TEvolveItem.eType.E_FIRE => big ? eCurrency.Fire_Big : eCurrency.Fire_Small,
            EvolveItemsManager.TEvolveItem.eType.E_AIR => big ? eCurrency.Air_Big : eCurrency.Air_Small,
            EvolveItemsManager.TEvolveItem.eType.E_EARTH => big ? eCurrency.Earth_Big : eCurrency.Earth_Small,
            EvolveItemsManager.TEvolveItem.eType.E_CHIMERA => big ? eCurrency.Chimera_Big : eCurrency.Chimera_Small,
            EvolveItemsManager.TEvolveItem.eType.E_ANIMA => big ? eCurrency.Anima_Big : eCurrency.Anima_Small,
            EvolveItemsManager.TEvolveItem.eType.E_MATERIA => big ? eCurrency.Materia_Big : eCurrency.Materia_Small,
            _ => big ? eCurrency.Water_Big : eCurrency.Water_Small,
        };
    }
}
