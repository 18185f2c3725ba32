namespace Stonewake.Game.Flow;

/// <summary>The login. It waits until the player counts as logged in.</summary>
public sealed class ManagerGameFlowActionLogin : IManagerGameFlowAction
{
    public ManagerGameFlowActionLogin() => GameSessionManager.SharedInstance.LogInToServer("");

    public override string Status => "Logging to server...";
    public override eActionType Type => eActionType.E_LOGIN;

    public override void update() => mHasFinished = ManagerGameFlow.getThis().IsLogged;
}
