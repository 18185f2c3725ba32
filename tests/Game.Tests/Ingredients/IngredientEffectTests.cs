/*
 * Checks the spell effects of the game by playing the same short battle with and without each of
 * them and comparing the final states as text. Cases holds, by keyword, how an effect is tried;
 * Play carries out one case in a fresh Arena, and the small methods at the end supply events
 * before and after. The main test looks up the keywords in the game's assembly by reflection, so
 * an effect without a case fails it, and so does one that leaves no difference. The remaining
 * tests cast or question a few effects in situations of their own.
 */
using System.Reflection;
using Stonewake.Game.Tests.Battle;

namespace Stonewake.Game.Tests.Ingredients;

/// <summary>Each effect changes the course of a battle: the same things happen with and without it, and end differently.</summary>
[Trait("Checks", "Content")]
public sealed class IngredientEffectTests
{
    /// <param name="Given">Parameters of the effect.</param>
    /// <param name="Before">What must have happened for the effect to have something to work on.</param>
    /// <param name="After">What happens afterwards; everyday events if nothing is given.</param>
    /// <param name="Along">Another effect of the same spell.</param>
    /// <param name="Use">For effects that do nothing when they are cast.</param>
    private sealed record Case(
        string Given = "", string Target = "self", Action<Arena>? Before = null, Action<Arena>? After = null, string? Along = null, Action<Arena>? Use = null);

