using Stonewake.Rules.Avatars;
using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Tests.Battle;

/// <summary>From the choice of a spell to the last of its effects.</summary>
public sealed class CastTests
{
    private const string NoCritical = ",xCriticalChance:0";

    private readonly TestBattle battle = new("sku:creature_0000,level:10" + NoCritical, "sku:creature_0106,level:10");
    private readonly Creature unit;

    public CastTests() => unit = battle.Ally();

    /// <summary>A life that no attack ends, and no defence.</summary>
    private Creature Dummy(string sku = "creature_0000") => battle.Add($"sku:{sku},level:10,xHp:100,xDefense:0", isEnemy: true);

    private float DamageOf(Creature target, Action act)
    {
        var before = target.Life;
        act();
        return before - target.Life;
    }

    /// <summary>Fire against the others, with an attack of 288.</summary>
    [Theory]
    [InlineData("creature_0000", 1)]
    [InlineData("creature_0106", 0.8f)]
    [InlineData("creature_0232", 1.25f)]
    public void Elements_decide_how_hard_an_attack_hits(string sku, float factor)
    {
        var target = Dummy(sku);
        Assert.Equal(288 * factor * 1.5f, DamageOf(target, () => battle.Launch(unit, target, "attack@one_enemy amount:1.5")), 1f);
    }

    [Theory]
    [InlineData("dodge amount:1,turns:2", "", false)]
    [InlineData("", "blind amount:1,turns:2", false)]
    [InlineData("divineShield turns:2", "", false)]
    [InlineData("buffer amount:1,turns:2", "", false)]
    [InlineData("", "stun turns:2", false)]
    [InlineData("shield amount:1,turns:2", "silence turns:2", true)]
    public void An_attack_may_fail(string ofTarget, string ofCaster, bool hits)
    {
        var target = Dummy();
        if (ofTarget != "") target.addActiveIngredient(TestBattle.Effect(ofTarget));
        if (ofCaster != "") unit.addActiveIngredient(TestBattle.Effect(ofCaster));
        Assert.Equal(hits, DamageOf(target, () => battle.Launch(unit, target, "attack@one_enemy amount:1")) > 0);
    }

    [Fact]
    public void Who_heals_when_he_is_hurt_can_fall()
    {
        battle.Launch(unit, unit, "reflectHeal@self percentage:0.5,turns:2");
        unit.Life = 1;
        battle.Launch(Dummy(), unit, "attack@one_enemy amount:1");
        battle.Game.Host.RunFrame();
        Assert.True(unit.IsDead);
    }

    [Fact]
    public void What_may_be_cast_once_is_never_made_ready_again()
    {
        var spell = new CreatureActiveSpell(new("", "", [], Turns: 0, Epic: true));
        spell.SpellIngredients.Add(TestBattle.Effect("regen amount:0.1,turns:2"));
        unit.ActiveSpells.Insert(1, spell);
        unit.decreaseCooldown(5);
        Assert.Contains(1, unit.getSpellsToUse());
        battle.Cast(unit, 1, unit);
        Assert.DoesNotContain(1, unit.getSpellsToUse());
        unit.decreaseCooldown(5);
        unit.resetCooldown(true);
        Assert.DoesNotContain(1, unit.getSpellsToUse());
    }

    /// <summary>Somebody has mistyped it. The rest of its spell acts.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void An_effect_that_is_left_out_does_nothing(int place)
    {
        var target = Dummy();
        var wrong = ISpellIngredient.GetIngredient("decreaseDefense", "one_enemy", false, "", false, avoidAccRes: true)!;
        wrong.configure("turns:2,percentage:0.5,incStat:attack,incAmount:much", null);
        List<ISpellIngredient> effects = [TestBattle.Effect("attack@one_enemy amount:1")];
        effects.Insert(place, wrong);
        CharacterHitManager.Instance.Run(unit, target.Owner, effects);
        Assert.True(DamageOf(target, battle.Settle) > 0);
        Assert.Empty(target.Effects);
    }

    /// <summary>A creature of the player goes by an id of its own.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_friend_joins_in_by_what_it_is_called_in_the_content(bool owned)
    {
        battle.Add(owned ? CreatureManager.Instance.addCreature("creature_0204") : "sku:creature_0204,level:1", isEnemy: false);
        var target = Dummy();
        var spell = new Spell();
        spell.SpellIngredients.Add(TestBattle.Effect("castSpellAlly@one_enemy sku:creature_0203,idx:0"));
        spell.enqueue(unit, target.Owner);
        Assert.True(DamageOf(target, battle.Settle) > 0);
        Assert.Equal(unit.TotalLife, unit.Life);
    }

