using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Tracking;

public static class TrackingActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionValuesTrackingGet(Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionValuesGetTracking(callbackWhenDone));

        public void addActionValuesTrackingSet(string key, string value) => flow.__postAction(new ManagerGameFlowActionGameActionValuesSetTracking(key, value));
        public void addActionValuesSetShared(string key, string value) => flow.__postAction(new ManagerGameFlowActionGameActionValuesSetShared(key, value));
    }
}

public sealed class ManagerGameFlowActionGameActionValuesGetTracking(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("values/get/tracking", E_VALUES_GET_TRACKING, "values/get/tracking", callbackWhenDone)
{
    protected override void __process(JsonObject? response) => TrackingStatesManager.Instance.setTrackingValues(response);
}

public sealed class ManagerGameFlowActionGameActionValuesSetTracking(string name, string value)
    : ManagerGameFlowActionGameAction("values/set/tracking", E_VALUES_SET_TRACKING, "values/set/tracking")
{
    protected override JsonObject getData() => new() { ["key"] = name, ["value"] = value };
}

public sealed class ManagerGameFlowActionGameActionValuesSetShared(string name, string value)
    : ManagerGameFlowActionGameAction("values/set/shared", E_VALUES_SET_SHARED, "values/set/shared")
{
    protected override JsonObject getData() => new() { ["key"] = name, ["value"] = value };
}
