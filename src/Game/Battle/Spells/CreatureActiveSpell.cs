namespace Stonewake.Game.Battle.Spells;

/// <summary>Cast on the creature's turn; then it cools down.</summary>
public class CreatureActiveSpell : CreatureSpell
{
    public override CreatureSpell clone() => throw new NotImplementedException();
}
