namespace Stonewake.Game.Tests.Battle;

/// <summary>What a creature has begun, holds or deserves is not lost on the way.</summary>
public sealed class NothingLostTests
{
    private readonly TestBattle battle = new("sku:creature_0000,level:10", "sku:creature_0106,level:10");
    private readonly Creature unit, friend, enemy;

    public NothingLostTests()
    {
        (unit, friend) = (battle.Ally(), battle.Ally(1));
        enemy = battle.Add("sku:creature_0000,level:10,xHp:100", isEnemy: true);
    }

    /// <summary>Whatever happens to the attacker while it strikes.</summary>
    [Theory]
    [InlineData("frost turns:3")]
    [InlineData("heroism turns:3")]
    [InlineData("invisible turns:3")]
    [InlineData("")]
    public void An_attack_that_is_cut_short_still_hits(string lost)
    {
        if (lost.Length > 0) unit.addActiveIngredient(TestBattle.Effect(lost));
        unit.removeSpellAbilities();
        battle.Game.Host.RunSeconds(0.3);
        CharacterHitManager.Instance.Run(unit, enemy.Owner, [TestBattle.Effect("attack@one_enemy amount:1"), TestBattle.Effect("silence@one_enemy turns:2")]);
        battle.Game.Host.RunFrame();
        if (lost.Length == 0) unit.React("ACTION_RECEIVE_HIT", killPreviousActions: true);
        battle.Settle();
        Assert.True(enemy.Life < enemy.TotalLife && enemy.hasSilence());
    }

    /// <summary>The look of what has just ended is still being taken away.</summary>
    [Fact]
    public void A_cast_beside_something_else_waits_for_its_effects()
    {
        foreach (var wait in new[] { 0, 1 / 30.0 })
        {
            unit.addActiveIngredient(TestBattle.Effect("invisible turns:3"));
            unit.removeSpellAbilities();
            battle.Game.Host.RunSeconds(wait);
            var will = SpellManager.Instance.getCreatureSpell(GlobalConstants.SPELL_WILL_SKU)!.ReadyFor("willPassive:true,turns:2", 0);
            will.FromAura(true);
            will.enqueue(unit, unit.Owner);
            battle.Settle();
            Assert.True(unit.hasImmune());
        }
    }

    /// <summary>A wish that is cast on the caster may call the others to attack.</summary>
    [Fact]
    public void Friends_who_join_in_strike_the_enemy()
    {
        var spell = new Spell();
        spell.SpellIngredients.AddRange([TestBattle.Effect("teamUp@random_enemy amount:1"), TestBattle.Effect("attack@random_enemy amount:1")]);
        for (var cast = 0; cast < 10; cast++)
        {
            spell.enqueue(unit, unit.Owner);
            battle.Settle();
        }
        Assert.Equal((unit.TotalLife, friend.TotalLife), (unit.Life, friend.Life));
        Assert.True(enemy.Life < enemy.TotalLife);
    }

    /// <summary>Whatever it was in the end, it counts as the creature that came.</summary>
    [Fact]
    public void A_touch_of_death_never_fails_and_the_battle_hears_of_it()
    {
        enemy.changeForm("morph_bronze", fromDead: false);
        battle.Launch(unit, enemy, "deathEnemy@one_enemy prob:0");
        Assert.True(enemy.IsDead);
        Assert.Equal(["creature_0000"], battle.Scene.DeadEnemies);
    }

    [Fact]
    public void A_copy_of_damage_is_as_large_as_its_share_however_many_hits_there_are()
    {
        var other = battle.Add("sku:creature_0000,level:10,xHp:100,xDefense:0", isEnemy: true);
        battle.Launch(unit, enemy, "attack@one_enemy amount:1", "damageCopy@all_minus_one_enemy percentage:0.5");
        Assert.Equal((enemy.TotalLife - enemy.Life) / 2, other.TotalLife - other.Life, 2f);
    }

    [Fact]
    public void An_aura_counts_once_after_its_holder_was_something_else()
    {
        var holder = battle.Add("sku:creature_0002,level:10", isEnemy: false);
        var auras = SceneAurasManager.Instance;
        auras.RegisterAura(holder.getAura()!, holder);
        var once = holder.getTotalAttack();
        holder.TotalLife *= 1.1f;
        var life = holder.TotalLife;
        holder.setPolymorph("morph_turnip");
        holder.setPolymorph(null);
        auras.RegisterAura(holder.getAura()!, holder);
        Assert.Equal((once, life), (holder.getTotalAttack(), holder.TotalLife));
    }

    /// <summary>It is aimed at those who stand; the one who fell is only helped besides.</summary>
    [Fact]
    public void A_spell_that_also_revives_can_be_cast_while_all_live()
    {
        var healer = battle.Add("sku:creature_0302,level:10", isEnemy: false);
        var harvest = healer.ActiveSpells.Find(static spell => spell.containsRevive())!;
        Assert.False(harvest.revivesTarget());
    }

    [Fact]
    public void What_grows_with_defence_grows_with_its_buffs_too()
    {
        float Damage()
        {
            var before = enemy.Life;
            battle.Launch(unit, enemy, "attack@one_enemy amount:1,incStat:attack,incAmount:2,incBase:selfdefense");
            return before - enemy.Life;
        }
        unit.Data!.setMultipliers(new() { CriticalChance = 0 });
        var plain = Damage();
        unit.addActiveIngredient(TestBattle.Effect("increaseDefense percentage:1,turns:9"));
        Assert.True(Damage() > plain * 1.1f);
    }

    /// <summary>One look must not outlive the effect that it belongs to.</summary>
    [Fact]
    public void Stolen_shapes_go_with_their_effect()
    {
        unit.addActiveIngredient(TestBattle.Effect("polymorph turns:3,animation:morph_turnip"));
        unit.setPolymorph("morph_turnip");
        unit.transferDebuffTo(enemy);
        Assert.Equal(("creature_0000", true), (unit.CreatureSku, enemy.hasPolymorph() && enemy.CreatureSku != "creature_0000"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_state_that_fails_costs_turns_and_at_last_the_battle_but_never_hangs(bool fails)
    {
        var game = new TestGame();
        using var fight = new HeadlessBattle(game.Host);
        fight.Scene.loadLevel("level_0001", "difficulty_level_0000", ["creature_0002", "creature_0106"]);
        fight.Scene.BattleEvents.Add(null!);
        Assert.True(game.Host.RunUntil(() => game.Messages.Count > 0, 3000));
        if (!fails) fight.Scene.BattleEvents.Clear();
        Assert.True(fight.Run(maxFrames: 60_000), $"The battle stays in {fight.Scene.CurrentState}.");
        Assert.Equal(!fails, game.Messages.Count == 1);
    }

    /// <summary>Two healers of one kind never get the better of each other by themselves.</summary>
    [Fact]
    public void Healing_fades_in_a_battle_without_end()
    {
        var game = new TestGame();
        using var fight = new HeadlessBattle(game.Host);
        const string Healers = "sku:creature_0108,level:20;sku:creature_0108,level:20";
        fight.Scene.loadLevel("level_0001", "difficulty_level_0000", Healers.Split(';'), simulation: new SceneSimulationData(1), enemies: Healers);
        Assert.True(game.Host.RunUntil(() => fight.Scene.TurnsTaken > 150, 100_000));
        Assert.Equal(1, fight.Scene.HealingLeft);
        Assert.True(fight.Run(), $"No end after {fight.Scene.TurnsTaken} turns.");
        Assert.InRange(fight.Scene.TurnsTaken, 200, 500);
    }
}
