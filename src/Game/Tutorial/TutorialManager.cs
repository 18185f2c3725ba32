namespace Stonewake.Game.Tutorial;

/// <summary>Shows new players around.</summary>
public sealed class TutorialManager
{
    public static TutorialManager Instance => SingletonManager.Get<TutorialManager>();

    /// <summary>The steps that are done.</summary>
    public List<string> StepsCompleted { get; private set; } = [];

    public void loadPersistence(JsonNode? steps) => StepsCompleted = [.. (steps as JsonArray ?? []).Select(static step => step.AsText())];

    public void Update() { }
}