    [Fact]
    public void A_taunted_unit_harms_only_its_taunter_and_a_charmed_one_never_its_charmer()
    {
        var (first, second) = (Dummy(), Dummy());
        battle.Launch(first, unit, "taunt@one_enemy turns:3");
        Assert.Equal(0, DamageOf(second, () => battle.Launch(unit, second, "attack@one_enemy amount:1")));
        Assert.True(DamageOf(first, () => battle.Launch(unit, first, "attack@one_enemy amount:1")) > 0);

        unit.Effects.RemoveAll(static _ => true);
        battle.Launch(first, unit, "charm@one_enemy turns:3");
        Assert.Equal(0, DamageOf(first, () => battle.Launch(unit, first, "attack@one_enemy amount:1")));
    }

    /// <summary>The list goes on behind empty places and incomplete spells, and an empty chance is certain.</summary>
    [Fact]
    public void The_spells_of_a_random_cast_may_stand_anywhere_in_their_row()
    {
        var tables = DefinitionsManager.SharedInstance;
        var category = tables.GetCategoryForContentFile("creatureCastRandomSpellsDefinitions")!;
        tables.GetDefinitions(category)!.Add("gaps", DefinitionNode.Of("gaps", ("sku", "gaps"),
            ("spell0", "a"), ("spell0Params", "amount:1"), ("spell0Prob", "0.5"),
            ("spell1", "b"), ("spell1Params", ""),
            ("spell2", "c"), ("spell2Params", ""), ("spell2Prob", ""),
            ("spell98", "d"), ("spell98Params", ""), ("spell98Prob", "0.2")));
        GameContentManager.Instance.addFilesToReload(["creatureCastRandomSpellsDefinitions"]);
        GameContentManager.Instance.reloadContent();
        Assert.Equal([("a", 0.5f), ("c", 1f), ("d", 0.2f)], RandomSpellsManager.Instance.getSpellParameters("gaps")!.Select(static spell => (spell.Sku, spell.Probability)));
    }

    [Theory]
    [InlineData("attack@all_enemies amount:1", 2)]
    [InlineData("attack@one_enemy amount:1", 0)]
    public void The_avatar_strikes_all_enemies_or_none(string effect, int struck)
    {
        Creature[] enemies = [Dummy(), Dummy()];
        CharacterHitManager.Instance.Run(Avatar.Create(isEnemy: false), enemies[0].Owner, [TestBattle.Effect(effect)]);
        battle.Settle();
        Assert.Equal(struck, enemies.Count(static enemy => enemy.Life < enemy.TotalLife));
    }

    /// <summary>Whichever way is taken in each column: nobody takes a second effect of a kind that would last no longer than the first.</summary>
    [Theory, Trait("Checks", "Content")]
    [InlineData("magic_house_0000")]
    [InlineData("magic_house_0001")]
    [InlineData("magic_house_0002")]
    public void Every_step_of_a_spell_tree_is_felt_in_battle(string house)
    {
        var foe = Dummy();
        for (var ways = 0; ways < 1 << AvatarManager.Instance.MaxCol; ways++)
        {
            var nodes = DefinitionsManager.SharedInstance.Table<ISpellNode>()
                .Where(node => node.MagicHouse == house && node.Row - 1 == (ways >> (node.Column - 1) & 1));
            var spell = AvatarManager.Instance.getSpell(house, [.. nodes.Select(static node => node.Sku)])!;
            foreach (var effect in spell.SpellIngredients) effect.Probability = 1;
            foreach (var target in new[] { unit, battle.Ally(1), foe }) target.removeSpellAbilities();
            var tapped = spell.SpellIngredients[0].Team == ISpellIngredient.eTeam.E_MINE ? unit : foe;
            CharacterHitManager.Instance.Run(Avatar.Create(isEnemy: false), tapped.Owner, spell.SpellIngredients);
            battle.Settle();
            var held = unit.Effects.Concat(battle.Ally(1).Effects).Concat(foe.Effects).Select(static effect => effect.UID).ToHashSet();
            Assert.All(spell.SpellIngredients.Where(static effect => effect.Turns > 0), effect => Assert.Contains(effect.UID, held));
        }
    }