    /// <summary>
    /// The key must be the keyword of the effect's IngredientAttribute. A case has to bring about a
    /// difference that the arena's text shows: for heal, Hurt first takes half of the friend's life
    /// so that there is something to heal, clean needs a poison to take away, and
    /// increaseDebuffDuration needs turns to pass. Where Use is given, the effect is brought in
    /// that way instead of being cast, so Given and Target can stay at their defaults.
    /// </summary>
    private static readonly Dictionary<string, Case> Cases = new()
    {
        ["attack"] = new("", "one_enemy"),
        ["teamUp"] = new("amount:1", "one_enemy"),
        ["castSpellAlly"] = new("sku:creature_0000", "one_enemy"),
        ["damageCopy"] = new("", "one_enemy", Along: "attack"),
        ["deathAlly"] = new("", "one_ally"),
        ["deathEnemy"] = new("", "one_enemy"),

        ["heal"] = new("amount:50", "one_ally", Hurt),
        ["clean"] = new("amount:1", "one_ally", arena => arena.Give(arena.Friend, "poison", "amount:0.1,turns:3")),
        ["resetAffectations"] = new("", "one_ally", arena => arena.Give(arena.Friend, "poison", "amount:0.1,turns:3")),
        ["increaseBuffDuration"] = new("amount:2", "one_ally", arena => { Hurt(arena); arena.Give(arena.Friend, "regen", "amount:0.05,turns:1"); }, Turns),
        ["resetCooldown"] = new("", "one_ally", arena => arena.Friend.activateCooldown()),
        ["decreaseCooldown"] = new("amount:9", "one_ally", arena => arena.Friend.activateCooldown()),
        ["sacrifice"] = new("amount:0.2", "one_ally"),
        ["duplicateHP"] = new("", "one_ally", Hurt),
        ["matchHP"] = new("amount:0.5", "one_ally"),
        ["resetHP"] = new("amount:0.5", "one_ally"),
        ["balanceHPAllies"] = new("", "one_ally", Hurt),
        ["revive"] = new("percentage:0.5", "one_ally", arena => arena.Kill(arena.Friend)),
        ["zombieCall"] = new("animation:morph_bones,percentage:0.5", "one_ally", arena => arena.Kill(arena.Friend)),
        ["return"] = new("", "one_ally"),
        ["lifeStealInstant"] = new("amount:1", "one_enemy"),
        ["lifeStealInstantHP"] = new("amount:0.1", "one_enemy"),
        ["fillBar"] = new("amount:0.5", "one_ally"),
        ["changeForm"] = new("animation:morph_bronze", "self"),
        ["absorbBuild"] = new("amount:1", "one_ally", arena => arena.Friend.addBuildPoints(2)),
        ["build"] = new("amount:1", "one_ally"),

        ["increaseCriticalChance"] = new("amount:1,turns:2", "one_ally"),
        ["increaseCriticalDamage"] = new("percentage:1,turns:2", "one_ally", arena => arena.Give(arena.Friend, "increaseCriticalChance", "amount:1,turns:2")),
        ["increaseAttack"] = new("percentage:0.5,turns:2", "one_ally"),
        ["increaseAttackIncremental"] = new("percentage:0.5,amount2:0.1,turns:2", "one_ally"),
        ["increaseDefense"] = new("percentage:0.5,turns:2", "one_ally"),
        ["increaseSpeed"] = new("percentage:0.5,turns:2", "one_ally"),
        ["increaseAccuracy"] = new("amount:0.5,turns:2", "one_ally"),
        ["increaseResistance"] = new("amount:0.5,turns:2", "one_ally"),
        ["decreaseChanceReceiveCritical"] = new("amount:1,turns:2", "one_ally", arena => arena.Give(arena.Foe, "increaseCriticalChance", "amount:1,turns:2")),
        ["heroism"] = new("turns:2", "one_ally"),
        ["divinity"] = new("turns:1,ingredientTurns:2", "one_ally", After: arena => arena.EndTurns()),
        ["elementalAttack"] = new("turns:2", "one_ally"),
        ["elementalDefense"] = new("turns:2", "one_ally"),
        ["regen"] = new("amount:0.1,turns:2", "one_ally", Hurt),
        ["increaseHealingEffects"] = new("amount:0.5,turns:2", "one_ally", Hurt),

        ["immuneToAll"] = new("turns:2", "one_ally"),
        ["immuneToX"] = new("turns:2,ingredients:poison/stun", "one_ally"),
        ["mirror"] = new("amount:1,turns:2", "one_ally"),
        ["invincible"] = new("turns:2", "one_ally"),
        ["thornMail"] = new("amount:0.1,turns:2", "one_ally"),
        ["poisonMail"] = new("amount:0.1,amount2:1,turns:2,ingredientTurns:2", "one_ally"),
        ["bombMail"] = new("amount:1,amount2:1,turns:2,ingredientTurns:1", "one_ally"),
        ["blindMail"] = new("amount:1,turns:2,ingredientTurns:2", "one_ally"),
        ["freezeMail"] = new("amount:1,turns:2,ingredientTurns:2", "one_ally"),
        ["tauntMail"] = new("amount:1,turns:2,ingredientTurns:2", "one_ally", After: arena =>
        {
            // The first blow gives the mail its chance to answer. The second is aimed at the
            // caster, and only its outcome tells whether the answer worked, for the arena's text
            // has no entry for a taunt.
            arena.Hit(arena.Foe, arena.Friend);
            arena.Hit(arena.Foe, arena.Caster);
        }),
        ["reflectDamage"] = new("amount:0.5,turns:2", "one_ally"),
        ["reflectHeal"] = new("percentage:0.5,turns:2", "one_ally", Hurt, arena => arena.Hit(arena.Foe, arena.Caster)),
        ["counterAttack"] = new("amount:1,turns:2", "one_ally"),
        ["avoidCounterAttack"] = new("turns:2", "one_ally",
            arena => arena.Give(arena.Foe, "counterAttack", "amount:1,turns:2"), arena => arena.Hit(arena.Friend, arena.Foe)),
        ["shield"] = new("amount:5000,turns:2", "one_ally"),
        ["divineShield"] = new("turns:2", "one_ally"),
        ["buffer"] = new("amount:1,turns:2", "one_ally"),
        ["invisible"] = new("turns:2", "one_ally", After: Nothing),
        ["reverseAlly"] = new("turns:2", "one_ally"),
        ["avoidDamage"] = new("turns:2", "one_ally"),
        ["avoidLifeChangeAllies"] = new("turns:2", "one_ally"),
        ["avoidDeath"] = new("turns:2", "one_ally", After: arena => arena.Kill(arena.Friend)),
        ["salvation"] = new("turns:2,amount2:1", "one_ally", After: arena => arena.Kill(arena.Friend)),
        ["humanShield"] = new("turns:2", "one_ally", After: arena => arena.Hit(arena.Foe, arena.ProtectorOf(arena.Friend))),
        ["spreadDamage"] = new("turns:2", "one_ally"),
        ["phoenixSoul"] = new("amount:0.5,turns:2", "one_ally", After: arena => arena.Kill(arena.Friend)),
        ["protectiveMark"] = new("amount:0.5,turns:2", "one_ally"),
        ["revenantForm"] = new("amount:0.5,amount2:0.5,turns:2", "one_ally"),
        ["ghostForm"] = new("amount:0.5,amount2:0.5,turns:2", "one_ally"),
        ["dodge"] = new("amount:1,turns:2", "one_ally"),
        ["blockDodge"] = new("turns:2", "one_ally", arena => arena.Give(arena.Foe, "dodge", "amount:1,turns:2"), arena => arena.Hit(arena.Friend, arena.Foe)),

        ["attackFirst"] = new(Use: arena => arena.Learn("attackFirst", "")),
        ["increaseHP"] = new(Use: arena => arena.Surround(arena.Caster, "increaseHP", "percentage:0.5")),
        ["decreaseHP"] = new(Use: arena => arena.Surround(arena.Caster, "decreaseHP", "percentage:0.5")),
        ["removeEnemyAuras"] = new(
            Before: arena => arena.Surround(arena.Foe, "increaseAttack", "percentage:0.5,turns:1"),
            Use: arena => arena.Surround(arena.Caster, "removeEnemyAuras", "amount:1", "all_enemies")),
        ["increaseDamageDealt"] = new(Use: arena => arena.Learn("increaseDamageDealt", "turns:1,percentage:0.5,tags:furry", permanent: true), After: Duel),
        ["decreaseDamageReceived"] = new(Use: arena => arena.Learn("decreaseDamageReceived", "turns:1,percentage:0.5,tags:furry", permanent: true),
            After: Duel),
        ["increaseDamageReceived"] = new(Use: arena => arena.Learn("increaseDamageReceived", "turns:1,percentage:0.5,tags:furry", permanent: true),
            After: Duel),
        ["necro"] = new(Use: arena => arena.Learn("necro", "", permanent: true), After: arena => arena.Finish(arena.Caster, arena.Foe)),
        ["castSpell"] = new(Use: arena => arena.CastOwnSpell("castSpell", "idx:0")),
        ["castRandomAlly"] = new("spell:random_wish", "one_ally", Hurt),
        ["castRandomEnemy"] = new("spell:random_nightmare", "one_enemy"),

        ["wound"] = new("amount:1", "one_enemy"),
        ["explode"] = new("amount:2", "one_enemy", arena => arena.Cast(arena.Caster, "bomb", "amount:1,turns:3", "one_enemy", arena.Foe)),
        ["lightning"] = new("amount:2", "one_enemy",
            arena => arena.Cast(arena.Caster, "electricField", "amount:1,amount2:0.5,amount3:0,amount4:0,turns:3,ingredientTurns:1", "one_enemy", arena.Foe)),
        ["bombReduction"] = new("amount:3", "one_enemy", arena => arena.Cast(arena.Caster, "bomb", "amount:1,turns:3", "one_enemy", arena.Foe)),
        ["blow"] = new("amount:1", "one_enemy", arena => arena.Give(arena.Foe, "poison", "amount:0.1,turns:3")),
        ["increaseDebuffDuration"] = new("amount:2", "one_enemy", arena => arena.Give(arena.Foe, "poison", "amount:0.1,turns:1"), Turns),
        ["unfillBar"] = new("amount:0.5", "one_enemy"),
        ["stealBar"] = new("amount:0.5", "one_enemy"),
        ["balanceHPEnemy"] = new("", "one_enemy", Hurt),
        ["exchangeHP"] = new("", "one_enemy", Hurt),
        ["increaseCooldown"] = new("amount:1", "one_enemy"),
        ["activateCooldown"] = new("", "one_enemy"),
        ["transferDebuff"] = new("amount:1", "one_enemy", arena => arena.Give(arena.Caster, "poison", "amount:0.1,turns:3")),
        ["stealBuff"] = new("amount:1", "one_enemy", arena => arena.Give(arena.Foe, "shield", "amount:5000")),
        ["purge"] = new("amount:1", "one_enemy", arena => arena.Give(arena.Foe, "shield", "amount:5000")),
        ["purgeBuild"] = new("amount:1", "one_enemy", arena => arena.Foe.addBuildPoints(2)),
        ["madness"] = new("", "one_enemy"),
        ["matchHPEnemy"] = new("amount:0.5", "one_enemy"),

        ["bomb"] = new("amount:1,turns:1", "one_enemy"),
        ["electricField"] = new("amount:1,amount2:0.5,amount3:1,amount4:0.5,turns:1,ingredientTurns:1", "one_enemy"),
        ["karmaNegative"] = new("percentage:0.5,turns:1", "one_enemy"),
        ["decreaseCriticalChance"] = new("amount:1,turns:2", "one_enemy", arena => arena.Give(arena.Foe, "increaseCriticalChance", "amount:1,turns:2")),
        ["decreaseCriticalDamage"] = new("percentage:0.5,turns:2", "one_enemy", arena => arena.Give(arena.Foe, "increaseCriticalChance", "amount:1,turns:2")),
        ["decreaseAttack"] = new("percentage:0.5,turns:2", "one_enemy"),
        ["decreaseDefense"] = new("percentage:0.5,turns:2", "one_enemy"),
        ["decreaseSpeed"] = new("percentage:0.5,turns:2", "one_enemy"),
        ["decreaseAccuracy"] = new("amount:0.5,turns:2", "one_enemy"),
        ["decreaseResistance"] = new("amount:0.5,turns:2", "one_enemy"),
        ["poison"] = new("amount:0.1,turns:2", "one_enemy"),
        ["bleeding"] = new("amount:1,turns:2", "one_enemy"),
        ["parasite"] = new("amount:0.1,amount2:0.1,turns:2", "one_enemy"),
        ["lifeSteal"] = new("amount:1,turns:2", "one_enemy"),
        ["lifeStealHP"] = new("amount:0.1,turns:2", "one_enemy"),
        ["reverseEnemy"] = new("turns:2", "one_enemy"),
        ["blockBuff"] = new("turns:2", "one_enemy", After: arena =>
        {
            arena.Cast(arena.SecondFoe, "shield", "amount:5000", "one_ally", arena.Foe);
            // The arena's text doesn't name shields either. The friend's blow in here makes the
            // difference visible, since a shielded foe loses less life.
            Everyday(arena);
        }),
        ["blockFillBar"] = new("turns:2", "one_enemy", After: arena => arena.Cast(arena.SecondFoe, "fillBar", "amount:0.5", "one_ally", arena.Foe)),
        ["blockHeal"] = new("turns:2", "one_enemy", Hurt),
        ["blockRevive"] = new("turns:2", "one_enemy", After: arena =>
        {
            // The block is laid on the living foe, who must then die before there is anything to
            // revive. Without the block he ends alive, with it dead.
            arena.Kill(arena.Foe);
            arena.Cast(arena.SecondFoe, "revive", "percentage:0.5", "one_ally", arena.Foe);
        }),
        ["avoidLifeChangeEnemies"] = new("turns:2", "one_enemy"),
        ["curse"] = new("amount:0.2,turns:2", "one_enemy"),
        ["sleep"] = new("turns:2", "one_enemy", After: arena => arena.Hit(arena.Foe, arena.Friend)),
        ["stun"] = new("turns:2", "one_enemy"),
        ["frost"] = new("turns:2", "one_enemy"),
        ["fear"] = new("turns:2", "one_enemy"),
        ["stone"] = new("turns:2", "one_enemy"),
        ["paralyze"] = new("turns:2", "one_enemy"),
        ["polymorph"] = new("turns:2,animation:morph_turnip", "one_enemy"),
        ["confuse"] = new("amount:1,turns:2", "one_enemy"),
        ["corruption"] = new("amount:1,turns:2", "one_enemy"),
        ["huntingMark"] = new("amount:0.5,turns:2", "one_enemy"),
        ["blind"] = new("amount:1,turns:2", "one_enemy"),
        ["mute"] = new("turns:2", "one_enemy"),
        ["silence"] = new("turns:2", "one_enemy"),
        ["charm"] = new("turns:2", "one_enemy", After: arena => arena.Hit(arena.Foe, arena.Caster)),
        ["taunt"] = new("turns:2", "one_enemy", After: arena => arena.Hit(arena.Foe, arena.Friend)),
        ["increaseChanceReceiveCritical"] = new("amount:1,turns:2", "one_enemy")
    };

