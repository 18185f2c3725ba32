namespace Stonewake.Game.Flow;

/// <summary>A change of the player's state that the server must know. Making the object applies the change and sends it:
/// the last line of every constructor is <see cref="__sendAction"/>.</summary>
public abstract class ManagerGameFlowActionGameAction : IManagerGameFlowAction
{
    private bool mSent;

    public bool Sent => mSent;

    public sealed override bool IsActionGame => true;

    /// <summary>The server's name of the action, by which its reply finds it.</summary>
    public abstract string ActionName { get; }

    /// <summary>Takes all waiting actions to the server at once.</summary>
    public virtual bool SendNow => false;

    /// <summary>Locks the interface until the reply, and calls back only then.</summary>
    public virtual bool Block => false;
    public virtual bool ShowSpinnerWhenBlocked => true;
    public virtual eSpinnerType SpinnerTypeWhenBlocked => eSpinnerType.E_BIG;

    /// <summary>Calls back after the reply without locking.</summary>
    public virtual bool NeedToWaitProcessToReplayToGame => false;

    /// <summary>The reply of the server, or none if it had nothing to say.</summary>
    public void process(JsonObject? response)
    {
        if (response is not null) __check(response);
        __process(response);
        __replyToGame(true);
    }

    protected void __sendAction()
    {
        __applyAction();
        GameSessionManager.SharedInstance.SendGamePlayActionInJSON(ActionName, getData(), SendNow, false);
        __replyToGame(false);
        mSent = true;
    }

    /// <summary>Changes the local model.</summary>
    protected virtual void __applyAction() { }

    /// <summary>Compares the reply with what the client computed. Differences only go to the log.</summary>
    protected virtual bool __check(JsonObject response) => true;

    protected virtual void __process(JsonObject? response) { }

    /// <summary>Calls the one who asked for the action.</summary>
    protected virtual void __replyToGameAction() { }

    /// <summary>The arguments for the server.</summary>
    protected virtual JsonObject? getData() => null;

    private void __replyToGame(bool blocking)
    {
        if (blocking == (Block || NeedToWaitProcessToReplayToGame)) __replyToGameAction();
    }
}
