using Stonewake.Game.Tutorial.Actions;
using Row = Stonewake.Rules.Tutorial.TutorialStep;

namespace Stonewake.Game.Tutorial;

/// <summary>Shows new players around, and everybody what is new: one lesson after the other, as the content tells them.</summary>
public sealed partial class TutorialManager
{
    /// <summary>Real seconds after which somebody who cannot go on is let go, and how often the lesson is tried.</summary>
    private const double Patience = 10;
    private const int Tries = 2;

    /// <summary>For so long somebody who has just learned something looks around by himself, unless he goes to a battle.</summary>
    private static readonly TimeSpan Breather = TimeSpan.FromSeconds(90);

    private static readonly string[] Loading = ["Splash", "ScenarioLoader", "ScenarioUnloader"];

    private readonly Dictionary<string, float> trackingStarts = [];
    private List<TutorialGroupInfo>? groups;
    private TutorialGroupInfo? updating;
    private TutorialGroupInfo? lastTracked;
    private Action? finished;
    private bool hasState, rests, hasFought;
    private float now;
    private double idle;
    private DateTime taughtAt;

    public static TutorialManager Instance => SingletonManager.Get<TutorialManager>();

    /// <summary>A place is loading, and nobody can do anything.</summary>
    internal static bool IsOnTheWay => Array.Exists(Loading, ScreenManager.Instance.exists);

    /// <summary>Levels show themselves in the easier form that some have for the first steps.</summary>
    public bool AreTutorialDungeonsEnabled { get; set; }

    private IReadOnlyList<TutorialGroupInfo> Groups =>
        groups is null && DefinitionsManager.SharedInstance.IsInitialised && GlobalConfiguration.TUTORIAL_ENABLED ? groups = Read() : groups ?? [];

    /// <summary>The player's progress is there.</summary>
    public bool IsFullyLoaded() => hasState;

    public bool IsGroupComplete(string group) => Find(group)?.IsComplete == true;

    /// <summary>Lessons that only fill the time until another one is over do not count.</summary>
    public bool IsMainTutorialComplete() => Groups.All(static group => !group.IsMainTutorial || !group.MustPersist || group.IsComplete);

    public bool IsAnyTutorialRunning() => Groups.Any(static group => group.IsInProgress && group.IsLesson);

    /// <summary>The last lesson lies some time back, or a battle.</summary>
    public bool IsReadyForNews => World.Current.Clock.UtcNow - taughtAt > Breather;

    /// <summary>Called when the last of the first lessons is over.</summary>
    public void RegisterTutorialFinishedEvent(Action listener)
    {
        finished -= listener;
        finished += listener;
    }

    /// <summary>Nobody who learns is in a hurry.</summary>
    public bool IsTeaching => IsAnyTutorialRunning() || IsFullyLoaded() && !IsMainTutorialComplete();

    /// <summary>The player's state has come. What needs other lessons comes after them, so the server keeps only the last ones.</summary>
    public void loadPersistence(JsonNode? done)
    {
        foreach (var group in Groups) group.Reset();
        foreach (var sku in (done as JsonArray ?? []).Select(static sku => sku.AsText())) Complete(sku);
        (hasState, taughtAt) = (true, default);
    }

    public void SetGroupComplete(string sku, bool sendToPersistence)
    {
        Complete(sku);
        if (!sendToPersistence) return;
        Store(sku);
        if (sku.StartsWith(TutorialGroupInfo.MainPrefix, StringComparison.Ordinal) && IsMainTutorialComplete()) finished?.Invoke();
    }

    /// <summary>The player has heard what the next lesson of this name would tell.</summary>
    public void LeaveOut(string sku)
    {
        if (Find(sku) is { IsActive: true }) SetGroupComplete(sku, sendToPersistence: true);
    }

    /// <summary>Stores the lesson whose step runs now before it is over, because the rest may be left out.</summary>
    public void SendCurrentGroupToPersistence()
    {
        if (updating is null) return;
        updating.IsStored = true;
        Store(updating.Sku);
    }

    /// <summary>The player is leaving: nothing stays locked, and all goes on with the next state from the server.</summary>
    public void ResetCurrentState()
    {
        hasState = false;
        foreach (var group in Groups) group.Reset();
        LetGo();
        DeleteCurrentVisualsFromLayer();
    }

