namespace Stonewake.Game.Flow;

/// <summary>How a request for another state ends.</summary>
public readonly record struct Outcome(Outcome.eKind Kind, ManagerGameFlow.eGameState State = default)
{
    public enum eKind { E_REJECT, E_FINISH, E_COMMIT, E_COMMIT_QUIETLY }

    /// <summary>Runs in the new state, before the one who asked for it is called.</summary>
    public Action? Arrived { get; private init; }

    /// <summary>Nothing changes and nobody is called.</summary>
    public static Outcome Reject => default;

    /// <summary>The state stays as it is, and the request is done with.</summary>
    public static Outcome Finish => new(eKind.E_FINISH);

    public static Outcome CommitTo(ManagerGameFlow.eGameState state) => new(eKind.E_COMMIT, state);

    /// <summary>Like a commit, but reports of crashes keep the place that they knew.</summary>
    public static Outcome CommitQuietlyTo(ManagerGameFlow.eGameState state) => new(eKind.E_COMMIT_QUIETLY, state);

    /// <summary>The same way without a word to the reports of crashes.</summary>
    public Outcome Quietly => Kind is eKind.E_COMMIT ? this with { Kind = eKind.E_COMMIT_QUIETLY } : this;

    /// <summary>One more step on arrival. Nobody arrives where the way is closed.</summary>
    public Outcome Then(Action step) => Kind is eKind.E_COMMIT or eKind.E_COMMIT_QUIETLY ? this with { Arrived = Arrived + step } : this;
}
