using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Shop;

/// <summary>The program dies somewhere between the payment and the goods.</summary>
public sealed class CrashTests : IDisposable
{
    private const string Marbles = "com.norvane.stonewake.hc2", Unverified = "Store.Unverified";

    private readonly PlayedGame game = new(rich: true);

    public CrashTests()
    {
        game.LogIn();
        game.RunUntil(ShopManager.isShopReady);
    }

    public void Dispose() => game.Dispose();

    public enum Moment { Ordered, Answered, Verified, Delivered }

    [Theory, InlineData(Moment.Ordered), InlineData(Moment.Answered), InlineData(Moment.Verified), InlineData(Moment.Delivered)]
    public void What_was_paid_arrives_once(Moment death)
    {
        var (before, item) = (Have(E_HARD), ShopManager.Instance.get(Marbles)!);
        var after = before + ShopManager.getAmountFromStr(item.Rewards, TSingleReward.eRewardType.hc);
        var witness = new Witness();
        StoreManager.SharedInstance.AddListener(witness);
        ShopManager.Instance.buy(item);
        game.RunUntil(() => game.Find("ButtonPay").Exists());
        game.Run(0.5);
        game.Tap("ButtonPay");
        game.RunUntil(() => death switch
        {
            Moment.Ordered => witness.Order.Length > 0,
            Moment.Delivered => Have(E_HARD) > before,
            _ => witness.Result != 0,
        });
        // The server has booked it, and nobody has heard so.
        if (death == Moment.Answered) game.World.Preferences.SetText(Unverified, witness.Order);
        for (var run = 0; run < 2; run++)
        {
            game.StartClient();
            game.LogIn();
            game.RunUntil(() => ShopManager.isShopReady() && game.World.Preferences.GetText(Unverified) is "" or "[]" && Have(E_HARD) > before);
            game.Settle();
            Assert.Equal(after, Have(E_HARD));
        }
    }

    [Fact]
    public void Goods_for_Starmarbles_come_with_their_price_or_not_at_all()
    {
        var (marbles, books, item) = (Have(E_HARD), EvolveItemsManager.Instance.ObtainedBook, ShopManager.Instance.get("shop_basket_books")!);
        ShopManager.Instance.buy(item);
        game.Run(0.5);
        game.StartClient();
        game.LogIn();
        var isSold = Have(E_HARD) < marbles;
        Assert.Equal(isSold ? (marbles - (int)item.Price, books + ShopManager.getAmountFromStr(item.Rewards, TSingleReward.eRewardType.book)) : (marbles, books),
            (Have(E_HARD), EvolveItemsManager.Instance.ObtainedBook));
    }

    private static int Have(Currency.eType good) => (int)PlayerProfile.Instance.getCurrency(good);

    private sealed class Witness : StoreManager.StoreListenerBase
    {
        public string Order { get; private set; } = "";
        public int Result { get; private set; }
        public override void onAddPendingTransaction(JsonObject kTransaction) => Order = World.Current.Preferences.GetText(Unverified);
        public override void onPurchaseVerificationResult(string strTransactionID, int iResultCode) => Result = iResultCode;
    }
}
