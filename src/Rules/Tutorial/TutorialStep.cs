using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tutorial;

[Table("tutorialDefinitions", IsPartial = true)]
public sealed record TutorialStep(string Sku, string Group);
