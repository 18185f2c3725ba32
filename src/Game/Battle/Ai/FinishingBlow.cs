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
        var blows = Blows(caster);
        var (taunter, charmer) = (caster.tauntTarget() != null, caster.CharmTarget() != null);
        var danger = 0f;
        foreach (var target in opponents)
        {
            if (target.IsDead || playersTarget != null && target != playersTarget || target.hasInvisible() || target.hasAvoidDeath()) continue;
            if (taunter && !caster.IsTauntedByCreature(target) || charmer && caster.IsCharmedByCreature(target)) continue;
            var threat = target.getTotalAttack() * target.getTotalSpeed();
            if (threat <= danger || Weakest(caster, target, blows) is not { } spell) continue;
            (found, danger) = ((spell, target), threat);
        }
        return found;
    }

    private static List<(int Spell, ISpellIngredient Effect)> Blows(Creature caster)
    {
        var blows = new List<(int, ISpellIngredient)>();
        foreach (var index in caster.getSpellsToUse())
            if (caster.ActiveSpells[index].SpellIngredients is [{ Type: eType.E_ATTACK, Team: eTeam.E_RIVAL } blow, ..]) blows.Add((index, blow));
        return blows;
    }

    private static int? Weakest(Creature caster, Creature target, List<(int Spell, ISpellIngredient Effect)> blows)
    {
        foreach (var (spell, effect) in blows)
            if (AttackPreparation.WouldFell(caster, target, effect)) return spell;
        return null;
    }
}
