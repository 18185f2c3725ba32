using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tutorial;

/// <summary>One step of a lesson. What is said about its group may stand in any of the group's rows.</summary>
/// <param name="Conditions">Each is a keyword and perhaps a parameter, with ":" between them; so are the actions.</param>
/// <param name="WhileUncomplete">The lesson only fills the time until this one is over, and nobody remembers it.</param>
/// <param name="PersistIf">Who meets this condition needs the lesson no more.</param>
/// <param name="TrackingID">The step's name for the statistics.</param>
[Table("tutorialDefinitions")]
public sealed record TutorialStep(string Sku, string Group, [Separated(';'), Names("lesson condition")] IReadOnlyList<string>? Conditions = null,
    [Separated(';'), Names("lesson action")] IReadOnlyList<string>? Actions = null,
    [Separated(';'), Names(typeof(TutorialStep))] IReadOnlyList<string>? RequiredSteps = null,
    [Separated(';'), Names("tutorialDefinitions.group")] IReadOnlyList<string>? RequiredGroups = null,
    [Names("tutorialDefinitions.group", typeof(TutorialStep))] string WhileUncomplete = "", [Names("lesson condition")] string? PersistIf = null,
    string TrackingID = "", string TrackingGroupID = "");
