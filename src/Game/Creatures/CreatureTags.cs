/*
 * Matches a creature's tags against expressions; both instance methods pass its Tags to the static
 * ones, which also serve tag arrays without a creature.
 */
namespace Stonewake.Game.Creatures;

/// <summary>Tag expressions: "a&amp;b" asks for both tags, a list for any of its entries.</summary>
public static class CreatureTags
{
    extension(CreatureData creature)
    {
        public bool IsTaggedAs(string tag) => CreatureData.IsTaggedAsAnd(creature.Tags, tag);
        public bool IsTaggedAs(IReadOnlyList<string>? tags) => CreatureData.IsTaggedAs(creature.Tags, tags);
    }

    extension(CreatureData)
    {
        public static bool IsTaggedAsAnd(string[]? creatureTags, string tag)
        {
            // Empty parts are skipped, so "" fits even a creature without tags, while any other
            // part fails when the array is null.
            foreach (var part in tag.Split('&'))
                if (part != "" && creatureTags?.Contains(part) != true) return false;
            return true;
        }

        public static bool IsTaggedAs(string[]? creatureTags, IReadOnlyList<string>? tags)
        {
            // A null or empty list matches nothing, unlike an empty tag.
            foreach (var tag in tags ?? [])
                if (CreatureData.IsTaggedAsAnd(creatureTags, tag)) return true;
            return false;
        }
    }
}
