namespace Stonewake.Game.Battle.Spells;

/// <summary>Lets a unit leave a raid battle.</summary>
public sealed class CreatureActiveSpellEscape : CreatureActiveSpell
{
    public override bool IsValidTarget(Creature launcher, Creature target) => target == launcher;
}
