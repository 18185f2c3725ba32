namespace Stonewake.Game.Tests.Battle;

/// <summary>Lasting effects: how they act, end and meet others of their kind.</summary>
public sealed class EffectTests
{
    private readonly TestBattle battle = new("sku:creature_0000,level:10", "sku:creature_0106,level:10");
    private readonly Creature unit, enemy;

    public EffectTests()
    {
        unit = battle.Ally();
        enemy = battle.Add("sku:creature_0024,level:10,xHp:10", isEnemy: true);
    }

    private static string Held(Creature creature) => string.Join(' ', creature.Effects.Select(static effect => $"{effect.Name}:{effect.Turns}"));

    /// <summary>What an effect on a unit with half of its 682 life does in each of three turns, and what is held after them.</summary>
    [Theory]
    [InlineData("poison amount:0.1,turns:2", "-68 -68 0", "")]
    [InlineData("regen amount:0.1,turns:1", "68 0 0", "")]
    [InlineData("parasite amount:0.05,amount2:0.05,turns:3", "-34 -68 -102", "")]
    [InlineData("frost turns:1", "-20 0 0", "")]
    [InlineData("fear turns:1", "0 0 0", "")]
    [InlineData("stun turns:4", "0 0 0", "stun:1")]
    [InlineData("divinity turns:1,ingredientTurns:5", "0 0 0", "heroism:2")]
    public void Effects_act_at_the_end_of_turns_and_end(string effect, string changes, string left)
    {
        unit.setLife(unit.TotalLife / 2);
        unit.addActiveIngredient(TestBattle.Effect(effect));
        var seen = new List<string>();
        for (var turn = 0; turn < 3; turn++)
        {
            var before = unit.Life;
            unit.updateSpells();
            seen.Add($"{MathF.Round(unit.Life - before)}");
        }
        Assert.Equal((changes, left), (string.Join(' ', seen), Held(unit)));
    }

    [Theory]
    [InlineData("increaseAttack percentage:0.2,turns:3", "increaseAttack percentage:0.3,turns:2", "increaseAttack:3")]
    [InlineData("increaseAttack percentage:0.2,turns:2", "increaseAttack percentage:0.1,turns:3", "increaseAttack:3")]
    [InlineData("poison amount:0.1,turns:2", "poison amount:0.1,turns:3", "poison:2 poison:3")]
    [InlineData("bomb amount:0.1,turns:3", "bomb amount:0.1,turns:1", "bomb:1")]
    [InlineData("stun turns:1", "silence turns:1", "stun:1 silence:1")]
    public void A_second_effect_of_a_kind_replaces_joins_or_fails(string first, string second, string held)
    {
        unit.addActiveIngredient(TestBattle.Effect(first));
        unit.addActiveIngredient(TestBattle.Effect(second));
        Assert.Equal(held, Held(unit));
    }

    /// <summary>What an attacker gets back from a target with a life of 20000.</summary>
    [Theory]
    [InlineData("reflectDamage amount:0.5,turns:2", -1, "")]
    [InlineData("thornMail amount:0.1,turns:2", -68, "")]
    [InlineData("poisonMail amount:0.1,amount2:1,turns:2,ingredientTurns:2", 0, "poison:2")]
    [InlineData("blindMail amount:1,turns:2,ingredientTurns:1", 0, "blind:1")]
    [InlineData("freezeMail amount:1,turns:2,ingredientTurns:1", 0, "frost:1")]
    [InlineData("tauntMail amount:1,turns:2,ingredientTurns:1", 0, "taunt:1")]
    public void Mails_answer_attacks(string mail, float change, string given)
    {
        enemy.addActiveIngredient(TestBattle.Effect(mail));
        var life = enemy.Life;
        battle.Launch(unit, enemy, "attack@one_enemy amount:1");
        Assert.True(enemy.Life < life);
        var expected = change == -1 ? (enemy.Life - life) / 2 : change;
        Assert.Equal(expected, unit.Life - unit.TotalLife, 1f);
        Assert.Equal(given, Held(unit));
    }

    /// <summary>Eight effects with an end are all that a unit can carry.</summary>
    [Fact]
    public void A_unit_carries_eight_effects_that_end()
    {
        for (var i = 0; i < 10; i++) unit.addActiveIngredient(TestBattle.Effect("poison amount:0.01,turns:9"));
        Assert.Equal(8, unit.Effects.Count);
    }

    [Fact]
    public void A_boss_gathers_strength_for_some_turns()
    {
        enemy.Canalize(2);
        enemy.updateSpells();
        Assert.True(enemy.isFrozen() && enemy.hasImmune());
        enemy.updateSpells();
        Assert.False(enemy.isFrozen() || enemy.hasImmune());
    }

    [Fact]
    public void A_polymorphed_unit_keeps_its_share_of_life_and_its_cooldowns()
    {
        unit.setLife(unit.TotalLife / 4);
        unit.activateCooldown();
        unit.ActiveSpells[1].IsEpicUsed = true;
        var (sku, waiting) = (unit.CreatureSku, unit.getActiveSpellAt(1)!.RemainingTurns);
        var morph =
            Stonewake.Game.Creatures.CreatureManager.Instance.Templates.Creatures.Values.Concat(
                Stonewake.Game.Creatures.CreatureManager.Instance.Bosses.Creatures.Values)
                .First(shape => shape.MorphSku != "" && shape.Element == unit.Element).MorphSku;
        unit.setPolymorph(morph);
        Assert.NotEqual(sku, unit.CreatureSku);
        Assert.Equal(0.25f, unit.Life / unit.TotalLife, 0.01f);
        unit.setPolymorph(null);
        Assert.Equal((sku, waiting, true), (unit.CreatureSku, unit.ActiveSpells[1].RemainingTurns, unit.ActiveSpells[1].IsEpicUsed));
        Assert.Equal(unit.TotalLife / 4, unit.Life, 1f);
    }
}
