/*
 * Keeps the cooldown of a spell in RemainingTurns, with Turns as its full length. canUse demands
 * zero, updateCooldown counts down, and reset, active and __incRemainingTurns set or move the
 * value. An epic spell that was used stays at one or more through Ready, and its countdown stands
 * still.
 */
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Cast on the creature's turn; then it cools down.</summary>
public class CreatureActiveSpell : CreatureSpell
{
    private readonly bool epic, startsInCooldown;

    /// <summary>The shortest pause. What may be cast once waits for ever after that.</summary>
    private int Ready => epic && IsEpicUsed ? 1 : 0;

    public CreatureActiveSpell(SpellRow row) : base(row)
    {
        Turns = RemainingTurns = row.Turns;
        (epic, startsInCooldown) = (row.Epic, row.InCooldown);
    }

    public override bool IsEpic => epic;
    public override bool IsEpicUsed { get; set; }
    public override bool StartsInCooldown => startsInCooldown;

    /// <summary>Never shortens a longer wait.</summary>
    public override void reset() => RemainingTurns = Math.Max(RemainingTurns, Math.Max(Turns, Ready));

    public override void active() => RemainingTurns = Ready;

    public override void updateCooldown()
    {
        if (RemainingTurns > 0 && !(epic && IsEpicUsed)) RemainingTurns--;
    }

    protected override void __decMaxTurns(int turns) => Turns -= turns;

    protected override void __incRemainingTurns(int turns, bool overflow)
    {
        // A negative number of turns can't go below Ready. With Turns 3 and 2 remaining, adding 4
        // gives 6, which stays with overflow and is cut to 3 without it.
        RemainingTurns = Math.Max(RemainingTurns + turns, Ready);
        if (!overflow) RemainingTurns = Math.Max(Math.Min(RemainingTurns, Turns), Ready);
    }

    public override bool canUse(CharacterActions character) => !(epic && IsEpicUsed) && RemainingTurns == 0 && base.canUse(character);
}
