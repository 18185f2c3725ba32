using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.City;

public static class CityActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionCurrencyHC(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionCurrencyHC(callbackWhenDone));
        public void addActionCurrencySC(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionCurrencySC(callbackWhenDone));
    }
}

/// <summary>Takes out what a building of the town holds when it is full; then it begins anew.</summary>
public abstract class BuildingAction(string name, IManagerGameFlowAction.eActionType type, string words,
    Currency.eType made, TrackingStatesManager.eCurrency tracked, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    private double balance;

    protected abstract RateCurrency? Building { get; }

    protected override void __applyAction()
    {
        if (Building is not { } building) return;
        var before = PlayerProfile.Instance.getCurrency(made);
        TrackingStatesManager.Instance.TrackStwkEcoEarn(tracked, TrackingStatesManager.eWhere.Building_Collect, (int)before, (int)(before + building.Step));
        PlayerProfile.Instance.incCurrency(made, building.Step);
        building.startCollecting();
        balance = PlayerProfile.Instance.getCurrency(made);
    }

    protected override bool __check(JsonObject response) => __agrees(response, Currency.nameEnumToStr(made), balance);
}

public sealed class ManagerGameFlowActionGameActionCurrencyHC(Action? callbackWhenDone) : BuildingAction("currency/hc",
    E_CURRENCY_REFILL_HC, "refill HC building", Currency.eType.E_HARD, TrackingStatesManager.eCurrency.HC, callbackWhenDone)
{
    protected override RateCurrency? Building => CurrenciesManager.Instance.HCBuilding;
}

public sealed class ManagerGameFlowActionGameActionCurrencySC(Action? callbackWhenDone) : BuildingAction("currency/sc",
    E_CURRENCY_REFILL_SC, "refill SC building", Currency.eType.E_SOFT, TrackingStatesManager.eCurrency.SC, callbackWhenDone)
{
    protected override RateCurrency? Building => CurrenciesManager.Instance.SCBuilding;
}
