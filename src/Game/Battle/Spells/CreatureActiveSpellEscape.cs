namespace Stonewake.Game.Battle.Spells;

/// <summary>Lets a unit leave a raid battle. It has no effects: the battle does the rest.</summary>
public sealed class CreatureActiveSpellEscape : CreatureActiveSpell
{
    public CreatureActiveSpellEscape() : base(new("", "main-raid-scape", [], Turns: 1))
    {
        OverrideImagePath = ImagePath;
        NameTID = "TID_GUILDS_ESCAPE_TITLE";
        DescriptionTID = "TID_GUILDS_ESCAPE_DESC";
    }

    public override bool IsValidTarget(Creature launcher, Creature target) => target == launcher;
}
