namespace Stonewake.Game.Tutorial;

/// <summary>Shows new players around.</summary>
public sealed class TutorialManager
{
    private const string MainGroup = "tuto_";

    private ContentData<List<string>> mMainGroups = null!;
    private bool hasState;

    public static TutorialManager Instance => SingletonManager.Get<TutorialManager>();

    /// <summary>The groups of steps that are done.</summary>
    public List<string> StepsCompleted { get; private set; } = [];

    /// <summary>The player's progress is there.</summary>
    public bool IsFullyLoaded() => hasState;

    public bool IsGroupComplete(string group) => StepsCompleted.Contains(group);

    /// <summary>What every player is shown at the beginning. Groups that only fill the time until another one do not count.</summary>
    public bool IsMainTutorialComplete() => mMainGroups.Data.TrueForAll(IsGroupComplete);

    public void SetGroupComplete(string group, bool sendToPersistence)
    {
        if (IsGroupComplete(group)) return;
        StepsCompleted.Add(group);
        if (sendToPersistence) ManagerGameFlow.getThis().addActionTutorialModuleCompleted(group, IsMainTutorialComplete());
    }

    public void addContentCategories() => mMainGroups = GameContentManager.Instance.addContent<List<string>>(Fill, "Content/tutorialDefinitions");

    public void loadPersistence(JsonNode? steps)
    {
        StepsCompleted = [.. (steps as JsonArray ?? []).Select(static step => step.AsText())];
        hasState = true;
    }

    public void Update() { }

    private static void Fill(string category, ref List<string> content) =>
        content = [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category).GroupBy(static row => row.Get("group"))
            .Where(static group => group.Key.StartsWith(MainGroup, StringComparison.Ordinal) && group.All(static row => row.Get("whileUncomplete").Length == 0)).Select(static group => group.Key)];
}
