using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Platform;

/// <summary>A line of the credits.</summary>
/// <param name="Type">"title", "subtitle", "text" or "space".</param>
[Table("gameCreditsDefinitions")]
public sealed record GameCredit(string Sku, string Type, bool NeedsLocalization, string Text = "");

/// <summary>A question on a page of help, and its answer.</summary>
[Table("helpPagesDefinitions")]
public sealed record HelpPage(string Sku, string Page, string Question, string Answer);
