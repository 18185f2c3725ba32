using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Economy;

/// <summary>A question about an amount of a currency.</summary>
public abstract class CurrencyDialog : IPopup, IConfirmationPopup
{
    [Part("Body")] private TextView mGOBody = null!;
    [Part("Amount")] private TextView mGOAmount = null!;
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("ButtonContinue")] private PushButton? yes = null;
    [Part("ButtonCancel")] private PushButton? no = null;

    private Action? mYesCallback, mNoCallback;

    public override Action? BackCallback => __no;

    public Currency.eType CurrencyType { get; private set; } = Currency.eType.E_NONE;

    protected TextView? Body => mGOBody;

    public void setCallbacks(Action? yesCallback, Action? noCallback) => (mYesCallback, mNoCallback) = (yesCallback, noCallback);

    public override void configure(string parameters)
    {
        if (yes.Exists())
        {
            yes.Clicked += __yes;
            yes.IsAnswer = true;
        }
        if (no.Exists()) no.Clicked += __no;
    }

    public override void forceClose() => __no();

    protected void Show(Currency.eType type, int amount)
    {
        CurrencyType = type;
        UIUtils.setText(mGOAmount, UIUtils.formatWhole(amount));
        UIUtils.loadRawImageKeepingHeightAR(mGOIcon, Currency.getTexture(type));
    }

    private void __yes() => Answer(mYesCallback);
    private void __no() => Answer(mNoCallback);

    private void Answer(Action? callback)
    {
        (mYesCallback, mNoCallback) = (null, null);
        callback?.Invoke();
        close();
    }
}

/// <summary>Shall this be paid? Its parameter is the id of another text than that of the template.</summary>
public sealed class PopupDialogConfirmSpendCurrency : CurrencyDialog, ISpendConfirmationPopup
{
    private string mBodyTID = "";

    public override void configure(string parameters)
    {
        base.configure(parameters);
        mBodyTID = parameters;
    }

    public override void translate()
    {
        if (mBodyTID.Length > 0) UIUtils.setText(Body, TranslationsManager.Instance.get(mBodyTID));
    }

    public void setCurrency(string currencyName, int amount) => Show(Currency.nameStrToEnum(currencyName), amount);
}

/// <summary>Tells what is missing. Its parameter is the price: names and amounts like "hc:50", with "," between them.</summary>
public abstract class ShortageDialog : CurrencyDialog
{
    [Part("Wait")] private Countdown wait = null!;

    private double price;
    private int missing;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        var prices = parameters.Split(',').Select(static part => part.Split(':')).Where(static part => part.Length == 2)
            .Select(static part => (Type: Currency.nameStrToEnum(part[0]),
                Amount: double.TryParse(part[1], CultureInfo.InvariantCulture, out var amount) ? amount : 0))
            .OrderBy(static price => price.Type);
        foreach (var (type, amount) in prices)
        {
            if (amount <= PlayerProfile.Instance.getCurrency(type)) continue;
            ShowMissing(type, amount);
            return;
        }
    }

    /// <summary>For a currency that no price text names.</summary>
    public void setPrice(Currency.eType type, int amount)
    {
        ShowMissing(type, amount);
        translate();
    }

    public override void translate() =>
        UIUtils.setText(Body,
            TranslationsManager.Instance.get("TID_GO_TO_SHOP_TITLE_CURRENCY", Currency.fullName(CurrencyType, plural: true)));

    /// <summary>Some of it may have come back.</summary>
    public override void update()
    {
        var left = (int)(price - PlayerProfile.Instance.getCurrency(CurrencyType));
        if (left > 0 && left != missing) Show(CurrencyType, missing = left);
    }

    private void ShowMissing(Currency.eType type, double amount)
    {
        price = amount;
        Show(type, missing = (int)(amount - PlayerProfile.Instance.getCurrency(type)));
        if (CurrenciesManager.Instance.RateOf(type) is not { } rate || rate.SecondsUntil(amount) < 0) return;
        wait.Owner.SetActive(true);
        wait.follow(() => rate.SecondsUntil(amount), forceClose);
    }
}

/// <summary>The shop has some.</summary>
public sealed class PopupDialogConfirmGoToShop : ShortageDialog;

/// <summary>It can only be won.</summary>
public sealed class PopupDialogNotEnoughResources : ShortageDialog;
