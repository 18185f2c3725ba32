namespace Stonewake.Game.Battle.Spells;

/// <summary>A spell of a creature.</summary>
public abstract class CreatureSpell : Spell
{
    public string OverrideImagePath { get; set; } = "";

    public abstract CreatureSpell clone();

    /// <summary>Replaces each effect that casts another spell by the effects of that spell.</summary>
    public void setupCastSpell(Creature character) => throw new NotImplementedException();
}