    [Fact]
    public void Every_effect_changes_the_battle()
    {
        // One battle serves for all plays, and each Play builds its own Arena on it. That works
        // only as long as an arena clears whatever the play before has left; anything that stays
        // could make equal plays differ.
        var battle = new TestBattle();
        var idle = new List<string>();
        // Except also drops repeats, so a keyword borne by two classes would be named once.
        var untried = Keywords().Except(Cases.Keys).ToArray();
        Assert.True(untried.Length == 0, $"Write a case into {nameof(IngredientEffectTests)} for {string.Join(", ", untried)}.");
        foreach (var (keyword, tried) in Cases)
        {
            // The play without the effect still has the case's Before, Along and After, so that
            // the effect itself is the only difference.
            var without = Play(battle, null, tried, luck: 1);
            // Another seed must give the same text. If it did not, a difference found in the next
            // step could come from chance as well, for instance from a blow that is critical in
            // one play only.
            Assert.True(without == Play(battle, null, tried, luck: 2), $"Chance decides how {keyword} is tried.");
            // Takes the seed of the first play again. Equal text counts as idle, and the numbers
            // in it are rounded: an attack of 100.2 that rises to 100.4 reads 100 both times, so
            // the parameters of a case must be large enough to show.
            if (without == Play(battle, keyword, tried, luck: 1)) idle.Add(keyword);
        }
        Assert.True(idle.Count == 0, $"{idle.Count} effects do nothing: {string.Join(", ", idle)}\n{string.Join("\n", battle.Game.Messages)}");
    }

