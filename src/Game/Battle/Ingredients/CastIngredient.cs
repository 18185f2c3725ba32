namespace Stonewake.Game.Battle.Ingredients;

/// <summary>An effect that its launcher casts: the launcher plays its cast action, and the effect lands at that action's hits.</summary>
public abstract class CastIngredient : ISpellIngredient
{
    protected CharacterActions Launcher => mAction!.mLauncher;
    protected List<Creature> Chosen => mAction!.mTargets;

    public override string? getAction() => Launcher.getCastSpellActionName(this);

    protected override void __executeIngredient() => Launcher.castSpell(Chosen, getAction(), alive: true, speedx1: false);

    public override bool canUse(CharacterActions character) => true;

    /// <summary>Good healers give more.</summary>
    protected void GrowWithHealer(CharacterActions launcher)
    {
        if (launcher is Creature healer) Amount *= 1 + healer.getTotalIncreaseHealingDealtStat(this);
    }
}
