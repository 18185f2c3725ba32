namespace Stonewake.Game.Battle.Ingredients;

/// <summary>An effect that does nothing when it is cast: others look for it and act on it.</summary>
public abstract class SilentIngredient : ISpellIngredient
{
    public override bool canUse(CharacterActions character) => true;
    public override bool HasAction => false;
    public override string? getAction() => "";
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) { }
    protected override void __executeIngredient() { }
}
