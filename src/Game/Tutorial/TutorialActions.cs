using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Tutorial;

public static class TutorialActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionTutorialModuleCompleted(string moduleSku, bool mainTutoCompleted) =>
            flow.__postAction(new ManagerGameFlowActionGameActionTutorialModuleCompleted(moduleSku, mainTutoCompleted));

        public void addActionTutorialModuleDelete(string moduleSku) => flow.addActionTutorialModuleDelete([moduleSku]);

        public void addActionTutorialModuleDelete(IReadOnlyList<string> moduleSkus) =>
            flow.__postAction(new ManagerGameFlowActionGameActionTutorialModuleDelete([.. moduleSkus]));

        public void addActionTutorialSkip(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionTutorialSkip(callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionTutorialModuleCompleted(string moduleSku, bool mainTutorialCompleted)
    : ManagerGameFlowActionGameAction("tutorial/module/completed", E_TUTORIAL_MODULE, "tutorial")
{
    protected override JsonObject getData() =>
        mainTutorialCompleted ? new() { ["module"] = moduleSku, ["mainTutorialCompleted"] = true } : new() { ["module"] = moduleSku };
}

public sealed class ManagerGameFlowActionGameActionTutorialModuleDelete(IEnumerable<string> moduleSkus)
    : ManagerGameFlowActionGameAction("tutorial/module/delete", E_TUTORIAL_MODULE_DELETE, "tutorial delete")
{
    protected override JsonObject getData() => new() { ["modules"] = new JsonArray([.. moduleSkus.Select(sku => JsonValue.Create(sku))]) };
}

public sealed class ManagerGameFlowActionGameActionTutorialSkip(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("tutorial/skip", E_TUTORIAL_SKIP, "tutorial skip", callbackWhenDone)
{
    public override bool Block => true;
}
