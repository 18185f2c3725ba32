using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>An effect whose launcher plays its attack and not its cast action.</summary>
public abstract class AttackIngredient : CastIngredient
{
    public override eFamily Family => eFamily.E_INSTANT;

    protected virtual bool Critical => false;

    public override string? getAction() => Attack(execute: false);
    protected override void __executeIngredient() => Attack(execute: true);

    private string Attack(bool execute) =>
        Launcher.doAttack(Chosen, Launcher.getAttackActionName(Animation, mAction!.mIsAllTargets), Critical, execute);
}

/// <summary>A hit as hard as the launcher's attack, times the amount.</summary>
[Ingredient("attack", E_ATTACK)]
public sealed class SpellIngredientAttackAttack : AttackIngredient
{
    private bool critical;

    protected override bool Critical => critical;

    public bool isCritical() => critical;

    /// <summary>The launcher was blind.</summary>
    public bool isMiss { get; private set; }

    protected override bool __canExecute() => Launcher is not Creature creature || !creature.isFrozen();

    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeAmount(given)) Amount = 1 + given.Raise(Spells.ISpellIngredientSkillUp.eType.E_AMOUNT);
        TakeAnimation(given);
        if (given.Has("ignoreDef")) IgnoreDefense = given.Number("ignoreDef");
        return true;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind)
    {
        critical = false;
        isMiss = hasBlind;
        WillExecuteIngredient = Launcher.prepareAttack(this, Chosen, ref critical, hasBlind, IgnoreDefense, receivers, calculateCritical: true);
    }
}

/// <summary>Kills at once, whatever protects the target.</summary>
public abstract class SpellIngredientAttackDeathtouch : AttackIngredient
{
    /// <summary>An effect that keeps the victims dead, or none.</summary>
    public ISpellIngredient? BlockRevive { get; private set; }

    protected override bool __configure(IngredientParameters given)
    {
        TakeAnimation(given);
        if (given["blockRevive"] == "true")
            BlockRevive = GetIngredient("blockRevive", Target, asAvatar: false, status: "", permanent: false, avoidAccRes: false);
        return true;
    }

    public override ISpellIngredient Twin()
    {
        var twin = (SpellIngredientAttackDeathtouch)base.Twin();
        twin.BlockRevive = BlockRevive?.Twin();
        return twin;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        WillExecuteIngredient = Launcher.prepareCastDeath(this, Chosen, receivers);
}

[Ingredient("deathAlly", E_DEATH)]
public sealed class SpellIngredientAttackDeathtouchAlly : SpellIngredientAttackDeathtouch;

[Ingredient("deathEnemy", E_DEATH)]
public sealed class SpellIngredientAttackDeathtouchEnemy : SpellIngredientAttackDeathtouch;

/// <summary>Sends the damage that the launcher received on to the targets.</summary>
[Ingredient("damageCopy", E_DAMAGE_COPY)]
public sealed class SpellIngredientAttackDamageCopy : SilentIngredient
{
    public override eFamily Family => eFamily.E_INSTANT;

    protected override bool __canExecute() => mAction!.mLauncher is not Creature creature || !creature.isFrozen();

    protected override bool __configure(IngredientParameters given)
    {
        if (!TakePercentage(given)) Percentage = 1 + given.Raise(Spells.ISpellIngredientSkillUp.eType.E_PERCENTAGE);
        return true;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        WillExecuteIngredient = mAction!.mLauncher.prepareCastDamageCopy(mAction.mTargets, this, receivers);
}
