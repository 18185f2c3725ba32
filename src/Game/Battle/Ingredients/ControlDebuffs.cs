using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

// Stun, sleep, frost, stone, paralysis and fear take their holder's turns.

/// <summary>May leave its holder confused.</summary>
[Ingredient("stun", E_STUN, "TID_BATTLE_TEXT_STUN", "ACTION_RECEIVE_STUN")]
public sealed class SpellIngredientDebuffNegativeStun : DebuffIngredient;

/// <summary>Ends with the first hit.</summary>
[Ingredient("sleep", E_SLEEP, "TID_BATTLE_TEXT_SLEEP", "ACTION_RECEIVE_SLEEP")]
public sealed class SpellIngredientDebuffNegativeSleep : DebuffIngredient;

/// <summary>Costs life in every turn and sends some damage back.</summary>
[Ingredient("frost", E_FROST, "TID_BATTLE_TEXT_FREEZE", "ACTION_RECEIVE_FROST")]
public sealed class SpellIngredientDebuffNegativeFrost : DebuffIngredient
{
    protected override bool StopsActions => true;

    public static SpellIngredientDebuffNegativeFrost create(int turns) => new() { Target = TIngredient.eTarget.E_TARGET_ENEMY, Turns = turns };
}

/// <summary>The amount is the number of hits that the stone takes before it breaks.</summary>
[Ingredient("stone", E_STONE, "TID_BATTLE_TEXT_STONE", "ACTION_RECEIVE_STONE")]
public sealed class SpellIngredientDebuffNegativeStone : DebuffIngredient
{
    protected override bool StopsActions => true;

    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeAmount(given)) Amount = BattleManager.Instance.IngredientConstants.StoneBufferAmount;
        return TakeTurns(given);
    }
}

/// <summary>Mostly left behind by a bomb.</summary>
[Ingredient("paralyze", E_PARALYZE, "TID_BATTLE_TEXT_PARALYZE", "ACTION_RECEIVE_PARALYZE")]
public sealed class SpellIngredientDebuffNegativeParalyze : DebuffIngredient
{
    protected override bool StopsActions => true;
}

/// <summary>Leaves its holder silent.</summary>
[Ingredient("fear", E_FEAR, "TID_BATTLE_TEXT_FEAR", "ACTION_RECEIVE_FEAR")]
public sealed class SpellIngredientDebuffNegativeFear : DebuffIngredient;

// The others let their holder act, but not as it wants.

/// <summary>The holder can aim at nobody but the caster.</summary>
[Ingredient("taunt", E_TAUNT, "TID_BATTLE_TEXT_TAUNT", "ACTION_RECEIVE_TAUNT", NotForAvatar = true)]
public sealed class SpellIngredientDebuffNegativeTaunt : DebuffIngredient
{
    protected override bool NeedsCaster => true;

    public static SpellIngredientDebuffNegativeTaunt create(int turns) => new() { Target = TIngredient.eTarget.E_TARGET_ENEMY, Turns = turns };

    protected override bool __canExecute() => !Launcher.IsAvatar;
}

/// <summary>The holder can't touch the caster.</summary>
[Ingredient("charm", E_CHARM, "TID_BATTLE_TEXT_CHARM", "ACTION_RECEIVE_CHARM", NotForAvatar = true)]
public sealed class SpellIngredientDebuffNegativeCharm : DebuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION_OR_NEW_CASTER;
    protected override bool NeedsCaster => true;

    protected override bool __canExecute() => !Launcher.IsAvatar;
}

/// <summary>An effect that acts with the chance of its amount.</summary>
public abstract class ChanceDebuff : DebuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeAmount(given);
}

/// <summary>The holder takes friends for foes.</summary>
[Ingredient("confuse", E_CONFUSE, "TID_BATTLE_TEXT_CONFUSE", "ACTION_RECEIVE_CONFUSE")]
public sealed class SpellIngredientDebuffNegativeConfuse : ChanceDebuff;