    /// <summary>Be it that the first one fails, or that there is nothing to play for it.</summary>
    [Theory]
    [InlineData("polymorph", "turns:2,animation:morph_turnip,prob:0")]
    [InlineData("removeEnemyAuras", "amount:1")]
    [InlineData("heal", "amount:10,prob:0")]
    public void One_effect_of_a_spell_does_not_hold_up_the_others(string first, string given)
    {
        // The tried effect comes first in the spell and the attack second, so the foe loses life
        // only if the spell goes on after an effect that had no chance (prob:0) or, as with
        // removeEnemyAuras, found no aura.
        var arena = new Arena(new TestBattle(), luck: 1);
        arena.Cast(arena.Caster, "one_enemy", arena.Foe, (first, given), ("attack", ""));
        Assert.True(arena.Foe.Life < arena.Foe.TotalLife);
    }

    [Fact]
    public void Effects_that_need_something_are_offered_when_it_is_there()
    {
        var arena = new Arena(new TestBattle(), luck: 1);
        Assert.Equal((false, false), (CanUse("madness", "", "one_enemy"), CanUse("changeForm", "animation:morph_bronze", "self")));
        arena.Give(arena.Foe, "shield", "amount:50");
        arena.Give(arena.Friend, "bomb", "amount:1,turns:1");
        // Both answers must have turned, now that the foe carries a good effect and the friend a
        // bad one.
        Assert.Equal((true, true), (CanUse("madness", "", "one_enemy"), CanUse("changeForm", "animation:morph_bronze", "self")));

        bool CanUse(string keyword, string given, string target) => Arena.Make(keyword, given, target).canUse(arena.Caster);
    }

