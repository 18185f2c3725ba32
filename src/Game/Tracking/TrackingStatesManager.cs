namespace Stonewake.Game.Tracking;

/// <summary>The catalogue of tracked events. Nothing is sent before a tracking session has started.</summary>
public sealed partial class TrackingStatesManager
{
    private readonly Dictionary<ePersistedValue, int> mPersistedData = [];

    public static TrackingStatesManager Instance => SingletonManager.Get<TrackingStatesManager>();

    public void TrackStwkEcoEarn(eCurrency currency, eWhere where, int amountBefore, int amountAfter) { }
    public void TrackStwkEcoEarnInbox(eCurrency currency, eWhere where, int amountBefore, int amountAfter) { }
    public void TrackStwkEcoSpent(eCurrency currency, eWhere where, string sku, int amountBefore, int amountAfter) { }
    public void TrackStwkEcoSpent(Currency.eType currency, eWhere where, string sku, int amountBefore, int amountAfter) { }
    public void TrackStwkMonster(string creatureId, eNewCreature action, string gatchaSku) { }
    public void TrackStwkMonsterSold(string creatureId, eNewCreature action) { }
    public void TrackStwkAction(string runeSku, eRuneAction action) { }

    public void TrackIAP(string sku, string transactionId) { }
    public void TrackIAPFunnel(eIAPStep step, string sku) { }
    public void TrackCustomPlayerIAP(string sku, string transactionId) { }
    public void TrackCustomPlayerIAPSecondaryStore(string sku) { }
    public void TrackNECAction(eNECAction action, eCurrency currency, int amount, string screen) { }
    public void addSkuShownOnShop(string sku) { }
    public void TrackSpecialOffer(Special_Offer_Action action, string offerSku) { }
    public void TrackLottery(eLotteryAction action, bool isPaid) { }
    public void TrackDropRate() { }

    public static eCurrency getEvolutionItemCurrencyType(string sku)
    {
        var big = EvolveItemsManager.Instance.getSizeBySku(sku) == EvolveItemsManager.TEvolveItem.eSize.E_BIG;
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

    /// <summary>Raises a counter that the server keeps.</summary>
    public void incPersistedValue(ePersistedValue name)
    {
        mPersistedData[name] = mPersistedData.GetValueOrDefault(name) + 1;
        ManagerGameFlow.getThis().addActionValuesTrackingSet(name.ToString(), mPersistedData[name].ToString(System.Globalization.CultureInfo.InvariantCulture));
    }

    public void setTrackingValues(JsonObject? values)
    {
        foreach (var (name, value) in values ?? [])
            if (Enum.TryParse<ePersistedValue>(name, out var counter)) mPersistedData[counter] = value.AsInt();
    }
}
