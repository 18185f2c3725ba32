/*
 * Settles whether a new effect may join a unit's list and which held effects of the same type must
 * go first. TryAdd runs the checks in order, and MakeRoom asks Judge about each timed effect of
 * that type until one refuses. The effect is added only at the very end, after the limit on timed
 * effects has been checked.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Decides what a new effect does to those of its kind that the unit already holds.</summary>
internal static class EffectStacking
{
    private enum Verdict { ReplaceOld, RefuseNew, KeepBoth }

    /// <summary>False if the unit refuses the effect.</summary>
    public static bool TryAdd(Creature unit, ISpellIngredient added)
    {
        unit.removeAllParticleSpells();
        if (added.OnlyIfNew && unit.hasIngredient(added.Type, true)) return false;
        // Must come before the next checks, since permanent effects skip both the stacking rules
        // and the limit.
        if (added.CastAsPermanent) added.Permanent = true;
        if (added.KeepOnlyLatest != eKeepLatestLogic.NONE && !added.Permanent && !MakeRoom(unit.Effects, added)) return false;
        unit.Effects.Dirty = true;
        // Checked after MakeRoom, so a replacement fits on a full unit: 8 timed effects less the
        // replaced one leave 7.
        if (!added.Permanent && unit.Effects.IsFull) return false;
        unit.Effects.Add(added);
        return true;
    }

    private static bool MakeRoom(EffectList effects, ISpellIngredient added)
    {
        // All returns an array of its own, so removing from the list inside the loop is allowed.
        foreach (var held in effects.All(added.Type))
        {
            if (held.Permanent) continue;
            var verdict = Judge(held, added);
            if (verdict == Verdict.RefuseNew) return false;
            if (verdict == Verdict.KeepBoth) continue;
            effects.Remove(held);
            // The newcomer carries on with the amount of the effect it replaces.
            if (added.Type == eType.E_KARMA_NEGATIVE) added.Amount = held.Amount;
        }
        return true;
    }

    private static Verdict Judge(ISpellIngredient held, ISpellIngredient added)
    {
        var sameCaster = held.TargetCharacter == added.TargetCharacter;
        // The guarded arms must stay above the shared duration arm, or they would never be
        // reached. Equal amounts refuse the newcomer; equal turns, say 2 and 2, let it in only if
        // CanSubstractOnThisTurn is false.
        return added.KeepOnlyLatest switch
        {
            eKeepLatestLogic.ALWAYS => Verdict.ReplaceOld,
            eKeepLatestLogic.HIGHER_AMOUNT => added.Amount > held.Amount ? Verdict.ReplaceOld : Verdict.RefuseNew,
            eKeepLatestLogic.SHORTEST_DURATION => added.Turns < held.Turns ? Verdict.ReplaceOld : Verdict.RefuseNew,
            eKeepLatestLogic.LONGER_DURATION_OR_NEW_CASTER when !sameCaster => Verdict.ReplaceOld,
            eKeepLatestLogic.LONGER_DURATION_SAME_CASTER when !sameCaster => Verdict.KeepBoth,
            eKeepLatestLogic.LONGER_DURATION or eKeepLatestLogic.LONGER_DURATION_OR_NEW_CASTER or eKeepLatestLogic.LONGER_DURATION_SAME_CASTER =>
                added.Turns > held.Turns || added.Turns == held.Turns && !added.CanSubstractOnThisTurn ? Verdict.ReplaceOld : Verdict.RefuseNew,
            _ => Verdict.KeepBoth
        };
    }
}