    /// <summary>Tells the statistics where the main lessons were left.</summary>
    public void OnSkipTutorial()
    {
        foreach (var group in Groups)
            if (group is { IsMainTutorial: true } && group.GetCurrentTutorialStep() is { } step) UpdateTracking(group, step, skipped: true);
    }

    public void Update()
    {
        if (Rests()) return;
        if (ScreenUI.Open.Exists()) (taughtAt, hasFought) = (default, true);
        if (IsFullyLoaded())
        {
            foreach (var group in Groups)
            {
                if (group.IsComplete || group.IsActive || !CanStart(group)) continue;
                if (group.ShouldBeCompleted) group.SetComplete();
                else Start(group);
            }
            foreach (var group in Groups)
            {
                updating = group;
                Tick(group);
            }
            updating = null;
            KeepBack();
            WatchLost();
            // It would lie over the frame of a popup, and over whoever has just woken.
            TutorialFactory.GetTutorialButtonSkipAll(create: !IsMainTutorialComplete() && !IsOnTheWay && !PopupManager.Instance.PopupsOpen
                && !ScreenManager.Instance.exists("NewCreature"));
        }
        now += World.Current.Clock.GameDelta;
        _updateVeils();
    }

    /// <summary>A battle that counts for nothing teaches nothing. What was begun begins again in the town.</summary>
    private bool Rests()
    {
        var isTrial = Scene.Current is { Mode: TrialMode };
        if (isTrial && !rests)
        {
            foreach (var group in Groups)
                if (group.IsStored) group.SetComplete();
                else if (!group.IsComplete) group.Reset();
            LetGo();
            DeleteCurrentVisualsFromLayer();
            TutorialFactory.GetTutorialButtonSkipAll(create: false);
        }
        return rests = isTrial;
    }

    private static List<TutorialGroupInfo> Read()
    {
        var made = new OrderedDictionary<string, TutorialGroupInfo>();
        foreach (var row in DefinitionsManager.SharedInstance.Table<Row>())
        {
            made.TryAdd(row.Group, new(row.Group));
            made[row.Group].Add(row);
        }
        return [.. made.Values];
    }

    private TutorialGroupInfo? Find(string sku) => Groups.FirstOrDefault(group => group.Sku == sku);

    private bool CanStart(TutorialGroupInfo group)
    {
        if (group.MustPersist || !IsGroupComplete(group.WhileUncomplete)) return group.GetRequiredGroups().All(IsGroupComplete);
        group.SetComplete();
        return false;
    }

    private void Start(TutorialGroupInfo group)
    {
        group.Reset();
        trackingStarts.TryAdd(group.TrackingGroupSku, now);
        group.NextStep();
    }

    private void Tick(TutorialGroupInfo group)
    {
        if (group.GetCurrentTutorialStep() is not { } step) return;
        if (UIUtils.hasPressed()) group.Clicks++;
        if (!group.MustPersist && IsGroupComplete(group.WhileUncomplete))
        {
            RemoveHighlights(group);
            group.SetComplete();
            return;
        }
        if (PopupManager.Instance.exists(ButtonSkipTutorial.Prompt) || !step.ConditionsMet) return;
        // It was to begin again, and he has found out by himself meanwhile.
        if (group is { Stuck: > 0, IsInProgress: false, ShouldBeCompleted: true })
        {
            SetGroupComplete(group.Sku, true);
            return;
        }
        step.Execute();
        if (!group.IsInProgress) group.StepStart = now;
        group.NextStep();
        UpdateTracking(group, step, skipped: false);
        if (!group.IsComplete) return;
        RemoveHighlights(group);
        lastTracked = null;
        if (group.IsSideTutorial) taughtAt = World.Current.Clock.UtcNow;
        if (group.MustPersist) SetGroupComplete(group.Sku, true);
    }

    /// <summary>Marks a lesson as done, and all that it needs.</summary>
    private void Complete(string sku)
    {
        if (Find(sku) is not { } group || group.IsComplete) return;
        group.SetComplete();
        foreach (var required in group.GetRequiredGroups()) Complete(required);
    }

    private void Store(string sku)
    {
        var flow = ManagerGameFlow.getThis();
        flow.addActionTutorialModuleCompleted(sku, IsMainTutorialComplete());
        if (Find(sku)?.GetRequiredGroups() is { Count: > 0 } required) flow.addActionTutorialModuleDelete(required);
    }

