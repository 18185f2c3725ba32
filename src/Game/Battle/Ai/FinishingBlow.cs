using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Ai;

/// <summary>Finds out whether the caster can fell somebody in this turn.</summary>
internal static class FinishingBlow
{
    /// <summary>The most dangerous enemy that would fall, and the weakest attack that does it. Strong ones are kept for who still stands.</summary>
    /// <param name="playersTarget">Nobody else counts then.</param>
    public static (int Spell, Creature Target)? Find(Creature caster, List<Creature> opponents, Creature? playersTarget)
    {
        (int Spell, Creature Target)? found = null;
        var (taunter, charmer) = (caster.tauntTarget() != null, caster.CharmTarget() != null);
        var danger = 0f;
        foreach (var target in opponents)
        {
            if (target.IsDead || playersTarget != null && target != playersTarget || target.hasInvisible() || target.hasAvoidDeath()) continue;
            if (taunter && !caster.IsTauntedByCreature(target) || charmer && caster.IsCharmedByCreature(target)) continue;
            var threat = target.getTotalAttack() * target.getTotalSpeed();
            if (threat <= danger || Weakest(caster, target) is not { } spell) continue;
            (found, danger) = ((spell, target), threat);
        }
        return found;
    }

    private static int? Weakest(Creature caster, Creature target)
    {
        foreach (var index in caster.getSpellsToUse())
            if (caster.getActiveSpellAt(index)?.SpellIngredients is [{ Type: eType.E_ATTACK, Team: eTeam.E_RIVAL } blow, ..] && AttackPreparation.WouldFell(caster, target, blow)) return index;
        return null;
    }
}
