using Stonewake.Engine.Ui;

namespace Stonewake.Game.Shop;

/// <summary>Where there is no store, the game's own server plays one. It sells for play money, of which every month brings some. With another
/// server there are only the prices that the content names, and nothing can be paid.</summary>
public sealed class LocalStore : IPlatformStore
{
    private const string KEY_UNVERIFIED = "Store.Unverified", Products = "/api/store/products", Orders = "/api/store/order";

    /// <summary>Seconds until a server that does not answer is asked again.</summary>
    private const double Patience = 5;

    private IReadOnlyList<string> mIds = [];
    private double askAt;

    private static PreferenceStore Preferences => World.Current.Preferences;
    private static string Player => GameSessionManager.SharedInstance.GetUID();

    public void Store_Initialise(IReadOnlyList<string> productIds) => (mIds, askAt) = (productIds, 0);

    public void Store_Update()
    {
        if (!GameSessionManager.SharedInstance.IsLogged() || World.Current.Clock.RealTime < askAt) return;
        if (!ServerManager.SharedInstance.IsOwnServer)
        {
            Open(mIds.Select(ShopManager.Instance.get).OfType<ShopManager.TItem>().Select(static item => new JsonObject
            {
                ["sku"] = item.Sku, ["price"] = item.Price, ["localisedPrice"] = item.Price,
                ["localisedPriceStr"] = TranslationsManager.Instance.translatePriceAndCurrency(UIUtils.formatMoney(item.Price), item.ContentCurrencyCode),
                ["currencySymbol"] = item.ContentCurrencyCode, ["currencyCode"] = item.ContentCurrencyCode,
            }));
            return;
        }
        askAt = World.Current.Clock.RealTime + Patience;
        ServerManager.SharedInstance.Ask(Products, null, [200], (status, reply) =>
        {
            if (status != 200) return;
            Open((reply.Items("products") ?? []).Where(product => mIds.Contains(product.Text("sku"))).Select(static product => product!.DeepClone()));
            // What a run before this one could not bring to an end.
            foreach (var purchase in Unverified().Where(static purchase => purchase.Text("buyer") == Player)) Tell("StoreVerifyPurchase", purchase);
        });
    }

    public void Store_RequestProduct(string sku) => ServerManager.SharedInstance.Ask(Products, null, [200], (status, reply) =>
    {
        if (reply.Items("products")?.FirstOrDefault(product => product.Text("sku") == sku) is not JsonObject product)
        {
            Tell("StoreTransactionFailed", new() { ["sku"] = sku });
            return;
        }
        var dialog = PopupManager.Instance.open<PopupStorePurchase>(layer: UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        dialog.setPurchase(TranslationsManager.Instance.get(ShopManager.Instance.get(sku)?.TIDTitle ?? ""),
            product.Number("localisedPrice"), reply.Number("money"),
            () => Order(sku), () => Tell("StoreTransactionCancelled", new() { ["sku"] = sku }));
    });

    public void Store_ConsumeProduct(string purchaseData, string signature) => Keep(Unverified().Where(purchase => purchase.Text("signature") != signature));
    public bool Store_CanMakePayments() => ServerManager.SharedInstance.IsOwnServer;

    /// <summary>The server checks its own signatures.</summary>
    public void Store_onReceivedPublicKey(string key) { }

    private void Open(IEnumerable<JsonNode> products)
    {
        askAt = double.PositiveInfinity;
        Tell("StoreInitialisationFinished", []);
        Tell("StoreGetProducts", new() { ["products"] = new JsonArray([.. products]) });
    }

    private static void Order(string sku) => ServerManager.SharedInstance.Ask(Orders, new() { ["productId"] = sku }, [200, 404], (status, reply) =>
    {
        if (status != 200 || reply is not JsonObject order)
        {
            Tell("StoreTransactionFailed", new() { ["sku"] = sku });
            return;
        }
        var purchase = (JsonObject)order.DeepClone();
        purchase["buyer"] = Player;
        // Stored before anything else, so that a crash loses no purchase.
        Keep(Unverified().Append(purchase));
        Tell("StoreVerifyPurchase", purchase);
    });

    private static JsonObject[] Unverified() => [.. (JsonReading.Parse(Preferences.GetText(KEY_UNVERIFIED)) as JsonArray ?? []).OfType<JsonObject>()];

    private static void Keep(IEnumerable<JsonObject> purchases)
    {
        Preferences.SetText(KEY_UNVERIFIED, new JsonArray([.. purchases.Select(static purchase => purchase.DeepClone())]).ToJsonString());
        Preferences.Save();
    }

    private static void Tell(string name, JsonObject details) =>
        NativeEventsManager.onNativeEvent(new JsonObject { ["EVENT_TYPE"] = "EventTypeStore", ["EVENT_NAME"] = name, ["EVENT_PARAMS"] = details.DeepClone() }
            .ToJsonString());
}

/// <summary>The one question of a store: shall this be paid?</summary>
public sealed class PopupStorePurchase : IPopup
{
    [Part("Product")] private TextView product = null!;
    [Part("Price")] private TextView price = null!;
    [Part("Left")] private TextView left = null!;
    [Part("ButtonPay")] private PushButton pay = null!;

    private Action? mYes, mNo;

    public void setPurchase(string name, double cost, double money, Action yes, Action no)
    {
        (mYes, mNo) = (yes, no);
        UIUtils.setText(product, name);
        UIUtils.setText(price, Money(cost));
        UIUtils.setText(left, TranslationsManager.Instance.get(money >= cost ? "TID_STORE_MONEY_LEFT" : "TID_STORE_MONEY_SHORT", Money(money)));
        pay.Interactable = money >= cost;

        static string Money(double amount) => UIUtils.formatMoney(amount, cents: true);
    }

    [Tap("ButtonCancel")]
    public override void forceClose() => Answer(mNo);

    [Tap("ButtonPay")]
    private void __pay() => Answer(mYes);

    private void Answer(Action? answer)
    {
        (mYes, mNo) = (null, null);
        close();
        answer?.Invoke();
    }
}
