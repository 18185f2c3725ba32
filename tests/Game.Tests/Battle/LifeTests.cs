using static Stonewake.Game.Battle.Units.Creature.eLifeAddType;

namespace Stonewake.Game.Tests.Battle;

/// <summary>How damage and heals reach a unit, and what stands in their way.</summary>
public sealed class LifeTests
{
    private readonly TestBattle battle = new("sku:creature_0000,level:10", "sku:creature_0106,level:10");
    private readonly Creature unit;

    public LifeTests() => unit = battle.Ally();

    [Theory]
    [InlineData("", -100, E_NORMAL, -78.4)]
    [InlineData("", -100, E_BY_POISON, -100)]
    [InlineData("", 50, E_NORMAL, 50)]
    [InlineData("invincible turns:2", -100, E_NORMAL, 0)]
    [InlineData("avoidDamage turns:2", -100, E_NORMAL, 0)]
    [InlineData("avoidDamage turns:2", -100, E_BY_POISON, -100)]
    [InlineData("blockHeal turns:2", 50, E_NORMAL, 0)]
    [InlineData("reverseEnemy turns:2", -100, E_BY_POISON, 100)]
    public void Changes_pass_defence_and_effects(string effect, float wanted, Creature.eLifeAddType type, float reaching)
    {
        unit.setLife(300);
        if (effect != "") Assert.True(unit.addActiveIngredient(TestBattle.Effect(effect)));
        Assert.Equal(reaching, unit.changeLife(null, wanted, type), 0.5f);
        Assert.Equal(300 + reaching, unit.Life, 0.5f);
    }

    [Fact]
    public void Shields_take_damage_in_the_order_in_which_they_came()
    {
        unit.addActiveIngredient(TestBattle.Effect("shield amount:30,turns:3"));
        unit.addActiveIngredient(TestBattle.Effect("shield amount:100,turns:3"));
        Assert.Equal(0, unit.changeLife(null, -80, E_BY_POISON));
        Assert.Equal([50], unit.Effects.Select(static shield => shield.Amount));
        Assert.Equal(-10, unit.changeLife(null, -60, E_BY_POISON));
        Assert.Empty(unit.Effects);
        Assert.Equal(unit.TotalLife - 10, unit.Life);
    }

    /// <summary>What rounding left of it would still be seen around him.</summary>
    [Fact]
    public void A_broken_shield_is_gone()
    {
        for (var damage = 130f; damage < 600; damage += 7.3f)
        {
            unit.setLife(unit.TotalLife);
            unit.addActiveIngredient(TestBattle.Effect("shield amount:31.4547,turns:3"));
            unit.addActiveIngredient(TestBattle.Effect("shield amount:90.1,turns:3"));
            Assert.InRange(unit.changeLife(null, -damage, E_BY_POISON), -damage, -1);
            Assert.Empty(unit.Effects);
        }
    }

    [Fact]
    public void Who_is_invincible_keeps_his_shield_however_large_it_is()
    {
        unit.addActiveIngredient(TestBattle.Effect("invincible turns:3"));
        unit.addActiveIngredient(TestBattle.Effect("shield amount:5000,turns:3"));
        Assert.Equal(0, unit.changeLife(null, -80, E_BY_POISON));
        Assert.Equal(5000, unit.Effects.Last().Amount);
    }

    /// <summary>After a deadly blow: is it dead, how much life has it, and which effects stay? Only the dead follow whoever felled them.</summary>
    [Theory]
    [InlineData("", true, 0, "")]
    [InlineData("avoidDeath turns:2", false, 1, "avoidDeath")]
    [InlineData("salvation turns:2,amount2:2", false, 1, "heroism")]
    [InlineData("phoenixSoul amount:0.5,turns:2", false, 341, "")]
    [InlineData("phoenixSoul amount:0.5,turns:2;blockRevive turns:2", true, 0, "phoenixSoul,blockRevive")]
    [InlineData("poison amount:0.1,turns:2;increaseAttack percentage:0.2,turns:2", true, 0, "")]
    public void Some_effects_save_from_death(string effects, bool dead, float life, string left)
    {
        foreach (var effect in effects.Split(';', StringSplitOptions.RemoveEmptyEntries)) Assert.True(unit.addActiveIngredient(TestBattle.Effect(effect)));
        unit.changeLife(null, -5000, E_BY_POISON);
        unit.markNecro(true);
        battle.Settle();
        battle.Game.Host.RunSeconds(2);
        Assert.Equal((dead, dead, left), (unit.IsDead, unit.IsNecroed, string.Join(',', unit.Effects.Select(static effect => effect.Name))));
        Assert.Equal(life, unit.Life, 1f);
    }

