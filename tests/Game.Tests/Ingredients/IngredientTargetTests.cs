using Stonewake.Game.Tests.Battle;

namespace Stonewake.Game.Tests.Ingredients;

public sealed class IngredientTargetTests
{
    /// <summary>The launcher is A of the allies A, B, C; C is dead. The enemies are X, Y, Z; Z is dead, and X was tapped. A and X are furry.</summary>
    [Fact]
    public void Every_kind_of_target_finds_its_creatures()
    {
        var battle = new TestBattle();
        foreach (var name in "ABCXYZ")
        {
            var unit = battle.Add($"sku:creature_{(name is 'A' or 'X' ? "0002" : "0024")},level:1", isEnemy: name >= 'X');
            unit.Owner.Name = $"{name}";
            if (name is 'C' or 'Z') unit.die();
        }

        (string Target, string Normal, string Confused)[] cases =
        [
            ("one_enemy", "X", "A|B"),
            ("one_enemy_with_tag:furry", "X", "A"),
            ("one_enemy_with_tag:aquatic|winged", "", ""),
            ("one_enemy_without_tag:aquatic", "", ""),
            ("one_minus_self", "X", "X|Y"),
            ("all_allies", "ABC", "XYZ"),
            ("all_enemies", "XYZ", "ABC"),
            ("all", "ABCXYZ", "ABCXYZ"),
            ("all_minus_one_enemy", "YZ", "ABC"),
            ("all_allies_minus_self", "BC", "XYZ"),
            ("all_enemies_with_tag:furry", "X", "A"),
            ("all_minus_tag:furry", "BCYZ", "BCYZ"),
            ("random_ally", "A|B", "X|Y"),
            ("random_ally_minus_self", "B", "X|Y"),
            ("random_enemy_minus_one", "Y", "A|B"),
            ("random_dead_ally", "C", "Z"),
            ("random_ally_with_tag:furry", "A", "X"),
            ("self", "A", "X|Y"),
            ("nobody_knows", "", "")
        ];
        var launcher = battle.Ally();
        foreach (var (target, normal, confused) in cases) Check(target, normal);
        Assert.True(launcher.addActiveIngredient(Confusion()));
        launcher.removeObsoleteSpells();
        foreach (var (target, normal, confused) in cases) Check(target, confused);

        void Check(string target, string expected)
        {
            var effect = ISpellIngredient.GetIngredient("heal", target, false, "", false, false)!;
            var found = effect.createAction(launcher, battle.Enemy()) ? string.Concat(effect.getTargets()!.Select(thing => thing.Name)) : "";
            Assert.True(expected.Split('|').Contains(found), $"{target} finds {found}, not {expected}.");
        }
    }

    private static ISpellIngredient Confusion()
    {
        var effect = ISpellIngredient.GetIngredient("confuse", "self", false, "", false, false)!;
        effect.configure("amount:1,turns:5", null);
        return effect;
    }
}
