/*
 * Sets up a small battle of two allies against two enemies on a given TestBattle, so that effects
 * can be tried on it. The constructor empties the scene and the shared managers, seeds chance and
 * adds four equal units; the methods then cast, give, learn, hit or kill, and a cast or a kill
 * returns only when the battle has settled. ToString gives the state as text, which tests compare
 * between two plays. A new arena removes the units of the previous one on the same battle, so only
 * the latest may be used.
 */
using Stonewake.Game.Tests.Battle;

namespace Stonewake.Game.Tests.Ingredients;

/// <summary>Two against two.</summary>
internal sealed class Arena
{
    private readonly TestBattle battle;

    public Arena(TestBattle battle, int luck)
    {
        this.battle = battle;
        battle.Scene.mAlliesMgr.removeAllCreatures();
        battle.Scene.mEnemiesMgr.removeAllCreatures();
        SceneAurasManager.Instance.Clear();
        CharacterHitManager.Instance.reset();
        // Seeded before the units are added, so that what is drawn from this source from here on
        // depends on luck alone.
        battle.Game.World.Random.Seed(luck);
        Caster = Add(isEnemy: false);
        Friend = Add(isEnemy: false);
        Foe = Add(isEnemy: true);
        SecondFoe = Add(isEnemy: true);
    }

    public Creature Caster { get; }
    public Creature Friend { get; }
    public Creature Foe { get; }
    public Creature SecondFoe { get; }

    private IEnumerable<Creature> Units => battle.Scene.Allies.Concat(battle.Scene.Enemies).Select(thing => thing.Get<Creature>()!);

    public void Cast(Creature caster, string keyword, string given, string target, Creature tapped) => Cast(caster, target, tapped, (keyword, given));

    public void Cast(Creature caster, string target, Creature tapped, params (string Keyword, string Given)[] effects) =>
        Cast(caster, Array.ConvertAll(effects, effect => (effect.Keyword, effect.Given, target)), tapped);

    /// <summary>
    /// The other two overloads end here. The effects keep their given order in the spell, and each
    /// may have a target of its own.
    /// </summary>
    public void Cast(Creature caster, (string Keyword, string Given, string Target)[] effects, Creature tapped)
    {
        var spell = new Spell();
        foreach (var (keyword, given, target) in effects) spell.SpellIngredients.Add(Make(keyword, given, target));
        spell.enqueue(caster, tapped.Owner);
        battle.Settle();
    }

    public void Give(Creature holder, string keyword, string given) => Assert.True(holder.addActiveIngredient(Make(keyword, given, "self")));

    public void Kill(Creature unit)
    {
        // Twice the full life, say -200 for a unit of 100, so that even an unhurt unit dies unless
        // an effect prevents it. No attacker is named, unlike in Finish.
        unit.changeLife(null, -2 * unit.TotalLife, Creature.eLifeAddType.E_BY_POISON, true, false, 1, false);
        battle.Settle();
        battle.Game.Host.RunFrame();
    }

    /// <summary>A passive spell of the caster carries the effect.</summary>
    public void Learn(string keyword, string given, bool permanent = false)
    {
        var spell = new CreaturePassiveSpell(new("", "", [new(keyword, "self", "always", permanent)]));
        spell.configureIngredients(given, 0);
        Caster.PassiveSpells.Add(spell);
        // The spell must be configured and in the list by now, for its effects are taken up from
        // there.
        Caster.updatePermanentIngredients(true);
        Caster.removeObsoleteSpells();
    }

    /// <summary>The holder's aura gives the effect, and a wave begins.</summary>
    public void Surround(Creature holder, string keyword, string given, string target = "all_allies")
    {
        var aura = new Aura(new("tried", "", [new(keyword, "ingredient", target, given)])) { Holder = holder };
        aura.Configure(1);
        SceneAurasManager.Instance.RegisterAura(aura, holder);
        SceneAurasManager.Instance.NextWave(battle.Scene.Allies, battle.Scene.Enemies);
    }

    /// <summary>The caster casts a spell that borrows one of its own.</summary>
    public void CastOwnSpell(string keyword, string given)
    {
        var spell = new CreatureActiveSpell(new("", "", [new(keyword, "one_enemy")]));
        spell.configureIngredients(given, 0);
        spell.setupCastSpell(Caster);
        spell.enqueue(Caster, Foe.Owner);
        battle.Settle();
    }

    /// <summary>Whom an enemy hits that aims at this unit.</summary>
    public Creature ProtectorOf(Creature unit)
    {
        battle.Scene.setCombatTarget(Foe, unit);
        // This may be another unit than the one aimed at, as when humanShield puts somebody in
        // between.
        return battle.Scene.GetThisTurnTargetCreature()!;
    }

    public void Finish(Creature attacker, Creature target)
    {
        // With one point left an ordinary attack is enough, and the death has an attacker, which
        // the necro case uses.
        target.Life = 1;
        Hit(attacker, target);
    }

    public void Hit(Creature attacker, Creature target) => Cast(attacker, "attack", "", "one_enemy", target);

    public void EndTurns()
    {
        foreach (var unit in Units) unit.updateSpells();
        battle.Settle();
    }

    /// <summary>All that a player could see of the units.</summary>
    public override string ToString() => string.Join("\n", Units.Select(unit =>
        $"{unit.CreatureSku} {unit.Life:0} of {unit.TotalLife:0} {(unit.IsDead ? "dead" : "alive")} attack {unit.getTotalAttack():0} speed {unit.getTotalSpeed():0.000} "
        + $"accuracy {unit.getTotalAccuracy():0.00} resistance {unit.getTotalResistance():0.00} points {unit.getBuildPoints()} {unit.getWoundPoints()} "
        + $"spells {string.Join(",", unit.getSpellsToUse())} seen {!unit.hasInvisible()} bar {battle.Scene.Turns.FirstOrDefault(cell => cell.Character == unit)?.Progress:0.00} "
        + $"first {unit.attacksFirst()} changes sides {unit.IsNecroed}"));

    public static ISpellIngredient Make(string keyword, string given, string target)
    {
        var effect = ISpellIngredient.GetIngredient(keyword, target, false, "", false, avoidAccRes: true)!;
        effect.configure(given, null);
        // Fails with keyword and parameters, so that a badly written effect can't pass for one
        // that does nothing.
        Assert.True(effect.Configured, $"{keyword} can't be configured with \"{given}\".");
        return effect;
    }

    private Creature Add(bool isEnemy)
    {
        // The same text serves for each unit, so differences between them come from the battle and
        // not from their making.
        var unit = battle.Add("sku:creature_0002,level:20,xHp:10,xCriticalChance:0", isEnemy);
        battle.Scene.addCreatureToSort(unit, 0.5f);
        return unit;
    }
}
