namespace Stonewake.Game.Battle.Ingredients;

/// <summary>An effect that its launcher casts: the launcher plays its cast action, and the effect lands at that action's hits.</summary>
public abstract class CastIngredient : ISpellIngredient
{
    protected CharacterActions Launcher => mAction!.mLauncher;
    protected List<Creature> Chosen => mAction!.mTargets;

    public override string? getAction() => Launcher.getCastSpellActionName(this);

    protected override void __executeIngredient() => Launcher.castSpell(Chosen, getAction(), alive: true, speedx1: false);

    public override bool canUse(CharacterActions character) => true;

    protected override bool __configure(IngredientParameters given) => TakeAmount(given);

    /// <summary>Good healers give more.</summary>
    protected void GrowWithHealer(CharacterActions launcher)
    {
        if (launcher is Creature healer) Amount *= 1 + healer.getTotalIncreaseHealingDealtStat(this);
    }
}

/// <summary>Helps at once and leaves nothing behind.</summary>
public abstract class PositiveCast : CastIngredient
{
    public override eFamily Family => eFamily.E_CAST_POSITIVE;
}

/// <summary>Harms at once: an enemy may resist it.</summary>
public abstract class NegativeCast : CastIngredient
{
    public override eFamily Family => eFamily.E_CAST_NEGATIVE;
}

/// <summary>Works on the effects that its targets carry already: nobody resists it, but a divine shield stops it.</summary>
public abstract class AffectationCast : CastIngredient
{
    public override eFamily Family => eFamily.E_BUFF_AFFECTATION_NEGATIVE;
}