    [Fact]
    public void What_a_taunted_unit_gives_its_friends_reaches_them()
    {
        var taunter = Dummy();
        battle.Launch(taunter, unit, "taunt@one_enemy turns:3");
        foreach (var hurt in new[] { taunter, unit, battle.Ally(1) }) hurt.setLife(1);
        battle.Launch(unit, taunter, "heal@random_ally amount:50");
        Assert.Equal((1f, 1f), (taunter.Life, Math.Min(unit.Life, battle.Ally(1).Life)));
        Assert.True(Math.Max(unit.Life, battle.Ally(1).Life) > 1);
    }

    /// <summary>The spell hits one, from 2 build points on all, and from 4 on it also breaks their defence.</summary>
    [Theory]
    [InlineData(0, 0, false, 0)]
    [InlineData(3, 1, true, 0)]
    [InlineData(5, 1, true, 1)]
    public void Who_can_pay_more_gets_more_of_a_spell(int points, int left, bool hitsAll, int broken)
    {
        var caster = battle.Add("sku:creature_0310,level:1" + NoCritical, isEnemy: false);
        var (target, other) = (Dummy(), Dummy());
        caster.addBuildPoints(points);
        Assert.Equal(hitsAll, DamageOf(other, () => battle.Cast(caster, 2, target)) > 0);
        Assert.Equal((left, broken), (caster.getBuildPoints(), target.Effects.Count(static effect => effect.Name == "decreaseDefense")));
        Assert.DoesNotContain(2, caster.getSpellsToUse());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_follows_a_spell_meets_whomever_it_was_cast_on(bool isFriend)
    {
        var target = isFriend ? battle.Ally(1) : Dummy();
        new SpellConsequence(new("", [new("decreaseDefense", "percentage:0.2,turns:2")])).payConsequence(unit, target.Owner);
        battle.Settle();
        Assert.Single(target.Effects);
    }

    /// <summary>Spells 1 to 3 are ready in 0, 2 and 3 turns.</summary>
    [Theory]
    [InlineData("", 0, "0")]
    [InlineData("", 2, "0 1")]
    [InlineData("", 3, "0 1 2")]
    [InlineData("silence turns:9", 5, "0 1")]
    [InlineData("mute turns:9", 5, "0")]
    public void Cooldowns_and_effects_limit_the_choice(string effect, int turns, string usable)
    {
        var caster = battle.Add("sku:creature_0310,level:1", isEnemy: false);
        caster.activateCooldown();
        if (effect != "") caster.addActiveIngredient(TestBattle.Effect(effect));
        for (var turn = 0; turn < turns; turn++) caster.updateCooldownSpells();
        Assert.Equal(usable, string.Join(' ', caster.getSpellsToUse()));
    }

    /// <summary>The launcher has half of its life, the other one all of it.</summary>
    [Theory]
    [InlineData("attackReceived", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, true)]
    [InlineData("attackReceived", eLaunchCondition.AFTER_ATTACK, false)]
    [InlineData("attackReceived;selfHpBelow:0.49", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, false)]
    [InlineData("attackReceived;selfHpBelow:0.5", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, true)]
    [InlineData("attackReceived;targetHpAbove:1", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, true)]
    [InlineData("attackReceived;targetHpAbove:0.9", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, true)]
    [InlineData("attackReceived;prob:0", eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, false)]
    [InlineData("noSuchThing", eLaunchCondition.AFTER_ATTACK, false)]
    public void Passive_spells_answer_what_happens(string conditions, eLaunchCondition happened, bool answers)
    {
        unit.setLife(0.5f * unit.TotalLife);
        Assert.Equal(answers, Spell.AreLaunchConditionsMetForSpells(Spell.strToLaunchConditions(conditions), happened, unit, battle.Ally(1)));
    }

    /// <summary>Each holder raises the attack of all by 8 %, and both a little less than twice.</summary>
    [Theory]
    [InlineData(1, 0.08f)]
    [InlineData(2, 0.14f)]
    public void Like_auras_diminish_each_other(int holders, float raise)
    {
        var before = unit.getTotalAttack();
        for (var i = 0; i < holders; i++)
        {
            var holder = battle.Add("sku:creature_0002,level:1", isEnemy: false);
            SceneAurasManager.Instance.RegisterAura(holder.getAura()!, holder);
        }
        Assert.Equal(before * (1 + raise), unit.getTotalAttack(), 0.1f);
        battle.Ally(2).changeLife(null, -1e6f, Creature.eLifeAddType.E_BY_POISON);
        battle.Settle();
        battle.Game.Host.RunSeconds(1);
        Assert.Equal(before * (holders == 1 ? 1 : 1.08f), unit.getTotalAttack(), 0.1f);
    }
}
