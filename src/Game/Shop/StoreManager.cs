namespace Stonewake.Game.Shop;

/// <summary>What the game wants of a platform's store. It answers with the events that <see cref="StoreManager.onNativeEventStore"/> reads.</summary>
public interface IPlatformStore
{
    void Store_Initialise(IReadOnlyList<string> productIds);
    /// <summary>Once a frame.</summary>
    void Store_Update();
    /// <summary>The player wants to buy it.</summary>
    void Store_RequestProduct(string sku);
    /// <summary>The game server has decided about a purchase.</summary>
    void Store_ConsumeProduct(string purchaseData, string signature);
    bool Store_CanMakePayments();
    void Store_onReceivedPublicKey(string key);
}

/// <summary>
/// Between the game and the platform's store. Whatever was bought there counts once the game server has verified it, one purchase after the other.
/// </summary>
public sealed class StoreManager : Component
{
    /// <summary>Hears what becomes of purchases.</summary>
    public abstract class StoreListenerBase
    {
        public virtual void onPurchaseCompleted(string sku, string strTransactionID, JsonObject? kReceiptJSON, string strPlatformOrderID) { }
        public virtual void onPurchaseCancelled(string sku, string strTransactionID) { }
        public virtual void onPurchaseFailed(string sku, string strTransactionID) { }
        public virtual void onAddPendingTransaction(JsonObject kTransaction) { }
        public virtual void onPurchaseVerificationResult(string strTransactionID, int iResultCode) { }
        public virtual void onConsumeItem(string strPurchaseData, string strSignature) { }
        public virtual void onStoreIsReady() { }
        public virtual void onIAPPromotedReceived(string strSku) { }
        public virtual void onStoreIosInitFail(int errorCode) { }
    }

    /// <param name="m_strLocalisedPrice">With its currency, as the player reads it.</param>
    public sealed record StoreProduct(string m_strSKU, string m_strLocalisedPrice,
        string m_strCurrencySymbol, string m_strCurrencyCode, float m_fPrice, float m_fLocalisedPriceValue);

    private const string VERIFY_ENDPOINT = "/api/googlePayment/apply";
    private const float TIME_BETWEEN_VERIFICATION_RETRIES = 5000;

    private readonly List<StoreListenerBase> m_kStoreListeners = [];
    private readonly List<JsonObject> m_kPendingTransactions = [];
    private readonly Dictionary<string, StoreProduct> m_kStoreProducts = [];
    private readonly DeltaTimer m_kStorePendingVerificationRequestRetryTimer = new(usesTicks: true);
    private JsonObject? m_kPendingTransactionBeingVerified;
    private bool m_bInitialised, m_bInitialising, m_bShopReady;

    public static StoreManager SharedInstance => GameContext.SharedInstance.AddMainComponent<StoreManager>();

    /// <summary>The store of this platform.</summary>
    public IPlatformStore Platform { get; set; } = new LocalStore();

    public bool IsInitialised() => m_bInitialised;

    /// <summary>It has told what it sells.</summary>
    public bool IsShopReady() => m_bInitialised && m_bShopReady;
    public bool CanMakePayments() => IsShopReady() && Platform.Store_CanMakePayments();
    public StoreProduct? GetStoreProduct(string sku) => m_kStoreProducts.GetValueOrDefault(sku);
    public void RequestProduct(string sku) => Platform.Store_RequestProduct(sku);
    public void onReceivedPublicKey(string key) => Platform.Store_onReceivedPublicKey(key);

    public void AddListener(StoreListenerBase listener)
    {
        if (!m_kStoreListeners.Contains(listener)) m_kStoreListeners.Add(listener);
    }

    public void Initialise(IReadOnlyList<string> productIds)
    {
        (m_bInitialising, m_bShopReady) = (true, false);
        if (productIds.Count > 0) Platform.Store_Initialise(productIds);
    }

    public void ConsumeOrDiscardProduct(string purchaseData, string signature)
    {
        Platform.Store_ConsumeProduct(purchaseData, signature);
        Tell(listener => listener.onConsumeItem(purchaseData, signature));
    }

