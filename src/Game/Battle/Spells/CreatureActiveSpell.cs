using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Cast on the creature's turn; then it cools down.</summary>
public class CreatureActiveSpell : CreatureSpell
{
    private readonly bool epic, startsInCooldown;

    public CreatureActiveSpell(SpellRow row) : base(row)
    {
        Turns = RemainingTurns = row.Turns;
        (epic, startsInCooldown) = (row.Epic, row.InCooldown);
    }

    public override bool IsEpic => epic;
    public override bool IsEpicUsed { get; set; }
    public override bool StartsInCooldown => startsInCooldown;

    /// <summary>Never shortens a longer wait.</summary>
    public override void reset() => RemainingTurns = Math.Max(RemainingTurns, Turns);

    public override void active() => RemainingTurns = 0;

    public override void updateCooldown()
    {
        if (RemainingTurns > 0 && !(epic && IsEpicUsed)) RemainingTurns--;
    }

    protected override void __decMaxTurns(int turns) => Turns -= turns;

    protected override void __incRemainingTurns(int turns, bool overflow)
    {
        RemainingTurns = Math.Max(RemainingTurns + turns, 0);
        if (!overflow) RemainingTurns = Math.Min(RemainingTurns, Turns);
    }

    public override bool canUse(CharacterActions character) => !(epic && IsEpicUsed) && RemainingTurns == 0 && base.canUse(character);
}