/// <summary>Weakens the holder and confuses it now and then.</summary>
[Ingredient("corruption", E_CORRUPTION, "TID_BATTLE_TEXT_CORRUPTION", "ACTION_RECEIVE_MADNESS")]
public sealed class SpellIngredientDebuffNegativeCorruption : ChanceDebuff;

/// <summary>Attacks and harmful effects of the holder miss.</summary>
[Ingredient("blind", E_BLIND, "TID_BATTLE_TEXT_BLIND", "ACTION_RECEIVE_BLIND")]
public sealed class SpellIngredientDebuffNegativeBlind : ChanceDebuff
{
    public static SpellIngredientDebuffNegativeBlind create(float amount, int turns) =>
        new() { Target = TIngredient.eTarget.E_TARGET_ENEMY, Amount = amount, Turns = turns };
}

/// <summary>Attacks do more damage to the holder.</summary>
[Ingredient("huntingMark", E_HUNTING_MARK, "TID_BATTLE_TEXT_HUNTING_MARK", "ACTION_RECEIVE_HUNTING_MARK")]
public sealed class SpellIngredientDebuffNegativeHuntingMark : ChanceDebuff
{
    public override bool canUse(CharacterActions character) => CanTakeBuffs(character) && base.canUse(character);

    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given)) return false;
        Amount = -Amount;
        return true;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_HUNTING_MARK", "ACTION_RECEIVE_PROTECTIVE_MARK");
}

/// <summary>Turns the holder into another creature of its element.</summary>
[Ingredient("polymorph", E_POLYMORPH, "TID_BATTLE_TEXT_POLYMORPH", "ACTION_RECEIVE_POLYMORPH")]
public sealed class SpellIngredientDebuffNegativePolymorph : DebuffIngredient
{
    public override bool canUse(CharacterActions character) => true;
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeAnimation(given);
}

/// <summary>Takes the third spell away.</summary>
[Ingredient("silence", E_SILENCE, "TID_BATTLE_TEXT_SILENCE", "ACTION_RECEIVE_SILENCE")]
public sealed class SpellIngredientDebuffNegativeSilence : DebuffIngredient;

/// <summary>Takes all spells but the first away.</summary>
[Ingredient("mute", E_MUTE, "TID_BATTLE_TEXT_MUTE", "ACTION_RECEIVE_MUTE")]
public sealed class SpellIngredientDebuffNegativeMute : DebuffIngredient;

/// <summary>Nothing good lands on the holder but regeneration.</summary>
[Ingredient("blockBuff", E_BLOCK_BUFF, "TID_BATTLE_TEXT_BLOCKBUFF", "ACTION_RECEIVE_BLOCK")]
public sealed class SpellIngredientDebuffNegativeBlockBuff : DebuffIngredient;

[Ingredient("blockFillBar", E_BLOCK_FILL_BAR, "TID_BATTLE_TEXT_BLOCK_FILL_BAR", "ACTION_RECEIVE_BLOCK")]
public sealed class SpellIngredientDebuffNegativeBlockFillBar : DebuffIngredient;

[Ingredient("blockHeal", E_BLOCK_HEAL, "TID_BATTLE_TEXT_BLOCKHEAL", "ACTION_RECEIVE_BLOCK")]
public sealed class SpellIngredientDebuffNegativeBlockHeal : DebuffIngredient;

[Ingredient("blockRevive", E_BLOCK_REVIVE, "TID_BATTLE_TEXT_BLOCKREVIVE", "ACTION_RECEIVE_BLOCK")]
public sealed class SpellIngredientDebuffNegativeBlockRevive : DebuffIngredient;

/// <summary>Damage heals the holder, and healing hurts it. Without a negative value it lands like a buff: it never misses.</summary>
[Ingredient("reverseEnemy", E_REVERSE_ENEMY, "TID_BATTLE_TEXT_REVERSE", "ACTION_RECEIVE_REVERSE")]
public sealed class SpellIngredientDebuffNegativeReverseEnemy : DebuffIngredient
{
    public override bool canUse(CharacterActions character) => CanTakeBuffs(character);

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => QueueBySign(receivers, hasBlind, Reaction, Reaction);
}