    [Fact]
    public void An_attack_that_strikes_one_by_one_skips_the_dead_and_loses_no_effect()
    {
        var arena = new Arena(new TestBattle(), luck: 1);
        // The event is added to the action found by name, so the test rests on the attack below
        // playing this very action.
        var action = DefaultActionsData.Instance.GetActionByName("ACTION_ATTACK_ALL")!;
        // Begins at 0.3 and lasts 0.4, so it is over at 0.7. AllTargets makes the strikes go round
        // the targets, which is the way of attacking that the test is about.
        action.AddTimeLineEvent(new ActionEvent
        {
            m_strAEEffectName = AEEffectRepeater.Name, m_fStartingTime = 0.3f, m_fDurationTime = 0.4f, m_strAEEffectJSONData = """{"AllTargets":"true"}"""
        });
        // He is dead before the cast and is tapped all the same, so the round of targets has a
        // dead one and a living one.
        arena.Kill(arena.Foe);
        arena.Cast(arena.Caster, [("attack", "", "all_enemies"), ("shield", "amount:50", "self")], arena.Foe);
        Assert.True(arena.SecondFoe.Life < arena.SecondFoe.TotalLife);
        // The shield is the second effect of the spell and goes to the caster, so it shows that
        // the spell went on after the strikes.
        Assert.True(arena.Caster.hasIngredient(ISpellIngredient.eType.E_SHIELD, false));
    }