    /// <summary>The town and the Ring do nothing by themselves.</summary>
    private static bool IsNowhere => ScreenManager.Instance.IAmIn(ScreenCityBuilding.NAME)
        || ScreenManager.Instance.IAmIn("Gatcha")
            && ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.Owner.GetBelow<ScreenGatchaCreatureHolder>()!.IsIdle);

    /// <summary>
    /// Somebody who has lost the battle that a lesson is about stands in the town again, and nothing tells him how to go on. A stone may also not have opened.
    /// </summary>
    private void WatchLost()
    {
        var lost = !IsShowing && IsNowhere && !PopupManager.Instance.PopupsOpen
            ? Groups.FirstOrDefault(static group => group.IsInProgress && group.IsLesson)
            : null;
        idle = lost is null ? 0 : idle + World.Current.Clock.RealDelta;
        if (idle < Patience) return;
        idle = 0;
        // Beaten, not stuck: he is shown the way to that battle until he has won it.
        if (hasFought) lost!.Stuck = 0;
        hasFought = false;
        BeginAgain(lost!);
    }

    /// <summary>
    /// Nobody is held by a lesson that cannot go on. It begins again, and so does what only filled its time; after some tries it counts as done.
    /// </summary>
    private void BeginAgain(TutorialGroupInfo group)
    {
        // Others go on, and keep their signs.
        Remove(pointer => pointer.Group == group || pointer.Group?.WhileUncomplete == group.Sku);
        Unlock();
        if (group.IsStored) group.SetComplete();
        else if (++group.Stuck >= Tries && group.MustPersist) SetGroupComplete(group.Sku, true);
        else group.Reset();
        foreach (var other in Groups)
            if (other.WhileUncomplete == group.Sku) other.Reset();
    }

    private void LetGo()
    {
        RemoveHighlights();
        Unlock();
    }

    private void Unlock()
    {
        HideVeil();
        new TutorialActionUnlockUIElementsAll().Execute();
        ScreenManager.Instance.ask(static (ScreenCityBuilding town) => town.resetBuildingsState());
    }

    /// <summary>The player leaves, perhaps in the middle of a lesson.</summary>
    public void TrackFailedStep()
    {
        if (GetCurrentTrackingStep() is { Length: > 0 } step)
            TrackingStatesManager.Instance.TrackMainTutoFailedStep(step,
                GetLastTrackingTutorialDuration(), GetLastTrackingStepDuration(), GetLastTrackingStepClicksCounter());
    }

    public string GetCurrentTrackingStep() => lastTracked?.GetCurrentTutorialStep()?.TrackingID ?? "";

    /// <summary>Seconds.</summary>
    public int GetLastTrackingTutorialDuration() => lastTracked is { } group ? SecondsOf(group) : 0;

    /// <summary>Milliseconds.</summary>
    public int GetLastTrackingStepDuration() => lastTracked is { } group ? (int)((now - group.StepStart) * 1000) : 0;

    public int GetLastTrackingStepClicksCounter() => lastTracked?.Clicks ?? 0;

    private int SecondsOf(TutorialGroupInfo group) => (int)(now - trackingStarts.GetValueOrDefault(group.TrackingGroupSku, now));

    private void UpdateTracking(TutorialGroupInfo group, TutorialStep step, bool skipped)
    {
        if (step.TrackingID.Length == 0 || step.Sku.Contains("lore", StringComparison.Ordinal)) return;
        const int Shortest = 50;
        lastTracked = group;
        var milliseconds = Math.Max(Shortest, (int)((now - group.StepStart) * 1000));
        var (tracking, taps) = (TrackingStatesManager.Instance, group.CountCompleted < 2 ? 1 : group.Clicks);
        if (!skipped) (group.StepStart, group.Clicks) = (now, 0);
        if (group.IsSideTutorial) tracking.TrackSideTutoStep(step.TrackingID, SecondsOf(group), milliseconds, taps);
        if (!group.IsMainTutorial) return;
        tracking.TrackMainTutoStep(step.TrackingID, SecondsOf(group), milliseconds, taps, skipped);
        var main = Groups.Where(static other => other.IsMainTutorial).Select(static other => other.Tracked).ToArray();
        if (!skipped) tracking.TrackCustomPlayerMode(main.Sum(static steps => steps.Completed), main.Sum(static steps => steps.Total), milliseconds / 1000);
    }
}
