using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Platform;

/// <summary>A line of the credits.</summary>
/// <param name="Type">"title", "subtitle", "text" or "space".</param>
[Table("gameCreditsDefinitions")]
public sealed record TCell(string Sku, string Type, bool NeedsLocalization, string Text = "");

/// <summary>A question on a page of help, and its answer.</summary>
[Table("helpPagesDefinitions")]
public sealed record HelpPage(string Sku, string Page, string Question, string Answer);

/// <summary>What the game services of other systems call an achievement.</summary>
/// <param name="Amount">Steps to it.</param>
[Table("achievementDefinitions")]
public sealed record PlatformAchievement(string Sku, [WhenEmpty(0)] int Amount = 1, [Column("appleSku")] string AppleID = "",
    [Column("googleSku")] string GoogleID = "", [Column("amazonSku")] string AmazonID = "");

/// <summary>What they call a leaderboard.</summary>
[Table("platformLeaderboardDefinitions")]
public sealed record PlatformLeaderboard(string Sku, [Column("id_apple")] string AppleID = "",
    [Column("id_google")] string GoogleID = "", [Column("id_amazon")] string AmazonID = "");
