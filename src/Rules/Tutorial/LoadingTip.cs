using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tutorial;

/// <summary>A word of advice for those who wait for a battle.</summary>
/// <param name="Feature">Nobody hears of it before he knows this.</param>
[Table("loadingTipsDefinitions")]
public sealed record LoadingTip(string Sku, string Tid, string Feature = "");
