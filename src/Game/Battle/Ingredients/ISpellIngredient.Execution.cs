namespace Stonewake.Game.Battle.Ingredients;

/// <summary>One use of an ingredient, from its targets to the end of the launcher's action.</summary>
public abstract partial class ISpellIngredient
{
    private TIngredientModifier? mStatModifier;
    private CharacterActions? mLauncher;

    protected TAction? mAction { get; private set; }

    /// <summary>Last answer of the cast test, so that a launcher whose effect fails doesn't play it.</summary>
    public bool WillExecuteIngredient { get; set; } = true;

    /// <summary>False lets a held effect skip the next countdown: it landed while its holder's turn was running.</summary>
    public bool CanSubstractOnThisTurn { get; set; } = true;

    public bool Updating => mAction is { mState: not TAction.eState.E_FINISHED };

    /// <summary>The launcher plays something for this effect, unless another effect has begun already.</summary>
    public virtual bool HasAction => true;

    /// <summary>The action that the launcher plays, perhaps empty.</summary>
    public abstract string? getAction();

    protected virtual bool __canExecute() => true;
    protected abstract void __getReceivers(ReceiverQueue receivers, bool hasBlind);
    protected abstract void __executeIngredient();

    public void removeAction() => mAction = null;
    public void SetLauncher(CharacterActions? launcher) => mLauncher = launcher;
    public CharacterActions? getLauncher() => mAction is null ? mLauncher : mAction.mLauncher;
    public List<SceneObject>? getTargets() => mAction?.mTargets.ConvertAll(target => target.Owner);

    internal List<SceneObject> getStandingTargets()
    {
        var standing = new List<SceneObject>();
        foreach (var target in mAction?.mTargets ?? [])
            if (!target.IsDead) standing.Add(target.Owner);
        return standing;
    }

    /// <summary>Queues what this use will do at the hits of the launcher's action.</summary>
    public void getReceivers(ReceiverQueue receivers, bool hasBlind)
    {
        if (mAction is null || !Configured) return;
        if (mAction.mLauncher is Creature launcher) mStatModifier = TIngredientModifier.setStatModifier(Parameters, launcher, mAction.mTargetedTarget);
        __getReceivers(receivers, hasBlind);
    }

    public void update()
    {
        if (mAction is null || mAction.mState == TAction.eState.E_FINISHED) return;
        if (mAction.mState == TAction.eState.E_NOT_STARTED)
        {
            mAction.mState = TAction.eState.E_STARTED;
            if (Configured && __canExecute() && WillExecuteIngredient) __executeIngredient();
            else mAction.mState = TAction.eState.E_FINISHED;
        }
        if (!mAction.mLauncher.Updating) mAction.mState = TAction.eState.E_FINISHED;
    }

    /// <summary>The chance of the effect. Effects that must not repeat too often square it for each earlier use.</summary>
    public bool CanExecuteIngredient()
    {
        var chance = Probability;
        var uses = identity.Uses;
        if (Type == eType.E_RETURN) SpellManager.Instance.AddDiminishingFactor(UID);
        for (var use = 0; use < uses; use++) chance *= chance;
        return identity.Random.Get() < chance;
    }

    public void decTurns(int amount) => Turns = Math.Max(Turns - amount, 0);
    public void incTurns(int amount) => Turns += amount;

    /// <summary>A stat of the launcher as this effect sees it.</summary>
    public float getStatModifier(float amount, CreatureData.eStatType stat)
    {
        if (mStatModifier is not { } modifier || modifier.StatIncremented != stat) return amount;
        // The stats that the modifier reads must not come back here.
        mStatModifier = null;
        amount = modifier.Apply(amount);
        mStatModifier = modifier;
        return amount;
    }
}
