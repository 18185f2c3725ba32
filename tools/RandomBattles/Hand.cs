using Stonewake.RandomBattles.Rules;

namespace Stonewake.RandomBattles;

/// <summary>Plays for the player as he could: it chooses a spell and touches somebody.</summary>
internal sealed class Hand(Random random, bool hasStage)
{
    /// <summary>Frames from one touch to the next, and after which nobody would try any longer: who wakes needs a moment.</summary>
    private const int Pause = 8, LongestTry = 400;

    private Creature? acting, wanted;
    private int tries;

    /// <summary>Before a frame. What comes back is wrong; empty is well.</summary>
    public string Play(Scene battle)
    {
        if (!battle.IsAllysTurn)
        {
            (acting, tries) = (null, 0);
            return "";
        }
        var unit = battle.GetThisTurnAttackerCreature()!;
        if (acting == unit)
        {
            if (++tries > LongestTry) return $"{wanted!.Name()} can't be touched in the turn of {unit.Name()}";
            if (tries % Pause == 0) Touch(battle, wanted!);
            return "";
        }
        var choices = Choices(battle, unit).ToArray();
        if (choices.Length == 0) return $"the player can do nothing in the turn of {unit.CreatureSku}";
        var (spell, target) = choices[random.Next(choices.Length)];
        (acting, wanted, tries) = (unit, target, 0);
        battle.resetToCreatureSpell(spell);
        if (battle.IsAvatarsTurn && random.Next(2) == 0) battle.setToAvatarSpell();
        Touch(battle, target);
        return "";
    }

    private void Touch(Scene battle, Creature unit)
    {
        if (!hasStage)
        {
            battle.Tap(unit);
            return;
        }
        if (unit.Model.Exists(out var model)) Stage.Touch(model);
    }

    /// <summary>What the rules allow, whoever may be out of reach.</summary>
    private static IEnumerable<(Scene.eSelectedSpell Spell, Creature Target)> Choices(Scene battle, Creature unit)
    {
        for (var i = 0; i < Math.Min(unit.CountActiveSpells, (int)Scene.eSelectedSpell.E_SPELL_ESCAPE); i++)
        {
            if (unit.getActiveSpellAt(i) is not { RemainingTurns: 0 } spell) continue;
            var others = spell.targetsOpponent();
            foreach (var target in battle.Units(others))
                if (target.IsDead == spell.revivesTarget() && spell.IsValidTarget(unit, target) && (!others || CanStrike(unit, target) && !battle.IsHidden(target, unit)))
                    yield return ((Scene.eSelectedSpell)i, target);
        }
        if (unit.getActiveSpellEscape() is not null) yield return (Scene.eSelectedSpell.E_SPELL_ESCAPE, unit);
    }

    private static bool CanStrike(Creature unit, Creature target) =>
        (unit.tauntTarget() == null || unit.IsTauntedByCreature(target)) && !unit.IsCharmedByCreature(target);
}
