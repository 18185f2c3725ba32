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

/// <summary>Takes what a building of the town has made. Only the server knows how much that is.</summary>
public abstract class BuildingAction(string name, IManagerGameFlowAction.eActionType type, string words, Currency.eType made, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    protected override void __process(JsonObject? response) => PlayerProfile.Instance.incCurrency(made, response.Number("made"));
}

public sealed class ManagerGameFlowActionGameActionCurrencyHC(Action? callbackWhenDone)
    : BuildingAction("currency/hc", E_CURRENCY_REFILL_HC, "refill HC building", Currency.eType.E_HARD, callbackWhenDone);

public sealed class ManagerGameFlowActionGameActionCurrencySC(Action? callbackWhenDone)
    : BuildingAction("currency/sc", E_CURRENCY_REFILL_SC, "refill SC building", Currency.eType.E_SOFT, callbackWhenDone);
