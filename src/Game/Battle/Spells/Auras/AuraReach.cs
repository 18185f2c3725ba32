/*
 * Answers whether a kind of target could include a creature, with one method for each side, so the
 * caller must compare sides first. It does not look at the creature's state: a random dead ally
 * may be any friend, even a living one. For a friend without data, both the tag and the minus-tag
 * targets give false.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient.eTarget;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Whom a target of an aura may concern, without choosing anybody.</summary>
internal static class AuraReach
{
    /// <param name="itself">The creature holds the aura.</param>
    public static bool ReachesFriend(ISpellIngredient.TIngredient.eTarget target, string[]? tags, bool itself, CreatureData? creature) => target switch
    {
        E_TARGET_ALLY or E_ALL_ALLY or E_ALL or E_RANDOM_ALLY or E_RANDOM_DEAD_ALLY or E_ALL_MINUS_TARGET_ALLY => true,
        E_TARGET_TAG_ALLY or E_RANDOM_TAG_ALLY or E_RANDOM_DEAD_TAG_ALLY or E_ALL_TAGS_ALLY or E_ALL_TAGS => creature?.IsTaggedAs(tags) == true,
        E_TARGET_MINUS_TAG_ALLY or E_ALL_MINUS_TAGS_ALLY or E_ALL_MINUS_TAGS => creature?.IsTaggedAs(tags) == false,
        E_RANDOM_ALLY_MINUS_SELF or E_ALL_MINUS_SELF or E_ALL_MINUS_SELF_ALLY or E_TARGET_MINUS_SELF => !itself,
        E_SELF => itself,
        _ => false
    };

    /// <summary>
    /// An opponent can't be the holder, so the targets that leave out only the holder include every
    /// opponent, and E_SELF falls through to false.
    /// </summary>
    public static bool ReachesOpponent(ISpellIngredient.TIngredient.eTarget target, string[]? tags, Creature creature) => target switch
    {
        E_TARGET_ENEMY or E_ALL_ENEMY or E_ALL or E_RANDOM_ENEMY or E_ALL_MINUS_TARGET_ENEMY or E_ALL_MINUS_SELF or E_TARGET_MINUS_SELF => true,
        E_TARGET_TAG_ENEMY or E_ALL_TAGS_ENEMY or E_ALL_TAGS => creature.IsTaggedAs(tags),
        E_TARGET_MINUS_TAG_ENEMY or E_ALL_MINUS_TAGS_ENEMY or E_ALL_MINUS_TAGS => !creature.IsTaggedAs(tags),
        _ => false
    };
}