    /// <summary>The store has something to say: {"EVENT_NAME": ..., "EVENT_PARAMS": {...}}. What nobody knows is left out.</summary>
    public void onNativeEventStore(string text)
    {
        var happened = JsonReading.Parse(text);
        var details = happened.Members("EVENT_PARAMS") ?? [];
        var (sku, transaction) = (details.Text("sku"), details.Text("transactionID"));
        switch (happened.Text("EVENT_NAME"))
        {
            case "StoreInitialisationFinished":
                (m_bInitialised, m_bInitialising) = (true, false);
                break;
            case "StoreGetProducts" when !m_bShopReady && details.Items("products") is { Count: > 0 } products:
                m_kStoreProducts.Clear();
                foreach (var product in products.OfType<JsonObject>()) m_kStoreProducts[product.Text("sku")] = Read(product);
                m_bShopReady = true;
                Tell(static listener => listener.onStoreIsReady());
                break;
            case "StoreVerifyPurchase":
                details = (JsonObject)details.DeepClone();
                Tell(listener => listener.onAddPendingTransaction(details));
                m_kPendingTransactions.Add(details);
                break;
            case "StoreTransactionFinished":
                var receipt = JsonReading.Parse(details.Text("receipt")) as JsonObject;
                Tell(listener => listener.onPurchaseCompleted(sku, receipt.Text("purchaseToken"), receipt, "NULL"));
                break;
            case "StoreTransactionCancelled":
                Tell(listener => listener.onPurchaseCancelled(sku, transaction));
                break;
            case "StoreTransactionFailed":
                Tell(listener => listener.onPurchaseFailed(sku, transaction));
                break;
            case "StoreIAPPromoted":
                Tell(listener => listener.onIAPPromotedReceived(sku));
                break;
            case "StoreIosInitFail":
                Tell(listener => listener.onStoreIosInitFail(details.Int("errorCode")));
                break;
        }
    }

    protected override void OnFrame()
    {
        if (!m_bInitialised && !m_bInitialising) return;
        Platform.Store_Update();
        if (!m_bInitialised) return;
        if (!GameSessionManager.SharedInstance.IsLogged())
        {
            // Nobody will hear the answer; it is asked for again.
            if (m_kPendingTransactionBeingVerified is { } unheard) m_kPendingTransactions.Insert(0, unheard);
            m_kPendingTransactionBeingVerified = null;
        }
        else if (m_kPendingTransactionBeingVerified is null && m_kPendingTransactions.Count > 0 && m_kStorePendingVerificationRequestRetryTimer.IsFinished())
        {
            m_kPendingTransactionBeingVerified = m_kPendingTransactions[0];
            m_kPendingTransactions.RemoveAt(0);
            Verify(m_kPendingTransactionBeingVerified);
        }
    }

    private void Verify(JsonObject transaction)
    {
        var purchase = JsonReading.Parse(transaction.Text("purchaseData")) as JsonObject;
        var parameters = new Dictionary<string, string>
        {
            ["signature"] = transaction.Text("signature"), ["deviceId"] = World.Current.Preferences.GetText("NORVSERVICES.LastProfileID", "NULL")
        };
        if (GetStoreProduct(purchase.Text("productId")) is { } product) parameters["localPrice"] = product.m_strLocalisedPrice;
        ServerManager.SharedInstance.AskWithText(VERIFY_ENDPOINT, transaction.Text("purchaseData"), [200, 402, 404, 406, 409, 500, 503], (status, _) =>
        {
            if (m_kPendingTransactionBeingVerified == transaction) OnVerifyPurchaseResponse(transaction, purchase, status);
        }, parameters);
    }

    private void OnVerifyPurchaseResponse(JsonObject transaction, JsonObject? purchase, int code)
    {
        m_kPendingTransactionBeingVerified = null;
        var (sku, order) = (purchase.Text("productId"), purchase.Text("orderId"));
        Tell(listener => listener.onPurchaseVerificationResult(order, code));
        if (code is 200 or 409 or 402 or 404 or 406)
        {
            ConsumeOrDiscardProduct(transaction.Text("purchaseData"), transaction.Text("signature"));
            if (code is 200 or 409) Tell(listener => listener.onPurchaseCompleted(sku, order, purchase, order));
            else Tell(listener => listener.onPurchaseFailed(sku, order));
            return;
        }
        // The server is busy or out of reach. What was paid is not forgotten.
        m_kPendingTransactions.Add(transaction);
        m_kStorePendingVerificationRequestRetryTimer.Start(TIME_BETWEEN_VERIFICATION_RETRIES, false);
    }

    private void Tell(Action<StoreListenerBase> what) => m_kStoreListeners.ForEach(what);

    private static StoreProduct Read(JsonObject product) => new(product.Text("sku"),
        StringUtils.DecodeEncodedNonAsciiCharacters(product.Text("localisedPriceStr")),
        StringUtils.DecodeEncodedNonAsciiCharacters(product.Text("currencySymbol")),
        product.Text("currencyCode"), Rounded(product.Number("price")), Rounded(product.Number("localisedPrice")));

    private static float Rounded(double price) => (float)Math.Round(price, 2);
}

internal static class StoreEvents
{
    [NativeEvent("EventTypeStore")] private static void Hear(string text) => StoreManager.SharedInstance.onNativeEventStore(text);
}
