namespace Stonewake.Game.Battle.Ingredients;

public abstract partial class ISpellIngredient
{
    /// <summary>One entry of a spell's definition: an effect keyword, a target and what limits it.</summary>
    public sealed record TIngredient(
        string Type, string Target, string Status = "", bool Permanent = false, string LaunchCondition = "", int CostLevel = 0, string Exception = "")
    {
        public enum eTarget
        {
            E_TARGET_ALLY, E_TARGET_ENEMY, E_TARGET_TAG_ALLY, E_TARGET_MINUS_TAG_ALLY, E_TARGET_TAG_ENEMY, E_TARGET_MINUS_TAG_ENEMY,
            E_ALL_ALLY, E_ALL_ENEMY, E_ALL, E_RANDOM_ALLY, E_RANDOM_ALLY_MINUS_SELF, E_RANDOM_TAG_ALLY, E_RANDOM_DEAD_TAG_ALLY,
            E_RANDOM_ENEMY, E_RANDOM_ENEMY_MINUS_TARGET, E_RANDOM_DEAD_ALLY, E_SELF, E_ALL_MINUS_TARGET_ALLY, E_ALL_MINUS_TARGET_ENEMY,
            E_ALL_MINUS_SELF, E_ALL_MINUS_SELF_ALLY, E_TARGET_MINUS_SELF, E_ALL_TAGS_ALLY, E_ALL_TAGS_ENEMY, E_ALL_TAGS,
            E_ALL_MINUS_TAGS_ALLY, E_ALL_MINUS_TAGS_ENEMY, E_ALL_MINUS_TAGS, E_FIRST_INGREDIENT_TARGET, E_ERROR
        }

        private static readonly (string Keyword, eTeam Team)[] Targets =
        [
            ("one_ally", eTeam.E_MINE), ("one_enemy", eTeam.E_RIVAL),
            ("one_ally_with_tag", eTeam.E_MINE), ("one_ally_without_tag", eTeam.E_MINE),
            ("one_enemy_with_tag", eTeam.E_RIVAL), ("one_enemy_without_tag", eTeam.E_RIVAL),
            ("all_allies", eTeam.E_MINE), ("all_enemies", eTeam.E_RIVAL), ("all", eTeam.E_ALL),
            ("random_ally", eTeam.E_MINE), ("random_ally_minus_self", eTeam.E_MINE),
            ("random_ally_with_tag", eTeam.E_MINE), ("random_dead_ally_with_tag", eTeam.E_MINE),
            ("random_enemy", eTeam.E_RIVAL), ("random_enemy_minus_one", eTeam.E_RIVAL), ("random_dead_ally", eTeam.E_MINE),
            ("self", eTeam.E_MINE), ("all_minus_one_ally", eTeam.E_MINE), ("all_minus_one_enemy", eTeam.E_RIVAL),
            ("all_minus_self", eTeam.E_MINE), ("all_allies_minus_self", eTeam.E_MINE), ("one_minus_self", eTeam.E_MINE),
            ("all_allies_with_tag", eTeam.E_MINE), ("all_enemies_with_tag", eTeam.E_RIVAL), ("all_with_tag", eTeam.E_ALL),
            ("all_minus_tag_allies", eTeam.E_MINE), ("all_minus_tag_enemies", eTeam.E_RIVAL), ("all_minus_tag", eTeam.E_ALL),
            ("first_ingredient_target", eTeam.E_ERROR)
        ];

        public eTarget TargetEnum => targetStrToEnum(Target);

        /// <summary>The keyword is what stands before the first colon.</summary>
        public static eTarget targetStrToEnum(string target)
        {
            var keyword = target.Split(':', 2)[0];
            var index = Array.FindIndex(Targets, entry => entry.Keyword == keyword);
            return index < 0 ? eTarget.E_ERROR : (eTarget)index;
        }

        /// <summary>Kinds that need tags have no text of their own.</summary>
        public static string targetEnumToStr(eTarget target) => target switch
        {
            eTarget.E_TARGET_TAG_ALLY or eTarget.E_TARGET_MINUS_TAG_ALLY or eTarget.E_TARGET_TAG_ENEMY or eTarget.E_TARGET_MINUS_TAG_ENEMY or eTarget.E_ERROR => "error",
            _ => Targets[(int)target].Keyword
        };

        public static string? targetGetParam(string target) => target.Split(':') is [_, var parameter, ..] ? parameter : null;

        public static eTeam TeamOf(eTarget target) => target == eTarget.E_ERROR ? eTeam.E_ERROR : Targets[(int)target].Team;
    }
}
