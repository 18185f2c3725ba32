using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Ingredients;

internal enum TargetPick { Nobody, Tapped, Launcher, Everybody, Random, RandomDead, FirstIngredients }

internal enum TargetFilter { None, Tagged, Untagged, NotLauncher, NotTapped }

/// <summary>How one kind of target is written and chosen.</summary>
internal readonly record struct TargetRule(string Keyword, eTeam Team, TargetPick Pick, TargetFilter Filter = TargetFilter.None)
{
    /// <summary>In the order of <see cref="TIngredient.eTarget"/>.</summary>
    public static readonly TargetRule[] All =
    [
        new("one_ally", eTeam.E_MINE, TargetPick.Tapped),
        new("one_enemy", eTeam.E_RIVAL, TargetPick.Tapped),
        new("one_ally_with_tag", eTeam.E_MINE, TargetPick.Tapped, TargetFilter.Tagged),
        new("one_ally_without_tag", eTeam.E_MINE, TargetPick.Tapped, TargetFilter.Untagged),
        new("one_enemy_with_tag", eTeam.E_RIVAL, TargetPick.Tapped, TargetFilter.Tagged),
        new("one_enemy_without_tag", eTeam.E_RIVAL, TargetPick.Tapped, TargetFilter.Untagged),
        new("all_allies", eTeam.E_MINE, TargetPick.Everybody),
        new("all_enemies", eTeam.E_RIVAL, TargetPick.Everybody),
        new("all", eTeam.E_ALL, TargetPick.Everybody),
        new("random_ally", eTeam.E_MINE, TargetPick.Random),
        new("random_ally_minus_self", eTeam.E_MINE, TargetPick.Random, TargetFilter.NotLauncher),
        new("random_ally_with_tag", eTeam.E_MINE, TargetPick.Random, TargetFilter.Tagged),
        new("random_dead_ally_with_tag", eTeam.E_MINE, TargetPick.RandomDead, TargetFilter.Tagged),
        new("random_enemy", eTeam.E_RIVAL, TargetPick.Random),
        new("random_enemy_minus_one", eTeam.E_RIVAL, TargetPick.Random, TargetFilter.NotTapped),
        new("random_dead_ally", eTeam.E_MINE, TargetPick.RandomDead),
        new("self", eTeam.E_MINE, TargetPick.Launcher),
        new("all_minus_one_ally", eTeam.E_MINE, TargetPick.Everybody, TargetFilter.NotTapped),
        new("all_minus_one_enemy", eTeam.E_RIVAL, TargetPick.Everybody, TargetFilter.NotTapped),
        new("all_minus_self", eTeam.E_MINE, TargetPick.Everybody, TargetFilter.NotLauncher),
        new("all_allies_minus_self", eTeam.E_MINE, TargetPick.Everybody, TargetFilter.NotLauncher),
        new("one_minus_self", eTeam.E_MINE, TargetPick.Tapped, TargetFilter.NotLauncher),
        new("all_allies_with_tag", eTeam.E_MINE, TargetPick.Everybody, TargetFilter.Tagged),
        new("all_enemies_with_tag", eTeam.E_RIVAL, TargetPick.Everybody, TargetFilter.Tagged),
        new("all_with_tag", eTeam.E_ALL, TargetPick.Everybody, TargetFilter.Tagged),
        new("all_minus_tag_allies", eTeam.E_MINE, TargetPick.Everybody, TargetFilter.Untagged),
        new("all_minus_tag_enemies", eTeam.E_RIVAL, TargetPick.Everybody, TargetFilter.Untagged),
        new("all_minus_tag", eTeam.E_ALL, TargetPick.Everybody, TargetFilter.Untagged),
        new("first_ingredient_target", eTeam.E_ERROR, TargetPick.FirstIngredients),
        new("error", eTeam.E_ERROR, TargetPick.Nobody)
    ];

    public static TargetRule Of(TIngredient.eTarget target) => All[(int)target];

    public bool Accepts(Creature creature, CharacterActions launcher, Creature? tapped, string[]? tags) => Filter switch
    {
        TargetFilter.Tagged => creature.IsTaggedAs(tags),
        TargetFilter.Untagged => !creature.IsTaggedAs(tags),
        TargetFilter.NotLauncher => creature != launcher,
        TargetFilter.NotTapped => creature != tapped,
        _ => true
    };
}
