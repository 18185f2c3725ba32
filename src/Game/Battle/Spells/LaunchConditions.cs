namespace Stonewake.Game.Battle.Spells;

/// <summary>Reads launch conditions and tests them.</summary>
public static class LaunchConditions
{
    extension(Spell)
    {
        public static Spell.eLaunchCondition strToLaunchCondition(string? text) => throw new NotImplementedException();
        public static Spell.TLaunchCondition[] strToLaunchConditions(string? text) => throw new NotImplementedException();
        public static bool ContainsLaunchConditions(Spell.TLaunchCondition[]? conditions, Spell.eLaunchCondition condition) => throw new NotImplementedException();
        public static bool AreLaunchConditionsMetForSpells(Spell.TLaunchCondition[] conditions, Spell.eLaunchCondition happened, Creature launcher, Creature? other) => throw new NotImplementedException();
    }
}
