/*
 * Turns the mails of a struck target into effects on its attacker and then lets the target strike
 * back. The mails are read when the object is made, and Send works them off in a fixed order: Give
 * lays effects on the attacker, Prick takes life for thorns, and CounterAttack queues a spell. The
 * roles are swapped throughout: the target is the launcher here, and the attacker receives. Shield
 * and immunity are asked anew for each effect given.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Spells;

/// <summary>What the target of an attack sends back to its attacker after the last hit. Its mails are drawn at the first one.</summary>
internal sealed class AttackAnswers(Creature target, Creature attacker)
{
    private readonly ISpellIngredient? blind = target.getBlindMail(), poison = target.getPoisonMail(), taunt = target.getTauntMail(),
        thorns = target.getThornMail(), freeze = target.getFreezeMail(), bomb = target.getBombMail();

    public void Send(ISpellIngredient attack)
    {
        if (poison is not null) Give(SpellIngredientDebuffNegativePoison.create(poison.Amount, poison.SecTurns), canLoseTurn: true);
        if (blind is not null) Give(SpellIngredientDebuffNegativeBlind.create(blind.Amount, blind.SecTurns));
        // The amount is negative, like the loss of life in Prick: a mail of 0.5 on a target with a
        // total attack of 200 gives -100.
        if (bomb is not null) Give(SpellIngredientDebuffNegativeBomb.create(-bomb.Amount * target.getTotalAttack(), bomb.SecTurns));
        // A unit struck by its own side doesn't taunt it.
        if (taunt is not null && attacker.IsEnemy != target.IsEnemy) Give(SpellIngredientDebuffNegativeTaunt.create(taunt.SecTurns));
        if (thorns is not null) Prick(attack, thorns);
        if (freeze is not null && !attacker.IsBoss) Give(SpellIngredientDebuffNegativeFrost.create(freeze.SecTurns));
        CounterAttack();
    }

    /// <summary>Most of them keep the turn that the attacker is just having.</summary>
    private void Give(ISpellIngredient effect, bool canLoseTurn = false)
    {
        // Immunity comes before the shield, so an effect that is stopped anyway doesn't use the
        // shield.
        if (attacker.hasImmune() || attacker.hasImmune(effect.Name))
        {
            attacker.generateImmuneText("TID_BATTLE_TEXT_IMMUNETOALL");
            return;
        }
        if (attacker.hasDivineShield())
        {
            new ReceiverDivineShielded(target, attacker).execute();
            return;
        }
        effect.CanSubstractOnThisTurn = canLoseTurn;
        effect.SetLauncher(target);
        if (effect.Type == eType.E_TAUNT) effect.TargetCharacter = target;
        if (effect.Type == eType.E_FROST) attacker.StopActions();
        attacker.IsPlayingAction = true;
        attacker.React(effect.Reaction);
        // A bomb goes to ExecuteBomb instead of the active effects, and sends no debuff messages
        // from here. Without a scene it counts as the attacker's own turn.
        if (effect.Type == eType.E_BOMB)
            attacker.ExecuteBomb(effect, null, ownTurn: Scene.Current is not { } battle || battle.GetThisTurnAttackerCreature() == attacker);
        else if (attacker.addActiveIngredient(effect) && Scene.Current is { } scene)
        {
            scene.AddBattleMessage(eLaunchCondition.SELF_RECEIVED_DEBUFF, target, attacker);
            scene.AddBattleMessagesToTeams(eLaunchCondition.ALLY_RECEIVED_DEBUFF, eLaunchCondition.ENEMY_RECEIVED_DEBUFF, attacker);
        }
    }

    private void Prick(ISpellIngredient attack, ISpellIngredient thorns)
    {
        // A share of the attacker's whole life, not of the damage dealt. An amount of 0.1, a
        // variation of 1 and form values of 0.2 and 0 give 0.12, so 120 of 1000 life. A share of
        // zero or less returns before the shield is touched.
        var share = thorns.Amount * attacker.GetDamageVariationsFrom("thornMail") * (1 + target.getFormValueOffensive() + attacker.getFormValueDefensive());
        if (share <= 0) return;
        if (attacker.hasDivineShield())
        {
            new ReceiverDivineShielded(target, attacker).execute();
            return;
        }
        attacker.changeLife(attack, -share * attacker.TotalLife, eLifeAddType.E_BY_THORN_MAIL);
        attacker.Tint(AnimatorManager.eTint.E_HIT);
    }

    /// <summary>Its first spell, if it can, and if it has more than its last life point. The try counts even against who can't be countered.</summary>
    private void CounterAttack()
    {
        if (target == attacker || target.Life <= 1 || !target.hasCounterAttack(attacker)) return;
        // Asked only after hasCounterAttack, which is what makes the try count; moving this up
        // would spare it.
        if (attacker.hasInvisible() || attacker.hasIngredient(eType.E_AVOID_COUNTER_ATTACK, true) || target.getActiveSpellAt(0) is not { } spell) return;
        CharacterHitManager.Instance.addPending(spell, target, attacker.Owner, reset: false, markAsExecuting: false);
        Scene.Current?.OnCreatureLaunchedFirstSpell(target);
    }
}
