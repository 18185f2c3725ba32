using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

// Build points pay for a creature's own spells, wound points for spells that are aimed at it.

[Ingredient("build", E_BUILD, "TID_BATTLE_TEXT_ADDED_FOCUS")]
public sealed class SpellIngredientCastPositiveAddBuildPoints : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastAddBuild(this, Chosen, receivers);
}

/// <summary>Takes build points from the target and gives them to the launcher.</summary>
[Ingredient("absorbBuild", E_ABSORB_BUILD, "TID_BATTLE_TEXT_ABSORBED_FOCUS")]
public sealed class SpellIngredientCastPositiveAbsorbBuildPoints : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastAbsorbBuild(this, Chosen, receivers);
}

[Ingredient("purgeBuild", E_PURGE_BUILD, "TID_BATTLE_TEXT_PURGE_BUILD")]
public sealed class SpellIngredientCastNegativePurgeBuild : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.getBuildPoints() > 0);
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastPurgeBuild(Chosen, this, receivers, hasBlind);
}

[Ingredient("wound", E_WOUND, "TID_BATTLE_TEXT_ADDED_ENERGY")]
public sealed class SpellIngredientCastNegativeAddWoundPoints : NegativeCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastAddWound(this, Chosen, receivers);
}
