using Stonewake.Game.Tests.Battle;
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Spells.ISpellIngredientSkillUp.eType;

namespace Stonewake.Game.Tests.Ingredients;

public sealed class IngredientValueTests
{
    private readonly TestBattle battle = new("sku:creature_0002,level:1");

    [Fact]
    public void Skill_ups_raise_what_the_spell_gives()
    {
        var effect = ISpellIngredient.GetIngredient("poison", "one_enemy", false, "", false, false)!;
        effect.configure("amount:0.1,turns:2,prob:0.5", [Step(E_AMOUNT, 0.02f), Step(E_TURNS, 1.9f), Step(E_PROBABILITY, 0.1f), Step(E_PROBABILITY, 0.1f)]);
        Assert.Equal(-0.12, effect.Amount, 4);
        Assert.Equal(3, effect.Turns);
        Assert.Equal(0.7, effect.Probability, 4);
    }

    [Theory]
    [InlineData("poison", "amount:0.1")]
    [InlineData("poison", "amount:0.1,turns:9999999999")]
    [InlineData("shield", "percentage:0.5,turns:1")]
    [InlineData("shield", "percentage:0.5,baseStat:somebodysattack")]
    [InlineData("increaseAttack", "amount:0,turns:2")]
    [InlineData("increaseCriticalChance", "percentage:0.5,turns:2")]
    [InlineData("castRandomAlly", "")]
    public void An_effect_without_what_it_needs_never_acts(string keyword, string given)
    {
        var effect = ISpellIngredient.GetIngredient(keyword, "self", false, "", false, false)!;
        effect.configure(given, null);
        Assert.False(effect.Configured);
    }

    [Fact]
    public void Entries_of_a_spell_are_read_up_to_the_first_gap()
    {
        var tables = new DefinitionTables();
        tables.Add("spells", "", """
            <Definitions><Definition sku="a" image="" ingredient0="heal" ingredient0Target="one_ally_with_tag:furry|winged" ingredient0Status="hpBelow:0.3" ingredient0CostLevel="2"
                ingredient1="noSuchEffect" ingredient1Target="self" ingredient2="taunt" ingredient2Target="one_enemy" ingredient2Exception="element:fire,air"
                ingredient4="heal" ingredient4Target="self"/></Definitions>
            """);
        var found = new List<ISpellIngredient>();
        ISpellIngredient.addIngredients(asAvatar: false, found, tables.GetDefinition("a")!.As<SpellRow>().Effects);
        Assert.Equal(["heal", "taunt"], found.Select(effect => effect.Name));
        Assert.Equal(["furry", "winged"], found[0].TargetTags!);
        Assert.Equal((ISpellIngredient.eStatusCondition.HP_BELOW_X, 2), (found[0].Status, found[0].Level));
        Assert.Equal(["fire", "air"], found[1].Exception.value);

        found.Clear();
        ISpellIngredient.addIngredients(asAvatar: true, found, tables.GetDefinition("a")!.As<SpellRow>().Effects);
        Assert.Equal(["heal"], found.Select(effect => effect.Name));
    }

    /// <summary>An attack can grow with something of the launcher or of the target.</summary>
    [Theory]
    [InlineData("incStat:attack,incAmount:50", 50)]
    [InlineData("incStat:attack,incAmount:0.5,incBase:selfattack", 0.5)]
    [InlineData("incStat:attack,incAmount:0.1,incBase:selfbuildPoints", 0.3)]
    [InlineData("incStat:attack,incAmount:0.5,incBase:Selfattack", 0)]
    [InlineData("incStat:speed,incAmount:50", 0)]
    public void Stats_grow_while_an_effect_is_computed(string given, double growth)
    {
        var launcher = battle.Ally();
        launcher.addBuildPoints(3);
        var plain = launcher.getStat(CreatureData.eStatType.attack, null);
        var effect = ISpellIngredient.GetIngredient("heal", "self", false, "", false, false)!;
        effect.configure("amount:1," + given, null);
        Assert.True(effect.createAction(launcher, launcher));
        effect.getReceivers(new ReceiverQueue(), hasBlind: false);
        Assert.Equal(growth < 1 ? plain * (1 + growth) : plain + growth, launcher.getStat(CreatureData.eStatType.attack, effect), 1);
    }

    private static ISpellIngredientSkillUp Step(ISpellIngredientSkillUp.eType type, float amount) => new(type, 0, amount, "", "", 0);
}
