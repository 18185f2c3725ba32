using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Content.Selection;

public static class SelectionActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionProfileLocation(string country, Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionProfileLocation(country, callbackWhenDone));
        public void addActionProfileLanguage(string newLanguage) => flow.__postAction(new ManagerGameFlowActionGameActionProfileLanguage(newLanguage));
    }
}

public sealed class ManagerGameFlowActionGameActionProfileLocation(string country, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("profile/location", E_LOCATION, "location", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["country"] = country };
}

public sealed class ManagerGameFlowActionGameActionProfileLanguage(string newLanguage) : ManagerGameFlowActionGameAction("profile/language", E_CHANGE_LANGUAGE, "set language")
{
    protected override JsonObject getData() => new() { ["language"] = newLanguage };
}
