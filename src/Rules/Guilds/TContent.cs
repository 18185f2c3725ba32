using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <summary>A question that people ask about guilds, and its answer.</summary>
/// <param name="Tab">The page that it stands on.</param>
/// <param name="Group">Questions of one group stand together.</param>
[Table("helpGuildMainDefinitions", "helpGuildQuestsDefinitions", "helpGuildRaidsDefinitions")]
public sealed record TContent(string Sku, string Tab, string Group, string Body, string Subtitle = "");

/// <summary>A page of them, as the list of pages shows it.</summary>
/// <param name="Section">Pages of one section stand together.</param>
/// <param name="ContentFile">The table that has its questions.</param>
[Table("helpGroupsDefinitions")]
public sealed record TSection(string Sku, string Section, string Tab, [Column("xml")] string ContentFile, string Icon = "Info");
