using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>How much of a good its building has made, how fast that goes and when nothing more fits in. Its parameter is the good's name.</summary>
public sealed class PopupCurrencyBuilding : IPopup
{
    private static readonly Colour SOFT_COLOR = new(0, 0.63f, 0.86f, 1), HARD_COLOR = new(0.86f, 0.55f, 0, 1);

    [Part("Rays")] private ImageView rays = null!;
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("Amount")] private TextView mGOAmount = null!;
    [Part("TimeLeftData")] private Countdown mGOTimeLeft = null!;
    [Part("CurrencyPerHour")] private TextView mGOCurrencyPerHour = null!;

    private Currency.eType mCurrency;

    private RateCurrency? Building => mCurrency switch
    {
        Currency.eType.E_SOFT => CurrenciesManager.Instance.SCBuilding,
        Currency.eType.E_HARD => CurrenciesManager.Instance.HCBuilding,
        _ => null,
    };

    public override void configure(string parameters)
    {
        mCurrency = Currency.nameStrToEnum(parameters);
        if (Building is null) return;
        rays.Colour = mCurrency == Currency.eType.E_SOFT ? SOFT_COLOR : HARD_COLOR;
        UIUtils.loadRawImageKeepingHeightAR(mGOIcon, Currency.getTexture(mCurrency));
        mGOTimeLeft.follow(() => Building?.SecondsLeft ?? 0);
    }

    public override void translate()
    {
        __setTitleTID(Currency.fullTID(mCurrency, plural: true));
        if (Building is { } building)
            UIUtils.setText(mGOCurrencyPerHour, TranslationsManager.Instance.get("TID_CURRENCY_PER_HOUR",
                UIUtils.truncateNumber(building.ResourcesPerSecond * TimeUtils.HOUR_TO_SECONDS, 1), Currency.fullName(mCurrency, plural: true)));
    }

    public override void update()
    {
        if (Building is { } building)
            UIUtils.setText(mGOAmount, $"{UIUtils.truncateNumber(building.CurrentAmount, 1)} / {UIUtils.truncateNumber(building.Step, 1)}");
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    [Tap("ButtonBuy")] private void __buy() => ManagerGameFlow.getThis().openShop("ButtonBuy", mCurrency.ToString());
}
