namespace Stonewake.Game.Flow;

/// <summary>A change of the player's state that the server must know. The game flow sends it as soon as it is made: the change applies
/// to the local model at once, and the reply only confirms it.</summary>
public abstract class ManagerGameFlowActionGameAction(string actionName, IManagerGameFlowAction.eActionType type, string words, Action? callbackWhenDone = null)
    : IManagerGameFlowAction
{
    private bool mSent;

    public bool Sent => mSent;
    public sealed override bool IsActionGame => true;
    public sealed override eActionType Type => type;
    public sealed override string Status => $"Getting action ({words})";

    /// <summary>The server's name of the action, by which its reply finds it.</summary>
    public string ActionName => actionName;

    /// <summary>Takes all waiting actions to the server at once.</summary>
    public virtual bool SendNow => false;

    /// <summary>Goods were won or paid for, which a crash must not take away: it leaves with the next frame, too.</summary>
    protected virtual bool IsPrecious => false;

    /// <summary>Locks the interface until the reply, and calls back only then.</summary>
    public virtual bool Block => false;
    public virtual bool ShowSpinnerWhenBlocked => true;
    public virtual eSpinnerType SpinnerTypeWhenBlocked => eSpinnerType.E_BIG;

    /// <summary>Calls back after the reply without locking.</summary>
    public virtual bool NeedToWaitProcessToReplayToGame => false;

    /// <summary>The server may have a customisation for a player who has done this.</summary>
    protected virtual bool MayCustomise => false;

    /// <summary>Some actions only the game's own server has heard of. With another one they change what is here, and nobody answers.</summary>
    internal bool IsForServer => !ActionName.StartsWith("local/", StringComparison.Ordinal) || ServerManager.SharedInstance.IsOwnServer;

    /// <summary>The reply of the server, or none if it had nothing to say.</summary>
    public void process(JsonObject? response)
    {
        if (response is not null) __check(response);
        __process(response);
        if (MayCustomise) CustomizerManager.SharedInstance.CheckIfCustomizerApplies();
        __replyToGame(true);
    }

    internal void __sendAction()
    {
        if (mSent || !__canSend()) return;
        __applyAction();
        if (IsForServer) GameSessionManager.SharedInstance.SendGamePlayActionInJSON(ActionName, getData(), SendNow || IsPrecious, false);
        __replyToGame(false);
        mSent = true;
    }

    /// <summary>False leaves the action unsent, which ends the session: somebody asked for something that makes no sense.</summary>
    protected virtual bool __canSend() => true;

    /// <summary>Changes the local model.</summary>
    protected virtual void __applyAction() { }

    /// <summary>Compares the reply with what the client computed. Differences only go to the log.</summary>
    protected virtual bool __check(JsonObject response) => true;

    protected virtual void __process(JsonObject? response) { }

    /// <summary>Calls the one who asked for the action.</summary>
    protected virtual void __replyToGameAction() => callbackWhenDone?.Invoke();

    /// <summary>The arguments for the server.</summary>
    protected virtual JsonObject? getData() => null;

    /// <summary>False, and a line in the log, when the server's number differs. A number that it did not send cannot differ.</summary>
    protected bool __agrees(JsonObject response, string key, double having)
    {
        if (!response.Has(key) || response.Long(key) == (long)having) return true;
        LogManager.logOoS(ActionName, key, (long)having, response.Long(key));
        return false;
    }

    /// <summary>The same for several balances; every difference is told.</summary>
    protected bool __agrees(JsonObject response, IEnumerable<Currency.eType> types, IEnumerable<double> balances)
    {
        var agrees = true;
        foreach (var (type, balance) in types.Zip(balances)) agrees &= __agrees(response, Currency.nameEnumToStr(type), balance);
        return agrees;
    }

    /// <summary>The same for goods that are counted by their skus.</summary>
    protected bool __agrees(JsonObject? held, Func<string, int> count)
    {
        var agrees = true;
        foreach (var (sku, _) in held ?? []) agrees &= __agrees(held!, sku, count(sku));
        return agrees;
    }

    private void __replyToGame(bool blocking)
    {
        if (blocking == (Block || NeedToWaitProcessToReplayToGame)) __replyToGameAction();
    }
}