    /// <summary>A poison fells it in the turn in which the effect would have ended.</summary>
    [Theory]
    [InlineData("phoenixSoul amount:0.5,turns:1", false)]
    [InlineData("salvation turns:1,amount2:2", false)]
    [InlineData("phoenixSoul amount:0.5,turns:2;blockRevive turns:1", true)]
    public void An_effect_holds_until_its_last_turn_is_over(string effects, bool dead)
    {
        foreach (var effect in effects.Split(';')) unit.addActiveIngredient(TestBattle.Effect(effect));
        unit.addActiveIngredient(TestBattle.Effect("poison amount:2,turns:1"));
        unit.updateSpells();
        battle.Game.Host.RunSeconds(1);
        Assert.Equal(dead, unit.IsDead);
    }

    /// <summary>His revival is still being shown.</summary>
    [Fact]
    public void Whoever_is_struck_down_as_soon_as_he_wakes_falls_at_once()
    {
        unit.addActiveIngredient(TestBattle.Effect("phoenixSoul amount:0.5,turns:2"));
        foreach (var falls in new[] { false, true })
        {
            unit.changeLife(null, -5000, E_BY_POISON);
            battle.Game.Host.RunFrame();
            Assert.Equal(falls, unit.IsDead);
        }
    }

    /// <summary>Each heals by what the other loses, but both are reversed.</summary>
    [Fact]
    public void Reflected_heals_that_hurt_do_not_go_back_and_forth()
    {
        var friend = battle.Ally(1);
        foreach (var (holder, watched) in new[] { (unit, friend), (friend, unit) })
        {
            battle.Launch(watched, holder, "reflectHeal@one_ally percentage:1,turns:2");
            holder.addActiveIngredient(TestBattle.Effect("reverseAlly turns:2"));
        }
        unit.changeLife(null, 100, E_NORMAL);
        Assert.Equal((-100, -100), (unit.Life - unit.TotalLife, friend.Life - friend.TotalLife));
    }

    [Fact]
    public void The_dead_can_be_revived()
    {
        unit.changeLife(null, -5000, E_BY_POISON);
        battle.Game.Host.RunSeconds(2);
        Assert.True(unit.IsDead);
        battle.Launch(battle.Ally(1), unit, "revive@one_ally percentage:0.25,baseStat:targetmaxHP");
        Assert.False(unit.IsDead);
        Assert.Equal(unit.TotalLife / 4, unit.Life, 1f);
    }

    /// <summary>Else it would stand there without life, and nothing could kill it. It has fallen once only.</summary>
    [Fact]
    public void Whose_reviver_falls_before_the_spell_lands_stays_dead()
    {
        Creature[] pair = [battle.Add("sku:creature_0000,level:10", isEnemy: true), battle.Add("sku:creature_0106,level:10", isEnemy: true)];
        pair[0].changeLife(null, -5000, E_BY_POISON);
        battle.Game.Host.RunSeconds(2);
        CharacterHitManager.Instance.Run(pair[1], pair[0].Owner, [TestBattle.Effect("revive@one_ally percentage:0.25")]);
        pair[1].setLife(0);
        battle.Settle();
        battle.Game.Host.RunSeconds(2);
        Assert.All(pair, static fallen => Assert.True(fallen.IsDead));
        Assert.Equal(["creature_0000", "creature_0106"], battle.Scene.DeadEnemies);
    }

    /// <summary>Some forms last longer than the life in which they were taken.</summary>
    [Theory]
    [InlineData(true, "zombieCall@one_ally animation:morph_bones,percentage:0.5")]
    [InlineData(false, "changeForm@self animation:morph_bronze")]
    public void A_creature_in_another_form_is_itself_again_in_the_next_battle(bool isDead, string effect)
    {
        if (isDead) unit.changeLife(null, -5000, E_BY_POISON);
        battle.Game.Host.RunSeconds(2);
        var own = unit.Model;
        battle.Launch(isDead ? battle.Ally(1) : unit, unit, effect);
        var borrowed = unit.Model;
        Assert.Equal((false, isDead, unit.TotalLife / (isDead ? 2 : 1)), (unit.IsDead, unit.IsZombie, unit.Life));
        Assert.NotEqual("creature_0000", unit.CreatureSku);
        unit.ReloadCreatureData();
        battle.Game.Host.RunFrame();
        Assert.Equal(("creature_0000", false, unit.TotalLife), (unit.CreatureSku, unit.IsZombie || unit.IsCreatureSummonedAfterStart, unit.Life));
        Assert.True(own == null && borrowed == null && unit.Model != null);
    }
}
