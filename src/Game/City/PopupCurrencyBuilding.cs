using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>How much of a good the town has gathered, how fast it comes and when nothing more fits in. Its parameter is the good's name.</summary>
public sealed class PopupCurrencyBuilding : IPopup
{
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("Amount")] private TextView mGOAmount = null!;
    [Part("TimeLeftData")] private Countdown mGOTimeLeft = null!;
    [Part("CurrencyPerHour")] private TextView mGOCurrencyPerHour = null!;

    private Currency.eType mCurrency;
    private double perSecond;

    public override void configure(string parameters)
    {
        mCurrency = Currency.nameStrToEnum(parameters);
        perSecond = RudovuDuzuvoManager.Instance.IncomeAt(AvatarManager.Instance.Level)?.Rates.GetValueOrDefault(parameters) ?? 0;
        UIUtils.loadRawImageKeepingHeightAR(mGOIcon, Currency.getTexture(mCurrency));
        mGOTimeLeft.follow(static () => RudovuDuzuvoManager.MaxTimeRewards - RudovuDuzuvoManager.Instance.TimeToExpire);
    }

    public override void translate()
    {
        __setTitleTID(Currency.fullTID(mCurrency, plural: true));
        UIUtils.setText(mGOCurrencyPerHour,
            TranslationsManager.Instance.get("TID_CURRENCY_PER_HOUR", UIUtils.truncateNumber(perSecond * 3600, 1),
                TranslationsManager.Instance.get(Currency.fullTID(mCurrency, plural: true))));
    }

    public override void update() =>
        UIUtils.setText(mGOAmount, $"{Whole(perSecond * RudovuDuzuvoManager.Instance.TimeToExpire)} / {Whole(perSecond * RudovuDuzuvoManager.MaxTimeRewards)}");

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    [Tap("ButtonBuy")] private void __buy() => ManagerGameFlow.getThis().openShop("ButtonBuy", mCurrency.ToString());

    private static string Whole(double amount) => UIUtils.formatWhole(Math.Floor(amount));
}
