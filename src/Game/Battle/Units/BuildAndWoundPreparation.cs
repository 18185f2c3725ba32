/*
 * Turns build, absorb and wound casts into receivers queued under the caster. All three run
 * through `Each`, which keeps the living targets in `caster.mTargets` and prepares them one by
 * one. Every receiver gets its own clone of the ingredient, so targets do not share its state.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares changes of build and wound points. Only creatures cast them.</summary>
internal static class BuildAndWoundPreparation
{
    public static bool Build(Creature caster, ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) =>
        Each(caster, targets, target => receivers.Add(caster, new ReceiverBuild(caster, target, spell.clone())));

    public static bool Absorb(Creature caster, ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) =>
        Each(caster, targets, target => receivers.Add(caster, new ReceiverBuildAbsorb(caster, target, spell.clone())));

    public static bool Wound(Creature caster, ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => Each(caster, targets, target =>
    {
        var wound = spell.clone();
        // The check writes `WillExecuteIngredient` into the ingredient, so it must get the clone
        // of this target. Accuracy and resistance are left out, hence `RESISTED` cannot come back.
        var result = CharacterActions.__canCast(caster, target, wound, calculateAccuracyResistance: false);
        if (result == CharacterActions.ECastResult.DIVINE_SHIELD) receivers.Add(caster, new ReceiverDivineShielded(caster, target));
        // With `NO_EFFECT` nothing is queued for this target, yet the cast as a whole still
        // answers true.
        if (result == CharacterActions.ECastResult.CAN_CAST) receivers.Add(caster, new ReceiverWound(caster, target, wound));
    });

    private static bool Each(Creature caster, List<Creature>? targets, Action<Creature> prepare)
    {
        // A null list counts as empty and gives false. `prepare` must not refill `mTargets`, which
        // is being enumerated below.
        if (!caster.KeepTargets(targets, static target => !target.IsDead)) return false;
        foreach (var target in caster.mTargets) prepare(target);
        return true;
    }
}
