using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Avatars;

/// <summary>A level of the avatar, which is the player's level.</summary>
/// <param name="XPNeeded">Where it begins, over all levels.</param>
/// <param name="Visual">The level whose body and weapon the avatar wears.</param>
[Table("avatarProgressionDefinitions")]
public sealed record TAvatarProgressionNode(
    string Sku, int Level, [WhenEmpty(1)] float Attack, [WhenEmpty(1)] float InitialTurnTime, [WhenEmpty(1)] float EndTurnTime,
    [Column("energy")] int MaxEnergy, [Column("xpNeeded"), WhenEmpty(1)] float XPNeeded, [Column("TID")] string TID, int Visual, string Rewards = "");

/// <summary>The level at which something opens.</summary>
[Table("avatarFeatureUnlockDefinitions")]
public sealed record TFeatureUnlock(string Sku, string Feature = "", int UnlockAt = 0);

/// <summary>The level at which the avatar's spells can be changed.</summary>
[Table("skillButtonUnlockLevelDefinitions")]
public sealed record SkillButtonUnlock(string Sku, int Level);