    /// <summary>
    /// Classes without the attribute yield null, which OfType leaves out. The attribute isn't
    /// looked for in base classes, so a derived effect counts only if it bears one itself.
    /// </summary>
    private static IEnumerable<string> Keywords() =>
        typeof(ISpellIngredient).Assembly.GetTypes().Select(type => type.GetCustomAttribute<IngredientAttribute>(false)?.Keyword).OfType<string>();

    /// <summary>
    /// With null as keyword this is the play without the effect. The order is fixed: preparation,
    /// the cast, Use, the events afterwards, and then the text.
    /// </summary>
    private static string Play(TestBattle battle, string? keyword, Case tried, int luck)
    {
        var arena = new Arena(battle, luck);
        tried.Before?.Invoke(arena);
        var effects = new List<(string, string)>();
        // Goes into both plays, and ahead of the effect: damageCopy follows an attack whose damage
        // it can copy, and is compared with that attack alone.
        if (tried.Along is not null) effects.Add((tried.Along, ""));
        // An effect with a Use is left out of the spell, as it would otherwise come into play
        // twice.
        if (keyword is not null && tried.Use is null) effects.Add((keyword, tried.Given));
        // Without the effect and without Along the list is empty, and no spell is cast. With
        // poison as keyword, one spell goes to the foe; for any target other than one_enemy, self
        // included, the friend is tapped.
        if (effects.Count > 0) arena.Cast(arena.Caster, tried.Target, tried.Target == "one_enemy" ? arena.Foe : arena.Friend, [.. effects]);
        if (keyword is not null) tried.Use?.Invoke(arena);
        (tried.After ?? Everyday)(arena);
        return arena.ToString();
    }

    /// <summary>
    /// Sets the friend and both foes to half of the friend's full life, say 500 of 1000, and leaves
    /// the caster whole. The gap between the caster and the rest gives effects such as exchangeHP
    /// and balanceHPAllies something to work on.
    /// </summary>
    private static void Hurt(Arena arena) => arena.Friend.Life = arena.SecondFoe.Life = arena.Foe.Life = arena.Friend.TotalLife / 2;

    /// <summary>
    /// Serves invisible, where the arena's text itself says whether a unit is seen, so nothing
    /// needs to happen between the cast and the text.
    /// </summary>
    private static void Nothing(Arena arena) { }

    /// <summary>
    /// The caster strikes and is struck, because the passive effects it has learned in these cases
    /// concern either the damage it deals or the damage it receives.
    /// </summary>
    private static void Duel(Arena arena)
    {
        arena.Hit(arena.Caster, arena.Foe);
        arena.Hit(arena.Foe, arena.Caster);
    }

    private static void Turns(Arena arena)
    {
        // Three turns, since the cases add 2 turns to an effect that lasts 1. Without the addition
        // it works for one turn, with it for 1 + 2 = 3, and the lives come out different.
        for (var turn = 0; turn < 3; turn++) arena.EndTurns();
    }

    /// <summary>Foe and friend hit each other, are poisoned and healed, and a turn ends for everybody.</summary>
    private static void Everyday(Arena arena)
    {
        arena.Hit(arena.Friend, arena.Foe);
        arena.Hit(arena.Foe, arena.Friend);
        // Brings the friend a debuff, for effects such as immuneToX that matter only when one
        // arrives.
        arena.Cast(arena.Foe, "poison", "amount:0.01,turns:1", "one_enemy", arena.Friend);
        // Both sides are healed, because increaseHealingEffects sits on the friend and blockHeal
        // on the foe.
        arena.Cast(arena.Caster, "heal", "amount:20", "one_ally", arena.Friend);
        arena.Cast(arena.SecondFoe, "heal", "amount:20", "one_ally", arena.Foe);
        // Comes last, so that effects with a duration act or run out after the blows: a bomb with
        // turns:1 needs this one end of a turn to go off.
        arena.EndTurns();
    }
}
