/*
 * Puts a lasting effect on a target, or on its caster if a mirror throws it back. The public
 * execute picks who receives it; the private one then tests immunity and refusal, installs the
 * effect and lets TakeHold adapt its amounts. Both paths share the one Effect object, which is
 * changed in place, so a receiver should run only once.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Brings an effect that stays on its target.</summary>
/// <param name="action">What the target plays.</param>
/// <param name="cleanPreviousActions">Whatever the target was playing ends.</param>
public sealed class ReceiverBuffDebuff(CharacterActions attacker, Creature creature,
    ISpellIngredient ingredient, string action, bool miss, bool cleanPreviousActions)
    : IReceiver(attacker, creature, ingredient, miss)
{
    private const float MirrorDelay = 500;

    public override eFamily Family => eFamily.E_BUFF_DEBUFF;

    private ISpellIngredient Effect => Ingredient!;

    public override void execute()
    {
        if (Creature.IsDead || CheckExecuteDefaultBehavior()) return;
        // One mirror sends the effect back to the caster; if the caster has a mirror too, the two
        // cancel out and the effect lands on the first target after all. Effects that a caster
        // puts on itself aren't reflected.
        if (Attacker is Creature caster && caster != Creature && IsReflected())
        {
            __playAction(Creature, "ACTION_RECEIVE_MIRROR", cleanPreviousActions);
            if (!caster.hasMirror())
            {
                Effect.CanSubstractOnThisTurn = false;
                execute(caster, Creature);
                return;
            }
            caster.playAction(null, "ACTION_RECEIVE_MIRROR", false, Creature.getTimeForType(CharacterActions.eTimmingType.eReceiveSpell), MirrorDelay);
        }
        execute(Creature, Attacker!);
    }

    /// <param name="launcher">From whose side the effect comes.</param>
    private void execute(Creature creature, CharacterActions launcher)
    {
        // Immunity to this effect's name stops even helpful effects, while general immunity stops
        // only harmful ones. From here on use the parameter creature, not the property Creature,
        // which remains the first target after a reflection.
        if (creature.hasImmune(Effect.Name) || IsHarmful && creature.hasImmune())
        {
            creature.generateImmuneText(Immune);
            return;
        }
        if (IsRefused(creature, launcher)) return;
        if (Install(creature))
        {
            TakeHold(creature);
            if (Effect.Family == ISpellIngredient.eFamily.E_BUFF_NEGATIVE && Scene.Current is { } scene)
            {
                scene.AddBattleMessage(eLaunchCondition.SELF_RECEIVED_DEBUFF, creature, Attacker as Creature);
                scene.AddBattleMessagesToTeams(eLaunchCondition.ALLY_RECEIVED_DEBUFF, eLaunchCondition.ENEMY_RECEIVED_DEBUFF, creature);
            }
            __playAction(creature, action, cleanPreviousActions);
            creature.feedback(Effect);
        }
        // This runs even if the effect couldn't be installed, but not after immunity or refusal.
        creature.updatePermanentIngredients(true);
    }

    private bool IsHarmful => Effect.Family is ISpellIngredient.eFamily.E_BUFF_NEGATIVE or ISpellIngredient.eFamily.E_CAST_NEGATIVE;

    /// <summary>
    /// Narrower than IsHarmful: E_CAST_NEGATIVE effects are harmful but don't bounce off a mirror.
    /// </summary>
    private bool IsReflected() =>
        Effect.Family == ISpellIngredient.eFamily.E_BUFF_NEGATIVE && Effect.Type is not (eType.E_TAUNT or eType.E_CHARM) && Creature.hasMirror();

    /// <summary>Nothing is shown for these.</summary>
    private bool IsRefused(Creature creature, CharacterActions launcher) => Effect.Type switch
    {
        _ when mMiss && IsHarmful => true,
        eType.E_REGEN => creature.hasBlockHeal(),
        eType.E_TAUNT => creature.IsEnemy == launcher.IsEnemy || creature.hasInvisiblePermanent(),
        eType.E_CHARM => creature.IsEnemy == launcher.IsEnemy,
        eType.E_HUMAN_SHIELD when creature.IsEnemy != launcher.IsEnemy => true,
        _ => Effect.Family == ISpellIngredient.eFamily.E_BUFF_POSITIVE && creature.hasBlockBuff()
    };

    /// <summary>
    /// True if the effect now sits on the creature. The results of the bomb and field calls aren't
    /// used, so its list of effects is searched instead.
    /// </summary>
    private bool Install(Creature creature)
    {
        switch (Effect.Type)
        {
            case eType.E_BOMB:
                creature.ExecuteBomb(Effect, null, ownTurn: false);
                return creature.Effects.Contains(Effect);
            case eType.E_ELECTRIC_FIELD:
                creature.ExecuteElectricField(Effect, null, recursive: true);
                return creature.Effects.Contains(Effect);
            default:
                return creature.addActiveIngredient(Effect);
        }
    }

    /// <summary>Shares of the caster's attack become points, and some effects act at once.</summary>
    private void TakeHold(Creature creature)
    {
        switch (Effect.Type)
        {
            case eType.E_BLOCK_HEAL:
                creature.removeRegen();
                break;
            case eType.E_BOMB or eType.E_BLEEDING:
                // The share becomes negative points: 0.5 at an attack of 400 gives -200. Running
                // this twice would multiply the attack in twice.
                Effect.Amount *= -AttackOfCaster;
                break;
            case eType.E_ELECTRIC_FIELD:
                ((SpellIngredientDebuffNegativeElectricField)Effect).mOriginalAttackValue = AttackOfCaster;
                // Amount must be converted first, because SecAmount is a share of the result: at
                // an attack of 400, 0.5 and 0.2 become -200 and -40.
                Effect.Amount *= -AttackOfCaster;
                Effect.SecAmount *= Effect.Amount;
                break;
            case eType.E_LIFE_STEAL when Attacker is Creature thief:
                Effect.Amount *= AttackOfCaster;
                Effect.TargetCharacter = thief;
                break;
            case eType.E_POLYMORPH:
                creature.setPolymorph(Effect.Animation);
                break;
            case eType.E_STONE or eType.E_FROST:
                creature.turnAnimatedFXs(false);
                break;
            case eType.E_CURSE when creature.tryGetCurseAmount(out var share) && creature.Life > share * creature.TotalLife:
                // Life is only ever lowered, and to no less than 1: with a share of 0.3, a total
                // of 1000 and 800 left, the change is 300 - 800 = -500. At or below the share
                // nothing happens.
                creature.changeLife(Effect, Math.Max(share * creature.TotalLife, 1) - creature.Life, eLifeAddType.E_BY_MATCH_HP);
                creature.Tint(AnimatorManager.eTint.E_HIT);
                break;
        }
    }

    /// <summary>
    /// Comes from the original attacker even after a reflection, so a caster hit by its own effect
    /// suffers by its own attack.
    /// </summary>
    private float AttackOfCaster => Attacker is Creature caster ? caster.getTotalAttack(Effect) : Attacker!.MinAttack;
}
