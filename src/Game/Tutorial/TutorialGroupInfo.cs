using Row = Stonewake.Rules.Tutorial.TutorialStep;

namespace Stonewake.Game.Tutorial;

/// <summary>A lesson: steps, of which each waits until its conditions hold and then runs its actions.</summary>
public sealed class TutorialGroupInfo(string sku)
{
    public const string MainPrefix = "tuto_", SidePrefix = "triggered_";

    private readonly List<TutorialStep> steps = [];
    private readonly List<string> requiredGroups = [];
    private readonly HashSet<string> stepsCompleted = [];
    private TutorialCondition? persistIf;
    private TutorialStep? currentStep;
    private string trackingGroup = "";
    private bool isDamaged;

    public string Sku => sku;
    public string TrackingGroupSku => trackingGroup.Length > 0 ? trackingGroup : sku;
    public string WhileUncomplete { get; private set; } = "";
    public IReadOnlyList<string> GetRequiredGroups() => requiredGroups;
    public TutorialStep? GetCurrentTutorialStep() => currentStep;

    /// <summary>Every new player has them.</summary>
    public bool IsMainTutorial { get; } = sku.StartsWith(MainPrefix, StringComparison.Ordinal);
    /// <summary>They wait until something is new.</summary>
    public bool IsSideTutorial { get; } = sku.StartsWith(SidePrefix, StringComparison.Ordinal);

    /// <summary>Others go on in the background, and nobody waits for them.</summary>
    public bool IsLesson => IsMainTutorial || IsSideTutorial;

    /// <summary>Others are forgotten when the game ends.</summary>
    public bool MustPersist => WhileUncomplete.Length == 0;

    public bool IsComplete => isDamaged || stepsCompleted.Count == steps.Count;
    public bool IsActive => currentStep is not null;
    public bool IsInProgress => IsActive && stepsCompleted.Count > 0;
    public bool ShouldBeCompleted => persistIf?.IsMet() == true;

    /// <summary>The server knows already that it is done.</summary>
    public bool IsStored { get; set; }

    /// <summary>Times at which the player could not go on.</summary>
    public int Stuck { get; set; }

    /// <summary>For the statistics: when the step began that is being timed, and the taps since then.</summary>
    public float StepStart { get; set; } = -1;
    public int Clicks { get; set; }
    public int CountCompleted => stepsCompleted.Count;

    public (int Completed, int Total) Tracked =>
        (steps.Count(step => step.TrackingID.Length > 0 && stepsCompleted.Contains(step.Sku)), steps.Count(static step => step.TrackingID.Length > 0));

    /// <summary>A lesson with a row that cannot be read would end nowhere: it counts as done.</summary>
    public void Add(Row row)
    {
        if (WhileUncomplete.Length == 0) WhileUncomplete = row.WhileUncomplete;
        if (row.TrackingGroupID.Length > 0) trackingGroup = row.TrackingGroupID;
        requiredGroups.AddRange((row.RequiredGroups ?? []).Except(requiredGroups).ToArray());
        try
        {
            if (row.PersistIf is { } condition) persistIf = condition.Length > 0 ? Make(condition, TutorialFactory.GetCondition) : null;
            steps.Add(new(row.Sku, row.TrackingID, row.RequiredSteps ?? [],
                [.. (row.Conditions ?? []).Select(static entry => Make(entry, TutorialFactory.GetCondition))],
                [.. (row.Actions ?? []).Select(static entry => Make(entry, TutorialFactory.GetAction))]));
        }
        catch (Exception error) when (DefinitionsManager.IsDamage(error))
        {
            isDamaged = true;
            Debug.TaggedLogError(LogManager.TUTORIAL, $"The step {row.Sku} cannot be read: {error.Message} The lesson {sku} is left out.");
        }
    }

    public void Reset()
    {
        stepsCompleted.Clear();
        currentStep = null;
        IsStored = false;
        (StepStart, Clicks) = (-1, 0);
    }

    public void SetComplete()
    {
        stepsCompleted.UnionWith(steps.Select(static step => step.Sku));
        currentStep = null;
    }

    public void NextStep()
    {
        if (currentStep is { } done) stepsCompleted.Add(done.Sku);
        currentStep = steps.Find(step => !stepsCompleted.Contains(step.Sku) && step.RequiredSteps.All(stepsCompleted.Contains));
        currentStep?.Activate();
    }

    private static T Make<T>(string entry, Func<string, string, T?> make) where T : class
    {
        var parts = entry.Split(':');
        return make(parts[0], parts.ElementAtOrDefault(1) ?? "") ?? throw new FormatException($"Nobody knows \"{parts[0]}\".");
    }
}

public sealed record TutorialStep(string Sku, string TrackingID, IReadOnlyList<string> RequiredSteps,
    IReadOnlyList<TutorialCondition> Conditions, IReadOnlyList<TutorialAction> Actions)
{
    public bool ConditionsMet => Conditions.All(static condition => condition.IsMet());

    public void Activate()
    {
        foreach (var condition in Conditions) condition.Activate();
    }

    public void Execute()
    {
        foreach (var action in Actions) action.Execute();
    }
}

/// <summary>Asked in every frame while its step is current.</summary>
public abstract class TutorialCondition
{
    protected static Scene? Battle => Ask(static (ScreenUI screen) => screen.GameScene);

    /// <summary>Its step becomes current.</summary>
    public virtual void Activate() { }

    public abstract bool IsMet();

    protected static TAnswer? Ask<TScreen, TAnswer>(Func<TScreen, TAnswer> question) where TScreen : IScreen => ScreenManager.Instance.ask(question);
}

/// <summary>Runs once, when its step is over.</summary>
public abstract class TutorialAction
{
    protected static Scene? Battle => Ask(static (ScreenUI screen) => screen.GameScene);

    public abstract void Execute();

    protected static TAnswer? Ask<TScreen, TAnswer>(Func<TScreen, TAnswer> question) where TScreen : IScreen => ScreenManager.Instance.ask(question);

    protected static void Tell<TScreen>(Action<TScreen> order) where TScreen : IScreen => Ask((TScreen screen) =>
    {
        order(screen);
        return true;
    });
}
