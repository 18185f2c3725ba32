using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Platform;

public static class PlatformActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionPromoCode(string code, Action<string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionPromoCode(code, callbackWhenDone));
    }
}

/// <summary>The callback hears "SUCCESS", "INVALID" or "UNAVAILABLE".</summary>
public sealed class ManagerGameFlowActionGameActionPromoCode(string code, Action<string>? callbackWhenDone)
    : ManagerGameFlowActionGameAction("vouchers/apply", E_PROMO_CODE, "Promo Code")
{
    public enum Result { SUCCESS, INVALID, UNAVAILABLE }

    public override bool SendNow => true;

    protected override JsonObject getData() => new() { ["token"] = code };
    protected override void __process(JsonObject? response) => callbackWhenDone?.Invoke(response.Text("status"));
}
