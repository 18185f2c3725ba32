namespace Stonewake.Game.Battle.Ingredients;

public abstract partial class ISpellIngredient
{
    /// <summary>Whom the entries of a spell's definition concern.</summary>
    public static class TIngredient
    {
        public enum eTarget
        {
            E_TARGET_ALLY, E_TARGET_ENEMY, E_TARGET_TAG_ALLY, E_TARGET_MINUS_TAG_ALLY, E_TARGET_TAG_ENEMY, E_TARGET_MINUS_TAG_ENEMY,
            E_ALL_ALLY, E_ALL_ENEMY, E_ALL, E_RANDOM_ALLY, E_RANDOM_ALLY_MINUS_SELF, E_RANDOM_TAG_ALLY, E_RANDOM_DEAD_TAG_ALLY,
            E_RANDOM_ENEMY, E_RANDOM_ENEMY_MINUS_TARGET, E_RANDOM_DEAD_ALLY, E_SELF, E_ALL_MINUS_TARGET_ALLY, E_ALL_MINUS_TARGET_ENEMY,
            E_ALL_MINUS_SELF, E_ALL_MINUS_SELF_ALLY, E_TARGET_MINUS_SELF, E_ALL_TAGS_ALLY, E_ALL_TAGS_ENEMY, E_ALL_TAGS,
            E_ALL_MINUS_TAGS_ALLY, E_ALL_MINUS_TAGS_ENEMY, E_ALL_MINUS_TAGS, E_FIRST_INGREDIENT_TARGET, E_ERROR
        }

        /// <summary>The keyword is what stands before the first colon.</summary>
        public static eTarget targetStrToEnum(string target)
        {
            var keyword = target.Split(':', 2)[0];
            var index = Array.FindIndex(TargetRule.All, rule => rule.Keyword == keyword);
            return index < 0 ? eTarget.E_ERROR : (eTarget)index;
        }

        /// <summary>Single targets with tags can't be told from their kind alone.</summary>
        public static string targetEnumToStr(eTarget target) =>
            TargetRule.Of(target) is { Pick: TargetPick.Tapped, Filter: TargetFilter.Tagged or TargetFilter.Untagged }
                ? "error"
                : TargetRule.Of(target).Keyword;

        public static string? targetGetParam(string target) => target.Split(':') is [_, var parameter, ..] ? parameter : null;
    }
}
